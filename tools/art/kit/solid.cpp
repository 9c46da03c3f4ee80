/*
 * Renders textured solids in an isometric view. The builders turn boxes, walls and roofs into flat
 * faces through Add, and Stamp keeps small pictures for the end. Render follows one line of sight
 * per pixel through the faces and keeps the nearest texel in `hits`, which later passes read for
 * rims, creases and stamps. The number in solid_ rises with each part, so that edges between parts
 * differ from edges within one.
 */
#include "solid.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {
double Dot(V3 a, V3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// x runs to the lower right, y to the lower left, z straight up. Adding the same amount to all
// three moves nothing on the picture: (1, 1, 1) points at the viewer.
double Sx(V3 p) { return 30 + p.x - p.y; }
double Sy(V3 p) { return (p.x + p.y) / 2 - p.z; }

// Even-odd test on the projected outline. An edge includes only one of its two ends, so a corner
// isn't counted twice, and level edges are skipped before the division.
bool Covers(const std::vector<V3>& poly, double x, double y) {
    bool in = false;
    for (size_t i = 0, j = poly.size() - 1; i < poly.size(); j = i++) {
        double xi = Sx(poly[i]), yi = Sy(poly[i]), xj = Sx(poly[j]), yj = Sy(poly[j]);
        if ((yi > y) != (yj > y) && x < (xj - xi) * (y - yi) / (yj - yi) + xi) in = !in;
    }
    return in;
}
// Little or nothing is seen of a gable roof's far slope. It ends with the wall, or its edge board would
// stand in the air like a pole.
double FarCut(const Model::Roof& r) { return r.gable ? std::max(0., 2 * r.inset - 2) : 0; }

// Points to the sun: walls that look towards y face it, those that look towards x turn away.
constexpr V3 SUN_ON_WALLS{-1, 1.1, 1.7};
}  // namespace

// The texture column of a point q is Dot(u, q) + u0, its row Dot(v, q) + v0. A face without a
// texture isn't stored at all, so it neither shows nor casts a shadow.
void Model::Add(std::vector<V3> p, V3 n, V3 u, double u0, V3 v, double v0, int w, int h, int light,
                Texture t) {
    if (!t) return;
    double d = Dot(n, p[0]);
    faces_.push_back({std::move(p), n, d, u, u0, v, v0, w, h, light, solid_, std::move(t)});
}

void Model::WallY(double x0, double x1, double y, double z0, double z1, Texture t) {
    Add({{x0, y, z0}, {x1, y, z0}, {x1, y, z1}, {x0, y, z1}}, {0, 1, 0}, {1, 0, 0}, -x0, {0, 0, 1},
        -z0, int(x1 - x0), int(z1 - z0), 0, t);
}
// Columns count from y1 down to y0, since a falling y runs to the right on the picture. These
// walls are one tone darker than those of WallY.
void Model::WallX(double x, double y0, double y1, double z0, double z1, Texture t) {
    Add({{x, y0, z0}, {x, y1, z0}, {x, y1, z1}, {x, y0, z1}}, {1, 0, 0}, {0, -1, 0}, y1, {0, 0, 1},
        -z0, int(y1 - y0), int(z1 - z0), -1, t);
}
void Model::Flat(double x0, double y0, double x1, double y1, double z, Texture t, int light) {
    Add({{x0, y0, z}, {x1, y0, z}, {x1, y1, z}, {x0, y1, z}}, {0, 0, 1}, {1, 0, 0}, -x0, {0, 1, 0},
        -y0, int(x1 - x0), int(y1 - y0), light, t);
}
// Only the three sides that face the viewer are made.
void Model::Box(double x0, double y0, double x1, double y1, double z0, double z1, Texture side,
                Texture top) {
    solid_++;
    WallY(x0, x1, y1, z0, z1, side), WallX(x1, y0, y1, z0, z1, side), Flat(x0, y0, x1, y1, z1, top);
}

void Model::Walls(double x0, double y0, double x1, double y1, double z0, double z1, Texture left,
                  Texture right) {
    solid_++;
    WallY(x0, x1, y1, z0, z1, left), WallX(x1, y0, y1, z0, z1, right);
}

void Model::GableX(const Roof& r) {
    solid_++;
    double ym = (r.y0 + r.y1) / 2, half = r.y1 - ym, zr = r.z + half * r.pitch, s = r.pitch,
           t = r.thick;
    // Straight down the picture, a step of 1 in y covers 1 + s pixels, so a texture row is one
    // pixel high. A half of 10 at pitch .5 gives 15 rows.
    int rows = int(half * (1 + s));
    Add({{r.x0, ym, zr}, {r.x1, ym, zr}, {r.x1, r.y1, r.z}, {r.x0, r.y1, r.z}}, {0, s, 1},
        {1, 0, 0}, -r.x0, {0, 1 + s, 0}, -ym * (1 + s), int(r.x1 - r.x0), rows, 0, r.tiles);
    // The far slope faces the viewer only below pitch 1, but a steeper one still casts shadows.
    const double yf = r.y0 + FarCut(r), zf = r.z + FarCut(r) * s;
    Add({{r.x0, ym, zr}, {r.x1, ym, zr}, {r.x1, yf, zf}, {r.x0, yf, zf}}, {0, -s, 1}, {1, 0, 0},
        -r.x0, {0, s - 1, 0}, ym * (1 - s), int(r.x1 - r.x0), rows, 1, r.tiles);
    WallY(r.x0, r.x1, r.y1, r.z - t, r.z, r.edge);
    // barge boards along the gable
    Add({{r.x1, ym, zr}, {r.x1, r.y1, r.z}, {r.x1, r.y1, r.z - t}, {r.x1, ym, zr - t}}, {1, 0, 0},
        {0, -1, 0}, r.y1, {0, s, 1}, -zr + t - s * ym, int(half), int(t), 0,
        r.barge ? r.barge : r.edge);
    // The texture row is the height above the board's sloping lower edge, so the texture follows
    // the roof.
    Add({{r.x1, ym, zr}, {r.x1, yf, zf}, {r.x1, yf, zf - t}, {r.x1, ym, zr - t}}, {1, 0, 0},
        {0, -1, 0}, ym, {0, -s, 1}, -zr + t + s * ym, int(half), int(t), 0,
        r.barge ? r.barge : r.edge);
    // The gable wall is a solid of its own, so that the overhanging roof can leave a dark line on
    // it.
    solid_++;
    // The roof's underside at the inset: z = 20, thick = 2, inset = 3 and pitch .5 give 20 - 2 +
    // 1.5 = 19.5.
    double i = r.inset, z0 = r.z - t + i * s;
    Add({{r.x1 - i, r.y1 - i, z0}, {r.x1 - i, ym, zr - t}, {r.x1 - i, r.y0 + i, z0}}, {1, 0, 0},
        {0, -1, 0}, r.y1 - i, {0, 0, 1}, -z0, int(r.y1 - r.y0 - 2 * i), int(zr - t - z0), -1,
        r.gable);
}

// GableX with x and y exchanged; the near slope now looks towards x and is a tone darker.
void Model::GableY(const Roof& r) {
    solid_++;
    double xm = (r.x0 + r.x1) / 2, half = r.x1 - xm, zr = r.z + half * r.pitch, s = r.pitch,
           t = r.thick;
    int rows = int(half * (1 + s));
    Add({{xm, r.y0, zr}, {xm, r.y1, zr}, {r.x1, r.y1, r.z}, {r.x1, r.y0, r.z}}, {s, 0, 1},
        {0, -1, 0}, r.y1, {1 + s, 0, 0}, -xm * (1 + s), int(r.y1 - r.y0), rows, -1, r.tiles);
    const double xf = r.x0 + FarCut(r), zf = r.z + FarCut(r) * s;
    Add({{xm, r.y0, zr}, {xm, r.y1, zr}, {xf, r.y1, zf}, {xf, r.y0, zf}}, {-s, 0, 1}, {0, -1, 0},
        r.y1, {s - 1, 0, 0}, xm * (1 - s), int(r.y1 - r.y0), rows, 1, r.tiles);
    WallX(r.x1, r.y0, r.y1, r.z - t, r.z, r.edge);
    Add({{xm, r.y1, zr}, {r.x1, r.y1, r.z}, {r.x1, r.y1, r.z - t}, {xm, r.y1, zr - t}}, {0, 1, 0},
        {1, 0, 0}, -xm, {s, 0, 1}, -zr + t - s * xm, int(half), int(t), 0,
        r.barge ? r.barge : r.edge);
    Add({{xm, r.y1, zr}, {xf, r.y1, zf}, {xf, r.y1, zf - t}, {xm, r.y1, zr - t}}, {0, 1, 0},
        {1, 0, 0}, -r.x0, {-s, 0, 1}, -zr + t + s * xm, int(half), int(t), 0,
        r.barge ? r.barge : r.edge);
    solid_++;
    double i = r.inset, z0 = r.z - t + i * s;
    Add({{r.x1 - i, r.y1 - i, z0}, {xm, r.y1 - i, zr - t}, {r.x0 + i, r.y1 - i, z0}}, {0, 1, 0},
        {1, 0, 0}, -r.x0 - i, {0, 0, 1}, -z0, int(r.x1 - r.x0 - 2 * i), int(zr - t - z0), 0,
        r.gable);
}

// `g` is the height of an upright gablet at the ridge's end, 0 for none. The pitch must not be 0,
// as g is divided by it.
void Model::Hip(const Roof& r, double g) {
    solid_++;
    // The ridge runs along the longer side; all slopes have one pitch.
    double s = r.pitch, t = r.thick, half = std::min(r.x1 - r.x0, r.y1 - r.y0) / 2,
           zr = r.z + half * s;
    bool alongX = r.x1 - r.x0 >= r.y1 - r.y0;
    double gx = alongX ? g / s : 0, gy = alongX ? 0 : g / s;  // a gablet lengthens the ridge
    // A roof of 40 by 20 with pitch .5 has its ridge from 10 to 30, or with g = 2 from 6 to 34. On
    // a square without a gablet a and b coincide.
    V3 a{r.x0 + half - gx, r.y0 + half - gy, zr}, b{r.x1 - half + gx, r.y1 - half + gy, zr};
    int rows = int(half * (1 + s));
    if (alongX) {
        double yr = a.y, zg = zr - g;
        Add({a,
             b,
             {r.x1 - half + gx, yr + g / s, zg},
             {r.x1, r.y1, r.z},
             {r.x0, r.y1, r.z},
             {r.x0 + half - gx, yr + g / s, zg}},
            {0, s, 1}, {1, 0, 0}, -r.x0, {0, 1 + s, 0}, -yr * (1 + s), int(r.x1 - r.x0), rows, 0,
            r.tiles);
        // Rows count from where the ridge would end without a gablet. Both slopes thus show the
        // same row at the same height, and the tiles meet at the hip.
        Add({{b.x, yr + g / s, zg}, {r.x1, r.y1, r.z}, {r.x1, r.y0, r.z}, {b.x, yr - g / s, zg}},
            {s, 0, 1}, {0, -1, 0}, r.y1, {1 + s, 0, 0}, -(r.x1 - half) * (1 + s), int(r.y1 - r.y0),
            rows, -1, r.tiles);
        if (g > 0)
            Add({{b.x, yr + g / s, zg}, b, {b.x, yr - g / s, zg}}, {1, 0, 0}, {0, -1, 0},
                yr + g / s, {0, 0, 1}, -zg, int(2 * g / s), int(g), -1, r.gable);
    } else {
        double xr = a.x, zg = zr - g;
        Add({a,
             b,
             {xr + g / s, b.y, zg},
             {r.x1, r.y1, r.z},
             {r.x1, r.y0, r.z},
             {xr + g / s, a.y, zg}},
            {s, 0, 1}, {0, -1, 0}, r.y1, {1 + s, 0, 0}, -xr * (1 + s), int(r.y1 - r.y0), rows, -1,
            r.tiles);
        Add({{xr - g / s, b.y, zg}, {r.x0, r.y1, r.z}, {r.x1, r.y1, r.z}, {xr + g / s, b.y, zg}},
            {0, s, 1}, {1, 0, 0}, -r.x0, {0, 1 + s, 0}, -(r.y1 - half) * (1 + s), int(r.x1 - r.x0),
            rows, 0, r.tiles);
        if (g > 0)
            Add({{xr - g / s, b.y, zg}, b, {xr + g / s, b.y, zg}}, {0, 1, 0}, {1, 0, 0},
                -xr + g / s, {0, 0, 1}, -zg, int(2 * g / s), int(g), 0, r.gable);
    }
    if (s < 1 && g == 0) {  // a flat roof shows its far slopes too
        Add({a, {b.x, a.y, zr}, {r.x1, r.y0, r.z}, {r.x0, r.y0, r.z}}, {0, -s, 1}, {1, 0, 0}, -r.x0,
            {0, -1, 0}, a.y + 3, int(r.x1 - r.x0), rows, 1, r.tiles);
        Add({a, {a.x, b.y, zr}, {r.x0, r.y1, r.z}, {r.x0, r.y0, r.z}}, {-s, 0, 1}, {0, -1, 0}, r.y1,
            {-1, 0, 0}, a.x + 3, int(r.y1 - r.y0), rows, 1, r.tiles);
    }
    WallY(r.x0, r.x1, r.y1, r.z - t, r.z, r.edge), WallX(r.x1, r.y0, r.y1, r.z - t, r.z, r.edge);
}

// One slope from y0 down to y1, so it rises with the full depth: 12 deep at pitch .5 is 6 high.
void Model::Shed(const Roof& r) {
    solid_++;
    double s = r.pitch, d = r.y1 - r.y0, zr = r.z + d * s, t = r.thick;
    Add({{r.x0, r.y0, zr}, {r.x1, r.y0, zr}, {r.x1, r.y1, r.z}, {r.x0, r.y1, r.z}}, {0, s, 1},
        {1, 0, 0}, -r.x0, {0, 1 + s, 0}, -r.y0 * (1 + s), int(r.x1 - r.x0), int(d * (1 + s)), 0,
        r.tiles);
    WallY(r.x0, r.x1, r.y1, r.z - t, r.z, r.edge);
    Add({{r.x1, r.y0, zr}, {r.x1, r.y1, r.z}, {r.x1, r.y1, r.z - t}, {r.x1, r.y0, zr - t}},
        {1, 0, 0}, {0, -1, 0}, r.y1, {0, s, 1}, -zr + t - s * r.y0, int(d), int(t), -1, r.edge);
}

void Model::Stamp(const Canvas& c, V3 at) { stamps_.push_back({c, at}); }

Texel Model::SnowOn(Texel under, const Face& f, V3 q) {
    // How far from the lower edge the snow ends, for two columns each. With h = 15 and u = 0 the
    // end is 15 - 4 = 11: snow down to row 10, a darker row 11, the bare face below. Adding 160
    // keeps the index from going negative for columns a little left of 0.
    constexpr int edge[] = {4, 3, 3, 4, 5, 6, 5, 4, 3, 2, 3, 4, 4, 5, 4, 3};
    int u = int(std::floor(Dot(f.u, q) + f.u0)), v = int(std::floor(Dot(f.v, q) + f.v0)),
        end = f.h - edge[(u / 2 + 160) % 16];
    if (f.h < 8) return {ramp::SNOW, 4};
    if (v > end || (under.ramp == std::string_view(ramp::DARK_WOOD) && under.step == 0))
        return under;  // holes stay open
    return {ramp::SNOW, v == end ? 2 : under.step <= 2 && v > 3 ? 3 : 4};
}

// Looks from p towards the sun. Covers works on the picture, which is enough because q already
// lies in the face's plane. Textures aren't asked, so their holes cast shade too.
bool Model::Shaded(V3 p, V3 sun) const {
    for (auto& f : faces_) {
        double along = Dot(f.n, sun);
        if (std::abs(along) < 1e-6) continue;
        double t = (f.d - Dot(f.n, p)) / along;
        // Leaves out the face that p lies on, where t is about 0, and those close by.
        if (t < 0.7) continue;
        V3 q{p.x + t * sun.x, p.y + t * sun.y, p.z + t * sun.z};
        if (Covers(f.p, Sx(q), Sy(q))) return true;
    }
    return false;
}

Sprite Model::Render(int w, int h, int ox, int oy, const Style& st) const {
    struct Hit {
        Ramp ramp = nullptr;
        int step = 0, solid = -1, face = -1;
        // The t of the line of sight, larger when nearer. The line starts on the ground and climbs
        // by 1 per step, so this is also the point's height.
        double depth = -1e9;
    };
    std::vector<Hit> hits(size_t(w) * h);
    auto at = [&](int x, int y) -> Hit {
        return x < 0 || y < 0 || x >= w || y >= h ? Hit{} : hits[size_t(y) * w + x];
    };
    Sprite s{Canvas(w, h), Canvas(w, h), ox, oy};
    // A turned building is drawn with the light from the other side, then mirrored.
    auto sun = [&](V3 v) { return st.turned ? V3{v.y, v.x, v.z} : v; };
    // Swapping x and y allows for the mirroring at the end.
    V3 onWalls = sun(SUN_ON_WALLS), onGround = sun({-st.reach, st.reach * .15, 1});

    for (int py = 0; py < h; py++)
        for (int px = 0; px < w; px++) {
            double x = px - ox + .5, y = py - oy + .5;
            // The ground point seen at this pixel. For x = 40, y = 20 it is (25, 15); back again,
            // 30 + 25 - 15 = 40 and (25 + 15) / 2 = 20.
            V3 ground{y + (x - 30) / 2, y - (x - 30) / 2, 0}, p{};
            Hit& hit = hits[size_t(py) * w + px];
            for (auto& f : faces_) {
                double facing = f.n.x + f.n.y + f.n.z;
                if (facing < 1e-6 || !Covers(f.p, x, y)) continue;
                double t = (f.d - Dot(f.n, ground)) / facing;  // one step to the viewer = (1,1,1)
                // Of faces equally deep, the one added first stays.
                if (t <= hit.depth + 1e-3) continue;
                V3 q{ground.x + t, ground.y + t, t};
                Texel e = f.tex({int(std::floor(Dot(f.u, q) + f.u0 + 1e-4)),
                                 int(std::floor(Dot(f.v, q) + f.v0 + 1e-4)), f.w, f.h});
                // A hole: the line of sight goes on to other faces.
                if (!e.ramp) continue;
                // Swaps 0 and -1, so that the two kinds of wall trade their brightness; a light of
                // 1 stays.
                int light = st.turned && f.light < 1 ? -1 - f.light : f.light;
                if (st.snow && f.n.z > 0) e = SnowOn(e, f, q);
                hit = {e.ramp, e.step + light, f.solid, int(&f - faces_.data()), t}, p = q;
            }
            if (hit.ramp && st.sun && Shaded(p, onWalls)) hit.step--;
            if (!hit.ramp && (st.turned ? ground.y : ground.x) < st.limit &&
                Shaded(ground, onGround))
                s.shadow.Set(px, py, '#');
        }
    Canvas holes = s.shadow;  // seams between faces let single pixels of light through
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) {
            int n = 0;
            for (auto [dx, dy] : {std::pair{1, 0}, {0, 1}, {0, -1}, {-1, 0}})
                n += holes.Get(x + dx, y + dy) == '#' || at(x + dx, y + dy).ramp;
            if (!at(x, y).ramp && n >= 3) s.shadow.Set(x, y, '#');
            // A shadow pixel with at most one shaded or covered neighbour is a speck and goes.
            if (n <= 1) s.shadow.Set(x, y, '.');
        }

    // `a` must be the left pixel's face, looking towards y, and `b` the right one's, looking
    // towards x.
    auto hipEdge = [&](int a, int b) {
        if (a < 0 || b < 0 || a == b || faces_[size_t(a)].solid != faces_[size_t(b)].solid)
            return false;
        const V3 &p = faces_[size_t(a)].n, &q = faces_[size_t(b)].n;
        return p.z > 0 && q.z > 0 && p.y > 0 && q.x > 0;
    };
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) {
            Hit a = at(x, y);
            if (!a.ramp) {
                if (!st.rim) continue;
                // rim outside the silhouette, in the darkest tone of what it borders
                Hit n;
                // Where several parts border the pixel, the nearest one gives the colour.
                for (auto [dx, dy] : {std::pair{1, 0}, {0, 1}, {0, -1}, {-1, 0}})
                    if (Hit b = at(x + dx, y + dy); b.ramp && b.depth > n.depth) n = b;
                if (n.ramp) s.pic.Set(x, y, Pick(n.ramp, 0)), s.shadow.Set(x, y, '.');
                continue;
            }
            // a nearer solid just above or beside leaves a dark line
            bool crease = false;
            // Looks above and to the sides, not below. The margin of 1.6 keeps small steps in
            // depth from drawing lines.
            for (auto [dx, dy] : {std::pair{0, -1}, {-1, 0}, {1, 0}})
                if (Hit b = at(x + dx, y + dy);
                    b.ramp && b.solid != a.solid && b.depth > a.depth + 1.6)
                    crease = true;
            // two slopes of one roof meet under a row of ridge tiles
            Hit r = at(x + 1, y), l = at(x - 1, y);
            // The hip is two pixels wide, light on its left and dark on its right.
            if (!crease && hipEdge(a.face, r.face)) {
                s.pic.Set(x, y, Pick(a.ramp, 4));
                continue;
            }
            if (!crease && hipEdge(l.face, a.face)) {
                s.pic.Set(x, y, Pick(a.ramp, 1));
                continue;
            }
            // Outside creases no surface goes below tone 1. In a crease a step of 2 falls to 0 and
            // one of 4 to 1; Pick lifts what is below 0.
            s.pic.Set(x, y, Pick(a.ramp, crease ? std::min(a.step - 2, 1) : std::max(a.step, 1)));
        }

    for (auto& m : stamps_) {
        double depth = m.at.z;  // rough, but right for props that stand before a wall
        int fx = int(std::floor(Sx(m.at))) + ox - m.c.w / 2,
            fy = int(std::floor(Sy(m.at))) + oy - m.c.h;
        for (int j = 0; j < m.c.h; j++)
            for (int i = 0; i < m.c.w; i++) {
                char c = m.c.Get(i, j);
                int x = fx + i, y = fy + j;
                if (c == '.' || x < 0 || y < 0 || x >= w || y >= h) continue;
                // As depth equals height, each row of a stamp counts as deep as it is high. The
                // top row of one 10 high at z = 0 gives way only to depths over 11, the bottom row
                // to those over 2.
                if (at(x, y).depth > depth + m.c.h - j + 1) continue;
                s.pic.Set(x, y, c), s.shadow.Set(x, y, '.');
            }
    }
    return st.turned ? s.Mirrored(60) : s;
}

}  // namespace art
