/*
 * Paints the status bar from back to front: DrawPlates lays the backgrounds, DrawDate puts year,
 * month and week on them, and DrawTopBar adds the season's picture and the money. On a screen
 * without a bezel, season and date move right by ROUND_CORNER, while the money stays tied to the
 * right edge.
 */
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
    // With left at 8 the season's plate begins only at 8; this strip of 10 fills the border before
    // it.
    DrawSebScale(g, 0, 0, bar, DATE, 10, Camera::VIEW_Y);
    art.DrawSeb(g, 24, 0, AppData::RESGAME_SEB_TOP_BAR, DATE);
    art.DrawSeb(g, left, 0, AppData::RESGAME_SEB_TOP_BAR, SEASON);
    // Reaches one unit past the right edge: a width of 240 gives a plate of 96 from 145 on.
    DrawSebScale(g, PLATE_WIDTH, 0, bar, MONEY, width + 1 - PLATE_WIDTH, -1);
}

/// In Japanese each unit follows its number, in English it stands before it.
void DrawDate(Graphics& g, const AppData& game, int left) {
    struct Field {
        int slot, right;  // where its number ends
    };
    using Fields = std::array<Field, 3>;
    using A = AppData;
    const Ints& save = game.save_->ints;
    // Saved years count from 0, so a saved 99 is the first to be shown with three digits. Only the
    // English layout makes room: year and month move by 10, the week by 5.
    const int more = save[A::SAVEI_YEAR] + 1 >= 100 ? 10 : 0;  // room for a third digit
    const Fields japanese{{{A::SAVEI_YEAR, 45}, {A::SAVEI_MONTH, 81}, {A::SAVEI_WEEK, 112}}};
    const Fields english{
        {{A::SAVEI_YEAR, 63 + more}, {A::SAVEI_MONTH, 98 + more}, {A::SAVEI_WEEK, 134 + more / 2}}};
    const bool isEnglish = Language::GetLanguageCode() == "en-US";
    int unit = isEnglish ? 3 : 0;
    for (const Field& field : isEnglish ? english : japanese) {
        constexpr int GAP = 2;
        const int right = left + field.right;
        const int width = DrawNumImage(g, A::RESCOM_SEB_NUM9, std::to_string(save[field.slot] + 1),
                                       right, TEXT_Y, 0, Graphics::ANCHOR_RIGHT);
        // A month 12 wide, with left at 0, has its unit at 98 - 12 - 4 = 82 in English and at 81 +
        // 2 = 83 in Japanese.
        const int x = isEnglish ? right - width - 2 * GAP : right + GAP;
        game.resGame_->DrawSeb(g, x, TEXT_Y, A::RESGAME_SEB_CALENDER, unit++);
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
