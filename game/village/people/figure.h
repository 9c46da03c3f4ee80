// How a person was last seen: the records of body, shadow and smoke that go into the village's scene, and where the
// head is. The village's picture renews it in every frame; no rule of the game depends on it. All places are pixels of
// the map.
#pragma once
#include <array>
#include <optional>
#include <span>

#include "game/names.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::village {

class Figure {
public:
    /// Out of sight: no records, and the head is taken to be where the feet are.
    void Hide(const Human& human);
    void UpdatePaintInfo(const Human& human);

    /// The body comes first. There may be none, even in sight: somebody who is about to appear.
    std::span<const GameObject> GetPaintInfo() const { return {paintInfo_.data(), paintNum_}; }
    /// Where the body was drawn.
    std::array<int, 2> GetFoot() const { return {paintInfo_[0].x, paintInfo_[0].y}; }
    std::optional<Box> GetBoundingRect() const;  // none: no body is seen, not even a swimmer's
    int GetHeadTop2() const;                     // by the usual height of the body's animation

    /// Effects of the map that rise from the head. The only type is MapEffects::EFF_SURPLUS, with an amount of money.
    void AddEffect(const Human& human, int type, std::span<const int> values) const;
    void AddEffectSurplus(const Human& human, int value) const;

    bool draw_ = false;  // in sight
    int headCenterX_ = 0, headTopY_ = 0;

private:
    void AddPaintInfo(const GameObject& record) { paintInfo_.at(paintNum_++) = record; }
    void Appear(const Human& human, int ticks);
    void Work(const Human& human);
    void FindHead();

    std::array<GameObject, 4> paintInfo_{};  // body, shadow, balloon, smoke
    size_t paintNum_ = 0;
};

}  // namespace vadrin::village
