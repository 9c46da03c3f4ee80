// Pictures that share a page are drawn as they were.
#include "framework/media/image_atlas.h"

#include "framework/media/image_atlas_manager.h"
#include "framework/render/offscreen.h"
#include "framework/storage/storage.h"
#include "tests/support/stage.h"

namespace {

// The manager and its pages outlive a single test, so the fixture empties them at the end. Its
// destructor runs before that of Stage, while what Stage set up still stands.
class Atlas : public Stage {
protected:
    ~Atlas() override { manager_.Dispose(); }

    // Every picture has colours of its own.
    static Ref<Image> Make(int number, int width, int height) {
        // Red is the number, green and blue grow by 5 with each column and row. A pixel that comes
        // from another picture or a shifted place is therefore noticed. Up to 52 pixels a side the
        // values fit a byte, as 51 * 5 is 255.
        std::vector<int32_t> pixels;
        for (int i = 0; i < width * height; ++i)
            pixels.push_back(Graphics::GetColorOfRGB(number, i % width * 5, i / width * 5));
        Ref<Image> image = MakeImage(width, height, pixels);
        // ExpectSameOnScreen reads the number back from the name, behind the seven letters of
        // "picture".
        image->SetName("picture" + std::to_string(number));
        // A reservation gives no place yet; SetImageAtlasId or ImageToAtlas does that.
        image->ReserveImageAtlas(0);
        return image;
    }
    // From a file: its pixels can go and come back.
    static Ref<Image> MakeRed(int width, int height) {
        const std::vector<host::Pixel> red(static_cast<size_t>(width * height), {255, 0, 0, 255});
        return MakeRef<Image>(host::encodePng(width, height, red), Image::Format::Default,
                              Image::Filter::Default);
    }
    // A picture without a place gives {-1, -1}, which no place on a page can equal.
    static std::array<int, 2> PlaceOf(const Ref<Image>& image) {
        const AtlasRegion* region = image->GetAtlasRegion();
        return region ? std::array{region->x, region->y} : std::array{-1, -1};
    }
    // Compares each picture both as drawn and as read back pixel by pixel, whether it lies on a
    // page or has its own copy. The names must come from Make.
    void ExpectSameOnScreen(const std::vector<Ref<Image>>& images) {
        for (size_t i = 0; i < images.size(); ++i) {
            Draw([&](Graphics& g) { g.DrawImage(images[i], 3, 3); });
            int number = std::stoi(images[i]->GetName().substr(7));
            for (int y = 0; y < images[i]->GetHeight(); ++y)
                for (int x = 0; x < images[i]->GetWidth(); ++x) {
                    // Number 2 at x = 3, y = 4 gives 2 << 16 | 15 << 8 | 20, that is 0x020F14. The
                    // screen is compared without alpha, the picture's own pixel with full alpha,
                    // hence BLACK in the second check.
                    int color = number << 16 | x * 5 << 8 | y * 5;
                    ASSERT_EQ(At(3 + x, 3 + y), color) << number;
                    ASSERT_EQ(images[i]->GetRGBPixel(x, y), color | Graphics::BLACK) << number;
                }
            // Just right of the picture the screen stays empty: nothing of a neighbour on the page
            // may show.
            EXPECT_EQ(At(3 + images[i]->GetWidth(), 3), 0);
        }
    }

    ImageAtlasManager& manager_ = ImageAtlasManager::GetInstance();
};

TEST_F(Atlas, TellsHowFullItIs) {
    const Ref<Image> first = Make(1, 30, 20), second = Make(2, 30, 20), wide = Make(3, 600, 1);
    for (const Ref<Image>& image : {first, second}) image->SetImageAtlasId(0);
    ImageAtlas& atlas = *manager_.GetAtlas(0);
    // The page has 512 * 512 = 262144 pixels, and two pictures of 30 x 20 use 1200 of them.
    EXPECT_EQ(atlas.GetAtlasInfo(), (ImageAtlas::Info{262144, 1200, 0, 2, 2}));
    second->SetImageAtlasId(-1);
    wide->SetImageAtlasId(0);
    // One picture left, so 600 pixels are in use. The other 600 belong to the picture of 600 x 1,
    // which is wider than the page: it counts among the pictures, but not among those with a
    // place.
    EXPECT_EQ(atlas.GetAtlasInfo(), (ImageAtlas::Info{262144, 600, 600, 2, 1}));
    // Packed only 100 wide it does fit. A height of 0 leaves its own height of 1, so the used
    // pixels grow by 100 to 700.
    EXPECT_TRUE(atlas.Pack(*wide, 100, 0).valid);
    EXPECT_EQ(atlas.GetAtlasInfo(), (ImageAtlas::Info{262144, 700, 600, 2, 2}));
}

TEST_F(Atlas, PlacesKeepAMargin) {
    std::vector<Ref<Image>> images{Make(1, 30, 20), Make(2, 30, 20), Make(3, 30, 20)};
    for (const Ref<Image>& image : images) image->SetImageAtlasId(0);
    EXPECT_EQ(PlaceOf(images[0]), (std::array{0, 0}));
    // 30 pixels of width and one of margin put the second picture at 31.
    EXPECT_EQ(PlaceOf(images[1]), (std::array{31, 0}));
    EXPECT_EQ(images[0]->GetImage(), nullptr);  // the page has the only copy
    ExpectSameOnScreen(images);

    // A gap is filled by what fits it, and the picture that left has its pixels back.
    EXPECT_EQ(images[1]->SetImageAtlasId(-1), Image::Result::Success);
    EXPECT_NE(images[1]->GetImage(), nullptr);
    Ref<Image> next = Make(4, 29, 20);
    next->SetImageAtlasId(0);
    EXPECT_EQ(PlaceOf(next), (std::array{31, 0}));
    images.push_back(next);
    ExpectSameOnScreen(images);
}

TEST_F(Atlas, GroupSpillsOverAndStaysWhole) {
    std::vector<Ref<Image>> images;
    // The null entry has to be skipped. The group holds plain pointers, so `images` must keep the
    // pictures alive.
    std::vector<Image*> group{nullptr};
    for (int i = 0; i < 70; ++i) {
        // Widths go from 10 to 40 and heights from 10 to 42, all together 45500 pixels. Two
        // squares of 128 have 32768, so some pictures must stay out.
        images.push_back(Make(i + 1, 10 + i % 7 * 5, 10 + i % 5 * 8));
        group.push_back(images.back().Get());
    }
    manager_.ImageToAtlas(0, 2, 128, group);
    size_t on[2] = {}, out = 0;
    for (const Ref<Image>& image : images) {
        // The comparison serves as index: false counts for page 0, true for page 1.
        if (!image->GetAtlasRegion()) ++out;
        else ++on[image->GetAtlas() == manager_.GetAtlas(1)];
    }
    EXPECT_GT(on[0], 10u);
    EXPECT_GT(on[1], 10u);
    EXPECT_GT(out, 0u);
    ExpectSameOnScreen(images);

    for (size_t i = 0; i < images.size(); i += 2) images[i]->Dispose();
    // Disposed pictures leave the list first, as ExpectSameOnScreen would otherwise try to draw
    // them.
    std::erase_if(images, [](auto& image) { return image->IsDisposed(); });
    manager_.Compaction(-1);
    ExpectSameOnScreen(images);

    // The recorded layout brings everything back to its place.
    std::vector<std::array<int, 2>> places;
    // Taken together with the places, before the pictures leave, so that both describe the same
    // layout.
    const std::string hint = manager_.GetAtlas(0)->GetHint();
    std::vector<Image*> again;
    for (const Ref<Image>& image : images)
        if (image->GetAtlas() == manager_.GetAtlas(0)) {
            places.push_back(PlaceOf(image));
            again.push_back(image.Get());
        }
    for (Image* image : again) image->SetImageAtlasId(-1);
    for (Image* image : again) image->ReserveImageAtlas(0);
    // The group comes in reverse order: if the places are the same again, the hint has given them
    // and not the order of packing.
    manager_.ImageToAtlas(0, 1, 128, std::vector(again.rbegin(), again.rend()), hint);
    // PlaceOf wants a Ref, but these are plain pointers. The shared_ptr made from an empty one
    // points to the picture without owning it, so the temporary Ref deletes nothing.
    for (size_t i = 0; i < again.size(); ++i)
        EXPECT_EQ(PlaceOf(Ref<Image>(std::shared_ptr<Image>(std::shared_ptr<void>(), again[i]))),
                  places[i]);
    ExpectSameOnScreen(images);
    for (const char* damaged :
         {"", "x", "3\n1,1", "0\n1\nname,0,0,4000,1", "0\n1\nname", "1\n-9,-9\n0"}) {
        manager_.GetAtlas(1)->SetHint(damaged);  // logged, and forgotten
        const Ref<Image> next = Make(1, 10, 10);
        next->SetImageAtlasId(1);
        EXPECT_EQ(PlaceOf(next), (std::array{0, 0})) << damaged;
    }
}

// The first picture leaves 112 columns and rows free, too few for 300 x 300. Once it's gone there
// would be room, but the second has given up its pixels by then, and packing anew has nothing to
// copy. Drawing it afterwards decodes it again.
TEST_F(Atlas, PackingAnewLeavesOutWhatHasNoPixelsNow) {
    Ref<Image> first = Make(1, 400, 400);
    first->SetImageAtlasId(0);
    const Ref<Image> second = MakeRed(300, 300);
    second->SetImageAtlasId(0);
    EXPECT_EQ(second->GetAtlasRegion(), nullptr);  // the page is full
    second->Unuse();
    first->Dispose();
    manager_.Compaction(0);
    Draw([&](Graphics& g) { g.DrawImage(second, 0, 0); });
    EXPECT_EQ(At(10, 10), 0xFF0000);
}

TEST_F(Atlas, APictureThatFoundNoRoomMayGoToAnotherPage) {
    const Ref<Image> first = Make(1, 400, 400);
    first->SetImageAtlasId(0);
    const Ref<Image> second = MakeRed(300, 300);
    second->SetImageAtlasId(0);
    second->Unuse();
    // The reservation moves to page 1, and drawing decodes the picture and puts it there. Page 0
    // must strike it from its list of those without a place, which leaves only the first.
    second->ReserveImageAtlas(1);
    Draw([&](Graphics& g) { g.DrawImage(second, 0, 0); });
    EXPECT_EQ(second->GetAtlas(), manager_.GetAtlas(1));
    EXPECT_EQ(manager_.GetAtlas(0)->GetAtlasInfo().totalImages, 1)
        << "it would outlive the picture";
}

// A layer is painted once and kept, while its pictures can change places on the page. After each
// such change it must still show the right ones.
TEST_F(Atlas, StaticLayersFollowTheirPictures) {
    std::vector<Ref<Image>> images{Make(1, 20, 20), Make(2, 20, 30), Make(3, 20, 20)};
    for (const Ref<Image>& image : images) image->SetImageAtlasId(0);
    // The painter refers to `images` itself, so a picture exchanged in the list is the one painted
    // next time. They stand at x = 0, 40 and 80.
    auto layers = Offscreen::CreateOffscreen(
        [](Graphics&, Offscreen& o) {
            o.Clear(0, 0, 0, 255);
            return true;
        },
        [&](Graphics& g, Offscreen&) {
            for (size_t i = 0; i < images.size(); ++i)
                g.DrawImage(images[i], static_cast<float>(i * 40), 0);
            return true;
        },
        [] {
            return Offscreen::Layout{128, 64};
        },
        0, 1);
    // The passes run before the drawing, so that an outdated layer is painted again first. The red
    // part of a pixel is the picture's number, which tells whose pixels these are.
    auto expectAll = [&](const char* after) {
        Offscreen::RunPasses();
        Draw([&](Graphics& g) { g.DrawImage(layers->GetImage(), 0, 0); });
        for (size_t i = 0; i < images.size(); ++i)
            EXPECT_EQ(At(static_cast<int>(i * 40 + 1), 2) >> 16,
                      std::stoi(images[i]->GetName().substr(7)))
                << after;
    };
    expectAll("painting");
    images[0]->Dispose();
    // The new picture has the size of the one that went and can take its place; the layer must
    // show 4 there and no longer 1.
    images[0] = Make(4, 20, 20);
    images[0]->SetImageAtlasId(0);
    expectAll("another took a place");
    images[1]->SetImageAtlasId(-1);
    expectAll("one left the page");
    manager_.Compaction(-1);
    expectAll("packing anew");
}

TEST_F(Atlas, PagesCanBeLookedAt) {
    Ref<Image> image = Make(1, 20, 20), large = Make(2, 600, 4);
    // The picture 600 wide finds no place on the page, and so its name stands in the file of those
    // left over.
    for (const Ref<Image>& one : {image, large}) one->SetImageAtlasId(0);
    manager_.SavePng();
    auto read = [](const char* file) { return Storage::Read(Storage::MEDIA_DATAFOLDER, 0, file); };
    // Must hold before the next line, which takes the value out of the result.
    ASSERT_TRUE(read("atlas/ImageAtlas0.png"));
    EXPECT_EQ(Image::Load(*read("atlas/ImageAtlas0.png"))->GetRGBPixel(3, 2),
              image->GetRGBPixel(3, 2));
    EXPECT_TRUE(read("atlas/ImageAtlas0.txt"));
    EXPECT_EQ(read("atlas/ImageAtlas0_over.txt"), (Bytes{'p', 'i', 'c', 't', 'u', 'r', 'e', '2'}));
}

TEST_F(Atlas, TallPicturesFirst) {
    Ref<Image> a = Make(1, 10, 10), b = Make(2, 20, 5), c = Make(3, 5, 20);
    std::vector<Image*> order{a.Get(), b.Get(), nullptr, c.Get()};
    ImageAtlas::SortForAtlas(order);
    // The heights are 20, 10 and 5; the null entry goes to the end.
    EXPECT_EQ(order, (std::vector<Image*>{c.Get(), a.Get(), b.Get(), nullptr}));
}

}  // namespace
