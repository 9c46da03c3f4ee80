// What the village screen paints, from the back to the front, and where it can be touched.
#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/render/graphics_scopes.h"
#include "game/screen/bars/bottom_bar.h"
#include "game/screen/bars/signs.h"
#include "game/screen/bars/top_bar.h"
#include "game/screen/game_form_members.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/notices.h"

namespace vadrin::form {

namespace {

constexpr int FAR = 1000;                             // beyond every edge of the window
constexpr int IN_MAP = 0, IN_BARS = 1, IN_SCENE = 2;  // for error reports

}  // namespace

// The two error markers are set before the part they stand for, so after an exception they still
// name the part that failed. Only a Draw that reaches its end puts errFunc_ back to -1. The
// handler logs the marker and throws on, so the caller still sees the failure.
void GameForm::Draw(Graphics& g) try {
    MyFormBase::Draw(g);
    errFunc_ = 2;
    int& errLine = members_->village.errLine_;
    errLine = IN_MAP;
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    GetCamera().FitView();
    AddTouchAreas(g);

    members_->picture->Draw(g);
    errLine = IN_BARS;
    DrawTopBar(g, *apdat_);
    const Touches& touches = members_->touches;
    if (touches.IsDraggingTool()) DrawDragGuides(g, *this, touches.GetDragFrames());
    // Whether a bar was painted is kept, because DrawNotices must end its area higher when there
    // is one.
    const bool hasBar = BottomBar(g, *this).Draw(touches.GetTouchChip());
    if (state_ == STATE_MAIN || state_ == STATE_WORLD) DrawMarch(g, *apdat_);
    if (!sceneMode_ && Active()) DrawNotices(g, hasBar);
    errLine = IN_SCENE;
    // The scene comes after the bars and notices and so lies over them, and the fade in turn
    // covers the scene.
    if (scene_) scene_->Paint(g);
    commands_.DrawFade(g, width, height);
    if (Config::DEBUG) {
        DrawNumImage(g, AppData::RESCOM_SEB_NUM1, GetScale(), width - 2, VIEW_Y + 2, 0,
                     Graphics::ANCHOR_RIGHT);
    }
    errFunc_ = -1;
} catch (const std::exception&) {
    Log::Info("errLine=" + std::to_string(members_->village.errLine_));
    throw;
}

void GameForm::AddTouchAreas(Graphics& g) const {
    const int width = camera_.ViewWidth();
    if (CheckTouchEnable() && IsMapTouched()) {  // a drag keeps the map wherever the finger goes
        constexpr int FLAGS =
            TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT;
        // The area starts FAR before zero, so its size needs FAR twice: a view 240 wide is covered
        // from -1000 to 1240.
        GameView::AddTouch(g, GameView::ID_CAMERA, -FAR, -FAR, width + 2 * FAR,
                           camera_.ViewHeight() + 2 * FAR, 0, TouchOption::Drag(1, 1, FLAGS));
    } else if (CheckTouchEnable()) {
        GameView::AddTouch(g, GameView::ID_CAMERA, VIEW_X, VIEW_Y, width, camera_.ViewHeight(), 0,
                           TouchOption::Drag(1, 1));
    }
    if (scene_ && scene_->TakesTaps()) GameView::AddTouch(GameView::ID_DLGCMD);
    if (state_ == STATE_MAIN || state_ == STATE_WORLD) {  // the status bar opens the menu
        constexpr int ABOVE = 200, BELOW = 10;
        // It starts 200 above zero and is 200 + VIEW_Y + 10 high, so it ends 10 below the top of
        // the view.
        GameView::AddTouch(g, GameView::ID_KEYCLICK, VIEW_X, -ABOVE, width, ABOVE + VIEW_Y + BELOW,
                           GameView::KEYID_SOFT2,
                           TouchOption::Create(TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
    }
}

void GameForm::DrawNotices(Graphics& g, bool overBar) const {
    const bool isBuilding = HoldsTool() && state_ != STATE_REPLACE;
    // STATE_REPLACE holds a tool but doesn't count as building, so it leaves here and shows no
    // notices.
    if (!isBuilding && state_ != STATE_MAIN && state_ != STATE_WORLD) return;
    int bottom = VIEW_Y + GetCamera().ViewHeight();
    // Without a tool the notices may reach 4 pixels into the bar; with one they stop at its upper
    // edge.
    if (overBar) bottom -= isBuilding ? BottomBar::HEIGHT : BottomBar::HEIGHT - 4;
    const ClipScope clip(g, VIEW_X, VIEW_Y, camera_.ViewWidth() + 1, bottom - VIEW_Y);
    DrawPopupMessage(g, apdat_->notices_, bottom,
                     {.key = isBuilding ? Notices::KEY_NOT_HERE : -1, .world = CheckWorldMode()});
}

}  // namespace vadrin::form
