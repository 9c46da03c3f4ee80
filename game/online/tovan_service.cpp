#include "game/online/tovan_service.h"

#include "framework/core/java/j_thread.h"
#include "framework/core/stream_util.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/pass_over.h"
#include "game/menus/story/save_window.h"
#include "game/menus/sub_form.h"
#include "game/online/friends/friend_form.h"
#include "game/online/lineup/lineup_form.h"
#include "game/online/migration/migration.h"
#include "game/online/tovan_text.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"

namespace vadrin::online {

namespace {

Bytes ReadBlock(InputStream& is) { return StreamUtil::Read(is, true).value_or(Bytes()); }

}  // namespace

TovanService::TovanService() : friend_(*MyFriend::GetInstance()) { Register(); }

TovanService* TovanService::GetInstance() {
    static TovanService* const instance = new TovanService;  // workers use it to the very end
    return instance;
}

void TovanService::Save() {
    OnMain([this] {
        if (storeRecord_) storeRecord_();
        Game().SaveSystem();
    });
}

void TovanService::SaveAll() {
    OnMain([this] {
        AppData& game = Game();
        if (game.frmGame_ && !game.frmGame_->CanSave()) {
            game.frmGame_->SaveSoon();  // no save would hold the rest of a talk or a battle
        } else if (game.save_ && !game.visiting_) {
            game.SaveGame(true);
            if (!SaveWindow::ReplacesAnotherGame()) game.SaveGame(false);
        }
        Save();
    });
}

// ---- The start work

void TovanService::ShowAndWait(const Ref<FormBase>& form) {
    constexpr int64_t LOOK_AGAIN = 10;  // ms
    OnMain([&] { FormManager::GetInstance()->Push(form); });
    while (OnMain([&] { return form->CheckUsable(); })) JThread::Sleep(LOOK_AGAIN);
}

void TovanService::OnInit() {
    friend_.Init();
    Migration::GetInstance()->Init();
}

void TovanService::OnStart() {
    if (GetAppliVersion() < GetLatestVersion()) return SendToStore();
    MeetFriends();
    RecommendAnApp();
}

/// A player whom the server knows is asked for a nickname; with one, the friends' minutes are fetched.
void TovanService::MeetFriends() {
    if (CheckUserId() && !friend_.CheckRegistFriend()) {
        ShowAndWait(OnMain([] { return FriendForm::Make(FriendForm::TYPE_INPUT_NAME); }));
        friend_.UpdateRandomFriend();
    }
    const std::string name = friend_.GetFriendName();
    if (name.empty()) return;
    PassOver([&] {
        FriendData::CgiRegistFriend(
            name, OnMain([this] { return friend_.friSave_.ints[FriendData::FRISAVEI_MINUTE_MY]; }));
        friend_.RefreshFriendList();
    });
    if (OnMain([this] { return std::ssize(friend_.friendList_) < friend_.FRIEND_MAX; })) {
        friend_.UpdateRandomFriend();
    }
}

void TovanService::RecommendAnApp() {
    constexpr int64_t BREATH = 500;  // ms before whatever comes next
    if (GetStartCount() > 1) lineup_.Start(1);
    if (!lineup_.CheckShowableLineup()) return;
    ShowAndWait(OnMain([this] { return MakeRef<LineupForm>(lineup_); }));
    JThread::Sleep(BREATH);
}

/// A version that the servers have left behind goes no further.
void TovanService::SendToStore() {
    ShowAndWait(
        OnMain([] { return SubForm::MakeDialog(TovanText::LT("ｱﾌﾟﾘのﾊﾞｰｼﾞｮﾝｱｯﾌﾟを行います")); }));
    const std::string package = IApplication::GetPackageName();
    Canvas::OpenBrowser("market://details?id=" + package +
                        "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" +
                        package + "_lite%26utm_campaign%3Dbanner");
    OnMain([] {
        FormManager::ProcessEvent(AppEventType::Exit);  // while the village can still save
        FormManager::GetInstance()->RemoveAllForms();
    });
}

// ---- The records. Each has a reserved block, which is written empty.

void TovanService::OnLoad(InputStream& is) {
    // All are read before one is taken: the record may end early.
    Bytes migration = Check(FLAG_MIGRATION_SYSTEM_SAVE_DATA) ? ReadBlock(is) : Bytes();
    ReadBlock(is);
    Bytes friends = ReadBlock(is), lineup = ReadBlock(is);
    if (!migration.empty()) Migration().Load(migration);  // on trial
    lineup_.Load(lineup);
    friend_.Load(friends);
    if (!migration.empty()) Migration::GetInstance()->Load(migration);
}

void TovanService::OnWrite(OutputStream& os) {
    const Bytes migration = Migration::GetInstance()->Write();
    for (const Bytes& block : {migration, Bytes(), friend_.Write(), lineup_.Write()}) {
        StreamUtil::Write(os, block, true);
    }
}

void TovanService::OnNewGame(bool take) { friend_.NewGame(take); }

void TovanService::OnLoadGame(InputStream& is) {
    ReadBlock(is);
    friend_.LoadGame(ReadBlock(is));
}

void TovanService::OnWriteGame(OutputStream& os) {
    for (const Bytes& block : {Bytes(), friend_.WriteGame()}) StreamUtil::Write(os, block, true);
}

}  // namespace vadrin::online
