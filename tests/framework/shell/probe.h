// Applications for tests: each runs headless in a process of its own, through the same loop as the game, and
// reports in lines of text.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/surface_manager_base.h"

namespace probe {

using namespace tovan::orrin;

/// Any thread of the child: one line for the test.
void Say(const std::string& line);

struct Outcome {
    int code = -1;     // of the process
    std::string said;  // all lines, joined with " / "
};

/// Runs what `main` returns the exit code of. A child that hangs is killed after 20 seconds: code -1.
Outcome InChild(const std::function<int()>& main);

/// The whole window as one surface for the forms.
class View : public SurfaceBase {
public:
    void OnTouchEvent(TouchEvent& event) override;
    void Draw(Graphics& g) override;
    bool IsGameSurface() override { return true; }
    void RotateClear() override {}

    std::function<void()> onDraw;  // before the forms
    std::function<void(TouchEvent&)> onTouch;
};

class Surfaces : public SurfaceManagerBase {
public:
    Surfaces() { surfaceList_.Add(&view); }
    void AdjustSurfaceLayout() override;
    View view;
};

class Forms : public FormManagerBase {
public:
    Forms() { SetTargetFps(20); }
};

/// Says its life cycle as "A.Init", unless it has no name; what it does beyond that is handed in.
class ProbeForm : public FormBase {
public:
    explicit ProbeForm(std::string name, bool isScreen = true);
    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return isScreen_; }

    std::function<void()> onUpdate;
    std::function<void(Graphics&)> onDraw;
    int updates = 0;

private:
    std::string name_;
    bool isScreen_;
};

class Application : public IApplication {
public:
    Application();
    void OnCreate() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnDestroy() override;
    void endFrame() override;

    std::function<void()> onCreate;
    std::function<void()> onUpdate;  // before the forms
    std::function<void()> onPainted;
    std::function<void(const std::exception&)> onPaintFailed;  // unset: the shell deals with it
    std::function<void()> onDestroy;

    Forms forms;
    Surfaces surfaces;
};

/// Runs the application with these options of the command line besides those for a headless run, and the
/// lines of an input script.
int Play(Application& app, std::vector<std::string> options = {}, const std::string& script = {});

/// The same for a program that begins with another function than host::run.
int Play(const std::function<int(int argc, char** argv)>& run, std::vector<std::string> options,
         const std::string& script = {});

/// In onPainted: the picture at this point of the view, as "red", "black" and so on.
std::string ColourAt(int x, int y);

/// After Play: says the lines that the host has logged of this kind ("box", "toast", "browse").
void SayLogged(const std::string& kind);

}  // namespace probe
