// playthrough: a program plays the whole game, and tells how it went. See USAGE.
#include <fstream>
#include <iostream>

#include "framework/text/language.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "tools/playthrough/chronicle.h"
#include "tools/playthrough/drill.h"
#include "tools/playthrough/listener.h"
#include "tools/playthrough/monkey.h"
#include "tools/playthrough/player.h"
#include "tools/playthrough/village_worth.h"

namespace vadrin::playthrough {

namespace {

namespace fs = std::filesystem;

// Goes to the error stream whenever ReadSettings throws, and the program then ends with 2.
constexpr char USAGE[] = R"(playthrough --data FOLDER [options]
  --data FOLDER    gets a folder year-N for each year and castle-N for each castle taken, from which ./play --data
                   continues
  --seed N         another player, in another village
  --war            plays nothing: fights the battles of an earlier game in that folder over and over, and prints what
                   armies, swords and armor are worth
  --years N        15 without it; a whole game ends with the next one's first month
  --lazy           builds half as much and trains nobody
  --reload         saves and loads at every new year
  --timeline       what was new when, and what was never met
  --trade          for each year what the villagers do all day, and what each kind of shop takes
  --deeds          all that the player does
  --talks ja|en    all that the player reads, in that language
  --pictures       the village in each season of each year, and the final battle, into FOLDER
  --monkey N       after each year so many random keys, touches and clicks; then the year's save is loaded again
  --worth N        plays no game: what roads, ornaments and each building are worth in the villages that one has left
                   in the folder, from N tries each
  --assets FOLDER  another data set
It ends with 1 when something went wrong, or a diligent player hasn't won the whole game by the ending.
)";

struct Settings {
    fs::path data, assets;
    std::string talks;
    Temper temper;
    int years = AppData::ENDING_YEAR, monkey = 0, worth = 0;
    bool war = false, reload = false, timeline = false, trade = false, deeds = false,
         pictures = false;
};

// Every mistake ends in an exception, which main answers with USAGE: an unknown word, a number
// that can't be read, or an option at the end without its value, where at() throws because ++i has
// left the list.
Settings ReadSettings(const std::vector<std::string>& words) {
    Settings s;
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        if (word == "--data") s.data = words.at(++i);
        else if (word == "--assets") s.assets = words.at(++i);
        else if (word == "--seed") s.temper.seed = static_cast<unsigned>(std::stoul(words.at(++i)));
        else if (word == "--years") s.years = std::stoi(words.at(++i));
        else if (word == "--monkey") s.monkey = std::stoi(words.at(++i));
        else if (word == "--war") s.war = true;
        else if (word == "--worth") s.worth = std::stoi(words.at(++i));
        else if (word == "--lazy") s.temper.lazy = true;
        else if (word == "--reload") s.reload = true;
        else if (word == "--timeline") s.timeline = true;
        else if (word == "--trade") s.trade = true;
        else if (word == "--deeds") s.deeds = true;
        else if (word == "--pictures") s.pictures = true;
        else if (word == "--talks") s.talks = words.at(++i);
        else throw std::invalid_argument(word);
    }
    // Needed in all modes, as saves, log and pictures are looked for or written under this folder.
    if (s.data.empty()) throw std::invalid_argument("--data");
    return s;
}

// Any language but "ja", an empty one included, gives an English machine. WholeGame changes the
// data folder afterwards; the other modes that take these options get the folder as it was given.
host::Options MachineFor(const Settings& settings) {
    host::Options options;
    options.headless = true;
    options.width = 1704, options.height = 960;
    const bool japanese = settings.talks == "ja";
    options.language = japanese ? "ja" : "en", options.country = japanese ? "JP" : "US";
    options.assets = settings.assets;
    options.data = settings.data;
    return options;
}

// One game from founding to report. PlayYear moves time on through PlayUntil, which lets the
// player act and the chronicle look in turn; faults gather in the chronicle until Play returns
// them. The order of the fields matters: settings_ and console_ come first because the later ones
// are built from them.
class WholeGame {
public:
    // The hooks are set in the body, when player_ and listener_ exist already. They hold this, so
    // the object must stay where it is while the console runs.
    explicit WholeGame(const Settings& settings)
        : settings_(settings), console_(NewMachine(settings)) {
        if (settings.pictures) console_.onBattleFrame_ = [this] { PhotographFinalBattle(); };
        if (!settings.talks.empty()) console_.onFrame_ = [this] { listener_.Look(); };
        if (!settings.deeds) return;
        player_.onDeed_ = [](const Wish& wish, bool done) {
            std::cout << Today() << (done ? "  " : "  could not ") << wish.what << " for "
                      << wish.price << "\n";
        };
    }

    /// What went wrong.
    std::vector<std::string> Play() {
        // An exception ends the game but not the report: it becomes a fault with a picture of the
        // moment, and the logs are read all the same. ReadLogs stands outside the try, so what it
        // throws goes on to main.
        try {
            // Before the founding, so that the seed already counts for the new village.
            AppData::Randomize(settings_.temper.seed);
            console_.Found(0);
            Chronicle::PrintHead(std::cout);
            for (int year = 1; year <= settings_.years; ++year) PlayYear(year);
            if (settings_.timeline) {
                chronicle_.PrintTimeline(std::cout);
                chronicle_.PrintUnseen(std::cout);
            }
            chronicle_.PrintLongestLull(std::cout);
            if (settings_.years >= AppData::ENDING_YEAR) CloseGame();
        } catch (const std::exception& error) {
            Fault(error.what());
            console_.Photograph(settings_.data / "fault.png");
        }
        ReadLogs();
        return chronicle_.faults_;
    }

private:
    // The game runs in a folder of its own, "playing", so that Keep can copy all of it to a place
    // beside it. That folder and the log of an earlier run are removed first, or ReadLogs would
    // report old lines. The folders year-N and castle-N of that run stay until Keep replaces them.
    static host::Options NewMachine(const Settings& settings) {
        host::Options options = MachineFor(settings);
        options.data = settings.data / "playing";
        options.log = settings.data / "log.txt";
        fs::remove_all(options.data);
        fs::remove(options.log);
        fs::create_directories(options.data);
        return options;
    }

    // The date can be given only once there is a save to read it from.
    void Fault(const std::string& what) {
        chronicle_.faults_.push_back((Game().save_ ? Today() + " " : "") + what);
    }

    // Returns at once if the week has been reached. A copy is kept whenever the number of castles
    // differs from the one seen last: a total of 3 makes it 2 and gives "castle-2". If two fall
    // within one turn, there is one copy, under the higher number.
    void PlayUntil(int week) {
        while (WeeksPlayed() < week) {
            player_.TakeTurn();
            chronicle_.Look();
            const int castles = Game().GetConquestTotal() - 1;
            if (std::exchange(castles_, castles) != castles)
                Keep("castle-" + std::to_string(castles));
        }
    }

    void PlayYear(int year) {
        constexpr int SEASON = 12, MIDDAY = 2;  // weeks; a day lasts a month
        for (int season = 0; season < 4; ++season) {
            // Year 2, second season: ((2 - 1) * 4 + 1) * 12 + 2 = week 62. The year ends at week 2
            // * 4 * 12 = 96.
            PlayUntil(((year - 1) * 4 + season) * SEASON + MIDDAY);
            const std::string name =
                "year-" + std::to_string(year) + "-" + std::to_string(season + 1) + ".png";
            if (!settings_.pictures) continue;
            player_.LookAtVillage();
            console_.Photograph(settings_.data / name);
        }
        PlayUntil(year * 4 * SEASON);
        // Taking the per cent also sets the player's counters back, so it has to be asked for once
        // a year, here.
        chronicle_.PrintYear(std::cout, player_.TakeSavingPercent(), settings_.trade);

        // Has to come before the monkey, whose doings are thrown away by loading this save again
        // below.
        Keep("year-" + std::to_string(year));
        if (settings_.monkey > 0) {
            // Seed 3 in year 7 gives 307, so each year has other inputs, yet the same call repeats
            // them.
            const unsigned seed = settings_.temper.seed * 100 + static_cast<unsigned>(year);
            std::cout << PlayMonkey(console_, seed, settings_.monkey) << std::endl;
        }
        if (settings_.reload || settings_.monkey > 0) console_.Continue(0);
    }

    // Saves first, so that the copy holds the present state. An older copy must go, because
    // fs::copy fails on a file that exists already.
    void Keep(const std::string& name) {
        Game().SaveGame();
        const fs::path copy = settings_.data / name;
        fs::remove_all(copy);
        fs::copy(console_.machine_.options.data, copy, fs::copy_options::recursive);
    }

    void PhotographFinalBattle() {
        constexpr int EVERY = 60;  // frames
        // The counter is behind the ||, so it grows only in battles against this lord. Frame 60
        // gives "final-1.png", frame 120 "final-2.png"; a second try goes on counting and
        // overwrites nothing.
        if (Game().warLord_ != Game().lordTokugawa_->id_ || ++finalFrames_ % EVERY != 0) return;
        console_.Photograph(settings_.data /
                            ("final-" + std::to_string(finalFrames_ / EVERY) + ".png"));
    }

    // The last checks of a full game, and a short start of the next. A fault here doesn't stop the
    // checks after it, except when there is no heir to go on with.
    void CloseGame() {
        AppData& game = Game();
        constexpr int FRAMES_A_MINUTE = FormManager::FPS * 60;
        // Whole minutes, from frames: 135 of them print as 2 h 15 min.
        const int minutes = console_.machine_.frame / FRAMES_A_MINUTE;
        std::cout << "time at normal speed, without reading and thinking: " << minutes / 60 << " h "
                  << minutes % 60 << " min\n";
        std::cout << "the last house fell: "
                  << chronicle_.DateOf("victory " + std::to_string(game.lordTokugawa_->id_))
                  << "; points: " << game.sysSave_->lngs[AppData::SYSSAVEL_HIGHSCORE] << "\n";
        if (!game.CheckAlreadyEvent(AppData::EVENT_ED_FIN)) Fault("the ending hasn't come");
        // A lazy player may fail to win; that is no fault.
        if (!settings_.temper.lazy && game.lordTokugawa_->state_ != LordData::STATE_COMPLETE)
            Fault("the last house still stands");

        // If several villagers can be taken over, the last one in the table is chosen.
        int heir = -1;
        for (const Character& chara : game.characters_) {
            if (game.takeCharas_[chara.id_] && chara.type_ == Character::TYPE_VILLAGER)
                heir = chara.id_;
        }
        if (heir == -1) return Fault("nobody can be taken over");
        console_.Found(1, heir);
        // A new player, because the old one still remembers the month and the failed wishes of the
        // finished game. WeeksPlayed now counts the new game.
        Player next(console_, settings_.temper);
        while (WeeksPlayed() < 4) next.TakeTurn();
        std::cout << "the next game has begun with "
                  << Language::LT(game.save_->strs[AppData::SAVES_CHARA_NAME].value_or("")) << "\n";
    }

    void ReadLogs() {
        const std::string errors = Game().sysSave_->strs[AppData::SYSSAVES_ERROR].value_or("");
        if (!errors.empty()) Fault("the error log says: " + errors);
        console_.machine_.save();
        std::ifstream log(console_.machine_.options.log);
        // Kinds of log lines that are expected in any run; all others are faults.
        const std::set<std::string> usual{"sound", "shot", "panel", "box", "browse"};
        std::set<std::string> told;
        // A line is the frame, the kind and the rest. The frame is left out of the comparison, so
        // the same trouble at frames 120 and 300 is told once. Without a log the loop doesn't run.
        for (std::string frame, kind, rest; log >> frame >> kind && std::getline(log, rest);) {
            if (!usual.contains(kind) && told.insert(kind + rest).second)
                Fault("the log says: " + kind + rest);
        }
    }

    const Settings settings_;
    Console console_;
    Player player_{console_, settings_.temper};
    Chronicle chronicle_{console_};
    int castles_ = 0;
    Listener listener_{console_, std::cout};
    int finalFrames_ = 0;
};

}  // namespace

}  // namespace vadrin::playthrough

// Ends with 0 when all went well, 1 when a game had faults, and 2 when the options were wrong or
// an exception got this far.
int main(int count, char** arguments) {
    using namespace vadrin::playthrough;
    Settings settings;
    try {
        // The two pointers are taken as a range, which leaves out the program's own name.
        settings = ReadSettings({arguments + 1, arguments + count});
    } catch (const std::exception&) {
        std::cerr << USAGE;
        return 2;
    }
    try {
        // These two modes return before a WholeGame is made, whose constructor would clear the
        // folder "playing". If both are asked for, worth wins.
        if (settings.worth > 0) {
            PrintVillageWorth(std::cout, MachineFor(settings), settings.worth);
            return 0;
        }
        if (settings.war) {
            PrintWarFigures(std::cout, {settings.data, settings.assets});
            return 0;
        }
        const std::vector<std::string> faults = WholeGame(settings).Play();
        for (const std::string& fault : faults) std::cout << "FAULT " << fault << "\n";
        std::cout << faults.size() << " faults\n";
        return faults.empty() ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 2;
    }
}
