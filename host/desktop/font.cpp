/*
 * Turns lines of text into rows of placed glyphs, and glyphs into pictures on a texture. A
 * FontFace opens one font file twice, for HarfBuzz to shape and for FreeType to draw, and keeps a
 * GlyphSheet for each size and style asked for. On a sheet, run() measures a line, and glyph()
 * draws a sign at its first use and finds room for it. The stores are limited and emptied when
 * full, so references from sheet(), run() and glyph() may end with the next call, and pending
 * drawing is flushed before textures lose their content.
 */
#include "host/desktop/font.h"

#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace host {

namespace {

constexpr int BOLD = 1, ITALIC = 2;
constexpr float BASELINE = 0.88f;       // of the size, from the top of the line box
constexpr float MIDDLE = 0.38f;         // of a sign, above the baseline
constexpr float BOLDNESS = 1 / 16.0f;   // of the size
constexpr FT_Fixed SLANT = 0x3333;      // 0.2 to the right for every pixel up
// Fixed-point numbers with 16 bits after the point, where 0x10000 is 1.
constexpr FT_Fixed NARROWING = 0xE000;  // 7/8
constexpr int SMALL = 12;               // below it a whole pixel more would fill the signs
constexpr size_t MOST_RUNS = 4096;      // texts whose signs are kept
constexpr size_t MOST_SHEETS = 40;
constexpr int SMALLEST_SHEET = 256, LARGEST_SHEET = 2048;
constexpr uint32_t MISSING = 0;  // a font's sign for what it doesn't have

// Rounds to whole pixels in FreeType's unit of 1/64 pixel: 100 becomes 132 without its low six
// bits, which is 128 or two pixels.
FT_Pos whole(FT_Pos fixed) { return (fixed + 32) & ~FT_Pos(63); }

// Doubles from 256 until the side is enough, and stops at 2048: 300 gives 512, and 5000 gives
// 2048.
int sheetSide(int least) {
    int side = SMALLEST_SHEET;
    while (side < least && side < LARGEST_SHEET) side *= 2;
    return side;
}

// A capital I with bars at head and foot, made from its own stem: without them it looks like a small l.
class BarredStem {
public:
    // The outline points into this object's own vectors, so it can be used only as long as the
    // object lives. more is the width that the sign gains, in 1/64 pixel.
    BarredStem(const FT_Outline& stem, FT_Pos more) : outline_(stem) {
        FT_BBox ink;
        FT_Outline_Get_CBox(&stem, &ink);
        // The height is divided by below, so it must not be zero.
        FT_Pos wide = ink.xMax - ink.xMin, high = std::max<FT_Pos>(ink.yMax - ink.yMin, 1);
        FT_Pos thick = wide * 7 / 8;
        add(stem, [&](FT_Vector p) { return FT_Vector{p.x + more / 2, p.y}; });
        for (FT_Pos bottom : {ink.yMin, ink.yMax - thick})
            add(stem, [&](FT_Vector p) {  // laid on its side
                // A turn by 90 degrees, not a mirroring, which keeps the direction of the
                // contours. The bar shares its middle with the moved stem: with a stem from 0 to
                // 80 and more 128, the stem moves to 64 to 144 and the bar runs from -16 to 224,
                // both about 104.
                return FT_Vector{
                    ink.xMin - more / 8 + (ink.yMax - p.y) * (wide + more * 5 / 4) / high,
                    bottom + (p.x - ink.xMin) * 7 / 8};
            });
        outline_.points = points_.data(), outline_.tags = tags_.data();
        outline_.contours = ends_.data();
        outline_.n_points *= 3, outline_.n_contours *= 3;
        // The bars cross the stem, and the flag tells FreeType to expect overlapping contours.
        outline_.flags |= FT_OUTLINE_OVERLAP;
    }
    const FT_Outline& outline() const { return outline_; }

private:
    void add(const FT_Outline& stem, const std::function<FT_Vector(FT_Vector)>& move) {
        // A contour is stored as the index of its last point, so it is moved on by the points
        // already there. This must come before the new points are added: three copies of a contour
        // with 4 points end at 3, 7 and 11.
        for (int i = 0; i < stem.n_contours; ++i)
            ends_.emplace_back(points_.size() + stem.contours[i]);
        for (int i = 0; i < stem.n_points; ++i)
            points_.push_back(move(stem.points[i])), tags_.push_back(stem.tags[i]);
    }

    FT_Outline outline_;
    std::vector<FT_Vector> points_;
    // The element types come from FT_Outline itself, since they differ between FreeType releases.
    std::vector<std::remove_pointer_t<decltype(FT_Outline::tags)>> tags_;
    std::vector<std::remove_pointer_t<decltype(FT_Outline::contours)>> ends_;
};

// Takes the first sign off a UTF-8 text.
FT_ULong takeSign(Str& text) {
    // The text must not be empty. The first byte tells the length, and each further byte adds six
    // bits: C3 A9 gives 3, then 3 * 64 + 0x29 = 0xE9. A text cut off within a sign is used up
    // without reading past its end.
    auto first = uint8_t(text[0]);
    size_t length = first < 0xC0 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    FT_ULong sign = length == 1 ? first : first & (0x7Fu >> length);
    for (char more : text.substr(1, length - 1)) sign = sign << 6 | (uint8_t(more) & 0x3Fu);
    text.remove_prefix(std::min(length, text.size()));
    return sign;
}

}  // namespace

FontLibrary::FontLibrary() {
    if (FT_Init_FreeType(&library_)) throw std::runtime_error("no memory for fonts");
}

FontFace::FontFace(const FontLibrary& library, std::string name, Mapping file)
    : name_(std::move(name)), file_(std::move(file)) {
    // Neither FreeType nor HarfBuzz copies the file here, so file_ has to stay mapped as long as
    // the face is in use.
    if (FT_New_Memory_Face(library.get(), file_->data(), FT_Long(file_->size()), 0, &face_) ||
        !FT_IS_SCALABLE(face_))
        throw std::runtime_error("not a font");
    hb_blob_t* blob =
        hb_blob_create(reinterpret_cast<const char*>(file_->data()), unsigned(file_->size()),
                       HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    // The half-width katakana, kept by glyph number because shape() sees no characters.
    for (FT_ULong kana = 0xFF66; kana <= 0xFF9D; ++kana)
        narrow_.insert(FT_Get_Char_Index(face_, kana));
    capitalI_ = FT_Get_Char_Index(face_, 'I');
    shaper_ = hb_font_create(face);
    // The font holds its face and the face its blob, so the references of this constructor can go.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
}

FontFace::~FontFace() {
    hb_font_destroy(shaper_);
    FT_Done_Face(face_);
}

GlyphSheet& FontFace::sheet(GlGpu& gpu, int size, int style) const {
    // A new sheet is at least four times the size wide, so a size of 512 just fits the largest
    // one.
    size = std::clamp(size, 1, LARGEST_SHEET / 4);
    style &= BOLD | ITALIC;
    if (sheets_.size() >= MOST_SHEETS && !sheets_.contains({size, style})) {
        // Letters waiting to be drawn still need the textures that go with the old sheets.
        gpu.flush();
        sheets_.clear();  // a window that changes its size asks for many sizes once
    }
    return sheets_.try_emplace({size, style}, *this, gpu, size, style).first->second;
}

size_t FontFace::stretch(Str text, bool had) const {
    for (Str rest = text; !rest.empty();) {
        // The result is in bytes and falls between signs: for two ASCII letters that the font has
        // and a kanji that it lacks, had = true gives 2, and had = false gives 0.
        size_t before = text.size() - rest.size();
        if ((FT_Get_Char_Index(face_, takeSign(rest)) != MISSING) != had) return before;
    }
    return text.size();
}

GlyphSheet::GlyphSheet(const FontFace& face, GlGpu& gpu, int size, int style)
    : face_(face),
      gpu_(gpu),
      size_(size),
      style_(style),
      texture_(gpu, sheetSide(size * 4), sheetSide(size * 4), Format::ARGB32,
               GlTexture::Kind::Letters) {
    FT_Set_Pixel_Sizes(face.face_, 0, FT_UInt(size_));
    // The flat foot of the H shows where letters stand, in 1/64 pixel; shape() moves that line
    // onto a whole pixel.
    if (FT_Load_Char(face.face_, 'H', FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return;
    FT_BBox ink;
    FT_Outline_Get_CBox(&face.face_->glyph->outline, &ink);
    foot_ = ink.yMin;
}

const TextRun& GlyphSheet::run(Str line) {
    auto known = runs_.find(line);
    if (known != runs_.end()) return known->second;
    // Dropping all at once ends the references that earlier calls returned.
    if (runs_.size() >= MOST_RUNS) runs_.clear();

    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, line.data(), int(line.size()), 0, int(line.size()));
    hb_buffer_guess_segment_properties(buffer);
    // After the guess, which sets a direction as well.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_feature_t plain[] = {{HB_TAG('k', 'e', 'r', 'n'), 0, 0, unsigned(-1)},
                            {HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)},
                            {HB_TAG('c', 'a', 'l', 't'), 0, 0, unsigned(-1)}};
    hb_shape(face_.shaper_, buffer, plain, std::size(plain));
    unsigned count = 0;
    const hb_glyph_info_t* signs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    float scale = float(size_) / float(face_.face_->units_per_EM);
    TextRun run;
    for (unsigned i = 0; i < count; ++i) {
        bool missing = signs[i].codepoint == MISSING;
        run.signs.push_back(
            {signs[i].codepoint, run.width + int(std::lround(float(places[i].x_offset) * scale))});
        // Each advance is rounded by itself, so signs start on whole pixels: 530 of 1000 units at
        // size 20 are 10.6 and count 11. A missing sign takes the full size, with room for its
        // box.
        run.width += missing ? size_ : int(std::lround(float(places[i].x_advance) * scale));
        // draw() adds the same widening to the width at which it cuts the picture, so both must
        // use this method.
        run.width += widening(signs[i].codepoint);
    }
    hb_buffer_destroy(buffer);
    return runs_.emplace(std::string(line), std::move(run)).first->second;
}

int GlyphSheet::widening(uint32_t id) const {
    if (id == MISSING) return 0;
    // Room for the bars that BarredStem adds: 4 pixels at size 24.
    if (id == face_.capitalI_) return (size_ + 4) / 7;
    // The hook of ď or ľ lies beyond its advance, and would be cut.
    hb_glyph_extents_t ink{};
    hb_font_get_glyph_extents(face_.shaper_, id, &ink);
    int advance = hb_font_get_glyph_h_advance(face_.shaper_, id);
    // HarfBuzz measures in font units here. Ink that ends 130 of 1000 units past the advance is
    // 0.13, over the limit, and at size 20 its 2.6 pixels become 3. Signs without an advance, such
    // as combining marks, are not widened.
    float beyond = float(ink.x_bearing + ink.width - advance) / float(face_.face_->units_per_EM);
    return advance > 0 && beyond > 0.1f ? int(std::ceil(beyond * float(size_))) : 0;
}

const Glyph& GlyphSheet::glyph(uint32_t id) {
    auto known = glyphs_.find(id);
    if (known != glyphs_.end()) return known->second;
    Bytes alpha;
    Glyph drawn = draw(id, alpha);
    // Placing may empty glyphs_ to make room, so the new glyph is stored only afterwards.
    place(drawn, alpha.data());
    return glyphs_[id] = drawn;
}

// A box for a sign that the font doesn't have.
Glyph GlyphSheet::drawMissing(Bytes& alpha) const {
    // At size 20 the box begins 2 pixels in, has sides of 16 and a line of 1. The lower bounds
    // keep it visible at tiny sizes.
    int edge = size_ / 10, side = std::max(1, size_ - 2 * edge), line = std::max(1, size_ / 16);
    alpha.assign(size_t(side) * size_t(side), 0);
    for (int i = 0; i < side * side; ++i) {
        int x = i % side, y = i / side;
        if (std::min({x, y, side - 1 - x, side - 1 - y}) < line) alpha[size_t(i)] = 255;
    }
    Glyph glyph;
    glyph.left = glyph.top = edge;
    glyph.w = glyph.h = side;
    return glyph;
}

void GlyphSheet::shape(FT_Outline& outline, uint32_t id, FT_Pos slack) const {
    if (face_.narrow_.contains(id)) {
        FT_Matrix narrow{NARROWING, 0, 0, 0x10000};
        FT_Outline_Transform(&outline, &narrow);
    }
    // The foot line stands on a whole pixel. What rounding added to the advance, or took from it, is
    // shared by both sides, so that small letters keep even gaps.
    FT_BBox ink;
    FT_Outline_Get_CBox(&outline, &ink);
    bool hangsOver = ink.xMin < -size_;  // by more than 1/64 of the size, as the tail of a j
    // slack is what rounding added to the advance: 678 rounds to 704, so the sign moves 13 to the
    // right, half of 26.
    FT_Outline_Translate(&outline, slack / 2, whole(foot_) - foot_);
    if (style_ & BOLD) {
        FT_Pos more = FT_Pos(float(size_) * 64 * BOLDNESS);
        // At size 24 a sixteenth is 96, or 1.5 pixels, and becomes 2 whole ones; at size 10 it
        // stays 40, less than a pixel.
        if (size_ >= SMALL) more = std::max(whole(more), FT_Pos(64));
        // Bold grows in width alone, so heights and the foot line stay as they are.
        FT_Outline_EmboldenXY(&outline, more, 0);
    }
    FT_Outline_Get_CBox(&outline, &ink);
    // What boldness or the shift left before the pen is moved back to it, except for signs that
    // are meant to hang over.
    if (ink.xMin < 0 && !hangsOver) FT_Outline_Translate(&outline, -ink.xMin, 0);
    if (style_ & ITALIC) {  // leaning about the middle of its height
        FT_Matrix slant{0x10000, SLANT, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
        // The slant moves each point by 0.2 of its height, and this takes back what it did at the
        // middle: at size 50, 0.2 * 19 = 3.8 pixels.
        FT_Outline_Translate(&outline, -FT_Pos(float(size_) * 64 * MIDDLE * 0.2f), 0);
    }
}

Glyph GlyphSheet::draw(uint32_t id, Bytes& alpha) const {
    if (id == MISSING) return drawMissing(alpha);
    Glyph glyph;
    FT_Face face = face_.face_;
    // Sheets of all sizes share this face, so another one may have set its own size since.
    FT_Set_Pixel_Sizes(face, 0, FT_UInt(size_));
    if (FT_Load_Glyph(face, id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return glyph;
    int advance = int(whole(face->glyph->advance.x) / 64) + widening(id);
    // Declared out here because the glyph's outline points into it until the rendering is done.
    std::optional<BarredStem> barred;
    if (id == face_.capitalI_)
        face->glyph->outline = barred.emplace(face->glyph->outline, widening(id) * 64).outline();
    shape(face->glyph->outline, id, whole(face->glyph->advance.x) - face->glyph->advance.x);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return glyph;
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    glyph.w = int(bitmap.width);
    glyph.h = int(bitmap.rows);
    glyph.left = face->glyph->bitmap_left;
    // FreeType counts bitmap_top upwards from the baseline, the glyph's top counts down from the
    // line box: at size 20 the baseline is at 18, and a sign 14 high starts at 4.
    glyph.top = int(std::lround(float(size_) * BASELINE)) - face->glyph->bitmap_top;
    if (advance > 0 && !(style_ & ITALIC))  // nothing lies beyond the measured width
        glyph.w = std::clamp(advance - glyph.left, 0, glyph.w);

    alpha.clear();
    // Copied pixel by pixel, since a row in the bitmap can be longer than the cut width.
    for (int y = 0; y < glyph.h; ++y)
        for (int x = 0; x < glyph.w; ++x) alpha.push_back(bitmap.buffer[y * bitmap.pitch + x]);
    return glyph;
}

void GlyphSheet::place(Glyph& glyph, const uint8_t* alpha) {
    const int side = texture_.width();
    glyph.w = std::min(glyph.w, side);
    glyph.h = std::min(glyph.h, side);
    // Glyphs stand in rows from left to right. A full row is closed, and the next begins below its
    // tallest glyph.
    if (x_ + glyph.w > side) {
        x_ = 0;
        y_ += std::exchange(row_, 0);
    }
    if (y_ + glyph.h > side) {
        gpu_.flush();  // what is still to be drawn needs the old glyphs
        glyphs_.clear();
        x_ = y_ = row_ = 0;
        // A sheet that was filled once may double, up to sixteen times the size: at size 20 it
        // starts with 256 and can reach 512. After that it is only emptied and filled again.
        if (side < sheetSide(size_ * 16)) texture_.resize(side * 2, side * 2);
    }
    glyph.x = x_;
    glyph.y = y_;
    if (glyph.w > 0 && glyph.h > 0) texture_.letter(x_, y_, glyph.w, glyph.h, alpha);
    x_ += glyph.w;
    row_ = std::max(row_, glyph.h);
}

}  // namespace host
