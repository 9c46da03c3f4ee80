// Texts and flat pictures over everything else on the screen.
#pragma once
#include <map>

#include "host/desktop/font.h"
#include "host/desktop/gpu.h"
#include "host/system.h"

namespace host {

constexpr Str DEFAULT_FACE = "Fonts/default";  // Japanese, and most letters of Europe
std::optional<std::string> fontFile(const Files& files, Str face);

class FlatGui final : public Gui {
public:
    FlatGui(std::shared_ptr<GlGpu> gpu, const Files& files);

    const Face* face(Str asset) override;
    float width(Str text, const TextStyle&) override;
    Vec2 extent(Str text, const TextStyle&) override;
    Lettering render(Str text, const TextStyle&, Outline) override;
    void begin(Rect clip) override;
    void end() override;
    void label(Str text, float x, float y, const TextStyle&) override;
    void picture(const Texture&, Rect to, Rect uv, bool blend) override;

    void fill(Rect to, Color);  // for the host's own panels
    const std::optional<Rect>& group() const { return clip_; }

private:
    // `others`: how many faces may still help out.
    template <class Call>
    void forRuns(Str line, const TextStyle&, Call&&, int others = 2);
    void glyphs(GlyphSheet&, const TextRun&, Vec2 at, Color);
    void draw(const Material&);
    void quad(Rect to, Rect uv, Color);

    std::shared_ptr<GlGpu> gpu_;
    const Files& files_;
    FontLibrary library_;
    std::map<std::string, std::unique_ptr<FontFace>, std::less<>> faces_;  // null: missing
    std::optional<Rect> clip_;  // of the present group; an empty one shows nothing
    std::vector<Vec3> at_;
    std::vector<Vec2> uv_;
    std::vector<Color> color_;
    std::vector<int32_t> index_;
};

}  // namespace host
