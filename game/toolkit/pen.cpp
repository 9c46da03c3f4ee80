/*
 * Writes single lines with a fixed colour and format; the three public ways differ in their anchor
 * and meet in Write. A pen holds a reference to its Graphics, which has to outlive it.
 */
#include "game/toolkit/pen.h"

#include "framework/render/graphics.h"
#include "game/state/app_data.h"
#include "game/toolkit/texts.h"

namespace vadrin::toolkit {

Pen Pen::For(int64_t price) const {
    return AppData::GetInstance()->CheckMoney(price) ? *this : In(WARNING);
}

void Pen::Left(std::string_view text, int x, int y, int width) const {
    Write(text, x, y, width, Graphics::ANCHOR_LEFT);
}

void Pen::Center(std::string_view text, int x, int y, int width) const {
    Write(text, x, y, width, Graphics::ANCHOR_CENTER);
}

void Pen::Right(std::string_view text, int x, int y, int width) const {
    Write(text, x, y, width, Graphics::ANCHOR_RIGHT);
}

void Pen::Write(std::string_view text, int x, int y, int width, int anchor) const {
    TextFormat format(format_);
    // ANY_WIDTH is compared exactly and skips measuring, so a text wider than 1000 isn't shrunk
    // either.
    if (width != ANY_WIDTH && g_.StringWidth(format, text) > width) {
        format = FitFormat(format_, g_, text, width);
    }
    g_.DrawString(format, text, x, y, anchor | Graphics::ANCHOR_TOP, color_);
}

}  // namespace vadrin::toolkit
