/*
 * Runs each task in a forked child and brings its text back through a pipe. RunApart forks in the
 * tasks' order and, when as many children are unheard as there are processor threads, hears out
 * the oldest with Listen before it starts another, so the results keep that order. A child that
 * fails exits with a status other than 0 and sends the error's text instead.
 */
#include "tools/playthrough/apart.h"

#include <sys/wait.h>
#include <unistd.h>

#include <sstream>
#include <thread>

namespace vadrin::playthrough {

namespace {

struct Child {
    pid_t id;
    int pipe;
};

[[noreturn]] void Run(const Task& task, int pipe) {
    std::string text;
    bool failed = false;
    try {
        std::ostringstream out;
        task(out);
        text = out.str();
    } catch (const std::exception& error) {
        text = error.what();
        failed = true;
    }
    for (size_t done = 0; done < text.size();) {
        const ssize_t size = write(pipe, text.data() + done, text.size() - done);
        if (size < 0) _exit(1);
        done += static_cast<size_t>(size);
    }
    _exit(failed);
}

std::string Listen(const Child& child) {
    std::string text;
    std::array<char, 4096> part{};
    // Read to the end before waitpid: a child whose text overfills the pipe stands in write until
    // somebody reads.
    for (ssize_t size = 0; (size = read(child.pipe, part.data(), part.size())) > 0;)
        text.append(part.data(), static_cast<size_t>(size));
    close(child.pipe);
    int status = 0;
    waitpid(child.id, &status, 0);
    if (status != 0) throw std::runtime_error(text.empty() ? "a game has ended too early" : text);
    return text;
}

}  // namespace

std::vector<std::string> RunApart(const std::vector<Task>& tasks) {
    std::vector<Child> children;
    std::vector<std::string> told;
    for (const Task& task : tasks) {
        if (children.size() - told.size() >= std::thread::hardware_concurrency())
            told.push_back(Listen(children[told.size()]));
        std::array<int, 2> ends{};
        if (pipe(ends.data()) != 0) throw std::runtime_error("no pipe");
        const pid_t id = fork();
        if (id == 0) Run(task, ends[1]);
        // While the parent holds this write end open, Listen can't see the end of the text.
        close(ends[1]);
        children.push_back({id, ends[0]});
    }
    while (told.size() < children.size()) told.push_back(Listen(children[told.size()]));
    return told;
}

}  // namespace vadrin::playthrough
