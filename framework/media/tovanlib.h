// The framework's own pictures, packaged as "tovanlib.dat" and loaded when they are first asked for.
#pragma once
#include "framework/core/java/ref.h"

namespace tovan::orrin::ui {

class Tovanlib {
public:
    // Sprite animations.
    static constexpr int BUTTON_LANGUAGE = 0, CONNECTING_BG = 1, CONNECTING_ANIM = 2, BALLOON = 3;
    static constexpr int Window = 4, ScreenCursor = 5, Mascot = 6, IPhoneX = 7;
    static constexpr int ButtonMigration = 8, DataTransfer = 9, Linked = 10, Unlinked = 11;
    static constexpr int Ranking = 12;

    /// The set; empty when the archive is missing.
    static ResourceManager& resource();
    /// One of its animations; none when the archive is missing.
    static Ref<Seb> GetSeb(int32_t number);
    static void Dispose();

    /// A turning wheel with its middle at (x, y), on a plate when `bg`.
    static void DrawConnectingAnim(Graphics& g, float x, float y, bool bg);
    static void DrawButtons(Graphics&, float, float, int32_t, int32_t, bool) {}  // no controller
};

}  // namespace tovan::orrin::ui
