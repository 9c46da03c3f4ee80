/*
 * Runs a test's application in a forked child and brings its lines back through a pipe. InChild
 * sets up the pipe, so Say works only below it; the parent reads to the end and then collects the
 * exit code. Inside the child, Play builds a command line around a temporary directory, runs the
 * loop and keeps the log for SayLogged. During the loop the application calls the test's hooks
 * around the work of the forms, and the forms call theirs in turn.
 */
#include "tests/framework/shell/probe.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "host/host.h"

namespace probe {

namespace {

// Stays -1 in the parent, where Say would fail to write and abort.
int reportPipe = -1;
std::vector<std::string> logged;  // without the frame numbers

}  // namespace

void Say(const std::string& line) {
    std::string whole = line + "\n";
    // One write for the whole line: a pipe keeps short writes in one piece, so lines from several
    // threads don't mix.
    if (write(reportPipe, whole.data(), whole.size()) < 0) std::abort();
}

Outcome InChild(const std::function<int()>& main) {
    int ends[2];
    if (pipe(ends) != 0) return {};
    pid_t child = fork();
    if (child == 0) {
        close(ends[0]);
        reportPipe = ends[1];
        alarm(20);
        int code = main();
        std::exit(code);  // with the end of all that lives as long as the process
    }
    // The parent must give up its own writing end, or the read below would never see the end of
    // the data.
    close(ends[1]);
    Outcome outcome;
    char buffer[4096];
    // Reads before waiting: a child that fills the pipe blocks until someone reads, and would
    // never exit if the parent waited first.
    for (ssize_t n; (n = read(ends[0], buffer, sizeof buffer)) > 0;) outcome.said.append(buffer, n);
    close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    // A child ended by a signal, such as that of the alarm, has no exit code and leaves the -1.
    if (WIFEXITED(status)) outcome.code = WEXITSTATUS(status);
    // Drops the last line break, so that "a\nb\n" becomes "a / b" without a separator at the end.
    if (!outcome.said.empty()) outcome.said.pop_back();
    for (size_t at; (at = outcome.said.find('\n')) != std::string::npos;) {
        outcome.said.replace(at, 1, " / ");
    }
    return outcome;
}

void View::OnTouchEvent(TouchEvent& event) {
    if (onTouch) onTouch(event);
}

void View::Draw(Graphics& g) {
    if (onDraw) onDraw();
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    g.Scale(GetScaleRatio());
    FormManagerBase::GetInstance()->Draw(g);
}

void Surfaces::AdjustSurfaceLayout() {
    view.SetSize(IApplication::GetWidth(), IApplication::GetHeight());
    view.SetScaleRatio(IApplication::GetScaleRatio(false));
}

ProbeForm::ProbeForm(std::string name, bool isScreen)
    : FormBase(0), name_(std::move(name)), isScreen_(isScreen) {}

bool ProbeForm::Init() {
    if (!name_.empty()) Say(name_ + ".Init");
    return true;
}

bool ProbeForm::Update() {
    ++updates;
    if (!name_.empty()) Say(name_ + ".Update");
    if (onUpdate) onUpdate();
    return true;
}

void ProbeForm::Draw(Graphics& g) {
    if (onDraw) onDraw(g);
}

bool ProbeForm::Finish() {
    if (!name_.empty()) Say(name_ + ".Finish");
    return true;
}

Application::Application() { Init(this); }

void Application::OnCreate() {
    Canvas::GetInstance()->SetSurfaceManager(&surfaces);
    if (onCreate) onCreate();
}

void Application::OnUpdate() {
    if (onUpdate) onUpdate();
    forms.Execute();
    // Passed on in each frame, since a form may have changed the rate while it ran.
    host::get().window->frameRate(static_cast<float>(forms.GetTargetFps()));
}

void Application::OnDraw() {
    try {
        forms.OnDraw();
    } catch (const std::exception& error) {
        // Without a handler the same exception goes on to the caller.
        if (!onPaintFailed) throw;
        onPaintFailed(error);
    }
}

void Application::endFrame() {
    // The shell closes the frame first, so onPainted sees the state after it.
    IApplication::endFrame();
    if (onPainted) onPainted();
}

void Application::OnDestroy() {
    if (onDestroy) onDestroy();
}

int Play(Application& app, std::vector<std::string> options, const std::string& script) {
    return Play([&app](int argc, char** argv) { return host::run(app, argc, argv); },
                std::move(options), script);
}

int Play(const std::function<int(int argc, char** argv)>& run, std::vector<std::string> options,
         const std::string& script) {
    // The process number keeps children that run side by side out of each other's files.
    std::string data = testing::TempDir() + "shell_" + std::to_string(getpid());
    std::filesystem::create_directories(data);
    options.insert(options.begin(),
                   {"probe", "--headless", "--data", data, "--log", data + "/log.txt"});
    if (!script.empty()) {
        std::ofstream(data + "/script.txt") << script;
        options.insert(options.end(), {"--input", data + "/script.txt"});
    }
    std::vector<char*> arguments;
    // The pointers lead into the strings of options, which must not change from here until run
    // returns.
    for (std::string& option : options) arguments.push_back(option.data());
    int code = run(static_cast<int>(arguments.size()), arguments.data());

    logged.clear();
    std::ifstream log(data + "/log.txt");
    // Cuts up to the first blank: "12 box a" becomes "box a". In a line without a blank, npos + 1
    // is 0 and the line stays whole.
    for (std::string line; std::getline(log, line);)
        logged.push_back(line.substr(line.find(' ') + 1));
    std::filesystem::remove_all(data);
    return code;
}

std::string ColourAt(int x, int y) {
    float scale = IApplication::GetScaleRatio(false) / 100;
    host::Gpu& gpu = *host::get().gpu;
    auto pixel = gpu.texture(1, 1, host::Format::ARGB32);
    gpu.into(nullptr);
    // The ratio is in percent, so 450 gives 4.5. Rows are read from the bottom: at a height of
    // 1920, y = 10 becomes 45 and then row 1874.
    gpu.read(static_cast<int>(static_cast<float>(x) * scale),
             IApplication::GetHeight() - 1 - static_cast<int>(static_cast<float>(y) * scale), 1, 1,
             *pixel);
    host::Pixel p = pixel->pixels()[0];
    // Each channel counts as on above 127, and the three make an index: red and green without blue
    // give 4 + 2 = 6, "yellow".
    int bits = (p.r > 127 ? 4 : 0) + (p.g > 127 ? 2 : 0) + (p.b > 127 ? 1 : 0);
    static constexpr const char* names[] = {"black", "blue",   "green",  "cyan",
                                            "red",   "violet", "yellow", "white"};
    return names[bits];
}

void SayLogged(const std::string& kind) {
    for (const std::string& line : logged) {
        // The blank after the kind keeps "box" from matching a longer word.
        if (line.starts_with(kind + " ")) Say(line);
    }
}

}  // namespace probe
