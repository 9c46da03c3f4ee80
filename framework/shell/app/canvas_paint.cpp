// The paint: one context for the screen, taken at its begin and given back at its end.
#include "framework/core/config.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/offscreen.h"
#include "framework/shell/app/canvas.h"
#include "framework/text/font.h"

namespace tovan::orrin::ui {

// Lends out a drawing context between a begin and its matching end. The begin methods take the
// caller's context or the screen's own through TakeGraphics, then PreparePaint resets it and makes
// it current; the end methods close its meshes and hand it to ReleaseGraphics. A non-null
// graphics_ means that the screen's context is in use, so each successful begin needs its end, or
// later requests with a null context get null. ProbeDepth draws a test picture to choose the depth
// bits.
Graphics* Canvas::BeginPaint() { return BeginPaint(graphics_, -1); }
void Canvas::EndPaint() { EndPaint(graphics_, -1); }

Graphics* Canvas::BeginPaint(Graphics* g, int meshId) {
    g = TakeGraphics(g);
    if (g && !g->IsRenderGUIMode()) g->BeginMeshes(meshId);
    return PreparePaint(g, meshId);
}

// Unlike BeginPaint it doesn't call BeginMeshes, and it is closed by EndAlterStaticRender, which
// ends the meshes in its own way.
Graphics* Canvas::BeginAlterStaticRender(Graphics* g, int meshId) {
    return PreparePaint(TakeGraphics(g), meshId);
}

/// The context given, or the screen's own; null while that one is painting already.
Graphics* Canvas::TakeGraphics(Graphics* g) {
    if (g) return g;
    if (graphics_) return nullptr;
    // The context is made at the first paint and kept for later ones, but initialised anew each
    // time.
    if (!graphicsBuffer_) graphicsBuffer_ = std::make_unique<Graphics>();
    graphics_ = graphicsBuffer_.get();
    graphics_->Init();
    return graphics_;
}

Graphics* Canvas::PreparePaint(Graphics* g, int meshId) {
    if (!g) return nullptr;
    g->ResetRender();
    g->SetFont(*defaultFont_);
    // Mesh -1 stands for all, so there is no single one to select.
    if (!g->IsRenderGUIMode() && meshId != -1) g->SetCurrentMeshManager(meshId);
    Graphics::SetCurrent(g);
    return g;
}

// Meshes are ended before the render itself is closed. A null from a refused begin may be passed
// in and does nothing.
void Canvas::EndPaint(Graphics* g, int meshId) {
    if (g && !g->IsRenderGUIMode()) g->EndMeshes(meshId);
    ReleaseGraphics(g);
}

void Canvas::EndAlterStaticRender(Graphics* g, int meshId) {
    if (g && !g->IsRenderGUIMode()) g->EndAlterMeshes(meshId);
    ReleaseGraphics(g);
}

void Canvas::ReleaseGraphics(Graphics* g) {
    if (!g) return;
    g->EndGLRender(true);
    // Only the screen's own context is marked free again; one that the caller brought remains the
    // caller's.
    if (g == graphics_) graphics_ = nullptr;
}

/// Whether the depth buffer can tell neighbouring rows apart: red and green ones must not run together.
void Canvas::ProbeDepth() {
    constexpr int SIZE = 10;
    // Set ahead of the test drawing; the low-depth setting forces 16 and skips the test.
    Offscreen::DepthBits = Graphics::DepthBits = Config::LOWDEPTH_TEST ? 16 : 24;
    if (Config::LOWDEPTH_TEST) return;

    auto makeImage = [](int32_t color) {
        Ref<Image> image =
            Image::CreateImage(SIZE, SIZE, Image::Format::RGB24, Image::Filter::Default);
        image->Clear(color);
        return image;
    };
    std::array<Ref<Image>, 2> rows{makeImage(Graphics::RED), makeImage(Graphics::LIME)};
    Ref<Image> target = makeImage(Graphics::BLACK);
    Offscreen::Render(*target, [&rows](Graphics& g, Offscreen& offscreen) {
        offscreen.Clear(0, 0, 0, 255);
        // Each picture is ten rows high and starts one row below the last, so it covers all but
        // one row of it. If later ones win, row 2 stays red and row 3 green.
        for (int y = 0; y < SIZE; ++y) g.DrawImage(rows[y % 2], 0, static_cast<float>(y));
        return true;
    });
    for (int y = 1; y < SIZE; ++y) {
        // One equal pair of neighbours in the middle column is enough to fall back to 16 bits.
        if (target->GetRGBPixel(SIZE / 2, y) == target->GetRGBPixel(SIZE / 2, y - 1)) {
            Offscreen::DepthBits = Graphics::DepthBits = 16;
            break;
        }
    }
    for (const Ref<Image>& image : {rows[0], rows[1], target}) image->Dispose();
}

// --- For developers

void Canvas::DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize,
                          int32_t textColor, int32_t bgColor, int anchor) {
    int width = g.StringWidth(text);
    // Text 100 wide, anchored right at 472, gets its box from 372. `fontSize` sets only the height
    // of the box, so the caller must have chosen a font of that size, as DrawDebugInfo does.
    int left = anchor & Graphics::ANCHOR_RIGHT ? x - width : x;
    g.SetColor(bgColor);
    g.FillRect(static_cast<float>(left), static_cast<float>(y + 1), static_cast<float>(width),
               static_cast<float>(fontSize));
    g.SetColor(textColor);
    g.DrawString(text, static_cast<float>(x), static_cast<float>(y), anchor);
}

void Canvas::DrawDebugInfo(Graphics& g) {
    if (!Config::DEBUG) return;
    FontScope font(g, 36);
    auto draw = [&](const std::string& text, int y) {
        DrawStringBG(g, text, GetWidth() - 8, y, 36, Graphics::WHITE,
                     Graphics::GetColorOfRGB(0, 0, 0, 128), Graphics::ANCHOR_RIGHT);
    };
    draw("Screen(" + std::to_string(GetWidth()) + "," + std::to_string(GetHeight()) + ")", 112);
    draw(GetControllerName(), 150);
}

}  // namespace tovan::orrin::ui
