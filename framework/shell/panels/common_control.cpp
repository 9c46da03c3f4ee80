#include "framework/shell/panels/common_control.h"

#include "framework/shell/app/i_application.h"

namespace tovan::orrin::ui {

const Id CommonControl::EVT_HIDDEN = RegistId();
const Id CommonControl::EVT_SLEEP = RegistId();
const Id CommonControl::EVT_BROWSER = RegistId();
const Id CommonControl::EVT_EXIT = RegistId();
const Id CommonControl::EVT_RESUME = RegistId();

Id CommonControl::RegistId() {
    static int lastId = 0;
    return Id(++lastId, "tovan.orrin.ui.CommonControl", "");
}

void CommonControl::DoEvent(const Id& event, int value, const Params& params) {
    IApplication* app = IApplication::GetCurrentApp();
    if (app) app->GetCommonControl()->OnEvent(event, value, params);
}

}  // namespace tovan::orrin::ui
