#include "game/startup/title_form.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/menus/sub_form.h"
#include "game/screen/surface/game_pad.h"
#include "game/screen/surface/game_view.h"
#include "game/startup/rank_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"

namespace vadrin::form {

TitleForm::TitleForm() : MyFormBase(AppData::FORMID_TITLE) {}
TitleForm::~TitleForm() = default;

bool TitleForm::Init() {
    MyFormBase::Init();
    canvas_->SetBackground(Graphics::WHITE);
    apdat_->resTitle_ = MakeRef<ResourceManager>();
    apdat_->resTitle_->Load(RecordStore::OpenArchive(AppData::RSRES_TITLE));
    SetSoftLabel(Config::URL_SITE.empty() ? AppData::SOFT_NONE : AppData::SOFT_SITE,
                 AppData::SOFT_SYURYOU);
    canvas_->RegistBackSoftLabel(AppData::softLabels_[AppData::SOFT_SYURYOU]);
    selMenu_ = MENU_START;
    camX_ = poundPressCnt_ = 0;
    star_ = false;
    apdat_->ApplyVolume();
    apdat_->PlayBgm(AppData::RESSOUND_SND_TITLE);
    ResetPeople();
    return true;
}

void TitleForm::ResetPeople() {
    for (Character& chara : apdat_->characters_) {
        if (const auto& line = apdat_->characterSource_[chara.id_]) chara.Load(*line);
        chara.NewGame();
    }
    for (MotionSetData& motions : apdat_->motionSetData_) motions.NewGame();
}

bool TitleForm::Finish() {
    MyFormBase::Finish();
    canvas_->UnregistBackSoftLabel(AppData::softLabels_[AppData::SOFT_SYURYOU]);
    apdat_->resTitle_ = nullptr;
    GamePad::versionVisible_ = false;
    return true;
}

bool TitleForm::Update() {
    MyFormBase::Update();
    UpdateStar();
    apdat_->resCom_->seb[AppData::RESCOM_SEB_FINGER_L]->Frame();
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) {
        selMenu_ = MENU_END - 1 - selMenu_;
    }
    if (const Ref<SubForm> leaving = std::exchange(dialog_, nullptr)) {
        if (leaving->result_ == 0) formMan_->RemoveAllForms();
        return true;
    }
    UpdateMenu();
    return true;
}

void TitleForm::UpdateStar() {
    constexpr int LONG = 40;
    poundPressCnt_ = canvas_->CheckKeyState(Canvas::KEY_POUND) ? Next(poundPressCnt_) : 0;
    star_ = star_ || poundPressCnt_ > LONG;
}

void TitleForm::UpdateMenu() {
    if (apdat_->IsPushSoftLabel(AppData::SOFT_SYURYOU)) {
        Push("ゲームを終了します", SubForm::BUTTONSTR_HAI_IIE, 1);
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_SITE)) {
        Canvas::OpenBrowser(Config::URL_SITE);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (selMenu_ == MENU_RANKING) {
            Push(MakeRef<RankForm>());
        } else {
            Push("村はまだ普請中です<br>完成をお楽しみに!!");
        }
    }
}

TouchValue TitleForm::GetTouchValue(int32_t type, int32_t index) {
    if (type == GameView::VALUE_SELMENU) return selMenu_;
    return MyFormBase::GetTouchValue(type, index);
}

void TitleForm::SetTouchValue(int32_t type, int32_t value) {
    if (type != GameView::VALUE_SELMENU) return MyFormBase::SetTouchValue(type, value);
    selMenu_ = std::clamp(value, 0, MENU_END - 1);
}

// ---- The picture

void TitleForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    DrawLandscape(g, width, height);
    const OriginScope middle(g, (width - 240) / 2, 0);
    DrawLogo(g, (height - 240) / 2);
    DrawMenu(g, height);
    if (star_) g.DrawString("☆", 2, 1, Graphics::TEXT_ANCHOR, Graphics::RED);
}

/// Layers one behind the other: the farther away, the less they move. A view wider than 240 goes on at both sides.
void TitleForm::DrawLandscape(Graphics& g, int width, int height) const {
    struct Layer {
        int frame, others;  // the first of every four, and what lies between
        int y, distance, step;
        int aside = 0;  // to the right
    };
    constexpr int CLOUDS = 30, SKY = 250, CLOUD_STEP = 90;
    const int middle = (width - 240) / 2;
    // The logo's sign would hang before the peak
    const int besideTheSign = std::clamp(280 - height, 0, 40);
    const Layer layers[] = {
        {0, 1, -96, 20, 240, middle / 2 + besideTheSign},  // the great mountain, the open sky
        {4, 6, -100, 12, 240, -middle / 2},                // the castle, wooded hills
        {5, 5, -54, 8, 30},                                // trees
        {59, 59, 6, 1, 240},                               // the street
        {105, 105, -55, 1, 100},                           // what stands beside it
        {50, 50, -10, 1, 40},                              // grass
        {51, 51, 0, 1, 40},
        {51, 51, 10, 1, 40},  // in case the last row of the view is not a whole one
    };
    auto draw = [&](int x, int y, int frame) {
        apdat_->resStgObj_->DrawSeb(g, x, y, AppData::RESSTGOBJ_SEB_IMG, frame);
    };

    g.FillRect(0, 0, width + 1, height, Graphics::GetColorOfRGB(79, 194, 249));
    for (int y = height - SKY - CLOUD_STEP / 2; y > 0; y -= CLOUD_STEP) {
        for (int x = middle % 240 - 240; x <= width; x += 240) draw(x + y % 240, y, CLOUDS);
    }
    for (const Layer& layer : layers) {
        const int start = middle + layer.aside - camX_ / layer.distance;
        int tile = start > 0 ? -(start + layer.step - 1) / layer.step : -start / layer.step;
        for (int x = start + tile * layer.step; x <= width; x += layer.step) {
            draw(x, height + layer.y, tile++ % 4 == 0 ? layer.frame : layer.others);
        }
    }
}

void TitleForm::DrawLogo(Graphics& g, int top) {
    apdat_->resTitle_->DrawSeb(g, 0, top + 5, AppData::RESTITLE_SEB_LOGO);
    const std::string code = Language::GetLanguageCode();
    if (Jp() || code.empty() || code == "en-US" || code.starts_with('*')) return;

    // The logo says the name in Japanese and English; for all others it stands below.
    const std::string name = LT("ばどりん村");
    const FontScope small(g, 9);
    const int width = std::max(g.StringWidth(name), 80), y = top + 145;
    g.FillRect(119 - width / 2, y - 0.5f, width + 2, g.GetFont().GetHeight() + (TH() ? 3 : 1),
               Graphics::GetColorOfRGB(0, 0, 0, 96));
    g.DrawString(name, 120, y, Graphics::ANCHOR_CENTER, Graphics::WHITE);
}

void TitleForm::DrawMenu(Graphics& g, int height) {
    constexpr const char* TITLES[] = {"スタート", "ハイスコア"};
    constexpr int CENTERS[] = {60, 180};
    constexpr int ANCHOR = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    constexpr int32_t PALE = Graphics::Argb(0xFFB6C4AA);  // on the dark button
    for (int i = 0; i < MENU_END; ++i) {
        const int x = CENTERS[i];
        const bool selected = i == selMenu_;
        apdat_->resTitle_->DrawSeb(g, x, height - 13, AppData::RESTITLE_SEB_MENU, selected);
        g.DrawString(LF(",-1"), TITLES[i], x, height - 12 - TH(), ANCHOR,
                     selected ? apdat_->COLOR_SELECT_TEXT : PALE);
        GameView::AddTouch(g, GameView::ID_TITLEMENU, x - 40, height - 26, 80, 26, i);
    }
}

}  // namespace vadrin::form
