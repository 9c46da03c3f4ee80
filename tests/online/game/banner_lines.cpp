// `do` lines for the strip below the game.
//     do layout     logs "layout" and the rectangles of view and banner
//     do banner     logs "banner" and the number of its picture, or "none"
//     do pad N      the player's choice of the pad
//     do advert     a phone's advertising network appears; "do advert loaded" ends its loading
#include "framework/shell/touch/touch_component.h"
#include "game/online/game_banner.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "host/host.h"
#include "tests/online/game/online_line.h"
#include "tests/support/fake_plugin.h"

using namespace vadrin;
using online::GameBanner;

namespace {

std::string Place(const SurfaceBase& surface) {
    return std::to_string(surface.GetWidth()) + "x" + std::to_string(surface.GetHeight()) + "@" +
           std::to_string(surface.GetX()) + "," + std::to_string(surface.GetY());
}

const OnlineLine LAYOUT("layout", [](const std::string&) {
    host::get().log("layout " + Place(*GameView::GetInstance()) + " " +
                    Place(*GameBanner::GetInstance()));
});

const OnlineLine BANNER("banner", [](const std::string&) {
    const Ptr<TouchComponent> picture = GameBanner::GetInstance()->GetComponentId(0);
    host::get().log("banner " + (picture ? std::to_string(picture->value) : "none"));
});

const OnlineLine PAD("pad", [](const std::string& mode) {
    Game().sysSave_->ints[AppData::SYSSAVEI_PADMODE] = std::stoi(mode);
});

const OnlineLine ADVERT("advert", [](const std::string& state) {
    static FakePlugin phone;
    phone.Answer("createAdMobView", FakePlugin::Make("AdMobView"));
    phone.Answer("isLoad", state == "loaded");
    phone.On("start", [](const FakePlugin::Args&) {
        host::get().log("banner advert");
        phone.Answer("isStart", true);
        return FakePlugin::Value();
    });
});

}  // namespace
