/*
 * Keeps the list of notices and moves it on by ticks. A notice first uses up its wait, then its
 * counter climbs through sliding in, staying and sliding out until it is removed; the heights are
 * worked out from that counter alone.
 */
#include "game/state/scripts/notices.h"

#include <algorithm>

namespace vadrin::main {

namespace {
constexpr int SLIDE = GameConstants::POPSPEED;  // ticks, in and out
}

int Notice::GetHeight(int fullHeight) const {
    if (!animation) return fullHeight;
    // Ticks left before removal; the smaller of this and the counter sets the height. With a SLIDE
    // of 4 and a length of 10, counter 2 gives half the height, and so does 17, where 2 are left.
    const int left = length + 2 * SLIDE + 1 - counter;
    return fullHeight * std::clamp(std::min(counter, left), 0, SLIDE) / SLIDE;
}

void Notices::AddPopupMessage(Notice notice) {
    const auto same = std::ranges::find(popupMessages_, notice.text, &Notice::text);
    if (same == popupMessages_.end()) return popupMessages_.Add(std::move(notice));
    same->counter = std::min(same->counter, notice.counter);
}

void Notices::AddPopupScriptBuffer(const Ints& script, int popId, const std::string& popMsg) {
    popupScriptBuffer_.Add({script.IsNone() ? Ints(0) : script, popId, popMsg});
}

void Notices::UpdatePopupMessage(int key) {
    // Backwards, because a removal shifts only the later notices, which have had their tick.
    for (int i = popupMessages_.Size() - 1; i >= 0; --i) {
        Notice& notice = popupMessages_.ElementAt(i);
        if (!notice.HasKey(key) || --notice.wait > 0) continue;
        if (++notice.counter > notice.length + 2 * SLIDE) popupMessages_.RemoveElementAt(i);
    }
}

void Notices::RemovePopupMessages(int key) {
    for (int i = popupMessages_.Size() - 1; i >= 0; --i) {
        if (popupMessages_.ElementAt(i).key == key) popupMessages_.RemoveElementAt(i);
    }
}

Ptr<const Notice> Notices::GetPopupMessage(int key) const {
    for (int i = popupMessages_.Size() - 1; i >= 0; --i) {
        if (popupMessages_.ElementAt(i).key == key) return &popupMessages_.ElementAt(i);
    }
    return nullptr;
}

int Notices::GetStripHeight(int index) const {
    const Notice& notice = popupMessages_.ElementAt(index);
    return notice.IsWaiting() ? 0 : notice.GetHeight(index == 0 ? FIRST_HEIGHT : LATER_HEIGHT);
}

int Notices::GetPopupMessageHeight(int key) const {
    int height = 0;
    for (int i = 0; i < popupMessages_.Size(); ++i) {
        if (popupMessages_.ElementAt(i).HasKey(key)) height += GetStripHeight(i);
    }
    return height;
}

}  // namespace vadrin::main
