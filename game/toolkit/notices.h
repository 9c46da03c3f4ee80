// The stack of notices along the bottom of the village.
#pragma once
#include <string>

#include "game/names.h"
#include "game/state/scripts/notices.h"

namespace vadrin::toolkit {

struct NoticeView {
    int key = Notice::NO_KEY;  // only those of this key
    bool world = false;        // over the world map, where no soft keys are in the way
    bool fukidashi = false;    // the pass of the balloons, in which strips have no part
};

/// The oldest lies on `bottom`, the newest on top.
void DrawPopupMessage(Graphics& g, const Notices& notices, int bottom, const NoticeView& view = {});
/// A single strip as it is.
void DrawPopupMessage(Graphics& g, int id, const std::string& text, int bottom);

}  // namespace vadrin::toolkit
