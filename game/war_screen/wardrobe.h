// Clothes, weapons, banners and scenery have a texture each, and each texture would be a draw in every frame. For the
// length of a war, those that it shows lie together on one atlas page.
#pragma once
#include "game/names.h"

namespace vadrin::battle {

class Field;

class Wardrobe {
public:
    explicit Wardrobe(const Field& field);
    ~Wardrobe();
    Wardrobe(const Wardrobe&) = delete;
    Wardrobe& operator=(const Wardrobe&) = delete;

private:
    void Take(Ptr<Image> image);
    void TakeAll(const ResourceManager& set);
    void TakeFigure(const Fighter& fighter);

    std::vector<Image*> images_;
};

}  // namespace vadrin::battle
