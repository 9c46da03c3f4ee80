// art CONTENT out FOLDER: draws all picture sets. art CONTENT check: what the screens ask for and
// nobody has drawn yet; fails if any of it must be there. art CONTENT scene NAME FILE [zoom]: what
// belongs together, side by side. art CONTENT icon FILE: the window's.
#include <iostream>

#include "kit/contract.h"
#include "kit/maps.h"
#include "kit/sets.h"
#include "scenes/scenes.h"
#include "things/icons.h"
#include "things/window_icon.h"

namespace {
int Check() {
    int open = 0;
    for (const std::string& name : art::SetNames())
        for (const std::string& fault : art::Faults(name, art::DrawSet(name), open))
            std::cout << fault << '\n';
    for (const std::string& key : art::MissingIcons())
        std::cout << "must  icon of " << key << '\n', open++;
    for (const std::string& name : art::Unnamed()) std::cout << "must  " << name << '\n', open++;
    std::cout << open << " pictures are still to be drawn\n";
    return open ? 1 : 0;
}
}  // namespace

int main(int argc, char** argv) try {
    const std::vector<std::string> words(argv + 1, argv + argc);
    const std::string what = words.size() > 1 ? words[1] : "";
    if (!words.empty()) art::dataDir = words[0] + "/";
    const int zoom = words.size() > 4 ? std::stoi(words[4]) : 3;
    if (what == "check") return Check();
    if (what == "out" && words.size() == 3) {
        for (const std::string& name : art::SetNames())
            art::DrawSet(name).Write(words[2] + "/" + name);
        return 0;
    }
    if (what == "icon" && words.size() == 3) return art::SavePng(art::WindowIcon(), words[2]), 0;
    if (what == "scene" && words.size() > 3) return art::Scene(words[2]).Save(words[3], zoom), 0;
    std::cerr << "art CONTENT out FOLDER | check | scene NAME FILE [zoom] | icon FILE\n";
    return 2;
} catch (const std::exception& e) {
    std::cerr << "art: " << e.what() << '\n';
    return 1;
}
