// All atlas pages, by number. Main thread.
#pragma once
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "framework/media/image.h"
#include "framework/media/image_atlas.h"

namespace tovan::orrin::ui {

class ImageAtlasManager {
public:
    static constexpr int PAGE_SIDE = 512;  // unless another is asked for

    static ImageAtlasManager& GetInstance();

    /// Makes or empties the page; pictures on it get their pixels back first.
    void CreateImageAtlas(int id, int width, int height, Image::Format format,
                          Image::Filter filter);

    Image::Result ImageToAtlas(int id, Image& image);
    /// A whole group, high pictures first: onto page `id` and, when that is full, up to `max` pages
    /// from there on. What fits nowhere keeps its own pixels. `size` -1: any; `hint`: an earlier
    /// layout, or empty.
    void ImageToAtlas(int id, int max, int size, std::vector<Image*> images,
                      std::string_view hint = {});
    void AtlasToImage(Image& image);  // takes it out of its page; it keeps its pixels
    void RemoveAtlas(Image& image);   // takes it out without them

    void Compaction(int id);  // -1: all pages
    void Dispose();
    void Dispose(int id);

    int GetAtlasCount() const { return static_cast<int>(imageAtlas_.size()); }
    ImageAtlas* GetAtlas(int id) const;  // null: none
    void SetEnable(bool enable) { enable_ = enable; }
    bool IsEnable() const { return enable_; }

    /// Writes pages and layouts to "atlas/" in the data folder, for developers.
    void SavePng() const;

    bool LockApply = false;  // pages are uploaded later, by whoever set it

private:
    void CheckAtlas(int id, int size);

    std::vector<std::unique_ptr<ImageAtlas>> imageAtlas_;
    bool enable_ = true;
};

}  // namespace tovan::orrin::ui
