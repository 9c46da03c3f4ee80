// Resource sets from their lists: what is numbered, shared, mirrored, packed together and left out.
#include "framework/media/resource_manager.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "framework/core/exceptions.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/upcalls.h"
#include "framework/media/image.h"
#include "framework/media/tovanlib.h"
#include "tests/support/screen_host.h"
#include "tools/pack/archive.h"

namespace tovan::orrin::ui {
namespace {

// Packs small resource sets in memory and checks what ResourceManager makes of their lists.
// Archive keeps the same animations, pictures and piece tables throughout and varies only the
// image list, so the numbers of the animations hold in every test that loads it. The fixture
// supplies a screen host with a folder of its own and one empty set, which the tests load, read
// back and sometimes dispose of.
Bytes Text(const std::string& text) { return {text.begin(), text.end()}; }

Bytes Archive(const std::string& images) {
    const Bytes square = host::encodePng(8, 8, std::vector<host::Pixel>(64, {255, 0, 0, 255}));
    const Bytes animation = pack::PackAnimation(
        pack::ReadSprites("sprite 0 a\nlayer\n0-3 id 0 0,0 8x4@0,4", "").animations[0]);
    return pack::MakeArchive(
        {{"img.inf", Text(images)},
         {"seb.inf", Text("a.seb\na.seb,u,c2\n\nbroken.seb\nmissing.seb")},
         {"a.seb", animation},
         {"broken.seb", Text("?")},
         {"one.png", square},
         {"two.opt", {8, 8, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 8, 0, 4}},
         {"three.png", square},
         {"three.opt", {8, 8, 1}},
         {"two.png", square}});
}

class ResourceManagerTest : public testing::Test {
protected:
    ~ResourceManagerTest() override { std::filesystem::remove_all(assets); }

    // Declared before the host, which is built from it. The process number keeps test processes
    // that run side by side out of each other's folder.
    const host::Path assets =
        host::Path(testing::TempDir()) / ("resources_" + std::to_string(getpid()));
    ScreenHost host{240, 320, assets};
    ResourceManager set;
};

TEST_F(ResourceManagerTest, NumbersAreThoseOfTheLists) {
    JThread::Sleep(1000);  // the log doesn't repeat within a second what other tests have told it
    // An empty line still uses up a number, so two.png gets 2 and img[1] stays null; the line end
    // after two.png adds no fourth entry.
    set.Load(Archive("one.png,q-3\n\ntwo.png\n"));
    ASSERT_EQ(set.img.Length(), 3);
    EXPECT_EQ(set.img[0]->GetRenderQueue(), -3);
    EXPECT_EQ(set.img[2]->GetWidth(), 8);
    EXPECT_FALSE(set.img[1]);

    ASSERT_EQ(set.seb.Length(), 5);
    EXPECT_EQ(set.seb[0]->GetName(), "a.seb");
    EXPECT_EQ(set.seb[0]->GetBRect(2).X, 0);
    // The second listing of a.seb is mirrored about the drawing point: a piece 8 wide at 0 lands
    // at -(0 + 8) = -8. The first listing must stay at 0.
    EXPECT_EQ(set.seb[1]->GetBRect(2).X, -8);
    for (const int missing : {2, 3, 4}) EXPECT_FALSE(set.seb[missing]) << missing;
    EXPECT_NE(host.log().find("loadSebに失敗:broken.seb"), std::string::npos);
    EXPECT_NE(host.log().find("loadSebに失敗:missing.seb"), std::string::npos);

    // A custom image goes before the listed one of the same number, and a number past the list
    // yields null instead of throwing.
    set.CustomImages[0] = set.img[2];
    EXPECT_EQ(set.GetImage(0), set.img[2]);
    EXPECT_FALSE(set.GetImage(3));

    // An animation held elsewhere outlives its set: it loses its manager but keeps its four
    // frames.
    const Ref<Seb> kept = set.seb[0];
    set.Dispose();
    EXPECT_EQ(kept->GetManager(), nullptr);
    EXPECT_EQ(kept->GetMaxFrame(), 4);
    EXPECT_EQ(set.seb.Length(), 0);
}

TEST_F(ResourceManagerTest, ASetMayEndWhenTheMainThreadTakesNoMoreWork) {
    auto ending = std::make_unique<ResourceManager>();
    ending->Load(Archive("one.png"));
    const auto onMain = std::exchange(
        Upcalls::Get().onMain, [](auto&) { throw InterruptedException("the program ends"); });
    // The destructor runs here while the hook throws. An exception that left it would end the
    // whole test process.
    ending = nullptr;
    Upcalls::Get().onMain = onMain;
}

TEST_F(ResourceManagerTest, ImagesOfOneAtlasShareItsPage) {
    set.Load(Archive("one.png,a7\ntwo.png,a7\n"));
    ASSERT_TRUE(set.img[0]->GetAtlasRegion());
    ASSERT_TRUE(set.img[1]->GetAtlasRegion());
    EXPECT_EQ(set.seb[0]->GetPixel(0, 0, 7, 3), static_cast<int32_t>(0xFFFF0000));
}

TEST_F(ResourceManagerTest, PicturesArePutTogetherFromOthersOfTheSet) {
    set.Load(Archive("one.png\ntwo.png\nthree.png"));
    ASSERT_TRUE(set.img[1]->HasOptimize());  // the upper half of the first picture
    EXPECT_EQ(set.img[1]->GetPartImage(set.img[1]->GetOptimize()->parts[0]), set.img[0].Get());
    EXPECT_FALSE(set.img[2]->HasOptimize());
    EXPECT_NE(host.log().find("three.opt"), std::string::npos);
}

TEST_F(ResourceManagerTest, DamageThrowsAndAnAbsentFrameworkSetIsEmpty) {
    EXPECT_THROW(set.Load(Archive("one.png,x\n")), JarFormatException);
    EXPECT_THROW(set.Load(Archive("one.png,a-5\n")), IndexOutOfBoundsException);
    EXPECT_THROW(set.Load(Text("nothing")), JarFormatException);
    EXPECT_THROW(set.Load("absent"), IOException);
    EXPECT_THROW(ResourceManager("other").Load(Archive("")), JarFormatException);

    // Tovanlib is reached through static calls, so a set loaded earlier has to go before the file
    // is written, and this one has to go before the fixture removes the folder.
    Tovanlib::Dispose();
    host::writeFile(assets / "tovanlib.dat", Archive(""));
    EXPECT_EQ(Tovanlib::GetSeb(Tovanlib::CONNECTING_BG)->GetMaxFrame(), 4);
    EXPECT_FALSE(Tovanlib::GetSeb(Tovanlib::Ranking));
    Tovanlib::Dispose();
}

}  // namespace
}  // namespace tovan::orrin::ui
