/*
 * Measures text and turns text, pictures and plain areas into quads for the GlGpu; text can also
 * be rendered into memory. forLines cuts a text at its line breaks and forRuns cuts each line into
 * stretches for one face; width, render and label share both, so that measure and drawing agree.
 * quad applies the clip and collects corners, and draw hands them over with one material and
 * empties the lists, so quads collected together must share their picture. Positions run down from
 * the top left, uv up from the bottom.
 */
#include "host/desktop/gui.h"

#include <algorithm>
#include <cmath>

#include "host/desktop/report.h"

namespace host {

namespace {

// An empty text still gives one empty line, and a text that ends in a line break gives an empty
// last one.
template <class Call>
void forLines(Str text, Call&& call) {
    for (int number = 0;; ++number) {
        size_t end = text.find('\n');
        call(text.substr(0, end), number);
        if (end == Str::npos) return;
        text.remove_prefix(end + 1);
    }
}

constexpr float LARGEST_LETTERING = 8192;  // pixels a side
constexpr int HANGING = 4;                 // a quarter of the size lies below the last line

// Lays rows of `w` values over what is there; whatever reaches over the edge is lost.
void cover(Lettering& to, int left, int top, int w, View alpha) {
    // The number of rows follows from the length of `alpha`. With no values the loop doesn't
    // start, so a `w` of 0 is not divided by.
    for (int i = 0; i < std::ssize(alpha); ++i) {
        int x = left + i % w, y = top + i / w;
        if (x < 0 || x >= to.w || y < 0 || y >= to.h) continue;
        uint8_t& there = to.alpha[size_t(y * to.w + x)];
        // Fills a share of what is still open: 128 over 128 gives 128 + 127 * 128 / 255 = 191. It
        // can't pass 255.
        there = uint8_t(there + (255 - there) * alpha[size_t(i)] / 255);
    }
}

// Stamps the text in nine places for each ring, on a sheet wider by the outline on every side so
// that no stamp is cut. The width must be at least 1, which render sees to.
Lettering outlined(const Lettering& text, Outline outline) {
    Lettering all{text.w + 2 * outline.width, text.h + 2 * outline.width, {}};
    all.alpha.resize(size_t(all.w * all.h));
    // Finer steps than a pixel add nothing.
    int rings = std::clamp(outline.rings, 1, outline.width);
    for (int ring = 1; ring <= rings; ++ring) {
        // A width of 3 in 2 rings gives distances of 1 and 3; the last ring lies at the full
        // width.
        int d = outline.width * ring / rings;
        for (int y : {-d, 0, d})
            for (int x : {-d, 0, d})
                cover(all, outline.width + x, outline.width + y, text.w, text.alpha);
    }
    return all;
}

}  // namespace

FlatGui::FlatGui(std::shared_ptr<GlGpu> gpu, const Files& files)
    : gpu_(std::move(gpu)), files_(files) {}

std::optional<std::string> fontFile(const Files& files, Str asset) {
    for (const char* ending : {".ttf", ".otf"})
        if (std::string name = std::string(asset) + ending; files.has(name)) return name;
    return std::nullopt;
}

const Face* FlatGui::face(Str asset) {
    auto known = faces_.find(asset);
    if (known != faces_.end()) return known->second.get();
    // The entry is made before the file is looked for. A missing or damaged font thus stays as
    // null, and is reported once instead of at every text.
    std::unique_ptr<FontFace>& face = faces_[std::string(asset)];
    const std::optional<std::string> file = fontFile(files_, asset);
    if (!file) {
        note("missing", asset);
        return nullptr;
    }
    try {
        face = std::make_unique<FontFace>(library_, std::string(asset), files_.map(*file));
    } catch (const std::exception& error) { note("damaged", *file + ": " + error.what()); }
    return face.get();
}

// Cuts a line where the signs of its face end: what that lacks comes from the default face, and the rest
// from the one for Russian, which has the letters of many languages.
template <class Call>
void FlatGui::forRuns(Str line, const TextStyle& style, Call&& call, int others) {
    // Moves `line` on behind what it has handed over, so the loop below sees just the rest.
    auto take = [&](const Face& from, size_t bytes) {
        if (bytes == 0) return;
        auto& sheet = static_cast<const FontFace&>(from).sheet(*gpu_, style.size, style.style);
        call(sheet, sheet.run(line.substr(0, bytes)));
        line.remove_prefix(bytes);
    };
    auto& own = static_cast<const FontFace&>(*style.face);
    for (take(own, own.known(line)); !line.empty(); take(own, own.known(line))) {
        const size_t lacking = own.unknown(line);
        TextStyle other = style;
        // `others` limits how many more faces are asked. At 2, a face other than the default
        // passes its gaps to the default one, that to the Russian one, and there the stretch is
        // taken as it is. A face that can't be loaded ends the search too.
        other.face = others > 0
                         ? face(own.name() == DEFAULT_FACE ? "Fonts/default-ru" : DEFAULT_FACE)
                         : nullptr;
        if (other.face) {
            forRuns(line.substr(0, lacking), other, call, others - 1);
            line.remove_prefix(lacking);
        } else {
            take(own, lacking);
        }
    }
}

float FlatGui::width(Str text, const TextStyle& style) {
    if (!style.face) return 0;
    int widest = 0;
    forLines(text, [&](Str line, int) {
        int width = 0;
        forRuns(line, style, [&](GlyphSheet&, const TextRun& run) { width += run.width; });
        widest = std::max(widest, width);
    });
    return float(widest);
}

Vec2 FlatGui::extent(Str text, const TextStyle& style) {
    // Two lines at size 18 are 2 * 18 + 5 = 41 high; the quarter, 4.5, is rounded up to whole
    // pixels.
    auto lines = float(1 + std::ranges::count(text, '\n')), size = float(style.size);
    return {width(text, style), lines * size + std::ceil(size / HANGING)};
}

Lettering FlatGui::render(Str text, const TextStyle& style, Outline outline) {
    const Vec2 size = extent(text, style);
    // Without a face or any width there is nothing to render. The outline counts towards the limit
    // because it widens both sides.
    if (size.x < 1 || size.y < 1 ||
        std::max(size.x, size.y) + 2 * float(std::max(outline.width, 0)) > LARGEST_LETTERING)
        return {};
    Lettering plain{int(size.x), int(size.y), Bytes(size_t(size.x) * size_t(size.y))};
    forLines(text, [&](Str line, int number) {
        int pen = 0;
        forRuns(line, style, [&](GlyphSheet& sheet, const TextRun& run) {
            for (const TextRun::Sign& sign : run.signs) {
                Bytes alpha;
                // Drawn straight into memory, so that rendering doesn't crowd the sheet in use for
                // the screen.
                const Glyph g = sheet.draw(sign.glyph, alpha);
                cover(plain, pen + sign.x + g.left, number * style.size + g.top, g.w, alpha);
            }
            pen += run.width;
        });
    });
    return outline.width > 0 ? outlined(plain, outline) : plain;
}

void FlatGui::begin(Rect clip) { clip_ = clip; }

void FlatGui::end() { clip_.reset(); }

void FlatGui::label(Str text, float x, float y, const TextStyle& style) {
    if (!style.face) return;
    forLines(text, [&](Str line, int number) {
        // Starting on whole pixels keeps the glyphs sharp, since their offsets and widths are
        // whole too.
        Vec2 pen{std::round(x), std::round(y) + float(number * style.size)};
        forRuns(line, style, [&](GlyphSheet& sheet, const TextRun& run) {
            glyphs(sheet, run, pen, style.color);
            pen.x += float(run.width);
        });
    });
}

void FlatGui::glyphs(GlyphSheet& sheet, const TextRun& run, Vec2 at, Color color) {
    Material material;
    material.source = Source::TextureColor;
    material.texture = &sheet.texture();
    for (const TextRun::Sign& sign : run.signs) {
        if (!sheet.has(sign.glyph)) draw(material);  // a new glyph may drive out the old ones
        const Glyph& g = sheet.glyph(sign.glyph);
        // A sign without a picture, such as a space, needs no quad; its width is already in the
        // places of the others.
        if (g.w == 0) continue;
        // Read after glyph, which may have made the sheet larger. One side serves for both
        // directions, so the sheet must be square.
        float w = float(g.w), h = float(g.h), side = float(sheet.texture().width());
        // The sheet's rows run downwards.
        quad({at.x + float(sign.x + g.left), at.y + float(g.top), w, h},
             {float(g.x) / side, float(g.y + g.h) / side, w / side, -h / side}, color);
    }
    draw(material);
}

void FlatGui::picture(const Texture& texture, Rect to, Rect uv, bool blend) {
    Material material;
    material.source = Source::Texture;
    material.texture = &texture;
    material.blend = blend ? Blend::Over : Blend::Off;
    quad(to, uv, {1, 1, 1, 1});
    draw(material);
}

void FlatGui::fill(Rect to, Color color) {
    quad(to, {}, color);
    draw({});
}

// `uv` has its corner at the bottom, as everywhere on the graphics side.
void FlatGui::quad(Rect to, Rect uv, Color color) {
    if (clip_) {
        // With a clip, positions count from its corner.
        to.x += clip_->x;
        to.y += clip_->y;
        float x0 = std::max(to.x, clip_->x), x1 = std::min(to.x + to.w, clip_->x + clip_->w);
        float y0 = std::max(to.y, clip_->y), y1 = std::min(to.y + to.h, clip_->y + clip_->h);
        if (x0 >= x1 || y0 >= y1) return;
        // Cuts the picture by the same share as the area. If 20 of 100 pixels are cut off on the
        // left, uv starts 0.2 further in and is 0.8 as wide. Its lower edge follows y1, because uv
        // begins at the bottom.
        uv = {uv.x + uv.w * (x0 - to.x) / to.w, uv.y + uv.h * (to.y + to.h - y1) / to.h,
              uv.w * (x1 - x0) / to.w, uv.h * (y1 - y0) / to.h};
        to = {x0, y0, x1 - x0, y1 - y0};
    }
    int32_t first = int32_t(at_.size());
    for (auto [right, down] : {std::pair(0, 0), {1, 0}, {1, 1}, {0, 1}}) {
        at_.push_back({to.x + to.w * float(right), to.y + to.h * float(down), 0});
        uv_.push_back({uv.x + uv.w * float(right), uv.y + uv.h * float(1 - down)});
        color_.push_back(color);
    }
    // Two triangles along the diagonal from top left to bottom right; the second quad uses 4, 5, 6
    // and 4, 6, 7.
    for (int32_t corner : {0, 1, 2, 0, 2, 3}) index_.push_back(first + corner);
}

void FlatGui::draw(const Material& material) {
    if (!index_.empty()) {
        Material flat = material;
        // Quads lie over each other in the order of the calls, whatever depth the scene has left.
        flat.depthTest = flat.depthWrite = false;
        float w = float(gpu_->screen().width()), h = float(gpu_->screen().height());
        // Column by column: x from 0 to w becomes -1 to 1, and y from 0 to h becomes 1 to -1. On a
        // screen 800 wide, x = 400 gives 2 / 800 * 400 - 1 = 0.
        Mat4 matrix{{2 / w, 0, 0, 0, 0, -2 / h, 0, 0, 0, 0, 1, 0, -1, 1, 0, 1}};
        gpu_->drawOnScreen({at_, uv_, color_, index_}, matrix, flat);
    }
    at_.clear();
    uv_.clear();
    color_.clear();
    index_.clear();
}

}  // namespace host
