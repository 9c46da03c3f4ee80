// A host for tests of single modules: stepped clock, real files in a folder of its own, no window.
#pragma once
#include <unistd.h>

#include <filesystem>
#include <string>
#include <vector>

#include "host/host.h"

// While it lives, this object is the host of the whole process: host::set gets its address, and
// the log callback holds `this`. That is why it can't be copied.
class TestHost {
public:
    explicit TestHost(bool realClock = false) : clock_(host::makeClock(realClock)) {
        // Both folders must exist before files and prefs are made on top of them.
        std::filesystem::create_directories(assets);
        std::filesystem::create_directories(data);
        files_ = host::makeFiles(assets, data);
        prefs_ = host::makePrefs(data / "prefs.txt");
        host.device = {.model = "desktop",
                       .release = "11",
                       .engine = "6.0.0",
                       .language = "ja",
                       .country = "JP",
                       .zone = "Asia/Tokyo",
                       .package = "net.pellwick.vadrin"};
        // The host gets bare pointers; the unique_ptrs below keep ownership.
        host.clock = clock_.get();
        host.files = files_.get();
        host.prefs = prefs_.get();
        host.log = [this](host::Str line) { lines.emplace_back(line); };
        host::set(&host);
    }
    ~TestHost() {
        // The host is withdrawn first, before its folder and its members go.
        host::set(nullptr);
        std::filesystem::remove_all(folder);
    }
    TestHost(const TestHost&) = delete;
    TestHost& operator=(const TestHost&) = delete;

    // The process id keeps test programs that run side by side apart. `folder` must stay declared
    // before assets and data, which are built from it.
    const host::Path folder =
        std::filesystem::temp_directory_path() / ("vadrin_test_" + std::to_string(getpid()));
    const host::Path assets = folder / "assets", data = folder / "data";
    host::Host host;
    std::vector<std::string> lines;  // what was logged

private:
    std::unique_ptr<host::Clock> clock_;
    std::unique_ptr<host::Files> files_;
    std::unique_ptr<host::Prefs> prefs_;
};
