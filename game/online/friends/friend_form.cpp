/*
 * Builds the friend screens by type and runs the life they share. Make picks the builder and sets
 * friend_; Init then loads the sprites and calls SetUp. From there Update either gives the frame
 * to Step or, after Ask, polls the worker and hands its result to one of two stored callbacks. A
 * filled done_ is the sign of waiting that Update, Draw and the soft labels obey. Error texts are
 * taken apart and filled in here before a dialog shows them.
 */
#include "game/online/friends/friend_form.h"

#include <utility>

#include "framework/media/resource_manager.h"
#include "framework/online/http/reply.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/pass_over.h"
#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"
#include "game/online/connect_form.h"
#include "game/online/friends/friend_look.h"
#include "game/online/tovan_text.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/rows.h"

namespace vadrin::online {

using namespace friend_look;

namespace {

/// A failure, and a line of advice below it.
class ErrorReport final : public FriendForm {
public:
    ErrorReport(std::string text, std::string advice)
        : FriendForm(TYPE_ERROR_MSG), text_(std::move(text)), advice_(std::move(advice)) {}

private:
    // Select and back both close the report, since it offers no choice.
    void Step() override {
        AdvancePrompt();
        if (CheckSelect() || CheckBack()) Pop();
    }

    void Paint(Graphics& g) override {
        const Frame frame = DrawFrame(g, 212, 118, "報告", {5, 6, 7});
        DrawAlarms(g, frame);
        // The text starts 34 from the edge of the box to leave room for the left alarm, which
        // DrawAlarms puts at 13.
        TextLayout::Draw(g, text_, frame.left + 34, frame.top + 8, 140, 44, COLOR_BLACK, LINE_SPACE,
                         MIDDLE);
        const Pen pen(g, COLOR_NOTE, Pen::SMALL);
        // The advice has a single line, so it is cut to LINE_WIDTH, measured in the same small
        // font that draws it.
        pen.Center(Shorten(advice_, LINE_WIDTH, LF(Pen::SMALL)), CENTER, frame.top + 61);
        DrawPrompt(g, frame.outerRight - 11, frame.outerBottom - 11);
        GameView::AddTouch(GameView::ID_DLGCMD);
    }

    const std::string text_, advice_;
};

/// A line of an error text with its placeholders filled, and no tag left in it.
std::string FillErrorLine(std::string_view line, std::string_view name) {
    const std::string most = std::to_string(MyFriend::GetInstance()->FRIEND_MAX);
    const std::string text = StringUtil::Replace(line, "<friend_max>", most);
    // Plain comes last, so that a tag inside the name goes too. The placeholders look like tags
    // themselves and have to be filled before it.
    return TovanText::Plain(StringUtil::Replace(text, "<0>", name));
}

}  // namespace

// TYPE_ERROR_MSG has no branch and throws like an unknown number: a report needs its two texts and
// comes from MakeErrorMsgForm.
Ref<FriendForm> FriendForm::Make(int type, const std::optional<Friend>& about) {
    Ref<FriendForm> form;
    if (type == TYPE_INPUT_NAME || type == TYPE_RENAME || type == TYPE_SEARCH) {
        form = MakeEntry(type);
    } else if (type == TYPE_FRIEND_LIST || type == TYPE_ABOUT_FRIEND) {
        form = MakeList(type);
    } else if (type >= TYPE_APPLY && type <= TYPE_REFUSE2) {
        form = MakeRequest(type);
    } else if (type >= TYPE_PLAY_BONUS1 && type <= TYPE_NEW_FRIEND_BONUS2) {
        form = MakeBonus(type);
    } else {
        throw IllegalArgumentException("no screen of type " + std::to_string(type));
    }
    // Set after construction, so a screen's constructor can't read friend_ yet. SetUp can, as it
    // runs from Init.
    if (about) form->friend_ = *about;
    return form;
}

Ref<FormBase> FriendForm::MakeErrorDialog(std::string_view msg, std::string_view name) {
    std::string text(msg);
    if (text.empty()) {
        text = TovanText::LT(
            "通信できませんでした。|設定を確認し時間を|おいて挑戦して下さい。"
            "&ﾌﾚﾝﾄﾞは<friend_max>人まで登録できます");
    }
    // The name goes in last: no sign of it divides anything.
    const Array<std::string> parts = StringUtil::Split(StringUtil::Replace(text, "|", ""), "&");
    std::string first;
    // Each line is filled by itself and joined again, so the breaks needn't survive Plain. Empty
    // lines at the start vanish, because no break is added while first is empty.
    for (const std::string& line : StringUtil::Split(parts.Length() > 0 ? parts[0] : "", "\n")) {
        first += (first.empty() ? "" : "\n") + FillErrorLine(line, name);
    }
    // "A" alone goes to the plain dialog; "A&B" becomes a report with A as its text and B as the
    // advice. Parts after the second are dropped.
    if (parts.Length() < 2) return SubForm::MakeDialog(first);
    return MakeErrorMsgForm(first, FillErrorLine(parts[1], name));
}

Ref<FriendForm> FriendForm::MakeErrorMsgForm(const std::string& msg, const std::string& msgSub) {
    return MakeRef<ErrorReport>(msg, msgSub);
}

// ---- Its life on the stack

bool FriendForm::Init() {
    MyFormBase::Init();
    LoadResource();
    SetUp();
    // Comes after SetUp, which may have called Ask, and a wait takes the back label away.
    UpdateSoftLabels();
    return true;
}

bool FriendForm::Update() {
    MyFormBase::Update();
    // This counter and the fingers run on during a wait, whereas frame_ counts just the frames
    // given to Step.
    loopCounter_ = Next(loopCounter_);
    for (int finger : {AppData::RESCOM_SEB_FINGER_L, AppData::RESCOM_SEB_FINGER_R}) {
        apdat_->resCom_->seb[finger]->Frame();
    }
    if (IsWaiting()) {
        // Keys pressed during the wait are thrown away, or they would act on the screen once the
        // answer is in.
        canvas_->ClearKeyBuffer();
        if (const auto answer = worker_.Collect()) TakeAnswer(*answer);
    } else {
        frame_ = Next(frame_);
        Step();
    }
    UpdateSoftLabels();
    return true;
}

void FriendForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (!Active()) return;  // it makes way for what it opens, as the game's windows do
    if (IsWaiting()) return ConnectForm::DrawConnect(g);
    // Half of what the view has beyond 240 goes to either side: a view 320 wide moves the origin
    // by 40.
    const OriginScope middle(g, (view_->GetGameWidth() - 240) / 2,
                             (view_->GetGameHeight() - 240) / 2);
    // A failed Paint leaves a log entry with the screen's type, and the form stays open.
    if (!PassOver([&] { Paint(g); })) Log::Info("type_" + std::to_string(type_));
}

TouchValue FriendForm::GetTouchValue(int32_t type, int32_t index) {
    // Touch reads and writes the same select_ that the keys move, so the two can't disagree about
    // the choice.
    if ((type & GameView::VALUE_TYPE) == GameView::VALUE_SELECT) return select_;
    return MyFormBase::GetTouchValue(type, index);
}

void FriendForm::SetTouchValue(int32_t type, int32_t value) {
    if ((type & GameView::VALUE_TYPE) != GameView::VALUE_SELECT)
        return MyFormBase::SetTouchValue(type, value);
    select_ = value;
}

// ---- The server

void FriendForm::Ask(Action request, Action done, OnFailure failed) {
    // `done` must not be empty: IsWaiting tests it, and without it Update would go on calling Step
    // and never collect the result.
    done_ = std::move(done);
    failed_ = std::move(failed);
    // The job holds a shared pointer to the form, which therefore lives until the request has
    // ended, even if it leaves the stack before. This needs a form already owned by a Ref, so Ask
    // can't be called from a constructor.
    worker_.Start([self = shared_from_this(), job = std::move(request)] { job(); });
}

void FriendForm::TakeAnswer(const Worker::Result& answer) {
    // Both callbacks leave their fields before either runs. The wait is over by then, and a
    // callback may call Ask again without losing the new pair.
    const Action done = std::exchange(done_, nullptr);
    const OnFailure failed = std::exchange(failed_, nullptr);
    if (!answer.error) return done();
    if (!failed) return void(Push(MakeErrorDialog()));
    // A refusal's own text comes first. Otherwise the reason is used, with "<br>" turned into the
    // "\n" at which MakeErrorDialog divides lines.
    const auto refusal = answer.As<RefusalException>();
    // Where the server has said nothing the text is our own advice, whose line break counts.
    failed(refusal && refusal->text ? *refusal->text : Replace(answer.reason, "<br>", "\n"));
}

FriendForm::OnFailure FriendForm::TellWhy() {
    // The name is read when the failure arrives, not when the handler is made. An empty text
    // brings up the dialog's default message.
    return [this](const std::string& text) { Push(MakeErrorDialog(text, NameOf(friend_))); };
}

void FriendForm::Invite() {
    const FriendData::MailTexts mail = friendData_.GetMailTexts();
    SendMail(mail.INTRODUCTION_SUBJECT,
             Replace(mail.INTRODUCTION_TEXT, "<0>", FriendData::GetFriendID()));
}

void FriendForm::SendMail(const std::string& subject, const std::string& text) {
    // A mail that fails to start is reported with the same default dialog as a lost connection.
    if (!PassOver([&] { FriendData::ActionSendMail(subject, text); })) Push(MakeErrorDialog());
}

// ---- Keys

bool FriendForm::CheckSelect() const { return canvas_->CheckKeyPulse(Canvas::KEY_SELECT); }
bool FriendForm::CheckBack() const { return apdat_->IsPushSoftLabel(AppData::SOFT_MODORU); }

bool FriendForm::CheckSideKey() const {
    return canvas_->CheckKeyPulse(Canvas::KEY_LEFT) || canvas_->CheckKeyPulse(Canvas::KEY_RIGHT);
}

void FriendForm::UpdateSoftLabels() {
    if (!Active()) return;  // another window has them
    // No back label during a wait: Step doesn't run then, so nothing would respond to it.
    SetSoftLabel(AppData::SOFT_NONE,
                 CanGoBack() && !IsWaiting() ? AppData::SOFT_MODORU : AppData::SOFT_NONE);
}

// ---- Parts of the picture

FriendForm::Frame FriendForm::DrawFrame(Graphics& g, int width, int height, std::string_view title,
                                        Spaces spaces) {
    return FrameOf(DrawWindow(g, width, height, TovanText::LT(title), spaces.side, spaces.top,
                              spaces.bottom, WNDFLAG_BOX));
}

FriendForm::Frame FriendForm::FrameOf(const Window& window) {
    // The values follow the order of Frame's fields. All are plain numbers, so a swapped pair
    // would compile and misplace the picture.
    return {window[WNDRET_BOX_LEFT],   window[WNDRET_BOX_RIGHT], window[WNDRET_BOX_TOP],
            window[WNDRET_BOX_BOTTOM], window[WNDRET_RIGHT],     window[WNDRET_BOTTOM]};
}

Box FriendForm::DrawCommand(Graphics& g, std::string_view text, int x, int y, int32_t color,
                            bool active, int margin, bool cursor) const {
    const ColorScope ink(g, color);
    return toolkit::DrawCommand(g, TovanText::LT(text), x, y, Graphics::ANCHOR_CENTER, active,
                                margin, cursor, this, loopCounter_);
}

void FriendForm::DrawChoice(Graphics& g, std::string_view text, int x, int y, int index,
                            int32_t color, Margins margins) const {
    // `index` is both compared with select_ and sent as the touch value, which SetTouchValue
    // writes back into select_. Keys and touch must therefore share one numbering.
    const bool chosen = select_ == index;
    AddChoice(g, DrawCommand(g, text, x, y, color, chosen, 10, chosen),
              GameView::VALUE_SELECT | index, margins);
}

void FriendForm::AddChoice(Graphics& g, const Box& area, int value, Margins margins) {
    const auto [x, y, w, h] = area;
    GameView::AddTouch(
        g, GameView::ID_DLGSEL, x, y, w, h, value,
        TouchOption::Create()->Margin(margins.left, margins.right, margins.top, margins.bottom));
}

void FriendForm::DrawFinger(Graphics& g, int x, int y) const {
    apdat_->resCom_->DrawSeb(g, x, y, AppData::RESCOM_SEB_FINGER_L);
}

void FriendForm::DrawAlarms(Graphics& g, const Frame& frame) {
    for (int x : {frame.left + 13, frame.right - 34}) {
        DrawSprite(g, x, frame.top + 13, RESFRIEND_SEB_EXCLAMATION_MARK00);
    }
}

void FriendForm::DrawPrompt(Graphics& g, int x, int y) const {
    apdat_->resCom_->DrawSeb(g, x, y, AppData::RESCOM_SEB_PUSH);
}

void FriendForm::AdvancePrompt() const { apdat_->resCom_->seb[AppData::RESCOM_SEB_PUSH]->Frame(); }

}  // namespace vadrin::online
