// The bar under the battlefield: who fights whom and who is ahead, a row for each soldier type, the villagers' faces,
// and over its edge what each side has lost to the acting corps.
#pragma once
#include "game/war_screen/corps_gauge.h"

namespace vadrin::battle {

class StatusBar {
public:
    explicit StatusBar(const Battle& battle);

    void Animate(const Layout& layout);  // once a frame, after the steps
    void Draw(Graphics& g, const Layout& layout) const;

    /// Of `width`, the player's share: by what is left of each army, not by their sizes.
    static int GetBalance(const Field& field, int width);

private:
    struct DamageTotal {
        int shown = 0;
        int frame = 0;  // of its swelling; 0 at rest
    };

    void DrawHead(Graphics& g, const Layout& layout) const;
    void DrawBalance(Graphics& g, const Layout& layout) const;
    void DrawRows(Graphics& g, const Layout& layout) const;
    void DrawHighlight(Graphics& g, const Layout& layout) const;
    void DrawRoster(Graphics& g, const Layout& layout) const;
    void DrawDamageTotal(Graphics& g, const Layout& layout, int side) const;

    const Battle& battle_;
    std::vector<CorpsGauge> gauges_;
    Array<DamageTotal> totals_ = Array<DamageTotal>(2);
    int loopCounter_ = 0;
};

/// Head and shoulders as in the war, standing on `y` and cut to `width` and the height of a line.
void DrawBust(Graphics& g, const Character& chara, int centreX, int y, int width);

}  // namespace vadrin::battle
