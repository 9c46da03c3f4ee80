#include "framework/shell/touch/touch_event.h"

#include <iterator>

#include "framework/shell/touch/touch_component.h"

namespace tovan::orrin::surface {

bool TouchEvent::IsPositive(int32_t type) {
    return type == TYPE_DOWN || type == TYPE_ENTER || type == TYPE_MOVE || type == TYPE_DRAG ||
           type == TYPE_GRID_DRAG || type == TYPE_CELL_DRAG;
}

std::string TouchEvent::ToString() const {
    static constexpr const char* names[] = {
        "TYPE_DOWN",   "TYPE_UP",          "TYPE_ENTER", "TYPE_LEAVE",     "TYPE_MOVE",
        "TYPE_CLICK",  "TYPE_LOST",        "TYPE_DRAG",  "TYPE_GRID_DRAG", "TYPE_CELL_DRAG",
        "TYPE_CANCEL", "TYPE_PINCH_START", "TYPE_PINCH", "TYPE_ON"};
    bool known = type >= 0 && type < static_cast<int32_t>(std::size(names));
    std::string text = "TouchEvent:" + (known ? names[type] : "NONE[" + std::to_string(type) + "]");
    if (!component) return text + ":component=";
    return text + " (" + std::to_string(component->id) + "," + std::to_string(component->value) +
           ")";
}

}  // namespace tovan::orrin::surface
