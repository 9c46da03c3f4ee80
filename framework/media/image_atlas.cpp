/*
 * Packs small pictures onto one large texture and hands their pixels back when they leave. Every
 * picture offered gets a region, with or without room for it; Pack tries a recorded place, a free
 * space that fits closely, the skyline, and at last any free space that is large enough. The
 * skyline only proposes points, while the grid of cells, which knows placed pictures, free spaces
 * and recorded places, decides whether a spot is free. Pixels are first written into the page and
 * uploaded by Apply, which may be put off.
 */
#include "framework/media/image_atlas.h"

#include <algorithm>
#include <new>

#include "framework/core/log.h"
#include "framework/core/orrin_util.h"
#include "framework/core/upcalls.h"
#include "framework/media/image_atlas_manager.h"
#include "host/host.h"

namespace tovan::orrin::ui {

ImageAtlas::ImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter)
    : id_(id) {
    if (format == Image::Format::Default) format = Image::DEFAULT_FORMAT;
    if (filter == Image::Filter::Default) filter = Image::DEFAULT_FILTER;
    width = Image::GetPowerOf2Value(width);
    height = Image::GetPowerOf2Value(height);
    // The lines after this use imgAtlas_, so the work has to be finished when onMain returns.
    Upcalls::Get().onMain([&] {
        imgAtlas_ = MakeRef<Image>(
            host::get().gpu->texture(width, height, static_cast<host::Format>(format)));
        imgAtlas_->SetFilterMode(filter);
    });
    imgAtlas_->SetName("ImageAtlas" + std::to_string(id));
    // A page narrower than a cell still needs one: a width of 16 would give 16 / 32 = 0 columns.
    columns_ = std::max(width / CELL, 1);
    rows_ = std::max(height / CELL, 1);
    cells_.resize(static_cast<size_t>(columns_ * rows_));
    ResetHeightMap();
}

ImageAtlas::~ImageAtlas() {
    Reset();
    imgAtlas_->Dispose();
}

// Goes by the picture's own pointer to its region, so no list is searched. A picture on another
// page counts as not here.
AtlasRegion* ImageAtlas::Find(const Image& image) const {
    return image.atlasRegion_ && image.atlasRegion_->atlas == this ? image.atlasRegion_ : nullptr;
}

// A region without a valid place is returned as it is, too: a picture that found no room isn't
// tried again here, only by Compaction.
const AtlasRegion& ImageAtlas::ImageToAtlas(Image& image) {
    if (AtlasRegion* known = Find(image)) return *known;
    const AtlasRegion& region = Pack(image, 0, 0);
    if (region.valid) {
        if (ImageAtlasManager::GetInstance().LockApply) reservedApply_ = true;
        else Apply();
    }
    return region;
}

const AtlasRegion& ImageAtlas::Pack(Image& image, int width, int height) {
    if (width < 0 || width > image.GetWidth() || height < 0 || height > image.GetHeight())
        throw IndexOutOfBoundsException("a place larger than its picture");
    // The pixels must be back in the picture before a new place is sought, as Place reads them
    // from there. This also sets its atlas id to -1.
    if (Find(image)) AtlasToImage(image);
    image.GetAlphaType();  // found out while the picture still has its own pixels
    // On the heap, since the picture and the cells keep plain pointers to the region while
    // regions_ grows and shrinks.
    AtlasRegion& region = *regions_.emplace_back(std::make_unique<AtlasRegion>());
    region.atlas = this;
    region.image = &image;
    region.width = width > 0 ? width : image.GetWidth();
    region.height = height > 0 ? height : image.GetHeight();
    image.atlasRegion_ = &region;
    Pack(region);
    return region;
}

// A place found by hint returns before change_ is set, so Compaction leaves a page alone that was
// filled only that way.
void ImageAtlas::Pack(AtlasRegion& region) {
    if (PackByHint(region)) return;
    region.valid = false;
    change_ = true;
    // A space is taken when it fits almost exactly, else only in need: the rest of it is lost.
    auto waste = [&](const std::unique_ptr<AtlasRegion>& space) {
        // Spare width times spare height: for a picture of 20 x 20, a space of 22 x 22 wastes 4
        // and is taken at once, one of 23 x 22 wastes 6 and waits until the skyline has no room.
        int dx = space->width - region.width, dy = space->height - region.height;
        return dx < 0 || dy < 0 ? std::numeric_limits<int>::max() : dx * dy;
    };
    auto best = std::min_element(spaces_.begin(), spaces_.end(),
                                 [&](auto& a, auto& b) { return waste(a) < waste(b); });
    bool fits = best != spaces_.end() && waste(*best) < std::numeric_limits<int>::max();
    constexpr int ALMOST_EXACT = 4;
    if (!(fits && waste(*best) <= ALMOST_EXACT) && PackOnSkyline(region)) return;
    if (fits) {
        std::unique_ptr<AtlasRegion> space = std::move(*best);
        spaces_.erase(best);
        // The space is destroyed at the end of this block, so the cells must let go of it now.
        Unregist(*space);
        Place(region, space->x, space->y);
        return;
    }
    // Nothing fits. During Compaction the pixels of a picture that was on the page are held only
    // by its region, so they become its own texture before they are dropped.
    if (!region.pixels.empty() && !region.image->GetImage())
        GivePixels(*region.image, region, region.pixels);
    region.pixels = std::vector<host::Pixel>();
}

// The key is name and size, as in "icon,16,24". True means the matter is settled, even for a
// picture recorded as left out; false sends Pack on to look elsewhere.
bool ImageAtlas::PackByHint(AtlasRegion& region) {
    auto found = hintRegions_.find(region.image->GetName() + "," + std::to_string(region.width) +
                                   "," + std::to_string(region.height));
    if (found == hintRegions_.end()) return false;
    const AtlasRegion& hint = *found->second;
    region.hint = true;
    if (hint.x == -1) return true;  // it stays out
    // The recorded place keeps others away, but after a removal one may have settled there.
    Unregist(*found->second);
    bool free = IsFree(hint.x, hint.y, hint.width, hint.height);
    if (free) Place(region, hint.x, hint.y);
    else region.hint = false;
    return free;
}

// The points are sorted by key, so the first that fits is the best. On an empty page a picture of
// 10 x 20 goes to 0, 0 and columns 0 to 9 rise to 21; the next can't start at column 10, the
// margin, but at 11.
bool ImageAtlas::PackOnSkyline(AtlasRegion& region) {
    auto point = std::find_if(heightMap_.begin(), heightMap_.end(), [&](const HeightPoint& p) {
        return p.x + region.width <= imgAtlas_->GetWidth() &&
               p.y + region.height <= imgAtlas_->GetHeight() &&
               IsFree(p.x, p.y, region.width, region.height);
    });
    if (point == heightMap_.end()) return false;
    // A copy, because the partition below moves the points about under the iterator.
    const HeightPoint at = *point;
    Place(region, at.x, at.y);
    // The columns under the picture rise; both parts stay sorted, so merging them is enough.
    auto risen = std::stable_partition(
        heightMap_.begin(), heightMap_.end(),
        [&](const HeightPoint& p) { return p.x < at.x || p.x >= at.x + region.width; });
    for (auto p = risen; p != heightMap_.end(); ++p) p->y = at.y + region.height + MARGIN;
    auto less = [](const HeightPoint& a, const HeightPoint& b) { return a.Key() < b.Key(); };
    std::sort(risen, heightMap_.end(), less);
    std::inplace_merge(heightMap_.begin(), risen, heightMap_.end(), less);
    return true;
}

// A neighbour is in the way only when it is too near in both directions. One at x 0 with width 10
// blocks x 10, as 0 + 10 + 1 > 10, but not x 11.
bool ImageAtlas::IsFree(int x, int y, int width, int height) const {
    const AtlasRegion wanted{nullptr, nullptr, x, y, width, height, false, false, {}};
    const Cells range = GetCells(wanted);
    for (int row = range.top; row <= range.bottom; ++row)
        for (int column = range.left; column <= range.right; ++column)
            for (const AtlasRegion* other : cells_[static_cast<size_t>(row * columns_ + column)])
                if (other->x + other->width + MARGIN > x && other->y + other->height + MARGIN > y &&
                    x + width + MARGIN > other->x && y + height + MARGIN > other->y)
                    return false;
    return true;
}

// The caller has made sure that the place is free. Compaction brings the pixels along in the
// region; otherwise they are read from the picture, which must happen before Release lets them go.
void ImageAtlas::Place(AtlasRegion& region, int x, int y) {
    region.x = x;
    region.y = y;
    if (region.pixels.empty())
        region.pixels = region.image->GetNativePixels(0, 0, region.width, region.height);
    imgAtlas_->SetNativePixels(x, y, region.width, region.height, region.pixels);
    region.pixels = std::vector<host::Pixel>();
    region.valid = true;
    region.image->Release();
    ++region.image->moves_;
    Regist(region);
}

// The new texture has the size of the region, which may be smaller than the picture, and is ARGB32
// whatever the format of the page.
void ImageAtlas::GivePixels(Image& image, const AtlasRegion& region,
                            std::span<const host::Pixel> pixels) {
    Upcalls::Get().onMain([&] {
        image.SetTexture(
            host::get().gpu->texture(region.width, region.height, host::Format::ARGB32));
        image.SetNativePixels(0, 0, region.width, region.height, pixels);
        image.Apply();
    });
}

// Resets the atlas id even when the picture isn't here. A region without a valid place just goes;
// a valid one is blanked and kept as a free space.
void ImageAtlas::RemoveAtlas(Image& image) {
    image.imageAtlasId_ = -1;
    AtlasRegion* region = Find(image);
    if (!region) return;
    image.atlasRegion_ = nullptr;
    auto entry = std::find_if(regions_.begin(), regions_.end(),
                              [&](auto& other) { return other.get() == region; });
    std::unique_ptr<AtlasRegion> space = std::move(*entry);
    regions_.erase(entry);
    if (!space->valid) return;
    ++imgAtlas_->moves_;
    space->image = nullptr;  // it stays in its cells, as a free space
    space->hint = false;
    const std::vector<host::Pixel> nothing(static_cast<size_t>(space->width * space->height),
                                           {0, 0, 0, 0});
    imgAtlas_->SetNativePixels(space->x, space->y, space->width, space->height, nothing);
    reservedApply_ = true;  // nobody draws from there: it can wait for the next placement
    spaces_.push_back(std::move(space));
    change_ = true;
}

// Reads the pixels before RemoveAtlas blanks their place. A picture with a texture of its own
// keeps that one, and a disposed picture gets none.
void ImageAtlas::AtlasToImage(Image& image) {
    const AtlasRegion* region = Find(image);
    if (region && region->valid && !image.IsDisposed() && !image.GetImage())
        GivePixels(image, *region,
                   imgAtlas_->GetNativePixels(region->x, region->y, region->width, region->height));
    RemoveAtlas(image);
}

// Ends because each call takes one region out of regions_, which relies on every picture pointing
// back to its region.
void ImageAtlas::AtlasToImages() {
    while (!regions_.empty()) AtlasToImage(*regions_.back()->image);
}

// Unlike RemoveAtlas, this keeps the atlas ids of the pictures and doesn't blank the page. The
// pictures must still be alive, as the regions hold plain pointers to them.
void ImageAtlas::Reset() {
    ++imgAtlas_->moves_;
    for (const std::unique_ptr<AtlasRegion>& region : regions_)
        region->image->atlasRegion_ = nullptr;
    regions_.clear();
    spaces_.clear();
    for (std::vector<AtlasRegion*>& cell : cells_) cell.clear();
    ResetHeightMap();
    // Recorded places are entered as if taken, so that others stay away until a picture of that
    // name and size comes; x -1 marks one that was left out.
    for (const auto& [name, hint] : hintRegions_)
        if (hint->x != -1) Regist(*hint);
    for (size_t i = 0; i < std::min(heightMap_.size(), hintHeightMap_.size()); ++i)
        heightMap_[i] = hintHeightMap_[i];
    change_ = false;
}

void ImageAtlas::ResetHeightMap() {
    heightMap_.resize(static_cast<size_t>(imgAtlas_->GetWidth()));
    for (int x = 0; x < imgAtlas_->GetWidth(); ++x) heightMap_[static_cast<size_t>(x)] = {x, 0};
}

// Helps a picture as wide as the page: it can only start at column 0, where a low point may be
// blocked by higher neighbours. With columns at 21 and 51, all go to 51.
void ImageAtlas::RaiseHeightMap() {
    int top = 0;
    for (const HeightPoint& point : heightMap_) top = std::max(top, point.y);
    // Brings the points back into column order, which is also their key order once all have the
    // same y.
    ResetHeightMap();
    for (HeightPoint& point : heightMap_) point.y = top;
}

void ImageAtlas::Compaction() {
    if (!change_) return;
    std::vector<AtlasRegion*> order;
    try {
        // All pixels are read before the page is erased, as placed pictures have given up their
        // own. If memory runs out while reading, the layout stays as it was and change_ stays set
        // for another try.
        for (const std::unique_ptr<AtlasRegion>& region : regions_) {
            region->pixels =
                region->valid ? imgAtlas_->GetNativePixels(region->x, region->y, region->width,
                                                           region->height)
                              : region->image->GetNativePixels(0, 0, region->width, region->height);
            // A picture that was left out and isn't decoded now has nothing to bring along.
            if (!region->pixels.empty()) order.push_back(region.get());
        }
        std::stable_sort(order.begin(), order.end(), [](const auto* a, const auto* b) {
            return a->width + a->height * 100 > b->width + b->height * 100;
        });
        spaces_.clear();
        for (std::vector<AtlasRegion*>& cell : cells_) cell.clear();
        for (AtlasRegion* region : order) region->valid = false;
        ResetHeightMap();
        ++imgAtlas_->moves_;
        imgAtlas_->EraseColor(0);
        for (AtlasRegion* region : order) Pack(*region);
        bool left =
            std::any_of(order.begin(), order.end(), [](auto* region) { return !region->valid; });
        if (left) RaiseHeightMap();
        // Where the first round found no room it dropped region->pixels, so this one can only
        // place pictures that have a texture to read from.
        for (AtlasRegion* region : order) {
            if (region->valid || !region->image->GetImage()) continue;
            Pack(*region);
        }
        change_ = false;
    } catch (const std::bad_alloc&) { Log::Always("ImageAtlas.Compaction : OutOfMemory"); }
    for (AtlasRegion* region : order) region->pixels = std::vector<host::Pixel>();
    Apply();
}

// One upload covers everything written so far, including what LockApply or RemoveAtlas put off.
void ImageAtlas::Apply() {
    reservedApply_ = false;
    imgAtlas_->Apply();
    imgAtlas_->GetImage()->leave();
}

ImageAtlas::Info ImageAtlas::GetAtlasInfo() const {
    Info info;
    info.totalPixels = imgAtlas_->GetWidth() * imgAtlas_->GetHeight();
    for (const std::unique_ptr<AtlasRegion>& space : spaces_)
        info.fragmentPixels += space->width * space->height;
    // Pictures without a valid place count only in totalImages.
    for (const std::unique_ptr<AtlasRegion>& region : regions_) {
        ++info.totalImages;
        if (!region->valid) continue;
        ++info.atlasImages;
        info.usedPixels += region->width * region->height;
    }
    return info;
}

Bytes ImageAtlas::GetPng() const { return OrrinUtil::EncodeToPNG(*imgAtlas_->GetImage()); }

// A picture of 16 x 24 has the key 2416 and comes before one of 64 x 10 with 1064. Null entries
// get 0, and equal keys keep their order.
void ImageAtlas::SortForAtlas(std::vector<Image*>& images) {
    auto key = [](const Image* image) {
        return image && image->GetImageAtlasId() != -1
                   ? image->GetWidth() + image->GetHeight() * 100
                   : 0;
    };
    std::stable_sort(images.begin(), images.end(),
                     [&](const Image* a, const Image* b) { return key(a) > key(b); });
}

// With a margin, and a cell more to the right and below.
ImageAtlas::Cells ImageAtlas::GetCells(const AtlasRegion& region) const {
    // For x 33 and width 30 the columns run from 32 / 32 = 1 to 95 / 32 = 2. Clamping keeps places
    // at the edges inside the grid.
    return {std::clamp((region.x - MARGIN) / CELL, 0, columns_ - 1),
            std::clamp((region.y - MARGIN) / CELL, 0, rows_ - 1),
            std::clamp((region.x + region.width + CELL) / CELL, 0, columns_ - 1),
            std::clamp((region.y + region.height + CELL) / CELL, 0, rows_ - 1)};
}

template <class Work>
void ImageAtlas::ForCells(const AtlasRegion& region, Work work) {
    const Cells range = GetCells(region);
    for (int row = range.top; row <= range.bottom; ++row)
        for (int column = range.left; column <= range.right; ++column)
            work(cells_[static_cast<size_t>(row * columns_ + column)]);
}

// Position and size must not change while a region is registered: Unregist works out the cells
// from them again and would miss some.
void ImageAtlas::Regist(AtlasRegion& region) {
    ForCells(region, [&](std::vector<AtlasRegion*>& cell) { cell.push_back(&region); });
}

void ImageAtlas::Unregist(AtlasRegion& region) {
    ForCells(region, [&](std::vector<AtlasRegion*>& cell) { std::erase(cell, &region); });
}

}  // namespace tovan::orrin::ui
