// A few seconds in which the village screen shows something by itself: land opens, a castle falls, a chest rattles.
// The screen makes a scene as it enters the scene's state, steps it once a tick and drops it when the state changes. A
// scene ends by changing the state itself; its time is the screen's frame_, which is 1 in the first step.
#pragma once
#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::village {
class ZSortLists;
}

namespace vadrin::form {

/// Which scene, and what it is about. It may have to wait until another one is over.
struct SceneRequest {
    int state = 0;
    Ptr<TerritoryData> territory = nullptr;  // that opens or is captured
    Ptr<LordData> lord = nullptr;            // who appears
    Ptr<MapChip> casket = nullptr;           // the chest's cell
};

class Scene {
public:
    explicit Scene(GameForm& screen) : screen_(screen) {}
    virtual ~Scene() = default;
    Scene(const Scene&) = delete;
    Scene& operator=(const Scene&) = delete;

    /// All that changes the game happens in these two: a frame may go unpainted.
    virtual void Step() = 0;
    virtual void Confirm() {}  // the select key, after the step
    /// A tap anywhere counts as the select key.
    virtual bool TakesTaps() const { return false; }

    /// Records for the village's normal list, which roofs and people may hide.
    virtual void AddToScene(ZSortLists&) const {}
    virtual Ptr<const MapChip> GetOpenChest() const { return nullptr; }  // shown with its lid open
    virtual void PaintOnMap(Graphics&) const {}  // over the map's picture, in pixels of the map
    virtual void Paint(Graphics&) const {}       // over the screen and its bars

protected:
    GameForm& screen_;
};

/// The screen is in the request's state already.
Ref<Scene> MakeScene(GameForm& screen, const SceneRequest& request);

/// Settles the war just fought, if any, and sends the army home. Called whenever the screen comes up, in its first state.
void ReturnFromWar(GameForm& screen);

}  // namespace vadrin::form
