// A speech balloon of one line: nine pieces around the text, a tail to the speaker, room for
// pictures beside the text. Drawn into a picture, it waits there as a copy until that picture
// reaches the screen.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"
#include "framework/render/rectangle.h"
#include "framework/text/font.h"

namespace tovan::orrin::ui {

class Balloon {
public:
    static constexpr int32_t COLOR_BLUE = static_cast<int32_t>(0xFF0C45FB);
    static constexpr int32_t COLOR_RED = static_cast<int32_t>(0xFFFF3838);
    static constexpr int32_t COLOR_BLACK = static_cast<int32_t>(0xFF1E1E1E);
    static constexpr int32_t COLOR_SHADOW = static_cast<int32_t>(0xFFACACAC);

    /// Draws into the rooms beside the text; `y` is the top of the text, `frame` counts the draws.
    using BalloonRender =
        std::function<void(Graphics& g, float y, const RectangleF& left, const RectangleF& right)>;
    using BalloonRender2 = std::function<void(Graphics& g, float y, const RectangleF& left,
                                              const RectangleF& right, int frame)>;

    Balloon(std::string_view text, int32_t color);

    void SetText(std::string_view text);  // kept translated
    const std::string& GetText() const { return text_; }

    /// The balloon doesn't show there: it is cut at a rectangle that covers three of its edges, and
    /// hidden by one that covers it otherwise.
    void AddMask(int x, int y, int width, int height);
    void SetClip(int x, int y, int width, int height);
    void SetSpace(int left, int right, int top, int bottom, BalloonRender render);
    void SetSpace(int left, int right, int top, int bottom, BalloonRender2 render);
    /// The rooms are as wide as the frames shown in them.
    void SetSpace(std::shared_ptr<Seb> left, int leftFrame, std::shared_ptr<Seb> right,
                  int rightFrame, int top, int bottom, BalloonRender render = nullptr);
    void SetSpace(std::shared_ptr<Seb> left, int leftFrame, std::shared_ptr<Seb> right,
                  int rightFrame, int top, int bottom, BalloonRender2 render);
    void SetTail(bool show) { isTail_ = show; }
    void SetShadow(bool show, int32_t color) { isShadow_ = show, shadowColor_ = color; }

    /// The tail points at (x, y). The matrix brings clip and masks into the space of the drawing.
    void Draw(Graphics& g, float x, float y);
    void Draw(Graphics& g, float x, float y, const Matrix& matrix);
    static void DrawRepeat(Graphics& g, float x, float y, int width, int height, Seb& seb,
                           int frame);

    int32_t TextColor;
    float Scale = 1;
    std::shared_ptr<Seb> Frames;  // 0 to 8 the pieces, 9 the tail; none: only the text
    int32_t FontSize = 9;
    int32_t WidthMax = 0;  // above 0: the letters shrink until the text is no wider
    int32_t Frame = 0;     // draws so far
    float scale2_ = 1;     // of the picture that the balloon waits in

private:
    std::string text_;
    bool isTail_ = true, isClip_ = false, isShadow_ = true;
    int32_t leftSpace_ = 0, rightSpace_ = 0, topSpace_ = 0, bottomSpace_ = 0;
    int32_t shadowColor_ = COLOR_SHADOW;
    std::shared_ptr<Seb> leftSpaceSeb_, rightSpaceSeb_;
    int32_t leftSpaceSebFrame_ = 0, rightSpaceSebFrame_ = 0;
    BalloonRender render_;
    BalloonRender2 render2_;
    std::vector<Rectangle> maskList_;
    RectangleF clip_;
};

}  // namespace tovan::orrin::ui
