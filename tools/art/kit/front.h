// Buildings seen from the front, without any perspective. Walls and roofs carry the textures of the isometric ones.
#pragma once
#include "solid.h"

namespace art {

// x counts from the left, z up from the ground, in whole pixels. What comes later stands before the rest.
class Front {
public:
    Front(int w, int h) : w_(w), h_(h), texels_(size_t(w * h)) {}

    void Wall(int x0, int x1, int z0, int z1, const Texture& t);

    struct Roof {
        int x0, x1, z, high;  // the eaves, and what rises above them
        int hip;              // how far the ridge's ends lie from those of the eaves
        Texture tiles, edge;
        Ramp ridge = nullptr;  // a row of ridge tiles, if any
        double swing = 2.4;    // how far the corners rise
    };
    void Slope(const Roof& r);                       // its ridge runs along the front
    void Gable(const Roof& r, const Texture& wall);  // its ridge runs away from the viewer

    Canvas Drawn() const;  // with a rim in the darkest tone of what it borders

private:
    bool Inside(int x, int z) const { return x >= 0 && z >= 0 && x < w_ && z < h_; }
    Texel At(int x, int z) const { return Inside(x, z) ? texels_[size_t(z * w_ + x)] : Texel{}; }
    void Put(int x, int z, Texel t) {
        if (t.ramp && Inside(x, z)) texels_[size_t(z * w_ + x)] = t;
    }
    void ShadeBelow(int x, int eaves);

    int w_, h_;
    std::vector<Texel> texels_;
};

}  // namespace art
