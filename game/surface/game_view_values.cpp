// Values that touches read from the top screen and write into it, and the marked row.
#include "framework/core/bit_util.h"
#include "game/state/app/form_manager.h"
#include "game/surface/game_view.h"

namespace vadrin::surface {

namespace {

// The low 16 bits are read as a signed number, so a value that ends in 0xFFFF yields -1 and not
// 65535.
int NumberOf(int value) { return static_cast<int16_t>(value); }

}  // namespace

// --- Values

Ptr<TouchValueAccessor> GameView::GetTouchValueAccessor() {
    return FormManager::GetInstance()->GetTopForm().Get();
}

TouchValue GameView::Get(int type) { return Get(*GetTouchValueAccessor(), type); }
TouchValue GameView::Get(TouchValueAccessor& screen, int type) {
    return screen.GetTouchValue(type & VALUE_TYPE, 0);
}

void GameView::Set(int value, const TouchComponent* component) {
    Set(*GetTouchValueAccessor(), value, component);
}
void GameView::Set(int type, int value, const TouchComponent* component) {
    Set(*GetTouchValueAccessor(), type, value, component);
}
// One int carries both parts here: the upper half says which value is meant, the lower half is the
// number to write.
void GameView::Set(TouchValueAccessor& screen, int value, const TouchComponent* component) {
    Set(screen, value, NumberOf(value), component);
}
void GameView::Set(TouchValueAccessor& screen, int type, int value,
                   const TouchComponent* component) {
    // A value without type bits writes nothing itself, yet the component's further values below
    // are still written, each with its own type and number.
    if (IsTyped(type)) screen.SetTouchValue(type & VALUE_TYPE, value);
    if (!component || !component->option) return;
    for (int extended : component->option->extendValues)
        screen.SetTouchValue(extended & VALUE_TYPE, NumberOf(extended));
}

int GameView::Join(int type, int value) {
    // The type may come shifted, like VALUE_SELECT, or as a plain small number. 2 << 16 is 131072,
    // beyond 16 bits, and becomes 2; a plain 2 stays as it is.
    const int high = type < INT16_MIN || type > INT16_MAX ? type >> 16 : type;
    return BitUtil::Join(static_cast<int16_t>(high), static_cast<int16_t>(value));
}

// --- The marker

void GameView::ClearMarker() {
    GameView& view = *GetInstance();
    view.markComponentKey_ = NO_MARK;
    view.markComponentFrame_ = 0;
}
bool GameView::CheckMarker(int id, int value) {
    return CheckMarker(TouchComponent::GetKey(id, value));
}
bool GameView::CheckMarker(int64_t key) { return GetInstance()->markComponentKey_ == key; }

bool GameView::CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2) {
    // The comparisons include equality, so rectangles that merely share an edge count as a hit:
    // one from 0 with width 10 meets one that starts at 10.
    return y2 + h2 >= y1 && x2 + w2 >= x1 && x1 + w1 >= x2 && y1 + h1 >= y2;
}

}  // namespace vadrin::surface
