// A territory of the village map. The village owns some of them and opens others.
#pragma once
#include <string>

#include "framework/core/java/vector.h"
#include "game/state/tables/base_data.h"

namespace vadrin::data {

class TerritoryData final : public BaseData {
public:
    static constexpr int STATE_UNFINDED = 0, STATE_FINDED = 1, STATE_OCCUPY = 2, STATE_PUBLIC = 3;
    static constexpr int FLAG_INIT_FIND = 1, FLAG_INIT_SELF = 2, FLAG_PUBLIC = 4, FLAG_CAPTURE = 8,
                         FLAG_VILLAGE = 16, FLAG_BATTLE = 32;

    void Load(const std::string& src);
    void NewGame();
    void ChangeState(int state);

    void Find();
    bool CheckTerm() override { return FindWhenDue(*this); }
    int GetTiming() const override { return timing_; }
    bool CheckNotFind() const override { return state_ == STATE_UNFINDED; }
    bool CheckVisible() const { return state_ == STATE_OCCUPY || state_ == STATE_PUBLIC; }

    // From its cells (game/village/territory_shape.cpp)
    void UpdateOutline();  // with neighborMapchips_ and rect_
    void UpdateCenter();   // the dry ground that is nearest to the middle of rect_
    void ForgetCells();

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);

    // From the table
    std::string name_;
    int ruler_ = 0;  // character
    int lord_ = 0;
    int cost_ = 0;
    int timing_ = 0;
    Ints2 termsScript_, findsScript_, execsScript_;
    std::string explain_;

    // From the map and in the present game
    struct Outline {
        int xi, yi;
        int sides;  // a bit for each direction in which other land lies
    };
    Vector<Ptr<MapChip>> mapchips_;          // all its cells
    Vector<Ptr<MapChip>> neighborMapchips_;  // those that touch other land
    Vector<Outline> outlines_;               // of the latter
    int area_ = 0;                           // flat cells
    Box rect_{};
    Ints center_ = Ints(2);  // cell {column, row}
    int state_ = STATE_UNFINDED;
    bool new_ = false;
    bool capture_ = false;
};

}  // namespace vadrin::data
