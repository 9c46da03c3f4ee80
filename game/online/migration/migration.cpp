/*
 * Keeps the record of moving this app's data to another device and holds up the other forms while
 * that is under way. Begin stores the code and starts the waiting, and ChangeState takes up a new
 * state. Each form passes through Update and Draw, which return true at once as long as nothing
 * has started. Otherwise Update looks for the cancel key and asks for the state from time to time,
 * both by pushing a MigrationForm through Order, and Draw lays a notice over the form.
 */
#include "game/online/migration/migration.h"

#include "framework/core/java/j_system.h"
#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"
#include "game/online/account/service_button.h"
#include "game/online/migration/migration_form.h"
#include "game/online/tovan_service.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"

namespace vadrin::online {

namespace {

constexpr int FIRST_VERSION = 100;
constexpr int64_t CHECK_INTERVAL = 10000;  // ms
constexpr ServiceButton BUTTON{.value = 20180622, .shape = Tovanlib::ButtonMigration};

// Has a slot for each index used below: version, state and the force flag among the ints, the code
// among the strings. Without its slot, Begin or Write would reach outside the array.
Property FreshRecord() {
    return {Array<Ref<Property>>(0),
            {FIRST_VERSION, Migration::STATE_NONE, 0},
            Array<int64_t>(0),
            {std::string()},
            Array<std::optional<Bytes>>(0)};
}

}  // namespace

Migration* Migration::GetInstance() {
    static Migration* const instance = new MyMigration;  // the hub may write it to the very end
    return instance;
}

Migration::Migration() : migSave_(FreshRecord()) {}
Migration::~Migration() = default;

// ---- The record

Bytes Migration::Write() {
    // Stamped before the bytes are made, so that the saved record names the version that wrote it.
    migSave_.ints[MIGSAVEI_MIGRATION_VER] = AppData::APPLI_VERSION;
    TovanBase::GetInstance()->On(TovanService::FLAG_MIGRATION_SYSTEM_SAVE_DATA);
    return migSave_.ToByteArray();
}

// Reads into a fresh record and moves it over at the end. If reading throws, migSave_ is left as
// it was.
void Migration::Load(const Bytes& data) {
    Property record = FreshRecord();
    record.Load(data);
    migSave_ = std::move(record);
}

bool Migration::IsMigrationStarted() {
    const int state = GetInstance()->GetState();
    return state == STATE_WAITING || state == STATE_TAKEN;
}

// Changes the record in memory; it reaches the saved data when Write is next called.
void Migration::Begin(const std::string& code) {
    migSave_.ints[MIGSAVEI_MIGRATION_STATE] = STATE_WAITING;
    migSave_.strs[MIGSAVES_MIGRATION_CODE] = code;
}

// Tells whether the state is a new one. From waiting to taken gives true and clears the force
// flag; taken once more gives false and touches nothing.
bool Migration::ChangeState(int state) {
    if (std::exchange(migSave_.ints[MIGSAVEI_MIGRATION_STATE], state) == state) return false;
    if (state != STATE_WAITING) ClearForce();
    return true;
}

// ---- The guard

bool Migration::Update(FormBase& form) {
    // Taking the dialog out of dialog_ makes its answer count once. This relies on Update not
    // being run while the dialog is still open.
    const Ref<SubForm> asked = std::exchange(dialog_, nullptr);
    // 0 is the first button, "yes".
    if (asked && asked->result_ == 0) Order(MigrationForm::THMODE_MIG_CANCEL);
    if (!IsMigrationStarted()) return true;

    form.SetSoftLabel(AppData::softLabels_[AppData::SOFT_NONE],
                      AppData::softLabels_[CANCEL_SOFT_KEY]);
    if (Game().IsPushSoftLabel(CANCEL_SOFT_KEY)) {
        // A forced migration is cancelled without asking; otherwise the dialog comes first.
        const bool forced = migSave_.ints[MIGSAVEI_FORCE_MIGRATION] == 1;
        forced ? Order(MigrationForm::THMODE_MIG_CANCEL) : AskToCancel();
        return true;
    }
    const int64_t now = JSystem::CurrentTimeMillis();
    // 0 stands for "not yet begun": the first pass starts the interval, so the first question to
    // the server comes more than 10 s later.
    if (migrationCheckTime_ == 0) migrationCheckTime_ = now;
    // Just the top form may ask. The time is set before the push, so the next check is counted
    // from this one.
    if (AppData::IsTopForm(&form) && now - migrationCheckTime_ > CHECK_INTERVAL) {
        migrationCheckTime_ = now;
        Order(MigrationForm::THMODE_MIG_STATE);
    }
    return false;
}

void Migration::Order(int thMode) const {
    FormManager::GetInstance()->Push(MigrationForm::CreateMigrationThread(thMode, GetCode()));
}

// The dialog is kept in dialog_, where a later Update finds the answer.
void Migration::AskToCancel() {
    dialog_ =
        SubForm::MakeDialog(Language::LT("データ移行を中止します"), SubForm::BUTTONSTR_HAI_IIE, 1);
    dialog_->dialogId_ = DLGID_MIG_CANCEL;
    Game().Push(dialog_);
}

// ---- What is seen

bool Migration::Draw(Graphics& g) const {
    if (!IsMigrationStarted()) return true;
    GameView* view = GameView::GetInstance();
    const int middle = view->GetGameWidth() / 2, top = (view->GetGameHeight() - 160) / 2;
    const ColorScope white(g, Graphics::WHITE);
    MigrationForm::FillArcRect(g, middle - 105, top + 120, 210, 80, 3);
    g.SetColor(0, 60, 120);
    // Two pixels further in on each side than the white shape before it (206 = 210 - 4, 76 = 80 -
    // 4), which leaves a white border.
    MigrationForm::FillArcRect(g, middle - 103, top + 122, 206, 76, 2);
    // After the test above the state is either waiting or taken, so the second text needs no test
    // of its own.
    const char* text =
        GetState() == STATE_WAITING
            ? "移行先の端末を起動して、\nﾃﾞｰﾀｺｰﾄﾞを入力してください。\n\nﾃﾞｰﾀｺｰﾄﾞ『<co=255,255,0><"
              "0></co>』"
            : "データの移行が完了しました。\nこちらのアプリは削除して下さい。\nﾃﾞｰﾀｺｰﾄﾞ『<0>』";
    TextLayout::Draw(g, Language::LT(text, GetCode()), middle - 100, top + 125, 200, 70,
                     Graphics::WHITE, 6, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    return false;
}

void Migration::DrawButton(Graphics& g, int x, int y, float) {
    BUTTON.Draw(g, x, y, Tovanlib::ButtonMigration);
}

// False means that the touch belonged to the button. Pressing and moving are swallowed too, but
// the form opens when the finger is lifted.
bool Migration::OnTouchEvent(const TouchEvent& e) {
    if (!BUTTON.Has(e)) return true;
    if (e.type == TouchEvent::TYPE_UP)
        FormManager::GetInstance()->Push(MigrationForm::CreateMigration());
    return false;
}

}  // namespace vadrin::online
