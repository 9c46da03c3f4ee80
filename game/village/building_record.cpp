// A building in a save. Which fields its record has depends on its model.
#include "game/state/app_data.h"
#include "game/state/saves/save_fields.h"
#include "game/village/map.h"
#include "game/village/map_file.h"
#include "game/village/people/human.h"

namespace vadrin::village {

namespace {

// -1 is also what IndexOf gives for a human who isn't in allHumans_, so WriteWorker can store the
// index as it comes. -2 announces one more short, the id of the character who is away.
constexpr int NO_WORKER = -1, WORKER_AT_WAR = -2;

/// An item as its place in one of the model's lists.
void Choice(FieldWriter& out, const Ints& items, int item) {
    out.Byte(AppData::Search(items, item));
}

// Checks the place before using it, so a record that doesn't fit the model's list throws instead
// of reading past its end. With the list {7, 9} item 9 is stored as 1; a stored 2 throws, and -1
// stands for no item.
void Choice(FieldReader& in, const Ints& items, int& item) {
    int index = 0;
    in.Byte(index);
    if (index < -1 || index >= items.Length())
        throw IOException("map: a building with unknown goods");
    item = index == -1 ? -1 : items[index];
}

// Serves both directions: `a` is a FieldWriter over a const building or a FieldReader over one
// being filled. The order of the calls is the format, so a field added or moved here changes
// writing and reading alike.
template <class Archive, class Self>
void WorkFields(Archive a, Self& building) {
    const ChipModel& model = *building.model_;
    a.Short(building.buildWait_);
    a.Short(building.buildMaxWait_);
    if (model.productItems_.size() > 0) {
        Choice(a, model.productItems_, building.productItem_);
        a.Short(building.productTime_);
    }
    if (model.saleItems_.size() > 0) Choice(a, model.saleItems_, building.saleItem_);
}

template <class Archive, class Self>
void TradeFields(Archive a, Self& building) {
    if (!building.Check(ChipModel::FLAG_VOTES)) return;
    a.Int(building.lastMonthProfit_);
    a.Int(building.thisMonthProfit_);
    for (auto& visitors : building.visitors_) a.Short(visitors);
}

// The tests are independent, so a model that meets two of them has both groups of fields, in this
// order.
template <class Archive, class Params>
void ParamFields(Archive a, const ChipModel& model, Params& param) {
    if (model.type_ == ChipModel::TYPE_WOODS || model.type_ == ChipModel::TYPE_MINE) {
        a.Int(param[Building::WOODPARAM_LOGGING]);
        a.Byte(param[Building::WOODPARAM_STOCK]);
        a.Byte(param[Building::WOODPARAM_FRAME]);
    }
    if (model.id_ == AppData::CHIP_TAIKO) a.Int(param[Building::TAIKOPARAM_FRAME]);
    if (model.id_ == AppData::CHIP_FIREWORKS) {
        a.Int(param[Building::FIREPARAM_FRAME]);
        a.Byte(param[Building::FIREPARAM_TYPE]);
        a.Byte(param[Building::FIREPARAM_MODE]);
        a.Int(param[Building::FIREPARAM_SHOTFRAME]);
    }
    if (model.type_ == ChipModel::TYPE_SHOP) a.Int(param[Building::SHOPPARAM_EMPTY]);
    if (model.Check(ChipModel::FLAG_WORKSHOP)) a.Int(param[Building::WORKPARAM_EMPTY]);
}

}  // namespace

// The model id comes first because the reader needs it to know which of the later fields exist.
void Building::Serialize(OutputStream& os) const {
    StreamUtil::WriteShort(os, model_->id_);
    StreamUtil::WriteByte(os, frame_);
    WorkFields(FieldWriter(os), *this);
    StreamUtil::WriteString(os, name_);
    TradeFields(FieldWriter(os), *this);
    StreamUtil::WriteShort(os, GetFootprint().x);
    StreamUtil::WriteShort(os, GetFootprint().y);
    WriteWorker(os);
    ParamFields(FieldWriter(os), *model_, param_);
    if (CheckStockEnable()) WriteStock(os);
}

// Fills the building and returns what can't be bound yet: the footprint, which Map checks against
// the other buildings before it covers a cell, and the worker, whom DeserializeFinal looks up
// later.
Building::Links Building::Deserialize(InputStream& is) {
    TakeModel(KnownModel(map_.apdat_, StreamUtil::ReadShort(is)));
    if (!Check(ChipModel::FLAG_BUILDING))
        throw IOException("map: " + model_->name_ + " is no building");
    frame_ = KnownFrame(*model_, StreamUtil::ReadByte(is));
    WorkFields(FieldReader(is), *this);
    if (buildWait_ < 0 || buildMaxWait_ < 0) throw IOException("map: damaged building site");
    name_ = StreamUtil::ReadString(is).value_or("");
    TradeFields(FieldReader(is), *this);

    Links links;
    const int x = StreamUtil::ReadShort(is), y = StreamUtil::ReadShort(is);
    links.footprint = {x, y, GetWidthNum(), GetHeightNum()};
    links.worker = StreamUtil::ReadShort(is);
    if (links.worker == WORKER_AT_WAR) {
        // Back in the range that DeserializeFinal accepts; awayChara alone now tells that someone
        // is at war.
        links.worker = NO_WORKER;
        links.awayChara = StreamUtil::ReadShort(is);
        const Table<Character>& characters = map_.apdat_.characters_;
        if (links.awayChara < 0 || links.awayChara >= characters.Length() ||
            !characters[links.awayChara])
            throw IOException("map: an unknown person is at war");
    }
    ParamFields(FieldReader(is), *model_, param_);
    if (CheckStockEnable()) ReadStock(is);
    return links;
}

// Who is at war stands in no list of people, and yet keeps the house.
void Building::WriteWorker(OutputStream& os) const {
    const int index = map_.apdat_.allHumans_.IndexOf(human_);
    const Ptr<Character> absent = human_ && index == NO_WORKER ? human_->GetCharacter() : nullptr;
    if (!absent || absent->state_ != Character::STATE_WAR) return StreamUtil::WriteShort(os, index);
    StreamUtil::WriteShort(os, WORKER_AT_WAR);
    StreamUtil::WriteShort(os, absent->id_);
}

// The index is checked against allHumans_ as it stands at this call, so the people must be loaded
// before it.
void Building::DeserializeFinal(const Links& links) {
    AppData& game = map_.apdat_;
    if (links.worker < NO_WORKER || links.worker >= game.allHumans_.Size())
        throw IOException("map: a building's worker is unknown");
    human_ = links.worker == NO_WORKER ? nullptr : game.allHumans_.ElementAt(links.worker);
    if (links.awayChara == -1) return;
    // The save holds no human for who is away, just the character's id, so a hidden villager is
    // made to stand in human_.
    human_ = game.KeepHuman(MakeRef<Human>(Human::TYPE_VILLAGER, links.awayChara));
    human_->state_ = Human::STATE_HIDE;
}

// The amounts {0, 5, 0, 2} are written as 2, then item 1 with 5 and item 3 with 2. The count and
// the loop must pass over the same items, or the reader would lose its place.
void Building::WriteStock(OutputStream& os) const {
    const auto kinds =
        std::count_if(stock_.begin(), stock_.end(), [](int amount) { return amount > 0; });
    StreamUtil::WriteByte(os, static_cast<int>(kinds));
    for (int item = 0; item < stock_.Length(); ++item) {
        if (stock_[item] <= 0) continue;
        StreamUtil::WriteShort(os, item);
        StreamUtil::WriteByte(os, stock_[item]);
    }
}

// Items that the record doesn't name keep the amount they have. The upper limit is the one to
// which AddStock clamps.
void Building::ReadStock(InputStream& is) {
    for (int kinds = StreamUtil::ReadByte(is); kinds > 0; --kinds) {
        const int item = StreamUtil::ReadShort(is), amount = StreamUtil::ReadByte(is);
        if (item < 0 || item >= stock_.Length() || !map_.apdat_.itemData_[item] || amount < 0 ||
            amount > STOCK_MAX)
            throw IOException("map: a building with an unknown stock");
        stock_[item] = amount;
    }
}

}  // namespace vadrin::village
