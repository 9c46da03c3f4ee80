// The first screen: it gets the system save ready, has everything else loaded by a thread of its own, shows how far
// that is, and makes the title screen current. After a change of the language it runs again, whole.
#pragma once
#include <atomic>
#include <exception>
#include <string>

#include "game/menus/my_form_base.h"

namespace vadrin::form {

class BootForm final : public MyFormBase {
public:
    static constexpr int STATE_BOOT = 0, STATE_LOAD = 1, STATE_ERROR = 3, STATE_FINISH = 4;
    static constexpr int LOAD_MAX = 24;

    // Sprite animations of "load.dat"
    static constexpr int RESLOAD_SEB_LOAD = 0, RESLOAD_SEB_BG = 1, RESLOAD_SEB_SCROLL = 2,
                         RESLOAD_SEB_GUIDE = 3, RESLOAD_SEB_STAR = 4, RESLOAD_SEB_EFFECT = 5;

    BootForm();
    ~BootForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    std::string ToString() const override { return "BootForm:" + std::to_string(state_); }

private:
    // Saves (boot_saves.cpp)
    void InitSystemSave();
    void RepairSummaries();
    void SaveIfPossible();

    // On the loader's thread (boot_loader.cpp)
    void Run();
    void Load();
    void Fail(const std::exception& error);

    void ShowError();
    void DrawLoadingBox(Graphics& g);
    void DrawBar(Graphics& g);
    void DrawCutBar(Graphics& g, int apart);

    Ref<ResourceManager> resLoad_;
    int frame_ = 0;
    int finishAnimFrame_ = 0;  // counted on by later passes: only the first one shows the end
    bool seen_ = false;        // the loading box has been drawn

    // Written by the loader; error_ and e_ before the state that says so.
    std::atomic<int> state_ = STATE_BOOT;
    std::atomic<int> loadCnt_ = 0;  // steps done, of LOAD_MAX
    std::atomic<int> bowWait_ = 0;  // left of the pause at the end, which the player can cut short
    std::string error_;
    std::exception_ptr e_;
};

}  // namespace vadrin::form
