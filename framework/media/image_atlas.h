// A page with many small pictures, so that they are drawn together from one texture. Pictures keep
// a pixel of distance. The ImageAtlasManager owns all pages; pictures come and go through
// Image::SetImageAtlasId.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/media/atlas_region.h"
#include "framework/media/image.h"

namespace tovan::orrin::ui {

class ImageAtlas {
public:
    static constexpr int MARGIN = 1;

    /// The sides are rounded up to powers of two.
    ImageAtlas(int id, int width, int height, Image::Format format, Image::Filter filter);
    ~ImageAtlas();
    ImageAtlas(const ImageAtlas&) = delete;
    ImageAtlas& operator=(const ImageAtlas&) = delete;

    /// Its place, found now if it is new here. A place that isn't valid: the page has no room, and
    /// the picture keeps its own pixels. Asking again changes nothing; take it out first.
    const AtlasRegion& ImageToAtlas(Image& image);
    /// A new place for the top left part of that size, 0 meaning the whole side. The page waits for an Apply.
    const AtlasRegion& Pack(Image& image, int width, int height);
    void AtlasToImage(Image& image);  // takes it out with its pixels
    void AtlasToImages();
    void RemoveAtlas(Image& image);  // takes it out without

    /// Forgets all places. Pictures without a source lose their pixels: AtlasToImages keeps them.
    void Reset();
    /// Packs everything anew, if anything was changed since the last time.
    void Compaction();
    /// The next pictures begin a row above all others.
    void RaiseHeightMap();
    /// Uploads what was placed while that was held back.
    void Apply();
    bool IsApplyReserved() const { return reservedApply_; }

    /// The layout as text. Given back to an empty page, pictures of the same name and size go to
    /// the same places.
    std::string GetHint() const;
    void SetHint(std::string_view data);

    /// High ones first, then wide ones: 100 pixels of width count as much as one of height. Those
    /// without an atlas last.
    static void SortForAtlas(std::vector<Image*>& images);

    struct Info {
        int totalPixels = 0, usedPixels = 0;
        int fragmentPixels = 0;                // left by pictures that were taken out
        int totalImages = 0, atlasImages = 0;  // offered; placed
        bool operator==(const Info&) const = default;
    };
    Info GetAtlasInfo() const;
    Bytes GetPng() const;  // of the page

    const Ref<Image>& GetImage() const { return imgAtlas_; }
    const std::vector<std::unique_ptr<AtlasRegion>>& GetRegions() const { return regions_; }

private:
    struct HeightPoint {  // column x is free from row y on
        int x, y;
        /// Low places first, then left ones: 100 columns count as much as a row.
        int Key() const { return y * 100 + x; }
    };
    struct Cells {  // of the overlap grid; the last ones included
        int left, top, right, bottom;
    };
    static constexpr int CELL = 32;  // pixels

    AtlasRegion* Find(const Image& image) const;
    void Pack(AtlasRegion& region);
    bool PackByHint(AtlasRegion& region);
    bool PackOnSkyline(AtlasRegion& region);
    bool IsFree(int x, int y, int width, int height) const;
    void Place(AtlasRegion& region, int x, int y);
    void GivePixels(Image& image, const AtlasRegion& region, std::span<const host::Pixel> pixels);
    void ResetHeightMap();
    Cells GetCells(const AtlasRegion& region) const;
    template <class Work>
    void ForCells(const AtlasRegion& region, Work work);
    void Regist(AtlasRegion& region);
    void Unregist(AtlasRegion& region);

    const int id_;
    Ref<Image> imgAtlas_;
    // Of all pictures that were offered, in order.
    std::vector<std::unique_ptr<AtlasRegion>> regions_;
    std::vector<std::unique_ptr<AtlasRegion>> spaces_;  // left by pictures that were taken out
    std::vector<HeightPoint> heightMap_;                // the skyline, sorted by key
    std::vector<std::vector<AtlasRegion*>> cells_;      // what lies near each cell
    int columns_ = 0, rows_ = 0;
    bool change_ = false, reservedApply_ = false;

    std::unordered_map<std::string, std::unique_ptr<AtlasRegion>> hintRegions_;  // by name and size
    std::vector<HeightPoint> hintHeightMap_;
};

}  // namespace tovan::orrin::ui
