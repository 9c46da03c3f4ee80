/*
 * Runs a built program as a child process and gathers what it leaves behind. play() writes the
 * script into a temporary folder, turns the scenario into command-line words and hands them to
 * execute(), which waits for the end and fills in exit code, time and memory. Only after that are
 * the log and the captured frames read back from the same folder.
 */
#include "tests/support/scenario.h"

#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <sstream>
#include <stdexcept>

#include "host/system.h"
#include "tools/temporary_folder.h"

extern char** environ;

namespace {

void execute(const host::Path& program, std::vector<std::string> words, ScenarioResult& result) {
    // The path goes in as argv[0] before any pointer is taken, since inserting moves the strings.
    words.insert(words.begin(), program.string());
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    // posix_spawn returns its error number rather than setting errno, so anything but 0 means no
    // child was started.
    if (posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments.data(), environ) != 0)
        throw std::runtime_error("cannot start " + program.string());
    int status = 0;
    rusage used{};
    wait4(process, &status, 0, &used);
    // An exit with 3 gives 3; a death by signal 11 gives -11.
    result.code = WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
    // User and system time add up: 1.5 s and 0.25 s make 1.75.
    for (const timeval& part : {used.ru_utime, used.ru_stime})
        result.seconds += double(part.tv_sec) + double(part.tv_usec) / 1e6;
    // Linux counts ru_maxrss in kilobytes.
    result.megabytes = double(used.ru_maxrss) / 1024;
}

}  // namespace

// For kind "shot", the line "12 shot a b" has word = 3 and text = 8, which leaves "a b". The space
// compared along with the kind keeps "shots" from matching.
std::vector<std::string> ScenarioResult::lines(const std::string& kind) const {
    std::vector<std::string> found;
    std::istringstream all(log);
    for (std::string line; std::getline(all, line);) {
        size_t word = line.find(' ') + 1, text = word + kind.size() + 1;
        if (line.compare(word, kind.size() + 1, kind + " ") == 0)
            found.push_back(line.substr(text));
    }
    return found;
}

ScenarioResult play(const Scenario& scenario) {
    const tools::TemporaryFolder temporary;
    const host::Path& folder = temporary.path;
    const host::Path data = folder / "data", log = folder / "log";
    if (!scenario.data.empty())
        std::filesystem::copy(scenario.data, data, std::filesystem::copy_options::recursive);
    host::writeFile(folder / "script",
                    host::View(reinterpret_cast<const uint8_t*>(scenario.script.data()),
                               scenario.script.size()));
    std::vector<std::string> words = {"--headless",
                                      "--data",
                                      data.string(),
                                      "--log",
                                      log.string(),
                                      "--input",
                                      (folder / "script").string()};
    auto shot = [&](int frame) { return folder / (std::to_string(frame) + ".png"); };
    for (int frame : scenario.shots) {
        words.push_back("--shot");
        words.push_back(std::to_string(frame) + ":" + shot(frame).string());
    }
    words.insert(words.end(), scenario.options.begin(), scenario.options.end());

    ScenarioResult result;
    // Programs are looked for beside the running test, so the working directory doesn't matter.
    host::Path bin = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    execute(bin / scenario.program, words, result);
    if (std::optional<host::Bytes> text = host::readFile(log))
        result.log.assign(text->begin(), text->end());
    // A frame that was never captured is skipped, so the list may be shorter than the one asked
    // for.
    for (int frame : scenario.shots)
        if (std::filesystem::exists(shot(frame)))
            result.shots.push_back(Picture::read(shot(frame)));
    return result;
}

// Only the top level is linked: a subfolder becomes one link to the real one.
void LinkAssets(const host::Path& folder) {
    const host::Path bin = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    std::filesystem::create_directories(folder);
    for (const auto& entry : std::filesystem::directory_iterator(bin / "../assets"))
        std::filesystem::create_symlink(entry, folder / entry.path().filename());
}
