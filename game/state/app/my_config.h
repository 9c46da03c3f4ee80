// The build settings of this game.
#pragma once
#include "framework/core/config.h"

namespace vadrin::cfg {

class MyConfig final : public tovan::common::cfg::Config {
public:
    static const bool DEBUG;            // the developer's build: the option DEVELOPER of CMake
    static constexpr bool PTW = false;  // a developer's build without the aids
    static constexpr bool DEBUGWINDOW_LITE = false;
    static constexpr int32_t PID = 72;  // the product's number on the service
    static constexpr const char* UID = "NULLGWDOCOMO";

private:
    void Apply() override;
};

}  // namespace vadrin::cfg
