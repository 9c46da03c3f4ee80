// What a developer has with Config::ORRIN_EDITOR: a right mouse button that hurries the game on, and a
// screen that plays a phone with a sensor housing.
#pragma once
#include <cstdint>

#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::ui {

/// Held, it is the key 4. The second press of a double click makes the game's clock run ahead instead, the
/// faster the longer it is held, until it is let go or another form comes on top.
class RightButton {
public:
    void Update(bool isDown, Canvas& canvas);  // once a frame
    bool IsGameSkip() const { return isDown_ && !isSkipping_; }
    bool IsTimeSkip() const { return isDown_ && isSkipping_; }
    /// The time skipped so far, in the middle of the surface.
    void Draw(Graphics& g, SurfaceBase& surface) const;

private:
    void Skip();
    void Press();
    void Release();
    void ForgetClicks();

    bool isDown_ = false;
    int64_t pressTime_ = 0, releaseTime_ = 0;  // of the first click; 0: there was none
    bool isSkipping_ = false;
    int skipCount_ = 0;  // frames
    const FormBase* skipForm_ = nullptr;
    int64_t timeSkipBeginTime_ = 0;  // by the game's clock
};

/// Both only while the plugin reports a screen without a bezel.
void MoveSensorHousing();  // a click on it takes it to the other side
void DrawSensorHousing(Graphics& g);

}  // namespace tovan::orrin::ui
