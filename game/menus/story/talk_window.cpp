/*
 * Lets a character speak page by page, and follows a chain of records if there is one. The
 * MakeTalkForm variants bring their input into the same form, and Begin loads a speaker with his
 * pages, both at the start and for a sequel. Step runs the text and the sounds, and Advance
 * decides what a key press does. The smoke and the speaker's coming and going are worked out from
 * frame_, which starts anew when he vanishes.
 */
#include "game/menus/story/talk_window.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "game/state/app_data.h"
#include "game/state/tables/table_line.h"
#include "game/surface/game_view.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/frames.h"

namespace vadrin::form {

namespace {

constexpr int32_t INK = Graphics::Argb(0xFF070707);
constexpr int FEET_X = 186, FEET_Y = 179;
constexpr int SMOKE_STEP = 2;  // updates for each of its frames

Array<std::string> PagesOf(const TableLine& record, int first) {
    // The record must have at least `first` columns. With just that many there are no pages, which
    // Begin provides for.
    Array<std::string> pages(record.Length() - first);
    for (int i = 0; i < pages.Length(); ++i) pages[i] = record.Text(first + i);
    return pages;
}

/// When the game's talker is nobody of the table, the guide speaks.
int ChooseSpeaker(const AppData& game, int speaker) {
    if (speaker != -1) return speaker;
    const int talker = game.save_->ints[AppData::SAVEI_TALK_CHARA];
    return talker >= 0 && talker < game.characters_.Length() ? talker : AppData::CHARA_GUIDE;
}

}  // namespace

Ref<SubForm> SubForm::MakeTalkForm(const std::string& text, const std::optional<std::string>& arg) {
    const TableLine record(text);
    // Columns: speaker, type, next record, then the pages from 3 on.
    return MakeRef<TalkWindow>(record.Int(0), record.Int(1), PagesOf(record, 3), record.Int(2),
                               arg);
}

Ref<SubForm> SubForm::MakeTalkForm(int characterIndex, const std::string& text,
                                   const std::optional<std::string>& arg) {
    return MakeRef<TalkWindow>(characterIndex, TalkWindow::TALKTYPE_NORMAL,
                               StringUtil::Split(text, "\t"), -1, arg);
}

Ref<SubForm> SubForm::MakeTalkForm(int charaIndex, int talkType, const Array<std::string>& textList,
                                   const std::optional<std::string>& arg) {
    // The first empty string ends the list: {"a", "b", "", "c"} gives two pages. Without one the
    // whole list is used.
    const Array<std::string> pages(textList.begin(), std::ranges::find(textList, ""));
    return MakeRef<TalkWindow>(charaIndex, talkType, pages, -1, arg);
}

TalkWindow::TalkWindow(int speaker, int talkType, const Array<std::string>& pages, int next,
                       std::optional<std::string> arg)
    : SubForm(TYPE_TALK),
      talkType_(talkType),
      talkArg_(std::move(arg)),
      textLay_(CreateTextLayout(172, 60, 3000, INK, 4)) {
    Begin(speaker, pages, next);
}

void TalkWindow::Begin(int speaker, const Array<std::string>& pages, int next) {
    const AppData& game = *AppData::GetInstance();
    humanCharaIndex_ = ChooseSpeaker(game, speaker);
    nextIndex_ = next;
    // At least one page, if an empty one, since GetPage reads the page at textIdx_ without asking.
    textAry_ = pages.size() > 0 ? pages : Array<std::string>{""};
    // talkArg_ holds for the whole chain, so the pages of a sequel are filled in with the same
    // values.
    if (talkArg_) {
        for (std::string& page : textAry_) page = game.Replace(LT(page), *talkArg_);
    }
    textIdx_ = 0;
    textLay_.SetText(GetPage());
}

void TalkWindow::Step() {
    if (vanishing_) return StepVanishing();
    // Has to be read before frame_ goes up. In this one update the smoke is heard and the text
    // stands still.
    const bool arriving = talkType_ == TALKTYPE_DORON_SHOW && frame_ == 0;
    frame_ = Next(frame_);
    arriving ? apdat_->PlaySe(AppData::RESSOUND_SND_SMOKE) : textLay_.Frame();
    apdat_->resCom_->seb[AppData::RESCOM_SEB_PUSH]->Frame();
    if (CheckSelectKey()) Advance();
}

void TalkWindow::Advance() {
    // The first press completes a page that is still being written; the next one turns it.
    if (!IsPageShown()) {
        textLay_.Flush();
    } else if (textIdx_ + 1 < textAry_.Length()) {
        ++textIdx_;
        textLay_.SetText(GetPage());
    } else if (nextIndex_ != -1) {
        // Columns: speaker, next record, then the pages from 2 on. The type of the first record
        // stays in force.
        const TableLine sequel(AppData::talks_[nextIndex_]);  // has no type of its own
        Begin(sequel.Int(0), PagesOf(sequel, 2), sequel.Int(1));
    } else if (talkType_ == TALKTYPE_DORON_HIDE) {
        // Comes after pages and sequels, so he vanishes when the whole chain has been read. From
        // here on frame_ times the smoke, and Step no longer takes keys.
        vanishing_ = true;
        frame_ = 0;
    } else {
        Pop();
    }
}

void TalkWindow::StepVanishing() {
    constexpr int AFTER_THE_SMOKE = 2;
    if (frame_++ == 0) apdat_->PlaySe(AppData::RESSOUND_SND_SMOKE);
    const int smoke = apdat_->resCom_->seb[AppData::RESCOM_SEB_DORON]->GetMaxFrame();
    // Leaves the box empty for a moment after the smoke. With 8 frames of smoke the window closes
    // when frame_ reaches (8 + 2) * 2 = 20.
    if (GetSmokeFrame() >= smoke + AFTER_THE_SMOKE) Pop();
}

int TalkWindow::GetSmokeFrame() const {
    if (vanishing_) return frame_ / SMOKE_STEP;
    // When he arrives, frames 0 and 1 give -1, 2 and 3 give 0, and 4 gives 1: the smoke starts one
    // step late.
    return talkType_ == TALKTYPE_DORON_SHOW ? frame_ / SMOKE_STEP - 1 : -1;
}

void TalkWindow::Paint(Graphics& g) {
    ResourceManager& common = *apdat_->resCom_;
    toolkit::DrawWindow(g, 204, 132, 0, "会話ウィンドウ");
    DrawBox(g, 26, 81, 213, 158);
    common.DrawSeb(g, 166, 154, AppData::RESCOM_SEB_FUKITAIL);
    textLay_.Draw(g, 36, 90);
    if (IsPageShown() && !vanishing_) common.DrawSeb(g, 201, 151, AppData::RESCOM_SEB_PUSH);
    g.DrawString(apdat_->characters_[humanCharaIndex_]->name_, 104, 166, Graphics::ANCHOR_CENTER,
                 INK);

    // He comes and goes while the smoke is thickest.
    const int smoke = GetSmokeFrame();
    // Both cases change at smoke frame 1: he who leaves is gone from there on, and he who arrives
    // is drawn from there on.
    const bool away = vanishing_ ? smoke >= 1 : talkType_ == TALKTYPE_DORON_SHOW && smoke < 1;
    if (!away) PaintSpeaker(g);
    if (smoke >= 0 && smoke < common.seb[AppData::RESCOM_SEB_DORON]->GetMaxFrame()) {
        common.DrawSeb(g, FEET_X, FEET_Y, AppData::RESCOM_SEB_DORON, smoke);
    }
    GameView::AddTouch(GameView::ID_DLGCMD);
}

void TalkWindow::PaintSpeaker(Graphics& g) const {
    const Character& chara = *apdat_->characters_[humanCharaIndex_];
    if (chara.talk_ != -1) {
        constexpr int TALK = AppData::RESRESIDENT_SEB_TALK;
        // Goes by loopCounter_ and not frame_, so that the movement doesn't jump when frame_
        // starts again for the vanishing.
        const int frame = loopCounter_ % apdat_->resResident_->seb[TALK]->GetMaxFrame();
        return DrawResident(g, FEET_X, FEET_Y, TALK, frame, chara.talk_);
    }
    const bool running = talkType_ == TALKTYPE_VADRIN_RUN;
    // A character without a first body part takes the battle stance as well, whatever the talk
    // type.
    if (running || talkType_ == TALKTYPE_VADRIN || chara.body_[0] == -1) {
        const int motion = running ? AppData::MOTION_RUN : AppData::MOTION_IDLE;
        return DrawHuman(g, FEET_X, FEET_Y, AppData::GetEquipSeb(chara, AppData::RESBODY_B_SWORD_L),
                         apdat_->GetBodyFrame(chara, motion, loopCounter_, false, 0), chara.id_);
    }
    const int seb = AppData::GetEquipSeb(chara, AppData::RESBODY_STAND_D);
    DrawHuman(g, FEET_X, FEET_Y, seb, apdat_->GetBodyFrame(seb, loopCounter_), chara.id_);
}

}  // namespace vadrin::form
