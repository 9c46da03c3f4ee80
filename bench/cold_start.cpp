// The whole program from its start, with the files in the system's cache. Marks: all archives and tables
// are read within 0.25 s, and the title takes 100 MB. What an almost empty window takes is the driver's
// share. These cases come first: a process counts the memory of the one that started it as its own.
#include <benchmark/benchmark.h>

#include "tests/support/scenario.h"

namespace {

void Launch(benchmark::State& state, const char* program, const char* frames) {
    double seconds = 0, megabytes = 0;
    for (auto _ : state) {
        const ScenarioResult run = play({.program = program, .options = {"--frames", frames}});
        if (run.code != 0) state.SkipWithError("the program fails");
        seconds += run.seconds;
        megabytes = std::max(megabytes, run.megabytes);
    }
    state.counters["cpu_ms"] =
        benchmark::Counter(seconds * 1000, benchmark::Counter::kAvgIterations);
    state.counters["peak_MB"] = megabytes;
}

void Case(const char* name, const char* program, const char* frames) {
    benchmark::RegisterBenchmark(name, Launch, program, frames)
        ->Unit(benchmark::kMillisecond)
        ->UseRealTime();
}

const bool cases = [] {
    Case("launch/empty window", "probe", "1");
    Case("launch/first frame", "vadrin", "1");
    Case("launch/all read", "vadrin", "2");
    Case("launch/title", "vadrin", "30");
    return true;
}();

}  // namespace
