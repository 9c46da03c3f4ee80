// A player's machine with online_game on it: a data folder that lasts from one run to the next.
#pragma once
#include <unistd.h>

#include <fstream>

#include "tests/online/substitute_server.h"
#include "tests/support/scenario.h"

class Device {
public:
    /// `settings`: more lines of its "servers.txt".
    explicit Device(const SubstituteServer& server, const std::string& settings = {}) {
        static int count = 0;
        data = std::filesystem::temp_directory_path() /
               ("vadrin_device_" + std::to_string(getpid()) + "_" + std::to_string(++count));
        std::filesystem::create_directories(data);
        std::ofstream(data / "servers.txt") << server.Settings() << settings;
    }
    ~Device() { std::filesystem::remove_all(data); }
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    /// The title is up from frame 30 on. The script must end the run.
    ScenarioResult Play(const std::string& script, std::vector<std::string> options = {},
                        const std::vector<int>& shots = {}) const {
        options.insert(options.end(), {"--data", data});
        if (shots.empty()) options.push_back("--blind");
        return play(
            {.program = "online_game", .script = script, .options = options, .shots = shots});
    }

    host::Path data;
};
