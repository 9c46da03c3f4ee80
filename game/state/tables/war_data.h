// Three small tables of the war: pictures of equipment, things that fly, and the requests of the court.
#pragma once
#include <string>

#include "game/state/tables/base_data.h"

namespace vadrin::data {

/// One picture that a piece of equipment adds to a figure.
class EquipImageData final : public BaseData {
public:
    static constexpr int FLAG_HEADGEAR = 1;

    void Load(const std::string& src);

    std::string tag_;        // what it is, for whoever edits the table
    int resource_ = 0;       // equipment set
    int image_ = 0;          // picture in it
    int brocketOffset_ = 0;  // pixels down, on people with Character::FLAG_BROCKET
    bool replace_ = false;   // takes the place of the person's own clothes of that kind
    int depthBase_ = 0;      // layer of the figure
    int depthOffset_ = 0;    // order in the layer
};

/// Arrows, bullets, stars and bombs.
class FlightData final : public BaseData {
public:
    static constexpr int TYPE_ARROW = 0, TYPE_STAR = 1, TYPE_BULLET = 2, TYPE_MISSILE = 3,
                         TYPE_BOMB = 4, TYPE_BALL = 5;
    static constexpr int FLAG_BULLET = 1;

    void Load(const std::string& src);
    bool CheckExplosion() const { return type_ == TYPE_MISSILE || type_ == TYPE_BOMB; }

    int type_ = 0;
    int sebR_ = 0, sebL_ = 0;  // animations of resFlight_, by where it flies
    int image_ = 0;
    int speed_ = 0;
};

/// What the imperial court asks for at a level.
class ImperialData final : public BaseData {
public:
    void Load(const std::string& src);

    int level_ = 0;
    int bonusItem_ = 0, bonusItemNum_ = 0;  // -1: money
    Ints2 joinCharacters_;
    Ints2 battleScript_, winScript_;
};

}  // namespace vadrin::data
