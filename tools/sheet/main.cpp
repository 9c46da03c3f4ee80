// sheet ARCHIVE.dat OUT.png [IMAGE_LIST [ANIMATION_LIST]]: every animation of a picture set on one sheet, drawn
// by the game's own code: number, name, size@drawing point, and the frames with the drawing point as a
// magenta cross. Frames in a row that look alike stand once, empty ones not at all. `--assets FOLDER` in front
// names the one with the fonts.
#include <algorithm>
#include <iostream>

#include "framework/core/java/exceptions.h"
#include "framework/media/image.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "tools/picture_app.h"

namespace {

using namespace tovan::orrin;

// In units before zooming: a WIDTH of 640 makes a window of 1280 pixels. LETTER is the width
// reckoned for one character of text, HEAD the room for a title and FOOT that for the frame
// numbers.
constexpr int ZOOM = 2, WIDTH = 640, GAP = 4, HEAD = 13, FOOT = 10, FONT = 10, LETTER = 6;

struct Cell {
    int first, last;  // frames that look alike
    // From the corner of the block, not of the sheet.
    int x, y;
};

// An animation, or some in a row that show nothing, and their place on the sheet.
struct Block {
    std::string title;
    // Draw uses it only inside the loop over cells, which is empty for such a block.
    Ref<Seb> seb;  // none: shows nothing
    Rect box;      // around all frames
    int x = 0, y = 0, width = 0, height = 0;
    std::vector<Cell> cells;
};

bool LookAlike(const Seb& seb, int a, int b) {
    for (int layer = 0; layer < seb.GetLayersNum(); layer++) {
        Sprite first = seb.GetSprite(a, layer), second = seb.GetSprite(b, layer);
        if (first.IsEmpty() != second.IsEmpty()) return false;
        // The frame number is made equal first, so that it doesn't count as a difference when the
        // rest of the sprite is the same.
        first.FrameNo = second.FrameNo;
        if (first != second) return false;
    }
    return true;
}

std::string NameOf(const Ref<Seb>& seb) {
    return seb ? seb->GetName().substr(0, seb->GetName().rfind('.')) : "missing";
}

// A missing animation counts as blank too: the loop ends before its first step.
bool IsBlank(const Ref<Seb>& seb) {
    for (int f = 0; seb && f < seb->GetMaxFrame(); f++)
        if (!seb->CheckEmpty(f)) return false;
    return true;
}

void PlaceFrames(Block& block) {
    // At least three letters wide, so that frame numbers have room. A box 16 wide takes 18 + 4 =
    // 22, which puts 28 frames in a row of 632.
    const int width = std::max(block.box.Width, 3 * LETTER) + GAP;
    const int height = block.box.Height + FOOT;
    int x = 0, y = HEAD;
    for (int f = 0; f < block.seb->GetMaxFrame(); f++) {
        if (block.seb->CheckEmpty(f)) continue;
        // An empty frame before this one differs from it in some layer, so a match means that the
        // previous frame has a cell and back() exists. This relies on CheckEmpty and the sprites'
        // IsEmpty agreeing.
        if (f > 0 && LookAlike(*block.seb, f - 1, f)) {
            block.cells.back().last = f;
            continue;
        }
        // The test for x > 0 gives a frame wider than the sheet a row of its own instead of an
        // empty row before it.
        if (x > 0 && x + width > WIDTH - 2 * GAP) x = 0, y += height;
        block.cells.push_back({f, f, x, y});
        x += width;
        block.width = std::max(block.width, x);
    }
    block.height = y + height;
}

std::vector<Block> MakeBlocks(const Array<Ref<Seb>>& animations) {
    std::vector<Block> blocks;
    for (int i = 0; i < animations.Length(); i++) {
        Block block;
        const std::string name = NameOf(animations[i]);
        block.title = std::to_string(i);
        if (IsBlank(animations[i])) {
            // Blank animations in a row share a block only while the name is the same: three of
            // them from 7 on become "7-9 name (nothing)". Setting i to the last one makes the
            // outer loop go on behind them.
            int last = i;
            while (last + 1 < animations.Length() && IsBlank(animations[last + 1]) &&
                   NameOf(animations[last + 1]) == name)
                last++;
            if (last > i) block.title += "-" + std::to_string(last);
            block.title += " " + name + " (nothing)";
            i = last;
        } else {
            block.seb = animations[i];
            const Rect box = block.box = block.seb->GetBRect();
            // The box is measured from the drawing point, so its negated corner is where that
            // point lies in the picture: a corner at -8, -14 reads "@8,14".
            block.title += " " + name + " " + std::to_string(box.Width) + "x" +
                           std::to_string(box.Height) + "@" + std::to_string(-box.X) + "," +
                           std::to_string(-box.Y);
            PlaceFrames(block);
        }
        // The title may be wider than the frames: 20 characters need 120, and 128 with the gaps.
        block.width =
            std::max(block.width, static_cast<int>(block.title.size()) * LETTER) + 2 * GAP;
        block.height = std::max(block.height, HEAD) + GAP;
        blocks.push_back(std::move(block));
    }
    return blocks;
}

// Prepare loads the set and fixes the place of every block; Draw then only paints from blocks_, so
// nothing is measured while painting.
class Sheet final : public tools::PictureApp {
public:
    Sheet(host::Path archive, host::Path picture, std::string images, std::string animations)
        : PictureApp(std::move(picture)),
          archive_(std::move(archive)),
          set_(std::move(images), std::move(animations)) {
        zoom_ = ZOOM;
    }

private:
    void Prepare() override {
        std::optional<host::Bytes> bytes = host::readFile(archive_);
        if (!bytes) throw std::runtime_error(archive_.string() + " is missing");
        set_.Load(std::move(*bytes));
        if (set_.seb.Length() == 0)
            throw std::runtime_error(archive_.string() + " has no animations in this list");

        blocks_ = MakeBlocks(set_.seb);
        int x = GAP, y = GAP, row = 0;
        for (Block& block : blocks_) {
            // Blocks run from left to right, and a row is as high as its tallest block. y has to
            // move on by row before row is cleared.
            if (x > GAP && x + block.width > WIDTH) x = GAP, y += row, row = 0;
            block.x = x, block.y = y;
            x += block.width, row = std::max(row, block.height);
        }
        // Only now is the height of the sheet known, since it depends on how the blocks fell into
        // rows.
        host::get().window->resize(WIDTH * ZOOM, (y + row + GAP) * ZOOM);
    }
    void Draw(Graphics& g) override {
        g.PushFont(FONT);
        g.FillRect(0, 0, WIDTH, static_cast<float>(host::get().window->height()),
                   Graphics::GetColorOfRGB(236, 232, 222));
        for (const Block& block : blocks_) Draw(g, block);
    }
    void Release() override { set_.Dispose(); }

    static void Draw(Graphics& g, const Block& block) {
        const OriginScope origin(g, static_cast<float>(block.x), static_cast<float>(block.y));
        g.SetColor(40, 36, 32);
        g.DrawString(block.title, 0, 0);
        const auto width = static_cast<float>(block.box.Width);
        const auto height = static_cast<float>(block.box.Height);
        for (const Cell& cell : block.cells) {
            const auto x = static_cast<float>(cell.x), y = static_cast<float>(cell.y);
            g.SetColor(176, 190, 184);
            g.FillRect(x, y, width, height);
            // Puts the corner of the box on the corner of the cell: with a box from -8, a cell at
            // 22 has its drawing point at 30.
            const float px = x - static_cast<float>(block.box.X);
            const float py = y - static_cast<float>(block.box.Y);
            block.seb->Draw(g, px, py, cell.first, Seb::ALL_LAYERS);
            g.SetColor(255, 0, 255);  // in no picture of ours
            // Each arm runs from 3 before the point to 3.5 behind it, which centers it on the
            // half-unit line of the other. Half a unit is one pixel at this zoom.
            g.FillRect(px - 3, py, 6.5f, 0.5f);
            g.FillRect(px, py - 3, 0.5f, 6.5f);

            g.SetColor(110, 100, 90);
            std::string frames = std::to_string(cell.first);
            if (cell.last > cell.first) frames += "-" + std::to_string(cell.last);
            g.DrawString(frames, x, y + height);
        }
    }

    const host::Path archive_;
    ResourceManager set_;
    std::vector<Block> blocks_;
};

}  // namespace

int main(int argc, char** argv) {
    auto [files, options] = tools::CommandLine(argc, argv);
    if (files.size() < 2 || files.size() > 4) {
        std::cerr << "sheet [--assets FOLDER] ARCHIVE.dat OUT.png [IMAGE_LIST [ANIMATION_LIST]]\n";
        return 1;
    }
    // Lists left off the command line become empty entries, so that files[2] and files[3] exist.
    files.resize(4);
    return Sheet(files[0], files[1], files[2], files[3]).Run("sheet", options);
}
