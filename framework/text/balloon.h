// A speech balloon of one line: nine pieces around the text, a tail to the speaker, room for
// pictures beside the text. Drawn into an image, it waits there as a copy until that image reaches
// the screen, where other parts of the screen may have masked it.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/core/matrix.h"
#include "framework/names.h"
#include "framework/render/rectangle.h"

namespace tovan::orrin::ui {

class Balloon {
public:
    static constexpr int32_t COLOR_BLUE = static_cast<int32_t>(0xFF0C45FB);
    static constexpr int32_t COLOR_RED = static_cast<int32_t>(0xFFFF3838);
    static constexpr int32_t COLOR_BLACK = static_cast<int32_t>(0xFF1E1E1E);
    static constexpr int32_t COLOR_SHADOW = static_cast<int32_t>(0xFFACACAC);

    /// Draws into the rooms beside the text; `y` is the top of the text, `frame` counts the draws.
    using BalloonRender = std::function<void(Graphics& g, float y, const RectangleF& left,
                                             const RectangleF& right, int32_t frame)>;

    Balloon(std::string_view text, int32_t color);

    void SetText(std::string_view text) { text_ = text; }
    std::string GetText() const;  // translated

    /// The balloon doesn't show there: it is cut at a rectangle that covers three of its edges, and
    /// hidden by one that covers it otherwise.
    void AddMask(int x, int y, int width, int height);
    void SetClip(int x, int y, int width, int height);
    void SetSpace(int left, int right, int top, int bottom, BalloonRender render = nullptr);
    /// The rooms are as wide as the frames shown in them.
    void SetSpace(Ref<Seb> left, int leftFrame, Ref<Seb> right, int rightFrame, int top, int bottom,
                  BalloonRender render = nullptr);
    void SetTail(bool show) { isTail_ = show; }
    void SetShadow(bool show, int32_t color) { isShadow_ = show, shadowColor_ = color; }

    /// The tail points at (x, y). The matrix brings clip and masks into the space of the drawing.
    void Draw(Graphics& g, float x, float y, const Matrix& matrix = {});
    /// Covers an area with the first layer of a frame; -1: its own width or height.
    static void DrawRepeat(Graphics& g, float x, float y, int width, int height, const Seb& seb,
                           int frame);

    int32_t TextColor;
    float Scale = 1;
    Ref<ui::Seb> Seb;  // 0 to 8 the pieces, 9 the tail; none: only the text
    int32_t FontSize = 9;
    int32_t WidthMax = 0;  // above 0: the letters shrink until the text is no wider
    int32_t Frame = 0;     // draws so far
    float scale2_ = 1;     // of the image that the balloon waits in

private:
    struct Shape;

    void Queue(Graphics& g, float x, float y) const;
    int FitFontSize(const Graphics& g, const std::string& text) const;
    Shape MakeShape(const Graphics& g, const std::string& text, float tipX, float tipY) const;
    bool CutToMasks(Shape& shape, float x, float y, const Matrix& matrix) const;
    void DrawFrame(Graphics& g, const Shape& shape) const;
    void DrawContents(Graphics& g, const Shape& shape, const std::string& text) const;

    std::string text_;
    bool isTail_ = true, isClip_ = false, isShadow_ = true;
    int32_t leftSpace_ = 0, rightSpace_ = 0, topSpace_ = 0, bottomSpace_ = 0;
    int32_t shadowColor_ = COLOR_SHADOW;
    Ref<ui::Seb> leftSpaceSeb_, rightSpaceSeb_;
    int32_t leftSpaceSebFrame_ = 0, rightSpaceSebFrame_ = 0;
    BalloonRender render_;
    std::vector<Rectangle> maskList_;
    Rectangle clip_;
};

}  // namespace tovan::orrin::ui
