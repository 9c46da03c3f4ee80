/*
 * Keeps a balance of tickets, in memory and in the preferences, and registers itself with
 * TovanBase as the one to ask. Init loads the balance and has to come before any change: the
 * balance starts at 0, and Store writes over the saved one.
 */
#include "game/online/tapjoy.h"

#include "framework/core/log.h"
#include "framework/storage/player_prefs.h"

namespace vadrin::online {

// movieOnly_ reads the members, not the parameters, which have been moved from by then. It
// therefore has to stay declared after both names.
Tapjoy::Tapjoy(std::string key, Name offerwallName, bool log, Name movieName, Name freeMovieName)
    : key_(std::move(key)),
      offerwallName_(std::move(offerwallName)),
      movieName_(std::move(movieName)),
      freeMovieName_(std::move(freeMovieName)),
      movieOnly_(!offerwallName_ && movieName_),
      log_(log) {
    TovanBase::SetTapjoy(this);
    Tell("Create(" + offerwallName_.value_or("null") + "," + movieName_.value_or("null") +
         ")    movieOnly_:" + (movieOnly_ ? "True" : "False"));
}

// The flag is set by the first call, so a later one does not read the balance again.
void Tapjoy::Init() {
    if (std::exchange(initialize_, true)) return;
    Tell("Init");
    balance_ = PlayerPrefs::GetInt(PREFS_KEY);
    Tell("Init_balance:" + std::to_string(balance_));
}

void Tapjoy::Quit() const {
    if (initialize_) Tell("Quit");
}

bool Tapjoy::Fail() {
    offerState_ = OfferState::Failed;
    return false;
}

void Tapjoy::Store(const std::string& what, int32_t balance) {
    balance_ = balance;
    Tell(what + std::to_string(balance_));
    PlayerPrefs::SetInt(PREFS_KEY, balance_);
    PlayerPrefs::Save();
}

void Tapjoy::Tell(const std::string& what) const {
    if (log_) Log::Info("[Tapjoy] " + what);
}

// The registered one goes first, whoever made it. Otherwise a new one is built in place, whose
// constructor registers it for the next call.
Tapjoy* MyTapjoy::GetInstance() {
    static std::optional<MyTapjoy> own;
    return Tapjoy::GetInstance() ? Tapjoy::GetInstance() : &own.emplace();
}

}  // namespace vadrin::online
