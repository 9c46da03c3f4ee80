/*
 * Puts triangles, meshes and copies through OpenGL ES onto the screen, the overlay or a target.
 * Loose triangles are collected in batches_ and reach the device in flush; drawing a mesh,
 * clearing, reading and changing the target flush first, so that the order of the calls is kept
 * and each batch lands on the surface it was meant for. surface picks where drawing goes, prepare
 * binds it and clears a fresh screen, and use sets the device to a matrix and a material. inUse_
 * remembers that setting, so whatever changes the device behind its back has to reset it.
 */
#include "host/desktop/gpu.h"

#include <algorithm>
#include <stdexcept>

namespace host {

namespace {

// The depth is clamped here because the device has no depth clamp: what passes the near end stays visible.
constexpr const char* VERTEX = R"(#version 300 es
uniform mat4 matrix;
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in vec4 colorIn;
out vec2 uv;
out vec4 color;
void main() {
    uv = uvIn;
    color = colorIn;
    gl_Position = matrix * vec4(at, 1.0);
    gl_Position.z = clamp(gl_Position.z, -gl_Position.w, gl_Position.w);
})";

// Tests 2 and 3 split a picture at an alpha of 0.99 without overlap: the first keeps what lies
// above, the second the rest. For source 3 the tint is multiplied by the picture's alpha before
// mixing; a tint alpha of 0 leaves the picture's colour, 1 replaces it.
constexpr const char* FRAGMENT = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform int source, alpha;
uniform vec4 tint;
in vec2 uv;
in vec4 color;
out vec4 result;
void main() {
    if (source == 0) {
        result = color;
    } else {
        vec4 t = texture(picture, uv);
        if (source == 3) t.rgb = mix(t.rgb, tint.rgb * t.a, tint.a);
        result = source == 1 ? t : t * color;
    }
    if (alpha == 1 ? result.a < 0.01 : alpha == 2 ? result.a <= 0.99 : alpha == 3 && result.a > 0.99)
        discard;
})";

struct BlendRule {
    GLenum equation, source, target, sourceAlpha, targetAlpha;
};
// use takes the row by the number of the Blend value, so the rows must keep the order of that
// enumeration. Reverse subtraction takes the source from what is there. In the second row alpha
// adds up as coverage: 0.5 over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75.
constexpr BlendRule BLENDS[] = {
    {GL_FUNC_ADD, GL_ONE, GL_ZERO, GL_ONE, GL_ZERO},
    {GL_FUNC_ADD, GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA},
    {GL_FUNC_ADD, GL_SRC_ALPHA, GL_ONE, GL_SRC_ALPHA, GL_ONE},
    {GL_FUNC_ADD, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA},
    {GL_FUNC_REVERSE_SUBTRACT, GL_SRC_ALPHA, GL_ONE, GL_ONE, GL_ONE_MINUS_SRC_ALPHA},
    {GL_FUNC_REVERSE_SUBTRACT, GL_SRC_ALPHA, GL_ONE, GL_SRC_ALPHA, GL_ONE},
    {GL_FUNC_ADD, GL_ZERO, GL_ONE, GL_ZERO, GL_ONE},
};

constexpr GLsizeiptr STREAM_BYTES = 1 << 19;  // the frames of a full village, one or two
constexpr int LARGEST_TARGET = 4096;          // a side; with its depth such a target takes 200 MB

void enableIf(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }

// How many vertices the indices use; the arrays may be longer.
size_t usedVertices(const MeshData& data) {
    // As an unsigned number a negative index becomes huge, -2 for example 4294967294, and so fails
    // the range check below.
    uint32_t last = 0;
    for (int32_t i : data.index) last = std::max(last, uint32_t(i));
    // Indices 0, 1 and 5 use six vertices, gaps included. Without indices the result is 0, which
    // callers take as nothing to draw.
    size_t used = data.index.empty() ? 0 : size_t(last) + 1;
    // An empty uv or colour list is allowed and means that the mesh has none; one that is present
    // but too short is refused.
    if (used > data.at.size() || (!data.uv.empty() && used > data.uv.size()) ||
        (!data.color.empty() && used > data.color.size()))
        throw std::out_of_range("a mesh index beyond its vertices");
    return used;
}

// A framebuffer of 0 is the window. Afterwards reading and drawing are bound to different
// framebuffers, which prepare puts right by binding both before the next drawing.
void copy(const GlTexture& from, GLuint to, int w, int h) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.framebuffer());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    bool exact = from.width() == w && from.height() == h;
    glBlitFramebuffer(0, 0, from.width(), from.height(), 0, 0, w, h, GL_COLOR_BUFFER_BIT,
                      exact ? GL_NEAREST : GL_LINEAR);
}

// Tells the bound vertex array where the three lists stand in the bound buffer, one behind the other.
void describe(size_t from, size_t vertices, bool uv, bool color) {
    // `from` moves on behind each list that is present. With 10 vertices from 0, uv begins at 10 *
    // 3 * 4 = 120 and colour at 200, or at 120 when there is no uv.
    auto list = [&](GLuint slot, GLint parts, bool present) {
        // The shader then reads the constant value that build has set for this slot.
        if (!present) return glDisableVertexAttribArray(slot);
        glEnableVertexAttribArray(slot);
        glVertexAttribPointer(slot, parts, GL_FLOAT, GL_FALSE, 0, reinterpret_cast<void*>(from));
        from += vertices * size_t(parts) * sizeof(float);
    };
    list(0, 3, true);
    list(1, 2, uv);
    list(2, 4, color);
}

}  // namespace

GLintptr GlStream::add(Pieces pieces) {
    GLsizeiptr bytes = 0;
    for (auto& piece : pieces) bytes += GLsizeiptr(piece.size());
    // The binding for indices belongs to the bound vertex array, so the caller must have bound the
    // right one before.
    glBindBuffer(kind_, id_);
    // With 500000 of 524288 bytes used, a request for 30000 gets new memory and begins at 0. A
    // request above STREAM_BYTES gets memory of just its own size.
    if (used_ + bytes > size_) {  // the driver keeps the old memory until it has been drawn
        size_ = std::max(STREAM_BYTES, bytes);
        used_ = 0;
        glBufferData(kind_, size_, nullptr, GL_STREAM_DRAW);
    }
    GLintptr begin = std::exchange(used_, used_ + bytes);
    // Unsynchronized mapping doesn't wait for draws under way. That works because the range starts
    // at the old used_, behind all that was handed out since this memory was allocated.
    auto* to = static_cast<std::byte*>(glMapBufferRange(
        kind_, begin, bytes,
        GL_MAP_WRITE_BIT | GL_MAP_INVALIDATE_RANGE_BIT | GL_MAP_UNSYNCHRONIZED_BIT));
    if (!to) throw std::runtime_error("the graphics driver has no memory for vertices");
    for (auto& piece : pieces) to = std::copy(piece.begin(), piece.end(), to);
    // OpenGL refuses to draw from a buffer that is still mapped this way.
    glUnmapBuffer(kind_);
    return begin;
}

GlMesh::GlMesh(GlGpu& gpu) : gpu_(gpu.weak_from_this()) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(2, buffers_);
}

GlMesh::~GlMesh() {
    // The names belong to the device's context, and without the GlGpu there is none to rely on for
    // deleting them.
    if (gpu_.expired()) return;
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(2, buffers_);
}

void GlMesh::set(const MeshData& data) {
    if (gpu_.expired()) return;
    // This may throw, and does so before anything is changed: the mesh then keeps its former
    // triangles.
    size_t used = usedVertices(data);
    count_ = GLsizei(data.index.size());
    // The buffers keep their old contents, but drawAll goes by count_ and draws nothing.
    if (!count_) return;
    auto at = std::as_bytes(data.at.first(used));
    auto uv = std::as_bytes(data.uv.first(data.uv.empty() ? 0 : used));
    auto color = std::as_bytes(data.color.first(data.color.empty() ? 0 : used));
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(at.size() + uv.size() + color.size()), nullptr,
                 GL_DYNAMIC_DRAW);
    GLintptr offset = 0;
    // The order must be the one in which describe looks for the lists. An empty piece takes no
    // room.
    for (auto piece : {at, uv, color}) {
        glBufferSubData(GL_ARRAY_BUFFER, offset, GLsizeiptr(piece.size()), piece.data());
        offset += GLintptr(piece.size());
    }
    // Bound while array_ is bound, the index buffer is remembered by it; drawAll therefore binds
    // the vertex array alone.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(data.index.size_bytes()), data.index.data(),
                 GL_DYNAMIC_DRAW);
    describe(0, used, !data.uv.empty(), !data.color.empty());
}

void GlMesh::drawAll() const {
    if (!count_) return;
    glBindVertexArray(array_);
    glDrawElements(GL_TRIANGLES, count_, GL_UNSIGNED_INT, nullptr);
}

GlGpu::GlGpu() = default;
GlGpu::~GlGpu() = default;

// build has to run after the shared_ptr has taken the object: in a constructor weak_from_this
// would still be empty, and whatever keeps it would count the device as gone.
std::shared_ptr<GlGpu> GlGpu::make(int w, int h) {
    std::shared_ptr<GlGpu> gpu(new GlGpu);
    gpu->build(w, h);
    return gpu;
}

void GlGpu::build(int w, int h) {
    program_ = GlProgram::link(VERTEX, FRAGMENT);
    glReleaseShaderCompiler();  // megabytes, and most runs need no other program
    glUseProgram(program_);
    matrixAt_ = glGetUniformLocation(program_, "matrix");
    sourceAt_ = glGetUniformLocation(program_, "source");
    alphaAt_ = glGetUniformLocation(program_, "alpha");
    tintAt_ = glGetUniformLocation(program_, "tint");
    glGenVertexArrays(1, &array_);
    glVertexAttrib2f(1, 0, 0);  // for meshes without these lists
    glVertexAttrib4f(2, 1, 1, 1, 1);
    glDepthFunc(GL_LEQUAL);

    GLint pixels = 0, depth = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &pixels);
    glGetIntegerv(GL_MAX_RENDERBUFFER_SIZE, &depth);
    // A target needs both a texture and a depth buffer of its size, so the smaller limit counts:
    // 16384 and 8192 give 4096 here because of the constant.
    largest_ = std::min({pixels, depth, LARGEST_TARGET});
    // Stands in for the picture when a material has none, so that the sampler has something to
    // read.
    white_ = std::make_unique<GlTexture>(*this, 1, 1, Format::ARGB32, GlTexture::Kind::Picture);
    white_->pixels()[0] = {255, 255, 255, 255};
    white_->apply();
    screenSize(w, h);
}

// The flush comes first, as the collected triangles belong to the old screen. The overlay has the
// old size and is dropped; beginOverlay makes a new one, and covered_ must be false until then, or
// present would reach for it.
void GlGpu::screenSize(int w, int h) {
    flush();
    overlay_ = nullptr;
    std::unique_ptr<GlTexture> last = std::exchange(
        screen_, std::make_unique<GlTexture>(*this, w, h, Format::ARGB32, GlTexture::Kind::Target));
    if (last) copy(*last, screen_->framebuffer(), w, h);
    fresh_ = true;
    covered_ = false;
}

std::unique_ptr<Texture> GlGpu::texture(int w, int h, Format format) {
    return std::make_unique<GlTexture>(*this, w, h, format, GlTexture::Kind::Picture);
}

// The target may come out smaller than asked for, so a caller has to go by its real width and
// height.
std::unique_ptr<Texture> GlGpu::target(int w, int h, Format format) {
    return std::make_unique<GlTexture>(*this, std::min(w, largest_), std::min(h, largest_), format,
                                       GlTexture::Kind::Target);
}

std::unique_ptr<Mesh> GlGpu::mesh() { return std::make_unique<GlMesh>(*this); }

std::unique_ptr<Program> GlGpu::program(Str code) {
    return std::make_unique<GlProgram>(*this, code);
}

// A wrong texture is refused before anything changes. The flush must come before the switch,
// because batches go to whatever surface is current when they are flushed.
void GlGpu::into(Texture* target) {
    if (target && !target->isTarget()) throw std::invalid_argument("not a drawing target");
    flush();
    target_ = static_cast<GlTexture*>(target);
}

// Flushed while the texture can still be drawn into; afterwards neither pointer may be left on it,
// for surface and endOverlay would use it again.
void GlGpu::forget(const GlTexture* gone) {
    flush();
    if (target_ == gone) target_ = nullptr;
    if (before_ == gone) before_ = nullptr;
}

const GlTexture& GlGpu::surface() const {
    return target_ ? *target_ : onOverlay_ ? *overlay_ : *screen_;
}

// The present target is bound, and the screen cleared when this is the frame's first drawing.
void GlGpu::prepare() {
    const GlTexture& to = surface();
    glBindFramebuffer(GL_FRAMEBUFFER, to.framebuffer());
    glViewport(0, 0, to.width(), to.height());
    // The comparison stands first so that drawing into a target or the overlay doesn't use up the
    // frame's clearing of the screen.
    if (&to == screen_.get() && std::exchange(fresh_, false))
        clearNow(true, true, true, {0, 0, 0, 1});
}

// OpenGL clears no depth while writing it is switched off. The remembered setting no longer fits
// after this, so the next use sets everything again.
void GlGpu::allowClearing() {
    glDepthMask(GL_TRUE);
    inUse_.reset();
}

void GlGpu::clearNow(bool color, bool depth, bool stencil, Color to) {
    allowClearing();
    constexpr GLfloat FAR_END = 1;
    constexpr GLint NO_CLIP = 0;
    if (color) glClearBufferfv(GL_COLOR, 0, &to.r);
    if (depth) glClearBufferfv(GL_DEPTH, 0, &FAR_END);
    if (stencil) glClearBufferiv(GL_STENCIL, 0, &NO_CLIP);
}

void GlGpu::clear(bool color, bool depth, bool stencil, Color to) {
    flush();
    if (blind_) return;
    // On a fresh screen this clears everything before the wanted parts, so clearing depth alone
    // doesn't bring back the last frame's colours.
    prepare();
    clearNow(color, depth, stencil, to);
}

// Every change costs the driver far more than the comparison: most draws change the picture alone.
void GlGpu::use(const Mat4& matrix, const Material& m) {
    (m.texture ? static_cast<const GlTexture*>(m.texture) : white_.get())->bind();
    // The picture is bound in any case and left out of the comparison, so draws that differ in
    // nothing else end here.
    Material rest = m;
    rest.texture = nullptr;
    if (inUse_ && same(inUse_->first, matrix) && same(inUse_->second, rest)) return;
    inUse_.emplace(matrix, rest);
    enableIf(GL_BLEND, m.blend != Blend::Off);
    const BlendRule& blend = BLENDS[int(m.blend)];
    glBlendEquation(blend.equation);
    glBlendFuncSeparate(blend.source, blend.target, blend.sourceAlpha, blend.targetAlpha);
    // With the depth test disabled OpenGL writes no depth either. For writing without testing it
    // is enabled and lets everything pass.
    enableIf(GL_DEPTH_TEST, m.depthTest || m.depthWrite);
    glDepthFunc(m.depthTest ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(m.depthWrite);
    enableIf(GL_STENCIL_TEST, m.stencil != Stencil::Ignore);
    // Inside draws where the stencil isn't 0 and leaves it alone. Set writes 1 where the depth
    // test passes, and the remaining kinds write 0 there.
    bool inside = m.stencil == Stencil::Inside;
    glStencilFunc(inside ? GL_NOTEQUAL : GL_ALWAYS, m.stencil == Stencil::Set, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, inside ? GL_KEEP : GL_REPLACE);
    if (m.shading) {
        static_cast<const GlProgram*>(m.shading->program)
            ->use(matrix, m.shading->parameters, *white_);
        shaded_ = true;
        inUse_.reset();  // the same parameters may have other values next time
        return;
    }
    if (std::exchange(shaded_, false)) glUseProgram(program_);
    glUniformMatrix4fv(matrixAt_, 1, GL_FALSE, matrix.m);
    glUniform1i(sourceAt_, GLint(m.source));
    glUniform1i(alphaAt_, GLint(m.alpha));
    glUniform4fv(tintAt_, 1, &m.tint.r);
}

void GlGpu::draw(const Mesh& mesh, const Mat4& matrix, const Material& material) {
    // What was collected earlier must lie beneath this mesh.
    flush();
    if (blind_) return;
    prepare();
    use(matrix, material);
    static_cast<const GlMesh&>(mesh).drawAll();
    ++draws_;
}

void GlGpu::draw(const MeshData& data, const Mat4& matrix, const Material& material) {
    // Counted even while blind, so that bad indices throw in either case.
    size_t used = usedVertices(data);
    if (!used || blind_) return;
    // A caller's shader may draw anywhere, and need not outlive this call
    if (material.shading) flush();
    while (!batches_.add(data, used, matrix, material)) flush();
    if (material.shading) flush();
}

// With a target set, the second into flushes the triangles onto the screen before the target
// returns. Without one they stay collected like others.
void GlGpu::drawOnScreen(const MeshData& data, const Mat4& matrix, const Material& material) {
    GlTexture* before = target_;
    if (before) into(nullptr);
    draw(data, matrix, material);
    if (before) into(before);
}

void GlGpu::flush() {
    // Must come before prepare: a flush with nothing to draw would otherwise clear a fresh screen
    // and count as painting.
    if (batches_.inOrder().empty()) return;
    prepare();
    // Has to be bound before the loop, since describe and the index stream both write into the
    // bound vertex array.
    glBindVertexArray(array_);
    for (const Batches::Batch& b : batches_.inOrder()) {
        use(b.matrix, b.material);
        GLintptr vertices =
            vertices_.add({std::as_bytes(std::span(b.at)), std::as_bytes(std::span(b.uv)),
                           std::as_bytes(std::span(b.color))});
        describe(size_t(vertices), b.at.size(), true, true);
        GLintptr indices = indices_.add({std::as_bytes(std::span(b.index))});
        glDrawElements(GL_TRIANGLES, GLsizei(b.index.size()), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(indices));
        ++draws_;
    }
    batches_.clear();
}

void GlGpu::read(int x, int y, int w, int h, Texture& to) {
    const GlTexture& from = surface();
    if (x < 0 || y < 0 || w < 1 || h < 1 || x + w > from.width() || y + h > from.height() ||
        w > to.width() || h > to.height())
        throw std::out_of_range("a picture is read beyond its edge");
    flush();
    std::span<Pixel> pixels = to.pixels();
    glBindFramebuffer(GL_FRAMEBUFFER, from.framebuffer());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // Rows are laid out for the whole width of `to`: 10 pixels a row read into a picture 64 wide
    // put the second row at pixel 64, not 10.
    glPixelStorei(GL_PACK_ROW_LENGTH, to.width());
    glReadPixels(x, y, w, h, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // Back to rows without gaps, which picture relies on.
    glPixelStorei(GL_PACK_ROW_LENGTH, 0);
}

void GlGpu::beginOverlay() {
    flush();
    int w = screen_->width(), h = screen_->height();
    if (!overlay_)
        overlay_ =
            std::make_unique<GlTexture>(*this, w, h, Format::ARGB32, GlTexture::Kind::Target);
    // With no target, surface gives the overlay; the caller's target waits in before_ for
    // endOverlay.
    before_ = std::exchange(target_, nullptr);
    onOverlay_ = covered_ = true;
    copy(*screen_, overlay_->framebuffer(), w, h);
}

void GlGpu::endOverlay() {
    // Flushed while onOverlay_ is still true, or the last triangles would land in the picture
    // itself. covered_ stays, so the overlay remains visible.
    flush();
    target_ = std::exchange(before_, nullptr);
    onOverlay_ = false;
}

void GlGpu::present(int w, int h) {
    flush();
    copy(covered_ ? *overlay_ : *screen_, 0, w, h);
}

void GlGpu::endFrame() {
    flush();
    // The wait is for the fence of the frame before, not for the one just set, so the device can
    // work on one frame while the next is made. In the first frame there is nothing to wait for,
    // and deleting a null fence does nothing.
    GLsync last = std::exchange(frame_, glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    glFlush();
    if (last) glClientWaitSync(last, 0, GL_TIMEOUT_IGNORED);
    glDeleteSync(last);
}

std::vector<Pixel> GlGpu::picture() {
    flush();
    const GlTexture& shown = covered_ ? *overlay_ : *screen_;
    std::vector<Pixel> pixels(size_t(shown.width()) * size_t(shown.height()));
    glBindFramebuffer(GL_FRAMEBUFFER, shown.framebuffer());
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, shown.width(), shown.height(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // Blending leaves all sorts of alpha on the screen, which would show as holes in a saved
    // picture.
    for (Pixel& p : pixels) p.a = 255;
    return pixels;
}

}  // namespace host
