// Roads and marches: both are searches that spread from a castle, ring by ring, and are then followed back.
#include <algorithm>

#include "game/state/app_data.h"
#include "game/village/map_chip.h"
#include "game/world/world_map.h"

namespace vadrin::world {

namespace {

/// The cells that can be reached from a start, each with the cell from which it was.
class Spread {
public:
    enum class Step { Closed, End, Onward };

    /// `judge` is asked once about each cell that the search comes to.
    template <class Judge>
    Spread(const WorldMap& map, Place start, Judge judge)
        : map_(map), from_(map.GetWidthNum() * map.GetHeightNum()) {
        From(start) = start;
        std::vector<Place> queue{start};
        for (size_t next = 0; next < queue.size(); ++next) {
            const Place at = queue[next];
            for (const Place& step : STEPS) {
                const Place to{at[0] + step[0], at[1] + step[1]};
                if (!map.CheckWorldInside(to[0], to[1]) || From(to)) continue;
                const Step verdict = judge(map.At(to[0], to[1]));
                if (verdict != Step::Closed) From(to) = at;
                if (verdict == Step::Onward) queue.push_back(to);
                if (verdict == Step::End) ends_.push_back(to);
            }
        }
    }

    const std::vector<Place>& GetEnds() const { return ends_; }

    /// From the start to a cell that was reached, with both.
    std::vector<Place> WayTo(Place end) {
        std::vector<Place> way{end};
        while (From(way.back()) != way.back()) way.push_back(From(way.back()).value());
        std::reverse(way.begin(), way.end());
        return way;
    }

private:
    std::optional<Place>& From(Place at) { return from_[at[1] * map_.GetWidthNum() + at[0]]; }

    const WorldMap& map_;
    Array<std::optional<Place>> from_;
    std::vector<Place> ends_;
};

Place PlaceOf(const LordData& lord) { return {lord.position_[0], lord.position_[1]}; }

/// `joints`: a digit for each side on which the road goes on.
int RoadChip(int joints) {
    for (int row = 0; row < AppData::WORLDROAD_TABLE.Length(); ++row) {
        if (AppData::Search(AppData::WORLDROAD_TABLE[row], joints) >= 0) {
            return AppData::WORLDCHIP_ROAD1 + row;
        }
    }
    return AppData::WORLDCHIP_ROAD1;
}

}  // namespace

void WorldMap::WorldMapRoadUpdate() {
    for (Cell& cell : cells_) cell.road = -1;
    for (const LordData& lord : Game().lordData_) {
        if (lord.state_ == LordData::STATE_COMPLETE && HasPlace(lord) && lord.autoConnect_) {
            WorldMapRoadUpdateBegin(lord.position_[0], lord.position_[1]);
        }
    }
    TileRoads();
    UpdateWorldMarchRoute();
    Game().resetOffscreenWorld_ = true;
}

// A search crosses no road, so each castle adds only what the earlier ones have left free.
void WorldMap::WorldMapRoadUpdateBegin(int xi, int yi) {
    const Table<LordData>& lords = Game().lordData_;
    Spread spread(*this, {xi, yi}, [&](const Cell& cell) {
        if (cell.road != -1 || !cell.move) return Spread::Step::Closed;
        const bool castle = cell.lord != -1 && lords[cell.lord]->autoConnect_;
        return castle ? Spread::Step::End : Spread::Step::Onward;
    });
    for (const Place& end : spread.GetEnds()) {
        LordData& lord = *lords[At(end[0], end[1]).lord];
        if (lord.state_ == LordData::STATE_UNFINDED) lord.ChangeState(LordData::STATE_FINDED);
        // Back from his gate, as far as the next cell on which somebody stands
        const std::vector<Place> way = spread.WayTo(end);
        for (auto at = way.rbegin() + 1; at != way.rend(); ++at) {
            Cell& cell = Edit((*at)[0], (*at)[1]);
            if (cell.lord != -1) break;
            cell.road = AppData::WORLDCHIP_ROAD1;
        }
    }
}

void WorldMap::TileRoads() {
    ForEachCell([&](int xi, int yi) {
        if (At(xi, yi).road == -1) return;
        int joints = 0;
        for (const Place& step : STEPS) {
            const Cell& next = At(xi + step[0], yi + step[1]);
            joints = joints << 4 | (next.road != -1 || next.lord != -1);
        }
        Edit(xi, yi).road = RoadChip(joints);
    });
}

void WorldMap::UpdateWorldMarchRoute() {
    AppData& game = Game();
    game.worldMapMarchRoute_ = Ints3(game.lordData_.Length());
    for (Ints2& route : game.worldMapMarchRoute_) route = Ints2(0);
    for (const LordData& lord : game.lordData_) {
        game.worldMapMarchRoute_[lord.id_] = FindMarchRoute(lord);
    }
}

// Along roads, and through no rival's castle. Where no road leads, the army goes straight.
Ints2 WorldMap::FindMarchRoute(const LordData& lord) const {
    const AppData& game = Game();
    const bool house = lord.type_ == LordData::TYPE_DAIMYO || lord.type_ == LordData::TYPE_TOKUGAWA;
    if (!house || lord.state_ != LordData::STATE_FINDED) return Ints2(0);
    if (!HasPlace(lord) || !HasPlace(*game.lordGeneral_)) return Ints2(0);

    const Place start = PlaceOf(*game.lordGeneral_);
    Spread spread(*this, start, [&](const Cell& cell) {
        if (cell.lord == lord.id_) return Spread::Step::End;
        if (cell.road != -1) return Spread::Step::Onward;
        if (cell.lord == -1) return Spread::Step::Closed;
        const LordData& host = *game.lordData_[cell.lord];
        const bool rival =
            host.type_ == LordData::TYPE_DAIMYO && host.state_ != LordData::STATE_COMPLETE;
        return rival ? Spread::Step::Closed : Spread::Step::Onward;
    });
    const std::vector<Place> way = spread.GetEnds().empty() ? std::vector{start, PlaceOf(lord)}
                                                            : spread.WayTo(spread.GetEnds()[0]);
    Ints2 route(static_cast<int>(way.size()));
    std::transform(way.begin(), way.end(), route.begin(), [](Place at) {
        return Ints{at[0], at[1]};
    });
    return route;
}

}  // namespace vadrin::world
