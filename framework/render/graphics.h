// The drawing context. Forms, windows, sprites and texts call it with virtual pixels, whose origin,
// scale and matrices it maps to the target; it sorts what it gets by material and hands it over in
// few draws. The Canvas owns the context of the screen, an Offscreen those of its layers. Main
// thread only.
//
// On the screen two roads lead to the pixels. Between BeginGLRender and the EndGLRender that closes
// the last level, primitives are collected and reach the screen at the next flush, texts last, over
// all shapes. Outside of these levels everything is drawn at once. Contexts of images and
// off-screens always collect.
//
// Every push has a scope in graphics_scopes.h that undoes it at the end of its block.
#pragma once
#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/geometry.h"
#include "framework/core/java/ref.h"
#include "framework/core/matrix.h"
#include "framework/media/image.h"
#include "framework/names.h"
#include "framework/render/rectangle.h"
#include "framework/text/font.h"
#include "framework/text/text_format.h"
#include "host/screen.h"

namespace tovan::orrin::graphics {
struct MaterialRequest;
}

namespace tovan::orrin::ui {

class Graphics {
public:
    static constexpr int ANCHOR_LEFT = 1, ANCHOR_CENTER = 2, ANCHOR_RIGHT = 4;
    static constexpr int ANCHOR_TOP = 16, ANCHOR_MIDDLE = 32, ANCHOR_BOTTOM = 64;

    static constexpr int FLIP_NONE = 0, FLIP_HORIZONTAL = 1, FLIP_VERTICAL = 2, FLIP_ROTATE = 3;
    /// Both turn left by 90 degrees.
    static constexpr int FLIP_ROTATE_LEFT = 4, FLIP_ROTATE_RIGHT = 5;

    static constexpr int OP_REPL = 0, OP_ADD = 1, OP_SUB = 2;
    static constexpr int BLEND_NONE = 0, BLEND_COLOR = 1, BLEND_LIGHT = 2, BLEND_GRAYSCALE = 3;

    static constexpr int32_t Argb(uint32_t argb) { return int32_t(argb); }
    static constexpr int32_t AQUA = int32_t(0xFF00FFFF), BLACK = int32_t(0xFF000000);
    static constexpr int32_t BLUE = int32_t(0xFF0000FF), FUCHSIA = int32_t(0xFFFF00FF);
    static constexpr int32_t GRAY = int32_t(0xFF808080), GREEN = int32_t(0xFF008000);
    static constexpr int32_t LIME = int32_t(0xFF00FF00), MAROON = int32_t(0xFF800000);
    static constexpr int32_t NAVY = int32_t(0xFF000080), OLIVE = int32_t(0xFF808000);
    static constexpr int32_t PURPLE = int32_t(0xFF800080), RED = int32_t(0xFFFF0000);
    static constexpr int32_t SILVER = int32_t(0xFFC0C0C0), TEAL = int32_t(0xFF008080);
    static constexpr int32_t WHITE = int32_t(0xFFFFFFFF), YELLOW = int32_t(0xFFFFFF00);

    /// How far an image reaches over its rectangle, half of it on each side, so that tiles leave no
    /// gaps.
    static constexpr float DefaultImageExpand = 0.25f;

    Graphics();                                    // the screen
    explicit Graphics(Image& image);               // draws into the image, shown at EndMeshes
    Graphics(Offscreen& offscreen, bool dynamic);  // a layer of an off-screen
    ~Graphics();
    Graphics(const Graphics&) = delete;
    Graphics& operator=(const Graphics&) = delete;

    // ---- The cycle of a paint (graphics.cpp)

    void Init() { ResetRender(); }
    /// Every state back to its default and every stack empty; open GL levels and what they hold
    /// stay.
    void ResetRender();
    /// The context must not be drawn with afterwards.
    void Dispose(bool keep);

    Image* GetTarget() const;              // the image drawn into; null: the screen
    bool IsGUI() const { return isGUI_; }  // the screen's context
    bool IsRenderGUIMode() const { return isGUI_ && !glRender_; }
    bool IsGLRender() const { return glRender_; }
    int GetDepthBits() const;
    static Graphics* GetCurrent() { return current_; }  // of the present paint
    static void SetCurrent(Graphics* g) { current_ = g; }
    static int DepthBits;  // of the screen, as the probe at start found them

    /// Opens a level; inside another one, what that has collected is drawn first.
    void BeginGLRender(bool clipEnable);
    /// Draws when the last level closes, or when `force` closes them all. Without a level: nothing.
    void EndGLRender(bool force);
    /// Draws what has been collected; with `meshOnly` the texts go on waiting.
    void FlushGLRender(bool meshOnly);
    void SetGLMatrix(const host::Mat4&) {}  // collected shapes lie in target pixels already
    void SetCameraDepth(int depth) { cameraDepth_ = depth; }
    int GetCameraDepth() const { return cameraDepth_; }
    void GLClear(bool clearDepth, bool clearColor, bool clearStencil, int32_t color);

    // The layers, each a MeshManager in a numbered slot. Where a paint begins or ends, -1 means all
    // of them.
    void SetCurrentMeshManager(int id);
    MeshManager* GetMeshManager() const { return GetMeshManager(meshId_); }
    MeshManager* GetMeshManager(int id) const;  // null: empty slot
    int GetMeshManagerCount() const { return static_cast<int>(meshManList_.size()); }
    void BeginMeshes(int meshId);     // start of a paint, when shapes are collected
    void EndMeshes(int meshId);       // end of a paint
    void EndAlterMeshes(int meshId);  // end of a paint that only removed parts

    /// Drawing outside of GL levels clips to a group of the host; the GUI pass opens and closes it.
    static void InitGUIGroup();
    static void EndGUIGroup();
    void UpdateGUIGroup();

    // ---- Viewport

    void Scale(float percent);
    float GetScale() const { return scale_; }
    void SetRenderRect(int x, int y, int w, int h);
    void ClearRenderRect();
    std::array<float, 4> GetRenderRect() const { return clipRect_; }  // the clip, not the viewport
    /// Darkens the whole target and moves the viewport to a w x h rectangle in its middle.
    void Screen(int w, int h);

    // ---- Colours and modes (graphics_color.cpp)

    void SetColor(int32_t argb);
    void SetColor(int r, int g, int b) { SetColor(GetColorOfRGB(r, g, b)); }
    void SetColor(int r, int g, int b, int a) { SetColor(GetColorOfRGB(r, g, b, a)); }
    int32_t GetColor() const { return color_; }

    struct ARGB {
        int32_t A, R, G, B;
    };
    static int32_t GetColorOfRGB(int r, int g, int b, int a = 255);
    static int32_t GetColorOfName(int32_t name) { return name; }
    static ARGB GetColorElements(int32_t argb);
    static host::Color ArgbToColor(int32_t argb);
    static host::Color RgbToColor(int32_t rgb);
    static int32_t ColorToArgb(const host::Color& color);
    static int32_t ColorToRgb(const host::Color& color);

    /// OP_REPL darkens by `srcRatio`, OP_ADD mixes source and target by both, OP_SUB takes the
    /// source away.
    void SetRenderMode(int op, int srcRatio, int dstRatio);
    void SetRenderMode(int op, int srcRatio) {
        SetRenderMode(op, srcRatio, op == OP_ADD ? 255 - srcRatio : 255);
    }
    void SetRenderMode() { SetRenderMode(OP_REPL, 255, 0); }
    int GetRenderModeOperator() const { return mode_.op; }
    int GetRenderModeSrcRatio() const { return mode_.src; }
    int GetRenderModeDstRatio() const { return mode_.dst; }
    void PushRenderMode();
    void PushRenderMode(int op, int srcRatio, int dstRatio);
    void PopRenderMode();
    static bool IsRenderModeEnable() { return true; }

    /// Throws IllegalArgumentException for a mode outside 0 to 3.
    void SetBlendMode(int mode, int32_t argb);
    void SetBlendMode(int mode, int r, int g, int b, int a) {
        SetBlendMode(mode, GetColorOfRGB(r, g, b, a));
    }
    int GetBlendMode() const { return blend_.mode; }
    int32_t GetBlendColor() const { return blend_.argb; }
    void PushBlendMode();
    void PushBlendMode(int mode, int32_t argb);
    void PushBlendMode(int mode, int r, int g, int b, int a) {
        PushBlendMode(mode, GetColorOfRGB(r, g, b, a));
    }
    void PopBlendMode();

    /// Everything is drawn with this material, whatever the modes; null ends it.
    void SetMaterial(std::shared_ptr<Material> material);
    /// What the present modes ask of the material for a picture, or for a shape without one, in these vertex colours.
    MaterialRequest GetMaterialRequest(Image* image, std::span<const host::Color> colors) const;

    // ---- Clip (graphics_clip.cpp)

    void SetClip(float x, float y, float w, float h);  // replaces the clip
    /// Cuts the clip to the rectangle.
    void ClipRect(float x, float y, float width, float height, bool push = false);
    void PushClip();
    void PushClip(float x, float y, float w, float h);
    void PopClip();
    void ClearClip();                    // the viewport
    std::array<int, 4> GetClip() const;  // target pixels
    bool CheckClip();                    // false, and logged once: clipping is off

    bool IsClipEnable() const { return clipEnable_; }
    bool SetClipEnable(bool enable);  // true: taken
    void PushClipEnable();
    bool PushClipEnable(bool enable);
    void PopClipEnable();
    static bool IsStencil() { return true; }

    /// Shapes drawn between Begin and End are the clip until ClearFigureClip.
    void SetFigureClipBegin(bool clear);  // false: the present clip belongs to it
    void SetFigureClipMode(bool clip);    // false: the next shapes are cut out of it
    void SetFigureClipEnd();
    void ClearFigureClip();

    // ---- Origin, matrices, mapping (graphics_matrix.cpp)

    void SetOrigin(float x, float y);
    void PushOrigin();
    void PushOrigin(float x, float y, bool concat = false);
    void PopOrigin();
    int GetOriginX() const { return static_cast<int>(originX_); }
    int GetOriginY() const { return static_cast<int>(originY_); }
    float GetOriginFX() const { return originX_; }
    float GetOriginFY() const { return originY_; }

    /// Local matrices act on a point from the last pushed to the first, then come origin, scale and
    /// viewport.
    void PushMatrix(const Matrix& matrix);
    void PopMatrix();
    /// Of the top level, or of the viewport until that changes.
    void SetMatrix(const Matrix& matrix);
    Matrix GetMatrix() const;
    void InsertMatrix(size_t index, const Matrix& matrix);
    void RemoveMatrix(size_t index);
    void ClearLocalMatrix();
    Matrix GetLocalMatrix() const;
    const Matrix& GetScreenMatrix() const { return screenMatrix_; }
    bool CheckLocalMatrix() const { return !localMatrices_.empty() || CheckLocalCoordinate(); }
    bool CheckLocalCoordinate() const { return !localCoordinates_.empty(); }
    void UpdateWorldMatrix();
    void UpdateScreenMatrix();

    /// Under local matrices the position of a primitive becomes part of them: x and y turn 0, so
    /// that flips and rotations happen in place. Every Begin needs its End.
    bool BeginRenderMatrix(float& x, float& y);
    void EndRenderMatrix();
    /// The same for a group of primitives; matrices pushed inside act about (x, y).
    void BeginLocalCoordination(float x = 0, float y = 0);
    void BeginLocalCoordination(float* x, float* y);  // only under local matrices; sets both to 0
    void BeginLocalCoordination(int* x, int* y);
    void EndLocalCoordination();

    // To target pixels with y downwards; GUI: from the corner of the clip; GL: y upwards.
    std::array<float, 2> GetTransPoint(float x, float y) const;
    std::array<float, 2> GetTransPointGUI(float x, float y) const;
    host::Vec3 GetTransPointGL(float x, float y) const;
    RectangleF GetTransRect(float x, float y, float width, float height) const;
    RectangleF GetTransRectGUI(float x, float y, float width, float height) const;
    std::array<host::Vec3, 4> GetTransRectGL(float x, float y, float width, float height) const;

    static std::array<int, 2> GetAnchorPosition(int x, int y, int width, int height, int anchor);
    static std::array<float, 2> GetAnchorPositionF(float x, float y, float width, float height,
                                                   int anchor);

    // ---- Other states with their stacks (graphics_state.cpp)

    /// Images outside of it are left out while no local matrix is active.
    void SetCulling(float x, float y, float width, float height);
    void PushCulling();
    void PushCulling(float x, float y, float width, float height);
    void PopCulling();
    RectF GetCulling() const { return culling_; }
    void ClearCulling() { culling_ = RectF(); }

    struct ImageClip {  // not-a-number: no limit on that axis
        float x, y, width, height;
    };
    static constexpr float NO_CLIP = std::numeric_limits<float>::quiet_NaN();
    /// Cuts images by their geometry, in virtual pixels.
    void SetImageClip(float x, float y, float width, float height);
    void PushImageClip();
    void PushImageClip(float x, float y, float width, float height);
    void PopImageClip();
    const ImageClip* GetImageClip() const;  // null: none
    void ClearImageClip() { SetImageClip(NO_CLIP, NO_CLIP, NO_CLIP, NO_CLIP); }

    static void SetImageExpand(float expand) { imageExpand_ = expand; }
    static float GetImageExpand() { return imageExpand_; }
    void PushImageExpand();
    void PushImageExpand(float expand);
    void PopImageExpand();

    /// Added to the place of a material among the others: higher ones are drawn later.
    void SetRenderQueue(int queue);
    int GetRenderQueue() const { return renderQueue_; }
    void PushRenderQueue();
    void PushRenderQueue(int queue);
    void PopRenderQueue();

    /// Larger depths lie nearer to the viewer. Drawing goes on from there, each primitive a little
    /// nearer.
    void SetDepth(float depth);
    float GetDepth() const { return setDepthValue_; }
    void SetDepthOffset(float offset);
    float GetDepthOffset() const { return depthOffset_; }
    void PushDepthOffset();
    void PushDepthOffset(float offset);  // adds to the present one
    void PopDepthOffset();               // the depth itself stays until the next SetDepth
    void SetDepthScale(float scale) { depthScale_ = scale; }

    /// What is drawn between the two can be taken out of a static layer later (MeshRecord::Delete).
    void BeginMeshRecord();
    std::shared_ptr<MeshRecord> EndMeshRecord();

    static void SetLineSpace(int lineSpace) { lineSpacing_ = lineSpace; }
    static int GetLineSpace() { return lineSpacing_; }
    static void SetOutlineWidth(float width) { outlineWidth_ = width; }
    static float GetOutlineWidth() { return outlineWidth_; }
    static void SetOutlineQuality(int quality) { outlineQuality_ = quality; }
    static int GetOutlineQuality() { return outlineQuality_; }

    /// Texts with tags go through the layout. The stack belongs to the calling thread.
    static void SetAutoTextLayout(bool enable) { autoTextLayout_ = enable; }
    static bool IsAutoTextLayout() { return autoTextLayout_; }
    static void PushAutoTextLayout(bool enable);
    static bool PopAutoTextLayout();
    static bool PeekAutoTextLayout();

    /// EndState pops everything that was pushed since BeginState, depth offsets and text settings
    /// excepted.
    void BeginState();
    void EndState();

    // ---- Shapes (graphics_shapes.cpp), in the current colour or in the one given last

    void FillRect(float x, float y, float width, float height);
    void FillRect(float x, float y, float width, float height, int32_t color);
    void FillRectPoint(float left, float top, float right, float bottom);
    void FillRectPoint(float left, float top, float right, float bottom, int32_t color);
    /// In target pixels, whatever the clip.
    void FillClipRect(float x, float y, float width, float height);
    void DrawRect(float x, float y, float width, float height);  // covers width + 1 by height + 1
    void DrawRect(float x, float y, float width, float height, int32_t color);
    void DrawRect2(float x, float y, float width, float height);  // covers width by height
    void DrawRect2(float x, float y, float width, float height, int32_t color);
    void DrawRectPoint(float left, float top, float right, float bottom);
    void DrawRectPoint(float left, float top, float right, float bottom, int32_t color);
    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth = 1);
    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth, int32_t color);
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3);
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int32_t color);
    // Angles in degrees, 0 to the right, growing counterclockwise.
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle);
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                 int32_t color);
    void DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                 float lineWidth);
    void DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle);
    void FillRoundRect(float x, float y, float width, float height, float r);
    void FillRoundRect(float x, float y, float width, float height, float r, int32_t color);
    /// Triangles: x, y, z a vertex; u, v in image pixels; one colour a vertex. All but the vertices
    /// and indices may be empty. Under local matrices they act about the pivot (x, y).
    void DrawPolygons(Ptr<Image> image, std::span<const float> vertices,
                      std::span<const float> texCoords, std::span<const int32_t> colors,
                      std::span<const int32_t> indicies, std::span<const float> pivot = {});
    void ClearRect(float x, float y, float width, float height);  // in the background's colour
    void CopyArea(int, int, int, int, int, int) {}                // layers are always drawn anew

    // ---- Images (graphics_image.cpp); (x, y) is the top left corner. No image: nothing is drawn.

    void DrawImage(Ptr<Image> image, float x, float y);
    void DrawImage(Ptr<Image> image, float dx, float dy, int sx, int sy, int width, int height);
    void DrawScaledImage(Ptr<Image> image, float dx, float dy, float width, float height, int sx,
                         int sy, int swidth, int sheight);
    /// Tiles the image over a rectangle at the origin; x and y are not used.
    void DrawImageRepeat(Ptr<Image> image, float x, float y, int sx, int sy, int width, int height);
    /// The part of the image that a sector about its centre covers.
    void DrawImageArc(Ptr<Image> image, float x, float y, float startAngle, float arcAngle);
    void DrawImageArc(Ptr<Image> image, float x, float y, int sx, int sy, int width, int height,
                      float startAngle, float arcAngle);
    void ImageCheckUse(Ptr<Image> image);
    /// The balloon waits in the image drawn into until that is drawn itself.
    void AddBalloon(std::shared_ptr<Balloon> balloon, float x, float y);
    /// Hides the balloons that wait in the image drawn into, where the rectangle covers them.
    void MaskBalloon(int x, int y, int width, int height);
    void SetFlipMode(int flipmode) { flipmode_ = flipmode; }
    int GetFlipMode() const { return flipmode_; }

    // ---- Texts (graphics_text.cpp). The anchor is left and top unless given.

    static constexpr int TEXT_ANCHOR = ANCHOR_LEFT | ANCHOR_TOP;

    void DrawString(std::string_view str, float x, float y, int anchor = TEXT_ANCHOR) {
        DrawString(TextFormat(), str, x, y, anchor);
    }
    void DrawString(std::string_view str, float x, float y, int anchor, int32_t color) {
        DrawString(TextFormat(), str, x, y, anchor, color);
    }
    void DrawString(const TextFormat& lf, std::string_view str, float x, float y,
                    int anchor = TEXT_ANCHOR);
    void DrawString(const TextFormat& lf, std::string_view str, float x, float y, int anchor,
                    int32_t color);
    void DrawString(int64_t value, float x, float y, int anchor = TEXT_ANCHOR) {
        DrawString(TextFormat(), value, x, y, anchor);
    }
    void DrawString(const TextFormat& lf, int64_t value, float x, float y,
                    int anchor = TEXT_ANCHOR);
    /// A part of the text.
    void DrawChars(std::string_view data, float x, float y, int off, int len);
    // 2: with tags; the others only while automatic text layout is on.
    void DrawString2(std::string_view str, float x, float y, int anchor = TEXT_ANCHOR) {
        DrawString2(TextFormat(), str, x, y, anchor);
    }
    void DrawString2(std::string_view str, float x, float y, int anchor, int32_t color) {
        DrawString2(TextFormat(), str, x, y, anchor, color);
    }
    void DrawString2(const TextFormat& lf, std::string_view str, float x, float y,
                     int anchor = TEXT_ANCHOR);
    void DrawString2(const TextFormat& lf, std::string_view str, float x, float y, int anchor,
                     int32_t color);
    // Wrapped to a width.
    void DrawText(std::string_view str, float x, float y, float width, int anchor) {
        DrawText(TextFormat(), str, x, y, width, anchor);
    }
    void DrawText(const TextFormat& lf, std::string_view str, float x, float y, float width,
                  int anchor);
    // With an outline or a shadow in `color`, the text itself in the current colour.
    void DrawStringBold(std::string_view str, float x, float y, int32_t color,
                        int anchor = TEXT_ANCHOR) {
        DrawStringBold(TextFormat(), str, x, y, color, anchor);
    }
    void DrawStringBold(const TextFormat& lf, std::string_view str, float x, float y, int32_t color,
                        int anchor = TEXT_ANCHOR);
    void DrawStringBold2(std::string_view str, float x, float y, int32_t color,
                         int anchor = TEXT_ANCHOR) {
        DrawStringBold2(TextFormat(), str, x, y, color, anchor);
    }
    void DrawStringBold2(const TextFormat& lf, std::string_view str, float x, float y,
                         int32_t color, int anchor = TEXT_ANCHOR);
    void DrawTextBold(std::string_view str, float x, float y, float width, int32_t color,
                      int anchor) {
        DrawTextBold(TextFormat(), str, x, y, width, color, anchor);
    }
    void DrawTextBold(const TextFormat& lf, std::string_view str, float x, float y, float width,
                      int32_t color, int anchor);
    void DrawStringShadow(std::string_view str, float x, float y, int32_t color,
                          int anchor = TEXT_ANCHOR) {
        DrawStringShadow(TextFormat(), str, x, y, color, anchor);
    }
    void DrawStringShadow(const TextFormat& lf, std::string_view str, float x, float y,
                          int32_t color, int anchor = TEXT_ANCHOR);
    void DrawStringShadow2(std::string_view str, float x, float y, int32_t color,
                           int anchor = TEXT_ANCHOR) {
        DrawStringShadow2(TextFormat(), str, x, y, color, anchor);
    }
    void DrawStringShadow2(const TextFormat& lf, std::string_view str, float x, float y,
                           int32_t color, int anchor = TEXT_ANCHOR);
    void DrawTextShadow(std::string_view str, float x, float y, float width, int32_t color,
                        int anchor) {
        DrawTextShadow(TextFormat(), str, x, y, width, color, anchor);
    }
    void DrawTextShadow(const TextFormat& lf, std::string_view str, float x, float y, float width,
                        int32_t color, int anchor);
    // The signs as they stand, in the present font: for texts that are translated and laid out
    // already.
    void DrawPlainString(std::string_view text, float x, float y, int anchor = TEXT_ANCHOR);
    void DrawPlainStringBold(std::string_view text, float x, float y, int32_t color,
                             int anchor = TEXT_ANCHOR);

    void SetFont(const Font& font);
    const Font& GetFont() const { return font_; }
    void PushFont();
    void PushFont(const Font& font);
    void PushFont(int fontSize);
    void PopFont();
    int StringWidth(std::string_view text) const { return font_.StringWidth(text); }
    int StringWidth(const TextFormat& lf, std::string_view text) const {
        return font_.StringWidth(lf, text);
    }
    float StringWidthF(std::string_view text) const { return font_.StringWidthF(text); }
    float StringWidthF(const TextFormat& lf, std::string_view text) const {
        return font_.StringWidthF(lf, text);
    }
    /// Texts at the top of their line move to its middle when a language pack makes them smaller.
    void SetFontScaleOffsetEnable(bool enable) { fontScaleOffsetEnable_ = enable; }

    // On the screen a text can also be drawn as a picture of the whole of it, made once and kept while it is in use.
    // Such texts take their turn among the shapes instead of lying over them.
    static inline bool DefaultUseFontTexture = false;  // for contexts that are made from now on
    void PushFontTexture(bool use);
    void PopFontTexture();
    /// In the present size and colour, but opaque. None when the platform makes none.
    Ref<Image> GetFontTexture(std::string_view text) const;
    Ref<Image> GetFontTextureBold(std::string_view text) const;  // widened by the outline
    static void RemoveExpiredFontTextures();                     // after the updates of every frame

    // ---- Kept so that callers need no second way; without effect

    void Lock() {}
    void Unlock(bool) {}
    void LinearFilter(bool enable) { linearFilter_ = enable; }
    bool IsLinearFilter() const { return linearFilter_; }
    void SetPictoColorEnabled(bool) {}
    void SetSharpnessEnable(bool, int = 0, int = 0, int = 0) {}
    std::array<int, 4> GetSharpnessInfo() const { return {}; }
    static void disposeSharpnessBuffer() {}
    static void SetRenderCache(bool enable) { renderCacheEnable_ = enable; }
    static bool IsRenderCache() { return renderCacheEnable_; }
    Graphics* GetGraphics() const { return nullptr; }  // no other context lies under this one
    static bool CheckAlphaRectEnable() { return true; }
    static bool CheckTransparentImageEnable() { return true; }

private:
    /// Takes the last pushed state off its stack; none when more is popped than was pushed.
    template <class T>
    static std::optional<T> Take(std::vector<T>& stack) {
        if (stack.empty()) return std::nullopt;
        std::optional<T> last(std::move(stack.back()));
        stack.pop_back();
        return last;
    }

    // ---- Modes and passes

    struct RenderMode {
        int op = OP_REPL, src = 255, dst = 0;
        bool IsReplace() const {
            return src >= 255 && (op == OP_REPL || (op == OP_ADD && dst == 0));
        }
    };
    struct BlendMode {
        int mode = BLEND_NONE;
        int32_t argb = 0;
        host::Color color{0, 0, 0, 0};
    };

    // One time that a primitive is drawn. Mixing with the target may take two of them, and pictures
    // with opaque and translucent pixels are drawn in two parts: up to four.
    static constexpr int ORDER_WHOLE = -1, ORDER_OPAQUE = 1, ORDER_TRANSLUCENT = 2;
    struct RenderPass {
        RenderMode mode;
        int colorRatio = 255, alphaRatio = 255;
        bool tint = true;  // a pass that only fades the target takes no tint
        int order = ORDER_WHOLE;

        host::Color ImageColor(const BlendMode& blend, host::Color color) const;
        host::Color ShapeColor(const BlendMode& blend, host::Color color) const;
    };
    struct RenderPasses {
        std::array<RenderPass, 4> list;
        int count = 0;
        const RenderPass* begin() const { return list.data(); }
        const RenderPass* end() const { return list.data() + count; }
    };
    RenderPasses GetRenderPass(Image* image) const;
    bool IsCovering(int alphaType) const;
    MaterialRequest GetMaterialRequest(const RenderPass& pass, Image* image, float alpha,
                                       bool white, bool clipped) const;
    const std::shared_ptr<Material>& GetMaterial(const RenderPass& pass, Image* image, float alpha,
                                                 bool white, int queue, bool clipped) const;

    int32_t color_ = BLACK;
    RenderMode mode_;
    BlendMode blend_;
    std::shared_ptr<Material> renderForceMaterial_;
    std::vector<RenderMode> renderModeStack_;
    std::vector<BlendMode> blendModeStack_;

    // ---- The cycle

    void Begin(Offscreen* offscreen, bool dynamic);  // what all constructors do
    host::Mat4 GetProjection() const;
    template <class Work>
    void ForMeshes(int meshId, Work work);
    void DrawQueuedTexts();
    void DrawIntoImage();

    static Graphics* current_;
    static bool isDepthUsed_;  // of the screen, by the batches drawn since it was cleared
    const bool isGUI_ = false;
    Image* const render_ = nullptr;         // the picture drawn into
    Offscreen* const layerOf_ = nullptr;    // whose layer this is
    Offscreen* const offscreen_ = nullptr;  // the same, of its dynamic layer only
    int width_ = 0, height_ = 0;            // of the target
    int meshId_ = 0;
    std::vector<std::unique_ptr<MeshManager>> meshManList_;
    bool glRender_ = false;
    int glRenderCount_ = 0;
    int cameraDepth_ = 0;
    bool linearFilter_ = true;
    static inline bool renderCacheEnable_ = true;
    float scale_ = 100;                  // percent
    std::array<float, 4> renderRect_{};  // viewport in target pixels

    // ---- Clip

    void ResetClip();
    void StoreClip(float x, float y, float w, float h);
    enum class Clipping : uint8_t { Free, ByStencil, Hidden };
    Clipping ApplyClip(std::span<const host::Vec3> corners, bool covering);
    Clipping GetClipping(std::span<const host::Vec3> corners) const;  // by their place alone
    bool HasStencil() const;
    void WriteClip();
    void FlushForClip();
    void DrawClipRegion();

    std::array<float, 4> clipRect_{};  // x, y, w, h in target pixels
    Rectangle clipRegion_;             // the same in whole pixels
    Rectangle clipRegionGL_;           // the region in force, if isClipRegionGL_
    bool isClipRegionGL_ = false;
    bool isClipSkipped_ = false;    // another clip has been in force without ending the batch
    bool isClipInStencil_ = false;  // else the region in force is the whole screen
    bool clipEnable_ = true;
    bool setFigureClip_ = false, useFigureClip_ = false, isFigureClipMask_ = false;
    std::vector<std::array<float, 4>> clipStack_;
    std::vector<uint8_t> clipEnableStack_;
    static bool clipWarning_;
    static Rectangle guiGroupRect_;
    static bool isGuiGroupRect_, guiBeginGroup_;

    // ---- Matrices

    struct LocalMatrix {
        Matrix own, below;  // below: all levels under this one
    };
    struct LocalCoordinate {
        size_t begin, index;  // first level of its inside; level of its translation
    };
    enum class RenderMatrix : uint8_t { Unchanged, World, Coordinate };
    void ResetMatrices();
    void UpdateLevels(size_t from);
    float GetGLHeight() const;

    Matrix worldMatrix_;   // origin, scale, viewport
    Matrix screenMatrix_;  // all of it
    std::vector<LocalMatrix> localMatrices_;
    std::vector<LocalCoordinate> localCoordinates_;
    std::vector<RenderMatrix> renderMatrices_;
    struct BackupMatrices {
        Matrix world, screen;
    };
    std::vector<BackupMatrices> backupMatrices_;
    float originX_ = 0, originY_ = 0;
    std::vector<std::array<float, 2>> originStack_;

    // ---- Primitives

    struct Shape {
        std::vector<host::Vec3> at;
        std::vector<host::Vec2> uv;
        std::vector<int32_t> index;

        void Clear();
        void AddQuad(const std::array<host::Vec3, 4>& corners);
    };
    void AddShape(const char* label);  // shape_ in the current colour
    void AddShapePasses(bool clipped, const char* label);
    void Add(const std::shared_ptr<Material>& material, std::span<const host::Color> colors,
             const char* label);
    MeshBuilder& GetBuilder(const std::shared_ptr<Material>& material);
    bool IsDepthUsedUp() const;
    void SetArcAngles(float startAngle, float arcAngle, float step);

    Shape shape_;
    std::vector<float> arcAngles_;
    std::vector<host::Color> polygonColors_;

    struct Piece {
        float dx, dy, width, height;    // on the target
        float sx, sy, swidth, sheight;  // of the picture
    };
    static bool IsDrawable(const Image* image);  // a missing one is logged
    void DrawPiece(Image& image, Piece piece);
    void DrawParts(Image& image, const Image::PartTable& table, Piece whole);
    void DrawBitmap(Image& image, Piece piece);
    void DrawTexture(Image& texture, const Piece& piece, const RectangleF& uv, int queue);
    bool HasImageClip() const;
    bool CutToImageClip(Piece& piece) const;
    static bool GetSource(const Image& image, const Image& texture, const Piece& piece, int atlasX,
                          int atlasY, RectangleF& uv);
    Image* GetGrayscaleImage(const Image& image, const Piece& piece);
    void ReplayTouches(Image& image, const Piece& piece);
    void ReplayTexts(Image& image, const Piece& piece);

    // Batches and colours of the latest pictures. A change of state that could lead elsewhere makes
    // all of them void by raising the version.
    struct CachedDraw {
        uint32_t version = 0, image = 0;
        int alphaType = 0, queue = 0;
        bool clipped = false;
        size_t count = 0;
        std::array<MeshBuilder*, 4> builders{};
        std::array<host::Color, 4> colors{};
    };
    void ResetRenderCache() { ++cacheVersion_; }
    std::array<CachedDraw, 64> renderCache_;
    uint32_t cacheVersion_ = 1;

    struct GrayscaleImage {
        uint32_t source;  // number of the picture
        int x, y, width, height;
        Ref<Image> image;
    };
    std::vector<GrayscaleImage> grayscaleImages_;

    // ---- Other states

    void ResetState();
    int flipmode_ = FLIP_NONE;
    RectF culling_;
    std::vector<RectF> cullingStack_;
    ImageClip imageClip_{NO_CLIP, NO_CLIP, NO_CLIP, NO_CLIP};
    std::vector<ImageClip> imageClipStack_;
    static bool imageClipWarning_;
    static float imageExpand_;
    std::vector<float> imageExpandStack_;
    int renderQueue_ = 0;
    std::vector<int> renderQueueStack_;
    float depthOffset_ = 0, depthScale_ = 100, setDepthValue_ = 0;
    std::vector<float> depthOffsetStack_;
    struct StackState {
        size_t clip, font, renderMode, matrix, blendMode, clipEnable, origin, renderQueue,
            imageClip, culling, imageExpand;
    };
    std::vector<StackState> stackState_;

    // ---- Texts

    struct GLText {
        float x, y;  // from the corner of the clip
        std::string text;
        host::TextStyle style;
        Rectangle clip;
    };
    void ResetTexts();
    struct Letters {  // a text as it falls on the target
        std::string_view text;
        int size;              // in target pixels
        float scaleX, scaleY;  // target pixels a unit
        bool outlined;         // of font textures only
    };
    void DrawLetters(const Font& font, std::string_view text, float x, float y, int anchor,
                     bool outlined = false);
    host::Color GetLetterColor() const;
    void AddLabel(const Font& font, const Letters& letters, float x, float y);
    void AddFontTexture(const Letters& letters, float x, float y);
    std::vector<uint8_t> useFontTextureStack_;
    Font font_;
    std::vector<Font> fontStack_;
    host::TextStyle guiStyle_;           // of the next label; its colour is the current one
    bool fontScaleOffsetEnable_ = true;  // letters stay in the middle of their unscaled line
    std::vector<GLText> glTextList_;     // records are reused: only the first glTextCount_ wait
    size_t glTextCount_ = 0;
    static int lineSpacing_, outlineQuality_;
    static float outlineWidth_;
    static bool autoTextLayout_;
};

}  // namespace tovan::orrin::ui
