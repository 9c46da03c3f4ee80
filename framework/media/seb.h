// A sprite animation: frames of layers, each layer a list of keyframes that cut a picture from the images of
// the resource set, draw a shape, or mark a place. Between two keyframes of a layer only its position
// changes, in a straight line; before the first and after the last one the layer shows nothing.
//
// Frame numbers above 9999 mean the mirrored frame (number modulo 10000). Layers are counted from 0 in
// drawing order; -1 means all of them. Resource sets own the animations. Main thread only.
#pragma once
#include <array>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "framework/core/geometry.h"
#include "framework/core/java/array.h"
#include "framework/core/java/ref.h"
#include "framework/media/depth_info.h"
#include "framework/media/sprite.h"

namespace tovan::orrin::ui {

/// Images by number; an Array<Ref<Image>> becomes one by itself.
using Images = std::span<const Ref<Image>>;
/// Images that stand in for some numbers.
using CustomImages = std::map<int32_t, Ref<Image>>;

class Seb {
public:
    static constexpr int TEXID_NONE = -1, TEXID_FRECT = -2, TEXID_RECT = -3, TEXID_LINE = -4;
    static constexpr int TEXID_HIDELINE = -8, TEXID_HIDERECT = -9;  // depth marks

    // Positions in a Sprite.
    static constexpr int SP_FRAME_NO = 0, SP_TEX_ID = 1, SP_U = 2, SP_V = 3, SP_W = 4, SP_H = 5;
    static constexpr int SP_TRANS_X = 6, SP_TRANS_Y = 7, SP_REVERS_U = 8, SP_REVERS_V = 9;
    static constexpr int SP_BLEND = 10, SP_COLOR = 11, SP_END = 12;

    static constexpr int ALL_LAYERS = -1;
    static constexpr int NO_DEPTH = std::numeric_limits<int32_t>::max();

    enum class WrapModes {
        Repeat,   // tiles, the last one cut
        Magnify,  // stretched to a larger area, cut by a smaller one
        Scale,    // always stretched
        Ratio,    // Magnify, the size given in percent
        Clamp     // once, its last pixels drawn out
    };

    /// Throws EOFException for data that end early, IOException for another version or impossible counts.
    explicit Seb(const Bytes& data);
    explicit Seb(InputStream& stream);
    /// The same animation with a running frame and flips of its own. It must not outlive the set.
    Seb(const Seb& seb);
    Seb& operator=(const Seb&) = delete;
    ~Seb();
    void Dispose();  // no frames and no layers afterwards

    const std::string& GetName() const { return name_; }  // its file in the archive
    void SetName(std::string name) { name_ = std::move(name); }
    std::string ToString() const;
    ResourceManager* GetManager() const { return Resource; }
    ResourceManager* Resource = nullptr;  // whose images it draws with; none after the set's end
    Images img() const;
    Ref<Image> GetImage(int32_t texId) const;  // of the set, by its number

    int32_t GetLayersNum() const;
    int32_t GetMaxFrame() const { return maxFrame_; }
    int32_t Length() const { return maxFrame_; }

    // ---- What a frame looks like (seb.cpp)

    /// Throws for a layer that doesn't exist.
    Sprite GetSprite(int32_t frameNo, int32_t lineNo) const;

    /// The layers of a frame, each computed when it is read.
    class Sprites {
    public:
        struct Iterator {
            const Seb* seb;
            int32_t frame, layer;
            Sprite operator*() const { return seb->GetSprite(frame, layer); }
            Iterator& operator++() { return layer++, *this; }
            bool operator==(const Iterator&) const = default;
        };
        Sprites(const Seb& seb, int32_t frame) : seb_(seb), frame_(frame) {}
        int32_t Length() const { return seb_.GetLayersNum(); }
        Sprite operator[](int32_t layer) const { return seb_.GetSprite(frame_, layer); }
        Iterator begin() const { return {&seb_, frame_, 0}; }
        Iterator end() const { return {&seb_, frame_, Length()}; }

    private:
        const Seb& seb_;
        int32_t frame_;
    };
    Sprites GetSprites(int32_t frameNo) const { return {*this, frameNo}; }
    Sprites operator[](int32_t frameNo) const { return {*this, frameNo}; }

    bool CheckEmpty(int32_t frame) const;  // no layer shows anything
    int32_t GetPixel(int32_t frame, int32_t layer, int32_t x, int32_t y) const;  // ARGB

    // From the drawing point. The whole animation's includes that of frame 0 even when it is empty.
    Rect GetBRect(int32_t frame) const;
    Rect GetBRect() const;
    Rect GetBRect(int32_t frame, int32_t layer) const;  // where it lies before any mirroring
    std::array<int32_t, 4> GetBoundingRect(int32_t frame) const;  // x, y, width, height
    std::array<int32_t, 4> GetBoundingRect() const;
    Rect GetPixelRect(int32_t frame) const;  // of the pixels that are seen, if the file knows them
    Rect GetPixelRect() const;

    void Reverse(int32_t u, int32_t v);  // 1: the whole animation mirrored, turned upside down
    bool IsFlipHorizontal() const { return flipU_; }
    bool IsFlipVertical() const { return flipV_; }
    static constexpr int FLIP_FRAME = 10000;
    static bool IsFlipFrame(int32_t frame) { return frame >= FLIP_FRAME; }
    static int32_t GetRemoveFlipFrame(int32_t frame) { return frame % FLIP_FRAME; }
    static int32_t GetFlipFrame(int32_t frame, int32_t flip) {
        return frame % FLIP_FRAME + (flip & 1) * FLIP_FRAME;
    }
    /// Keeps the last `size` different frames of each layer as computed.
    void SetCacheSize(int32_t size);

    // ---- The running frame

    int32_t GetCurFrame() const { return currentFrame_; }
    void SetCurFrame(int32_t frame) { currentFrame_ = frame; }
    void Frame();  // the next one, wrapping; nothing while animations advance by themselves

    /// While on, every animation whose running frame was drawn moves on with the next frame of the program,
    /// and starts again at 0 when it was not drawn in the one before.
    static bool AutoAnimation;
    bool PushThisFrameRender();
    static void ResetThisFrameRender();
    static void ThisFrameRenderAnimation();

    // ---- Drawing (seb_draw.cpp). Shapes leave the context's colour changed.

    /// The running frame, or a given one, which wraps.
    void Draw(Graphics& g, float x, float y);
    void Draw(Graphics& g, float x, float y, int32_t frame, int32_t layer) const;
    // With other images: a layer of the running frame; of a given one, which is not wrapped; a single sprite.
    void Draw(Graphics& g, float x, float y, Images img, int32_t lineNo);
    void Draw(Graphics& g, float x, float y, Images img, const CustomImages& customImages,
              int32_t lineNo);
    void DrawFrame(Graphics& g, float x, float y, Images img, int32_t frame, int32_t lineNo) const;
    void DrawFrame(Graphics& g, float x, float y, Images img, const CustomImages& customImages,
                   int32_t frame, int32_t lineNo) const;
    void Draw(Graphics& g, float x, float y, Images img, const Sprite& sp) const;
    void Draw(Graphics& g, float x, float y, Images img, const CustomImages& customImages,
              const Sprite& sp) const;

    /// None for a negative id; one beyond the images is logged.
    Image* GetImage(Images imgs, int32_t texId) const;

    /// Where to draw the frame so that its rectangle lies at (x, y) by the anchor.
    std::array<float, 2> GetAnchorPosition(float x, float y, int32_t frame, int32_t anchor) const;
    std::array<float, 2> GetAnchorPositionF(float x, float y, int32_t frame, int32_t anchor) const {
        return GetAnchorPosition(x, y, frame, anchor);
    }
    void DrawAnchor(Graphics& g, float x, float y, int32_t anchor);
    void DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t anchor) const;
    void DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t layer,
                    int32_t anchor) const;
    void SetOffset(float x, float y) { offset_ = {x, y}; }  // added to every drawing
    void ClearOffset() { offset_ = {}; }
    // Without effect: the context clips.
    void SetClip(float, float, float, float) {}
    std::optional<std::array<float, 4>> GetClip() const { return std::nullopt; }
    void ClearClip() {}

    // These cut, tile or stretch plain pictures and filled rectangles; blends and mirroring don't count.

    /// The left and top part of the frame in percent, repeated beyond 100: gauges.
    void DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio,
                   int32_t frame) const;
    void DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio,
                        int32_t frame, int32_t layer) const;
    /// Tiles; -1 takes the picture's own size.
    void DrawRepeat(Graphics& g, float x, float y, int32_t width, int32_t height,
                    int32_t frame) const;
    void DrawRepeatLayer(Graphics& g, float x, float y, int32_t width, int32_t height,
                         int32_t frame, int32_t layer) const;
    void DrawRect(Graphics& g, float x, float y, float width, float height, int32_t frame,
                  WrapModes horizontalWrap, WrapModes verticalWrap) const;
    void DrawRectLayer(Graphics& g, float x, float y, float width, float height, int32_t frame,
                       int32_t layer, WrapModes horizontalWrap, WrapModes verticalWrap) const;

    // ---- Bars of three pieces and frames of nine (seb_frames.cpp), from frames head, head + 1 ... or,
    // with "Layer", from layers of one frame. When the first piece begins at 0, the size is the outer one;
    // when it begins left of (above) the point, the size is that of the middle and the border hangs outside.

    void DrawHorizontal(Graphics& g, float x, float y, int32_t width, int32_t head) const;
    void DrawVertical(Graphics& g, float x, float y, int32_t height, int32_t head) const;
    void DrawHorizontalRect(Graphics& g, float x, float y, int32_t width, int32_t height,
                            int32_t head) const;  // -1: as high as the middle piece
    void DrawVerticalRect(Graphics& g, float x, float y, int32_t width, int32_t height,
                          int32_t head) const;
    void DrawHorizontalLayer(Graphics& g, float x, float y, int32_t width, int32_t frame,
                             int32_t headLayer) const;
    void DrawVerticalLayer(Graphics& g, float x, float y, int32_t height, int32_t frame,
                           int32_t headLayer) const;
    void DrawHorizontalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height,
                                 int32_t frame, int32_t headLayer) const;
    void DrawVerticalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height,
                               int32_t frame, int32_t headLayer) const;
    void DrawRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) const;
    void DrawRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                       int32_t headLayer) const;

    // ---- Drawing by depth (seb_depth.cpp): marks split the layers of a frame into groups

    /// The groups of a frame, none outside the animation. Depths are multiplied by `scale`; a mark whose
    /// value is `ignoreDepth` counts as one without.
    std::span<const DepthInfo> GetDepthInfo(int32_t frame, int32_t scale,
                                            int32_t defaultDepth = NO_DEPTH,
                                            int32_t ignoreDepth = NO_DEPTH);
    static void SetDefaultDepth(int32_t depth) { defaultDepth_ = depth; }
    /// The depth of a place on the ground; none: depths are added.
    static std::function<float(float x, float y)> DepthMethod;

    /// Draws each group at its own depth. A place on the ground is written {x, y}; its H lifts the picture.
    /// Without a depth it is that of the place.
    static constexpr float NO_VALUE = std::numeric_limits<float>::quiet_NaN();
    void Render(Graphics& g, const PointF& pos, int32_t frame);
    void Render(Graphics& g, const PointF& pos, float depth, int32_t frame);
    void Render(Graphics& g, const PointF& pos, float depth, int32_t frame, const DepthInfo& group);
    void RenderLayer(Graphics& g, const PointF& pos, int32_t frame, int32_t layer);
    void RenderLayer(Graphics& g, const PointF& pos, float depth, int32_t frame, int32_t layer);
    void RenderAnchor(Graphics& g, const PointF& pos, float depth, int32_t anchor);
    void RenderAnchor(Graphics& g, const PointF& pos, float depth, int32_t frame, int32_t anchor);
    void RenderAnchor(Graphics& g, const PointF& pos, float depth, int32_t frame, int32_t layer,
                      int32_t anchor);

private:
    friend DepthInfo;
    struct Data {                         // never changes after loading; copies share it
        std::vector<int32_t> layerHeads;  // first keyframe of each layer, and the end of the last
        std::vector<Sprite> keyframes;
        std::vector<Rect> boundingRects, pixelBoundingRects;
        Rect boundingRect, pixelBoundingRect;
    };
    struct Computed {
        int32_t frame = -1;  // with the mark of mirrored frames
        Sprite sprite;
    };

    void Load(InputStream& stream);
    static void ReadPixelRects(InputStream& chunk, Data& data);
    Sprite Compute(int32_t frameNo, int32_t lineNo) const;
    Sprite Mirror(const Sprite& stored, bool flipFrame) const;
    Rect Mirror(Rect rect, bool flipFrame) const;
    int32_t WrapFrame(int32_t frame) const;
    const CustomImages& OwnCustomImages() const;
    Image* FindImage(Images img, const CustomImages& customImages, int32_t texId) const;
    void DrawSprite(Graphics& g, float x, float y, std::array<float, 2> offset, Images img,
                    const CustomImages& customImages, const Sprite& sp) const;
    void DrawLayers(Graphics& g, float x, float y, std::array<float, 2> offset, Images img,
                    const CustomImages& customImages, int32_t frame, int32_t lineNo) const;

    struct Pieces;
    void DrawBar(Graphics& g, float x, float y, int32_t length, const Pieces& pieces,
                 bool vertical) const;
    void DrawWindow(Graphics& g, float x, float y, int32_t width, int32_t height,
                    const Pieces& pieces) const;

    std::vector<DepthInfo> MakeDepthInfo(int32_t frame, int32_t scale, int32_t defaultDepth,
                                         int32_t ignoreDepth) const;
    void RenderGroup(Graphics& g, const PointF& pos, float depth, int32_t frame,
                     const DepthInfo& group, int32_t anchor) const;
    void DrawLifted(Graphics& g, const PointF& pos, int32_t frame, int32_t layer,
                    int32_t anchor) const;

    std::string name_;
    std::shared_ptr<const Data> data_;
    int32_t maxFrame_ = 0, currentFrame_ = 0;
    bool flipU_ = false, flipV_ = false;
    mutable std::vector<std::vector<Computed>> cache_;  // by layer, the latest first
    std::array<float, 2> offset_{};
    std::vector<std::optional<std::vector<DepthInfo>>> depthInfoList_;  // by frame, once asked for
    bool isThisFrameRender_ = false;
    int32_t lastRenderFrame_ = 0;

    static std::vector<Seb*> thisFrameRenderSebs_;
    static int32_t defaultDepth_;
};

}  // namespace tovan::orrin::ui
