#include "game/screen/bars/top_bar.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/my_form_base.h"
#include "game/screen/camera.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/sprites.h"

namespace vadrin::form {

namespace {

constexpr int TEXT_Y = 6;
constexpr int ROUND_CORNER = 8;   // of a screen without a bezel
constexpr int PLATE_WIDTH = 145;  // of the date's part

void DrawPlates(Graphics& g, ResourceManager& art, int left, int width) {
    constexpr int SEASON = 0, DATE = 1, MONEY = 2;
    const Seb& bar = *art.seb[AppData::RESGAME_SEB_TOP_BAR];
    DrawSebScale(g, 0, 0, bar, DATE, 10, Camera::VIEW_Y);
    art.DrawSeb(g, 24, 0, AppData::RESGAME_SEB_TOP_BAR, DATE);
    art.DrawSeb(g, left, 0, AppData::RESGAME_SEB_TOP_BAR, SEASON);
    DrawSebScale(g, PLATE_WIDTH, 0, bar, MONEY, width + 1 - PLATE_WIDTH, -1);
}

void DrawUnitWord(Graphics& g, int unit, int x) {
    constexpr std::array WORDS{"Yr", "Mo", "Wk"};
    constexpr std::array ROOM{16, 17, 21};  // each word ends close to its own number
    constexpr int32_t CREAM = Graphics::Argb(0xFFFFE1A0);
    g.DrawString(MyFormBase::LF("10,,+1"), WORDS.at(unit), x + ROOM.at(unit), TEXT_Y,
                 Graphics::ANCHOR_RIGHT, CREAM);
}

/// In Japanese each unit follows its number, in English it stands before it.
void DrawDate(Graphics& g, const AppData& game, int left) {
    struct Field {
        int slot, labelX, digitsRight;
    };
    using Fields = std::array<Field, 3>;
    using A = AppData;
    const Ints& save = game.save_->ints;
    const int more = save[A::SAVEI_YEAR] + 1 >= 100 ? 10 : 0;  // room for a third digit
    const Fields japanese{
        {{A::SAVEI_YEAR, 47, 45}, {A::SAVEI_MONTH, 83, 81}, {A::SAVEI_WEEK, 114, 112}}};
    const Fields english{{{A::SAVEI_YEAR, 28, 60 + more},
                          {A::SAVEI_MONTH, 66 + more, 98 + more},
                          {A::SAVEI_WEEK, 100 + more, 130 + more / 2}}};
    const bool isEnglish = Language::GetLanguageCode() == "en-US";
    int unit = 0;
    for (const Field& field : isEnglish ? english : japanese) {
        if (isEnglish) DrawUnitWord(g, unit++, left + field.labelX);
        else
            game.resGame_->DrawSeb(g, left + field.labelX, TEXT_Y, A::RESGAME_SEB_CALENDER, unit++);
        DrawNumImage(g, A::RESCOM_SEB_NUM9, save[field.slot] + 1, left + field.digitsRight, TEXT_Y,
                     0, Graphics::ANCHOR_RIGHT);
    }
}

}  // namespace

void DrawTopBar(Graphics& g, const AppData& game) {
    GameView& view = *GameView::GetInstance();
    const int width = view.GetGameWidth(), left = view.IsBezelless() ? ROUND_CORNER : 0;
    DrawPlates(g, *game.resGame_, left, width);
    DrawDate(g, game, left);
    const int season = AppData::GetSeason(game.save_->ints[AppData::SAVEI_MONTH]);
    game.resGame_->DrawSeb(g, left, 0, AppData::RESGAME_SEB_SEASON, season);

    const int64_t money = game.save_->lngs[AppData::SAVEL_MONEY];
    const ColorScope color(g, money < 0 ? Graphics::RED : Graphics::YELLOW);
    g.DrawStringBold(MyFormBase::YEN(money), width - 9, TEXT_Y, Graphics::GetColorOfRGB(34, 16, 9),
                     Graphics::ANCHOR_RIGHT);
}

}  // namespace vadrin::form
