// PNG, JPEG and GIF files into textures, and pixels into PNG files.
#include <gif_lib.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <stdexcept>
// needs <cstdio>
#include <jpeglib.h>

#include "host/screen.h"

namespace host {

namespace {

// Turns the bytes of a picture file into a texture and pixels back into a PNG. decode() lets
// readPicture() choose a reader by the first bytes; the reader fills a Picture with rows from the
// top down, and decode() turns them over for the texture, whose rows run from the bottom up. The
// readers check the size in the header against this limit before they reserve memory: at four
// bytes a pixel the largest picture takes 256 MiB. A refused file leaves the texture as it was.
constexpr unsigned LARGEST_SIDE = 8192;

// w stays 0 until a reader has accepted a size; the JPEG and GIF readers use that to tell whether
// there is a picture.
struct Picture {
    int w = 0, h = 0;
    std::vector<Pixel> topDown;
};

bool fits(unsigned w, unsigned h) {
    return w > 0 && h > 0 && w <= LARGEST_SIDE && h <= LARGEST_SIDE;
}

bool readPng(View file, Picture& picture) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return false;
    // Only the header has been read here, so an excessive size is refused before resize().
    bool good = fits(png.width, png.height);
    if (good) {
        png.format = PNG_FORMAT_RGBA;
        png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // or unmarked pictures of 16 bits come out pale
        picture.w = int(png.width);
        picture.h = int(png.height);
        picture.topDown.resize(size_t(png.width) * png.height);
        good = png_image_finish_read(&png, nullptr, picture.topDown.data(), 0, nullptr);
    }
    // Needed for a picture that does not fit: the reading is then never finished, and the
    // library's state would be left behind.
    png_image_free(&png);
    return good;
}

struct JpegErrors : jpeg_error_mgr {  // the library's own would end the program
    jmp_buf out;
};

// Nothing here may need a destructor: an error jumps out of the library.
bool readJpeg(View file, Picture& picture) {
    jpeg_decompress_struct jpeg{};
    JpegErrors errors{};
    // Fills in the library's default handlers, so our two must be set after it.
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = [](j_common_ptr from) {
        longjmp(static_cast<JpegErrors*>(from->err)->out, 1);
    };
    errors.output_message = [](j_common_ptr) {};
    // Must come before the first call that can fail. An error in the library returns here a second
    // time with 1. The pixels belong to the caller's Picture, so the jump passes over no vector of
    // this function.
    if (setjmp(errors.out)) {
        jpeg_destroy_decompress(&jpeg);
        return false;
    }
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, file.data(), file.size());
    jpeg_read_header(&jpeg, TRUE);
    if (fits(jpeg.image_width, jpeg.image_height)) {
        // Four bytes a pixel with an opaque alpha, an extension of libjpeg-turbo, so that rows can
        // go straight into the Pixel array.
        jpeg.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&jpeg);
        picture.w = int(jpeg.output_width);
        picture.h = int(jpeg.output_height);
        picture.topDown.resize(size_t(picture.w) * size_t(picture.h));
        // jpeg_read_scanlines() itself advances output_scanline, which both ends the loop and
        // selects the next row.
        while (jpeg.output_scanline < jpeg.output_height) {
            auto* row = reinterpret_cast<JSAMPLE*>(
                &picture.topDown[size_t(picture.w) * jpeg.output_scanline]);
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        jpeg_finish_decompress(&jpeg);
    }
    bool good = picture.w > 0 && errors.num_warnings == 0;  // a cut file only warns
    jpeg_destroy_decompress(&jpeg);
    return good;
}

// The first picture of a GIF, on a transparent ground as large as the file says.
class GifReader {
public:
    // gif_ is null if the library does not accept the start of the file; read() and the destructor
    // test for that. The reader keeps a view, so the file's bytes must outlive it.
    explicit GifReader(View file) : rest_(file), gif_(DGifOpen(this, take, nullptr)) {}
    ~GifReader() {
        if (gif_) DGifCloseFile(gif_, nullptr);
    }
    // The library holds `this` as its user data, and a copy would close the same file twice.
    GifReader(const GifReader&) = delete;
    GifReader& operator=(const GifReader&) = delete;

    // Goes on to the end mark: a cut file is refused wherever it was cut.
    bool read(Picture& picture) {
        if (!gif_ || !fits(unsigned(gif_->SWidth), unsigned(gif_->SHeight))) return false;
        // Extensions and images come in the file's order, so the transparent color is known before
        // the rows it applies to. Once the first image is read, later ones are passed over without
        // decoding.
        for (GifRecordType type; DGifGetRecordType(gif_, &type);) {
            if (type == TERMINATE_RECORD_TYPE) return picture.w > 0;
            bool good =
                type == EXTENSION_RECORD_TYPE
                    ? readExtension()
                    : DGifGetImageDesc(gif_) && (picture.w > 0 ? skipRows() : readRows(picture));
            if (!good) break;
        }
        return false;
    }

private:
    static int take(GifFileType* gif, GifByteType* to, int wanted) {
        View& rest = static_cast<GifReader*>(gif->UserData)->rest_;
        size_t count = std::min(size_t(wanted), rest.size());
        std::copy_n(rest.begin(), count, to);
        // Moves the reader's own view forward. At the end of the file fewer bytes than wanted are
        // returned, which the library takes as a failed read.
        rest = rest.subspan(count);
        return int(count);
    }

    bool readExtension() {
        int code = 0;
        GifByteType* block = nullptr;  // its length, then its bytes
        if (!DGifGetExtension(gif_, &code, &block)) return false;
        if (code == GRAPHICS_EXT_FUNC_CODE) {
            GraphicsControlBlock control;
            if (!block || !DGifExtensionToGCB(block[0], block + 1, &control)) return false;
            transparent_ = control.TransparentColor;
        }
        // The remaining blocks must be read up to the empty one, or the next record would be
        // looked for in the middle of this one.
        while (block)
            if (!DGifGetExtensionNext(gif_, &block)) return false;
        return true;
    }

    bool skipRows() {
        int bits = 0;
        GifByteType* block = nullptr;
        if (!DGifGetCode(gif_, &bits, &block)) return false;
        while (block)
            if (!DGifGetCodeNext(gif_, &block)) return false;
        return true;
    }

    bool readRows(Picture& picture) {
        const GifImageDesc& part = gif_->Image;
        // An image's own color table goes before the one for the whole file; without either, the
        // file is refused.
        const ColorMapObject* table = part.ColorMap ? part.ColorMap : gif_->SColorMap;
        // The image must lie within the whole picture, because the spans cut out below rely on it.
        if (!table || part.Width < 1 || part.Height < 1 || part.Left + part.Width > gif_->SWidth ||
            part.Top + part.Height > gif_->SHeight)
            return false;
        picture.w = gif_->SWidth;
        picture.h = gif_->SHeight;
        picture.topDown.assign(size_t(picture.w) * size_t(picture.h), Pixel{0, 0, 0, 0});
        struct Pass {
            int first, step;
        };
        // Interlaced rows come in four passes. With a height of 10 these are 0, 8, then 4, then 2,
        // 6, then 1, 3, 5, 7, 9. DGifGetLine() just gives the next pixels, so the rows must be
        // asked for in this order.
        constexpr Pass IN_ORDER[] = {{0, 1}}, INTERLACED[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}};
        for (Pass pass : part.Interlace ? std::span<const Pass>(INTERLACED) : IN_ORDER)
            for (int y = pass.first; y < part.Height; y += pass.step) {
                auto row = std::span(picture.topDown).subspan(size_t((part.Top + y) * picture.w));
                if (!readRow(*table, row.subspan(size_t(part.Left), size_t(part.Width))))
                    return false;
            }
        return true;
    }

    bool readRow(const ColorMapObject& table, std::span<Pixel> row) {
        indices_.resize(row.size());
        if (!DGifGetLine(gif_, indices_.data(), int(row.size()))) return false;
        for (size_t x = 0; x < row.size(); ++x) {
            int index = indices_[x];
            // Tested before the range, so a transparent index may lie outside the color table. Its
            // pixel keeps the clear ground. Without a transparent color the value is -1, which no
            // index equals.
            if (index == transparent_) continue;
            if (index >= table.ColorCount) return false;
            row[x] = {table.Colors[index].Red, table.Colors[index].Green, table.Colors[index].Blue,
                      255};
        }
        return true;
    }

    // Must stay before gif_: members are set up in this order, and DGifOpen() already reads
    // through take().
    View rest_;
    GifFileType* const gif_;
    int transparent_ = NO_TRANSPARENT_COLOR;
    Bytes indices_;
};

bool readPicture(View file, Picture& picture) {
    // Makes sure that the eight bytes of the signature and file[0] are there.
    if (file.size() <= 8) return false;
    if (png_sig_cmp(file.data(), 0, 8) == 0) return readPng(file, picture);
    // JPEG is the last resort: what is neither PNG nor starts with a G goes to that library, which
    // refuses what it cannot read.
    return file[0] == 'G' ? GifReader(file).read(picture) : readJpeg(file, picture);
}

}  // namespace

bool decode(View file, Texture& into) {
    Picture picture;
    if (!readPicture(file, picture)) return false;
    into.resize(picture.w, picture.h);
    std::span<Pixel> to = into.pixels();
    for (int y = 0; y < picture.h; ++y) {
        auto row = picture.topDown.begin() + ptrdiff_t(y) * picture.w;
        // In a picture three rows high, row 0 of the file goes to row 2 of the texture.
        std::copy_n(row, picture.w, to.begin() + ptrdiff_t(picture.h - 1 - y) * picture.w);
    }
    picture.topDown = std::vector<Pixel>();  // before the driver makes copies of its own
    into.apply();
    return true;
}

Bytes encodePng(int w, int h, std::span<const Pixel> bottomUp) {
    // The library is given a bare pointer, so the count must be right or it would read past the
    // pixels.
    if (w < 1 || h < 1 || bottomUp.size() != size_t(w) * size_t(h))
        throw std::invalid_argument("a picture has other pixels than its size says");
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(w);
    png.height = png_uint_32(h);
    png.format = PNG_FORMAT_RGBA;
    // An upper bound for the file's size. The write replaces it with the true length, to which the
    // buffer is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    Bytes bytes(size);
    // The negative row length tells the library that the bottom row comes first in memory, so
    // nothing has to be turned over here.
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, bottomUp.data(), -w * 4, nullptr))
        throw std::runtime_error(std::string("cannot write a PNG: ") + png.message);
    bytes.resize(size);
    return bytes;
}

}  // namespace host
