// The goods that a person carries, in the order in which they were picked up.
#pragma once
#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::village {

class Cargo {
public:
    struct Load {
        int item, count;
        friend bool operator==(const Load&, const Load&) = default;
    };

    /// `fromStock`, if any, has so much less.
    void Pick(int item, int num, Ptr<Building> fromStock = nullptr);
    /// `toStock`, if any, has so much more, and a shop no longer counts as neglected.
    void Put(int item, int num, Ptr<Building> toStock);
    void Clear() { pickItem_.Clear(); }

    int GetPick(int item) const;                         // units of that
    int GetPickTotal() const;                            // units of everything
    int GetPickNum() const { return pickItem_.Size(); }  // kinds
    bool IsEmpty() const { return pickItem_.IsEmpty(); }
    const Vector<Load>& GetLoads() const { return pickItem_; }

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);  // throws IOException

private:
    Vector<Load> pickItem_;
};

}  // namespace vadrin::village
