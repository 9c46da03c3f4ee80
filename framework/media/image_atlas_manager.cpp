/*
 * Keeps the atlas pages in a list indexed by page number, where a null slot means no page, and
 * moves pictures onto and off them. Placing a group goes through Image::SetImageAtlasId, which
 * comes back to the single-picture ImageToAtlas here; that one makes a missing page first. Changes
 * to a page are handed to the main thread. While a group is being placed, LockApply is set, and
 * the reserved pages are applied together at its end.
 */
#include "framework/media/image_atlas_manager.h"

#include "framework/core/log.h"
#include "framework/core/upcalls.h"
#include "framework/storage/storage.h"

namespace tovan::orrin::ui {

ImageAtlasManager& ImageAtlasManager::GetInstance() {
    // Never destroyed: pictures that outlive main still leave their pages.
    static auto* instance = new ImageAtlasManager;
    return *instance;
}

ImageAtlas* ImageAtlasManager::GetAtlas(int id) const {
    return id >= 0 && id < GetAtlasCount() ? imageAtlas_[static_cast<size_t>(id)].get() : nullptr;
}

void ImageAtlasManager::CreateImageAtlas(int id, int width, int height, Image::Format format,
                                         Image::Filter filter) {
    if (!enable_) return;
    if (id < 0) ThrowIndex(id, GetAtlasCount());
    // Only grows: making page 3 in an empty list leaves 0 to 2 as null slots. The reference below
    // is taken afterwards because resizing can move the elements.
    if (id >= GetAtlasCount()) imageAtlas_.resize(static_cast<size_t>(id) + 1);
    std::unique_ptr<ImageAtlas>& atlas = imageAtlas_[static_cast<size_t>(id)];
    Upcalls::Get().onMain([&] {
        // Must come before the assignment, which destroys the old page and the pixels on it.
        if (atlas) atlas->AtlasToImages();
        atlas = std::make_unique<ImageAtlas>(id, width, height, format, filter);
    });
}

// A size below 1 accepts whatever page exists. Otherwise both sides must equal it: asking 1024 of
// a 512 by 512 page replaces that page. With creation disabled there may still be no page
// afterwards, so callers check for null.
void ImageAtlasManager::CheckAtlas(int id, int size) {
    if (const ImageAtlas* atlas = GetAtlas(id)) {
        const Image& page = *atlas->GetImage();
        if (size < 1 || (page.GetWidth() == size && page.GetHeight() == size)) return;
    }
    if (size < 1) size = PAGE_SIDE;
    CreateImageAtlas(id, size, size, Image::Format::ARGB32, Image::Filter::Default);
}

Image::Result ImageAtlasManager::ImageToAtlas(int id, Image& image) {
    auto result = Image::Result::Failure;
    Upcalls::Get().onMain([&] {
        CheckAtlas(id, -1);
        ImageAtlas* atlas = GetAtlas(id);
        if (!atlas) return;
        const AtlasRegion& region = atlas->ImageToAtlas(image);
        // Over means the page exists but gave no place, which makes the group version try again;
        // without a page the result stays Failure.
        result = region.valid || region.hint ? Image::Result::Success : Image::Result::Over;
    });
    return result;
}

void ImageAtlasManager::ImageToAtlas(int id, int max, int size, std::vector<Image*> images,
                                     std::string_view hint) {
    // The destructor runs on every way out, early returns and exceptions included. It goes through
    // all pages, not just the group's, since a picture may have left another page on the way.
    struct ApplyOnce {
        ImageAtlasManager& manager;
        explicit ApplyOnce(ImageAtlasManager& m) : manager(m) { m.LockApply = true; }
        ~ApplyOnce() {
            manager.LockApply = false;
            for (const std::unique_ptr<ImageAtlas>& atlas : manager.imageAtlas_)
                if (atlas && atlas->IsApplyReserved()) atlas->Apply();
        }
    } apply(*this);

    CheckAtlas(id, size);
    if (!GetAtlas(id)) return;
    if (!hint.empty()) GetAtlas(id)->SetHint(hint);
    std::erase(images, nullptr);
    ImageAtlas::SortForAtlas(images);
    auto place = [&] {  // leaves those that found no room
        // Only Over keeps a picture in the list. A Failure is dropped like a success, because
        // another page wouldn't help it.
        std::erase_if(images, [&](Image* image) {
            return image->SetImageAtlasId(id) != Image::Result::Over;
        });
    };
    // Each page gets a second try in rows above everything that lies there already.
    const int last = id + max - 1;
    // The lambda sees id by reference, so the ++id below redirects the next place(). With id 4 and
    // max 2, last is 5: page 4 is tried twice, then page 5 twice, then the rest is given up.
    for (place(); !images.empty(); place()) {
        GetAtlas(id)->RaiseHeightMap();
        place();
        if (images.empty() || id >= last) return;
        CheckAtlas(++id, size);
    }
}

void ImageAtlasManager::AtlasToImage(Image& image) {
    if (ImageAtlas* atlas = image.GetAtlas())
        Upcalls::Get().onMain([&] { atlas->AtlasToImage(image); });
}

void ImageAtlasManager::RemoveAtlas(Image& image) {
    if (ImageAtlas* atlas = image.GetAtlas())
        Upcalls::Get().onMain([&] { atlas->RemoveAtlas(image); });
}

void ImageAtlasManager::Compaction(int id) {
    if (!enable_) return;
    Upcalls::Get().onMain([&] {
        for (int i = 0; i < GetAtlasCount(); ++i)
            if (ImageAtlas* atlas = GetAtlas(i); atlas && (id == -1 || id == i))
                atlas->Compaction();
    });
}

void ImageAtlasManager::Dispose() {
    // Slots become null but stay in the list, so page numbers and GetAtlasCount don't change.
    for (int id = GetAtlasCount() - 1; id >= 0; --id) Dispose(id);
}

void ImageAtlasManager::Dispose(int id) {
    ImageAtlas* atlas = GetAtlas(id);
    if (!atlas) return;
    Upcalls::Get().onMain([&] {
        atlas->AtlasToImages();
        imageAtlas_[static_cast<size_t>(id)] = nullptr;
    });
}

void ImageAtlasManager::SavePng() const {
    // Clears earlier output, so pages that no longer exist leave no files behind.
    Storage::Delete(Storage::MEDIA_DATAFOLDER, "atlas/");
    for (const std::unique_ptr<ImageAtlas>& atlas : imageAtlas_) {
        if (!atlas || atlas->GetRegions().empty()) continue;
        const std::string base = "atlas/" + atlas->GetImage()->GetName();
        auto write = [&](const std::string& name, const Bytes& bytes) {
            Storage::Write(Storage::MEDIA_DATAFOLDER, 0, base + name, bytes);
        };
        write(".png", atlas->GetPng());
        // This text can be given back to the group ImageToAtlas as its hint.
        const std::string hint = atlas->GetHint();
        write(".txt", Bytes(hint.begin(), hint.end()));
        std::string over;
        for (const std::unique_ptr<AtlasRegion>& region : atlas->GetRegions())
            if (!region->valid) over += (over.empty() ? "" : "\n") + region->image->GetName();
        if (!over.empty()) write("_over.txt", Bytes(over.begin(), over.end()));
    }
}

}  // namespace tovan::orrin::ui
