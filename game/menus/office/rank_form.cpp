/*
 * Shows the two high scores kept in the system save on two pages, flipped with the left and right
 * keys until the back key closes the form. Init picks a greeter and loads the event picture,
 * Update advances the animation frame and reads the keys, and Draw centres the page and paints it
 * from the save. DrawPage uses the loaded picture unchecked, so drawing belongs between Init and
 * Finish.
 */
#include "game/menus/office/rank_form.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/storage/jar_inflater.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/balloons.h"
#include "game/toolkit/event_pictures.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/frames.h"

namespace vadrin::form {

RankForm::RankForm() : MyFormBase(AppData::FORMID_RANK) {}
RankForm::~RankForm() = default;

bool RankForm::Init() {
    MyFormBase::Init();
    const Ints known = apdat_->GetMetCharacters();
    // Picked once here, so the same person stays while the pages are flipped. With nobody met,
    // Random is not called with a length of zero.
    chara_ = known.Length() == 0 ? -1 : known[AppData::Random(known.Length())];
    resEvent_ = LoadEventPicture(EVENT_SPECIAL);
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
    return true;
}

bool RankForm::Finish() {
    MyFormBase::Finish();
    resEvent_ = nullptr;
    return true;
}

bool RankForm::Update() {
    MyFormBase::Update();
    frame_ = Next(frame_);
    // With two pages both keys do the same: 1 - 0 gives 1 and 1 - 1 gives 0. A page turn wins over
    // the back key in the same frame.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) {
        page_ = 1 - page_;
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) {
        Pop();
    }
    return true;
}

void RankForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    constexpr int BELOW_THE_TOP = 13;
    // DrawPage counts its coordinates within a 240 by 240 square; a view 300 wide shifts it right
    // by 30.
    const OriginScope middle(g, (view_->GetGameWidth() - 240) / 2,
                             (view_->GetGameHeight() - 240) / 2 + BELOW_THE_TOP);
    DrawPage(g);
}

void RankForm::DrawPage(Graphics& g) {
    const int32_t labelColor = apdat_->COLOR_FONT_LIGHTBLUE;
    const Property& save = *apdat_->sysSave_;
    const bool money = page_ == 1;
    const int nameSlot =
        money ? AppData::SYSSAVES_MONEY_HIGHSCORE_NAME : AppData::SYSSAVES_HIGHSCORE_NAME;
    const int64_t value =
        save.lngs[money ? AppData::SYSSAVEL_MONEY_HIGHSCORE : AppData::SYSSAVEL_HIGHSCORE];
    const std::string holder = save.strs[nameSlot].value_or("");

    toolkit::DrawWindow(g, 200, 170, 0, "ハイスコア " + std::to_string(page_ + 1) + "/2");
    DrawPageArrows(g, 44, 193, 42, frame_);

    g.DrawString(money ? LT("<0>年までの最高資金", AppData::ENDING_YEAR) : "最高クリアポイント",
                 120, 59, Graphics::ANCHOR_CENTER, labelColor);
    resEvent_->DrawSeb(g, 29, 78, RESSPECIAL_SEB_BG);
    resEvent_->DrawSeb(g, 45, 153, RESSPECIAL_SEB_HAPPY_MALE, draw_);
    resEvent_->DrawSeb(g, 195, 153, RESSPECIAL_SEB_HAPPY_FEMALE, draw_);
    // A name still equal to the slot's default counts as a record not yet taken, and nobody
    // greets.
    if (holder != AppData::defSysSaveS_[nameSlot]) DrawGreeting(g);

    g.DrawString(holder, 120, 166, Graphics::ANCHOR_CENTER, Graphics::GetColorOfRGB(0, 0, 60));
    const std::string label = "ﾊｲｽｺｱ", amount = money ? YEN(value) : UNI("P", value);
    constexpr int LEFT = 58, RIGHT = 186, GAP = 6;
    // A fortune that would run into the label goes on to the right
    const int beside = LEFT + g.StringWidth(label) + GAP + g.StringWidth(amount);
    g.DrawString(label, LEFT, 186, Graphics::TEXT_ANCHOR, labelColor);
    // With a label 24 wide, an amount of 90 ends at 178 and is aligned to 186. One of 120 ends at
    // 208, which keeps the gap of 6 after the label.
    g.DrawString(amount, std::max(RIGHT, beside), 186, Graphics::ANCHOR_RIGHT,
                 Graphics::GetColorOfRGB(200, 100, 60));
}

void RankForm::DrawGreeting(Graphics& g) {
    if (chara_ == -1) return;
    const Character& chara = *apdat_->characters_[chara_];
    DrawFigure(g, 120, 151, chara, frame_, AppData::MOTION_RUN);
    DrawFukidashi(g, 120, 121, AppData::FUKIDASHI_YOROSIKU, frame_);
}

}  // namespace vadrin::form
