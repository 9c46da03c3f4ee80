// The surfaces of the screen together: the touch dispatch of a frame, drawing, registration. The game's
// subclass owns the surfaces, lists them in drawing order and lays them out; the canvas holds the manager.
#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "framework/core/java/vector.h"
#include "framework/names.h"
#include "framework/shell/app/paint_mode.h"
#include "framework/shell/input/key_event.h"

namespace tovan::orrin::surface {

class SurfaceManagerBase {
public:
    SurfaceManagerBase();
    virtual ~SurfaceManagerBase();
    SurfaceManagerBase(const SurfaceManagerBase&) = delete;
    SurfaceManagerBase& operator=(const SurfaceManagerBase&) = delete;

    /// Place, size and scale of every surface for the present screen; called before every paint.
    virtual void AdjustSurfaceLayout() = 0;
    virtual void Draw(Graphics& g);
    virtual void DrawComponents(Graphics& g);  // shows every touch rectangle, for developers

    /// The surface being drawn, null outside of drawing.
    static Ptr<SurfaceBase> CurrentSurface();
    Vector<SurfaceBase*>& GetSurfaceList() { return surfaceList_; }

    void ClearTouchComponent();
    void BeginTouchRegist(Graphics& g);
    void EndTouchRegist(Graphics& g);
    /// Offers the touches since the last call to the rectangles of the last paint, highest priority first.
    void DoEvents();
    std::array<int, 4> GetBoundingRect() const;  // x, y, width, height around all surfaces

    void OnKeyDown(int32_t key);
    void OnKeyUp(int32_t key);
    void OnKeyDown(host::Key keyCode, const KeyEvent& event);
    void OnKeyUp(host::Key keyCode, const KeyEvent& event);

    /// Wraps the drawing of every surface and form in a GL render block.
    static void SetAutoGLRender(bool use, bool clipEnable);
    static bool IsAutoGLRender();

    // The screen is never turned by this program.
    void CheckScreenRotation(bool skip = false);
    void DisposeRotatingBuffer();
    bool CheckRotatingBuffer() const { return false; }
    bool CheckNativeRotation() const { return true; }
    bool IsRotating() const { return false; }

protected:
    Vector<SurfaceBase*> surfaceList_;  // the first is drawn first

private:
    std::vector<TouchComponent*> components_;  // of all surfaces, during a dispatch
    PaintMode paintMode_;
};

}  // namespace tovan::orrin::surface
