// Runs a program of the build headless: a script goes in, frames and log come out.
#pragma once
#include "tests/support/picture.h"

struct Scenario {
    std::string program = "vadrin";
    std::string script = {};                // as for --input
    std::vector<std::string> options = {};  // further ones, such as "--frames" and "30"
    std::vector<int> shots = {};            // frames to be captured
    host::Path data = {};                   // a saved game to start from, copied first; empty: none
};

struct ScenarioResult {
    int code = 0;          // exit code; minus the signal when it crashed
    double seconds = 0;    // of work on all processors
    double megabytes = 0;  // most memory at a time; at least what the caller had taken by then
    std::string log;
    std::vector<Picture> shots;  // in the order asked for
    std::vector<std::string> lines(
        const std::string& kind) const;  // of the log, without frame and kind
};

ScenarioResult play(const Scenario& scenario);

/// Makes a folder for --assets, of links to the real ones, in which a test may add and remove files.
void LinkAssets(const host::Path& folder);
