/*
 * Turns a scene request into the scene object for its state, and holds the prize logic that the
 * village chest and the falling castle share. A prize keeps no clock of its own: the scene's step
 * calls Hold, the select key calls Take and painting calls DrawBanner, all against the screen's
 * frame_. So a scene has to restart frame_ at 0 when its banner begins.
 */
#include "game/screen/scenes/scenes.h"

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

/// Nobody is marched against any more: the scene settles the rest.
LordData& TakeBeatenLord() { return *Game().lordData_[std::exchange(Game().warLord_, -1)]; }

}  // namespace

Ref<Scene> MakeScene(GameForm& screen, const SceneRequest& request) {
    switch (request.state) {
        case GameForm::STATE_TERRITORY: return MakeLandOpens(screen, *request.territory);
        case GameForm::STATE_CAPTURE: return MakeCapture(screen, *request.territory);
        case GameForm::STATE_TERRITORY_ENABLE: return MakeFirstDeed(screen);
        case GameForm::STATE_JOIN: return MakeJoin(screen);
        case GameForm::STATE_CASKET: return MakeChest(screen, *request.casket);
        case GameForm::STATE_WORLD_APPEAR: return MakeLordAppears(screen, *request.lord);
        // Reading the beaten lord also sets warLord_ to -1, so it must still name him here, and
        // one war serves one such request.
        case GameForm::STATE_WORLD_ANIMAL: return MakeAnimalFreed(screen, TakeBeatenLord());
        case GameForm::STATE_WORLD_OPEN: return MakeCastleFalls(screen, TakeBeatenLord());
        default:
            throw IllegalArgumentException("no scene for state " + std::to_string(request.state));
    }
}

bool OwnsArmor(const ItemData& armor) {
    for (const Character& chara : Game().characters_) {
        if (chara.CheckVillage() && chara.equip_[Character::EQUIP_ARMOR] == armor.id_) return true;
    }
    return armor.stock_ > 0;
}

// ---- Prizes

int Prize::GetIcon() const {
    return item == -1 ? AppData::ICON_MONEY : Game().itemData_[item]->icon_;
}

// Only the exact value 18 is set back to 17. Once Take has moved time to 20, it runs on through 21
// to 25.
void Prize::Hold(int& frame) {
    if (frame == WAITS + 1) frame = WAITS;
}

// A key that comes before the banner has settled counts too: pressed at 4, time jumps straight to
// 20. A second press finds 20 or more and gives nothing, so a prize is never paid twice.
bool Prize::Take(int& frame, int report) const {
    if (frame >= TAKEN) return false;
    frame = TAKEN;
    if (item == -1) {
        Game().AddMoney(money, report);
    } else {
        ItemData& thing = *Game().itemData_[item];
        // Find comes first, because the stock grows only if the item is complete after it.
        thing.Find(true);
        if (thing.state_ == ItemData::STATE_COMPLETE) ++thing.stock_;
    }
    return true;
}

void Prize::DrawBanner(Graphics& g, const GameForm& screen, int y) const {
    constexpr int FADE = 2, TEXT_FROM = 3, PROMPT_FROM = 5;
    const AppData& game = Game();
    const int frame = screen.frame_, x = screen.camera_.ViewWidth() / 2;
    // The closing fade counts from TAKEN, so it begins at full strength even if the key came while
    // the banner was still fading in.
    const int alpha = frame <= TAKEN ? Graph::Easing(0, 255, FADE, frame, 0)
                                     : Graph::Easing(255, 0, FADE, frame - TAKEN, 0);
    if (alpha == 0) return;
    const RenderModeScope blend(g, Graphics::OP_ADD, alpha, 255 - alpha);
    game.resWorld_->DrawSeb(g, x, y - 6, AppData::RESWORLD_SEB_MSGBOX, 1);
    if (frame < TEXT_FROM) return;

    constexpr int TEXT_ROOM = 160;
    const std::string name = item == -1 ? MyFormBase::YEN(money) : game.itemData_[item]->name_;
    const std::string text = MyFormBase::LT("『<0>』を入手", name);
    const ColorScope white(g, Graphics::WHITE);
    // The text slides up into place: 2 pixels low at tick 3, 1 at tick 4, settled from tick 5,
    // when the prompt appears.
    g.DrawStringBold(MyFormBase::LF("", g, text, TEXT_ROOM), text, x,
                     y + std::max(PROMPT_FROM - frame, 0) - 12, Graphics::BLACK,
                     Graphics::ANCHOR_CENTER);
    if (frame >= PROMPT_FROM)
        game.resCom_->DrawSeb(g, x + 85, y, AppData::RESCOM_SEB_PUSH, screen.loopCounter_);
}

}  // namespace vadrin::form
