/*
 * Gathers what the pictures need from the screen at one moment. Of first fills in what village and
 * world map share, then takes one of two ways: the world map gets its lords and returns early,
 * while the village gets its cursor and, if a tool is held, the hand. What a way doesn't fill
 * keeps the defaults of Sight.
 */
#include "game/screen/picture/sight.h"

#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/village/map_chip.h"

namespace vadrin::picture {

namespace {

Sight::Mode ModeOf(const GameForm& screen) {
    using enum Sight::Mode;
    switch (screen.state_) {
        case GameForm::STATE_MAIN: return Watch;
        case GameForm::STATE_BUILD: return Build;
        case GameForm::STATE_BUILD_ROAD: return Road;
        case GameForm::STATE_DESTRUCT: return Destruct;
        case GameForm::STATE_REPLACE: return Replace;
        case GameForm::STATE_CATCH: return Catch;
        case GameForm::STATE_WORLD: return World;
        // States without a mode of their own count as scenes, of the world or of the village.
        default: return screen.CheckWorldMode() ? WorldScene : Scene;
    }
}

Sight::Hand HandOf(const Tool& tool, Sight::Mode mode, Ptr<MapChip> cell) {
    Sight::Hand hand;
    // -1 means that no model is chosen; hand.model then stays empty.
    if (tool.buildNo_ != -1) hand.model = Game().chipModels_[tool.buildNo_];
    hand.frame = tool.buildFrame_;
    hand.blink = tool.constructBlinkWait_;
    hand.pulse = tool.buildTouchFrame_;
    hand.justBuilt = mode == Sight::Mode::Build && tool.buildEffectWait_ > 0;
    hand.permitted = cell && tool.IsPermitted(cell->xi_, cell->yi_);
    // Moving begins with a facility picked up, the other modes with a first cell.
    hand.started = mode == Sight::Mode::Replace ? tool.HoldsFacility() : tool.HasStart();
    // This refers to the screen's tool and copies nothing, so inArea may be called only while that
    // tool lives.
    hand.inArea = [&tool](int xi, int yi) { return tool.IsInArea(xi, yi); };
    // A road has its run from the outset; pulling down has one only after its first cell is set.
    if (mode == Sight::Mode::Road || (mode == Sight::Mode::Destruct && hand.started)) {
        hand.run = tool.GetBuildRoadList();
    }
    return hand;
}

Sight::World WorldOf(const GameForm& screen) {
    return {.focusId = screen.worldFocus_.worldFocusId_,
            .markLord = screen.worldFocus_.worldMarkLord_,
            .markFrame = screen.worldFocus_.worldMarkFrame_,
            .touched = screen.IsMapTouched(),
            .gliding = screen.worldCamera_.IsGliding(),
            .beaten = screen.state_ == GameForm::STATE_WORLD_OPEN ||
                      screen.state_ == GameForm::STATE_WORLD_ANIMAL};
}

}  // namespace

Sight Sight::Of(const GameForm& screen) {
    const Camera& camera = screen.GetCamera();
    Sight sight;
    sight.mode = ModeOf(screen);
    sight.frame = screen.frame_;
    sight.loopCounter = screen.loopCounter_;
    sight.top = AppData::IsTopForm(&screen);
    sight.sceneMode = screen.sceneMode_;
    sight.showCursor = screen.ShowsCursor();
    sight.scene = screen.scene_;
    sight.view = {{camera.camX_, camera.camY_, camera.GetGameWidth(), camera.GetGameHeight()},
                  camera.GetScale()};
    sight.cursor.at = camera.Cursor();
    // Must come before the lines below, which ask for a cell of the village and for the tool.
    if (screen.CheckWorldMode()) {
        sight.world = WorldOf(screen);
        return sight;
    }
    sight.cursor.awake = camera.cursorHideWait_ > 0 && screen.state_ != GameForm::STATE_JOIN;
    sight.cursor.chip = screen.GetCursorChip();
    sight.cursor.focus = screen.focus_;
    sight.cursor.tracking = screen.trackingFocus_;
    // HandOf depends on the mode and on the cursor's cell, so both have to be set by now.
    if (screen.HoldsTool()) sight.hand = HandOf(screen.tool_, sight.mode, sight.cursor.chip);
    return sight;
}

}  // namespace vadrin::picture
