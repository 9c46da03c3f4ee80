/*
 * Turns one frame's keys into movement and action, with Key as the only way in. It measures the
 * time since the last frame, then the screen's state decides who reads the keys: the village, the
 * tool, the world map or a running scene. The first three move the cursor before they look at
 * select, so a press acts on the state after the move. Arrows, a tool dragged to the edge and a
 * gliding camera share one path, MoveCursor, whose answer decides whether people are picked up or
 * let go.
 */
#include "game/screen/hands/keys.h"

#include "framework/core/java/j_system.h"
#include "framework/shell/app/canvas.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/world/war_preparation.h"
#include "game/world/world_map.h"

namespace vadrin::form {

namespace {

constexpr float FRAME_MILLIS = 50;

bool IsSelected() { return Canvas::GetInstance()->CheckKeyPulse(Canvas::KEY_SELECT); }
bool IsPushed(int label) { return Game().IsPushSoftLabel(label); }

Directions HeldArrows() {
    Canvas& canvas = *Canvas::GetInstance();
    return {.up = canvas.CheckKeyState(Canvas::KEY_UP),
            .right = canvas.CheckKeyState(Canvas::KEY_RIGHT),
            .down = canvas.CheckKeyState(Canvas::KEY_DOWN),
            .left = canvas.CheckKeyState(Canvas::KEY_LEFT)};
}

/// The first whose figure the cursor is on.
Ptr<Human> HumanUnder(std::array<int, 2> cursor) {
    constexpr int LEFT = 7, RIGHT = 8, HEIGHT = 25;
    const auto [x, y] = cursor;
    // With feet at (100, 200) the cursor hits from 94 to 107 across and from 176 to 199 down.
    // Where figures overlap, the earlier one in the list wins.
    for (const Ptr<Human> human : Game().allHumans_) {
        if (!human->figure_.draw_ || human->type_ == Human::TYPE_ANIMAL || !human->Visible())
            continue;
        const auto [footX, footY] = human->figure_.GetFoot();
        if (x > footX - LEFT && x < footX + RIGHT && y > footY - HEIGHT && y < footY) return human;
    }
    return nullptr;
}

}  // namespace

void Keys::Key() {
    const int64_t now = JSystem::CurrentTimeMillis();
    const auto elapsed = static_cast<float>(now - std::exchange(lastKeyTime_, now));
    // 75 ms since the last call give 1.5. The limits also take care of the first call, where
    // lastKeyTime_ is 0 and the result is 2, and of a clock that was set back, which gives 1.
    cursorAccel_ = AppData::Clamp(elapsed / FRAME_MILLIS, 1.0f, 2.0f);

    if (screen_.state_ == GameForm::STATE_MAIN) {
        Look();
    } else if (screen_.state_ == GameForm::STATE_WORLD) {
        LookAtWorld();
    } else if (screen_.HoldsTool()) {
        UseTool();
    } else if (const Ref<Scene> scene = screen_.scene_; scene && IsSelected()) {
        scene->Confirm();
    }
    // An action above may have put the screen out of action, and then its labels must not be set.
    if (screen_.Active()) screen_.SetStateSoftLabel();
}

// ---- The cursor

bool Keys::MoveCursor() {
    Camera& camera = screen_.GetCamera();
    const Place before = camera.Cursor();
    const Directions arrows = HeldArrows();
    // Arrows win over the finger: the edges count only while none is held.
    const bool atEdge = !arrows.Any() && touches_.IsDraggingTool();
    const auto [dx, dy] = GetStep(atEdge ? Touches::EdgesUnderFinger(camera) : arrows);

    if (dx != 0 || dy != 0) {
        ++cursorPressCnt_;
        camera.StopGlide();
        if (atEdge) {
            // Dragging at the edge scrolls the map, whereas the arrows set the cursor itself.
            camera.Scroll(dx, dy);
        } else {
            touches_.OnCursorKey();
            camera.SetCursor(before[0] + dx, before[1] + dy);
        }
    } else {
        cursorPressCnt_ = 0;
        if (camera.IsGliding()) {
            Glide();
            // A glide counts as movement, and Glide has already set cursorHideWait_ its own way,
            // so the countdown below is skipped.
            return true;
        }
    }
    // Compared with the place before, so a key held without effect doesn't count as movement and
    // the wait runs down to 0.
    const bool moved = camera.Cursor() != before;
    camera.cursorHideWait_ =
        moved ? Camera::CURSOR_HIDE_WAIT : std::max(camera.cursorHideWait_ - 1, 0);
    return moved;
}

/// The longer a key is held the faster it goes. Two keys follow an axis of the map.
Place Keys::GetStep(Directions held) const {
    struct Speed {
        int diagonal, straight;
    };
    constexpr Speed VILLAGE[] = {{4, 3}, {8, 6}, {10, 12}}, WORLD[] = {{3, 2}, {6, 4}, {8, 10}};
    constexpr float SLOW_FRAMES = 3, MEDIUM_FRAMES = 20;
    // At normal speed the second gear needs a count above 3 and the third above 20. At double
    // speed the limits are 1 and 10, so slow frames shift up after fewer of them.
    const int gear = (cursorPressCnt_ > TruncInt(SLOW_FRAMES / cursorAccel_)) +
                     (cursorPressCnt_ > TruncInt(MEDIUM_FRAMES / cursorAccel_));
    const Speed speed = (screen_.CheckWorldMode() ? WORLD : VILLAGE)[gear];
    // Of two opposite arrows, right wins over left and up over down.
    const int x = held.right ? 1 : held.left ? -1 : 0, y = held.up ? -1 : held.down ? 1 : 0;
    const bool isDiagonal = x != 0 && y != 0;
    const int step =
        TruncInt(static_cast<float>(isDiagonal ? speed.diagonal : speed.straight) * cursorAccel_);
    // Diagonals go two across for one down: 4 at an acceleration of 1.5 gives 6 and 3. Odd steps
    // are cut, so 3 gives 3 and 1.
    return {x * step, y * (isDiagonal ? step / 2 : step)};
}

void Keys::Glide() {
    Camera& camera = screen_.GetCamera();
    const auto [dx, dy] = camera.Glide();
    // While looking at the village the glide moves the camera's position; in other states it moves
    // the cursor.
    if (screen_.state_ == GameForm::STATE_MAIN) {
        camera.SetCameraPosition(camera.camX_ + dx, camera.camY_ + dy);
    } else {
        const auto [x, y] = camera.Cursor();
        camera.SetCursor(x + dx, y + dy);
    }
    if (!camera.IsGliding()) {
        // The cursor appears when the glide ends. Until then it is hidden, except with a tool in
        // the hand.
        camera.cursorHideWait_ = Camera::CURSOR_HIDE_WAIT;
    } else if (!screen_.HoldsTool()) {
        camera.cursorHideWait_ = 0;
    }
}

// ---- Looking at the village

void Keys::Look() {
    screen_.focusWait_ = std::max(screen_.focusWait_ - 1, 0);
    const Place cursor = screen_.camera_.Cursor();
    Point(cursor, MoveCursor());
    if (IsSelected()) OpenWhatIsPointedAt();
}

/// The cursor picks up whom it touches while it is shown; moving it ends the following.
void Keys::Point(Place cursor, bool moved) {
    Camera& camera = screen_.camera_;
    if (moved || !screen_.focus_) screen_.trackingFocus_ = false;  // he may have left the village
    if (screen_.trackingFocus_) {
        const Human& human = *screen_.focus_;
        // While following, the cursor is put above his head again in each frame, and nobody else
        // can be picked up.
        return camera.SetCursor(human.drawX_,
                                human.drawY_ - human.GetHeight() - GameForm::AIM_HEIGHT);
    }
    // A cursor at rest whose wait has run out picks up nobody who walks under it.
    if (!moved && camera.cursorHideWait_ == 0) return;
    if (const Ptr<Human> human = HumanUnder(cursor)) {
        screen_.Pick(human);
    } else if (moved) {
        screen_.LetGoUnlessFresh();
    }
}

void Keys::OpenWhatIsPointedAt() {
    // A picked person comes before the cell, so a facility behind him opens only once he has been
    // let go.
    if (const Ptr<Human> human = screen_.focus_) {
        if (human->type_ == Human::TYPE_TRAVELER) {
            OpenTraveler(*human);
        } else {
            OpenPerson(*human);
        }
        return;
    }
    const Ptr<MapChip> cell = screen_.GetCursorChip();
    const Ptr<TerritoryData> land = cell ? cell->GetTerritoryData() : nullptr;
    if (!land) return;
    if (land->state_ == TerritoryData::STATE_FINDED) OpenTerritory(*land);
    // Only occupied land lets its cells be opened. The state is read afresh after the call above.
    if (land->state_ != TerritoryData::STATE_OCCUPY || !cell->CheckSelect()) return;
    if (cell->GetModelType() == ChipModel::TYPE_CASKET) {
        screen_.StartScene({.state = GameForm::STATE_CASKET, .casket = cell});
    } else {
        OpenFacility(*cell);
    }
}

// ---- With a tool

void Keys::UseTool() {
    Tool& tool = screen_.tool_;
    MoveCursor();
    // Roads are left out of the automatic turning.
    if (screen_.state_ != GameForm::STATE_BUILD_ROAD) tool.AutoRotateBuild();
    if (IsSelected()) {
        // An empty answer means there is nothing to tell the player; any other text is shown to
        // him. Select also comes before the soft keys, so only one of them acts in a frame.
        const std::string refusal = tool.Use();
        if (!refusal.empty()) screen_.Push(refusal);
    } else if (IsPushed(AppData::SOFT_MODORU)) {
        tool.PutAway();
    } else if (IsPushed(AppData::SOFT_ROTATE) && tool.CanRotate()) {
        tool.RotateBuildModel();
    } else if (IsPushed(AppData::SOFT_CANCEL)) {
        // Cancelling takes back the start and its notices, but the tool stays in the hand, unlike
        // with SOFT_MODORU.
        Game().notices_.RemovePopupMessages(Notices::KEY_NOT_HERE);
        tool.ClearStart();
    }
}

// ---- The world map

void Keys::LookAtWorld() {
    WorldFocus& focus = screen_.worldFocus_;
    const Place before = screen_.worldCamera_.Cursor();
    MoveCursor();
    // Without movement the focus stays, so the castle marked by EnterWorld is kept until the
    // player moves the cursor.
    if (const Place cursor = screen_.worldCamera_.Cursor(); cursor != before) {
        focus.Unmark();
        focus.Look(Game().worldMap_->SearchLord(cursor[0], cursor[1]));
    }
    if (IsSelected()) {
        OpenFocusedLord();
    } else if (IsPushed(AppData::SOFT_MODORU)) {
        screen_.ChangeState(GameForm::STATE_MAIN);
    }
}

/// His window leafs through all lords who are known and still stand, our own general among them.
void Keys::OpenFocusedLord() const {
    const Ints lords = GetKnownLords();
    // The page is the lord's place in the list, not his id. If the focus is on nobody in it, the
    // search gives -1 and no window opens.
    const int page = AppData::Search(lords, screen_.worldFocus_.worldFocusId_);
    if (page != -1) OpenLord(lords, page);
}

}  // namespace vadrin::form
