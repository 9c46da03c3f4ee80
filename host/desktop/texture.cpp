// Textures on the graphics side. Row 0 is the bottom row everywhere.
#include <algorithm>
#include <stdexcept>

#include "host/desktop/gpu.h"

namespace host {

// The GPU is held weakly, so a texture may outlive it. The GlGpu must already belong to a
// shared_ptr, or weak_from_this() gives an empty pointer and sampling() below does nothing.
GlTexture::GlTexture(GlGpu& gpu, int w, int h, Format format, Kind kind)
    : gpu_(gpu.weak_from_this()), format_(format), kind_(kind) {
    glGenTextures(1, &id_);
    if (isTarget()) {
        glGenFramebuffers(1, &framebuffer_);
        glGenRenderbuffers(1, &depth_);
    }
    allocate(w, h);
    // allocate() binds a target only. bind() won't do here, as it would already send an empty
    // picture.
    glBindTexture(GL_TEXTURE_2D, id_);
    if (format == Format::RGB24 || format == Format::RGB565)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_ONE);
    // GL's default filter for shrinking wants mipmaps. With level 0 alone the texture would count
    // as incomplete.
    sampling(Filter::Point, false);
}

GlTexture::~GlTexture() {
    std::shared_ptr<GlGpu> gpu = gpu_.lock();
    if (!gpu) return;  // the context took everything with it
    gpu->forget(this);
    glDeleteTextures(1, &id_);
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteRenderbuffers(1, &depth_);
}

// The old contents are lost. A picture gets transparent pixels in memory only, and a target gets
// its storage on the device at once. For pictures and letters the cleared stored_ makes the next
// bind() create the storage.
void GlTexture::allocate(int w, int h) {
    if (w < 1 || h < 1) throw std::invalid_argument("a texture needs at least one pixel");
    width_ = w;
    height_ = h;
    stored_ = false;
    if (kind_ == Kind::Picture) return pixels_.assign(size_t(w) * size_t(h), Pixel{0, 0, 0, 0});
    if (kind_ == Kind::Letters) return;  // not before a letter comes: most sizes are only measured
    bind();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, w, h, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindRenderbuffer(GL_RENDERBUFFER, depth_);
    // 24 bits would have one level for the finest step of the paint order: rounding then swaps neighbours
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH32F_STENCIL8, w, h);
    // Another framebuffer may be in use, so its binding is put back at the end.
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id_, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("the graphics driver refuses a drawing target");
    constexpr GLfloat NOTHING[4] = {0, 0, 0, 0};
    if (std::shared_ptr<GlGpu> gpu = gpu_.lock()) gpu->allowClearing();
    glClearBufferfv(GL_COLOR, 0, NOTHING);
    glClearBufferfi(GL_DEPTH_STENCIL, 0, 1, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
}

// Most pictures are filled before they are drawn, so an empty one isn't sent before it is needed.
void GlTexture::bind() const {
    glBindTexture(GL_TEXTURE_2D, id_);
    // The first bind after allocate() sends zeros, later ones only bind. A 3 x 2 picture takes 24
    // bytes, a 3 x 2 sheet of letters 6.
    if (std::exchange(stored_, true) || isTarget()) return;
    const size_t depth = kind_ == Kind::Letters ? 1 : sizeof(Pixel);
    const std::vector<uint8_t> nothing(size_t(width_) * size_t(height_) * depth);
    upload(nothing.data());
    if (kind_ != Kind::Letters) return;
    // The one stored channel is read as alpha, and the colour is white.
    for (GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
}

void GlTexture::upload(const void* data) const {
    bool letters = kind_ == Kind::Letters;
    // Rows lie without gaps. With GL's default alignment of 4, a row of 5 letter bytes would be
    // read as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, letters ? GL_R8 : GL_RGBA8, width_, height_, 0,
                 letters ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, data);
}

void GlTexture::letter(int x, int y, int w, int h, const uint8_t* alpha) {
    bind();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, w, h, GL_RED, GL_UNSIGNED_BYTE, alpha);
}

std::span<Pixel> GlTexture::pixels() {
    if (kind_ != Kind::Picture) throw std::logic_error("a drawing target has no pixels in memory");
    // Changes to these pixels reach the device with apply(), not before.
    if (pixels_.empty()) fetch();
    return pixels_;
}

// OpenGL ES can't read a texture directly, so a temporary framebuffer is put around it. Only the
// read binding changes, and drawing keeps its own. Without a GPU the new pixels keep their default
// value.
void GlTexture::fetch() {
    pixels_.resize(size_t(width_) * size_t(height_));
    if (gpu_.expired()) return;
    GLint before = 0;
    GLuint reader = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &reader);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id_, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels_.data());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(before));
    glDeleteFramebuffers(1, &reader);
}

void GlTexture::apply() {
    std::shared_ptr<GlGpu> gpu = gpu_.lock();
    if (!gpu || pixels_.empty()) return;  // a target, or the device alone has them
    // Drawing that came earlier has to be issued before the texture changes, or it would use the
    // new state. resize() and sampling() keep the same order.
    gpu->flush();
    glBindTexture(GL_TEXTURE_2D, id_);
    upload(pixels_.data());
    // Otherwise the next bind() would write zeros over these pixels.
    stored_ = true;
}

void GlTexture::resize(int w, int h) {
    std::shared_ptr<GlGpu> gpu = gpu_.lock();
    if (!gpu) return;
    gpu->flush();
    // A target is cut to the device's limit without an error: with a limit of 4096, a width of
    // 5000 becomes 4096. Read the size back afterwards.
    if (isTarget()) w = std::min(w, gpu->largest()), h = std::min(h, gpu->largest());
    allocate(w, h);
}

void GlTexture::sampling(Filter filter, bool repeat) {
    std::shared_ptr<GlGpu> gpu = gpu_.lock();
    if (!gpu) return;
    gpu->flush();
    glBindTexture(GL_TEXTURE_2D, id_);
    GLint how = filter == Filter::Point ? GL_NEAREST : GL_LINEAR;
    GLint edge = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, how);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, how);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}

}  // namespace host
