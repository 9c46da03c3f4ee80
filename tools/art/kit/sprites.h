// A picture set as the game packs it: images, and animations by number. Any number of sources add to
// one set; what they add is sorted, so that the files are the same at every run.
#pragma once
#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "canvas.h"

namespace art {

struct Box {
    int w = 1, h = 1, ox = 0, oy = 0;  // size, and the drawing point from the top left corner
    bool operator==(const Box&) const = default;
};

// What the layer of an animation shows from one frame to another.
struct Piece {
    int from = 0, to = 0;
    int picture = -1;          // one of the set's packed pictures, or:
    int id = 0, u = 0, v = 0;  // texture id and the place in its image
    Box box{};
    Box drawn{0, 0, 0, 0};  // the canvas, where `box` leaves its margins out
    bool mirrored = false;
    std::string blend{};  // "translucent 84", "add 84" or "subtract 84": so much of 255 is seen
};

struct Animation {
    std::string name;
    std::vector<std::vector<Piece>> layers;
    int like = -1;  // this animation of the set again, mirrored about the drawing point
    int Frames() const;
    Box Around(int frame) const;  // all that is seen of a frame; markers of depth don't count
};

class SpriteSet {
public:
    // One look, or four, from spring to winter: then every picture has four.
    explicit SpriteSet(int seasons = 1) : seasons_(seasons) {}

    void Start(int number, const std::string& name);
    void Like(int number, const std::string& name, int other);  // mirrored
    void Layer();

    // All pictures of an animation once more over themselves, all but opaque. That changes nothing on our own land,
    // and brightens the land that the program darkens, like the veil of the ground (palette.h).
    void Repeat(int number);

    // Pictures shown from now on are packed into this image, otherwise into image 0. What is on the
    // screen together belongs together: a game decodes whole images.
    void Sheet(int image) { sheet_ = image; }

    // Frames from..to of the layer.
    void Show(int from, int to, const std::vector<Canvas>& looks, int ox, int oy,
              const std::string& blend = "");
    void Show(int from, int to, const Canvas& c, int ox, int oy, const std::string& blend = "") {
        Show(from, to, std::vector(size_t(seasons_), c), ox, oy, blend);
    }
    // Without its empty margins. For what the game draws by its point alone and never measures.
    void ShowTight(int frame, const Canvas& c, int ox, int oy);
    void Shadow(int from, int to, const Canvas& c, int ox, int oy) {
        Show(from, to, c.Swapped("#S"), ox, oy, "translucent 84");
    }
    void Part(int from, int to, int id, int u, int v, Box b, bool mirrored = false) {
        Add({.from = from, .to = to, .id = id, .u = u, .v = v, .box = b, .mirrored = mirrored});
    }
    void Marker(int from, int to, int id, int x, int y) {
        Part(from, to, id, 0, 0, {1, 1, -x, -y});
    }

    // Whole animations of one layer: a single picture, and `frames` pictures with one drawing point.
    void Still(int number, const std::string& name, const Canvas& c, int ox = 0, int oy = 0) {
        Start(number, name), Layer(), Show(0, 0, c, ox, oy);
    }
    void Moving(int number, const std::string& name, int frames,
                const std::function<Canvas(int)>& draw, int ox = 0, int oy = 0) {
        Start(number, name), Layer();
        for (int f = 0; f < frames; f++) Show(f, f, draw(f), ox, oy);
    }
    void MovingTight(int number, const std::string& name, int frames,
                     const std::function<Canvas(int)>& draw, int ox = 0, int oy = 0) {
        Start(number, name), Layer();
        for (int f = 0; f < frames; f++) ShowTight(f, draw(f), ox, oy);
    }

    void Image(int number, const Canvas& c) { Image(std::to_string(number), c); }
    void Image(const std::string& file, const Canvas& c) { images_[file] = c; }  // without ".png"

    void Write(const std::string& folder);

    const std::map<int, Animation>& Animations() const { return animations_; }
    const std::map<std::string, Canvas>& Images() const { return images_; }
    const Canvas& Look(const Piece& p, int season = 0) const {
        return pictures_[size_t(p.picture)].looks[size_t(season)];
    }

private:
    struct Picture {
        std::string name;
        std::vector<Canvas> looks;
        int sheet = 0, x = 0, y = 0;
    };
    void Add(Piece p);  // joins frames that are alike
    void Pack(int sheet);
    std::string Line(const Piece& p) const;

    std::map<int, Animation> animations_;
    std::map<std::string, Canvas> images_;
    std::vector<Picture> pictures_;
    int seasons_, current_ = 0, sheet_ = 0;
};

}  // namespace art
