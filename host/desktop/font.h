// A font file as glyphs on textures. Every advance is a whole number of pixels, so that a text is
// drawn exactly as wide as it was measured, whole or in pieces.
#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <map>
#include <set>
#include <unordered_map>

#include "host/desktop/gpu.h"
#include "host/system.h"

namespace host {

struct Glyph {
    int x = 0, y = 0, w = 0, h = 0;  // on the sheet
    int left = 0, top = 0;           // of the picture, from the pen and the top of the line box
};

struct TextRun {
    struct Sign {
        uint32_t glyph;
        int x;
    };
    std::vector<Sign> signs;
    int width = 0;
};

class FontFace;

struct LineHash {  // known lines are found without a copy
    using is_transparent = void;
    size_t operator()(Str line) const { return std::hash<Str>()(line); }
};

// The glyphs of one size and style, drawn into the sheet when first needed. A full sheet is
// emptied; it begins with room for some twenty signs and grows then, up to some three hundred.
class GlyphSheet {
public:
    GlyphSheet(const FontFace& face, GlGpu& gpu, int size, int style);
    const TextRun& run(Str line);
    bool has(uint32_t id) const { return glyphs_.contains(id); }
    const Glyph& glyph(uint32_t id);
    const Texture& texture() const { return texture_; }
    // Into memory, top row first; it has no place on the sheet.
    Glyph draw(uint32_t id, Bytes& alpha) const;

private:
    Glyph drawMissing(Bytes& alpha) const;
    void shape(FT_Outline& outline, uint32_t id, FT_Pos slack) const;
    int widening(uint32_t id) const;  // pixels more than the face gives it
    void place(Glyph& glyph, const uint8_t* alpha);

    const FontFace& face_;
    GlGpu& gpu_;
    int size_, style_;
    FT_Pos foot_ = 0;  // lower edge of a capital, in 1/64 pixels from the baseline
    GlTexture texture_;
    int x_ = 0, y_ = 0, row_ = 0;  // where the next glyph goes
    std::unordered_map<uint32_t, Glyph> glyphs_;
    std::unordered_map<std::string, TextRun, LineHash, std::equal_to<>> runs_;
};

class FontLibrary {
public:
    FontLibrary();
    ~FontLibrary() { FT_Done_FreeType(library_); }
    FontLibrary(const FontLibrary&) = delete;
    FontLibrary& operator=(const FontLibrary&) = delete;
    FT_Library get() const { return library_; }

private:
    FT_Library library_ = nullptr;
};

class FontFace final : public Face {
public:
    FontFace(const FontLibrary& library, std::string name, Mapping file);  // throws when unreadable
    ~FontFace() override;
    Str name() const override { return name_; }
    GlyphSheet& sheet(GlGpu& gpu, int size, int style) const;

    // How many bytes at the start of a text are signs that this face has, or that it lacks.
    size_t known(Str text) const { return stretch(text, true); }
    size_t unknown(Str text) const { return stretch(text, false); }

private:
    friend class GlyphSheet;
    size_t stretch(Str text, bool had) const;

    std::string name_;
    Mapping file_;  // read from as long as the face lives
    FT_Face face_ = nullptr;
    hb_font_t* shaper_ = nullptr;
    uint32_t capitalI_ = 0;
    std::set<uint32_t> narrow_;  // half-width katakana: they would touch each other
    mutable std::map<std::pair<int, int>, GlyphSheet> sheets_;  // by size and style
};

}  // namespace host
