// What MigrationForm shows.
#include "framework/core/config.h"
#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/text_layout.h"
#include "game/online/migration/migration_form.h"
#include "game/online/tovan_text.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

namespace {

constexpr int PANEL_WIDTH = 223, PANEL_HEIGHT = 249;
// Two outline colours and a fill, in the order FillBox wants them.
constexpr int32_t PANEL[] = {Graphics::Argb(0xFFCDCDCD), Graphics::Argb(0xFF858585),
                             Graphics::WHITE};
constexpr int32_t TITLE_BAR[] = {Graphics::Argb(0xFFFFEBBE)};
constexpr int32_t INK = Graphics::Argb(0xFF1E1E1E), CHOSEN = Graphics::Argb(0xFFFF9900);

constexpr char INSTRUCTIONS[] =
    "① "
    "現在プレイしている端末で\n「ゲームデータを送る」を選び、\n表示されるデータコードをメモします。"
    "\n\n"
    "② "
    "移行先の端末でアプリを起動し\n「ゲームデータを受け取る」を選び、\nパスワードを入力してダウンロ"
    "ードします。\n\n"
    "<co=255,64,0>データコードの有効期限は1週間です\n移行元の端末ではプレイ出来なくなります\n"
    "<0>から<1>へのデータ移行は出来ません</co>";

}  // namespace

// An order shows the loading text while its job runs and nothing otherwise; the menu belongs to
// forms without an order.
void MigrationForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (!Active()) return;
    if (job_) {
        DrawLoading(g);
    } else if (!thExeOrderMode_) {
        DrawMenu(g);
    }
}

void MigrationForm::DrawLoading(Graphics& g) const {
    const FontScope small(g, 10);
    // The dots step every 20 counts of draw_ and start over at 80: 45 / 20 gives two dots, 80 / 20
    // % 4 gives none.
    g.DrawString(TovanText::LT("読込中") + std::string(draw_ / 20 % 4, '.'),
                 view_->GetGameWidth() - GameView::GetSideSoftWidth() - 48,
                 view_->GetGameHeight() - 8, Graphics::ANCHOR_BOTTOM,
                 Graphics::GetColorOfRGB(32, 32, 32));
}

void MigrationForm::DrawMenu(Graphics& g) const {
    const auto [left, top] = GetAnchorPos(PANEL_WIDTH, PANEL_HEIGHT);
    // From here on coordinates count from the panel's corner. In a view 240 wide, left is (240 -
    // 223) / 2 = 8.
    const OriginScope panel(g, left, top);
    FillBox(g, 0, 0, PANEL_WIDTH, PANEL_HEIGHT, PANEL);
    // Starts at 2, 2 and is 4 narrower, to stay inside the panel's two outlines.
    FillBox(g, 2, 2, PANEL_WIDTH - 4, 17, TITLE_BAR);
    g.DrawString(LT("<co=60,100,200>◆ ゲームデータの移行方法 ◆</co>"), PANEL_WIDTH / 2, 5,
                 Graphics::ANCHOR_CENTER);
    {
        // The tab separates the values for <0> and <1>, the platform moved from and the one that
        // cannot be moved to.
        const std::string platforms = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE
                                          ? "iOS\t" + LT("異なるプラットフォーム")
                                          : "Android\tiOS";
        // The block limits both font objects to the instructions, so the rows below are drawn in
        // the former font.
        const Font::FullSize fullSize;
        const FontScope small(g, 8);
        TextLayout::Draw(g, LT(INSTRUCTIONS, platforms), 5, 25, 213, 167, INK, 4,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
    for (const int row : {ROW_RECEIVE, ROW_SEND}) DrawRow(g, row);
}

void MigrationForm::DrawRow(Graphics& g, int row) const {
    // Sending lies at 202 and receiving at 223. The touch areas, 20 high from y - 7, cover 195 to
    // 214 and 216 to 235 and so do not overlap.
    const int y = 202 + row * 21;
    const bool chosen = row == migrationSelect_;
    if (chosen) g.FillRect(14, y - 6, 194, 18, CHOSEN);
    const ColorScope ink(g, INK);
    if (const Ref<Seb> sign = Tovanlib::GetSeb(Tovanlib::DataTransfer))
        sign->Draw(g, 15, y - 5, row, Seb::ALL_LAYERS);
    g.DrawString(LT(row == ROW_SEND ? "ゲームデータを送る" : "ゲームデータを受け取る"), 57, y - 3);
    // Added as the row is drawn, so no row is registered while the loading text stands in for the
    // menu.
    GameView::AddTouch(g, GameView::ID_DLGSEL, 0, y - 7, PANEL_WIDTH, 20,
                       KEY_VALUE_MIGRATION_SELECT + row);

    const Ref<Seb> cursor = Tovanlib::GetSeb(Tovanlib::ScreenCursor);
    if (!chosen || !cursor) return;
    // The negative x scale mirrors the picture, which then reaches left from x = 16, at a quarter
    // of its size.
    const MatrixScope turned(g, Matrix::ScaleTemporary(-0.25f, 0.25f));
    cursor->Draw(g, 16, y - 4, frame_ / 10, 1);  // from there to the left
}

// ---- Shapes

void MigrationForm::FillArcRect(Graphics& g, int x, int y, int w, int h, int r) {
    // Three rectangles leave the four corners open for quarter circles. With w = 20, h = 10 and r
    // = 3 the middle is 14 by 10, each side strip 3 by 4, and each arc's box 6 by 6. Neither w nor
    // h may be less than 2 * r, or the sizes turn negative.
    const int d = 2 * r, right = x + w - d, bottom = y + h - d;
    g.FillRect(x + r, y, w - d, h);
    g.FillRect(x, y + r, r, h - d);
    g.FillRect(x + w - r, y + r, r, h - d);
    g.FillArc(right, y, d, d, 0, 90);
    g.FillArc(x, y, d, d, 90, 90);
    g.FillArc(x, bottom, d, d, 180, 90);
    g.FillArc(right, bottom, d, d, 270, 90);
}

void MigrationForm::FillBox(Graphics& g, int x, int y, int w, int h,
                            std::span<const int32_t> colors) {
    if (colors.empty()) return;
    const int lines = static_cast<int>(colors.size()) - 1;
    // Each outline moves in by one and loses two in both sizes. Three colours on 223 by 249 leave
    // a fill of 219 by 245.
    for (int i = 0; i < lines; ++i) g.DrawRect2(x + i, y + i, w - 2 * i, h - 2 * i, colors[i]);
    // A top byte of 0 leaves the inside undrawn. The shift keeps the sign, so 0xFF gives -1, and a
    // test for greater than 0 would miss it.
    if (colors.back() >> 24 != 0)
        g.FillRect(x + lines, y + lines, w - 2 * lines, h - 2 * lines, colors.back());
}

std::array<int, 2> MigrationForm::GetAnchorPos(int objectW, int objectH) {
    GameView* view = GameView::GetInstance();
    return GetAnchorPos(objectW, objectH, 0, 0, view->GetGameWidth(), view->GetGameHeight(),
                        Graphics::ANCHOR_CENTER);
}

std::array<int, 2> MigrationForm::GetAnchorPos(int objectW, int objectH, int offsetX, int offsetY,
                                               int areaW, int areaH, int anchor) {
    // The far side wins, then the near side, then the centre; no flag means near. With 240 for an
    // object of 100, room is 140: right gives 140, centre 70, left 0. An object larger than its
    // area gets a negative room and sticks out evenly when centred.
    const auto place = [anchor](int room, int near, int far) {
        if (Check(anchor, far)) return room;
        return Check(anchor, Graphics::ANCHOR_CENTER) && !Check(anchor, near) ? room / 2 : 0;
    };
    return {offsetX + place(areaW - objectW, Graphics::ANCHOR_LEFT, Graphics::ANCHOR_RIGHT),
            offsetY + place(areaH - objectH, Graphics::ANCHOR_TOP, Graphics::ANCHOR_BOTTOM)};
}

}  // namespace vadrin::online
