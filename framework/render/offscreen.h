// A picture that is painted in layers once a frame, before the screen, and then drawn like any
// other image. Static layers are painted into meshes once and only moved by a matrix from then on;
// the dynamic layer is painted in every pass. Depth decides between all of them: a figure of the
// dynamic layer walks behind one tile and before the next. Whoever made it keeps it, and it ends
// with the last reference. Making, Render, Resize, Clear and Dispose are for any thread, all else is for the main one.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/media/image.h"
#include "framework/names.h"
#include "host/screen.h"

namespace tovan::orrin::graphics {
class BlurEffect;
}

namespace tovan::orrin::ui {

class Offscreen : public std::enable_shared_from_this<Offscreen> {
public:
    /// Of the dynamic layer the result says whether anything was painted: false, and the last
    /// picture stays with its texts, balloons and touch areas. Of static layers it means nothing.
    using RenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen)>;
    using MultiRenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen, int id)>;
    struct Layout {
        int width = 0, height = 0;  // before the density
        Image::Format format = Image::Format::Default;
        Image::Filter filter = Image::Filter::Default;
    };
    using GetLayoutMethod = std::function<Layout()>;  // asked every frame

    static int DepthBits;  // of off-screen pictures, as the probe at start found them

    /// Lower orders are painted first. `density` is the number of pixels a unit of the layout.
    static std::shared_ptr<Offscreen> CreateOffscreen(RenderMethod dynamicRender,
                                                      RenderMethod staticRender,
                                                      GetLayoutMethod layout, int order,
                                                      int density);
    /// Paints once into an image that has pixels. During a paint it only leaves a line in the log.
    static void Render(Image& image, const RenderMethod& render);
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;

    /// For the shell, once a frame before the paint: every layout, then every pass in order.
    static void RunPasses();
    static void DisposeAll();
    static bool IsRendering();  // a pass is running
    static int GetDepthBits() { return DepthBits; }

    const Ref<Image>& GetImage() const { return image_; }
    /// The last composed picture is out of date, or there is none.
    bool IsEmpty() const { return isEmpty_; }
    int GetDensity() const { return density_; }
    int GetUseDensity() const { return useDensity_; }  // less than asked for when that is too large
    int GetWidth() const;                              // of the picture in pixels: a power of two
    int GetHeight() const;

    void Render();  // one pass now
    /// True: the picture has been made anew.
    bool Resize(int width, int height, Image::Format format, Image::Filter filter, bool force);

    // Positions in units of the layout, y downwards; larger depths are nearer.
    void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetStaticsTransform(const host::Mat4& matrix);
    void SetMultiStaticsTransform(int id, int x, int y, int depth, float scaleX, float scaleY);
    void SetMultiStaticsTransform(int id, const host::Mat4& matrix);
    void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetDynamicsTransform(const host::Mat4& matrix);
    const host::Mat4& GetDynamicsTransform() const { return dynamicTransform_; }
    /// A factor on depths where the depth buffer has only 16 bits.
    static void SetLowDepthScaling(float scaling) { lowDepthScaling_ = scaling; }
    static float GetLowDepthScaling() { return lowDepthScaling_; }
    bool IsLowDepthScaling() const { return useLowDepthScaling_; }
    void SetLowDepthScalingEnable(bool enable) { useLowDepthScaling_ = enable; }

    /// The picture is blurred after each pass, and what waits in it is dropped. One that stands still is blurred
    /// twice more; then the effect rests until there is new content. Throws IOException without its shader.
    void SetBlur(bool blur);
    bool GetBlur() const { return blur_; }
    bool IsBlurRunning() const { return isBlurRunning_; }

    /// Paint static layers anew: all with the static method, or one of them with another.
    void RenderStatics();
    void RenderMultiStatics(int id, const MultiRenderMethod& method);
    /// Takes deleted mesh records out of the static layers without painting them anew.
    void RenderAlterStatics(const RenderMethod& method);

    /// For the methods while they paint: draws what has been collected; fills the picture.
    void Flush();
    void Clear(int r, int g, int b, int a);
    void Clear(int32_t argb);

    void Dispose();

    static int AdjustDensity(int width, int height, int density);

    /// From the depths and pixels of a layer to the picture.
    host::Mat4 GetProjection(const host::Mat4& transform) const;

private:
    struct Making {};

public:
    Offscreen(Making, RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
              int density);

private:
    void UpdateLayout(bool force);
    void Release();
    /// What the methods dispose of while they paint lives on until the outermost paint ends.
    class Painting;
    bool MakePicture(int width, int height, Image::Format format, Image::Filter filter, bool force);
    void RunPass();
    void Blur(bool painted);
    bool PaintDynamics();
    void Compose();
    void MoveTasks();
    host::Mat4 GetTransform(float x, float y, float depth, float scaleX, float scaleY) const;

    struct Layer {  // of a composition
        MeshManager* meshes;
        host::Mat4 matrix;
        size_t next;  // entry of its draw list
    };

    static float lowDepthScaling_;

    RenderMethod dynamicRender_, staticRender_;
    GetLayoutMethod getLayout_;
    int order_ = 0;
    int density_, useDensity_;  // asked for; what the device can do
    Ref<Image> image_;
    std::unique_ptr<Graphics> graDynamics_, graStatics_;  // static layer i has mesh manager i
    bool isEmpty_ = true;
    bool clear_ = true;           // the picture is new
    bool staticRenderd_ = false;  // the static layers are in their meshes
    bool dispose_ = false;
    int paints_ = 0;  // running ones
    bool useLowDepthScaling_ = true;

    std::unique_ptr<BlurEffect> blurObject_;  // from its first use on
    bool blur_ = false, isBlurRunning_ = false;
    int blurFrame_ = 0;  // passes in a row without new content

    std::vector<host::Mat4> staticTransform_;  // of single layers; the others share the next one
    host::Mat4 staticTransformGen_, dynamicTransform_;

    std::vector<Layer> layers_;
    std::vector<std::shared_ptr<Material>> lastMaterials_;  // drawn by the last composition
    Image::Tasks lastTasks_;
};

}  // namespace tovan::orrin::ui
