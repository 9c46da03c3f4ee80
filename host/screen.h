// Textures, meshes and materials, and flat drawing of texts over them.
#pragma once
#include "host/base.h"

namespace host {

// A mark for the program; the pixels are always stored as RGBA8.
enum class Format : int8_t { ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
enum class Filter : int8_t { Point, Bilinear, Trilinear };

struct Texture : Service {  // row 0 is the bottom row
    virtual int width() const = 0;
    virtual int height() const = 0;
    virtual Format format() const = 0;
    virtual bool isTarget() const = 0;      // can be drawn into, has no pixels()
    virtual std::span<Pixel> pixels() = 0;  // the copy in memory; throws for a target
    virtual void apply() = 0;               // uploads pixels()
    virtual void leave() = 0;  // after apply(): no copy in memory until pixels() is called again
    virtual void resize(int w, int h) = 0;  // all pixels transparent afterwards
    virtual void sampling(Filter, bool repeat) = 0;
};
bool decode(View file, Texture& into);  // PNG, JPEG or GIF; false: unreadable, nothing changed
Bytes encodePng(int w, int h, std::span<const Pixel> bottomUp);

struct MeshData {  // uv and color may be empty: 0, white
    std::span<const Vec3> at;
    std::span<const Vec2> uv;
    std::span<const Color> color;
    std::span<const int32_t> index;  // three a triangle
};
// Kept on the graphics side.
struct Mesh : Service {
    virtual void set(const MeshData&) = 0;
};

// How a colour meets the one that is there. Fade only darkens, by the alpha; Keep changes nothing, for drawing
// that is about the stencil alone.
enum class Blend : uint8_t { Off, Over, Add, Fade, SubtractOver, Subtract, Keep };
enum class Alpha : uint8_t { Any, Seen, Solid, Soft };  // fragments that are drawn
enum class Stencil : uint8_t { Ignore, Inside, Set, Reset };
enum class Source : uint8_t { Color, Texture, TextureColor, Tint };

// A caller's own shader, in GLSL ES 3.00: one text for both stages, VERTEX being defined for the first. The inputs 0,
// 1 and 2 are place, texture coordinate and colour; the uniforms `matrix` and `picture` are those of the draw.
struct Program : Service {
    virtual bool alive() const = 0;  // false: the graphics side that compiled it has ended
};
// The value of a uniform. One that gets none of its own kind is neutral: 1, white, the identity.
struct Parameter {
    enum class Kind : uint8_t { Int, Float, Vec4, Mat4, Texture };
    std::string name;
    Kind kind = Kind::Int;
    int32_t whole = 0;
    Mat4 numbers{};  // as many as the kind has
    const Texture* texture = nullptr;
};
struct Shading {
    const Program* program = nullptr;
    std::vector<Parameter> parameters;
};

struct Material {
    Blend blend = Blend::Over;
    Alpha alpha = Alpha::Any;
    Stencil stencil = Stencil::Ignore;
    Source source = Source::Color;
    bool depthTest = true, depthWrite = true;
    const Texture* texture = nullptr;  // null samples white
    Color tint;                        // Source::Tint: a is its share
    // In place of alpha, source and tint; read during the draw alone.
    const Shading* shading = nullptr;
};

struct Gpu : Service {
    virtual std::unique_ptr<Texture> texture(int w, int h, Format) = 0;
    // May come back smaller than asked for: the device has its limit.
    virtual std::unique_ptr<Texture> target(int w, int h, Format) = 0;
    virtual std::unique_ptr<Mesh> mesh() = 0;
    // Throws runtime_error with the driver's log when it doesn't compile.
    virtual std::unique_ptr<Program> program(Str code) = 0;
    virtual void into(Texture* target) = 0;  // null: the screen
    virtual void clear(bool color, bool depth, bool stencil, Color = {0, 0, 0, 0}) = 0;
    virtual void draw(const Mesh&, const Mat4&, const Material&) = 0;
    virtual void draw(const MeshData&, const Mat4&, const Material&) = 0;
    // A part of the present target, to (0, 0).
    virtual void read(int x, int y, int w, int h, Texture& to) = 0;
};

struct Face : Service {
    virtual Str name() const = 0;
};
struct TextStyle {
    const Face* face = nullptr;
    int size = 12, style = 0;  // pixels; 1 bold, 2 italic
    Color color;
};

struct Outline {  // copies of a text in eight directions, in `rings` steps out to `width` pixels
    int width = 0, rings = 1;
};
struct Lettering {  // how much of each pixel a text covers, top row first
    int w = 0, h = 0;
    Bytes alpha;
};

struct Gui : Service {                        // flat drawing on the screen, y downwards
    virtual const Face* face(Str asset) = 0;  // its file without the ending; null: missing
    virtual float width(Str text, const TextStyle&) = 0;
    // Of the lettering without an outline: the width of the text; its lines and what hangs below the last.
    virtual Vec2 extent(Str text, const TextStyle&) = 0;
    // An outline adds its width on every side. Empty without signs, and when larger than a texture can be.
    virtual Lettering render(Str text, const TextStyle&, Outline) = 0;
    virtual void begin(Rect clip) = 0;  // one group at a time; its corner is the origin
    virtual void end() = 0;
    virtual void label(Str text, float x, float y, const TextStyle&) = 0;
    virtual void picture(const Texture&, Rect to, Rect uv, bool blend) = 0;
};

}  // namespace host
