/*
 * Reads the row of a map model, reacts when the model is found, answers questions about its frames
 * and goods, and saves what changes during a game. Load fills the table fields; NewGame must
 * follow, since it builds the per-frame tables and item lists that the size, space, product and
 * sale queries read. ChangeState uses the sale list as well, to bring goods along. Saving and
 * loading share one field list.
 */
#include "game/state/tables/chip_model.h"

#include <utility>

#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"
#include "game/state/saves/save_fields.h"
#include "game/state/tables/table_line.h"

namespace vadrin::data {

const Array<std::string> ChipModel::SPECEFFNAMES{"回復", "効率", "人気", "速度"};
const Array<std::string> ChipModel::SPECEFFNAMES_LONG{"回復力", "生産力", "販売力", "移動力"};

void ChipModel::Load(const std::string& src) {
    const TableLine line(src);
    sort_ = id_;  // so far that of the line
    id_ = line.Int(0);
    name_ = line.Text(1);
    type_ = line.Int(3);
    category_ = line.Int(4);
    seb_ = line.Int(5);
    const Ints frames = line.List(6);
    rotate_ = line.Lists(7);
    slope_ = line.List(8);
    sizeWidth_ = line.Int(9);
    sizeHeight_ = line.Int(10);
    moveMapFrames_ = line.Lists(11);
    moveMapCells_ = line.Groups(12);
    moveMapNodes_ = line.Groups(13);
    height_ = line.Int(14);
    firstHaveNum_ = line.Int(15);
    stockShow_ = line.Int(16);
    viewOffset_ = line.Int(17);
    explain_ = line.Text(18);
    cost1_ = line.Int(19) + 1;
    // Needs the two sizes read above. A table value of 2 on a model of 2 by 3 cells gives (2 + 1)
    // * 6 = 18; the added 1 keeps a table value of 0 from making the way free.
    cost2_ = (line.Int(20) + 1) * sizeWidth_ * sizeHeight_;
    price_ = line.Int(21);
    upkeep_ = line.Int(22);
    removal_ = line.Int(23);
    buildWait_ = line.Int(24);
    capacity_ = line.Int(25);
    firstSpec_ = line.List(26);
    aroundEffects_ = line.Lists(27);
    data_ = line.List(28);
    findScript_ = line.Lists(29);
    execItem_ = line.Int(30);
    execItemNum_ = line.Int(31);
    execScript_ = line.Lists(32);
    spaceFrames_ = line.List(33);
    buildGrounds_ = line.List(34);
    removalTermScript_ = line.Lists(35);
    flag_ = line.Int(36);

    if (frames.Length() == 0) throw TableException("column 6: there is no frame");
    frame_ = std::max(0, frames[0]);
    for (int i = 0; i < rotate_.Length(); ++i) {
        if (rotate_[i][ROT_PRIORITY] == 1) frame_ = i;
    }
}

void ChipModel::ChangeState(int state) {
    // The new state is stored in every case, but the rest runs only on the step from another state
    // to found. Setting found twice therefore runs the script, the goods and the house event once.
    if (std::exchange(state_, state) == STATE_FINDED || state != STATE_FINDED) return;
    new_ = true;
    apdat_.ExecuteScript(findScript_);
    for (int id : saleItems_) {
        ItemData& goods = *apdat_.itemData_[id];
        if (goods.Check(ItemData::FLAG_DEFAULT_GOODS)) goods.Find();
    }
    if (type_ == TYPE_HOUSE && id_ != AppData::CHIP_HOUSE1)
        apdat_.ExecEventOnce(AppData::EVENT_NEW_HOUSE);
}

bool ChipModel::CheckDestruction() const {
    return Check(FLAG_DESTRUCT) && Holds(removalTermScript_);
}

Ptr<ResourceManager> ChipModel::GetResource() const { return apdat_.resChip_[seb_ / 1000]; }

Ptr<Seb> ChipModel::GetSeb() const {
    const Ptr<ResourceManager> resource = GetResource();
    // The set is the thousands and the animation the remainder: 2015 means animation 15 of set 2.
    const int number = seb_ % 1000;
    return number < resource->seb.Length() ? resource->seb[number] : nullptr;
}

int ChipModel::GetRotateDirect(int frame) const {
    for (const Ints& turn : rotate_) {
        if (turn[ROT_FRAME] == frame) return turn[ROT_DIR];
    }
    return 0;
}

int ChipModel::GetWidthNum(int frame) const {
    // Models that don't turn have an empty rotateFrameSize_, so CheckRotate must come before the
    // lookup; for those that turn, the frame must lie within the table.
    return CheckRotate() ? rotateFrameSize_[frame][0] : sizeWidth_;
}

int ChipModel::GetHeightNum(int frame) const {
    return CheckRotate() ? rotateFrameSize_[frame][1] : sizeHeight_;
}

bool ChipModel::CheckSpace(int frame) const {
    // Frames outside the table, and every frame before the table is built, count as not free.
    return frame >= 0 && static_cast<size_t>(frame) < spaceTable_.size() && spaceTable_[frame];
}

int ChipModel::GetSlopeIndex(int frame) const { return Toolbox::Search(slope_, frame); }

int ChipModel::GetSlopeFrame(int index) const {
    return index < 0 || index >= slope_.Length() ? -1 : slope_[index];
}

bool ChipModel::CheckProduct(int itemId) const {
    return !productItemChecks_.IsNone() && productItemChecks_[itemId];
}

bool ChipModel::CheckSale(int itemId) const {
    return !saleItemChecks_.IsNone() && saleItemChecks_[itemId];
}

// Multiplies before dividing, so that small factors aren't lost to whole numbers. A logging time
// of 2000 and a factor of 50 give 2000 * 50 * 3 / 10000 = 30.
int ChipModel::GetGrowthTime() const { return GetLoggingTime() * data_[2] * 3 / 10000; }

int ChipModel::GetLoggingTime() const {
    return apdat_.itemData_[data_[0]]->productTime_ * data_[1];
}

int ChipModel::GetAroundEffect(int model) const {
    for (const Ints& effect : aroundEffects_) {
        if (effect[0] == model) return effect[1];
    }
    return 0;
}

namespace {

// One list for both directions keeps the order of writing and reading the same. The optional
// fields depend on flags from the table and not from the save, so changing one of these flags for
// a model shifts everything read after it in older saves.
template <class Archive, class Row>
void Fields(Archive a, Row& row) {
    if (row.Check(ChipModel::FLAG_UNIQUE)) a.Byte(row.haveNum_);
    a.Byte(row.state_);
    if (row.Check(ChipModel::FLAG_BUILD_ENABLE)) a.Bool(row.new_);
    if (row.Check(ChipModel::FLAG_VOTES)) {
        a.Int(row.lastMonthProfit_);
        a.Int(row.thisMonthProfit_);
    }
}

}  // namespace

void ChipModel::Serialize(OutputStream& os) const { Fields(FieldWriter(os), *this); }

void ChipModel::Deserialize(InputStream& is) { Fields(FieldReader(is), *this); }

}  // namespace vadrin::data
