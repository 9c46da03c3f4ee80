// Pictures: what their first bytes tell, when they have pixels, and what bad data do.
#include "framework/media/image.h"

#include "framework/core/java/exceptions.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/upcalls.h"
#include "framework/render/material.h"
#include "tests/support/stage.h"

namespace {

using Images = Stage;

// encodePng takes the lowest row first, so the rows are added from the last to the first; for
// `color`, y counts from the top.
host::Bytes Png(int width, int height, const std::function<host::Pixel(int x, int y)>& color) {
    std::vector<host::Pixel> pixels;
    for (int y = height - 1; y >= 0; --y)
        for (int x = 0; x < width; ++x) pixels.push_back(color(x, y));
    return host::encodePng(width, height, pixels);
}

host::Bytes Jpeg(host::Bytes segments) {
    // Both bytes go in at the front, the second one first, so that the data begin with 0xFF 0xD8.
    segments.insert(segments.begin(), 0xD8);
    segments.insert(segments.begin(), 0xFF);
    return segments;
}
const host::Bytes FRAME =  // APP0 of 16 bytes, then the baseline frame: 3 high, 5 wide
    Jpeg({0xFF, 0xE0, 0, 16, 0,    0,    0, 0,  0, 0, 0, 0, 0, 0,
          0,    0,    0, 0,  0xFF, 0xC0, 0, 17, 8, 0, 3, 0, 5});

// Last drawn in frame 100 and given 40 idle frames, the picture keeps its pixels up to frame 140.
// Drawing it in frame 150 decodes it again from the bytes it was made of.
TEST_F(Images, PixelsGoAfterIdleFramesAndComeBack) {
    auto color = [](int x, int y) {
        return host::Pixel{static_cast<uint8_t>(x * 20), static_cast<uint8_t>(y * 30), 7, 255};
    };
    auto image = MakeRef<Image>(Png(10, 8, color), Image::Format::Default, Image::Filter::Default);
    EXPECT_EQ(image->GetWidth(), 10);
    // The size comes from the header alone; pixels are there only once the picture is used.
    EXPECT_EQ(image->GetImage(), nullptr);
    image->SetExpiration(true, 40);
    for (int frame = 1; frame <= 150; ++frame) {
        bool drawn = frame <= 100 || frame == 150;
        // Draw also runs when the picture isn't drawn, so that the idle frames pass.
        Draw([&](Graphics& g) {
            if (drawn) g.DrawImage(image, 5, 5);
        });
        EXPECT_EQ(image->GetImage() != nullptr, frame <= 140 || frame == 150) << frame;
        // `drawn` in the condition leaves out the comparison in idle frames, where the screen
        // doesn't show the picture.
        for (int y = 0; drawn && y < 8; ++y)
            for (int x = 0; x < 10; ++x)
                ASSERT_EQ(At(5 + x, 5 + y), x * 20 << 16 | y * 30 << 8 | 7) << frame;
    }
}

TEST_F(Images, AlphaTypes) {
    // The alpha type is the index: the constants count from 0 in the order of these rows. Even
    // columns get the first value of a pair, odd ones the second, so both occur in each picture.
    const std::array<std::array<uint8_t, 2>, 4> alphas{
        {{255, 255}, {0, 255}, {128, 0}, {128, 255}}};
    for (int type = Image::ALPHATYPE_OPAQUE; type <= Image::ALPHATYPE_OPATRANS; ++type) {
        const auto& pair = alphas[static_cast<size_t>(type)];
        auto image =
            MakeRef<Image>(Png(4, 4,
                               [&](int x, int) {
                                   return host::Pixel{9, 9, 9, pair[static_cast<size_t>(x % 2)]};
                               }),
                           Image::Format::Default, Image::Filter::Default);
        // This early question must not settle the answer: after Use the type has to come from the
        // pixels.
        image->GetAlphaType();  // nothing is known yet
        image->Use();
        EXPECT_EQ(image->GetAlphaType(), type);
    }
    Ref<Image> image = MakeImage(2, 2, Graphics::RED);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
    // The type was already asked for as opaque, so a new alpha must also change what was found
    // then. 128 is the 0x80 in the pixel below.
    image->SetAlpha(128);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
    EXPECT_EQ(image->GetARGBPixel(1, 1), Graphics::Argb(0x80FF0000));
}

// With room for two, the third picture drives one out. The two older ones were used at the same
// count, so size decides between them, and the one of 10 x 10 goes. The last is just as small but
// newer, and stays.
TEST_F(Images, OldestAndSmallestGoWhenThereAreTooMany) {
    auto make = [](int side) {
        return MakeRef<Image>(Png(side, side, [](int, int) { return host::Pixel{}; }),
                              Image::Format::Default, Image::Filter::Default);
    };
    Ref<Image> large = make(100), small = make(10), last = make(10);
    Image::SetSourceImageMaxCount(2);
    large->Use();
    small->Use();
    // Age is measured by this count; without the step all three would be equally old.
    Config::checkCount += 5;
    last->Use();
    // The limit is shared by all pictures and would outlast the test. Setting it to 0 drives out
    // nothing more, as the checks below show.
    Image::SetSourceImageMaxCount(0);
    EXPECT_NE(large->GetImage(), nullptr);
    EXPECT_EQ(small->GetImage(), nullptr);
    EXPECT_NE(last->GetImage(), nullptr);
}

// Has no memory for the next pictures.
struct FullGpu : host::Gpu {
    // Set before the constructor's body runs, so it's still the former Gpu and not this one. The
    // destructor puts it back.
    host::Gpu& real = *host::get().gpu;
    int refusals = 0;
    FullGpu() { host::get().gpu = this; }
    ~FullGpu() override { host::get().gpu = &real; }
    std::unique_ptr<host::Texture> texture(int w, int h, host::Format format) override {
        // Counts down with each call, also below zero, where nothing is refused any more. Set to
        // 1, it refuses one call and lets the next through.
        if (refusals-- > 0) throw std::bad_alloc();
        return real.texture(w, h, format);
    }
    // From here on nothing does any work: while this Gpu is in place, pictures can be made but not
    // drawn.
    std::unique_ptr<host::Texture> target(int, int, host::Format) override { return nullptr; }
    std::unique_ptr<host::Mesh> mesh() override { return nullptr; }
    std::unique_ptr<host::Program> program(host::Str) override { return nullptr; }
    void into(host::Texture*) override {}
    void clear(bool, bool, bool, host::Color) override {}
    void draw(const host::Mesh&, const host::Mat4&, const host::Material&) override {}
    void draw(const host::MeshData&, const host::Mat4&, const host::Material&) override {}
    void read(int, int, int, int, host::Texture&) override {}
};

TEST_F(Images, IdleOnesMakeRoomOnce) {
    const host::Bytes png = Png(4, 4, [](int, int) { return host::Pixel{}; });
    auto idle = MakeRef<Image>(png, Image::Format::Default, Image::Filter::Default);
    idle->Use();
    Ref<Image> made = MakeImage(4, 4, Graphics::RED);
    // The count moves on, so that `idle` is no longer one that was used just now.
    ++Config::checkCount;
    // Comes after both pictures, which thus have real textures, and is destroyed before them, so
    // the former Gpu is back when they go.
    FullGpu gpu;
    gpu.refusals = 1;
    // The first texture is refused, the idle picture gives up its pixels, and the second attempt
    // succeeds.
    EXPECT_EQ(Image::Load(host::View(png))->GetWidth(), 4);
    EXPECT_EQ(idle->GetImage(), nullptr);
    EXPECT_EQ(made->GetARGBPixel(0, 0), Graphics::RED);  // nobody could bring them back
    // Now the second attempt fails as well. There's no third, and the caller gets the bad_alloc.
    gpu.refusals = 2;
    EXPECT_THROW(Image::Load(host::View(png)), std::bad_alloc);
}

// Index i is the grey i, and index 3 transparent. `tableBits`: the table has 2 << bits colours.
host::Bytes Gif(int width, int height, int tableBits, bool global,
                const std::function<int(int x, int y)>& index) {
    // The parts have fixed lengths that the tests count on: 13 bytes of header, the global table
    // if there is one, 8 bytes for the transparent index, 10 for the picture's frame, then the
    // local table.
    host::Bytes gif;
    auto add = [&](std::initializer_list<int> bytes) {
        gif.insert(gif.end(), bytes.begin(), bytes.end());
    };
    auto addTable = [&] {
        for (int i = 0; i < 2 << tableBits; ++i) add({i, i, i});
    };
    // Only the low byte of each number is kept: 320 becomes 0x40 and then 1. The flag 0x80 says
    // that a table follows, and the low bits give its size.
    add({'G', 'I', 'F', '8', '9', 'a', width, width >> 8, height, height >> 8,
         global ? 0x80 | tableBits : 0, 0, 0});
    if (global) addTable();
    add({'!', 0xF9, 4, 1, 0, 0, 3, 0});
    add({',', 0, 0, 0, 0, width, width >> 8, height, height >> 8, global ? 0 : 0x80 | tableBits});
    if (!global) addTable();
    // With 7 bits for an index, codes start at 8 bits. CLEAR before each pixel keeps the decoder's
    // table from growing, so codes stay one byte long. An index must be below 128.
    constexpr int CLEAR = 128, END = 129;  // indices have 7 bits: each code is a byte
    add({7});
    // Each pixel is a block of its own with two bytes, CLEAR and the index.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) add({2, CLEAR, index(x, y)});
    // The last block holds END; then come the 0 that closes the blocks and the mark that closes
    // the file.
    add({1, END, 0, ';'});
    return gif;
}

TEST_F(Images, GifsAreDecoded) {
    auto index = [](int x, int y) { return (x + 3 * y) % 128; };
    const std::vector<int32_t> pixels =
        Image::Load(host::View(Gif(320, 200, 7, true, index)))->GetARGBPixels(0, 0, 320, 200);
    for (int i = 0; i < 320 * 200; ++i) {
        const int grey = index(i % 320, i / 320);
        // Index 3 is the transparent one and comes out as 0, without colour or alpha.
        ASSERT_EQ(pixels[size_t(i)], grey == 3 ? 0 : Graphics::GetColorOfRGB(grey, grey, grey))
            << i;
    }
    // Interlaced, five rows are stored in the order 0, 4, 2, 1, 3, and each holds its own number
    // as index. Row 3 holds 5 instead, because index 3 would be transparent.
    host::Bytes interlaced = Gif(1, 5, 2, false, [](int, int y) {
        return std::array{0, 4, 2, 1, 5}[size_t(y)];
    });
    // Byte 30 holds the flags of the frame: 13 bytes of header, 8 for the transparent index, then
    // the ninth after the comma. 0x40 marks the rows as interlaced.
    interlaced[30] |= 0x40;
    const Ref<Image> image = Image::Load(host::View(interlaced));
    for (int y = 0; y < 5; ++y) EXPECT_EQ(image->GetPixel(0, y).r, y == 3 ? 5 : y);
}

TEST_F(Images, CutAndHostileGifsAreRefused) {
    // Without a global table the comma is at 21, the left edge at 22 and the flags at 30. Four
    // colours fill 31 to 42, the code size is at 43, and the first index at 46, behind its block
    // length and CLEAR.
    const host::Bytes gif = Gif(4, 2, 1, false, [](int x, int) { return x; });
    // Runs from no bytes at all to a file that lacks only its closing mark.
    for (size_t length = 0; length < gif.size(); ++length)
        EXPECT_THROW(Image::Load(host::View(gif).first(length)), IOException) << length;
    // Too wide a screen; a picture over its edge; no colour table; codes too long; an index beyond the table.
    for (auto [at, value] :
         {std::pair<size_t, uint8_t>{7, 0x7F}, {22, 1}, {30, 0}, {43, 13}, {46, 4}}) {
        host::Bytes bad = gif;
        bad[at] = value;
        EXPECT_THROW(Image::Load(host::View(bad)), IOException) << at;
    }
}

TEST_F(Images, PalettesReplaceTheColoursOfGifs) {
    auto gif = [](int tableBits, bool global) {
        return Gif(2, 1, tableBits, global, [](int x, int) { return x; });
    };
    EXPECT_EQ(Image::GetPaletteInfo(gif(7, true)), (Image::PaletteInfo{13, 256}));
    // The local table begins behind 13 + 8 + 10 bytes, at 31, and 2 << 1 gives 4 colours.
    EXPECT_EQ(Image::GetPaletteInfo(gif(1, false)), (Image::PaletteInfo{31, 4}));
    EXPECT_FALSE(Image::GetPaletteInfo(FRAME));

    const host::Bytes palette(768, 200);
    // `copied` is in bytes, three for each colour that lies in the request, the picture's table
    // and the palette. The table has 16 colours: from 14 on two are left, which makes 6 bytes.
    // From 255 on the palette has one left, which makes 3. An offset beyond either end copies
    // nothing.
    struct Case {
        int imageOffset, paletteOffset, colors, copied;
    };
    for (const Case& c :
         {Case{0, 0, 256, 48}, {14, 0, 5, 6}, {1, 255, 5, 3}, {17, 0, 5, 0}, {0, 300, 5, 0}}) {
        host::Bytes image = gif(3, true), expected = image;
        std::fill_n(expected.begin() + 13 + c.imageOffset * 3, c.copied, 200);
        EXPECT_EQ(
            Image::OverwritePaletteData(image, palette, c.imageOffset, c.paletteOffset, c.colors),
            expected);
    }
    host::Bytes cut = gif(3, true);
    // Too large an offset is cut to nothing, but a negative one throws.
    EXPECT_THROW(Image::OverwritePaletteData(cut, palette, -1), IndexOutOfBoundsException);
    // The table of 48 bytes ends at 61, so one byte is missing.
    cut.resize(60);
    EXPECT_THROW(Image::OverwritePaletteData(cut, palette), IOException);

    host::writeFile(Host().folder / "flag.gif", gif(1, true));
    // One whole colour and a single byte more: index 0 turns red, and index 1 keeps the grey of
    // the file's own table.
    host::writeFile(Host().folder / "flag.act", host::Bytes{255, 0, 0, 9});
    const auto files = host::makeFiles(Host().folder, Host().folder);
    // The picture is read from the test's folder for a moment. `files` must live until the former
    // Files are back.
    host::Files* const packaged = std::exchange(host::get().files, files.get());
    Image flag("flag.gif", "flag.act", Image::Format::Default, Image::Filter::Default);
    // Decodes while the files can be found; the pixels are then there without them.
    flag.Use();
    host::get().files = packaged;
    EXPECT_EQ(flag.GetARGBPixels(0, 0, 2, 1),
              (std::vector{Graphics::RED, Graphics::Argb(0xFF010101)}));
}

TEST_F(Images, HeadersTellSizeAndAlpha) {
    // Ten bytes are enough for the size, low byte first: 0x40 + 1 * 256 = 320, and 0xC8 = 200.
    const host::Bytes gif{'G', 'I', 'F', '8', '9', 'a', 0x40, 1, 0xC8, 0};
    EXPECT_EQ(Image::GetAreaSize(gif), (std::array{320, 200}));
    // The first segment must be jumped over to reach the frame, which gives the height before the
    // width.
    EXPECT_EQ(Image::GetAreaSize(FRAME), (std::array{5, 3}));
    EXPECT_EQ(Image::GetFileFormat(Jpeg({})), "jpg");
    // Bytes that match no known kind are no error here: the format is empty and the size 0 x 0.
    EXPECT_EQ(Image::GetFileFormat(host::Bytes{'G', 'I'}), "");
    EXPECT_EQ(Image::GetAreaSize(host::Bytes{1, 2, 3}), (std::array{0, 0}));
    host::Bytes png = Png(3, 4, [](int, int) { return host::Pixel{}; });
    EXPECT_EQ(Image::GetAreaSize(png), (std::array{3, 4}));
    // Byte 25 of a PNG is its colour type, and 2 is colour without alpha. The answer comes from
    // the header, not from the pixels.
    png[25] = 2;
    EXPECT_EQ(Image::GetAlphaType(png), Image::ALPHATYPE_OPAQUE);
    EXPECT_EQ(Image::GetPowerOf2Value(65), 128);
    // 0 stays 0 and isn't raised to 1.
    EXPECT_EQ(Image::GetPowerOf2Value(0), 0);
}

TEST_F(Images, BadDataAreRefused) {
    const host::Bytes png = Png(30, 30, [](int x, int y) {
        return host::Pixel{static_cast<uint8_t>(x * y), static_cast<uint8_t>(x), 0, 255};
    });
    const host::Bytes gif{'G', 'I', 'F', '8', '9', 'a', 1, 0, 1, 0};
    for (const host::Bytes& whole : {png, FRAME, gif}) {
        // From 8 bytes on the kind is known, but the size is still cut: a PNG's ends with byte 24
        // and a GIF's with byte 10, and the frame in FRAME begins only at 20.
        for (size_t length = 8; length < std::min<size_t>(whole.size(), 24); ++length) {
            const host::Bytes cut(whole.begin(), whole.begin() + static_cast<ptrdiff_t>(length));
            EXPECT_THROW(MakeRef<Image>(cut, Image::Format::Default, Image::Filter::Default),
                         IOException);
        }
    }
    host::Bytes huge = png;
    huge[16] = 0x7F;  // two thousand million pixels wide
    EXPECT_THROW(Image::GetAreaSize(huge), IOException);
    // A segment's length includes its own two bytes, so 0 can't be right, and a reader that went
    // on by it would not get past the segment.
    EXPECT_THROW(Image::GetAreaSize(Jpeg({0xFF, 0xE0, 0, 0, 0xFF, 0xE0, 0, 0})), IOException);
    // The ten bytes tell a size but hold no picture to decode.
    EXPECT_THROW(Image::Load(host::View(gif)), IOException);
    EXPECT_THROW(Image::Load("no such picture.png"), IOException);

    // A picture that breaks off is left out of the paint, and logged once.
    const std::string before = Host().log();
    // 60 bytes contain the whole header, so making the picture succeeds and the damage shows only
    // when it's decoded for drawing.
    auto broken = MakeRef<Image>(host::Bytes(png.begin(), png.begin() + 60), Image::Format::Default,
                                 Image::Filter::Default);
    // Several frames, so that a failure logged again in each would show. The red square proves
    // that the rest of the paint goes on.
    for (int frame = 0; frame < 3; ++frame) {
        Draw([&](Graphics& g) {
            g.DrawImage(broken, 0, 0);
            g.FillRect(50, 50, 5, 5, Graphics::RED);
        });
        EXPECT_EQ(At(10, 10), 0);
        EXPECT_EQ(At(52, 52), 0xFF0000);
    }
    const std::string logged = Host().log().substr(before.size());
    EXPECT_EQ(std::count(logged.begin(), logged.end(), '\n'), 1) << logged;
}

TEST_F(Images, PutTogetherFromParts) {
    // Two blocks of 4 x 4: the first from (4, 0) of this picture, the second left empty.
    const host::Bytes table{4, 4, 2, 1, 1, 0xFF, 0xFF, 0, 0, 0, 0, 0, 4, 0, 0, 0, 4, 0, 4, 0};
    std::vector<int32_t> pixels;
    // The left half is red and the right half lime, so lime on the left of the screen can only
    // come from the table.
    for (int i = 0; i < 32; ++i) pixels.push_back(i % 8 < 4 ? Graphics::RED : Graphics::LIME);
    Ref<Image> image = MakeImage(8, 4, pixels);
    // Each shorter piece of the table must be refused, also the empty one.
    for (size_t length = 0; length < table.size(); ++length)
        EXPECT_THROW(image->LoadOptimize({table.data(), length}, {}), IOException);
    host::Bytes stranger = table;
    // These two bytes name the source picture; 0xFF 0xFF there means this picture itself.
    stranger[5] = 0, stranger[6] = 7;  // picture 7 of a list of one
    EXPECT_THROW(image->LoadOptimize(stranger, {image}), IOException);
    // Nothing of the refused tables may have been kept.
    EXPECT_FALSE(image->HasOptimize());

    // An empty list of pictures is enough, because this table draws only from the picture itself.
    image->LoadOptimize(table, {});
    Draw([&](Graphics& g) {
        g.DrawImage(image, 0, 0);
        // A part of a block can be drawn too: from (1, 1), 2 x 2, which covers x = 20 and 21, so
        // 22 stays empty.
        g.DrawImage(image, 20, 0, 1, 1, 2, 2);
    });
    EXPECT_EQ(At(2, 2), 0x00FF00);
    EXPECT_EQ(At(6, 2), 0);
    EXPECT_EQ(At(21, 1), 0x00FF00);
    EXPECT_EQ(At(22, 1), 0);

    // A sheet with one sprite, (0, 0) and 4 x 4, whose left half lies at (4, 0).
    const host::Bytes sheet{255, 1, 1, 0, 0, 4, 4, 0xFF, 0xFF, 0, 0, 0, 0, 0, 4, 0, 0, 0, 2, 0, 4};
    image->LoadOptimize(sheet, {});
    // A sheet is drawn by whole sprites: the part asked for must be the sprite's own rectangle.
    // (1, 0) with 3 x 4 lies inside it but matches none, and nothing appears.
    Draw([&](Graphics& g) {
        g.DrawImage(image, 0, 0, 0, 0, 4, 4);
        g.DrawImage(image, 20, 0, 1, 0, 3, 4);  // no sprite
    });
    EXPECT_EQ(At(1, 1), 0x00FF00);
    EXPECT_EQ(At(2, 1), 0);
    EXPECT_EQ(At(21, 1), 0);
    // What follows the comma is dropped, and only the last ending is exchanged. A name without an
    // ending has no such file.
    EXPECT_EQ(Image::GetOptionFile("a.b.png,x"), "a.b.opt");
    EXPECT_EQ(Image::GetOptionFile("name"), std::nullopt);
}

TEST_F(Images, ChangePixels) {
    Ref<Image> image = MakeImage(4, 4, Graphics::RED);
    // Blue fills the upper left 2 x 2, so the two pixels read from (1, 1) lie on both sides of its
    // edge. The blue one keeps its colour and loses its alpha.
    image->Clear(0, 0, 2, 2, Graphics::BLUE);
    image->SetTransparentColor(Graphics::BLUE);
    image->SetTransparentEnabled(true);
    EXPECT_EQ(image->GetARGBPixels(1, 1, 2, 1),
              (std::vector{Graphics::Argb(0x0000FF), Graphics::RED}));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
    image->Resize(8, 8);
    EXPECT_EQ(image->GetWidth(), 8);
    EXPECT_EQ(image->GetARGBPixel(6, 6), Graphics::RED);

    // Smooth pictures stay smooth, whatever else is asked of them.
    Ref<Image> smooth = Image::CreateImage(2, 1, Image::Format::ARGB32, Image::Filter::Bilinear);
    // Neither the same size again nor another wrap mode may set the filter back. Halfway between
    // black and white the screen shows about 128; without smoothing it would be 0 or 255.
    smooth->Resize(2, 1);
    smooth->SetWrapMode(false);
    smooth->SetARGBPixels(0, 0, 2, 1, std::vector{Graphics::BLACK, Graphics::WHITE});
    Draw([&](Graphics& g) { g.DrawScaledImage(smooth, 0, 0, 40, 10, 0, 0, 2, 1); });
    EXPECT_NEAR(At(20, 5) & 255, 128, 10);

    // 6 + 4 goes beyond the width of 8: the part is refused, not cut.
    EXPECT_THROW(image->GetARGBPixels(6, 6, 4, 1), IndexOutOfBoundsException);

    std::unique_ptr<host::Texture> texture = host::get().gpu->texture(2, 1, host::Format::ARGB32);
    texture->pixels()[0] = {10, 0, 0, 255};
    texture->pixels()[1] = {20, 0, 0, 255};
    // Each pixel is doubled, giving 10, 10, 20, 20.
    Image::Resize(*texture, 4, 1, Image::Filter::Point);
    EXPECT_EQ(texture->pixels()[1].r, 10);
    EXPECT_EQ(texture->pixels()[2].r, 20);
    // The single row becomes 99 equal ones, with 15, halfway between 10 and 20, as second pixel.
    // Each row is checked, so that one left out by a thread would be found.
    Image::Resize(*texture, 2, 99, Image::Filter::Bilinear);  // its rows on several threads
    for (size_t row = 0; row < 99; ++row)
        ASSERT_NEAR(texture->pixels()[row * 2 + 1].r, 15, 1) << row;
}

TEST_F(Images, MadeBesideTheGame) {
    // Work for the main thread waits until that looks for it.
    const std::function<void()>* work = nullptr;
    // On the main thread a task runs at once. Another thread leaves the address of its task in
    // `work` and sleeps until that is cleared; the task lives on meanwhile because its caller is
    // waiting here.
    auto onMain =
        std::exchange(Upcalls::Get().onMain, [&, main = JThread::CurrentThread()](auto& task) {
            if (JThread::IsCurrentThread(main)) return task();
            work = &task;
            while (work) JThread::Sleep(1);
        });
    // Sleeps in steps of 10 ms and after each runs the task that waits, if there is one. In this
    // test nothing else does that for the other thread.
    auto wait = [&](int ms) {
        for (; ms > 0; ms -= 10) {
            JThread::Sleep(10);
            if (work) (*std::exchange(work, nullptr))();
        }
    };
    Ref<Image> image = Image::CreateAsyncImage([] { return MakeImage(6, 5, Graphics::LIME); });
    // The picture can be held and asked before it's made, and has no size until then.
    EXPECT_EQ(image->GetWidth(), 0);
    wait(40);
    EXPECT_EQ(image->GetWidth(), 0);
    wait(100);
    // The function refers to locals of this test, so the former one must be back before it ends.
    Upcalls::Get().onMain = onMain;
    EXPECT_EQ(image->GetWidth(), 6);
    Draw([&](Graphics& g) { g.DrawImage(image, 0, 0); });
    EXPECT_EQ(At(5, 4), 0x00FF00);
}

TEST_F(Images, APictureDisposedBeforeItIsMadeStaysEmpty) {
    Ref<Image> image = Image::CreateAsyncImage([] { return MakeImage(6, 5, Graphics::LIME); });
    // The work is already ordered and its result still comes; the disposed picture must not take
    // it over.
    image->Dispose();
    JThread::Sleep(100);
    EXPECT_EQ(image->GetImage(), nullptr);
    // Drops the test's last reference, so a picture still on the list of decoded ones would now be
    // a pointer to nothing.
    image = nullptr;
    Image::UnuseExpirationImages();  // which looks at every decoded picture
}

TEST_F(Images, DisposedPicturesTakeTheirMaterialsAlong) {
    // A new picture may get the address of the one before. If the old material were still found
    // under it, the colour of the last round would show; so lime and red take turns.
    for (int i = 0; i < 3; ++i) {
        Ref<Image> image = MakeImage(10, 10, i % 2 ? Graphics::RED : Graphics::LIME);
        Draw([&](Graphics& g) {
            g.DrawImage(image, 0, 0);
            // This Ref ends with the statement, before the frame is drawn. Its place must stay
            // empty, and the other picture must still appear.
            g.DrawImage(MakeImage(10, 10, Graphics::BLUE), 20, 0);  // gone before it is drawn
        });
        EXPECT_EQ(At(5, 5), i % 2 ? 0xFF0000 : 0x00FF00);
        EXPECT_EQ(At(25, 5), 0);
    }
    // Also one that nobody could decode.
    MaterialManager& materials = MaterialManager::GetInstance();
    auto broken = MakeRef<Image>("missing.png", Image::Format::Default, Image::Filter::Default);
    // The manager gets a plain pointer, so the material doesn't keep the picture alive. The
    // shared_ptr here outlasts the picture and can be asked afterwards.
    const std::shared_ptr<Material> material = materials.GetMaterial(0, broken.Get(), 0, 0);
    broken = nullptr;
    EXPECT_TRUE(material->IsDisposed());
    EXPECT_EQ(material->Use(), nullptr);
}

}  // namespace
