// The picture, the transforms and the life of an off-screen; offscreen_pass.cpp paints.
#include "framework/render/offscreen.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/render/blur_effect.h"
#include "framework/render/graphics.h"
#include "framework/render/mat4.h"
#include "framework/render/mesh_manager.h"
#include "framework/shell/app/i_application.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

constexpr int SMALLEST_SIDE = 32;
// What every device draws; for more it is asked.
constexpr int SAFE_SIDE = 1024, LARGEST_SIDE = 8192;

// Not owning: an off-screen enters at the end of its creation and must be erased before its memory
// goes.
std::vector<Offscreen*> offscreens;  // all that are shown
// Shared by all off-screens and asked for at most once, by AdjustDensity.
int largestSide = -1;                // of a picture; -1: not asked yet

}  // namespace

int Offscreen::DepthBits = 24;
float Offscreen::lowDepthScaling_ = 1;

// A density below 1 is raised to 1, as UpdateLayout divides by it.
Offscreen::Offscreen(Making, RenderMethod dynamicRender, RenderMethod staticRender,
                     GetLayoutMethod layout, int density)
    : dynamicRender_(std::move(dynamicRender)),
      staticRender_(std::move(staticRender)),
      getLayout_(std::move(layout)),
      density_(std::max(density, 1)),
      useDensity_(density_),
      staticTransformGen_(Translation(0, 0, 0)),
      dynamicTransform_(Translation(0, 0, 0)) {}

Offscreen::~Offscreen() {
    try {
        // Dispose may have to switch threads and can throw there, which must not leave a
        // destructor. Erasing the pointer is the least that has to happen, or the list would keep
        // a dead object.
        if (!dispose_) Dispose();
    } catch (const std::exception&) {
        // The program is ending: the main thread takes no more work, and shows nothing.
        std::erase(offscreens, this);
    }
}

std::shared_ptr<Offscreen> Offscreen::CreateOffscreen(RenderMethod dynamicRender,
                                                      RenderMethod staticRender,
                                                      GetLayoutMethod layout, int order,
                                                      int density) {
    // The lambda works on this function's parameters by reference, so it has to finish before the
    // function returns.
    return IApplication::RunOnUiThread(
        [&] {
            auto made =
                std::make_shared<Offscreen>(Making(), std::move(dynamicRender),
                                            std::move(staticRender), std::move(layout), density);
            made->order_ = order;
            // The layout is asked for before the object is listed; if that throws, no pointer
            // stays behind in the list.
            made->UpdateLayout(true);
            offscreens.push_back(made.get());
            return made;
        },
        true);
}

// Takes the off-screen off the list and marks it at once, so no later pass picks it up, while its
// resources may have to wait.
void Offscreen::Dispose() {
    IApplication::RunOnUiThread(
        [this] {
            if (!dispose_) std::erase(offscreens, this);
            dispose_ = true;
            isEmpty_ = true;
            // During a paint, Release would destroy the render methods and the picture while they
            // are in use.
            if (paints_ == 0) Release();  // else at the end of the paint
        },
        true);
}

// The layout method stays, but UpdateLayout no longer calls it once `dispose_` is set.
void Offscreen::Release() {
    graDynamics_ = nullptr;
    graStatics_ = nullptr;
    lastMaterials_.clear();
    blurObject_ = nullptr;
    isBlurRunning_ = false;
    dynamicRender_ = staticRender_ = nullptr;
    if (image_) image_->Dispose();
    image_ = nullptr;
}

void Offscreen::DisposeAll() {
    while (!offscreens.empty()) offscreens.back()->Dispose();
}

// Pictures are painted by order; what their methods dispose of lives on to the end of its own pass.
void Offscreen::RunPasses() {
    static std::vector<std::shared_ptr<Offscreen>> shown;
    // Drops what a pass cut short by an exception may have left in the static list.
    shown.clear();
    for (Offscreen* offscreen : offscreens) {
        // None: a worker has let it go, and waits for this thread to dispose of it.
        if (std::shared_ptr<Offscreen> kept = offscreen->weak_from_this().lock())
            shown.insert(std::ranges::upper_bound(shown, kept->order_, {}, &Offscreen::order_),
                         kept);
    }
    // All layouts are settled before the first paint, so a picture that draws another finds it at
    // its new size. Both loops walk the copy, since the methods called may create or dispose of
    // off-screens and so change the original list.
    for (const std::shared_ptr<Offscreen>& offscreen : shown) offscreen->UpdateLayout(false);
    for (const std::shared_ptr<Offscreen>& offscreen : shown) offscreen->Render();
    // Lets go of the references; an off-screen dropped by everyone else during the pass is
    // destroyed here.
    shown.clear();
}

int Offscreen::GetWidth() const { return image_ ? image_->GetWidth() : 0; }
int Offscreen::GetHeight() const { return image_ ? image_->GetHeight() : 0; }

void Offscreen::UpdateLayout(bool force) {
    if (dispose_ || !getLayout_) return;
    Layout layout = getLayout_();
    const int before =
        std::exchange(useDensity_, AdjustDensity(layout.width, layout.height, density_));
    // The picture may keep its size after rounding though the density changed, so the statics are
    // marked for painting here and not left to Resize.
    if (useDensity_ != before) staticRenderd_ = false;
    Resize(useDensity_ * layout.width, useDensity_ * layout.height, layout.format, layout.filter,
           force);
    // Users of the picture reckon in layout units: 1024 pixels at density 2 count as 512.
    image_->SetStandardResolution(GetWidth() / useDensity_, GetHeight() / useDensity_);
}

// Lowers the density until the longer side fits. With a limit of 4096, 1500 by 800 at density 4
// would need 6000, at 3 still 4500, and ends at 2 with 3000. It stops at 1 even if that is too
// large; MakePicture then cuts the sides.
int Offscreen::AdjustDensity(int width, int height, int density) {
    // The width of a trial picture tells the limit. Sides up to SAFE_SIDE never cause the
    // question, and until it is asked no density is lowered.
    if (largestSide == -1 && std::max(width, height) * density > SAFE_SIDE)
        largestSide = host::get().gpu->target(LARGEST_SIDE, 1, host::Format::ARGB32)->width();
    int use = density;
    while (largestSide != -1 && use > 1 && std::max(width, height) * use > largestSide) --use;
    static bool warned = false;
    if (use != density && Config::DEBUG && !warned) {
        Log::Info("オフスクリーンの解像度が最大サイズを超えたため、density が " +
                  std::to_string(density) + " から " + std::to_string(use) + " へ低下しました。");
        warned = true;
    }
    return use;
}

// True only if a new picture was made, whose content must then be painted; false also after
// disposal.
bool Offscreen::Resize(int width, int height, Image::Format format, Image::Filter filter,
                       bool force) {
    return IApplication::RunOnUiThread(
        [&] { return !dispose_ && MakePicture(width, height, format, filter, force); }, true);
}

bool Offscreen::MakePicture(int width, int height, Image::Format format, Image::Filter filter,
                            bool force) {
    if (format == Image::Format::Default) format = Image::DEFAULT_FORMAT;
    if (filter == Image::Filter::Default) filter = Image::DEFAULT_FILTER;
    width = std::max(Image::GetPowerOf2Value(width), SMALLEST_SIDE);
    height = std::max(Image::GetPowerOf2Value(height), SMALLEST_SIDE);
    if (largestSide != -1) {  // a larger one comes back cut, and would be asked for again and again
        width = std::min(width, largestSide);
        height = std::min(height, largestSide);
    }
    const auto hostFormat = static_cast<host::Format>(format);
    // Compares the rounded and capped sides, since those are what the existing picture was made
    // with.
    const bool anew = force || !image_ || width != GetWidth() || height != GetHeight() ||
                      image_->GetImage()->format() != hostFormat;
    if (anew) {
        if (image_) image_->Dispose();
        image_ = MakeRef<Image>(host::get().gpu->target(width, height, hostFormat));
        isEmpty_ = clear_ = true;
        // The contexts are made with the first picture and outlive later changes of size.
        if (!graDynamics_) graDynamics_ = std::make_unique<Graphics>(*this, true);
        if (!graStatics_) graStatics_ = std::make_unique<Graphics>(*this, false);
    }
    // Set on a kept picture too, so another filter alone doesn't cost a new one.
    image_->SetFilterMode(filter);
    image_->SetAlphaType(Image::IsAlphaFormat(format) ? Image::ALPHATYPE_ALPHATEST
                                                      : Image::ALPHATYPE_OPAQUE);
    return anew;
}

void Offscreen::SetBlur(bool blur) {
    // Setting the same value again leaves the blur's frame count alone. Switching off keeps the
    // effect object for the next time; Release frees it.
    if (blur == blur_ || dispose_) return;
    if (blur && !blurObject_) blurObject_ = std::make_unique<BlurEffect>();
    blur_ = isBlurRunning_ = blur;
    blurFrame_ = 0;
    if (blur) image_->ClearTasks();
}

// Only the shift is multiplied by the density, and y and depth change sign: at density 2, x 10, y
// 5, depth 100 shift by 20, -10, -100. The scales replace the diagonal and leave the shift as it
// is.
host::Mat4 Offscreen::GetTransform(float x, float y, float depth, float scaleX,
                                   float scaleY) const {
    auto density = static_cast<float>(useDensity_);
    host::Mat4 matrix = Translation(x * density, -(y * density), -depth);
    matrix.m[0] = scaleX;
    matrix.m[5] = scaleY;
    return matrix;
}

void Offscreen::SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    SetStaticsTransform(GetTransform(x, y, depth, scaleX, scaleY));
}

// Discards all transforms set by id, so the general one has to be set before them.
void Offscreen::SetStaticsTransform(const host::Mat4& matrix) {
    staticTransformGen_ = matrix;
    staticTransform_.clear();
}

void Offscreen::SetMultiStaticsTransform(int id, int x, int y, int depth, float scaleX,
                                         float scaleY) {
    SetMultiStaticsTransform(id, GetTransform(static_cast<float>(x), static_cast<float>(y),
                                              static_cast<float>(depth), scaleX, scaleY));
}

void Offscreen::SetMultiStaticsTransform(int id, const host::Mat4& matrix) {
    auto slot = static_cast<size_t>(id);
    // Ids are indices from 0. Skipped ones get the general transform: with an empty list, id 2
    // fills slots 0 and 1 with it.
    if (slot >= staticTransform_.size()) staticTransform_.resize(slot + 1, staticTransformGen_);
    staticTransform_[slot] = matrix;
}

void Offscreen::SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    SetDynamicsTransform(GetTransform(x, y, depth, scaleX, scaleY));
}

void Offscreen::SetDynamicsTransform(const host::Mat4& matrix) { dynamicTransform_ = matrix; }

void Offscreen::Clear(int r, int g, int b, int a) { Clear(Graphics::GetColorOfRGB(r, g, b, a)); }

void Offscreen::Clear(int32_t argb) {
    if (!IApplication::CheckUiThread())
        return IApplication::RunOnUiThread([&] { Clear(argb); }, true);
    // Tested after the change of thread, because Dispose sets the flag on the UI thread.
    if (dispose_) return;
    host::Color color = Graphics::ArgbToColor(argb);
    // A format without alpha gets an opaque colour, whatever alpha was passed.
    if (!Image::IsAlphaFormat(static_cast<Image::Format>(image_->GetImage()->format())))
        color.a = 1;
    isEmpty_ = true;
    host::get().gpu->clear(true, false, false, color);
}

}  // namespace tovan::orrin::ui
