/*
 * Gives a form its default behaviour towards the form manager and its components. Push and Pop
 * hand the work to the manager and do nothing while there is none; the process mode kept in the
 * form decides whether it is usable or alive. Updating and drawing pass over floating components,
 * while the search list also takes in those of other forms.
 */
#include "framework/shell/forms/form_base.h"

#include "framework/core/config.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/components/ui_component.h"
#include "framework/shell/forms/form_manager_base.h"

namespace tovan::orrin::form {

FormBase::FormBase(int id) : id_(id) {}
FormBase::~FormBase() = default;

bool FormBase::CheckMainWindow() { return !Config::FRAMEWORK; }

std::string FormBase::ToString() const { return ClassName(typeid(*this)); }

void FormBase::SetSoftLabel(const SoftLabel& left, const SoftLabel& right, const SoftLabel& soft3,
                            const SoftLabel& soft4) {
    // Other threads come back in through the UI thread, so the check and the changes below happen
    // there together. The lambda borrows the labels, so they must outlive its run.
    if (!IApplication::CheckUiThread())
        return IApplication::RunOnUiThread([&] { SetSoftLabel(left, right, soft3, soft4); }, true);
    if (!CheckUsable()) return;
    leftSoftLabel_ = left;
    rightSoftLabel_ = right;
    softLabel3_ = soft3;
    softLabel4_ = soft4;
    Canvas::GetInstance()->SetSoftLabel(left, right, soft3, soft4);
}

bool FormBase::Push(const Ref<FormBase>& form) {
    if (formManager_) formManager_->Push(this, form, false);
    // True even when there was no manager to take the form.
    return true;
}

bool FormBase::Pop() {
    if (formManager_) formManager_->Pop(this);
    return true;
}

bool FormBase::CheckUsable() const {
    return formManager_ && formProcMode_ != FormManagerBase::MODE_FINISH;
}

bool FormBase::IsAlive() const {
    // Relies on the order of the manager's mode constants: every mode from MODE_PREUPDATE to
    // MODE_DRAW counts as alive.
    return formProcMode_ >= FormManagerBase::MODE_PREUPDATE &&
           formProcMode_ <= FormManagerBase::MODE_DRAW;
}

void FormBase::SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip) {
    frameRate_ = frameRate;
    // With -1 the update rate follows the frame rate: (30, -1) gives 30 and 30, (60, 30) stays as
    // it is.
    updateFrameRate_ = updateFrameRate == -1 ? frameRate : updateFrameRate;
    frameSkip_ = frameSkip;
}

// --- Components

FormBase::ComponentList FormBase::SearchedComponents() const {
    ComponentList searched = Components();
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    for (int i = 0; forms && i < forms->GetFormsNum(); ++i) {
        // This form's own components are in the list already, floating ones included.
        if (forms->GetForm(i) == this) continue;
        for (const Ref<UIComponent>& component : forms->GetForm(i)->Components()) {
            if (component->DisplayMode == DisplayModes::Float) searched.push_back(component);
        }
    }
    return searched;
}

void FormBase::UpdateComponents() {
    // Runs from the last to the first, so removing the current component doesn't shift those still
    // to come. If three shrink to one during the first update, index 1 is skipped and 0 still
    // runs.
    for (size_t i = Components().size(); i-- > 0;) {
        if (i >= Components().size()) continue;  // an update may remove components
        UIComponent& component = *Components()[i];
        if (component.DisplayMode != DisplayModes::Float) component.Update();
    }
}

void FormBase::DrawComponents(Graphics& g) {
    DrawComponents(g, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

void FormBase::DrawComponents(Graphics& g, int firstLayer, int lastLayer) {
    ForEachComponent([&](UIComponent& component) {
        // Both ends are included, so the overload for one layer passes it twice.
        const bool inLayers = firstLayer <= component.Layer && component.Layer <= lastLayer;
        if (inLayers && component.DisplayMode == DisplayModes::Form) component.Draw(g);
    });
}

}  // namespace tovan::orrin::form
