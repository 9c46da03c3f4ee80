/*
 * Numbers events and hands each to the common control of the running application.
 */
#include "framework/shell/panels/common_control.h"

#include "framework/shell/app/i_application.h"

namespace tovan::orrin::ui {

// These run from top to bottom, and their order gives the numbers: moving a line changes them.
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
    // Without an application the event is dropped.
    if (app) app->GetCommonControl()->OnEvent(event, value, params);
}

void CommonControl::DoEvent(const Id& event, int value, const char* key1, std::any value1,
                            const char* key2, std::any value2, const char* key3, std::any value3) {
    Params params;
    auto add = [&params](const char* key, std::any& given) {
        // emplace refuses a key that is there already, so "a", "b", "a" throws before any event
        // goes out.
        if (key && !params.emplace(key, std::move(given)).second)
            throw IllegalArgumentException(std::string("given twice: ") + key);
    };
    add(key1, value1);
    add(key2, value2);
    add(key3, value3);
    DoEvent(event, value, params);
}

}  // namespace tovan::orrin::ui
