// One side's half of a row of the war's bar: the tactic, the soldier, his corps's strength as a number and as a gauge.
// What it shows runs after what is true, and what is lost leaves with a flash.
#pragma once
#include "game/war/battle.h"
#include "game/war_screen/layout.h"

namespace vadrin::battle {

class CorpsGauge {
public:
    static constexpr int ROW_HEIGHT = 18, NAME_WIDTH = 42;
    static int RowY(const Layout& layout, int row) { return layout.height - 92 + ROW_HEIGHT * row; }

    CorpsGauge(const Battle& battle, int side, int soldierType);

    /// Once a frame. It fills while the armies are shown.
    void Animate(const Layout& layout);
    void Draw(Graphics& g, const Layout& layout, int loopCounter) const;
    void DrawEffects(Graphics& g) const;  // they leave the row: over all else

    int Shown() const { return soldierPowerShow_; }

private:
    struct Flash {  // a piece of the gauge that is gone
        int x, y, width;
        int age = 0;
    };
    struct LostTactic {  // its icon, thrown out of the bar
        int icon, x, y;
        int age;  // below 0 it waits for those before it
        int vy = -12;
    };
    /// Counted from the outer end of the row; the enemy's is mirrored.
    struct Places {
        int y, icon, soldier, number, gauge, gaugeWidth;
    };

    Places GetPlaces(const Layout& layout) const;
    void Follow(const Places& at);
    void ThrowLostTactics(const Places& at);
    void AgeEffects(const Layout& layout);

    const Battle& battle_;
    const Corps& corps_;
    const int side_, soldierType_;
    int soldierPowerShow_ = 0;
    int lostShown_ = 0;  // of the corps's lost tactics
    int lastGameWidth_ = 0;
    Vector<Flash> flashes_;
    Vector<LostTactic> lostTactics_;
};

}  // namespace vadrin::battle
