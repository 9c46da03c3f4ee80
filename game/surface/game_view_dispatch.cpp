// What a touch on each kind of control does: it presses keys, or writes values into the top screen.
#include <algorithm>

#include "framework/shell/app/canvas.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/surface/touch_effect.h"

namespace vadrin::surface {

namespace {

using E = TouchEvent;

// Turns touch events into key presses or into values of the forms. OnTouchEvent offers an event to
// the top screen first and then picks a handler by the component's id. Most handlers share one
// pattern: a value that IsTyped accepts is written with Set, another one is turned into a key by
// KeyOf, unless the option names a key. Rows add a state of their own: the first tap stores
// markComponentKey_, and a key or a touch elsewhere clears it. The scroll handlers keep the list
// position and the selected row in step.
constexpr int NO_TYPE = -1;
constexpr int LEFT_ARROW = 3;  // frame of an arrow to the left

Canvas& Keys() { return *Canvas::GetInstance(); }
// The low five bits of the id choose the bit, so 5 gives 32 and 33 gives 2. The shift is unsigned
// because bit 31 doesn't fit a signed number.
int32_t KeyOf(int keyId) { return static_cast<int32_t>(1u << (keyId & 31)); }
// A control registered with value 0 acts as the select key.
int OrSelect(int value) { return value == 0 ? TouchIds::KEYID_SELECT : value; }
// A press can end in either way, so whoever holds a key down has to release it on both.
bool IsOver(const E& e) { return e.type == E::TYPE_LOST || e.type == E::TYPE_CANCEL; }

/// The key that the rectangle names itself, or this one.
int32_t GetKey(const TouchComponent& c, int32_t key) {
    // With several keys in the option, the first one counts.
    return c.option && !c.option->keys.IsEmpty() ? c.option->keys[0] : key;
}

}  // namespace

void GameView::OnTouchEvent(TouchEvent& event) {
    const Ref<FormBase> top = FormManager::GetInstance()->GetTopForm();
    auto* screen = dynamic_cast<GameScreen*>(top.Get());
    // Without a top form the event is dropped. A screen that returns false ends the handling here;
    // a top form that isn't a GameScreen has no say, and the common handling goes on.
    if (!top || (screen && !screen->OnTouchEvent(event))) return;
    const TouchComponent& c = *event.component;
    switch (c.id) {
        case ID_TITLEMENU: return OnTouchTitleMenu(event, c);
        case ID_DLGPAGE:
        // These ids don't tell their direction, so it comes from the frame the arrow was
        // registered with.
        case ID_ARROW: return OnTouchArrow(event, c, c.paintFrame == LEFT_ARROW);
        case ID_ARROW_LEFT: return OnTouchArrow(event, c, true);
        case ID_ARROW_RIGHT: return OnTouchArrow(event, c, false);
        case ID_SUBMENU: return OnTouchCommand(event, c);
        case ID_DLGCMD:
        case ID_DLGSEL:
        case ID_LIST:
        case ID_SLIST:
        case ID_SLIST2: return OnTouchRow(event, c);
        case ID_KEYCLICK:
        case ID_PLUS:
        case ID_MINUS: return OnTouchKeyClick(event, c);
        case ID_KEYPRESS: return OnTouchKeyPress(event, c);
        case ID_KEYDOWN: return OnTouchKeyDown(event, c, E::TYPE_DOWN);
        case ID_KEYUP: return OnTouchKeyDown(event, c, E::TYPE_UP);
        case ID_MAINMENU: return OnTouchMainMenu(event, c);
        case ID_VSCROLLBAR:
        case ID_VSCROLLBAR2:
        case ID_VSCROLLBAR3:
        case ID_VSCROLLBAR4: return OnTouchVScrollBar(event, c);
        case ID_VSCROLLBTN: return OnTouchVScrollButton(event, c);
        case ID_UNMARKER: return OnTouchUnMarker(event);
        case ID_TRACKBAR:
            // For a slider dx is the cell itself, not a distance, and is written as it is.
            if (event.type == E::TYPE_CELL_DRAG) Set(c.value, event.dx, &c);
            return;
        case ID_OVER:
            if (event.type == E::TYPE_ON) Set(c.value, &c);
            return;
        case ID_ARROWPRESS:
        case ID_ARROWPRESS_L:
        case ID_ARROWPRESS_R: return OnTouchArrowPress(event, c);
        default: return;  // the screen's own
    }
}

/// Any key ends the marking.
void GameView::OnKeyDown(int32_t) { ClearMarker(); }

// --- Menus and rows

void GameView::OnTouchTitleMenu(const TouchEvent& event, const TouchComponent& c) {
    // Here c.value is the bare number of the item, and the type it is written to is fixed. The
    // selection follows the finger on entering; lifting it presses the key.
    if (event.type == E::TYPE_ENTER) Set(VALUE_SELMENU, c.value, &c);
    if (event.type == E::TYPE_UP) Keys().KeyClick(GetKey(c, Canvas::KEY_SELECT));
}

void GameView::OnTouchCommand(const TouchEvent& event, const TouchComponent& c) {
    if (event.type != E::TYPE_ENTER && event.type != E::TYPE_UP) return;
    // Written again on release and before the key, so that whatever the key starts finds this row
    // selected.
    Set(c.value, &c);
    if (event.type == E::TYPE_UP) Keys().KeyClick(GetKey(c, Canvas::KEY_SELECT));
}

/// A row that can be marked takes two taps: one to look at it, one to choose it.
void GameView::OnTouchRow(const TouchEvent& event, const TouchComponent& c) {
    // Only the release is held back. Entering the row still goes to OnTouchCommand and selects it,
    // and a second tap finds the marker set and falls through to the key. Rows without the flag
    // are chosen by the first tap.
    if (event.type == E::TYPE_UP && c.Check(TouchOption::FLAG_MARKER) && !CheckMarker(c.GetKey())) {
        Set(c.value, &c);
        markComponentKey_ = c.GetKey();
        return;
    }
    OnTouchCommand(event, c);
}

/// Beside an open sub-menu, another item of the main menu closes it.
void GameView::OnTouchMainMenu(const TouchEvent& event, const TouchComponent& c) {
    if (event.type != E::TYPE_ENTER && event.type != E::TYPE_UP) return;
    // With no sub-menu registered this is a plain menu: select on entering, select and press on
    // release.
    if (!GetComponentId(ID_SUBMENU)) {
        Set(c.value, &c);
        if (event.type == E::TYPE_UP) Keys().KeyClick(Canvas::KEY_SELECT);
        return;
    }
    FormManager& forms = *FormManager::GetInstance();
    for (int i = 0; i < forms.GetFormsNum(); ++i) {
        const Ref<FormBase> form = forms.GetForm(i);
        const auto* window = dynamic_cast<const GameScreen*>(form.Get());
        if (!window || !window->IsMainMenu()) continue;
        // Touching the item whose sub-menu is open changes nothing: a value with low bits 2
        // returns here while the menu's number is 2.
        if (Get(*form, c.value) == (c.value & 0xFFFF)) return;
        // The form is held by its Ref, so it can still be written to after the Pop. The value goes
        // to the main menu's own form, whichever form is on top by then, and the return ends the
        // loop before the changed list is read again.
        forms.Pop();
        return Set(*form, c.value, &c);
    }
}

// --- Keys

void GameView::OnTouchKeyClick(const TouchEvent& event, const TouchComponent& c) {
    if (event.type != E::TYPE_CLICK) return;
    const int value = OrSelect(c.value);
    // A typed value takes the place of the key; both are not sent.
    if (IsTyped(value)) return Set(value, &c);
    Keys().KeyClick(GetKey(c, KeyOf(value)));
}

void GameView::OnTouchKeyPress(const TouchEvent& event, const TouchComponent& c) {
    const int value = OrSelect(c.value);
    const int32_t key = GetKey(c, KeyOf(value));
    if (event.type == E::TYPE_DOWN) {
        if (IsTyped(value)) return Set(value, &c);
        Keys().KeyDown(key, false);
    } else if (IsOver(event) && !IsTyped(value)) {
        // A typed value pressed no key on the way down, so there is none to release.
        Keys().KeyUp(key);
    }
}

/// The key stays down until somebody releases it.
void GameView::OnTouchKeyDown(const TouchEvent& event, const TouchComponent& c, int32_t type) {
    // The type decides when it happens: ID_KEYDOWN acts as the finger comes down, ID_KEYUP as it
    // lifts. Both send KeyDown.
    if (event.type != type) return;
    const int value = OrSelect(c.value);
    if (IsTyped(value)) return Set(value, &c);
    Keys().KeyDown(GetKey(c, KeyOf(value)), true);
}

// --- Arrows

void GameView::OnTouchArrow(const TouchEvent& event, const TouchComponent& c, bool isLeft) {
    if (event.type != E::TYPE_CLICK) return;
    if (IsTyped(c.value)) {
        Set(c.value, &c);
    } else {
        Keys().KeyClick(KeyOf(c.value));
    }
    // The picture follows the drawn frame and the flight follows the direction, which for
    // ID_ARROW_LEFT and ID_ARROW_RIGHT comes from the id and not from the frame.
    StartArrow(c, c.paintFrame == LEFT_ARROW, isLeft);
}

void GameView::OnTouchArrowPress(const TouchEvent& event, const TouchComponent& c) {
    const int value = OrSelect(c.value);
    if (event.type == E::TYPE_CLICK) {
        const bool isLeft = value == KEYID_LEFT || c.id == ID_ARROWPRESS_L;
        return StartArrow(c, c.paintFrame == LEFT_ARROW || c.paintFrame == 0, isLeft);
    }
    if (event.type == E::TYPE_DOWN && IsTyped(value)) Set(value, &c);
    int32_t key = KeyOf(value);
    // For a typed value KeyOf means nothing. ID_ARROWPRESS is done once the value is set, while
    // the left and right kinds press their arrow key as well.
    if (IsTyped(value)) {
        if (c.id == ID_ARROWPRESS) return;
        key = c.id == ID_ARROWPRESS_L ? Canvas::KEY_LEFT : Canvas::KEY_RIGHT;
    }
    if (event.type == E::TYPE_DOWN) Keys().KeyDown(GetKey(c, key), true);
    // The key is worked out the same way as for the press, so the one released is the one that
    // went down.
    if (IsOver(event)) Keys().KeyUp(GetKey(c, key));
}

// Lets a lit copy of the arrow start from where it was painted. The speed's sign gives the
// direction, whatever the picture shows.
void GameView::StartArrow(const TouchComponent& c, bool showsLeft, bool movesLeft) {
    constexpr float SPEED = 10;
    AddEffect(TouchEffect::PICTURE, static_cast<float>(c.paintX), static_cast<float>(c.paintY),
              showsLeft ? TEX_LEFT_ARW_L : TEX_RIGHT_ARW_L, &c)
        .vx_ = movesLeft ? -SPEED : SPEED;
}

// --- Scrolling

void GameView::OnTouchVScrollBar(const TouchEvent& event, const TouchComponent& c) {
    const bool isCell = event.type == E::TYPE_CELL_DRAG;
    if (!isCell && event.type != E::TYPE_GRID_DRAG) return;
    // Register turns away a scroll bar without an option or with fewer than two args, so these can
    // be read unchecked.
    const TouchNumbers& args = c.option->args;
    const int rows = args[0], visible = args[1], type = args.Length() > 2 ? args[2] : NO_TYPE;
    const int before = Get(c.value);
    const int target = isCell ? event.dy : before + event.dy;
    // A cell drag names the row, a grid drag the distance. With 20 rows, 5 visible and position 4,
    // a distance of 3 gives 7 and one of 30 stops at 15. If the list is shorter than its place the
    // limit is negative and 0 wins.
    const int position = std::max(0, std::min(target, rows - visible));
    if (position == before) return;
    Set(c.value, position, &c);
    if (type == NO_TYPE) return;
    // The selection moves by what the list really moved after the limits, so it keeps its place on
    // the screen: from 4 to 7, row 6 becomes row 9.
    const int selected = Get(type), moved = position - before;
    // A position counts lines of two items here, so 3 lines take the selection from 5 to 11.
    if (c.id == ID_VSCROLLBAR2) {  // two columns
        Set(type, std::max(0, selected + 2 * moved), &c);
    } else {
        Set(type, std::min(std::max(0, selected + moved), rows - 1), &c);
    }
}

/// The selection moves a row a frame and takes the list along.
void GameView::OnTouchVScrollButton(const TouchEvent& event, const TouchComponent& c) {
    const TouchNumbers& args = c.option->args;
    // The third number names the selection to move. Without it there is nothing to do.
    if (event.type != E::TYPE_ON || args.Length() < 3 || args[2] == NO_TYPE) return;
    const int rows = args[0], visible = args[1], type = args[2];
    // AddEdges sets the lowest bit in the value of the strip below the list.
    const bool isDown = (c.value & 1) != 0;
    int selected = Get(type), position = Get(c.value);
    if (isDown && selected < rows - 1) ++selected;
    if (!isDown && selected > 0) --selected;
    // Moves the list no further than it takes to show the selection. With 5 visible and position
    // 4, row 9 gives 5 and row 3 gives 3; a row already in view leaves it alone.
    position = std::min(std::max(position, selected - visible + 1), selected);
    position = std::max(0, std::min(position, rows - visible));
    Set(type, selected, &c);
    Set(c.value, position, &c);
}

/// Sees every touch without taking it: one that isn't for the marked row or a scroll bar ends the marking.
void GameView::OnTouchUnMarker(const TouchEvent& event) {
    // Each new touch starts the frame's movement from the beginning.
    if (event.type == E::TYPE_DOWN) markComponentFrame_ = 0;
    if (event.type != E::TYPE_DOWN && event.type != E::TYPE_UP && event.type != E::TYPE_DRAG)
        return;
    // Pressing or releasing a scroll bar keeps the marking. A drag isn't compared with the bars,
    // so pulling one does end it.
    if (event.type != E::TYPE_DRAG) {
        for (int id : {ID_VSCROLLBAR, ID_VSCROLLBAR2, ID_VSCROLLBAR3, ID_VSCROLLBAR4}) {
            if (GetTouchEventId(id, event.type)) return;
        }
    }
    if (markComponentKey_ != NO_MARK && !GetTouchEventKey(markComponentKey_, event.type))
        ClearMarker();
}

}  // namespace vadrin::surface
