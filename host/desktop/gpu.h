// Drawing with OpenGL ES 3.0: one program unless a caller brings another, one order of drawing, and the screen as a
// target of its own.
#pragma once
#include <GLES3/gl3.h>

#include "host/desktop/batches.h"
#include "host/screen.h"

namespace host {

class GlGpu;

class GlTexture final : public Texture {
public:
    enum class Kind { Picture, Target, Letters };  // letters: white, with one byte of alpha a pixel
    GlTexture(GlGpu& gpu, int w, int h, Format format, Kind kind);
    ~GlTexture() override;

    int width() const override { return width_; }
    int height() const override { return height_; }
    Format format() const override { return format_; }
    bool isTarget() const override { return kind_ == Kind::Target; }
    std::span<Pixel> pixels() override;
    void apply() override;
    void leave() override { pixels_ = std::vector<Pixel>(); }  // {} would keep the room
    void resize(int w, int h) override;
    void sampling(Filter filter, bool repeat) override;

    void letter(int x, int y, int w, int h, const uint8_t* alpha);
    void bind() const;
    GLuint framebuffer() const { return framebuffer_; }

private:
    void allocate(int w, int h);
    void upload(const void* data) const;
    void fetch();

    std::weak_ptr<GlGpu> gpu_;  // gone when a picture outlives the program's window
    int width_ = 0, height_ = 0;
    Format format_;
    Kind kind_;
    GLuint id_ = 0, framebuffer_ = 0, depth_ = 0;
    mutable bool stored_ = false;  // the device has pixels of this size
    std::vector<Pixel> pixels_;
};

class GlMesh final : public Mesh {
public:
    explicit GlMesh(GlGpu& gpu);
    ~GlMesh() override;
    void set(const MeshData& data) override;
    void drawAll() const;  // the program is in use

private:
    std::weak_ptr<GlGpu> gpu_;
    GLuint array_ = 0, buffers_[2] = {};  // vertices, indices
    GLsizei count_ = 0;
};

class GlProgram final : public Program {
public:
    GlProgram(GlGpu& gpu, Str code);  // throws with the driver's log
    ~GlProgram() override;
    bool alive() const override { return !gpu_.expired(); }
    // The picture of the draw is bound already.
    void use(const Mat4& matrix, std::span<const Parameter>, const GlTexture& white) const;

    static GLuint link(Str vertex, Str fragment);  // throws with the driver's log

private:
    struct Uniform {
        std::string name;
        GLint at;
        Parameter::Kind kind;
    };
    std::weak_ptr<GlGpu> gpu_;
    GLuint id_ = 0;
    GLint matrixAt_ = -1;
    std::vector<Uniform> uniforms_;  // but matrix and picture
};

// A buffer that is filled from the front again and again; what is still being drawn isn't waited for.
class GlStream {
public:
    using Pieces = std::initializer_list<std::span<const std::byte>>;
    explicit GlStream(GLenum kind) : kind_(kind) { glGenBuffers(1, &id_); }
    GLintptr add(Pieces pieces);  // one behind the other; where they begin. Stays bound.

private:
    GLenum kind_;
    GLuint id_ = 0;
    GLsizeiptr size_ = 0, used_ = 0;
};

class GlGpu final : public Gpu, public std::enable_shared_from_this<GlGpu> {
public:
    static std::shared_ptr<GlGpu> make(int w, int h);  // the GL context is current and stays so
    ~GlGpu() override;

    std::unique_ptr<Texture> texture(int w, int h, Format) override;
    std::unique_ptr<Texture> target(int w, int h, Format) override;
    std::unique_ptr<Mesh> mesh() override;
    std::unique_ptr<Program> program(Str code) override;
    void into(Texture* target) override;
    void clear(bool color, bool depth, bool stencil, Color) override;
    void draw(const Mesh&, const Mat4&, const Material&) override;
    void draw(const MeshData&, const Mat4&, const Material&) override;
    void read(int x, int y, int w, int h, Texture& to) override;

    // For the frame loop.
    void screenSize(int w, int h);  // the last picture is stretched until the next one is drawn
    const Texture& screen() const { return *screen_; }
    // Whatever the present target is.
    void drawOnScreen(const MeshData&, const Mat4&, const Material&);
    void newFrame() { flush(), fresh_ = true; }  // the next drawing on the screen clears it first
    bool painted() const { return !fresh_; }     // something was drawn on the screen in this frame
    void blind(bool on) { blind_ = on; }         // from now on nothing is drawn
    int64_t draws() const { return draws_; }     // calls of the driver so far
    void present(int w, int h);                  // copies the picture into the window
    void endFrame();  // without a window: else the driver would keep what many frames have drawn
    std::vector<Pixel> picture();  // the same as pixels, opaque, bottom row first

    // What is drawn between these two lies over the picture, which itself stays as it is.
    void beginOverlay();
    void endOverlay();
    void uncover() { covered_ = false; }  // the player sees the picture alone again

    void flush();          // hands over what is still collected
    void allowClearing();  // of depth too
    void forget(const GlTexture* gone);
    int largest() const { return largest_; }  // side of a target

private:
    GlGpu();
    void build(int w, int h);
    void prepare();
    const GlTexture& surface() const;
    void clearNow(bool color, bool depth, bool stencil, Color);
    void use(const Mat4&, const Material&);

    GLuint program_ = 0, array_ = 0;
    GLint matrixAt_ = 0, sourceAt_ = 0, alphaAt_ = 0, tintAt_ = 0;
    GlStream vertices_{GL_ARRAY_BUFFER}, indices_{GL_ELEMENT_ARRAY_BUFFER};
    Batches batches_;                                 // immediate drawing, until the next flush
    std::optional<std::pair<Mat4, Material>> inUse_;  // what the device is set to
    std::unique_ptr<GlTexture> white_, screen_, overlay_;
    GlTexture* target_ = nullptr;  // null: the screen or the overlay
    GlTexture* before_ = nullptr;  // target while the overlay is drawn
    GLsync frame_ = nullptr;       // the last one is drawn while the next one is made
    int largest_ = 0;
    int64_t draws_ = 0;
    bool fresh_ = true;  // the screen still holds the last frame's picture
    bool blind_ = false;
    bool shaded_ = false;     // a caller's program is in use
    bool onOverlay_ = false;  // the overlay takes the place of the screen
    bool covered_ = false;    // it is what the player sees
};

}  // namespace host
