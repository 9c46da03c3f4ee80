// sound make SCORES CLIPS: every score to an OGG clip. sound check SCORES CLIPS REPORT: measures them.
#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <future>
#include <stdexcept>

#include "tools/sound/sound.h"

// The function try block puts the score's file name before the message. Clips are made side by
// side, so without it nobody could tell which score failed.
static void makeClip(const sound::Score& score, const std::string& folder) try {
    sound::writeOgg(folder + "/" + score.file + ".ogg", sound::render(score, false).sound,
                    score.title, score.loop ? .35f : .45f);
} catch (const std::exception& e) { throw std::runtime_error(score.file + ".score: " + e.what()); }

int main(int count, char** words) try {
    std::string task = count > 1 ? words[1] : "";
    if (!(task == "make" && count >= 4) && !(task == "check" && count >= 5)) {
        std::fputs("sound make SCORES CLIPS [NAME...]\nsound check SCORES CLIPS REPORT [NAME...]\n",
                   stderr);
        return 2;
    }
    int names = task == "make" ? 4 : 5;
    std::vector<sound::Score> scores;
    std::vector<std::string> paths;
    for (int i = names; i < count; ++i)
        paths.push_back(std::string(words[2]) + "/" + words[i] + ".score");
    if (paths.empty())
        for (auto& e : std::filesystem::directory_iterator(words[2]))
            if (e.path().extension() == ".score") paths.push_back(e.path().string());
    // A directory lists its entries in no fixed order. Sorting gives the same order of scores on
    // each run.
    std::sort(paths.begin(), paths.end());
    for (auto& p : paths) scores.push_back(sound::readScore(p));
    std::filesystem::create_directories(words[3]);
    if (task == "check") {
        std::filesystem::create_directories(words[4]);
        return sound::check(scores, words[3], words[4]) ? 1 : 0;
    }
    // The jobs hold references to scores, so that vector must not change from here on. It is
    // declared first and so outlives the futures, whose destructors wait for their threads.
    std::vector<std::future<void>> work;
    for (auto& s : scores)
        work.push_back(std::async(std::launch::async, [&s, words] { makeClip(s, words[3]); }));
    // get() rethrows what a job threw. The first failure in the order of scores is the one
    // reported.
    for (auto& w : work) w.get();
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
