/*
 * Keeps one load for each kind of goods, merging repeated pickups, and moves the same amount out
 * of or into a building's stock when one is given. Pick and Put are the two ways to change the
 * loads during play, and the record written by Serialize must be read back by Deserialize field by
 * field in the same order.
 */
#include "game/village/people/cargo.h"

#include <algorithm>

#include "game/state/saves/save_fields.h"
#include "game/village/building.h"
#include "game/village/people/record_check.h"

namespace vadrin::village {

void Cargo::Pick(int item, int num, Ptr<Building> fromStock) {
    const auto load = std::ranges::find(pickItem_, item, &Load::item);
    if (load == pickItem_.end()) {
        pickItem_.Add({item, num});
    } else {
        // More of a known kind joins its load and keeps its place: 2 and then 3 of an item make
        // one load of 5.
        load->count += num;
    }
    if (fromStock) fromStock->AddStock(item, -num);
}

void Cargo::Put(int item, int num, Ptr<Building> toStock) {
    const auto load = std::ranges::find(pickItem_, item, &Load::item);
    if (load != pickItem_.end()) {
        load->count -= num;
        // A load that reaches 0 goes away, so that IsEmpty and GetPickNum count only what is
        // really carried.
        if (load->count <= 0) pickItem_.RemoveElementAt(static_cast<int>(load - pickItem_.begin()));
    }
    if (!toStock) return;
    toStock->AddStock(item, num);
    if (toStock->model_->type_ == ChipModel::TYPE_SHOP) {
        toStock->param_[Building::SHOPPARAM_EMPTY] = 0;
    }
}

int Cargo::GetPick(int item) const {
    const auto load = std::ranges::find(pickItem_, item, &Load::item);
    return load == pickItem_.end() ? 0 : load->count;
}

int Cargo::GetPickTotal() const {
    int total = 0;
    for (const Load& load : pickItem_) total += load.count;
    return total;
}

void Cargo::Serialize(OutputStream& os) const {
    FieldWriter out(os);
    out.Byte(pickItem_.Size());
    for (const Load& load : pickItem_) {
        out.Short(load.item);
        out.Byte(load.count);
    }
}

void Cargo::Deserialize(InputStream& is) {
    pickItem_.Clear();
    for (int left = PossibleCount(StreamUtil::ReadByte(is)); left > 0; --left) {
        const int item = KnownItem(StreamUtil::ReadShort(is));
        pickItem_.Add({item, PossibleCount(StreamUtil::ReadByte(is))});
    }
}

}  // namespace vadrin::village
