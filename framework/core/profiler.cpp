#include "framework/core/profiler.h"

#include <algorithm>
#include <chrono>
#include <string_view>

namespace tovan::orrin::util {

namespace {

using Clock = std::chrono::steady_clock;  // the host's clock stands still during a headless frame

struct Node {
    const char* name;
    int32_t parent, depth;
    int32_t calls = 0;
    Clock::duration time{};
};

struct Open {
    int32_t node;
    Clock::time_point begin;
};

std::vector<Node> nodes;  // in the order of their first call, parents before children
std::vector<Open> open;
std::vector<Profiler::Record> records;
int32_t frames = 0;

int32_t FindNode(std::string_view name, int32_t parent) {
    for (size_t i = 0; i < nodes.size(); ++i) {
        if (nodes[i].parent == parent && nodes[i].name == name) return static_cast<int32_t>(i);
    }
    return -1;
}

/// A node and all below it, in calling order.
void AddRecords(int32_t parent) {
    for (size_t i = 0; i < nodes.size(); ++i) {
        const Node& node = nodes[i];
        if (node.parent != parent) continue;
        std::chrono::duration<float, std::milli> time = node.time;
        auto average = time.count() / static_cast<float>(std::max(frames, 1));
        records.push_back({node.name, node.depth, node.calls, average});
        AddRecords(static_cast<int32_t>(i));
    }
}

}  // namespace

void Profiler::FrameUpdate() {
    open.clear();
    if (Enabled) ++frames;
}

void Profiler::SecondUpdate() {
    records.clear();
    AddRecords(-1);
    if (open.empty()) nodes.clear();
    for (Node& node : nodes) node.calls = 0, node.time = {};
    frames = 0;
}

Profiler::Sample Profiler::BeginSample(const char* name) {
    auto depth = static_cast<int32_t>(open.size());
    if (!Enabled) return Sample(depth);
    int32_t parent = open.empty() ? -1 : open.back().node, node = FindNode(name, parent);
    if (node < 0) {
        node = static_cast<int32_t>(nodes.size());
        nodes.push_back({name, parent, depth});
    }
    open.push_back({node, Clock::now()});
    return Sample(depth);
}

void Profiler::EndSample() {
    if (open.empty()) return;
    Node& node = nodes[static_cast<size_t>(open.back().node)];
    node.time += Clock::now() - open.back().begin;
    ++node.calls;
    open.pop_back();
}

void Profiler::EndTo(int32_t depth) {
    while (static_cast<int32_t>(open.size()) > depth) EndSample();
}

const std::vector<Profiler::Record>& Profiler::Records() { return records; }

}  // namespace tovan::orrin::util
