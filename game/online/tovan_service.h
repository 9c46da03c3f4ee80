// The game's client of the online service: its start work, its share of the service's record, and
// the saves that the client asks for. The game itself never starts it; an application around it may.
#pragma once
#include "framework/online/lineup/lineup_manager.h"
#include "framework/online/tovan_base.h"
#include "game/names.h"

namespace vadrin::online {

class FriendData;

class TovanService final : public TovanBase {
public:
    // Flags of the client: the record, or its game part, holds that block.
    static constexpr int32_t FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA = 1,
                             FLAG_MIGRATION_SYSTEM_SAVE_DATA = 2,
                             FLAG_INSTALL_BONUS_GAME_SAVE_DATA = 1 << 21;

    /// From the first call on it is the framework's client, too.
    static TovanService* GetInstance();

    // Any thread: the main one does the work.
    void Save() override;
    void SaveAll() override;

    /// For an application that starts the service: called before the system save is written, to
    /// store Write() wherever it keeps that.
    std::function<void()> storeRecord_;

    /// On a worker: pushes the form and waits until it has been closed.
    static void ShowAndWait(const Ref<FormBase>& form);

private:
    TovanService();

    using TovanBase::OnStart;
    void OnInit() override;
    void OnStart() override;
    void OnLoad(InputStream& is) override;
    void OnWrite(OutputStream& os) override;
    void OnNewGame(bool take) override;
    void OnLoadGame(InputStream& is) override;
    void OnWriteGame(OutputStream& os) override;
    void SendToStore();
    void MeetFriends();
    void RecommendAnApp();

    // The records of the online features, as they were stored
    FriendData& friend_;
    LineupManager lineup_;
};

}  // namespace vadrin::online
