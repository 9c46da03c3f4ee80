// What this device knows of its village's move to another one, and the lock that follows from it. A
// screen that offers the move calls Update, Draw, DrawButton and OnTouchEvent from its own. Main thread.
#pragma once
#include <string>

#include "framework/core/java/ref.h"
#include "framework/storage/property.h"
#include "game/names.h"
#include "game/state/game_constants.h"

namespace vadrin::online {

class Migration {
public:
    // Slots of the record
    static constexpr int MIGSAVEI_MIGRATION_VER = 0, MIGSAVEI_MIGRATION_STATE = 1,
                         MIGSAVEI_FORCE_MIGRATION = 2,  // 1: cancelling asks no question
        MIGSAVES_MIGRATION_CODE = 0;
    // States, as the server numbers them. Every other number means that there is no move.
    static constexpr int STATE_NONE = -1, STATE_WAITING = 0, STATE_TAKEN = 1;
    static constexpr int DLGID_MIG_CANCEL = 900;

    static Migration* GetInstance();  // the game's
    Migration();
    virtual ~Migration();

    virtual void Init() {}
    virtual Bytes Write();
    virtual void Load(const Bytes& data);  // when it throws, nothing has changed

    static bool IsMigrationStarted();
    int GetState() const { return migSave_.ints[MIGSAVEI_MIGRATION_STATE]; }
    std::string GetCode() const { return migSave_.strs[MIGSAVES_MIGRATION_CODE].value_or(""); }
    void Begin(const std::string& code);
    bool ChangeState(int state);  // false: it is that already
    void ClearForce() { migSave_.ints[MIGSAVEI_FORCE_MIGRATION] = 0; }

    /// The guard, once a frame. False: the game is locked, and `form` must not go on. It takes the
    /// form's soft keys, and asks the server now and then.
    bool Update(FormBase& form);
    bool Draw(Graphics& g) const;  // the data code over the screen; true: there is none

    static void DrawButton(Graphics& g, int x, int y, float scale = 1);
    static bool OnTouchEvent(const TouchEvent& e);  // false: used up

    Property migSave_;

protected:
    int CANCEL_SOFT_KEY = GameConstants::SOFT_MODORU;

private:
    void Order(int thMode) const;
    void AskToCancel();

    Ref<SubForm> dialog_;
    int64_t migrationCheckTime_ = 0;  // 0: not guarded yet
};

class MyMigration final : public Migration {
public:
    void Init() override { CANCEL_SOFT_KEY = GameConstants::SOFT_CANCEL; }
};

}  // namespace vadrin::online
