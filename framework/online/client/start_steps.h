// The steps by which the service client starts, and how far it is. A worker runs them, a screen
// shows the progress.
#pragma once
#include <array>
#include <string>
#include <vector>

namespace tovan::orrin::system {

struct StartProcess {
    std::string Name;
    int TaskCount = 1, Weight = 1;
    int TaskIndex = 0;  // of its tasks done
};

struct StartSteps {
    enum Share { SYSTEM, GAME };

    std::vector<StartProcess> processList_;
    size_t processNow_ = 0;
    bool processProgressOn_ = false;  // the game has steps of its own: progress goes by the weights
    std::array<int, 2> prgStart_{};   // else it is the mean of these two

    /// The step that is running, or none.
    StartProcess* Now() {
        return processNow_ < processList_.size() ? &processList_[processNow_] : nullptr;
    }
    void Raise(Share share, int progress);
    int GetProgress() const;  // percent
};

}  // namespace tovan::orrin::system
