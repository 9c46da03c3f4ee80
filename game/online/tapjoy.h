// Stands where an offer wall would be: a balance of free tickets in the preferences, and no offers.
// Nothing in the game makes one. Main thread.
#pragma once
#include <optional>
#include <string>

#include "framework/online/tovan_base.h"
#include "game/names.h"

namespace vadrin::online {

/// A place for offers in the network of an offer wall. No network stands behind it here.
class TJPlacement {};

class Tapjoy : public ITapjoy {
public:
    enum class OfferState { None, Start, Failed, Disp };
    using Name = std::optional<std::string>;  // of a place at the service
    static constexpr char PREFS_KEY[] = "_Tapjoy";

    /// From then on it is the one that the service client asks.
    Tapjoy(std::string key, Name offerwallName, bool log, Name movieName = {},
           Name freeMovieName = {});
    ~Tapjoy() override { TovanBase::SetTapjoy(nullptr); }
    static Tapjoy* GetInstance() { return dynamic_cast<Tapjoy*>(TovanBase::GetTapjoy()); }

    void Init();  // reads the balance, once
    void Quit() const;
    void CallBalance() override { Tell("CallBalance"); }

    bool ShowOffers() { return Fail(); }
    bool ShowMovie() { return Fail(); }
    bool ShowFreeMovie() { return Fail(); }
    OfferState GetOfferState() const { return offerState_; }

    int32_t GetBalance() const { return balance_; }
    void AddBalance(int32_t add) { Store("AddBalance:", balance_ + add); }
    void SubBalance(int32_t sub) { Store("SubBalance:", std::max(0, balance_ - sub)); }

    const std::string key_;
    const Name offerwallName_, movieName_, freeMovieName_;
    const bool movieOnly_;

private:
    bool Fail();
    void Store(const std::string& what, int32_t balance);
    void Tell(const std::string& what) const;

    const bool log_;
    bool initialize_ = false;
    int32_t balance_ = 0;
    OfferState offerState_ = OfferState::None;
};

class MyTapjoy final : public Tapjoy {
public:
    static constexpr char SDK_KEY[] = "", OFFEREALL_NAME[] = "GetFreeTicket";

    MyTapjoy() : Tapjoy(SDK_KEY, OFFEREALL_NAME, true) {}
    static Tapjoy* GetInstance();  // makes one if there is none
};

}  // namespace vadrin::online
