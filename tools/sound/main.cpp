// sound make SCORES CLIPS: every score to an OGG clip. sound check SCORES CLIPS REPORT: measures them.
#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <future>

#include "tools/sound/sound.h"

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
    for (auto& e : std::filesystem::directory_iterator(words[2]))
        if (e.path().extension() == ".score" &&
            (count <= names ||
             std::find(words + names, words + count, e.path().stem().string()) != words + count))
            paths.push_back(e.path().string());
    std::sort(paths.begin(), paths.end());
    for (auto& p : paths) scores.push_back(sound::readScore(p));
    std::filesystem::create_directories(words[3]);
    if (task == "check") {
        std::filesystem::create_directories(words[4]);
        return sound::check(scores, words[3], words[4]) ? 1 : 0;
    }
    std::vector<std::future<void>> work;
    for (auto& s : scores)
        work.push_back(std::async(std::launch::async, [&s, words] {
            sound::writeOgg(std::string(words[3]) + "/" + s.file + ".ogg",
                            sound::render(s, false).sound, s.title, s.loop ? .35f : .45f);
        }));
    for (auto& w : work) w.get();
    std::printf("%zu clips\n", scores.size());
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
