// The scenes there are, and what several of them share. Each class is known to its own source alone.
#pragma once
#include <string>

#include "game/screen/scenes/scene.h"

namespace vadrin::form {

// land_scenes.cpp
Ref<Scene> MakeLandOpens(GameForm& screen, TerritoryData& land);
Ref<Scene> MakeCapture(GameForm& screen, TerritoryData& land);
Ref<Scene> MakeFirstDeed(GameForm& screen);

// village_scenes.cpp
Ref<Scene> MakeJoin(GameForm& screen);
Ref<Scene> MakeChest(GameForm& screen, MapChip& cell);

// world_scenes.cpp
Ref<Scene> MakeLordAppears(GameForm& screen, LordData& lord);
Ref<Scene> MakeAnimalFreed(GameForm& screen, LordData& lord);
Ref<Scene> MakeCastleFalls(GameForm& screen, LordData& lord);

/// What a chest holds. Its banner stays until the player takes it.
struct Prize {
    static constexpr int WAITS = 17, TAKEN = 20, GONE = 25;  // ticks of the banner

    int GetIcon() const;
    /// For each step of the scene: time stands still at the open banner.
    static void Hold(int& frame);
    /// For the select key. True: it has been taken now, and the banner closes.
    bool Take(int& frame, int report) const;
    void DrawBanner(Graphics& g, const GameForm& screen, int y) const;

    int item = -1;  // -1: money
    int money = 0;
};

/// The village has this piece of armour: in store, or somebody wears it.
bool OwnsArmor(const ItemData& armor);

}  // namespace vadrin::form
