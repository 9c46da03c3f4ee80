/*
 * Shows the pages of an event one after the other, a picture with text that unrolls below it. The
 * constructor cuts the description into pages, SetUp loads the first picture, and Step counts
 * frame_ up until the page is shown and then lets the player turn it. frame_ drives the picture,
 * the unrolling and the figures alike. After the last page the window closes.
 */
#include "game/menus/story/event_window.h"

#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/text_layout.h"
#include "game/state/app_data.h"
#include "game/state/tables/table_line.h"
#include "game/surface/game_view.h"
#include "game/toolkit/event_pictures.h"
#include "game/toolkit/frames.h"

namespace vadrin::form {

Ref<SubForm> SubForm::MakeEvent(const std::string& description, const std::string& arg) {
    return MakeRef<EventWindow>(description, arg);
}

// The names are filled in last: the player's may hold an ampersand.
EventWindow::EventWindow(const std::string& description, const std::string& arg)
    : SubForm(TYPE_EVENT) {
    for (const std::string& page : StringUtil::Split(description, "\t")) {
        const TableLine parts(page, "&");
        pages_.Add({parts.Int(0), AppData::GetInstance()->Replace(LT(parts.Text(1)), arg)});
    }
}

void EventWindow::SetEvent(int index) {
    const int picture = pages_.ElementAt(index).picture;
    // With the same picture frame_ runs on, so the next page's text is there at once without
    // unrolling, and no jingle sounds again.
    if (picture == picture_) return;
    resEvent_ = LoadEventPicture(picture);
    // Set after the loading, so that a picture that fails to load doesn't count as the one on
    // show.
    picture_ = picture;
    frame_ = 0;
    // The base class plays it in its next Update. Init clears jingle_ before SetUp, so the first
    // page's jingle is kept.
    if (picture == EVENT_HAPPY) jingle_ = AppData::RESSOUND_SND_HAPPY;
    if (picture == EVENT_UNHAPPY || picture == EVENT_SPECIAL) jingle_ = AppData::RESSOUND_SND_SAD;
}

void EventWindow::TearDown() {
    resEvent_ = nullptr;
    // Otherwise another SetUp with the same picture would return early and leave resEvent_ null.
    picture_ = -1;
}

void EventWindow::Step() {
    if (IsSkipping()) frame_ = REVEAL + 1;
    if (IsPageShown()) {
        apdat_->resCom_->seb[AppData::RESCOM_SEB_PUSH]->Frame();
        if (CheckSelectKey()) TurnPage();
    }
    // Comes after TurnPage, so a new picture is at 1 when it is first painted after this; hence
    // the frame_ - 1 in the drawing.
    frame_ = Next(frame_);
}

void EventWindow::TurnPage() {
    try {
        if (page_ + 1 < pages_.Size()) return SetEvent(++page_);
    } catch (const std::exception& error) { Log::Info(error); }
    // Reached after the last page, and also when the next one fails to load: the event ends
    // instead of holding up the game.
    Pop();
}

void EventWindow::Paint(Graphics& g) {
    constexpr int32_t INK = Graphics::Argb(0xFF252336);
    constexpr int UNROLL = 3;  // pixels an update
    if (!Active()) return;
    toolkit::DrawWindow(g, 200, 170, 0, "イベント");
    DrawBox(g, 26, 54, 212, 199);
    resEvent_->DrawSeb(g, 29, 58, RESHAPPY_SEB_BG, frame_ - 1);
    {
        // The height grows by 3 an update: 48 at frame 16, and the full 49 at 17, just when
        // IsPageShown turns true.
        const ClipScope unrolled(g, 28, 146, 182,
                                 std::min(UNROLL * std::min(frame_, REVEAL + 1), 49));
        TextLayout::Draw(g, pages_.ElementAt(page_).text, 28, 146, 182, 44, INK, 4,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
    if (picture_ == EVENT_HAPPY || picture_ == EVENT_UNHAPPY) PaintFigures(g);
    if (IsPageShown()) apdat_->resCom_->DrawSeb(g, 203, 201, AppData::RESCOM_SEB_PUSH);
    GameView::AddTouch(GameView::ID_DLGCMD);
}

/// Four who rise and hop for joy, or sink their heads.
void EventWindow::PaintFigures(Graphics& g) const {
    constexpr int FIGURES = 4, STEPS = 25;
    constexpr int SINK[2][STEPS] = {
        {10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 4, 3, 2, 1, 0},
        {0, 0, 1, 1, 2, 2, 3, 4, 4, 5, 5, 6, 6, 7, 7, 6, 5, 4, 3, 2, 1, 1, 1, 2, 3}};
    // picture_ picks the row, so this may run for none but the two pictures that Paint lets
    // through. An offset lasts two frames, and from frame 49 on the last one stays.
    const int y = 138 + SINK[picture_][std::clamp((frame_ - 1) / 2, 0, STEPS - 1)];
    const ClipScope stage(g, 30, 59, 178, 78);
    for (int i = 0; i < FIGURES; ++i) resEvent_->DrawSeb(g, 74 + 46 * i, y, RESHAPPY_SEB_CHARA, i);
}

}  // namespace vadrin::form
