/*
 * Gathers animations made of layers of pieces, keeps each distinct picture once, and writes packed
 * images with a text index. Start or Like makes an animation current, Layer opens a layer in it,
 * and Show and its relatives add pieces to the last layer. Pieces refer to pictures by their index
 * in one shared list. Places in the images are settled only in Write, which packs first because
 * the index needs them.
 */
#include "sprites.h"

#include <algorithm>
#include <climits>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <set>
#include <stdexcept>

#include "screen.h"

namespace art {
namespace {
constexpr int LARGEST = 2048;  // side of an image

std::string Pair(int a, char between, int b) {
    return std::to_string(a) + between + std::to_string(b);
}
}  // namespace

// The last frame counts as shown, hence the 1 added; without pieces the answer is 0.
int Animation::Frames() const {
    int n = 0;
    for (auto& layer : layers)
        for (auto& p : layer) n = std::max(n, p.to + 1);
    return n;
}

Box Animation::Around(int frame) const {
    int x0 = INT_MAX, y0 = INT_MAX, x1 = INT_MIN, y1 = INT_MIN;
    for (auto& layer : layers)
        for (auto& p : layer) {
            if (frame < p.from || frame > p.to || (p.picture < 0 && (p.id == -1 || p.id == -9)))
                continue;
            // A tightly cut piece counts with its whole canvas, margins included.
            const Box& b = p.drawn.w ? p.drawn : p.box;
            x0 = std::min(x0, -b.ox), x1 = std::max(x1, b.w - b.ox);
            y0 = std::min(y0, -b.oy), y1 = std::max(y1, b.h - b.oy);
        }
    // Nothing counted leaves the start values in place, and subtracting those would overflow.
    return x0 == INT_MAX ? Box{0, 0, 0, 0} : Box{x1 - x0, y1 - y0, -x0, -y0};
}

// emplace leaves an existing entry alone, so a number used twice throws and current_ keeps its
// value.
void SpriteSet::Start(int number, const std::string& name) {
    if (!animations_.emplace(number, Animation{name, {}}).second)
        throw std::runtime_error("animation " + std::to_string(number) + " is drawn twice");
    current_ = number;
}

void SpriteSet::Like(int number, const std::string& name, int other) {
    Start(number, name);
    animations_[number].like = other;
}

void SpriteSet::Layer() { animations_[current_].layers.emplace_back(); }

// Each copy goes right after its original, so the order of the layers holds. They are gathered in
// a second list because growing the one being walked would invalidate the loop.
void SpriteSet::Repeat(int number) {
    std::vector<std::vector<Piece>> all;
    for (const auto& layer : animations_.at(number).layers) {
        all.push_back(layer);
        // The first piece speaks for its layer, which therefore must not be empty; layers without
        // a picture or already blended stay single.
        if (layer.front().picture < 0 || !layer.front().blend.empty()) continue;
        all.push_back(layer);
        for (Piece& p : all.back()) p.blend = "translucent 252";
    }
    animations_.at(number).layers = std::move(all);
}

void SpriteSet::Add(Piece p) {
    auto& layer = animations_[current_].layers.back();
    if (!layer.empty()) {
        // Gives a copy of the last piece the new frames and compares the lines as they would be
        // written. If they agree, the new piece takes over the old start: 0-3 followed by a like 4
        // becomes 0-4.
        Piece last = layer.back();
        const int from = last.from;
        if (last.to + 1 == p.from) {
            last.from = p.from, last.to = p.to;
            if (Line(last) == Line(p)) layer.pop_back(), p.from = from;
        }
    }
    layer.push_back(std::move(p));
}

void SpriteSet::Show(int from, int to, const std::vector<Canvas>& looks, int ox, int oy,
                     const std::string& blend) {
    // Looks already in the set are used again, under the name and on the sheet of their first
    // showing.
    auto same = std::find_if(pictures_.begin(), pictures_.end(),
                             [&](const Picture& p) { return p.looks == looks; });
    if (same == pictures_.end()) {
        const size_t layers = animations_[current_].layers.size();
        // Frame 3 in the second layer of animation 12 gives "12.3.1"; while there is only one
        // layer it is "12.3".
        std::string name = std::to_string(current_) + "." + std::to_string(from) +
                           (layers > 1 ? "." + std::to_string(layers - 1) : "");
        same = pictures_.insert(pictures_.end(), {name, looks, sheet_});
    }
    Add({.from = from,
         .to = to,
         .picture = int(same - pictures_.begin()),
         .box = {looks[0].w, looks[0].h, ox, oy},
         .blend = blend});
}

void SpriteSet::ShowTight(int frame, const Canvas& c, int ox, int oy) {
    // right and bottom lie one past the last filled pixel. An empty canvas leaves left at its
    // width and right at 0, and a 1x1 canvas stands in for it.
    int left = c.w, top = c.h, right = 0, bottom = 0;
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            if (c.Get(x, y) == '.') continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    if (left < right)
        Show(frame, frame, c.Cut(left, top, right - left, bottom - top), ox - left, oy - top);
    else Show(frame, frame, Canvas(1, 1), ox, oy);
    // Whether or not Add joined frames, the piece just shown is the last of the layer.
    animations_[current_].layers.back().back().drawn = {c.w, c.h, ox, oy};
}

// Each picture, the highest first, as far up as it fits on a sheet about as wide as it is high.
void SpriteSet::Pack(int sheet) {
    std::vector<Picture*> order;
    int area = 0, widest = 0;
    for (auto& p : pictures_) {
        if (p.sheet != sheet) continue;
        order.push_back(&p), area += p.looks[0].w * p.looks[0].h;
        widest = std::max(widest, p.looks[0].w);
    }
    // Equal heights go by name, since std::sort promises no order among equals.
    std::sort(order.begin(), order.end(), [](const Picture* a, const Picture* b) {
        const int ha = a->looks[0].h, hb = b->looks[0].h;
        return ha != hb ? ha > hb : a->name < b->name;
    });
    // An area of 20000 is more than 128 x 128, so the width becomes 256. It is never below the
    // widest picture, so the search further down finds a place for each.
    int width = 128;
    while (width < widest || width * width < area) width *= 2;
    std::vector<int> used(size_t(width), 0);  // rows of each column
    for (Picture* p : order) {
        const Canvas& c = p->looks[0];
        p->y = INT_MAX;
        for (auto left = used.begin(); left + c.w <= used.end(); ++left) {
            // A picture rests on the tallest column beneath it. With columns 5, 5, 2, 2 and a
            // width of 2 it goes to x = 2, y = 2; among equal places the leftmost wins.
            const int y = *std::max_element(left, left + c.w);
            if (y < p->y) p->x = int(left - used.begin()), p->y = y;
        }
        std::fill_n(used.begin() + p->x, c.w, p->y + c.h);
    }
    const int height = *std::max_element(used.begin(), used.end());
    if (height > LARGEST) throw std::runtime_error("more pictures than an image can hold");
    // All seasons share one layout, measured on the first look, as the index names one place per
    // picture.
    for (int s = 0; s < seasons_; s++) {
        Canvas image(width, height);
        for (const Picture* p : order) image.Draw(p->looks[size_t(s)], p->x, p->y);
        Image(seasons_ > 1 ? Pair(sheet, '_', s) : std::to_string(sheet), image);
    }
}

// Gives "0-3 12.0 @4,6" for a packed picture and "5 id 7 16,32 10x8@4,6 mirror" for a texture
// part. Add compares these lines too, so a change here also changes which frames are joined.
std::string SpriteSet::Line(const Piece& p) const {
    std::string s =
        std::to_string(p.from) + (p.to > p.from ? "-" + std::to_string(p.to) : "") + " ";
    if (p.picture >= 0) s += pictures_[size_t(p.picture)].name;
    else {
        s += "id " + std::to_string(p.id);
        if (p.id >= 0) s += " " + Pair(p.u, ',', p.v);
        s += " " + Pair(p.box.w, 'x', p.box.h);
    }
    return s + (p.picture >= 0 ? " @" : "@") + Pair(p.box.ox, ',', p.box.oy) +
           (p.mirrored ? " mirror" : "") + (p.blend.empty() ? "" : " " + p.blend);
}

void SpriteSet::Write(const std::string& folder) {
    // Deletes the folder with all it holds, so no image of an earlier run stays behind.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    std::set<int> sheets;
    for (auto& p : pictures_) sheets.insert(p.sheet);
    // Pack sets the places of the pictures and adds to images_, so it must come before both are
    // written.
    for (int sheet : sheets) Pack(sheet);
    for (auto& [name, c] : images_) SavePng(c, folder + "/" + name + ".png");
    if (animations_.empty() && !images_.count("0")) return;  // pictures that go by their names
    std::ofstream out(folder + "/sprites.txt");
    for (auto& p : pictures_)
        out << "picture " << p.name << ' ' << p.sheet << ' ' << Pair(p.x, ',', p.y) << ' '
            << Pair(p.looks[0].w, 'x', p.looks[0].h) << '\n';
    for (auto& [number, a] : animations_) {
        out << "\nsprite " << number << ' ' << a.name;
        if (a.like >= 0) out << " like " << a.like << " mirror";
        out << '\n';
        for (auto& layer : a.layers) {
            out << "layer\n";
            for (auto& p : layer) out << Line(p) << '\n';
        }
    }
    if (!out) throw std::runtime_error("cannot write " + folder + "/sprites.txt");
}

}  // namespace art
