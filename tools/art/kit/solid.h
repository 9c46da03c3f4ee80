// Solids in exact isometric projection. Ground axes x (to the lower right) and y (to the lower
// left) and the height z all count in pixels; a cell is 30 x 30. Every face carries a texture that
// is asked in whole pixels of that face, so boards and tiles stay crisp at any place.
#pragma once
#include <functional>
#include <vector>

#include "canvas.h"

namespace art {

struct V3 {
    double x, y, z;
};

struct Texel {
    Ramp ramp = nullptr;
    int step = 0;
};  // no ramp: a hole

// u runs from the left end of the face; v up from its foot on walls, down from the ridge on roofs.
struct Spot {
    int u, v, w, h;
};
using Texture = std::function<Texel(Spot)>;

class Model {
public:
    // Upright faces: wallY looks to the lower left (lit), wallX to the lower right (in half shade).
    void WallY(double x0, double x1, double y, double z0, double z1, Texture t);
    void WallX(double x, double y0, double y1, double z0, double z1, Texture t);
    void Flat(double x0, double y0, double x1, double y1, double z, Texture t, int light = 1);
    void Box(double x0, double y0, double x1, double y1, double z0, double z1, Texture side,
             Texture top);
    // Walls of a house: a texture each for the lit side and the shaded side.
    void Walls(double x0, double y0, double x1, double y1, double z0, double z1, Texture left,
               Texture right);

    struct Roof {
        double x0, y0, x1, y1;  // the eaves
        double z;               // height of the upper eaves edge
        double pitch = 1;       // rise per pixel of depth; 1 and 1.5 give clean lines
        double thick = 2;
        Texture tiles, edge, gable;  // gable: the wall under a gable's end
        double inset = 3;            // how far that wall stands back from the roof's edge
        Texture barge = nullptr;     // boards along the gable; the edge texture if left out
    };
    void GableX(const Roof& r);  // ridge along x: big lit slope, gable end on the right
    void GableY(const Roof& r);  // ridge along y: gable end on the left, slope in half shade
    void Hip(const Roof& r,
             double gablet = 0);  // gablet: height of the small gable under the ridge
    void Shed(const Roof& r);     // one slope falling to the lower left

    // A flat picture facing the viewer, its foot's middle at the given point.
    void Stamp(const Canvas& c, V3 at);

    struct Style {
        bool rim = true;
        bool sun = true;     // solids throw shade on each other
        double reach = 0.6;  // length of the shadow on the ground, per pixel of height
        double limit = 34;   // how far along x that shadow may lie
        bool snow = false;   // it lies on all roofs, down to a ragged edge above the eaves
        bool turned =
            false;  // mirrored building, door to the lower right, light still from the left
    };
    // The box w x h with the drawing point at ox, oy: the top left corner of the front cell's box.
    Sprite Render(int w, int h, int ox, int oy, const Style& st) const;
    Sprite Render(int w, int h, int ox, int oy) const { return Render(w, h, ox, oy, Style()); }

private:
    struct Face {
        std::vector<V3> p;
        V3 n;
        double d;  // plane n.p = d
        V3 u;
        double u0;
        V3 v;
        double v0;
        int w, h, light, solid;
        Texture tex;
    };
    struct Prop {
        Canvas c;
        V3 at;
    };
    void Add(std::vector<V3> p, V3 n, V3 u, double u0, V3 v, double v0, int w, int h, int light,
             Texture t);
    bool Shaded(V3 p, V3 sun) const;
    static Texel SnowOn(Texel under, const Face& f, V3 at);
    std::vector<Face> faces_;
    std::vector<Prop> stamps_;
    int solid_ = 0;
};

}  // namespace art
