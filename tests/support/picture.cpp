/*
 * Compares a picture with a stored PNG, and reads, writes and flips pictures for that. Picture
 * keeps its rows in the opposite order to the host's decoder and encoder, so read and write both
 * pass through bottomUp. On a mismatch looksLike leaves PNGs in a folder near the test program, or
 * stores the new picture if RENEW is set.
 */
#include "tests/support/picture.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "host/system.h"

namespace {

// Only what decode() needs.
class MemoryTexture final : public host::Texture {
public:
    int width() const override { return w_; }
    int height() const override { return h_; }
    host::Format format() const override { return host::Format::ARGB32; }
    bool isTarget() const override { return false; }
    std::span<host::Pixel> pixels() override { return pixels_; }
    void apply() override {}
    void leave() override {}
    void resize(int w, int h) override {
        w_ = w;
        h_ = h;
        // Casts before multiplying, as the product could overflow an int.
        pixels_.assign(size_t(w) * size_t(h), host::Pixel{0, 0, 0, 0});
    }
    void sampling(host::Filter, bool) override {}

private:
    int w_ = 0, h_ = 0;
    std::vector<host::Pixel> pixels_;
};

// The largest difference of a single channel, not the sum: (10, 20, 30, 255) and (12, 20, 25, 255)
// are 5 apart.
int distance(host::Pixel a, host::Pixel b) {
    return std::max(
        {std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
}

// Drops the folder of `stored`: "gui/menu.png" and "actual" give "menu.actual.png", so equal names
// from different folders share a file.
host::Path leftOver(const host::Path& stored, const char* kind) {
    host::Path folder =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../pictures";
    return folder.lexically_normal() / (stored.stem().string() + "." + kind + ".png");
}

}  // namespace

// Its own inverse, so it serves both directions. It divides by w, which must not be 0.
Picture Picture::bottomUp(int w, std::vector<host::Pixel> pixels) {
    // Braces evaluate from left to right, so the size is read before the move.
    Picture picture{w, int(pixels.size()) / w, std::move(pixels)};
    // With h = 5, rows 0 and 4 and rows 1 and 3 change places, and row 2 stays.
    for (int y = 0; y < picture.h / 2; ++y) {
        auto row = picture.pixels.begin() + ptrdiff_t(y) * w;
        std::swap_ranges(row, row + w, picture.pixels.end() - ptrdiff_t(y + 1) * w);
    }
    return picture;
}

Picture Picture::read(const host::Path& png) {
    MemoryTexture texture;
    std::optional<host::Bytes> file = host::readFile(png);
    if (!file || !host::decode(*file, texture))
        throw std::runtime_error("no picture " + png.string());
    return bottomUp(texture.width(), {texture.pixels().begin(), texture.pixels().end()});
}

void Picture::write(const host::Path& png) const {
    host::writeFile(png, host::encodePng(w, h, bottomUp(w, pixels).pixels));
}

testing::AssertionResult looksLike(const Picture& actual, const host::Path& stored, int tolerance) {
    // Keeps width 0 if there is no file, which later tells a missing picture from one of another
    // size.
    Picture expected;
    if (host::Path file = host::Path(SOURCE_FOLDER) / stored; std::filesystem::exists(file))
        expected = Picture::read(file);
    bool sameSize = expected.w == actual.w && expected.h == actual.h;
    Picture difference = actual;
    int wrong = 0;
    // Skipped when the sizes differ, as the index might not fit `expected`.
    for (size_t i = 0; i < actual.pixels.size() && sameSize; ++i) {
        bool differs = distance(actual.pixels[i], expected.pixels[i]) > tolerance;
        wrong += differs;
        difference.pixels[i] = differs ? host::Pixel{255, 0, 0, 255} : host::Pixel{0, 0, 0, 255};
    }
    if (sameSize && !wrong) return testing::AssertionSuccess();
    // Reached only on a mismatch, so a picture within the tolerance isn't rewritten.
    if (std::getenv("RENEW")) {
        std::filesystem::create_directories((host::Path(SOURCE_FOLDER) / stored).parent_path());
        actual.write(host::Path(SOURCE_FOLDER) / stored);
        return testing::AssertionSuccess();
    }
    actual.write(leftOver(stored, "actual"));
    if (expected.w) expected.write(leftOver(stored, "expected"));
    if (sameSize) difference.write(leftOver(stored, "difference"));
    auto failure = testing::AssertionFailure();
    if (!expected.w) failure << "there is no " << stored;
    else if (!sameSize) failure << "the size differs: " << actual.w << " x " << actual.h;
    else failure << wrong << " pixels differ from " << stored;
    return failure << "; see " << leftOver(stored, "actual");
}
