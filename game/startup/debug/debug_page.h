// A page of the developer's menu that takes the place of its list until the developer goes back.
#pragma once
#include <string>
#include <utility>

#include "framework/shell/app/canvas.h"
#include "game/names.h"

namespace vadrin::form {

class DebugPage {
public:
    virtual ~DebugPage() = default;

    virtual bool IsEmpty() const = 0;  // there is nothing to show, and so it doesn't open
    virtual void Open() {}
    virtual void Update() = 0;
    virtual void Draw(Graphics& g) = 0;  // in a column 240 wide
};

/// -1 for the one key, 1 for the other, else 0. They repeat.
inline int KeyStep(int32_t back = Canvas::KEY_LEFT, int32_t forth = Canvas::KEY_RIGHT) {
    Canvas& canvas = *Canvas::GetInstance();
    return canvas.CheckKeyRepeat(back) ? -1 : canvas.CheckKeyRepeat(forth) ? 1 : 0;
}

/// Goes round a list of `count` entries, which may be empty. True: the index has changed.
inline bool Cycle(int& index, int count, int step) {
    if (count < 1) return false;
    const int before = std::exchange(index, (index + step + count) % count);
    return index != before;
}

/// "3/20" for the index 2.
inline std::string Position(int index, int count) {
    return std::to_string(count == 0 ? 0 : index + 1) + "/" + std::to_string(count);
}

}  // namespace vadrin::form
