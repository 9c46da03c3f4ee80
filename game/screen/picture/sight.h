// All that the pictures of village and world map know of the screen that shows them, as plain values: they can be
// painted without a screen, and can't change it. Places are pixels of the map that is shown.
#pragma once
#include <array>
#include <functional>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::form {
class Scene;
}

namespace vadrin::picture {

struct Sight {
    /// What the player is doing, as far as the picture cares.
    enum class Mode { Watch, Build, Road, Destruct, Replace, Catch, Scene, World, WorldScene };

    /// What the screen shows now.
    static Sight Of(const GameForm& screen);

    bool ShowsWorld() const { return mode == Mode::World || mode == Mode::WorldScene; }

    Mode mode = Mode::Watch;
    int frame = 0;           // ticks since it began
    int loopCounter = 0;     // frames of the screen
    bool top = true;         // no window lies above it
    bool sceneMode = false;  // a scene wants nothing to distract from it
    bool showCursor = true;  // neither that nor a fade
    Ptr<const Scene> scene;

    struct View {
        Box area{};       // of the map
        int scale = 100;  // percent
        bool operator==(const View&) const = default;
    } view;

    struct Cursor {
        std::array<int, 2> at{};
        bool awake = false;  // it has moved a short while ago
        Ptr<MapChip> chip;
        Ptr<Human> focus;  // pointed at, or with `tracking` followed
        bool tracking = false;
    } cursor;

    /// What the player holds while he builds, lays roads, pulls down or moves.
    struct Hand {
        Ptr<ChipModel> model;
        int frame = 0;
        int blink = 0, pulse = 0;  // frames, 0 to 19: of the model, and of the cell under it
        bool justBuilt = false;
        bool permitted = false;  // it may act on the cursor's cell
        bool started = false;    // a run has its first cell, a facility is picked up
        std::function<bool(int xi, int yi)> inArea;  // the model may cover this cell
        std::vector<Ptr<MapChip>> run;               // from the first cell to the cursor
    } hand;

    struct World {
        int focusId = -1;                  // the lord in the panel
        int markLord = -1, markFrame = 0;  // tapped once; frames since then
        bool touched = false;              // a finger is on the map
        bool gliding = false;              // the camera, after a drag
        bool beaten = false;               // the scene is that of his defeat
    } world;
};

}  // namespace vadrin::picture
