// A picture that stands in texts under a key. TextLayout keeps the register of them.
#pragma once
#include <algorithm>
#include <string>

#include "framework/core/java/ref.h"
#include "framework/core/matrix.h"

namespace tovan::orrin::ui {

class Pictograph {
public:
    Pictograph(std::string key, Ref<ui::Seb> seb, int32_t frame, int32_t wait, int32_t x, int32_t y,
               int32_t margin, int32_t scale, bool enableColor)
        : Seb(std::move(seb)),
          Frame(frame),
          Wait(std::max(wait, 1)),
          X(x),
          Y(y),
          Margin(margin),
          Scale(scale),
          EnableColor(enableColor),
          key_(std::move(key)) {}

    const std::string& Key() const { return key_; }

    Ref<ui::Seb> Seb;
    int32_t Frame;   // -1: runs
    int32_t Wait;    // draws of the text per frame, at least 1
    int32_t X, Y;    // from its place in the text
    int32_t Margin;  // behind it
    Matrix Transform;
    int32_t Scale;     // percent
    bool EnableColor;  // sprites without a blend take the colour of the text

private:
    std::string key_;
};

}  // namespace tovan::orrin::ui
