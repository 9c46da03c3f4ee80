// A picture. Most are lazy: they know where their pixels come from (bytes, a packaged file or an
// entry of an archive), are decoded when first drawn, and may let the pixels go after some frames
// without a draw, to be decoded again at the next one. Pictures made by CreateImage or Load have no
// source: they keep their pixels. Small ones of one set share the page of an ImageAtlas, so that
// they are drawn together.
//
// Held by Ref<Image>. Coordinates start at the top left; packed colours are 0xAARRGGBB.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/config.h"
#include "framework/core/java/ref.h"
#include "framework/media/atlas_region.h"
#include "framework/names.h"
#include "framework/text/font.h"
#include "host/screen.h"

namespace tovan::orrin::ui {

class Image {
public:
    enum class Format : int8_t { Default = -1, ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
    enum class Filter : int8_t { Default = -1, Point, Bilinear, Trilinear };
    enum class Result { Success, Failure, Over };  // Over: the atlas page is full

    // What the alpha values of the pixels are: all 1; 0 or 1; none 1; some 1 and some between.
    static constexpr int ALPHATYPE_OPAQUE = 0, ALPHATYPE_ALPHATEST = 1, ALPHATYPE_TRANSPARENT = 2;
    static constexpr int ALPHATYPE_OPATRANS = 3, ALPHATYPE_UNKNOWN = -1;

    static constexpr Format DEFAULT_FORMAT = Format::ARGB32;
    static constexpr Filter DEFAULT_FILTER = Filter::Point;

    Image();  // nothing yet, 0 x 0
    explicit Image(std::unique_ptr<host::Texture> texture);
    // Lazy ones: whatever format and filter say, they are decoded as ARGB32 with hard pixels.
    // From bytes the size is known at once; a header that lies or ends early throws IOException.
    Image(host::Bytes source, Format format, Filter filter);
    Image(std::string_view file, Format format, Filter filter);  // 240 x 240 until first used
    Image(int store, int record, std::string_view entry, Format format, Filter filter);
    // A GIF in the colours of a palette file that lies where the picture does.
    Image(std::string_view file, std::string_view paletteFile, Format format, Filter filter);
    Image(int store, int record, std::string_view entry, std::string_view paletteEntry,
          Format format, Filter filter);
    ~Image();
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;

    /// A blank picture; RGB24 unless a format is given. It never expires by itself.
    static Ref<Image> CreateImage(int width, int height, Format format = Format::Default,
                                  Filter filter = Filter::Default);
    static Ref<Image> CreateImage(std::span<const int32_t> rgb, int width, int height,
                                  Format format, Filter filter);
    /// Decodes at once. Throws IOException for what is no picture.
    static Ref<Image> Load(host::View data, Format format = Format::Default,
                           Filter filter = Filter::Default);
    static Ref<Image> Load(InputStream& stream, Format format = Format::Default,
                           Filter filter = Filter::Default);
    static Ref<Image> Load(std::string_view packagedFile, Format format = Format::Default,
                           Filter filter = Filter::Default);

    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    const std::string& GetName() const { return name_; }
    void SetName(std::string_view name) { name_ = name; }
    std::string ToString() const;
    /// Null while not decoded, and for pictures that lie on an atlas page.
    host::Texture* GetImage() const { return texture_.get(); }
    /// The size at which the picture counts when its pixels are finer or coarser; 0: as it is.
    void SetStandardResolution(int width, int height);
    int GetStandardWidth() const { return standardWidth_; }
    int GetStandardHeight() const { return standardHeight_; }
    int GetAlphaType();
    void SetAlphaType(int type) { alphaType_ = type; }
    int GetAlpha() const { return alpha_; }
    void SetAlpha(int alpha);                       // 0 to 255, of every pixel
    uint32_t GetNumber() const { return number_; }  // of this picture alone, never given again
    /// A context that draws into the picture, when its paint ends. Null without pixels.
    std::unique_ptr<Graphics> GetGraphics();

    // ---- Life (image_cache.cpp)

    /// Decodes when there is something to decode; a picture that can't be is logged.
    void Use();
    void CheckUse() {  // before each draw: what couldn't be decoded isn't tried again
        if (!texture_ && !isBroken_ && !IsInAtlas()) Use();
    }
    void Unuse();    // lets the pixels go; those of CreateImage for good, those of Load stay
    void Release();  // lets them go in any case
    void Dispose();
    bool IsDisposed() const { return isDisposed_; }
    /// Counts as drawn in this frame.
    void MarkUsed() { checkCount_ = Config::checkCount; }
    bool IsUsedInFrame() const { return checkCount_ == Config::checkCount; }

    /// With `yes` the pixels go after more than `validateFrames` painted frames without a draw.
    void SetExpiration(bool yes, int validateFrames);
    bool IsExpiration() const { return !lockExpiration_; }
    static void SetSourceImageMaxCount(int max);  // of decoded pictures; 0: no limit
    static void SetSourceImageMaxPixels(int max);
    static void SetSourceImageValidateFrames(int frames);
    /// After each painted frame.
    static void UnuseExpirationImages();
    static std::vector<Image*> All();

    /// Returns an empty picture at once; what `method` makes on the main thread becomes its
    /// content, with at most about 10 ms of such work a frame.
    using CreateAsyncMethod = std::function<Ref<Image>()>;
    static Ref<Image> CreateAsyncImage(CreateAsyncMethod method);
    static void ResetAsyncImageTime();  // at the start of every frame

    // ---- Atlas

    /// Moves the picture onto the page of that atlas; -1 takes it out.
    Result SetImageAtlasId(int id);
    int GetImageAtlasId() const { return imageAtlasId_; }
    /// The atlas it goes to when it is decoded or when its set is packed.
    void ReserveImageAtlas(int id) { imageAtlasId_ = id; }
    /// Its place on a page; null while it has pixels of its own.
    const AtlasRegion* GetAtlasRegion() const { return IsInAtlas() ? atlasRegion_ : nullptr; }
    ImageAtlas* GetAtlas() const { return atlasRegion_ ? atlasRegion_->atlas : nullptr; }
    /// How often pixels went from here to another place or away: what was drawn from them before
    /// must be drawn anew.
    uint32_t GetMoves() const { return moves_; }

    /// Added to the render queue of everything drawn with it.
    void SetRenderQueue(int queue) { renderQueue_ = queue; }
    int GetRenderQueue() const { return renderQueue_; }

    // ---- Pixels (image_pixels.cpp). Without pixels: white, nothing, an empty list. Single pixels are for the
    // main thread, blocks for any.

    host::Pixel GetPixel(int x, int y) const;
    host::Color GetPixelBilinear(float x, float y) const;
    int32_t GetARGBPixel(int x, int y) const;
    int32_t GetRGBPixel(int x, int y) const;
    int32_t GetARGBPixelBilinear(float x, float y) const;
    int32_t GetRGBPixelBilinear(float x, float y) const;
    void SetPixel(int x, int y, const host::Color& color) { SetPixels(x, y, 1, 1, {&color, 1}); }
    void SetARGBPixel(int x, int y, int32_t argb);
    void SetRGBPixel(int x, int y, int32_t rgb);
    std::vector<host::Color> GetPixels(int x, int y, int width, int height) const;
    std::vector<int32_t> GetARGBPixels(int x, int y, int width, int height) const;
    std::vector<int32_t> GetRGBPixels(int x, int y, int width, int height) const;
    void SetPixels(int x, int y, int width, int height, std::span<const host::Color> colors);
    void SetARGBPixels(int x, int y, int width, int height, std::span<const int32_t> argb);
    void SetRGBPixels(int x, int y, int width, int height, std::span<const int32_t> rgb);
    /// Rows from the bottom up, as textures hold them. Setting them needs an Apply.
    std::vector<host::Pixel> GetNativePixels(int x, int y, int width, int height) const;
    void SetNativePixels(int x, int y, int width, int height, std::span<const host::Pixel> pixels);
    void Apply();
    /// From the present drawing target, whose row `y` becomes the lowest one.
    void TakePainted(int y);
    void EraseColor(int32_t argb);
    void EraseColor(int r, int g, int b, int a);
    void Clear(int32_t argb) { EraseColor(argb); }
    void Clear(int x, int y, int width, int height, int32_t argb);
    void Resize(int percent);
    void Resize(int width, int height);
    void Resize(int width, int height, int srcX, int srcY, int srcWidth, int srcHeight);
    void SetFilterMode(Filter filter);
    Filter GetFilterMode() const { return filter_; }
    void SetWrapMode(bool repeat);
    int32_t GetTransparentColor() const { return transparentColor_; }
    void SetTransparentColor(int32_t rgb) { transparentColor_ = rgb; }
    void SetTransparentEnabled(bool enabled);  // pixels of that colour become transparent
    static void Resize(host::Texture& texture, int newWidth, int newHeight, Filter filter) {
        ThreadedScale(texture, newWidth, newHeight, filter != Filter::Point);
    }
    /// Each processor of the machine takes its share of the rows.
    static void ThreadedScale(host::Texture& texture, int newWidth, int newHeight,
                              bool useBilinear);

    // ---- Formats (image_format.cpp). Headers that end early throw IOException.

    static std::string_view GetFileFormat(host::View data);  // "gif", "png", "jpg", else empty
    static std::array<int, 2> GetAreaSize(host::View data);  // 0, 0 for other data
    static int GetAlphaType(host::View data);
    static bool IsAlphaFormat(Format format);
    static Format GetRenderTargetFormat(Format format);  // targets have 16 or 32 bits a pixel
    static int GetPowerOf2Value(int value);
    struct PaletteInfo {
        int offset, colors;  // in the file; three bytes a colour
        bool operator==(const PaletteInfo&) const = default;
    };
    /// The colour table of a GIF: the global one, else that of its first picture.
    static std::optional<PaletteInfo> GetPaletteInfo(host::View data);
    /// Copies colours into that table, as many as both sides have from their offsets on, which count colours. A
    /// picture without a table stays as it is; a negative offset throws.
    static host::Bytes& OverwritePaletteData(host::Bytes& image, host::View palette,
                                             int imageOffset = 0, int paletteOffset = 0,
                                             int colors = 256);
    /// Throws IOException for what cannot be decoded.
    static std::unique_ptr<host::Texture> DecodeByteArray(host::View data, Format format,
                                                          Filter filter);

    // ---- Parts (image_optimize.cpp): pictures put together from others and themselves

    struct Part {
        int16_t ref, x, y, srcx, srcy, srcw, srch;  // ref -1: this picture
        bool operator==(const Part&) const = default;
    };
    struct PartTable {
        int blockWidth = 0, blockHeight = 0, widthNum = 0, heightNum = 0;
        std::vector<std::array<uint8_t, 4>> sprites;  // u, v, w, h in place of blocks
        std::vector<Part> parts;
        std::vector<uint32_t> first;  // of each block or sprite, and one past the last

        bool IsSheet() const { return blockWidth == 0; }
        std::span<const Part> GetParts(size_t cell) const {
            return std::span(parts).subspan(first[cell], first[cell + 1] - first[cell]);
        }
    };
    static std::optional<std::string> GetOptionFile(std::string_view file);
    /// Reads a ".opt" table; `images` are the pictures of the same list. A damaged one throws
    /// IOException and changes nothing.
    void LoadOptimize(host::View data, const std::vector<Ref<Image>>& images);
    bool HasOptimize() const { return optimize_ != nullptr; }
    const PartTable* GetOptimize() const { return optimize_.get(); }
    Image* GetPartImage(const Part& part);  // null: missing

    // ---- What waits in a picture drawn into until the picture itself reaches the screen

    struct TextRenderTask {
        std::string Text;
        float X, Y;
        int Anchor;
        int32_t Color;
        ui::Font Font;
    };
    struct BalloonRenderTask {
        std::shared_ptr<ui::Balloon> Balloon;  // a copy
        float X, Y;
        ui::Offscreen* Offscreen;
    };
    struct TouchTask {
        /// Keeps a copy of the rectangle, in the scale of the surface.
        TouchTask(SurfaceBase& surface, const TouchComponent& component);
        SurfaceBase* Surface;
        std::shared_ptr<TouchComponent> Component;
    };
    struct Tasks {
        std::vector<TextRenderTask> texts;
        std::vector<BalloonRenderTask> balloons;
        std::vector<TouchTask> touches;
    };
    void AddTextRenderTask(TextRenderTask task) { tasks_.texts.push_back(std::move(task)); }
    void AddBalloonRenderTask(BalloonRenderTask task) {
        tasks_.balloons.push_back(std::move(task));
    }
    void AddTouchTask(TouchTask task) { tasks_.touches.push_back(std::move(task)); }
    Tasks& GetTasks() { return tasks_; }
    void ClearTasks();
    bool HasTasks() const {
        return !tasks_.texts.empty() || !tasks_.balloons.empty() || !tasks_.touches.empty();
    }

    // ---- Kept so that callers need no second way; without effect

    void DisposeBrightnessImages() {}
    static void CopeOutOfMemory(int, const std::exception&) {}
    static void SetCopeOutOfMemoryEnable(bool) {}

private:
    friend class ImageAtlas;

    bool HasSource() const { return !src_.empty() || !file_.empty(); }
    bool IsInAtlas() const { return atlasRegion_ && atlasRegion_->valid; }
    void Enlist();
    void Decode();
    static std::unique_ptr<host::Texture> DecodeMakingRoom(host::View data, Format format,
                                                           Filter filter);
    std::optional<host::Bytes> ReadFile(const std::string& name) const;
    void LoadOptionFile();
    void List();  // among the decoded pictures
    void Unlist();
    void Expire();
    void EvictOthers();
    void SetTexture(std::unique_ptr<host::Texture> texture);
    void ApplySampling();
    host::Texture* GetPixelTexture() const;  // null: none; throws for a render target
    template <class Work>
    void ReadRows(int x, int y, int width, int height, Work work) const;
    void TakeOver(Image& other);

    const uint32_t number_;
    std::unique_ptr<host::Texture> texture_;
    std::string name_;
    int width_ = 0, height_ = 0, standardWidth_ = 0, standardHeight_ = 0;
    host::Bytes src_;
    std::string file_, paletteFile_;
    int store_ = -1, record_ = -1;  // of the archive that holds file_; -1: a packaged file
    Filter filter_ = DEFAULT_FILTER;
    bool repeat_ = false;  // beyond the edges
    int alpha_ = 255, alphaType_ = ALPHATYPE_UNKNOWN;
    int32_t transparentColor_ = 0;
    int renderQueue_ = 0;

    bool isDisposed_ = false;
    bool isListed_ = false;
    bool isBroken_ = false;           // could not be decoded
    bool wasDecoded_ = false;         // the graphics side knows it
    bool isCreateImage_ = false;      // its pixels can't be had again: disposed of when it expires
    bool isForceExpiration_ = false;  // the same for loaded pictures that were given an expiry
    bool lockExpiration_ = false;
    int validateFrames_ = -1;  // -1: what holds for all
    int checkCount_ = 0;       // painted frame of the last draw

    int imageAtlasId_ = -1;
    AtlasRegion* atlasRegion_ = nullptr;
    uint32_t moves_ = 0;

    std::unique_ptr<PartTable> optimize_;
    std::vector<std::weak_ptr<Image>> images_;  // of the same list: they would hold each other
    Tasks tasks_;
};

}  // namespace tovan::orrin::ui
