// A widget that a form holds and draws in layers. No screen of this program has one; the form manager and
// the surfaces ask for them all the same.
#pragma once
#include <cstdint>
#include <string>

#include "framework/names.h"

namespace tovan::orrin::component {

class UIComponent {
public:
    enum class DisplayModes : int32_t {
        Form = 0,    // drawn with its form
        Float = 1,   // drawn above all forms
        Manual = 2,  // drawn when the form says so
    };

    /// The component that is drawing or updating now, null when none is.
    static UIComponent* Current() { return nullptr; }

    virtual ~UIComponent() = default;
    virtual void Draw(Graphics& g) = 0;
    virtual void Update() = 0;

    std::string Name;
    int32_t Layer = 0;
    DisplayModes DisplayMode = DisplayModes::Form;
};

}  // namespace tovan::orrin::component
