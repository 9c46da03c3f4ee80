// One screen of the program: a whole screen, a window, a dialog. The form manager keeps forms on a stack and
// calls them: Init once after the push, Update on the top form, Draw on what is visible, Finish after the pop.
// Whoever opens a form keeps its own Ref to read the result.
#pragma once
#include <atomic>
#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"
#include "framework/shell/app/app_event.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/components/component_container.h"
#include "framework/shell/touch/touch_value.h"

namespace tovan::orrin::form {

class FormBase : public TouchValueAccessor, public IComponentContainer {
public:
    // Forms of the framework itself
    static constexpr int FORMID_CONTROLLER = 200;
    static constexpr int FORMID_LANGUAGESELECT = 201;
    static constexpr int FORMID_GAMEOVER = 202;
    static constexpr int FORMID_DIALOG = 203;
    static constexpr int FORMID_SPLASH = 204;
    static constexpr int FORMID_TROPHY = 205;

    explicit FormBase(int id);
    ~FormBase() override;
    FormBase(const FormBase&) = delete;
    FormBase& operator=(const FormBase&) = delete;

    // --- For subclasses. False from Init, Resume or Finish: call again at the next opportunity. False from
    // Update: call again at once, in the same frame, so a form must not go on returning it.
    virtual bool Init() { return true; }
    virtual void Draw(Graphics&) {}
    virtual bool Update() { return true; }
    virtual bool Resume() { return true; }
    virtual void Suspend() {}
    virtual bool Finish() { return true; }
    TouchValue GetTouchValue(int32_t, int32_t) override { return 0; }
    void SetTouchValue(int32_t, int32_t) override {}
    /// A screen of its own, not a window over one: it is always drawn, and lets the back key pass.
    virtual bool CheckMainWindow();
    virtual bool IsFilledScreen() { return CheckMainWindow(); }
    virtual bool IsShowLowerForm() { return false; }
    virtual bool ProcessEvent(const AppEvent&) { return false; }  // true: used up
    virtual bool ProcessBackKey() { return !CheckMainWindow(); }  // true: used up
    /// The class, for logs and messages.
    virtual std::string ToString() const;

    /// Ignored before the form is pushed and while it finishes. Also changes what the canvas shows when the
    /// form is not on top.
    void SetSoftLabel(const SoftLabel& left, const SoftLabel& right, const SoftLabel& soft3 = {},
                      const SoftLabel& soft4 = {});
    const SoftLabel& GetLeftSoftLabel() const { return leftSoftLabel_; }
    const SoftLabel& GetRightSoftLabel() const { return rightSoftLabel_; }
    const SoftLabel& GetSoftLabel3() const { return softLabel3_; }
    const SoftLabel& GetSoftLabel4() const { return softLabel4_; }

    /// Puts `form` just above this one, or on top while this one is starting or finishing.
    bool Push(const Ref<FormBase>& form);
    /// This form finishes and leaves the stack. Both do nothing before the form was pushed itself.
    bool Pop();

    int GetId() const { return id_; }
    int GetProcessMode() const { return formProcMode_; }
    void SetProcessMode(int mode) { formProcMode_ = mode; }
    bool CheckUsable() const;  // on a stack and not finishing
    bool IsAlive() const;      // initialised and not finishing

    /// Frames a second while the form is on top, and logical updates a second; -1: the manager's rate, one
    /// update a frame. `frameSkip` makes up for slow frames with more updates.
    void SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip);
    void SetFrameRate(bool frameSkip) { frameSkip_ = frameSkip; }

    // The form calls these itself. They leave the floating components out.
    void UpdateComponents();
    void DrawComponents(Graphics& g);
    void DrawComponents(Graphics& g, int layer) { DrawComponents(g, layer, layer); }
    void DrawComponents(Graphics& g, int firstLayer, int lastLayer);

protected:
    ComponentList SearchedComponents() const override;

    FormManagerBase* formManager_ = nullptr;  // since the first push

private:
    friend class FormManagerBase;

    int id_;
    SoftLabel leftSoftLabel_ = "";
    SoftLabel rightSoftLabel_ = "";
    SoftLabel softLabel3_;
    SoftLabel softLabel4_;
    std::atomic<int> formProcMode_ = 0;
    int frameRate_ = -1;
    int updateFrameRate_ = -1;
    bool frameSkip_ = false;
};

}  // namespace tovan::orrin::form
