// One run of online_game in Japanese, written step by step.
#pragma once
#include <gtest/gtest.h>

#include <csignal>
#include <sstream>

#include "tests/game/online/device.h"

/// A script on a view of 240 x 280 pixels, and what it expects on the screen along the way.
class Sitting {
public:
    explicit Sitting(const std::string& start = "start") : script_("30 do " + start + "\n") {
        Wait();
    }

    Sitting& Do(const std::string& line) { return Add(4, line); }
    Sitting& Key(const std::string& key) { return Do("key " + key); }
    /// In the 240 x 240 of a screen.
    Sitting& Tap(int x, int y) { return Do("tap " + std::to_string(x) + " " + std::to_string(y)); }
    Sitting& Wait(int frames = 12) { return Add(frames, "wheel 0"); }
    /// These texts in this order, with " | " between them.
    Sitting& See(const std::string& texts) {
        expected_.push_back("| " + texts + " |");
        return Do("do read");
    }
    Sitting& Dump(const std::string& state) {
        expected_.push_back("| " + state + " |");
        return Do("do friends dump");
    }

    /// The program is killed at the end: only what it has saved by then lasts.
    ScenarioResult On(const Device& device) {
        const ScenarioResult run =
            device.Play(Do("do die").script_, {"--size", "240x280", "--lang", "ja-JP"});
        EXPECT_EQ(run.code, -SIGKILL) << run.log;
        std::vector<std::string> seen;
        std::istringstream log(run.log);
        for (std::string frame, kind, text; log >> frame >> kind && std::getline(log, text);) {
            if (kind == "screen:" || kind == "friends:") seen.push_back("|" + text + " |");
        }
        EXPECT_EQ(seen.size(), expected_.size()) << run.log;
        for (size_t i = 0; i < std::min(seen.size(), expected_.size()); ++i) {
            EXPECT_NE(seen[i].find(expected_[i]), std::string::npos)
                << "no " << expected_[i] << " in " << seen[i];
        }
        return run;
    }

private:
    Sitting& Add(int frames, const std::string& line) {
        script_ += "+" + std::to_string(frames) + " " + line + "\n";
        return *this;
    }

    std::string script_;
    std::vector<std::string> expected_;
};
