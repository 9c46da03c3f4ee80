// The short notices at the bottom of the village: each slides in, stays and slides out. The session owns them, the
// village's tick moves them, the toolkit draws them.
#pragma once
#include <string>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"
#include "game/state/game_constants.h"

namespace vadrin::main {

struct Notice {
    static constexpr int NO_KEY = -1;

    bool IsWaiting() const { return wait > 0; }
    bool HasKey(int wanted) const { return wanted == NO_KEY || wanted == key; }
    /// How much of a strip of that height has slid in.
    int GetHeight(int fullHeight) const;

    int id = 0;  // frame of RESCOM_SEB_NOTICE
    std::string text = {};
    int key = NO_KEY;                       // a group that is drawn, moved or removed by itself
    int counter = -1;                       // ticks since it began to slide in
    int length = GameConstants::POPLENGTH;  // ticks for which it stays open
    int wait = 0;                           // ticks until it begins
    bool animation = true;                  // else it is there at once
    int character = -1;
    Ints arg = {};
};

/// A line of a script and a notice, either of which may be empty. They wait until no notice is left to read.
struct PopupScript {
    Ints script;
    int id = -1;
    std::string text;
};

class Notices {
public:
    static constexpr int FIRST_HEIGHT = 21, LATER_HEIGHT = 19;  // of the strips
    static constexpr int KEY_NOT_HERE = 100;  // somebody who was to be followed is away

    /// A text that shows already isn't added again, but begins anew.
    void AddPopupMessage(Notice notice);
    void AddPopupMessage(int id, const std::string& msg, int wait = 0) {
        AddPopupMessage({.id = id, .text = msg, .wait = wait});
    }
    void AddPopupMessage(int id, const std::string& msg, int start, int length) {
        AddPopupMessage({.id = id, .text = msg, .counter = start, .length = length});
    }
    void AddPopupMessage(int id, const std::string& msg, int key, int start, int length, int wait,
                         bool isAnimation = true, int character = -1, const Ints& arg = {}) {
        AddPopupMessage({id, msg, key, start, length, wait, isAnimation, character, arg});
    }
    void AddPopupScriptBuffer(const Ints& script, int popId, const std::string& popMsg = {});

    void UpdatePopupMessage(int key = Notice::NO_KEY);  // one tick
    void RemovePopupMessages(int key);
    void ClearPopupMessages() { popupMessages_.Clear(); }

    Ptr<const Notice> GetPopupMessage(int key) const;  // the newest of that key, or none
    int GetPopupMessageHeight(int key = Notice::NO_KEY) const;
    int GetStripHeight(int index) const;  // 0 while it waits
    /// Nothing shows and nothing waits to be shown.
    bool IsIdle() const { return popupMessages_.IsEmpty() && popupScriptBuffer_.IsEmpty(); }

    Vector<Notice> popupMessages_;           // the oldest first, which lies lowest
    Vector<PopupScript> popupScriptBuffer_;  // saved with the game
};

}  // namespace vadrin::main
