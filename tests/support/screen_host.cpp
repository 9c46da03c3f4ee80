/*
 * Makes one headless machine and passes a test's calls on to it: stepping frames, reading pixels,
 * painting and answering panels. Data and log are put in the host's temporary folder, where log()
 * reads back what was written.
 */
#include "tests/support/screen_host.h"

#include "host/desktop/machine.h"
#include "host/desktop/panels.h"

namespace {

host::Options headless(int w, int h, const host::Path& assets, const host::Path& folder) {
    host::Options options;
    options.headless = true;
    options.width = w;
    options.height = h;
    options.assets = assets;
    options.data = folder / "data";
    options.log = folder / "log";
    return options;
}

}  // namespace

// `folder` is declared before machine_, so it is ready when the options are built from it.
ScreenHost::ScreenHost(int w, int h, const host::Path& assets)
    : machine_(std::make_unique<host::Machine>(headless(w, h, assets, folder))) {}

// Defined here because unique_ptr needs the complete Machine to delete it, and the header only
// declares it.
ScreenHost::~ScreenHost() = default;

void ScreenHost::nextFrame() { machine_->nextFrame(); }

Picture ScreenHost::picture() {
    return Picture::bottomUp(host::get().window->width(), machine_->picture());
}

void ScreenHost::paintPanels() { machine_->panels->paint(); }

void ScreenHost::say(const std::string& text) {
    machine_->panels->script({host::ScriptedAnswer::Text, 0, text, ""});
}

std::string ScreenHost::log() {
    std::optional<host::Bytes> bytes = host::readFile(folder / "log");
    return bytes ? std::string(bytes->begin(), bytes->end()) : "";
}
