// What people and buildings say over their heads, by FUKIDASHI_, and the glow of lamps. `time`:
// frames since a balloon appeared.
#pragma once
#include "game/names.h"

namespace vadrin::toolkit {

int GetFukidashiY(int y, int fukidashiId, int time);
void DrawFukidashi(Graphics& g, int x, int y, int fukidashiId, int time);
void DrawFukidashiOrigin(Graphics& g, int x, int y, int fukidashiId, int time);
void DrawFukidashiWindow(Graphics& g, int x, int y, int width, bool fukiTail = true);
/// The glow of a lamp, in a game of high quality.
void DrawLight(Graphics& g, int x, int y, int seb, int frame, int lightType);

/// `src` takes the place of `dest`; -1 is none, and never removes one.
constexpr bool CheckFukidashiPriority(int src, int dest) { return dest == -1 || src != -1; }
constexpr int GetFukidashiPriority(int fukidashi) { return fukidashi == -1 ? -1 : 0; }

}  // namespace vadrin::toolkit
