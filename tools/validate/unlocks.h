// Plays the game on paper: year by year, everything whose conditions can be true happens. So it finds what can never
// be reached.
#pragma once
#include "tools/validate/village.h"
#include "tools/validate/world.h"

namespace vadrin::validate {

class Unlocks {
public:
    explicit Unlocks(const Data& data);
    void Play();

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

    const Data& data_;
    const Table &people_, &models_, &items_, &lords_, &lands_, &events_;
    Village village_;
    World world_;
    std::set<int> knownLords_, openLands_;
    std::map<int, int> techniques_;
    int deeds_ = 0, courtLevel_ = 0, bands_ = 0;
    int year_ = 0;
};

}  // namespace vadrin::validate
