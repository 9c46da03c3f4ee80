// The profiler's figures on the screen: a line and a bar for each sample.
#include <algorithm>
#include <cstdio>

#include "framework/core/profiler.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"

namespace tovan::orrin::util {

void Profiler::Draw(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    if (!Enabled || !Visible) return;
    constexpr float LINE = 12, FRAME = 50;  // a full bar: ms of a frame at 20 a second
    auto left = static_cast<float>(x), top = static_cast<float>(y);
    auto w = static_cast<float>(width), h = static_cast<float>(height);
    ColorScope color(g, Graphics::WHITE);
    FontScope font(g, static_cast<int>(LINE) - 2);
    g.FillRect(left, top, w, h, Graphics::Argb(0xA0000000));
    float line = top;
    for (const Record& record : Records()) {
        if (line + LINE > top + h) break;
        char text[64];
        std::snprintf(text, sizeof text, "%*s%.30s %.2f ms %d", static_cast<int>(record.Depth), "",
                      record.Name.c_str(), static_cast<double>(record.Millis), record.Calls);
        g.FillRect(left, line, w * std::min(record.Millis / FRAME, 1.0f), LINE - 1,
                   Graphics::Argb(0xC0206020));
        g.DrawString(text, left + 1, line);
        line += LINE;
    }
}

}  // namespace tovan::orrin::util
