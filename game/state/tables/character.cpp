// The row of a person: its columns, the start of a game, what is saved.
#include "game/state/tables/character.h"

#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/text/font.h"
#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_fields.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

Array<Vector<Ptr<Character>>> Character::seriesTable_;

const Array<std::string> Character::STATUSNAME{"体力", "腕力", "射撃", "労働", "攻撃力", "防御力"};
const Array<std::string> Character::STATUSNAME_OMIT{"体", "腕", "射", "労", "攻撃", "防御"};
const Array<std::string> Character::STATUSNAME_OMIT2{"体 ", "腕", "射", "労", "攻", "防"};
const Array<std::string> Character::STATUSNAME_2CHARA{"体力", "腕力", "射撃",
                                                      "労働", "攻撃", "防御"};
const Ints Character::STATUSMAX{300, 150, 150, 150, 150, 150};
// These lists hold STATUS_ numbers in a chosen order: OFFHP_STATUS {4, 0} puts offense before
// health.
const Ints Character::MAIN_STATUS{0, 1, 2, 3};
const Ints Character::MAIN_STATUS2{0, 1, 2, 3, 4, 5};
const Ints Character::HPMP_STATUS{0};
const Ints Character::OFFDEF_STATUS{4, 5};
const Ints Character::OFFHP_STATUS{4, 0};
const Array<std::string> Character::GENDER{"男性", "女性"};
const Array<std::string> Character::EQUIPNAME{"武器", "頭", "体", "特殊"};
const Array<std::string> Character::EQUIPNAME_OMIT{"武", "頭", "体", "特"};
const Array<std::string> Character::EQUIPNAME_LONG{"武器", "頭の装備", "体の装備", "特殊装備"};
const Array<std::string> Character::EQUIPNAME_LONG2{"武器", "頭装備", "体装備", "特殊装備"};
const Array<std::string> Character::JOBNAME{"百姓", "商人", "ばどりん", "武士"};
const Array<std::string> Character::FORMATIONNAME{"後", "中", "前"};

void Character::MakeNPCSeriesTable() {
    // A fresh table, so that a second call doesn't enter anybody twice. Within a series the rows
    // keep the order of characters_, as nothing sorts them here. A negative series means none;
    // others must stay below SERIES_END.
    seriesTable_ = Array<Vector<Ptr<Character>>>(SERIES_END);
    for (Character& chara : AppData::GetInstance()->characters_) {
        if (chara.series_ >= 0) seriesTable_[chara.series_].Add(&chara);
    }
}

void Character::Load(const std::string& src) {
    const TableLine line(src);
    name_ = line.Text(0);
    omit_ = line.Text(1);
    type_ = line.Int(2);
    job_ = line.Int(3);
    motion_ = line.Int(4);
    gender_ = line.Int(5);
    shadow_ = line.Int(6);
    firstFormation_ = line.Int(7);
    defaultSoldierType_ = line.Int(8);
    appearBase_ = line.Int(9);
    appearRange_ = line.Int(10);
    affinities_ = line.Lists(11);
    drops_ = line.List(12);
    series_ = line.Int(13);
    ratioValue_ = line.Int(14);
    head_ = line.Int(15);
    body_ = line.List(16);
    talk_ = line.Int(17);
    cost_ = line.Int(18);
    firstLevel_ = line.Int(19);
    statusDefinition_ = line.Lists(20);
    skills_ = line.List(21);
    equipImages_ = line.List(22);
    firstEquip_ = line.List(23);
    timing_ = line.Int(24);
    termsScript_ = line.Lists(25);
    execsScript_ = line.Lists(26);
    comeScript_ = line.Lists(27);
    employScript_ = line.Lists(28);
    specialExecTalkType_ = line.Int(29);
    specialExecTalkText_ = line.Pages(30);
    specialComeTalkType_ = line.Int(31);
    specialComeTalkText_ = line.Pages(32);
    specialEmployTalkType_ = line.Int(33);
    specialEmployTalkText_ = line.Pages(34);
    // Column 35 is passed over.
    flag_ = line.Int(36);

    EventData::ShowSpecialTalk(execsScript_, specialExecTalkText_);
    EventData::ShowSpecialTalk(comeScript_, specialComeTalkText_);
    EventData::ShowSpecialTalk(employScript_, specialEmployTalkText_);
}

void Character::NewGame() {
    // Each status starts at the first number of its pair: {12, 80} gives 12, and 80 remains the
    // limit that GetStatusMax reports.
    status_ = Ints(statusDefinition_.Length());
    for (int i = 0; i < status_.Length(); ++i) status_[i] = statusDefinition_[i][0];
    level_ = firstLevel_;
    equip_ = firstEquip_;
    appearTime_ = 0;
    comeScriptFlag_ = false;
    formation_ = firstFormation_;
    join_ = false;
    skill_ = skills_[0];
    changeSkill_ = false;
    new_ = false;
    ChangeState(STATE_UNFINDED);
    // Comes after new_ was cleared, since ChangeState sets it again for those who are known from
    // the start.
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_FINDED);
    UpdateRenderInfo();
}

void Character::TakeCopy(const Character& chara, const std::string& name) {
    // Assigns the CharacterNature part alone. Values of the present game, such as level_ and
    // status_, stay as they were until NewGame derives them from the new columns.
    static_cast<CharacterNature&>(*this) = chara;
    name_ = omit_ = name;

    constexpr int NARROW = 24;  // pixels of two signs
    const Font font;
    if (font.StringWidth(name) <= NARROW) return;
    const TextFormat small = TextFormat::Create("10");
    const int limit = Language::Japanese() ? NARROW : font.StringWidth(small, "Hanako");
    omit_.clear();
    int width = 0;
    for (std::string_view rest = name; !rest.empty();) {
        // Goes by whole characters, so that one of several bytes isn't cut apart. With a limit of
        // 24 and signs 10 wide, two fit, and the third would make 30 and ends the loop.
        const auto bytes = static_cast<size_t>(StringEx::First(rest).bytes);
        width += font.StringWidth(small, rest.substr(0, bytes));
        if (width > limit) break;
        omit_ += rest.substr(0, bytes);
        rest.remove_prefix(bytes);
    }
}

/// For the first mount. The general explanation of special equipment is left out then.
static void ExplainRiding(AppData& game, const std::string& mount) {
    if (game.preparing_ || game.CheckAlreadyEvent(AppData::EVENT_GET_RIDE)) return;
    // A failure of the event is only logged, so that ChangeState can still go on to set the state.
    try {
        game.ExecEvent(AppData::EVENT_GET_RIDE, mount);
    } catch (const std::exception& error) { Log::Always(error.what()); }
    game.eventNum_[AppData::EVENT_GET_SPECIAL_EQUIP] = 1;
}

void Character::ChangeState(int state) {
    // Must be asked before state_ is overwritten: only somebody who comes from outside gets a
    // formation and the explanation, not one who returns from STATE_WAR.
    if (state == STATE_VILLAGE && !CheckVillage()) {
        if (formation_ == -1) formation_ = FORMATION_MIDDLE;
        if (type_ == TYPE_ANIMAL && Check(FLAG_RIDE)) ExplainRiding(apdat_, name_);
    }
    state_ = state;
    if (state == STATE_FINDED) new_ = true;
    // A villager counts as met once he lives in the village, all others as soon as they are found.
    // CheckVillage sees the new state here.
    if (type_ == TYPE_VILLAGER ? CheckVillage() : state == STATE_FINDED) {
        apdat_.MarkMetCharacter(id_);
    }
}

void Character::Find() {
    // First of all, so that CheckNotFind is already false while the script runs.
    ChangeState(STATE_FINDED);
    apdat_.save_->ints[AppData::SAVEI_TALK_CHARA] = id_;
    apdat_.ExecuteScript(execsScript_, name_);
    if (type_ != TYPE_VILLAGER) return;
    apdat_.AddPopupMessage(AppData::POPUP_ASSIST,
                           Language::LT("『<co=0,0,255><0></co>』さんが登用可能", name_));
}

namespace {

// One list for both directions, so that writing and reading can't drift apart. Its order and
// widths are the format of the save. The loops store no lengths: status_ and equip_ must have
// their right size beforehand.
template <class Archive, class Row>
void Fields(Archive a, Row& row) {
    a.Short(row.state_);
    a.Bool(row.new_);
    for (auto& status : row.status_) a.Short(status);
    for (auto& item : row.equip_) a.Byte(item);
    a.Byte(row.skill_);
    a.Bool(row.changeSkill_);
    a.Int(row.level_);
    a.Int(row.appearTime_);
    a.Bool(row.comeScriptFlag_);
    a.Byte(row.formation_);
    a.Bool(row.join_);
}

}  // namespace

void Character::Serialize(OutputStream& os) const {
    // Such a row takes no bytes at all. Deserialize has to skip the same rows, or all that follows
    // would be read from the wrong place.
    if (type_ == TYPE_SPECIAL) return;
    Fields(FieldWriter(os), *this);
}

void Character::Deserialize(InputStream& is) {
    // Gives status_ and equip_ the lengths that Fields relies on, and leaves a special row at its
    // starting values.
    NewGame();
    if (type_ == TYPE_SPECIAL) return;
    Fields(FieldReader(is), *this);
    // The figure isn't saved, and the equipment read just now differs from what NewGame had drawn
    // up.
    UpdateRenderInfo();
}

}  // namespace vadrin::data
