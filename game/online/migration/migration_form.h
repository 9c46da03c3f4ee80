// The screen that sends the village or receives one. As an order it has no menu: it makes one request,
// takes the answer and closes. Requests run on a worker; all that is stored, the main thread stores.
//
// At every moment one device has the whole game: the sender keeps its records whatever happens, and
// the server hears that the move is complete only when the receiver has written its own.
#pragma once
#include <memory>
#include <optional>
#include <span>

#include "game/menus/my_form_base.h"
#include "game/state/app/worker.h"

namespace vadrin::online {

class MigrationForm final : public MyFormBase {
public:
    static constexpr int FORMID_MIGRATION = 915, STATE_MIGRATION = 0;
    // What a worker does: nothing; send; fetch; cancel, ask the state of a code; look for the account's
    // code; tell that the game has been written
    static constexpr int THMODE_START = 1, THMODE_MIG_START = 2, THMODE_MIG_READ = 3,
                         THMODE_MIG_CANCEL = 4, THMODE_MIG_STATE = 5, THMODE_MIG_ACCOUNTT = 6,
                         THMODE_MIG_COMPLETE = 7;
    static constexpr int KEY_VALUE_MIGRATION_SELECT = 125 << 16;

    static Ref<MigrationForm> CreateMigration() { return MakeRef<MigrationForm>(); }
    static Ref<MigrationForm> CreateMigrationThread(int thMode, const std::string& code);
    MigrationForm() : MyFormBase(FORMID_MIGRATION) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    TouchValue GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;
    std::string ToString() const override {
        return "MigrationForm:" + std::to_string(STATE_MIGRATION);
    }

    static bool GetMigrationReboot() { return migrationReboot_; }  // a game has arrived in this run

    // ---- Shapes (migration_picture.cpp)

    static void FillArcRect(Graphics& g, int x, int y, int w, int h, int r);
    /// Outlines from the outside in; the last colour fills the rest.
    static void FillBox(Graphics& g, int x, int y, int w, int h, std::span<const int32_t> colors);
    static std::array<int, 2> GetAnchorPos(int objectW, int objectH);  // in the middle of the view
    static std::array<int, 2> GetAnchorPos(int objectW, int objectH, int offsetX, int offsetY,
                                           int areaW, int areaH, int anchor);

private:
    static constexpr int ROW_SEND = 0, ROW_RECEIVE = 1, ROWS = 2;

    struct AccountCode {
        std::string code;
        int64_t time;  // seconds since 1970
    };
    struct Job;

    void ThreadStart(int thMode, const std::string& code = {});
    void Succeed(const Job& job);
    void Fail(const Job& job, const std::string& reason);
    void Receive(const Job& job);
    void Install(const Job& job);
    void Reboot();

    void UpdateMenu();
    void OfferToSend();
    void OfferAccountCode();
    void AskForCode();

    void DrawLoading(Graphics& g) const;
    void DrawMenu(Graphics& g) const;
    void DrawRow(Graphics& g, int row) const;

    static inline bool migrationReboot_ = false;

    std::optional<int> thExeOrderMode_;
    std::string thExeOrderArg_;
    Worker worker_;
    std::shared_ptr<Job> job_;  // the worker's while it is busy; a late one keeps its own
    std::optional<AccountCode> accountCode_;
    /// From the entry panel, which may outlive the form.
    const std::shared_ptr<std::optional<std::string>> typed_ =
        std::make_shared<std::optional<std::string>>();
    int migrationSelect_ = ROW_SEND, frame_ = 0;
};

}  // namespace vadrin::online
