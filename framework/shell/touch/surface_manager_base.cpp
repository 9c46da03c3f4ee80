/*
 * Passes the work of a frame from one list of surfaces to the surfaces themselves. Rectangles are
 * registered between BeginTouchRegist and EndTouchRegist, and DoEvents later gathers those of all
 * surfaces into one list, so that a rectangle can take a touch before another surface is asked.
 * Painting runs forward through the surfaces, while keys and the end of a dispatch run backward,
 * from the one drawn last. The current surface and the GL switches are variables of this file and
 * so shared by all managers.
 */
#include "framework/shell/touch/surface_manager_base.h"

#include <algorithm>

#include "framework/bridge/web_box.h"
#include "framework/core/config.h"
#include "framework/core/profiler.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/editor_aids.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_option.h"

namespace tovan::orrin::surface {

namespace {

SurfaceBase* currentSurface = nullptr;
bool autoGLRender = false;
bool autoGLRenderClipEnable = false;

}  // namespace

SurfaceManagerBase::SurfaceManagerBase() = default;
SurfaceManagerBase::~SurfaceManagerBase() = default;

Ptr<SurfaceBase> SurfaceManagerBase::CurrentSurface() { return currentSurface; }

void SurfaceManagerBase::SetAutoGLRender(bool use, bool clipEnable) {
    autoGLRender = use;
    autoGLRenderClipEnable = clipEnable;
}
bool SurfaceManagerBase::IsAutoGLRender() { return autoGLRender; }

void SurfaceManagerBase::Draw(Graphics& g) {
    for (SurfaceBase* surface : surfaceList_) {
        auto sample = Profiler::BeginSample("Surface");
        g.ResetRender();
        // The switch is read again after OnDraw, so it must not change while a surface draws, or
        // the begin and end of the block would no longer pair.
        if (autoGLRender) g.BeginGLRender(autoGLRenderClipEnable);
        try {
            ResetScope drawing(currentSurface, surface);
            surface->OnDraw(g);
        } catch (...) {
            // An exception from OnDraw must not leave the GL block open. It then goes on to the
            // caller, so later surfaces and the overlays are not drawn in this pass.
            if (autoGLRender) g.EndGLRender(false);
            throw;
        }
        if (autoGLRender) g.EndGLRender(false);
    }
    DrawSensorHousing(g);
    if (Config::DEBUG && !surfaceList_.IsEmpty()) paintMode_.Draw(g, *surfaceList_.FirstElement());
    WebBox::DrawOverlays(g);
    if (Config::ORRIN_EDITOR && !surfaceList_.IsEmpty())
        Canvas::GetInstance()->DrawTimeSkip(g, *surfaceList_.FirstElement());
}

void SurfaceManagerBase::DrawComponents(Graphics& g) {
    for (SurfaceBase* surface : surfaceList_) {
        float s = surface->GetScaleRatio() / 100;
        for (int i = surface->GetComponentLength() - 1; i >= 0; --i) {
            TouchComponent& c = *surface->GetComponent(i);
            // Turns units of the surface into whole screen pixels: at a ratio of 150, s is 1.5 and
            // 33 units give 49.5, cut to 49. The surface's own position is already in pixels and
            // is added unscaled.
            auto scaled = [s](int units) {
                return static_cast<float>(static_cast<int>(s * static_cast<float>(units)));
            };
            float x = static_cast<float>(surface->GetX()) + scaled(c.x);
            float y = static_cast<float>(surface->GetY()) + scaled(c.y);
            g.SetColor(0, 255, 255);
            g.SetRenderMode(Graphics::OP_ADD, 32, 223);
            g.FillRect(x, y, scaled(c.width), scaled(c.height));
            g.SetRenderMode();
            g.SetColor(255, 0, 0);
            g.DrawRect(x, y, scaled(c.width) - 1, scaled(c.height) - 1);
        }
    }
}

void SurfaceManagerBase::ClearTouchComponent() {
    for (SurfaceBase* surface : surfaceList_) surface->ClearTouchComponent();
}

void SurfaceManagerBase::BeginTouchRegist(Graphics& g) {
    // Once, ahead of the loop: the options belong to no single surface, so a release per surface
    // could take away what an earlier one has just set up.
    TouchOption::ReleaseAll();
    for (SurfaceBase* surface : surfaceList_) surface->BeginTouchRegist(g);
}

void SurfaceManagerBase::EndTouchRegist(Graphics& g) {
    for (SurfaceBase* surface : surfaceList_) surface->EndTouchRegist(g);
}

// Every surface has to begin before the first offer, because the offers mix the surfaces. If A
// registered a1 (priority 1) and a2 (2), and B registered b1 (1), the sorted list is a1, b1, a2
// and the offers go to a2, b1, a1.
void SurfaceManagerBase::DoEvents() {
    for (SurfaceBase* surface : surfaceList_) surface->DoBegin();
    components_.clear();
    for (SurfaceBase* surface : surfaceList_) {
        for (int i = 0; i < surface->GetComponentLength(); ++i)
            components_.push_back(surface->GetComponent(i));
        surface->ProcessTouchDown();
    }
    // The highest priority first; among equal ones what was drawn last, and so lies on top.
    SortByPriority(components_);
    for (auto component = components_.rbegin(); component != components_.rend(); ++component) {
        // The first rectangle that answers true ends the offers for all surfaces, not just its
        // own. DoEnd still follows for each of them.
        if ((*component)->surface_->DoEvent(**component)) break;
    }
    for (int i = surfaceList_.Size() - 1; i >= 0; --i) surfaceList_.ElementAt(i)->DoEnd();
    MoveSensorHousing();
    if (!surfaceList_.IsEmpty()) paintMode_.Update(*surfaceList_.FirstElement());
}

std::array<int, 4> SurfaceManagerBase::GetBoundingRect() const {
    if (surfaceList_.IsEmpty()) return {0, 0, 0, 0};
    const SurfaceBase& first = *surfaceList_.FirstElement();
    // Starting from the first surface instead of 0 keeps the screen origin out of the result. With
    // 100 x 50 at (10, 20) and 100 x 40 at (60, 0) it is {10, 0, 150, 70}.
    int left = first.GetX(), top = first.GetY(), right = left, bottom = top;
    for (const SurfaceBase* surface : surfaceList_) {
        left = std::min(left, surface->GetX());
        top = std::min(top, surface->GetY());
        right = std::max(right, surface->GetX() + surface->GetWidth());
        bottom = std::max(bottom, surface->GetY() + surface->GetHeight());
    }
    return {left, top, right - left, bottom - top};
}

// No surface can stop a key: each one gets it, as in the three methods below.
void SurfaceManagerBase::OnKeyDown(int32_t key) {
    for (int i = surfaceList_.Size() - 1; i >= 0; --i) surfaceList_.ElementAt(i)->OnKeyDown(key);
}
void SurfaceManagerBase::OnKeyUp(int32_t key) {
    for (int i = surfaceList_.Size() - 1; i >= 0; --i) surfaceList_.ElementAt(i)->OnKeyUp(key);
}
void SurfaceManagerBase::OnKeyDown(host::Key keyCode, const KeyEvent& event) {
    for (int i = surfaceList_.Size() - 1; i >= 0; --i)
        surfaceList_.ElementAt(i)->OnKeyDown(keyCode, event);
}
void SurfaceManagerBase::OnKeyUp(host::Key keyCode, const KeyEvent& event) {
    for (int i = surfaceList_.Size() - 1; i >= 0; --i)
        surfaceList_.ElementAt(i)->OnKeyUp(keyCode, event);
}

void SurfaceManagerBase::CheckScreenRotation(bool) {}
void SurfaceManagerBase::DisposeRotatingBuffer() {}

}  // namespace tovan::orrin::surface
