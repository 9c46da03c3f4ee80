// Pictures put together from parts of themselves and of others, and what waits in pictures that
// were drawn into.
#include <algorithm>
#include <optional>

#include "framework/core/arithmetic.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/render/offscreen.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_option.h"
#include "framework/text/balloon.h"

namespace tovan::orrin::ui {

namespace {

// Along one axis: which stretch of a request a part covers, and where that lies in the part's own
// picture.
struct Stretch {
    float at, size;            // on the target
    float source, sourceSize;  // from the part's edge

    // `offset`: where the request begins, seen from the part's edge; below 0: before it.
    Stretch(float target, float targetSize, float requestSize, float offset, int partSize)
        : at(target), size(targetSize), source(std::max(offset, 0.0f)), sourceSize(requestSize) {
        // Target units for one source unit. For a target of 0 to 100, a request of 50 that begins
        // 10 before a part of size 20, scale is 2. The first cut gives at 20, size 80 and
        // sourceSize 40, the second size 40 and sourceSize 20: the part fills 20 to 60.
        const float scale = targetSize / requestSize;
        if (offset < 0) {
            at += scale * -offset;
            size += scale * offset;
            sourceSize += offset;
        }
        // Also covers a request that begins behind the part. With offset 30, request 50 and part
        // size 20, sourceSize drops to -10, and DrawParts takes zero or less as no overlap.
        if (float over = sourceSize + source - static_cast<float>(partSize); over > 0) {
            size -= scale * over;
            sourceSize -= over;
        }
    }
};

}  // namespace

// Finds the cell a request means and draws the parts listed for it, each cut to the request by a
// Stretch an axis. Parts are drawn in table order, so later ones cover earlier ones.
void Graphics::DrawParts(Image& image, const Image::PartTable& table, Piece whole) {
    size_t cell = 0;
    float x = 0, y = 0;  // of the request in its cell
    if (table.IsSheet()) {
        // All four numbers must equal those of a sprite exactly; a request for some other
        // rectangle of the sheet draws nothing.
        const std::array<float, 4> wanted{whole.sx, whole.sy, whole.swidth, whole.sheight};
        auto found =
            std::find_if(table.sprites.begin(), table.sprites.end(), [&](const auto& sprite) {
                return std::equal(sprite.begin(), sprite.end(), wanted.begin());
            });
        if (found == table.sprites.end()) return;
        cell = static_cast<size_t>(found - table.sprites.begin());
    } else {
        // From standard units to whole pixels of the grid: with 128 pixels for a standard width of
        // 96, 10 becomes 13.33 and is cut to 13.
        auto toPixels = [](float& value, int pixels, int standard) {
            if (standard > 0)
                value =
                    std::trunc(value * static_cast<float>(pixels) / static_cast<float>(standard));
        };
        int width = table.widthNum * table.blockWidth, height = table.heightNum * table.blockHeight;
        toPixels(whole.sx, width, image.GetStandardWidth());
        toPixels(whole.swidth, width, image.GetStandardWidth());
        toPixels(whole.sy, height, image.GetStandardHeight());
        toPixels(whole.sheight, height, image.GetStandardHeight());
        int column = static_cast<int>(whole.sx) / table.blockWidth;
        int row = static_cast<int>(whole.sy) / table.blockHeight;
        // The sign is tested on the floats because the cast rounds towards 0: an sx of -0.5 with
        // blocks 64 wide would otherwise pass as column 0.
        if (whole.sx < 0 || whole.sy < 0 || column >= table.widthNum || row >= table.heightNum)
            return;
        cell = static_cast<size_t>(column + row * table.widthNum);
        // With blocks 64 wide, an sx of 70 means column 1 and x = 6 within it.
        x = whole.sx - static_cast<float>(column * table.blockWidth);
        y = whole.sy - static_cast<float>(row * table.blockHeight);
    }

    for (const Image::Part& part : table.GetParts(cell)) {
        Image* from = image.GetPartImage(part);
        if (!from) continue;
        // The part's position is given in the cell, so the difference says where the request
        // begins as seen from the part's edge.
        Stretch h(whole.dx, whole.width, whole.swidth, x - static_cast<float>(part.x), part.srcw);
        Stretch v(whole.dy, whole.height, whole.sheight, y - static_cast<float>(part.y), part.srch);
        if (h.sourceSize <= 0 || v.sourceSize <= 0) continue;
        // The stretches count from the part's edge; srcx and srcy add where the part lies within
        // its own picture.
        Piece piece{h.at,
                    v.at,
                    h.size,
                    v.size,
                    h.source + static_cast<float>(part.srcx),
                    v.source + static_cast<float>(part.srcy),
                    h.sourceSize,
                    v.sourceSize};
        std::optional<MatrixScope> shift;
        if (CheckLocalMatrix()) {  // the parts turn about the whole, not each about itself
            // DrawBitmap moves the system to dx and dy, so these have to be the same for all
            // parts. The distance of a part from the whole goes into the innermost matrix, which
            // acts before mirroring or turning.
            shift.emplace(*this, Matrix::TranslateTemporary(h.at - whole.dx, v.at - whole.dy));
            piece.dx = whole.dx;
            piece.dy = whole.dy;
        }
        DrawBitmap(*from, piece);
    }
}

// Registers the touch areas recorded in a picture at the place where it is shown. An area at x 30,
// drawn with sx 10 and dx 100, ends up at 120.
void Graphics::ReplayTouches(Image& image, const Piece& piece) {
    for (const Image::TouchTask& task : image.GetTasks().touches) {
        const TouchComponent& component = *task.Component;
        // A picture is usually drawn again and again; without this test each drawing would add its
        // areas once more.
        if (task.Surface->ExistTouchComponent(component)) continue;
        // The surface needs one of its own: the picture may be gone when the touch comes.
        TouchOption* option = nullptr;
        if (component.option) {
            option = TouchOption::Create();
            *option = component.option->Copy();
            // Set on the copy alone; the option stored in the picture keeps its own value.
            option->Lock = true;
        }
        task.Surface->AddTouchComponent(
            component.id, static_cast<int>(piece.dx + static_cast<float>(component.x) - piece.sx),
            static_cast<int>(piece.dy + static_cast<float>(component.y) - piece.sy),
            component.width, component.height, component.value, option);
    }
}

// Draws the texts and balloons recorded in a picture at the size it is shown, so that their glyphs
// are made for that size and not stretched.
void Graphics::ReplayTexts(Image& image, const Piece& piece) {
    const Image::Tasks& tasks = image.GetTasks();
    if (tasks.texts.empty() && tasks.balloons.empty()) return;
    // One factor for both axes, the smaller one, since a font has a single height. A source of 100
    // by 100 shown as 200 by 100 gives 1.
    const float scale = std::min(piece.width / piece.swidth, piece.height / piece.sheight);
    // Written as a negation so that NaN, as from 0 / 0, ends here too.
    if (!(scale > 0)) return;
    auto place = [&](float x, float y) {
        return std::array{piece.dx + scale * (x - piece.sx), piece.dy + scale * (y - piece.sy)};
    };
    ClipScope clip(*this, piece.dx, piece.dy, piece.width, piece.height);
    // Restores the colour at the end, because the loop sets one for each text.
    ColorScope color(*this, color_);
    for (const Image::TextRenderTask& task : tasks.texts) {
        // Works on a copy, as the task is kept and its font must not shrink or grow with each
        // replay.
        Font scaled = task.Font;
        // The 0.01 keeps a product such as 2.9999 from being cut to 2.
        scaled.SetHeight(static_cast<int>(0.01f + scale * static_cast<float>(scaled.GetHeight())));
        FontScope font(*this, scaled);
        SetColor(task.Color);
        auto [x, y] = place(task.X, task.Y);
        DrawPlainString(task.Text, x, y, task.Anchor);
    }
    Font::PushLocalizeSetting(false);
    for (const Image::BalloonRenderTask& task : tasks.balloons) {
        Matrix matrix;
        if (task.Offscreen) {
            // Takes scale and translation from the transform; the sign of the y translation
            // changes because y runs upwards there and downwards here.
            const host::Mat4& m = task.Offscreen->GetDynamicsTransform();
            matrix.PostScale(m.m[0], m.m[5], 0, 0).PostTranslate(m.m[12], -m.m[13]);
        }
        // Clip and masks lie where the picture is shown.
        matrix.PostTranslate(piece.dx / scale - piece.sx, piece.dy / scale - piece.sy);
        Balloon& balloon = *task.Balloon;
        // The balloon belongs to the task and is drawn again later. If its scale were not put
        // back, a factor of 2 would make it 2, 4, 8 times as large from one drawing to the next.
        const float ownScale = balloon.scale2_;
        balloon.scale2_ *= scale;
        auto [x, y] = place(task.X, task.Y);
        balloon.Draw(*this, x, y, matrix);
        balloon.scale2_ = ownScale;
    }
    Font::PopLocalizeSetting();
}

// Reaches the balloons that already wait in the current target picture; those recorded afterwards
// are not masked. Without a target picture there is nothing to do. The rectangle is first mapped
// to the target, where the mask is kept.
void Graphics::MaskBalloon(int x, int y, int width, int height) {
    Image* target = GetTarget();
    if (!target) return;
    const RectangleF to = GetTransRect(static_cast<float>(x), static_cast<float>(y),
                                       static_cast<float>(width), static_cast<float>(height));
    for (const Image::BalloonRenderTask& task : target->GetTasks().balloons)
        task.Balloon->AddMask(TruncInt(to.left), TruncInt(to.top), TruncInt(to.Width()),
                              TruncInt(to.Height()));
}

}  // namespace tovan::orrin::ui
