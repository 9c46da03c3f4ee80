// A small application that drives the host: coloured rectangles and an event log.
#include "host/host.h"

namespace {

using namespace host;

class Probe final : public App {
    void create() override {}
    void start() override {}
    void frame() override {}
    void lateFrame() override {}
    void passes() override {}
    void touch() override {}
    void paint() override {
        float w = float(get().window->width()), h = float(get().window->height());
        Mat4 screen{{2 / w, 0, 0, 0, 0, 2 / h, 0, 0, 0, 0, -2.0f / 101, 0, -1, -1, -99.0f / 101, 1}};
        Vec3 at[] = {{50, 50, -50}, {w - 50, 50, -50}, {w - 50, h - 50, -50}, {50, h - 50, -50}};
        Color color[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {1, 1, 1}};
        int32_t index[] = {0, 1, 2, 0, 2, 3};
        get().gpu->draw({at, {}, color, index}, screen, {});
    }
    void endFrame() override {}
    void pause(bool) override {}
    void focus(bool) override {}
    void quit() override {}
    int drain() override { return 0; }
};

}  // namespace

int main(int argc, char** argv) {
    Probe probe;
    return run(probe, argc, argv);
}
