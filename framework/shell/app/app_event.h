// Something that concerns the whole application. Offered to the living forms from the top down until one
// returns true from its ProcessEvent.
#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace tovan::orrin::ui {

enum class AppEventType : int32_t {
    Hidden = 0,  // goes to the background
    Sleep = 1,
    Browser = 2,  // opens a browser; Args: the address
    Exit = 3,
    Resume = 4,  // comes back
};

class AppEvent {
public:
    AppEvent(AppEventType type, std::vector<std::string> args)
        : Type(type), Args(std::move(args)) {}

    const AppEventType Type;
    const std::vector<std::string> Args;
};

}  // namespace tovan::orrin::ui
