// What lies behind the title's logo: a road through the country, and up to three of the player's people who appear on
// it and run off, the camera after them.
#pragma once
#include <array>

#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::form {

class TitleLandscape {
public:
    /// A sprite that stands on the title. The landscape keeps them in the order of their depth.
    struct TitleObject {
        static constexpr int OBJTYPE_TITLE = 0;
        int type = OBJTYPE_TITLE, x = 0, y = 0, seb = 0, frame = 0, index = 0, wait = 0, count = 0;
    };

    TitleLandscape();  // draws its walkers by lot
    TitleLandscape(const TitleLandscape&) = delete;
    TitleLandscape& operator=(const TitleLandscape&) = delete;

    void AddTitleObj(const TitleObject& object);
    void Update();
    /// In a view of that size. One wider than 240 goes on at both sides.
    void Draw(Graphics& g, int width, int height);

    const Vector<Ref<Fighter>>& GetWalkers() const { return walkers_; }
    int GetCamera() const { return camX_; }

private:
    struct Layer;

    void AddWalker(int chara);
    void DrawLayer(Graphics& g, const Layer& layer, int width, int height) const;
    void DrawWalkers(Graphics& g, int x, int y);

    Vector<Ref<Fighter>> walkers_;
    Vector<TitleObject> objects_;
    ZSortLists lists_;
    int frame_ = 0;  // until they set out
    int camX_ = 0;   // how far the road has moved to the left
};

}  // namespace vadrin::form
