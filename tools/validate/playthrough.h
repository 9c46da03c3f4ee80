// Plays the game on paper: year by year, everything whose conditions can be true happens. It shows what a player gets
// when, and whether anything can never be reached.
#pragma once
#include "tools/validate/village.h"
#include "tools/validate/world.h"

namespace vadrin::validate {

class Playthrough {
public:
    struct Year {
        int number = 0;
        std::vector<std::string> news;  // "villager Koma"
    };

    explicit Playthrough(const Data& data);
    std::vector<Year> Play();

    std::set<int> people, models, items, lords, lands, corps, events;
    int flags = 0;

private:
    size_t Reached() const;  // grows with every step that changed something
    void ApplyConditions();
    void RunNaturalEvents();
    void OpenLands();
    void Fight();
    void Run(const Lists& script);
    void Event(int id);
    void FindPerson(int id);
    void FindItem(int id);
    void FindModel(int id);
    void OpenLand(int id);
    void Beat(int id);
    bool Holds(const Ints& condition) const;
    int Conquests() const;  // the own army counts as one
    void Tell(const char* kind, const Table& table, int id);

    const Data& data_;
    const Table &people_, &models_, &items_, &lords_, &lands_, &events_;
    Village village_;
    World world_;
    std::map<std::string, std::string> english_;
    std::set<int> knownLords_, openLands_;
    std::map<int, int> techniques_;
    int deeds_ = 0, courtLevel_ = 0, bands_ = 0;
    Year year_;
};

}  // namespace vadrin::validate
