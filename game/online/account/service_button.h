// The buttons of account, ranking and migration: pictures of the framework at half their size, which
// swell and light up while they are held.
#pragma once
#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

struct ServiceButton {
    int value;  // of its touches
    int shape;  // the animation whose first frame can be touched

    bool Has(const TouchEvent& e) const {
        return e.component && e.component->id == GameView::ID_DLGSEL && e.component->value == value;
    }

    /// At a place of the view, whatever the origin is.
    void Draw(Graphics& g, int x, int y, int picture) const {
        const Ref<Seb> seb = Tovanlib::GetSeb(picture);
        if (!seb) return;
        const OriginScope view(g, -g.GetOriginFX(), -g.GetOriginFY());
        {
            const bool held = GameView::GetInstance()->CheckTouch(GameView::ID_DLGSEL, value);
            std::optional<BlendModeScope> light;
            if (held) light.emplace(g, Graphics::BLEND_COLOR, Graphics::Argb(0x80FFFFFF));
            const float scale = held ? 0.5f * 1.1f : 0.5f;
            const MatrixScope scaled(g, Matrix::ScaleTemporary(scale, scale));
            seb->Draw(g, x, y);
        }
        const Sprite area = Tovanlib::GetSeb(shape)->GetSprite(0, 0);
        GameView::AddTouch(g, GameView::ID_DLGSEL, x + area.TransX / 2, y + area.TransY / 2,
                           area.W / 2, area.H / 2, value);
    }
};

}  // namespace vadrin::online
