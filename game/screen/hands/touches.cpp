/*
 * Turns what fingers and the mouse do on the camera's area into moves of the map, picks of people
 * and places, and uses of the tool. OnTouchCamera hands each event to its handler. Down decides
 * what the touch has hold of and keeps it in grip_, which Drag, Tap and Release go by until it is
 * None again. spent_ marks a touch that has already had its effect, so that it does not count as a
 * tap as well. Most confirmations go through ClickSelect, as if the select key had been pressed.
 */
#include "game/screen/hands/touches.h"

#include "framework/core/tovan_math.h"
#include "framework/shell/app/canvas.h"
#include "game/menus/sub_form.h"
#include "game/screen/bars/bottom_bar.h"
#include "game/screen/game_form.h"
#include "game/screen/picture/map_picture.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "game/village/people/human.h"
#include "game/world/world_map.h"
#include "host/host.h"

namespace vadrin::form {

namespace {

constexpr int FAST_DRAG = 25;    // pixels of the map in one step
constexpr int SCROLL_EDGE = 24;  // units of the view

void ClickSelect() { Canvas::GetInstance()->KeyClick(Canvas::KEY_SELECT); }

int CountFingers() {
    const host::Input& input = *host::get().input;
    // A held mouse button counts as one more finger, so with none of either the result is 0, by
    // which Pinch knows the wheel.
    return static_cast<int>(input.fingers().size()) + input.mouse().held[0];
}

/// On the ground: a tool goes behind a roof when the finger does.
Ptr<MapChip> CellAt(Place place) {
    const Map& map = *Game().map_;
    const auto [xi, yi] = Map::GetCellLocation(place[0], map.GetPointY(place[0], place[1]));
    return map.GetCell(xi, yi);
}

}  // namespace

void Touches::OnTouchCamera(const TouchEvent& event) {
    switch (event.type) {
        case TouchEvent::TYPE_DOWN: return Down(event);
        case TouchEvent::TYPE_GRID_DRAG: return Drag(event);
        // Tap ignores a touch without a grip, and Release takes the grip away, so the click has to
        // arrive before the up.
        case TouchEvent::TYPE_CLICK: return Tap(screen_.GetCamera().ToMap(event.x, event.y));
        case TouchEvent::TYPE_UP: return Release();
        case TouchEvent::TYPE_PINCH: return Pinch(event);
        case TouchEvent::TYPE_LEAVE:
        // Let go without the fling that Release may give. What still comes of this touch finds no
        // grip and does nothing.
        case TouchEvent::TYPE_CANCEL: grip_ = Grip::None; return;
        default: return;
    }
}

bool Touches::IsDown() const {
    return !isWheel_ && GameView::GetInstance()->CheckFirstTouch(GameView::ID_CAMERA);
}

bool Touches::IsDraggingTool() const {
    if (isMouse_ && !dragging_) return false;  // a click at the edge must not move the map
    return grip_ == Grip::Tool && screen_.HoldsTool() && !screen_.IsBuildTrack() && IsDown();
}

Directions Touches::EdgesUnderFinger(const Camera& camera) {
    // Places are counted from the corner of the view, and the lower edge lies above the bottom
    // bar. In a view 240 wide, x below 24 is left and x above 216 is right.
    const GameView& view = *GameView::GetInstance();
    const int x = view.lastTouchX - Camera::VIEW_X, y = view.lastTouchY - Camera::VIEW_Y;
    return {.up = (y < SCROLL_EDGE),
            .right = x > camera.ViewWidth() - SCROLL_EDGE,
            .down = y > camera.ViewHeight() - BottomBar::HEIGHT - SCROLL_EDGE,
            .left = x < SCROLL_EDGE};
}

// ---- What is under a finger

Ptr<Human> Touches::GetHuman(Place place) {
    constexpr int HALF_WIDTH = 11, HEIGHT = 34, MIDDLE = 15;
    const auto [x, y] = place;
    Ptr<Human> nearest;
    int least = INT32_MAX;
    for (const Ptr<Human> human : Game().allHumans_) {
        if (!human->figure_.draw_ || human->type_ == Human::TYPE_ANIMAL || !human->Visible())
            continue;
        const auto [footX, footY] = human->figure_.GetFoot();
        // The box is 21 pixels wide around the foot and reaches from 1 to 33 pixels above it.
        if (std::abs(x - footX) >= HALF_WIDTH || y >= footY || y <= footY - HEIGHT) continue;
        // Where several people overlap, the nearest wins, measured from the middle of the figure,
        // 15 above its position. On a tie the earlier one in the list stays.
        const int dx = TruncInt(human->x_ - static_cast<float>(x));
        const int dy = TruncInt(human->y_ - static_cast<float>(y + MIDDLE));
        if (dx * dx + dy * dy >= least) continue;
        least = dx * dx + dy * dy;
        nearest = human;
    }
    return nearest;
}

bool Touches::CheckTouchCell(const MapChip& cell, Place place, int scale) {
    constexpr int FINGER = 20;  // units of the view
    // The scale is in percent, so the margin stays the same on the screen: 20 pixels of the map at
    // 100, 10 at 200.
    const int margin = FINGER * 100 / scale, x = cell.GetDrawX() + Map::STEP_X, y = cell.GetDrawY();
    const auto [px, py] = AppData::TransformTopView(place[0], place[1]);
    // The upper and lower tips of the cell, moved out by the margin, become opposite corners of an
    // upright rectangle, which makes the test four comparisons.
    const auto [left, top] = AppData::TransformTopView(x, y - margin);
    const auto [right, bottom] = AppData::TransformTopView(x, y + 2 * Map::STEP_Y + margin);
    return px > left && px < right && py > top && py < bottom;
}

// ---- Going down

void Touches::Down(const TouchEvent& event) {
    Camera& camera = screen_.GetCamera();
    // A touch catches a map that is still gliding.
    camera.StopGlide();
    down_ = {event.x, event.y};
    lastStep_ = stepRest_ = {};
    dragging_ = spent_ = isWheel_ = onTool_ = false;
    // With no finger on the screen, the touch must come from the mouse.
    isMouse_ = host::get().input->fingers().empty();
    touchChip_ = nullptr;
    touchBuildDragFrame_ = 0;
    // With a second finger beside it, it has come to zoom and points at nothing.
    const bool zooms =
        GameView::GetInstance()->GetTouchEventId(GameView::ID_CAMERA, TouchEvent::TYPE_PINCH);
    // The map is the default; DownWithTool changes it if the tool is under the finger.
    grip_ = zooms ? Grip::None : Grip::Map;
    if (zooms) return;

    camera.cursorHideWait_ = Camera::CURSOR_HIDE_WAIT;
    screen_.StopBuildTrack();
    const Place place = camera.ToMap(event.x, event.y);
    if (screen_.state_ == GameForm::STATE_MAIN) DownInVillage(place);
    if (screen_.state_ == GameForm::STATE_WORLD) DownInWorld(place);
    if (screen_.HoldsTool()) DownWithTool(place);
}

void Touches::DownInVillage(Place place) {
    // The cursor goes first, because GetCursorChip below reads the cell under it.
    screen_.camera_.PutCursor(place);
    // Notes that the touch has put the cursor there; the first step of a map drag then resets it.
    touchCursorRevision_ = true;
    if (const Ptr<Human> human = GetHuman(place)) {
        // The one already in focus is left to the tap, which follows him or opens his window.
        if (human == screen_.focus_) return;
        screen_.Pick(human);
        picture_->AddRipple(*human);
        return;
    }
    const Ptr<MapChip> cell = screen_.GetCursorChip();
    screen_.LetGoUnlessFresh();
    // If someone is still in focus after that, no building is marked.
    if (screen_.focus_ || !cell) return;
    const int type = cell->GetModelType();
    if (type == ChipModel::TYPE_HOUSE || type == ChipModel::TYPE_SHOP ||
        type == ChipModel::TYPE_PRODUCT)
        touchChip_ = static_cast<MapChip*>(cell);
}

void Touches::DownInWorld(Place place) {
    const AppData& game = Game();
    screen_.worldCamera_.PutCursor(place);
    touchCursorRevision_ = true;

    WorldFocus& focus = screen_.worldFocus_;
    constexpr int TOWER = 14;  // a castle is drawn that much above the place where it is found
    int id = game.worldMap_->SearchLord(place[0], place[1]);
    // The lower place is tried only if nothing was found at the finger itself.
    if (id == -1) id = game.worldMap_->SearchLord(place[0], place[1] + TOWER);
    // The first touch on lord 3 marks him, if he has a window; the second finds him marked, sets
    // worldMarkLordSelect_ for Tap to act on, and clears the mark. A third one starts over.
    const bool again = id != -1 && id == focus.worldMarkLord_;
    const bool hasWindow =
        id == 0 || (id != -1 && game.lordData_[id]->state_ == LordData::STATE_FINDED);
    focus.worldMarkLordSelect_ = again;
    focus.worldMarkLord_ = hasWindow && !again ? id : -1;
    // Comes after the marks are set, as those change even when the same lord is touched again.
    if (id == focus.worldFocusId_) return;
    focus.Look(id);
    focus.worldMarkFrame_ = 0;
    if (id != -1 && !again) picture_->AddRipple(*game.lordData_[id]);
}

void Touches::DownWithTool(Place place) {
    const Ptr<MapChip> held = screen_.GetCursorChip(), touched = CellAt(place);
    const bool isRoad = screen_.state_ == GameForm::STATE_BUILD_ROAD;
    // The grip stays on the map when there is no cell to hold the tool or a road is touched
    // outside the village's land.
    if (!held || (isRoad && !(touched && Game().map_->CheckLot(touched)))) return;
    onTool_ = touched == held;
    // Beside the tool is near enough, within a finger's width of its cell.
    if (!onTool_ && !CheckTouchCell(*held, place, screen_.GetScale())) return;
    grip_ = Grip::Tool;
    // For the mouse this may yet be a click that only moves the tool, so BeginRoad waits for a
    // real drag.
    if (isMouse_ && !onTool_) return;
    if (isRoad && !screen_.tool_.HasStart()) {  // the run begins at once, and the finger draws it
        // Without this, the tap of the same touch would use the tool again and finish the run on
        // its first cell.
        spent_ = true;
        ClickSelect();
    }
}

// ---- Dragging

void Touches::Drag(const TouchEvent& event) {
    // Two fingers are zooming, and their movement must not drag anything.
    if (grip_ == Grip::None || CountFingers() > 1) return;
    // More than TAP_TRAVEL along either axis makes it a drag. After that every small move counts,
    // even back at the start.
    const bool isFar =
        std::abs(event.x - down_[0]) > TAP_TRAVEL || std::abs(event.y - down_[1]) > TAP_TRAVEL;
    if (!dragging_ && !isFar) return;
    // Happens once per touch, and before the cursor moves to the finger, so the run starts at the
    // cell where the tool was.
    if (!std::exchange(dragging_, true)) BeginRoad();
    spent_ = true;

    Camera& camera = screen_.GetCamera();
    if (grip_ == Grip::Tool) {
        camera.PutCursor(camera.ToMap(event.x, event.y));
        touchCursorRevision_ = true;
    } else {
        // What the division leaves over is carried to the next step, so slow drags lose nothing.
        // At scale 200, a step of 3 moves the map by 1 and leaves 100; the next 3 make 400 and
        // move it by 2.
        stepRest_[0] += event.dx * 100, stepRest_[1] += event.dy * 100;
        for (size_t axis = 0; axis < 2; ++axis) {
            lastStep_[axis] = stepRest_[axis] / camera.GetScale();
            stepRest_[axis] %= camera.GetScale();
        }
        DragMap(lastStep_);
    }
    camera.cursorHideWait_ = screen_.HoldsTool() ? Camera::CURSOR_HIDE_WAIT : 0;
}

/// The mouse took hold of the tool from the cell beside it: only now it is clear that it means to draw.
void Touches::BeginRoad() {
    const bool isRoad = screen_.state_ == GameForm::STATE_BUILD_ROAD;
    if (isRoad && isMouse_ && !onTool_ && grip_ == Grip::Tool && !screen_.tool_.HasStart())
        screen_.tool_.Use();
}

void Touches::DragMap(Place step) {
    Camera& camera = screen_.GetCamera();
    const auto [dx, dy] = step;
    if (std::exchange(touchCursorRevision_, false)) camera.ResetCursor();
    // Compares squares: a step of (20, 16) gives 656, above 625, and is fast, while (15, 20) gives
    // just 625 and is not. Slower steps afterwards do not clear the mark.
    touchSkip_ |= dx * dx + dy * dy > FAST_DRAG * FAST_DRAG;
    // The person stays in focus, but the camera no longer follows him; the next tap takes that up
    // again.
    screen_.trackingFocus_ = false;
    if (screen_.HoldsTool()) {  // the tool is to reach the corners of the land too
        const auto [x, y] = camera.Cursor();
        // The land goes with the finger, so the cursor moves against it, as the camera does below.
        camera.SetCursor(x - dx, y - dy);
    } else {
        camera.SetCameraPosition(camera.camX_ - dx, camera.camY_ - dy);
    }
}

void Touches::Release() {
    // The last step becomes the speed, reversed because the camera moves against the finger. A
    // tool that was dragged stops where it is.
    if (grip_ == Grip::Map && dragging_)
        screen_.GetCamera().Fling(static_cast<float>(-lastStep_[0]),
                                  static_cast<float>(-lastStep_[1]));
    grip_ = Grip::None;
}

void Touches::Pinch(const TouchEvent& event) {
    // Neither a finger that stays down nor the tap at its end may act after a zoom.
    grip_ = Grip::None;
    // A pinch without any finger or button comes from the wheel, and IsDown must not take it for a
    // touch.
    isWheel_ = CountFingers() == 0;
    screen_.GetCamera().FollowPinch(event);
}

// ---- Tapping

void Touches::Tap(Place place) {
    if (grip_ == Grip::None || spent_) return;
    if (screen_.state_ == GameForm::STATE_MAIN) return TapInVillage(place);
    if (screen_.HoldsTool()) return TapWithTool(place);
    // In the world, only the second touch on a marked lord confirms. The exchange uses the mark
    // up, so a later tap does not confirm again.
    if (std::exchange(screen_.worldFocus_.worldMarkLordSelect_, false)) ClickSelect();
}

/// The first tap on a person follows him, the second one opens his window.
void Touches::TapInVillage(Place place) {
    const Ptr<Human> human = screen_.focus_;
    if (!human) return ClickSelect();
    if (screen_.trackingFocus_) {
        constexpr int WIDTH = 26, HEIGHT = 38;
        const int top = human->drawY_ - human->GetHeight() - human->h_ - HEIGHT;
        const bool hit = TovanMath::CheckHitPointRect(place[0], place[1], human->drawX_ - WIDTH / 2,
                                                      top, WIDTH, HEIGHT);
        if (hit && human->Visible()) ClickSelect();
        // While he is followed, a tap beside him does nothing.
        return;
    }
    screen_.camera_.ResetCursor();
    screen_.StartCatch(human);
    AppData& game = Game();
    // The guide explains this only the first time, and the flag is set before the window is
    // opened.
    if (game.Check(AppData::FLAG_EXPL_CUSTOMER_FOLLOW)) return;
    game.On(AppData::FLAG_EXPL_CUSTOMER_FOLLOW);
    screen_.Push(SubForm::MakeTalkForm(
        AppData::CHARA_GUIDE,
        "人の追跡を開始します。<br>このあと、もう一回人をタッチすると詳しい情報も見れます。", ""));
}

/// A tap on the tool uses it, a tap elsewhere sends it there. A click puts it there, and the map stays.
void Touches::TapWithTool(Place place) {
    if (isMouse_) {
        const Ptr<MapChip> target = CellAt(place);
        if (!target) return;
        // The mouse needs a click to send the tool to a cell and another one on that cell to use
        // it.
        if (!onTool_ || target != screen_.GetCursorChip()) {
            screen_.camera_.PutCursor(place);
            touchCursorRevision_ = true;
            return;
        }
    } else if (grip_ != Grip::Tool) {
        const Ptr<MapChip> target = CellAt(place);
        if (!target) return;
        screen_.camera_.ResetCursor();
        return screen_.StartCatch2(target);
    }
    ClickSelect();
    const Tool& tool = screen_.tool_;
    const Ptr<MapChip> cell = screen_.GetCursorChip();
    // The ripple is for something being placed. A facility turned on its own anchor gets none, nor
    // does a cell that refuses the model.
    const bool places = screen_.state_ == GameForm::STATE_BUILD ||
                        (tool.HoldsFacility() && cell != tool.GetReplaceFrom());
    if (places && cell && tool.IsPermitted(cell->xi_, cell->yi_))
        picture_->AddRipple(*cell, *Game().chipModels_[tool.buildNo_], tool.buildFrame_);
}

}  // namespace vadrin::form
