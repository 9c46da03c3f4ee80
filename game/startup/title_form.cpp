/*
 * Runs the title screen, from its menu to the choice of a slot and the start, loading or deletion
 * of a saved game. Init sets up the pictures, the landscape and the window for names that Update
 * and Draw rely on, and Finish lets them go. Update first looks for a finished name window, then
 * passes input to the menu or the slots according to state_. slots_ holds the chosen slot and row
 * for keys, touch and drawing alike. A game that begins well ends in EnterVillage, one that throws
 * in Fail, which restores the title's own state.
 */
#include "game/startup/title_form.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/on_disk.h"
#include "framework/storage/record_store.h"
#include "game/menus/office/new_game_window.h"
#include "game/menus/office/rank_form.h"
#include "game/menus/story/save_window.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/startup/language/language_form.h"
#include "game/startup/title_landscape.h"
#include "game/state/app/build_info.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_pad.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

/// For the player; empty when it would tell him nothing.
std::string ReasonOf(const std::exception& error) {
    using F = MyFormBase;
    if (dynamic_cast<const NoSaveException*>(&error)) return F::LT("セーブデータがありません");
    if (dynamic_cast<const DiskException*>(&error)) return F::LT("ディスクが使えません");
    if (dynamic_cast<const IllegalFileException*>(&error)) {
        return F::LT("セーブデータが壊れています") + "<br>" +
               F::LT("別の版のゲームの物かもしれません");
    }
    return "";
}

}  // namespace

TitleForm::TitleForm() : MyFormBase(AppData::FORMID_TITLE) {}
TitleForm::~TitleForm() = default;

bool TitleForm::Init() {
    MyFormBase::Init();
    canvas_->SetBackground(Graphics::WHITE);
    apdat_->resTitle_ = MakeRef<ResourceManager>();
    apdat_->resTitle_->Load(RecordStore::OpenArchive(AppData::RSRES_TITLE));
    ChangeState(STATE_MENU);
    canvas_->RegistBackSoftLabel(AppData::softLabels_[AppData::SOFT_SYURYOU]);
    selMenu_ = MENU_START;
    const int lastSlot = apdat_->sysSave_->ints[AppData::SYSSAVEI_CURRENT_SAVE];
    // The number comes from the system save and is clamped, as one out of range would name no
    // slot.
    slots_ = {std::clamp(lastSlot, 0, SaveRecord::SLOTS - 1)};
    const SlotView other{(slots_.selectSave_ + 1) % SaveRecord::SLOTS};
    // If the slot last played holds nothing while the next one does, the cursor begins there.
    // PointAtLatest has to follow this choice, since it works on the slot chosen.
    const bool leftUnsaved = slots_.GetLatest().IsEmpty() && !other.GetLatest().IsEmpty();
    if (leftUnsaved) slots_ = other;  // as a new game that was left during its greeting
    slots_.PointAtLatest();
    poundPressCnt_ = 0;
    star_ = false;
    apdat_->ApplyVolume();
    apdat_->PlayBgm(AppData::RESSOUND_SND_TITLE);
    apdat_->EndSession();
    ResetPeople();
    newGameDialog_ = MakeRef<NewGameWindow>();
    landscape_ = MakeRef<TitleLandscape>();
    return true;
}

void TitleForm::ChangeState(int state) {
    state_ = state;
    if (state == STATE_SAVESLOT) return SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
    SetSoftLabel(Config::URL_SITE.empty() ? AppData::SOFT_NONE : AppData::SOFT_SITE,
                 AppData::SOFT_SYURYOU);
}

// Each character with a source row is loaded from it again before NewGame; one without a row gets
// NewGame alone.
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
    landscape_ = nullptr;
    newGameDialog_ = nullptr;
    // versionVisible_ is static and would otherwise stay set after the title is gone.
    GamePad::versionVisible_ = false;
    return true;
}

bool TitleForm::Update() {
    MyFormBase::Update();
    // The window object is kept and opened again, so its result is reset to -1 as it is read, or
    // the game would start anew on a later update. After a start nothing more runs here, as the
    // current form may have changed.
    if (std::exchange(newGameDialog_->result_, -1) == NewGameWindow::RESULT_START) {
        StartNewGame();
        return true;
    }
    const bool tapped = UpdatePoundKey();
    landscape_->Update();
    apdat_->resCom_->seb[AppData::RESCOM_SEB_FINGER_L]->Frame();
    if (state_ == STATE_SAVESLOT) {
        UpdateSlots();
    } else if (tapped && Config::DEBUG_CMD_DEV && !Config::PTW) {
        Restart();
    } else {
        UpdateMenu();
    }
    return true;
}

/// True: it was let go after a short while.
bool TitleForm::UpdatePoundKey() {
    // Counted in updates: a hold of 12 is a tap when let go, one of 30 does nothing, and past 40
    // the star lights up while the key is still down.
    constexpr int SHORT = 20, LONG = 40;
    const int before = poundPressCnt_;
    poundPressCnt_ = canvas_->CheckKeyState(Canvas::KEY_POUND) ? Next(poundPressCnt_) : 0;
    star_ = star_ || poundPressCnt_ > LONG;
    return poundPressCnt_ == 0 && before > 0 && before < SHORT;
}

/// For developers: forgets whatever was downloaded, and loads everything anew.
void TitleForm::Restart() {
    Ints& system = apdat_->sysSave_->ints;
    // The flag, the count and the stored resources go together: with the flag left set, the system
    // save would still report a download whose records are gone. The save is written before the
    // boot form takes over.
    system[AppData::SYSSAVEI_FLAG] &= ~AppData::SYSSAVE_FLAG_RES_DOWNLOADED;
    system[AppData::SYSSAVEI_DLCNT] = 0;
    RecordStore::OpenRecordStore(AppData::RS_RESOURCE).RemoveAllRecord();
    apdat_->TrySaveSystem();
    formMan_->ChangeCurrentForm(apdat_->frmBoot_);
}

void TitleForm::UpdateMenu() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) {
        // Swaps the two entries, 0 and 1, so left and right can share the line. With a third entry
        // it would mirror rather than step.
        selMenu_ = MENU_END - 1 - selMenu_;
    }
    if (const Ref<SubForm> leaving = std::exchange(dialog_, nullptr)) {
        if (leaving->result_ == 0) formMan_->RemoveAllForms();
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_SYURYOU)) {
        Push("ゲームを終了します", SubForm::BUTTONSTR_HAI_IIE, 1);
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_SITE)) {
        Canvas::OpenBrowser(Config::URL_SITE);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (selMenu_ == MENU_START) return ChangeState(STATE_SAVESLOT);
        Push(MakeRef<RankForm>());
    }
}

void TitleForm::UpdateSlots() {
    if (const Ref<SubForm> window = std::exchange(dialog_, nullptr)) {
        if (!slots_.GetRecord().IsEmpty()) return Choose(window->result_);
        // An empty record has no menu: a new game was asked about.
        return window->result_ == 0 ? NewGame() : void();
    }
    slots_.MoveCursor(*canvas_);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // With no game in the slot there is nothing to lose and no warning to show. Past this line
        // there is one to summarise.
        if (slots_.GetLatest().IsEmpty()) return NewGame();
        using Loss = SaveWindow::Loss;
        const SaveRecord::Summary latest = slots_.GetLatest().GetSummary();
        const std::string startAnew = SaveWindow::LossText(Loss::NewGame, latest);
        // This row is empty but the slot's other one isn't. A new game is begun for the slot, not
        // for the row, so the loss is pointed out first.
        if (slots_.GetRecord().IsEmpty()) {
            Push(startAnew, SubForm::BUTTONSTR_HAI_IIE, 1);
        } else if (slots_.IsOnAuto()) {
            ContinueGame();
        } else {
            // The texts stand in the order of SLOT_CONTINUE, SLOT_NEW_GAME and SLOT_DELETE. The
            // first is blank unless HasOtherWeekly reports a game that going on would cost.
            dialog_ = OpenSlotMenu(
                136, 152,
                {slots_.HasOtherWeekly() ? SaveWindow::LossText(Loss::Continuing, latest) : "",
                 startAnew, SaveWindow::LossText(Loss::Deleting, slots_.GetRecord().GetSummary())});
        }
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_MODORU)) {
        ChangeState(STATE_MENU);
    }
}

void TitleForm::Choose(int choice) {
    if (choice == SLOT_CONTINUE) ContinueGame();
    if (choice == SLOT_NEW_GAME) NewGame();
    if (choice == SLOT_DELETE) DeleteGame();
}

// ---- Into the village

void TitleForm::NewGame() { Push(newGameDialog_); }

void TitleForm::StartNewGame() {
    const NewGameWindow& names = *newGameDialog_;
    try {
        apdat_->NewGame(slots_.selectSave_, names.villageName_, names.familyName_, names.source_,
                        names.GetVillagerName());
        EnterVillage();
    } catch (const std::exception& error) { Fail("ゲーム開始に失敗しました", error); }
}

void TitleForm::ContinueGame() {
    if (slots_.GetRecord().IsEmpty()) {
        FormBase::Push(SubForm::MakeDialog("セーブデータがありません"));
        return;
    }
    // LoadGame runs within this update, so the labels are blanked and brought up to date by hand
    // before it begins.
    canvas_->SetSoftLabel("", "");
    canvas_->UpdateSoftLabel();
    try {
        apdat_->LoadGame(slots_.selectSave_, slots_.IsOnAuto());
        EnterVillage();
    } catch (const std::exception& error) { Fail("ロードに失敗しました", error); }
}

void TitleForm::DeleteGame() {
    try {
        slots_.GetRecord().Delete();
    } catch (const std::exception& error) { Fail("削除に失敗しました", error); }
}

// Runs inside the callers' try, after the data is complete: if NewGame or LoadGame throws, the
// title stays and Fail takes over.
void TitleForm::EnterVillage() {
    apdat_->frmGame_ = MakeRef<GameForm>();
    formMan_->ChangeCurrentForm(apdat_->frmGame_);
}

/// The walkers are rows of the tables, which may hold half of a saved game by now.
void TitleForm::Fail(const std::string& message, const std::exception& error) {
    Log::Always("title: " + TypeNameOf(error) + ": " + error.what());
    // The same two steps in the same order as in Init, which bring back the state the title
    // expects. After them the player can choose again.
    apdat_->EndSession();
    ResetPeople();
    const std::string reason = ReasonOf(error);
    FormBase::Push(SubForm::MakeDialog(reason.empty() ? message : LT(message) + "<br>" + reason));
}

bool TitleForm::OnTouchEvent(TouchEvent& event) { return LanguageForm::OnButtonTouch(event); }

TouchValue TitleForm::GetTouchValue(int32_t type, int32_t index) {
    switch (type & GameView::VALUE_TYPE) {
        case GameView::VALUE_SELMENU: return selMenu_;
        case GameView::VALUE_SELECT: return slots_.selectSaveType_;
        default: return MyFormBase::GetTouchValue(type, index);
    }
}

void TitleForm::SetTouchValue(int32_t type, int32_t value) {
    switch (type & GameView::VALUE_TYPE) {
        // The clamp keeps to the entries there are, which the swap in UpdateMenu relies on: it
        // would turn a 5 into -4.
        case GameView::VALUE_SELMENU: selMenu_ = std::clamp(value, 0, MENU_END - 1); break;
        case GameView::VALUE_SELECT:
            slots_.selectSaveType_ = std::clamp(value, SlotView::ROW_AUTO, SlotView::ROW_MANUAL);
            break;
        default: MyFormBase::SetTouchValue(type, value);
    }
}

// ---- The picture

void TitleForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    const int top = (height - 240) / 2;
    landscape_->Draw(g, width, height);
    if (state_ == STATE_MENU) DrawDebugLines(g);
    {
        // Shifts sideways only. A view of 400 by 320 moves the origin by 80, while top, here 40,
        // is handed to the logo and the slots. The menu takes the full height instead and stays at
        // the bottom.
        const OriginScope middle(g, (width - 240) / 2, 0);
        DrawLogo(g, top);
        if (star_) g.DrawString("☆", 2, 1, Graphics::TEXT_ANCHOR, Graphics::RED);
        // With a window on top the slots stay visible only if it is a menu. The top form may be no
        // SubForm at all, hence the check for null.
        const Ref<SubForm> window = formMan_->GetTopForm().As<SubForm>();
        if (state_ == STATE_MENU) {
            DrawMenu(g, height);
        } else if (Active() || (window && window->IsMenu())) {
            slots_.Draw(g, top, update_, Active());
        }
    }
    // Last: where the arrows of the slots reach as far, a finger means the globe.
    LanguageForm::DrawButton(
        g, [] { FormManager::GetInstance()->ChangeCurrentForm(Game().frmBoot_); },
        Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
}

void TitleForm::DrawLogo(Graphics& g, int top) {
    apdat_->resTitle_->DrawSeb(g, 0, top + 5, AppData::RESTITLE_SEB_LOGO);
    const std::string code = Language::GetLanguageCode();
    if (Jp() || code.empty() || code == "en-US" || code.starts_with('*')) return;

    // The logo says the name in Japanese and English; for all others it stands below.
    const std::string name = LT("ばどりん村");
    const FontScope small(g, 9);
    const int width = std::max(g.StringWidth(name), 80), y = top + 145;
    // A dark band behind the name, which is counted as at least 80 wide: at 80 the band runs from
    // 79 to 161, centred on 120 like the text.
    g.FillRect(119 - width / 2, y - 0.5f, width + 2, g.GetFont().GetHeight() + (TH() ? 3 : 1),
               Graphics::GetColorOfRGB(0, 0, 0, 96));
    g.DrawString(name, 120, y, Graphics::ANCHOR_CENTER, Graphics::WHITE);
}

void TitleForm::DrawMenu(Graphics& g, int height) {
    constexpr const char* TITLES[] = {"スタート", "ハイスコア"};
    constexpr int CENTERS[] = {60, 180};
    constexpr int ANCHOR = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    constexpr int32_t PALE = Graphics::Argb(0xFFFDF3DC);  // on the dark button
    for (int i = 0; i < MENU_END; ++i) {
        const int x = CENTERS[i];
        const bool selected = i == selMenu_;
        apdat_->resTitle_->DrawSeb(g, x, height - 13, AppData::RESTITLE_SEB_MENU, selected);
        g.DrawString(LF(",-1"), TITLES[i], x, height - 12 - TH(), ANCHOR,
                     selected ? apdat_->COLOR_SELECT_TEXT : PALE);
        // The touch areas reach 40 to either side of the centres, 20 to 100 and 140 to 220, so
        // they don't overlap.
        GameView::AddTouch(g, GameView::ID_TITLEMENU, x - 40, height - 26, 80, 26, i);
    }
}

// Called before Draw moves the origin, so the lines stand in the corner of the view itself. They
// are left out of captures and while the game is paused.
void TitleForm::DrawDebugLines(Graphics& g) {
    if (!Config::DEBUG || !Config::SHOW_DEBUG || Config::PTW) return;
    if (formMan_->IsPause() || formMan_->IsCapturing()) return;
    const std::string code = Language::GetLanguageCode();
    g.DrawString("DEBUG MODE[" + (code.empty() ? " null " : code) + "]", 2, 2,
                 Graphics::TEXT_ANCHOR, Graphics::RED);
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold(BuildInfos::BuildInfo::BUILD_TIMESTAMP, 2, 19, Graphics::BLACK);
}

}  // namespace vadrin::form
