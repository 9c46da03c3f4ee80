// An optional number: what a form or a component answers when a surface asks for the value of a touch
// target, and the interface through which surfaces ask.
#pragma once
#include <cstdint>
#include <string>

namespace tovan::orrin::surface {

/// Reads as an int whether or not there is a value; tests true only when there is one.
struct TouchValue {
    int32_t Value = 0;
    bool Active = false;

    TouchValue() = default;
    TouchValue(int32_t value) : Value(value), Active(true) {}
    TouchValue(bool active) : Active(active) {}

    operator int32_t() const { return Value; }
    explicit operator bool() const { return Active; }
    std::string ToString() const { return std::to_string(Value); }
};

class TouchValueAccessor {
public:
    virtual ~TouchValueAccessor() = default;
    virtual TouchValue GetTouchValue(int32_t type, int32_t index) = 0;
    virtual void SetTouchValue(int32_t type, int32_t value) = 0;
};

}  // namespace tovan::orrin::surface
