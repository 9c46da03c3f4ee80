// Somebody on the village map: a villager who lives and works here, or a visitor who comes to buy. The session
// owns them all (CreateHuman, RemoveHuman). A person acts only through the command queue; whenever that is empty,
// Control does the work of the present state or decides what comes next.
#pragma once
#include <array>

#include "framework/core/java/ref.h"
#include "game/names.h"
#include "game/village/people/cargo.h"
#include "game/village/people/command_queue.h"
#include "game/village/people/figure.h"
#include "game/village/people/place_in_line.h"
#include "game/village/people/purchases.h"
#include "game/village/people/trail.h"

namespace vadrin::village {

class Human : public Opcodes, public Errands {
public:
    static constexpr int TYPE_VILLAGER = 0, TYPE_TRAVELER = 1, TYPE_ANIMAL = 2, TYPE_END = 3;
    static constexpr int STATE_NORMAL = 0, STATE_HIDE = 1, STATE_WORKSHOP = 2, STATE_IDLE = 3,
                         STATE_REMOVED = 4, STATE_HOME = 5, STATE_VISIT = 6, STATE_LOGGING = 7,
                         STATE_MINING = 8, STATE_END = 9;
    /// On the way out; without effect; came in by an entrance; has fetched the tool of the hut.
    static constexpr int FLAG_EXIT = 2, FLAG_TRACE = 4, FLAG_ENTER = 8, FLAG_HATCHET = 16,
                         FLAG_PICKAXE = 32;
    static constexpr int DIR_UP = 0, DIR_RIGHT = 1, DIR_DOWN = 2, DIR_LEFT = 3;

    static constexpr float BASE_SPEED = 2.23f;  // pixels a tick: a cell in 15 ticks
    /// Limits of the searches for a shop and for a place to deliver to, in cells.
    static constexpr int MOVE_RANGE = 21, WORK_RANGE = 10;
    /// Hundredths of a point, each tick.
    static constexpr int STAMINA_WORK = -6, STAMINA_IDLE = -1, STAMINA_WALK = -2,
                         STAMINA_SLOPE = -10;
    /// Ticks unseen after coming out of a building, while the door is in the way.
    static constexpr int DOOR_TICKS = 7;

    /// A blank for Deserialize.
    Human();
    /// A new person with the game's next id, at (0, 0) and in no list yet.
    Human(int type, int characterIndex);
    Human(const Human&) = delete;
    Human& operator=(const Human&) = delete;
    /// Marks the person as gone; the object lives on while the session does.
    void Dispose();

    // ---- Each tick: first Control for everybody, then Update and RecordPosition. See TickPeople.

    void Control();
    void Action();                // the decision of somebody who has nothing to do
    [[nodiscard]] bool Update();  // false: has left, and is to be removed
    void RecordPosition();

    // ---- Who and where

    Ptr<Character> GetCharacter() const;       // none for index -1
    Ptr<ResourceManager> GetResource() const;  // of the bodies
    int GetGender() const;
    bool Check(int bits) const { return (flag_ & bits) != 0; }  // any of them

    /// Also drawn there at once.
    void SetPosition(float x, float y, int dir);
    void SetPosition(Place place, int dir);
    Place GetPixel() const;     // x_ and y_, truncated
    Place GetLocation() const;  // the cell underfoot
    /// That cell itself, not its building's anchor; none off the map.
    Ptr<MapChip> GetMapChip() const;
    Ptr<Building> GetBuilding() const;  // on that cell, or none

    int GetPowerMax() const;  // what the house gives
    void AddStamina(int hundredths);
    float GetMoveSpeed() const;
    int GetCarryMax() const;

    // ---- Changes of situation

    /// Goods are unloaded on entering the workshop and lost on entering the house.
    void ChangeState(int state);
    /// Leaves the waiting line; those behind look ahead soon.
    void ClearQueue();
    void ClearScript() { script_.ClearScript(); }
    /// Gives up errand, commands and visit.
    void ReturnQueue();
    /// Gives up everything and sets out for the house, taking the nearest free one if need be. `fukidashi`: says
    /// so when there is none.
    void ReturnHome(bool fukidashi = true);
    /// Sets out for the exit gate and leaves the game there.
    void ReturnExit(bool clearScript = true);
    /// Leaves the present workplace for this one, or for none. Its worker so far is out of work.
    void SetWorkshop(Ptr<Building> workshop);
    void LeaveWorkshop();  // and stands idle

    // ---- To be seen (figure.cpp)

    bool Visible() const;
    int GetHeight() const;  // of the ground underfoot, in pixels
    void SetFukidashi(int number, int ticks);

    // ---- The record in a save (human_record.cpp). Reading changes nothing but this person, and throws
    // IOException for whatever can't be.

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is, int saveVersion);
    /// Once the map is read: finds the buildings and checks the places.
    void DeserializeFinal(const Map& map);

    int id_ = 0;  // no two people of a game have the same
    int characterIndex_ = -1;
    int type_ = TYPE_VILLAGER;
    int state_ = STATE_NORMAL;
    int flag_ = 0;

    float x_ = 0, y_ = 0;    // the feet, in pixels of the map
    float vx_ = 0, vy_ = 0;  // this tick's step
    int h_ = 0;              // above the ground
    int drawX_ = 0, drawY_ = 0;
    int dir_ = DIR_DOWN;
    int headDir_ = -1;   // -1: as the body
    int frame_ = 0;      // of the present state's animation; it also times the work
    int hideCount_ = 0;  // ticks still unseen
    int fukidashiNo_ = -1, fukidashiTime_ = 0, fukidashiTimeMax_ = 0;

    int power_ = 0, powerDecimal_ = 0;  // stamina, and hundredths on top

    Ptr<Building> house_, workshop_;
    Ptr<Building> visit_;  // where a visitor is going or buying
    int exitGate_ = 0;     // among the map's gates

    int searchHomeCount_ = 0;   // decisions without a house, round and round
    int factoryIdleCount_ = 0;  // times there was nothing to work with
    int jobSearchWait_ = 0;     // ticks at home until the next look for work

    CommandQueue script_;
    Cargo cargo_;
    PlaceInLine line_;
    Purchases purchases_;
    Figure figure_;

private:
    bool IsWalking() const { return vx_ != 0 || vy_ != 0; }
    void AdvanceFrame();
    void FaceTheWay();
    void SpendStamina();
    void GiveUpWhenExhausted();

    AppData& apdat_;
    Trail trail_;
    // Places in the map's list of buildings, between Deserialize and DeserializeFinal
    int deserializeVisit_ = -1, deserializeWorkshop_ = -1, deserializeHouse_ = -1;
};

}  // namespace vadrin::village
