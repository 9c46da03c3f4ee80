/*
 * Lists the saved games that can be sent to the support server and carries the sending out, or the
 * fetching of one. Init builds the rows, UpdateList picks one, and a yes leads by OnAnswer to
 * BeginTransfer, which prepares the data on the main thread, and to StartWorker, which moves it on
 * another. Update then collects the outcome and ends in OnSent, OnReceived, a refusal or a
 * question whether to retry. state_ decides how input, answers and drawing are understood.
 */
#include "game/startup/support/sp_form.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/pass_over.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"
#include "game/startup/slot_view.h"
#include "game/startup/support/save_parcel.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

constexpr size_t CHUNK = 51'200;  // bytes of one request
constexpr int WIDTH = 220, SIDE_SPACE = 6, TOP_SPACE = 6, BOTTOM_SPACE = 21;
constexpr const char* TITLE = "セーブデータの送信";

constexpr int32_t DARK = AppData::COLOR_FONT_BLACK, GRAY = AppData::COLOR_FONT_GRAY;
constexpr int32_t HIGHLIGHT = Graphics::Argb(0xFFC8C8FF), RULE = Graphics::Argb(0xFFCEBB99);
constexpr int32_t PAPER = Graphics::Argb(0xFFFFFDF0), BACKDROP = Graphics::Argb(0xFF293B61);

void Tell(const std::string& title, const std::string& text) {
    Dialog box(Dialog::DIALOG_INFO, title);
    box.SetText(text);
    box.Show();
}

}  // namespace

SpForm::SpForm(const std::exception* error) : MyFormBase(AppData::FORMID_RANK) {
    if (error) text_ = support::Describe(*error);
}

bool SpForm::Init() {
    MyFormBase::Init();
    // After an early failure the system save may not have been set up, and OnSent reaches into it
    // without a check.
    if (!apdat_->sysSave_) apdat_->InitSystemSaveData();
    ChangeState(STATE_MAIN);
    date_ = support::DateStamp();

    const bool weeklySaves = Config::APPLI_TYPE >= Config::APPLITYPE_ANDROID;
    for (int slot = 0; slot < SaveRecord::SLOTS; ++slot) {
        // The weekly game comes before the slot's own: with AUTOMATIC at 10 the second slot gives
        // the ids 11 and 1.
        if (weeklySaves) {
            AddCommand(SaveParcel::AUTOMATIC + slot, LT("中断ﾃﾞｰﾀ<0>", slot + 1),
                       LT("中断データ<0> を送信します", slot + 1));
        }
        AddCommand(slot, LT("ｾｰﾌﾞﾃﾞｰﾀ<0>", slot + 1), LT("セーブデータ<0> を送信します", slot + 1));
    }
    AddCommand(SaveParcel::ALL_RECORDS, "全てのﾃﾞｰﾀを送信", "全てのデータを送信します");
    if (Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO)
        AddCommand(SaveParcel::SCRATCH_PADS, "まるごと送信", "まるごと送信します");
    if (text_) {
        // The size before the row is added is the index it will get. Without a server every other
        // row is unusable, so the cursor starts on this one.
        if (!support::HasServer()) select_ = static_cast<int>(commands_.size());  // all he can do
        AddCommand(SHOW_ERROR, "エラー内容を表示する", "");
    }
    if (Config::DEBUG && !Config::PTW)
        AddCommand(RECEIVE, "セーブデータを受信する", "セーブデータを受信します");
    return true;
}

void SpForm::AddCommand(int id, const std::string& label, const std::string& question) {
    Command row{id, label, question};
    // The summary is read once, here, and kept for drawing. A slot without one counts as empty: it
    // shows no size and can't be sent.
    if (row.IsSlot() && !SaveParcel::RecordOf(id).IsEmpty())
        row.game = SaveParcel::RecordOf(id).GetSummary();
    const bool empty = row.IsSlot() && !row.game;
    if (!empty && id != SHOW_ERROR && id != RECEIVE) row.size = SaveParcel::SizeOf(id);
    row.usable = id == SHOW_ERROR || (!empty && support::HasServer());
    commands_.push_back(std::move(row));
}

// Coming back to the list drops the transfer, and with it the chance to retry. This must not
// happen while the worker is busy, as it uses these objects. Both have to be gone before the next
// transfer, because StartWorker runs whichever is set.
void SpForm::ChangeState(int state) {
    state_ = state;
    SetSoftLabel(AppData::SOFT_NONE,
                 state == STATE_MAIN ? AppData::SOFT_MODORU : AppData::SOFT_NONE);
    if (state != STATE_MAIN) return;
    upload_.reset();
    download_.reset();
}

bool SpForm::Update() {
    MyFormBase::Update();
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) {
        OnAnswer(question->result_ == 0);
    } else if (state_ == STATE_MAIN) {
        UpdateList();
    } else if (const auto result = worker_.Collect()) {
        if (!result->error) state_ == STATE_SEND ? OnSent() : OnReceived();
        else if (result->As<support::BadReplyException>()) Refuse("受信したデータは使えません。");
        else ShowDialog("エラーが発生しました\nリトライしますか？");
    }
    return true;
}

void SpForm::UpdateList() {
    const int count = static_cast<int>(commands_.size());
    if (HasPictures()) apdat_->resCom_->seb[AppData::RESCOM_SEB_FINGER_R]->Frame();
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        select_ = (select_ + count - 1) % count;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        select_ = (select_ + 1) % count;
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        const Command& row = commands_[select_];
        if (row.id == SHOW_ERROR) {
            Tell("ｴﾗｰ", *text_);
        } else if (row.usable) {
            ShowDialog(row.question);
        }
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) {
        Pop();
    }
}

/// Ends in OnAnswer: after the game's own window, or at once after the host's box.
void SpForm::ShowDialog(const std::string& question) {
    if (HasPictures()) {
        Push(question, SubForm::BUTTONSTR_HAI_IIE);
        return;
    }
    Dialog box(Dialog::DIALOG_YESNO, "メッセージ");
    box.SetText(question);
    OnAnswer(box.Show() == Dialog::BUTTON_YES);
}

// Serves two questions, told apart by state_: in the list a yes first prepares a new transfer,
// after an error it just starts the worker again on the one at hand. A no gives up either.
void SpForm::OnAnswer(bool yes) {
    if (!yes) return ChangeState(STATE_MAIN);
    if (state_ == STATE_MAIN) BeginTransfer();
    StartWorker();
}

TouchValue SpForm::GetTouchValue(int32_t type, int32_t index) {
    type &= GameView::VALUE_TYPE;
    if (type == GameView::VALUE_SELECT) return select_;
    return MyFormBase::GetTouchValue(type, index);
}

void SpForm::SetTouchValue(int32_t type, int32_t value) {
    type &= GameView::VALUE_TYPE;
    if (type != GameView::VALUE_SELECT) return MyFormBase::SetTouchValue(type, value);
    // BeginTransfer reads select_ after the answer, so a touch must not move it while the question
    // is open. The clamp keeps it a valid index of commands_.
    if (!dialog_) select_ = std::clamp(value, 0, static_cast<int>(commands_.size()) - 1);
}

// ---- The transfer

void SpForm::BeginTransfer() {
    progress_.Value = 0;
    const int id = commands_[select_].id;
    if (id == RECEIVE) {
        download_.emplace("save.bin", CHUNK);
        return ChangeState(STATE_RECV);
    }
    // Packing reads the saves and belongs to the main thread, so it is finished before the worker
    // starts. A retry sends what was packed here.
    const SaveParcel parcel = SaveParcel::Pack(id);
    upload_.emplace(support::URL_SP() + "&ver=" + std::to_string(AppData::APPLI_VERSION),
                    "&date=(" + date_ + ")",
                    support::CutIntoTasks(parcel.info, parcel.payload, CHUNK));
    ChangeState(STATE_SEND);
}

// Holding self keeps the form alive until the job ends, even if the screen is left before. The
// form must be owned by a shared pointer, or shared_from_this throws.
void SpForm::StartWorker() {
    constexpr int PAUSE = 100;  // ms: time to see that something has begun
    worker_.Start([self = shared_from_this()] {
        JThread::Sleep(PAUSE);
        // BeginTransfer has filled one of the two and the other is empty, so a single transfer
        // runs. OnReceived reads recv_ after the worker has been collected.
        if (self->upload_) self->upload_->Run(self->progress_);
        if (self->download_) self->recv_ = self->download_->Run(self->progress_);
    });
}

void SpForm::OnSent() {
    // Without a log nothing is written: the system save may be a stand-in for one that the disk withholds.
    std::optional<std::string>& log = apdat_->sysSave_->strs[AppData::SYSSAVES_ERROR];
    if (!std::exchange(log, "").value_or("").empty()) apdat_->TrySaveSystem();
    Tell("完了",
         "送信を完了しました。\nご協力ありがとうございます。\n今後もトヴァン広場を宜しくお願い致し"
         "ます。");
    Pop();
}

void SpForm::OnReceived() {
    if (recv_.empty()) return Refuse("ファイルが見つかりません。");
    // Store checks the whole parcel before it writes, so after a refusal the saves are as they
    // were.
    if (!PassOver([this] { SaveParcel::Store(recv_); }))
        return Refuse("受信したデータは使えません。");
    Tell("完了", "受信完了しました。");
    Pop();
}

void SpForm::Refuse(const std::string& reason) {
    Tell("失敗", reason);
    ChangeState(STATE_MAIN);
}

// ---- The picture

bool SpForm::HasPictures() const {
    // A set of pictures that is loaded only in part counts as none: it must reach past
    // RESCOM_SEB_SAVELOAD, which DrawSlot takes from it.
    const Ref<ResourceManager>& common = apdat_->resCom_;
    return common && common->seb.Length() > AppData::RESCOM_SEB_SAVELOAD;
}

void SpForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    if (formMan_->GetDownForm().Get() == this) g.FillRect(0, 0, width + 1, height + 1, BACKDROP);
    if (!Active()) return;

    const OriginScope middle(g, (width - 240) / 2, (height - 240) / 2);
    const Window box = DrawFrame(g);
    if (state_ != STATE_MAIN) return DrawProgress(g, box);
    int y = box[WNDRET_BOX_TOP] + 6;
    for (int i = 0; i < std::ssize(commands_); y += commands_[i++].Height()) DrawRow(g, box, i, y);
    g.DrawString(support::HasServer() ? "送る内容を選んでください" : "送信先がありません", 120,
                 GetBoxFooterY(box[WNDRET_BOX_BOTTOM]), Graphics::ANCHOR_CENTER,
                 AppData::COLOR_FONT_LIGHTBLUE);
}

/// Without pictures a plain sheet.
MyFormBase::Window SpForm::DrawFrame(Graphics& g) {
    int height = 48;
    for (const Command& row : commands_) height += row.Height();
    if (HasPictures())
        return DrawWindow(g, WIDTH, height, TITLE, SIDE_SPACE, TOP_SPACE, BOTTOM_SPACE,
                          WNDFLAG_BOX);

    // The rows are placed by the four box values, so the sheet has to fill them as DrawWindow
    // does. At a width of 220 it spans 10 to 230, and the box inside it 16 to 224.
    const int left = 120 - WIDTH / 2, top = 120 - height / 2;
    g.FillRect(left, top, WIDTH, height, PAPER);
    g.DrawString(TITLE, 120, top + 4, Graphics::ANCHOR_CENTER, DARK);
    Window box{};
    box[WNDRET_BOX_LEFT] = left + SIDE_SPACE;
    box[WNDRET_BOX_RIGHT] = left + WIDTH - SIDE_SPACE;
    box[WNDRET_BOX_TOP] = top + TITLE_HEIGHT - 1 + TOP_SPACE;
    box[WNDRET_BOX_BOTTOM] = top + height - BOTTOM_SPACE;
    return box;
}

void SpForm::DrawRow(Graphics& g, const Window& box, int index, int y) {
    const Command& row = commands_[index];
    const int left = box[WNDRET_BOX_LEFT], right = box[WNDRET_BOX_RIGHT], width = right - left - 8;
    const int more = row.IsSlot() ? 16 : 0;  // a slot has a second line
    if (index == select_) g.FillRect(left + 4, y - 2, width, 16 + more, HIGHLIGHT);
    // The row's index travels in the bits outside VALUE_TYPE, which is why the touch handlers mask
    // the type before they compare it.
    GameView::AddTouch(g, GameView::ID_DLGSEL, left + 4, y - 2, width, 16,
                       GameView::VALUE_SELECT | index,
                       TouchOption::Create()->Margin(0, 0, 10, 10 + more));

    g.SetColor(row.usable ? DARK : GRAY);
    if (row.size) {
        // Rounded up: 1 byte shows as 1k and 1025 bytes as 2k.
        g.DrawString(std::to_string((*row.size + 1023) / 1024) + "k", right - 10, y,
                     Graphics::ANCHOR_RIGHT);
    }
    if (row.IsSlot()) DrawSlot(g, box, row, y);
    else g.DrawString(row.label, left + 10, y);

    if (index == select_ && HasPictures())
        apdat_->resCom_->DrawSeb(g, left + 2, y + 7 + more / 2, AppData::RESCOM_SEB_FINGER_R);
    // Compares addresses, which works because row is a reference into commands_. The last row gets
    // no rule beneath it.
    if (&row != &commands_.back())
        g.DrawLine(left + 2, y + more + 15, right - 3, y + more + 15, 1, RULE);
}

void SpForm::DrawSlot(Graphics& g, const Window& box, const Command& row, int y) {
    const int left = box[WNDRET_BOX_LEFT], right = box[WNDRET_BOX_RIGHT];
    g.DrawString(row.label, left + 30, row.game ? y : y + 10);
    if (row.game) {
        constexpr int NAME_WIDTH = 76;  // between label and size; a longer name shrinks
        TextLayout::Draw(g, row.game->name, left + 130 - NAME_WIDTH / 2, y, NAME_WIDTH, 12,
                         row.usable ? DARK : GRAY, 0, Graphics::ANCHOR_CENTER);
        const TextFormat small = LF("10,,+2");
        g.DrawString(small, SlotView::DateOf(*row.game), left + 28, y + 16, Graphics::TEXT_ANCHOR);
        g.DrawString(small, YEN(row.game->money), right - 10, y + 16, Graphics::ANCHOR_RIGHT);
    }
    if (HasPictures()) {
        // The division picks the picture: 2 / 10 gives 0 for a slot's own game, 12 / 10 gives 1
        // for the weekly one.
        apdat_->resCom_->DrawSeb(g, left + 6, y + 8, AppData::RESCOM_SEB_SAVELOAD,
                                 row.id / SaveParcel::AUTOMATIC);
    }
}

void SpForm::DrawProgress(Graphics& g, const Window& box) {
    const std::string label = LT(state_ == STATE_SEND ? "データの送信中" : "データの受信中");
    const int top = box[WNDRET_BOX_TOP], y = top + (box[WNDRET_BOX_BOTTOM] - top - 28) / 2;
    // The dots run from 0 to 3 over 16 updates: a remainder of 5 gives 1 and 13 gives 3. At 0 the
    // sum is -1 / 4, which truncates to 0 and not to a negative length.
    const int half = g.StringWidth(label) / 2, dots = (update_ % 16 - 1) / 4;
    g.SetColor(DARK);
    g.DrawString(label + std::string(dots, '.'), 105 - half, y);
    g.DrawString(std::to_string(progress_.Value) + "%", 105 + half + 19, y);
    g.DrawString("電源キーを押さないでください。", 120, y + 16, Graphics::ANCHOR_CENTER);
}

}  // namespace vadrin::form
