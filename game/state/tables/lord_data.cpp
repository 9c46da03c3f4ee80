// The row of a lord: its columns, the start of a game, being found and conquered, what is saved.
#include "game/state/tables/lord_data.h"

#include "game/state/app_data.h"
#include "game/state/saves/save_fields.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

const Array<std::string> LordData::SOLDIERTYPENAMES{"足軽", "弓隊", "鉄砲", "騎馬"};
const Array<std::string> LordData::SOLDIERTYPENAMES_OMIT{"剣", "弓", "銃", "騎"};
const Array<std::string> LordData::SOLDIERTYPENAMES_LONG{"足軽隊", "弓射隊", "鉄砲隊", "騎馬隊"};

// Columns 9 and 36 are not read, and id_ is not set here.
void LordData::Load(const std::string& src) {
    const TableLine line(src);
    name_ = line.Text(0);
    fname_ = line.Text(1);
    gname_ = line.Text(2);
    type_ = line.Int(3);
    firstPosition_ = line.List(4);
    appear_ = line.List(5);
    kamon_ = line.Int(6);
    flagNo_ = line.Int(7);
    icon_ = line.Int(8);
    neighbors_ = line.List(10);
    powerDefine_ = line.List(11);
    winItems_ = line.Lists(12);
    lordlessChara_ = line.List(13);
    customer_ = line.Int(14);
    bonusMoney_ = line.Int(15);
    field_ = line.Int(16);
    baseSoldiersRatio_ = line.List(17);
    soldiersChara_ = line.List(18);
    soldierMax_ = line.Int(19);
    joinCharacters_ = line.Lists(20);
    timing_ = line.Int(21);
    termsScript_ = line.Lists(22);
    findsScript_ = line.Lists(23);
    execsScript_ = line.Lists(24);
    winScript_ = line.Lists(25);
    loseScript_ = line.Lists(26);
    Ints2* const talkScripts[] = {&execsScript_, &winScript_, &loseScript_};
    // The three talks follow the order of talkScripts: i = 1 reads columns 30 to 32 and belongs to
    // winScript_. The scripts must have been read already, since ShowSpecialTalk fills just those
    // that are empty.
    for (int i = 0; i < 3; ++i) {
        specialTalkChara_[i] = line.Int(27 + i * 3);
        specialTalkType_[i] = line.Int(28 + i * 3);
        specialTalkText_[i] = line.Pages(29 + i * 3);
        EventData::ShowSpecialTalk(*talkScripts[i], specialTalkText_[i]);
    }
    flag_ = line.Int(37);
}

void LordData::NewGame() {
    new_ = false;
    position_ = firstPosition_;
    power_ = powerDefine_[0];
    soldiersRatio_ = baseSoldiersRatio_;

    neighborTable_ = Array<bool>(apdat_.lordData_.Length());
    for (int neighbor : neighbors_) {
        if (neighbor != -1) neighborTable_[neighbor] = true;
    }
    // Makes neighbourhood mutual: if lord 3 lists 5 but 5 does not list 3, the table of 5 still
    // gets 3. It reads the loaded neighbors_ of the others, not their tables, so it does not
    // matter whose NewGame runs first.
    for (const LordData& lord : apdat_.lordData_) {
        if (Toolbox::Search(lord.neighbors_, id_) >= 0) neighborTable_[lord.id_] = true;
    }

    soldierUpCount_ = Ints(SOLDIERTYPE_END);
    soldierAddition_ = Ints(SOLDIERTYPE_END);
    autoConnect_ = true;
    talker_ = -1;
    findedConquest_ = 0;
    // Lords without a fixed position are placed by appear_, and no roads lead to them. If appear_
    // is empty as well, position_ stays empty.
    if (position_.Length() == 0) {
        if (const auto position = GetAppearPosition()) {
            position_ = {position->begin(), position->end()};
            autoConnect_ = false;
        }
    }
    ChangeState(STATE_UNFINDED);
}

// Being found sets the strength by type and returns early; every other change just stores the
// state, and a conquest then uncovers the neighbours.
void LordData::ChangeState(int state) {
    if (state == STATE_FINDED && state_ == STATE_UNFINDED) {
        new_ = true;
        state_ = STATE_FINDED;
        switch (type_) {
            case TYPE_IMPERIAL: ResetImperialCorps(); break;
            case TYPE_TOKUGAWA: power_ = powerDefine_[0]; break;
            case TYPE_ANIMAL:
            case TYPE_INDEPENDENT:
                // 0 stands for a strength not yet fixed. NewGame resets it and saved games keep
                // it, so a strength fixed at a later count of conquests is not worked out again.
                if (findedConquest_ == 0) FixPowerByConquests();
                break;
            default: break;
        }
        return;
    }
    state_ = state;
    if (state != STATE_COMPLETE) return;
    // Discovery goes one step only, because the nested call returns before it reaches this loop.
    // The neighbours change state without Find, so their findsScript_ does not run here.
    // neighborTable_ has to be built by NewGame beforehand.
    for (LordData& lord : apdat_.lordData_) {
        if (neighborTable_[lord.id_] && lord.state_ == STATE_UNFINDED) {
            lord.ChangeState(STATE_FINDED);
        }
    }
}

void LordData::Find() {
    ChangeState(STATE_FINDED);
    apdat_.ExecuteScript(findsScript_, fname_);
}

// With appear_ {5, 2, -1} and lord 5 at {10, 8} the place is {12, 7}; with -1 in front, the two
// numbers are the position itself. The other lord's position_ must be set already, hence the order
// of the table in NewGame.
std::optional<std::array<int, 2>> LordData::GetAppearPosition() const {
    if (appear_.Length() == 0) return std::nullopt;
    std::array<int, 2> place{appear_[1], appear_[2]};
    if (appear_[0] != -1) {
        const Ints& other = apdat_.lordData_[appear_[0]]->position_;
        place[0] += other[0];
        place[1] += other[1];
    }
    return place;
}

// A conquered lord is drawn as a town, but the player's own army in row 0 keeps its icon in every
// state.
int LordData::GetWorldChip() const {
    return id_ != 0 && state_ == STATE_COMPLETE ? AppData::WORLDCHIP_TOWN : icon_;
}

const Ints2& LordData::GetJoinCharacters() const {
    const Ptr<ImperialData> request = Request();
    return request ? request->joinCharacters_ : joinCharacters_;
}

const Ints2& LordData::GetExecScript() const {
    const Ptr<ImperialData> request = Request();
    return request ? request->battleScript_ : execsScript_;
}

const Ints2& LordData::GetWinScript() const {
    const Ptr<ImperialData> request = Request();
    return request ? request->winScript_ : winScript_;
}

// Null for other types, and also when SearchImperial finds no request; the getters above then fall
// back to the lord's own columns.
Ptr<ImperialData> LordData::Request() const {
    return type_ == TYPE_IMPERIAL ? apdat_.SearchImperial() : nullptr;
}

namespace {

template <class Archive, class Row>
void Fields(Archive a, Row& row) {
    // Soldier upgrades are stored for the player's row alone. This condition decides how many
    // values follow, so it has to give the same answer when reading.
    if (row.id_ == 0) {
        for (auto& count : row.soldierUpCount_) a.Int(count);
    }
    // No lengths are stored: reading fills as many entries as position_ and soldiersRatio_ hold
    // already. NewGame must therefore run before Deserialize; it also rebuilds neighborTable_ and
    // autoConnect_, which are not in the list.
    for (auto& place : row.position_) a.Int(place);
    a.Int(row.findedConquest_);
    a.Int(row.talker_);
    a.Int(row.power_);
    a.Byte(row.state_);
    a.Bool(row.new_);
    for (auto& ratio : row.soldiersRatio_) a.Short(ratio);
    for (auto& addition : row.soldierAddition_) a.Int(addition);
}

}  // namespace

void LordData::Serialize(OutputStream& os) const { Fields(FieldWriter(os), *this); }

void LordData::Deserialize(InputStream& is) { Fields(FieldReader(is), *this); }

}  // namespace vadrin::data
