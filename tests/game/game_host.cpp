/*
 * Keeps one screen and one game for the whole run of the tests, and either paints single drawings
 * on that screen or runs the application on it in whole frames. NewGame and NewVillage refill the
 * same object instead of making another, so references from an earlier call see the new state.
 * Press and Tap only set the machine's input; it is Frame that lets the application react to it.
 */
#include "tests/game/game_host.h"

#include "framework/media/resource_manager.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "host/desktop/clock.h"
#include "host/desktop/machine.h"
#include "host/desktop/window.h"
#include "tools/pack/sprites.h"

using namespace vadrin;

ScreenHost& TestScreen() {
    static ScreenHost screen(240, 280);
    return screen;
}

AppData& NewGame() {
    static AppData* const game = [] {
        // The screen has to exist before the resources are loaded; both happen on the first call
        // only.
        TestScreen();
        AppData::GetInstance()->LoadResources();
        return AppData::GetInstance();
    }();
    // Read anew on each call, so that rows changed by one test don't reach the next.
    game->LoadTables(
        JarInflater(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_XLS)));
    game->InitSystemSaveData();
    game->FitMetCharacters();
    game->LoadTakeData();
    game->BeginSession();
    game->ResetRows();
    return *game;
}

AppData& NewVillage() {
    AppData& game = NewGame();
    // A fixed seed, set before the village is made, gives every test the same one.
    AppData::Randomize(1);
    game.NewGame(0, "山桜の里", "山田", -1, "");
    return game;
}

std::string TableText(int columns, const std::map<int, std::string>& cells) {
    std::string line;
    for (int i = 0; i < columns; ++i) {
        const auto cell = cells.find(i);
        // Three columns with {1, "7"} give "0", "7", "0" with tabs between them. Cells beyond the
        // last column are dropped.
        line += (i > 0 ? "\t" : "") + (cell == cells.end() ? "0" : cell->second);
    }
    return line;
}

Picture Paint(const std::function<void(Graphics& g)>& draw) {
    TestScreen().nextFrame();
    Graphics::InitGUIGroup();
    Graphics g;
    g.BeginGLRender(true);
    g.FillRect(0, 0, 240, 280, Graphics::BLACK);
    draw(g);
    g.EndGLRender(true);
    Graphics::EndGUIGroup();
    return TestScreen().picture();
}

bool operator==(const Picture& a, const Picture& b) {
    // Alpha is left out of the comparison; pictures with different numbers of pixels are unequal.
    return std::equal(
        a.pixels.begin(), a.pixels.end(), b.pixels.begin(), b.pixels.end(),
        [](host::Pixel p, host::Pixel q) { return p.r == q.r && p.g == q.g && p.b == q.b; });
}

RunningGame::RunningGame() {
    TestScreen().machine().window->stay();  // the game before it may have ended
    app.create();
    app.start();
}

void RunningGame::Frame() {
    host::Machine& machine = TestScreen().machine();
    machine.nextFrame();
    app.frame();
    app.lateFrame();
    app.passes();
    if (machine.input.touched()) app.touch();
    app.paint();
    app.endFrame();
    TestScreen().paintPanels();
    machine.clock->endFrame(machine.window->frameRate(), [this] { return app.drain(); });
}

void RunningGame::Press(host::Key key) {
    host::InputState& input = TestScreen().machine().input;
    input.key(key, true);
    Frame();
    // The release needs a frame of its own, or pressing the same key twice would look like holding
    // it.
    input.key(key, false);
    Frame();
}

void RunningGame::Tap(float x, float y) {
    host::Machine& machine = TestScreen().machine();
    // The input counts y from the bottom: in a window 280 high, a tap at 30 goes in as 250.
    machine.input.down(0, {x, static_cast<float>(machine.window->height()) - y});
    Frame();
    machine.input.up(0);
    Frame();
}

StandIn::StandIn(Ref<ResourceManager>& set, const std::string& sprites) : set_(set), before_(set) {
    const std::vector<pack::Animation> animations = pack::ReadSprites(sprites, "test").animations;
    // Replaces the caller's own Ref; before_ has already copied the old one, which the destructor
    // puts back.
    set_ = MakeRef<ResourceManager>();
    set_->seb = Array<Ref<Seb>>(static_cast<int>(animations.size()));
    for (int i = 0; i < set_->seb.Length(); ++i) {
        set_->seb[i] = MakeRef<Seb>(pack::PackAnimation(animations[i]));
        set_->seb[i]->SetName(animations[i].name + ".seb");
        set_->seb[i]->Resource = set_.Get();
    }
}
