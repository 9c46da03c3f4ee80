// Short animations on the village map and the world map: smoke, dust, sparks, earned money, fireworks. The session owns
// them, the tick advances them, the pictures show them. Only fireworks are saved, since a thrown ball brings money.
#pragma once
#include <array>
#include <span>

#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::village {

struct Firework {
    static constexpr int ROCKET = 0, BALL = 1;
    struct Place {
        int x = 0, y = 0, h = 0;  // a point of the ground, and how far above it
    };

    int type = ROCKET;
    int frame = 0, length = 0;  // ticks so far, and of the flight
    Place start, goal;
};

class MapEffects {
public:
    static constexpr int EFF_SURPLUS = 0;  // the one kind that lies over the scene

    /// Money that rises over the place where it was earned.
    void AddEffectSurplus(int xi, int yi, int x, int y, int value);

    // These lie in the scene, behind roofs and people: at a point of the ground and `h` pixels above it.
    void AddEffectSteam(int x, int y, int h);
    void AddEffectDestructRun(int x, int y, int h);
    void AddEffectMine(int x, int y, int h, int seb, int speed);
    void AddEffectTerritory(int x, int y, int h);
    void AddEffectConstructSmoke(int x, int y, int h);
    void AddEffectWorldSmoke(int x, int y, int h);
    void AddEffectWorldExplosion(int x, int y, int h);

    void AddFirework(const Firework& firework) { fireworks_.Add(firework); }

    // One tick of the amounts, of the effects in the scene, and of the fireworks. A ball that lands brings its money.
    void UpdateEffect();
    void UpdateEffect3D();
    void UpdateFireworks();

    void ClearEffect() { effect_.Clear(); }
    void ClearEffect3D() { objects_.Clear(); }

    void DrawEffect(Graphics& g, int camX, int camY) const;
    /// Enters those of one map into the normal list: of the village only what meets `clip`.
    void DrawEffect3D(ZSortLists& lists, const Box& clip, bool worldMode = false) const;
    std::span<const Firework> GetFireworks() const { return fireworks_.elementData(); }

    void SerializeFireworks(OutputStream& os) const;
    void DeserializeFireworks(InputStream& is);  // throws for a damaged block

private:
    struct Surplus {
        int xi, yi, x, y, value;
        int frame = 0;
    };
    struct SceneEffect {
        int kind;  // AppData::EFF3D_
        int x, y, h;
        int seb;
        int speed = 1;  // frames a tick
        int frame = 0;
    };

    Vector<Surplus> effect_;
    Vector<SceneEffect> objects_;
    Vector<Firework> fireworks_;
};

}  // namespace vadrin::village
