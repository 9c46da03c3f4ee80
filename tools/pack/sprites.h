// The text form of a picture set: `sprites.txt` beside its images, turned into packed sprite animations
// and the lists that number them.
//
//   picture hut 0 64,0 60x58             a name for a place in image 0
//   sprite 100 SMALL_HOUSE               number and name; numbers left out are empty animations
//   layer                                the next layer, in drawing order
//   0 hut @0,28                          frame, picture, drawing point from the picture's corner
//   1-3 id 50 32,0 32x32@16,30           three frames alike: image, place in it, box
//   4 id -9 1x1@0,-15                    a marker at x 0, y 15
//   5 id -2 16x9@0,0 color ff8000        a filled rectangle; -3 is an outline, -4 a line
//   sprite 5 WALK_D like 4 mirror        number 4 again, turned about the drawing point
//
// A frame's line may end in "mirror" (left to right) or "flip" (top to bottom): the picture turns inside
// its box; and in "translucent 84", "add 84" or "subtract 84": so much of 255 is seen of it. Frames that a
// layer leaves out show nothing of it. "#" begins a comment.
//
// Images are `0.png`, `1.png` ...; `0_0.png` to `0_3.png` are image 0 from spring to winter.
//
//   atlas 2 0-31                         images 0 to 31 lie on page 2 of the program's atlases
//
// A page has 512 x 512 pixels, and all sets may put images on it: what a scene shows from one page is drawn
// together. What doesn't fit stays an image of its own.
#pragma once
#include <array>
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

using Bytes = std::vector<uint8_t>;

struct Keyframe {
    int frame = 0, image = -1;  // an image of the set, or a kind below 0
    int x = 0, y = 0, u = 0, v = 0, w = 1, h = 1;
    bool mirrored = false, flipped = false;
    int blend = 0;                                     // 1 translucent, 2 added, 3 subtracted
    std::array<uint8_t, 4> color{255, 255, 255, 255};  // alpha, red, green, blue
};

struct Animation {
    std::string name;     // of its file, without extension; empty: nothing stands at this number
    std::string options;  // ",u" and ",v": the list has it mirrored or flipped
    int frames = 1;
    std::vector<std::vector<Keyframe>> layers;
};

struct Sprites {
    std::vector<Animation> animations;  // by number
    std::map<int, int> pages;           // atlas pages, by image
};

// Throws std::runtime_error "FILE: line N: reason" for what cannot be read; `file` only names it.
Sprites ReadSprites(std::string_view text, const std::string& file);

Bytes PackAnimation(const Animation&);

struct Entry {
    std::string name;
    Bytes bytes;
};

// Everything that an archive holds of the set in `folder`: images, animations, lists. Sets that share an
// archive are kept apart by the folder's name: `equip_action.arms` gives arms_img.inf and arms_seb.inf,
// `event2` gives img2.inf and seb2.inf, any other the default lists; seasons give img0.inf to img3.inf.
std::vector<Entry> PackPictureSet(const std::filesystem::path& folder);

}  // namespace pack
