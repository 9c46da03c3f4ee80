/*
 * Moves a game between two devices, with one worker request at a time carried by a Job. Update
 * collects the finished job on the main thread and hands it to Succeed or Fail, which store state,
 * show a message or go on to the next step. Menu choices, typed codes and orders meet in
 * ThreadStart. Receiving takes two requests: the fetched Transfer is agreed to and installed
 * first, and then a second form, made as an order, reports completion and restarts the game.
 */
#include "game/online/migration/migration_form.h"

#include <atomic>

#include "framework/core/java/j_calendar.h"
#include "framework/core/java/numbers.h"
#include "framework/online/http/http.h"
#include "framework/online/migration_requests.h"
#include "framework/shell/app/pass_over.h"
#include "framework/shell/panels/dialog.h"
#include "framework/shell/panels/main_panel.h"
#include "game/menus/sub_form.h"
#include "game/online/account/login_form.h"
#include "game/online/foreign_game.h"
#include "game/online/migration/migration.h"
#include "game/online/migration/transfer.h"
#include "game/online/tovan_service.h"
#include "game/online/tovan_text.h"
#include "game/startup/slot_view.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

using namespace migration_requests;

namespace {

constexpr char FAILED[] = "エラーが発生しました";
constexpr int LONGEST_CODE = 12;

// Guards both directions: the code the server gives out before it is kept, and a typed one before
// it is sent. Update blanks the text of this exception, so the player reads FAILED instead.
std::string Checked(const std::string& code) {
    if (!Transfer::IsDataCode(code)) throw IllegalFileException("no data code");
    return code;
}

std::string Send() {
    // The records are read on the main thread; packing and the blocking requests stay on the
    // worker.
    const Bytes payload = OnMain(Transfer::OfThisDevice).Pack();
    // No reply becomes an empty string, which Checked refuses, so the job fails and no move
    // begins.
    const std::string reply = ConnectMigrationStart(payload).value_or("");
    const std::string code = Checked(std::string(StringUtil::Trim(reply)));
    // The result is dropped on purpose of the flow: without a copy on the account server the code
    // still works when typed.
    TovanAccountConnect::SendTovanAccountMigData(code);
    return code;
}

/// Name and date of a village, for a text with places for both.
std::string Describe(const SaveRecord::Summary& village) {
    // The tab parts the two values: LT puts the name at <0> and the date at <1>.
    return TovanText::Plain(village.name) + "\b\t" + SlotView::DateOf(village);
}

/// In a box of the machine: the game's own window has room for two lines.
bool Agrees(const std::string& question) {
    Dialog box(Dialog::DIALOG_YESNO, "メッセージ");
    box.SetText(question);
    return box.Show() == Dialog::BUTTON_YES;
}

/// 2026/01/31 09:05:00, by the device's zone.
std::string FormatTime(int64_t seconds) {
    JCalendar time = JCalendar::GetInstance();
    time.SetTimeInMillis(seconds * 1000);
    // Pads to two digits, so hour 9 gives "09". Calendar months count from 0, hence the 1 for
    // MONTH: January's 0 becomes "01".
    const auto two = [&](int field, int first = 0) {
        return StringUtil::FormatString(time.Get(field) + first, 2, '0');
    };
    return std::to_string(time.Get(JCalendar::YEAR)) + "/" + two(JCalendar::MONTH, 1) + "/" +
           two(JCalendar::DAY_OF_MONTH) + " " + two(JCalendar::HOUR_OF_DAY) + ":" +
           two(JCalendar::MINUTE) + ":" + two(JCalendar::SECOND);
}

}  // namespace

// ---- The worker

/// What a worker does, and what it finds.
struct MigrationForm::Job {
    Job(int thMode, std::string dataCode) : mode(thMode), code(std::move(dataCode)) {}

    // Runs on the worker and writes only to this job's fields. An exception is not caught here; it
    // reaches Update as the result's error.
    void Work() {
        switch (mode) {
            case THMODE_MIG_START: code = Send(); break;
            case THMODE_MIG_READ:
                transfer = Transfer::Unpack(ConnectMigrationRead(Checked(code)).value_or(Bytes()));
                break;
            case THMODE_MIG_COMPLETE: ConnectMigrationComplete(code); break;
            case THMODE_MIG_CANCEL: status = ConnectMigrationCancel(code); break;
            case THMODE_MIG_STATE: status = ConnectMigrationState(code); break;
            case THMODE_MIG_ACCOUNTT: LookForAccountCode(); break;
            default: break;
        }
    }

    /// Codes are given out again: the account's is still the player's only if both servers agree on
    /// when it was made.
    void LookForAccountCode() {
        // Both bounds are exclusive. For a code made at 1000, a copied time of 941 to 1059 agrees,
        // while 940 and 1060 do not. A made time below 1 counts as no code.
        constexpr int64_t AGREEMENT = 60;  // seconds
        const auto copy = TovanAccountConnect::GetTovanAccountMigData();
        if (!copy) return;
        const int32_t user = JInteger::ParseInt(copy->userId);
        const int64_t copied = JLong::ParseLong(copy->time);
        const int64_t made = ConnectMigrationCheck(copy->code, user);
        if (made >= 1 && copied > made - AGREEMENT && copied < made + AGREEMENT)
            accountCode = AccountCode{copy->code, made};
    }

    const int mode;
    std::string code;
    Transfer transfer;
    // Stays at "no move" unless a cancel or state request sets it, and Succeed reads it for those
    // two modes only.
    int status = Migration::STATE_NONE;
    std::optional<AccountCode> accountCode;
};

// Takes both soft keys away until Update gives them back. A non-null job_ is also what makes Draw
// show the loading text.
void MigrationForm::ThreadStart(int thMode, const std::string& code) {
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    job_ = std::make_shared<Job>(thMode, code);
    // The lambda holds its own share of the job, so a request that ends after the form is gone
    // still writes into living memory.
    worker_.Start([job = job_] { job->Work(); });
}

// ---- The form

Ref<MigrationForm> MigrationForm::CreateMigrationThread(int thMode, const std::string& code) {
    // Nothing is requested yet; the order waits in the form's fields until Init starts it.
    const Ref<MigrationForm> form = CreateMigration();
    form->thExeOrderMode_ = thMode;
    form->thExeOrderArg_ = code;
    return form;
}

bool MigrationForm::Init() {
    MyFormBase::Init();
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
    if (thExeOrderMode_) {
        ThreadStart(*thExeOrderMode_, thExeOrderArg_);
    } else if (TovanBase::GetInstance()->IsLogin() && LoginForm::IsLogined() && !accountCode_) {
        // Asked only of a logged-in player, and not again once a code is known. The menu stays
        // hidden until the answer is in.
        ThreadStart(THMODE_MIG_ACCOUNTT);
    }
    return true;
}

bool MigrationForm::Update() {
    MyFormBase::Update();
    frame_ = Next(frame_);
    // The exchange empties the shared box, so one typed code starts one request and not one in
    // each frame.
    if (const auto code = std::exchange(*typed_, std::nullopt)) ThreadStart(THMODE_MIG_READ, *code);

    if (!worker_.IsBusy()) {
        if (Active()) UpdateMenu();
    } else if (const auto result = worker_.Collect()) {
        // Moving it out leaves job_ null, which ends the loading text, while done keeps the answer
        // alive for the calls below.
        const std::shared_ptr<Job> done = std::move(job_);
        // An order closes whether it succeeded or not; the menu form gets its back key again.
        thExeOrderMode_ ? void(Pop()) : SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
        if (!result->error) Succeed(*done);
        else Fail(*done, result->As<IllegalFileException>() ? "" : result->reason);
    }
    return true;
}

// DrawRow registers each row as the key plus its number. The mask leaves the kind of value for the
// comparison.
TouchValue MigrationForm::GetTouchValue(int32_t type, int32_t index) {
    if ((type & GameView::VALUE_TYPE) == KEY_VALUE_MIGRATION_SELECT) return migrationSelect_;
    return MyFormBase::GetTouchValue(type & GameView::VALUE_TYPE, index);
}

void MigrationForm::SetTouchValue(int32_t type, int32_t value) {
    if ((type & GameView::VALUE_TYPE) != KEY_VALUE_MIGRATION_SELECT)
        return MyFormBase::SetTouchValue(type & GameView::VALUE_TYPE, value);
    migrationSelect_ = value;
}

// ---- Outcomes

void MigrationForm::Succeed(const Job& job) {
    Migration& migration = *Migration::GetInstance();
    switch (job.mode) {
        case THMODE_MIG_START:
            // The server already holds the game at this point, so the code and the lock are saved
            // before the form closes.
            migration.Begin(job.code);
            TovanService::GetInstance()->Save();
            Pop();
            break;
        case THMODE_MIG_READ: Receive(job); break;
        case THMODE_MIG_COMPLETE: Reboot(); break;
        case THMODE_MIG_CANCEL:
        case THMODE_MIG_STATE:
            // ChangeState is false for an unchanged state, so the guard's repeated questions do
            // not cause a save each time.
            if (migration.ChangeState(job.status)) TovanService::GetInstance()->Save();
            break;
        case THMODE_MIG_ACCOUNTT: accountCode_ = job.accountCode; break;
        default: break;
    }
}

void MigrationForm::Fail(const Job& job, const std::string& reason) {
    if (job.mode == THMODE_MIG_STATE) return;              // the guard asks again
    if (job.mode == THMODE_MIG_COMPLETE) return Reboot();  // the game is here all the same
    // A start that failed leaves no force flag behind; a later cancel asks its question again.
    if (job.mode == THMODE_MIG_START) Migration::GetInstance()->ClearForce();
    Push(reason.empty() ? LT(FAILED) : reason);
}

/// Whoever has a village to lose is asked first. Until then the server and the sender have the new one.
void MigrationForm::Receive(const Job& job) {
    const SaveRecord own(0, false);
    const bool playing = apdat_->save_ && !apdat_->visiting_;
    // With an empty first slot and no village in play nothing can be lost, so no question is
    // asked.
    if (own.IsEmpty() && !playing) return Install(job);
    std::string question = LT("「<0>」<1>が<br>届きました。", Describe(job.transfer.village));
    if (!own.IsEmpty())
        question +=
            "<br>" + LT("スロット1の「<0>」<br><1>は消えます。", Describe(own.GetSummary()));
    if (playing) question += "<br>" + LT("セーブ後の進行も失われます。");
    if (Agrees(question + "<br>" + LT("記録と設定も入れ替わります。<br>置き換えますか？")))
        Install(job);
}

/// The rest is another form's: this one goes with the village, if it lay over one.
void MigrationForm::Install(const Job& job) {
    // Kept for comparison: after a failure it tells whether the village's form was exchanged
    // during the attempt.
    const Ref<GameForm> village = apdat_->frmGame_;
    if (PassOver([&] { job.transfer.Install(); })) {
        // Reached only when Install has returned without throwing, so completion is never reported
        // for unwritten records.
        formMan_->Push(CreateMigrationThread(THMODE_MIG_COMPLETE, job.code));
    } else {
        if (apdat_->frmGame_ != village) ShowNewVillage(*this, /*isAnother=*/false);
        Push(LT(FAILED));
    }
}

void MigrationForm::Reboot() {
    TovanService* service = TovanService::GetInstance();
    Migration::GetInstance()->ClearForce();
    // A failed save must not stop the restart, since the arrived records are already in storage.
    PassOver([&] { service->Save(); });
    Dialog done(Dialog::DIALOG_INFO, "完了");
    done.SetText("データの移行が完了しました。\nアプリを再起動します");
    done.Show();

    service->Reboot();
    apdat_->PlayBgm(-1);
    migrationReboot_ = true;
    LoginForm::ResetUsrObjId();
    formMan_->ChangeCurrentForm(apdat_->frmBoot_);
}

// ---- The menu

void MigrationForm::UpdateMenu() {
    // Up and down share one step because there are two rows: 0 goes to 1, and 1 goes to 0. A third
    // row would need a direction.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP | Canvas::KEY_DOWN))
        migrationSelect_ = (migrationSelect_ + 1) % ROWS;
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
    } else if (migrationSelect_ == ROW_SEND) {
        OfferToSend();
    } else if (!MayLeaveVillage()) {
        // Only receiving is held back, because it replaces the village in play; sending leaves it
        // where it is.
        Push("里の出来事が終わるまで<br>お待ちください");
    } else {
        // The login is tested again, as it may have ended since the code was found.
        accountCode_&& LoginForm::IsLogined() ? OfferAccountCode() : AskForCode();
    }
}

/// Only one of the four games goes along, and afterwards this device is locked.
void MigrationForm::OfferToSend() {
    const SaveRecord sent(0, false);
    if (sent.IsEmpty()) return void(Push("セーブデータがありません"));
    std::string question = LT("「<0>」<1>を<br>送ります。", Describe(sent.GetSummary()));
    const auto stays = [&](const SaveRecord& record) {
        return record.GetNumber() != sent.GetNumber() && !record.IsEmpty();
    };
    // Warns when a village is in play or another slot holds a game, since neither travels with the
    // first slot's record.
    if (apdat_->save_ || std::ranges::any_of(SaveRecord::All(), stays))
        question += "<br>" + LT("その後の進行とスロット2は<br>ここに残り、移行後は遊べません。");
    if (Agrees(question + "<br>" + LT("ゲームデータの移行を始めます")))
        ThreadStart(THMODE_MIG_START);
}

void MigrationForm::OfferAccountCode() {
    // The box names its answers by their places, not by what stands on them.
    constexpr int TYPE_A_CODE = Dialog::BUTTON_YES, RESTORE = Dialog::BUTTON_CANCEL;
    Dialog box(Dialog::DIALOG_YESNOCANCEL, "データ受信");
    // The third place says "yes" and answers BUTTON_CANCEL; the first opens the code entry. "No"
    // in the middle matches neither test below, so the menu simply stays.
    box.SetButtons({TovanText::LT("ｺｰﾄﾞ入力"), TovanText::LT("いいえ"), TovanText::LT("はい")});
    box.SetText(
        LT("最終更新[<0>]<br>トヴァンアカウントに紐づいたデータが見つかりました。<br>"
           "このデータで復元しますか?",
           FormatTime(accountCode_->time)));
    const int answer = box.Show();
    // The account's code takes the same way as a typed one, including the question before anything
    // is replaced.
    if (answer == RESTORE) ThreadStart(THMODE_MIG_READ, accountCode_->code);
    if (answer == TYPE_A_CODE) AskForCode();
}

void MigrationForm::AskForCode() {
    using panel::MainPanel;
    // The panel's callback captures the shared box and not the form, so it can answer after the
    // form has closed. Update picks the code up from there.
    MakeRef<MainPanel>(TovanText::LT("ﾃﾞｰﾀｺｰﾄﾞを入力して下さい"), "", LONGEST_CODE,
                       MainPanel::ALPHA, TovanText::LT("ﾃﾞｰﾀｺｰﾄﾞ"))
        ->Show(canvas_, [typed = typed_](const MainPanel::Result& code) { *typed = code; });
}

}  // namespace vadrin::online
