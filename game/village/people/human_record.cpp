// A person's record in a save. One list of fields serves both ways; whatever is read is checked before the game
// relies on it.
#include <climits>
#include <cmath>

#include "game/state/saves/save_fields.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/village/people/record_check.h"

namespace vadrin::village {
namespace {

// Versions of the save
constexpr int WITHOUT_SPARE_BYTES = 1, WITH_RECEIPTS = 2;

// Walkers cut corners at the map's edge
constexpr int MARGIN_CELLS = 2;
// Wide limits, 16384 pixels either way, that keep a number sane before it is turned into an int;
// whether it lies on the map is checked in DeserializeFinal.
constexpr int PIXEL_MAX = 1 << 14, SPEED_MAX = 100;

// Works with a writer and a const person or with a reader and a changeable one. The order and
// width of these calls are the format of the save, so a field moved, added or widened here makes
// existing saves unreadable unless the version is taken into account.
template <class Archive, class Person>
void BodyFields(Archive& a, Person& h) {
    a.Int(h.id_);
    a.Short(h.characterIndex_);
    a.Byte(h.type_);
    a.Float(h.x_);
    a.Float(h.y_);
    a.Byte(h.h_);
    a.Float(h.vx_);
    a.Float(h.vy_);
    a.Byte(h.dir_);
    a.Int(h.frame_);
    a.Int(h.flag_);
    a.Int(h.headDir_);
    a.Int(h.power_);
    a.Int(h.powerDecimal_);
}

// Needs type_, which BodyFields has handled by then, and visitedChipCount_ at its full size: the
// loop reads as many bytes as the list has places, since no length is stored.
template <class Archive, class Person>
void ErrandFields(Archive& a, Person& h) {
    if (h.type_ == Human::TYPE_TRAVELER) {
        a.Byte(h.purchases_.towardFacilityCount_);
        for (auto& count : h.purchases_.visitedChipCount_) a.Byte(count);
        a.Short(h.purchases_.buyItem_);
        a.Byte(h.purchases_.buyNum_);
    }
    a.Byte(h.state_);
    a.Byte(h.line_.queueType_);
    a.Byte(h.line_.queueXi_);
    a.Byte(h.line_.queueYi_);
    a.Short(h.line_.queueModelId_);
    a.Byte(h.line_.queueDirection_);
    a.Byte(h.line_.queueIndex_);
}

// Kept apart from ErrandFields because the oldest saves have spare bytes between the two. An
// animal has no field here.
template <class Archive, class Person>
void FieldOfItsType(Archive& a, Person& h) {
    if (h.type_ == Human::TYPE_VILLAGER) a.Short(h.factoryIdleCount_);
    if (h.type_ == Human::TYPE_TRAVELER) a.Byte(h.exitGate_);
}

template <class Archive, class Receipt>
void ReceiptFields(Archive& a, Receipt& receipt) {
    a.Short(receipt.item);
    a.Byte(receipt.count);
    a.Short(receipt.money);
}

void Skip(InputStream& is, int bytes) { StreamUtil::Read(is, bytes); }

void CheckNumber(float value, int limit, const char* what) {
    // The test for finite numbers is needed of its own: a NaN compares false with every limit and
    // would pass the second test.
    if (!std::isfinite(value) || std::abs(value) > static_cast<float>(limit)) {
        throw IOException("a person's " + std::string(what) + " can't be " + std::to_string(value));
    }
}

void CheckBody(const Human& h, const AppData& game) {
    InRange(h.type_, 0, Human::TYPE_END - 1, "type");
    InTable(h.characterIndex_, game.characters_, "character");
    CheckNumber(h.x_, PIXEL_MAX, "place");
    CheckNumber(h.y_, PIXEL_MAX, "place");
    CheckNumber(h.vx_, SPEED_MAX, "speed");
    CheckNumber(h.vy_, SPEED_MAX, "speed");
    InRange(h.dir_, Human::DIR_UP, Human::DIR_LEFT, "direction");
    InRange(h.headDir_, -1, Human::DIR_LEFT, "direction");
    // Half of INT_MAX is the same number as FRAME_LIMIT, so adding a step to the frame can't
    // overflow.
    InRange(h.frame_, 0, INT_MAX / 2, "frame");
    // Not compared with GetPowerMax, because the house is known only after DeserializeFinal; the
    // next AddStamina brings the value down to the limit.
    InRange(h.power_, 0, INT_MAX / 2, "stamina");
    InRange(h.powerDecimal_, -99, 99, "stamina");
}

void CheckErrand(const Human& h, const AppData& game) {
    InRange(h.state_, 0, Human::STATE_END - 1, "state");
    const PlaceInLine& line = h.line_;
    InRange(line.queueType_, -1, Human::QUEUETYPE_END - 1, "errand");
    // Somebody in a line must have a real direction, 0 to 3; without a line, -1 is allowed too.
    InRange(line.queueDirection_, line.IsSet() ? 0 : -1, Human::DIR_LEFT, "direction");
    InRange(line.queueIndex_, -1, COUNT_MAX, "place in line");
    if (line.queueModelId_ != -1) InTable(line.queueModelId_, game.chipModels_, "building");

    const Purchases& purchases = h.purchases_;
    if (purchases.buyItem_ != -1) KnownItem(purchases.buyItem_);
    PossibleCount(purchases.buyNum_);
    PossibleCount(purchases.towardFacilityCount_);
    for (int count : purchases.visitedChipCount_) PossibleCount(count);
    for (const Purchases::Receipt& receipt : purchases.buyLog_) {
        KnownItem(receipt.item);
        PossibleCount(receipt.count);
    }
}

void CheckOperands(const Command& command) {
    // Checks the operands that the interpreter would take over as they are, such as a direction
    // put into dir_ or a state put into state_. Places to walk to are left to DeserializeFinal,
    // which has the map.
    switch (command.Opcode()) {
        case Human::SCR_ROTATE: InRange(command[1], 0, Human::DIR_LEFT, "direction"); break;
        case Human::SCR_HEAD: InRange(command[1], -4, 4, "direction"); break;
        case Human::SCR_STATE: InRange(command[1], 0, Human::STATE_END - 1, "state"); break;
        case Human::SCR_CHARA_STATE: InRange(command[1], 0, Character::STATE_WAR, "state"); break;
        case Human::SCR_FUKIDASHI:
            InRange(command[1], -1, AppData::FUKIDASHI_END - 1, "balloon");
            break;
        case Human::SCR_APPEAR: PossibleCount(command[1]); break;
        case Human::SCR_PICK:
            KnownItem(command[1]);
            PossibleCount(command[2]);
            break;
        default: break;
    }
}

void CheckOnMap(const Map& map, int x, int y) {
    // The pixels are limited before they are converted to a cell, then the cell is checked with
    // its margin: on a map 40 cells wide, columns -2 to 41 are accepted.
    InRange(x, -PIXEL_MAX, PIXEL_MAX, "place");
    InRange(y, -PIXEL_MAX, PIXEL_MAX, "place");
    const auto [xi, yi] = map.GetCellLocation(x, y);
    InRange(xi, -MARGIN_CELLS, map.GetWidthNum() - 1 + MARGIN_CELLS, "column");
    InRange(yi, -MARGIN_CELLS, map.GetHeightNum() - 1 + MARGIN_CELLS, "row");
}

// The reverse of what Serialize writes: -1 stands for no building, anything else is a place in the
// map's list. That list must therefore have the same order when the map is read again.
Ptr<Building> FindBuilding(const Map& map, int index) {
    InRange(index, -1, map.buildings_.Size() - 1, "building");
    return index == -1 ? nullptr : map.buildings_.ElementAt(index);
}

}  // namespace

void Human::Serialize(OutputStream& os) const {
    FieldWriter out(os);
    BodyFields(out, *this);
    // The same order as in Deserialize: visit, workshop, house.
    for (Ptr<Building> building : {visit_, workshop_, house_}) {
        out.Short(building ? apdat_.map_->buildings_.IndexOf(building) : -1);
    }
    ErrandFields(out, *this);
    FieldOfItsType(out, *this);
    cargo_.Serialize(os);
    if (type_ == TYPE_TRAVELER) {
        // The number goes into a byte, so it is limited to COUNT_MAX; receipts beyond that are
        // left out of the save.
        const int receipts = std::min(purchases_.buyLog_.Size(), COUNT_MAX);
        out.Byte(receipts);
        for (int i = 0; i < receipts; ++i) ReceiptFields(out, purchases_.buyLog_.ElementAt(i));
    }
    script_.SerializeScripts(os);
}

void Human::Deserialize(InputStream& is, int saveVersion) {
    FieldReader in(is);
    BodyFields(in, *this);
    // Checked before anything else is read, because type_ decides which fields follow.
    CheckBody(*this, apdat_);
    for (int* index : {&deserializeVisit_, &deserializeWorkshop_, &deserializeHouse_}) {
        // Only the numbers are kept for now; the buildings can be looked up once the map is there.
        in.Short(*index);
    }
    // Starts from empty purchases, since receipts are appended below and a visitor's counters need
    // their size before ErrandFields reads them.
    purchases_ = {};
    if (type_ == TYPE_TRAVELER) {
        purchases_.visitedChipCount_ = Ints(static_cast<int>(apdat_.salableChipModels_.size()));
    }
    ErrandFields(in, *this);
    // Saves of version 0 have three unused bytes here and six after the cargo. Both must be passed
    // over, or everything behind them is read from the wrong place.
    if (saveVersion < WITHOUT_SPARE_BYTES) Skip(is, 3);
    FieldOfItsType(in, *this);
    cargo_.Deserialize(is);
    if (saveVersion < WITHOUT_SPARE_BYTES) Skip(is, 6);
    // Earlier saves hold no receipts, and the log then stays empty.
    if (type_ == TYPE_TRAVELER && saveVersion >= WITH_RECEIPTS) {
        for (int left = PossibleCount(StreamUtil::ReadByte(is)); left > 0; --left) {
            purchases_.buyLog_.Add({});
            ReceiptFields(in, purchases_.buyLog_.LastElement());
        }
    }
    script_.DeserializeScripts(is);

    CheckErrand(*this, apdat_);
    for (const Command& command : script_.GetCommands()) CheckOperands(command);
    // The trail and the drawn place aren't saved, so they are set up again from the feet. The
    // position was checked by CheckBody, which makes the conversion to pixels possible.
    SetPosition(x_, y_, dir_);
}

void Human::DeserializeFinal(const Map& map) {
    CheckOnMap(map, TruncInt(x_), TruncInt(y_));
    for (const Command& command : script_.GetCommands()) {
        // Relies on the numbering of the opcodes: those up to SCR_MOVE_ROUTE have a place in
        // operands 1 and 2. A new opcode numbered among them would have its operands checked as a
        // place as well.
        if (command.Opcode() <= SCR_MOVE_ROUTE) CheckOnMap(map, command[1], command[2]);
    }
    visit_ = FindBuilding(map, deserializeVisit_);
    workshop_ = FindBuilding(map, deserializeWorkshop_);
    house_ = FindBuilding(map, deserializeHouse_);
    // A number within the list may still name the wrong kind of building, so the kind is checked
    // too. GetPowerMax, for one, reads the house's data as stamina.
    if (workshop_ && !workshop_->Check(ChipModel::FLAG_WORKSHOP)) {
        throw IOException("a person works where there is no work");
    }
    if (house_ && house_->model_->type_ != ChipModel::TYPE_HOUSE) {
        throw IOException("a person lives where there is no house");
    }
}

}  // namespace vadrin::village
