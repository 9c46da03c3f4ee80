// The lord whom the player looks at on the world map: the one near the cursor, or the one he has tapped.
#pragma once

namespace vadrin::form {

struct WorldFocus {
    void Look(int lordId) {  // -1: at nobody
        if (lordId != worldFocusId_) worldFocusFrame_ = 0;
        worldFocusId_ = lordId;
    }
    void Unmark() { worldMarkLord_ = -1, worldMarkLordSelect_ = false; }

    int worldFocusId_ = -1;
    int worldFocusFrame_ = 0;  // ticks since it changed
    // A first tap marks a lord, the second one opens his window.
    int worldMarkLord_ = -1, worldMarkFrame_ = 0;
    bool worldMarkLordSelect_ = false;
};

}  // namespace vadrin::form
