// What the player holds while he changes the village: a model to build, a road to lay, the hammer, or a facility on
// its way to another place. It knows for every cell whether it can be used there, and does the work when he confirms.
// It acts on the cell under the village's cursor.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::form {

class Tool {
public:
    explicit Tool(GameForm& screen) : screen_(screen) {}

    // ---- Taking it up (tool.cpp). Each brings the screen into its state.

    void BuildMode(int model, int frame);
    void DestructMode();
    void ReplaceMode(Ptr<MapChip> from);  // none: the player has yet to pick a facility
    void PutAway();

    // ---- Where it can be used. False or BUILDINFO_NG outside of the map.

    bool IsPermitted(int xi, int yi) const;
    int GetBuildInfo(int xi, int yi) const;  // why not, while something is to be placed
    /// The model may cover this cell, wherever its anchor is.
    bool IsInArea(int xi, int yi) const;

    // ---- Turning

    bool CanRotate() const;
    void RotateBuildModel();
    void AutoRotateBuild();  // mines face their slope, bridges their bank

    // ---- Straight runs, from a start to the cursor

    bool HasStart() const { return buildRoadStartX_ != -1; }
    void ClearStart() { buildRoadStartX_ = buildRoadStartY_ = -1; }
    std::vector<Ptr<MapChip>> GetBuildRoadList() const;  // its cells on the village's land
    int GetBuildRoadPrice() const;
    int GetDestructRoadPrice() const;

    // ---- Using it (tool_work.cpp)

    /// The select key. Gives the reason when it was refused: then nothing has changed.
    std::string Use();
    void Tick();  // lets the message about the last building pass

    bool HoldsFacility() const { return replaceFromX_ != -1; }  // that is being moved
    Ptr<MapChip> GetReplaceFrom() const;                        // its anchor, or none

    int buildNo_ = -1, buildFrame_ = 0;  // the model in the hand
    int buildRoadStartX_ = -1, buildRoadStartY_ = -1;
    int replaceFromX_ = -1, replaceFromY_ = -1;
    int buildEffectWait_ = 0;  // the bar tells what has just been built
    // Of the blinking preview and of the pulse under it; frames, 0 to 19
    int constructBlinkWait_ = 0, buildTouchFrame_ = 0;

private:
    struct Permission {
        static Permission Of(bool usable);
        int info;  // BUILDINFO_
        bool area;
    };

    void Enter(int state);
    template <class Judge>
    void JudgeCells(Judge judge);
    void UpdateBuildPermissions();
    bool FaceTheLand();
    Permission At(int xi, int yi) const;
    ChipModel& Model() const;
    std::array<bool, 2> GetRotateBuildBridge() const;  // which of its frames reach a bank

    std::string Build(MapChip& cell);
    void Turn(MapChip& anchor);
    void Rebuild(MapChip& from, const MapChip& to);
    std::string BuildRoad(MapChip& cell);
    std::string Destruct(MapChip& cell);
    std::string DestructRoad();
    std::string PickUp(MapChip& cell);
    std::string PutDown(MapChip& cell);
    void BuildBefore() {}  // the map needs no preparing
    void BuildAfter(ChipModel& model);

    GameForm& screen_;
    std::vector<Permission> permissions_;  // row by row
    int columns_ = 0;
    int destructRoadModel_ = -1;
    Place buildEffect_{-1, -1};
};

}  // namespace vadrin::form
