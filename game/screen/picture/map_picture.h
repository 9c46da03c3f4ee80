// The picture between the two bars of the village screen: the village or, in the states of the world map, the land of
// the lords with its panel. It is painted off screen, in pixels of the map, and stretched over the view; that is the
// zoom. The screen makes one each time it begins and drops it when it ends.
//
// What seldom changes is painted anew only after AppData::resetOffscreen_ has been set. Changing from one map
// to the other, scrolling and zooming don't need that.
#pragma once
#include <functional>
#include <memory>

#include "game/names.h"
#include "game/screen/picture/sight.h"
#include "game/screen/picture/village_picture.h"
#include "game/screen/world/lord_panel.h"
#include "game/screen/world/world_picture.h"

namespace vadrin::picture {

class MapPicture {
public:
    explicit MapPicture(const GameForm& screen);
    /// `look` is asked before every painting, from the off-screen pass too.
    explicit MapPicture(std::function<Sight()> look);
    ~MapPicture();
    MapPicture(const MapPicture&) = delete;
    MapPicture& operator=(const MapPicture&) = delete;

    /// Once in each frame in which the screen is on top: piles that bounce, balloons that pass while time stands still.
    static void Animate();
    /// Over the view; for the world map with the lord's panel, his mark and the clouds in the corners.
    void Draw(Graphics& g);
    /// Fills the off-screen that `g` paints with a colour that no picture has, and asks for its ground anew.
    void InitOffscreen(Graphics& g) const;

    // The answer to a touch: what was picked swells and fades.
    void AddRipple(const Human& human);
    void AddRipple(const MapChip& cell, const ChipModel& model, int frame);
    void AddRipple(const LordData& lord);

    int CountStaticRenders() const { return staticRenders_; }

private:
    /// All that the camera can come to see of one of the maps.
    struct Ground {
        bool world = false;
        Box area{};
        bool operator==(const Ground&) const = default;
    };

    static Ground GetGround(const Sight& sight);
    void StaticRender(Graphics& g, const Sight& sight);
    bool RenderGameScreen(Graphics& g);
    bool AreStaticsStale(const Sight& sight) const;

    std::function<Sight()> look_;
    VillagePicture village_;
    WorldPicture world_;
    LordPanel panel_;
    Ground ground_;  // in the static layer
    Sight::View painted_;
    int staticRenders_ = 0;
    std::shared_ptr<Offscreen> offGameScreen_;
};

}  // namespace vadrin::picture
