// The life of pictures: decoded when drawn, let go after idle frames, decoded again. The list of
// decoded ones is in the order of their decoding and belongs to the main thread.
#include <algorithm>
#include <atomic>
#include <mutex>
#include <new>

#include "framework/core/java/exceptions.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/core/upcalls.h"
#include "framework/media/image.h"
#include "framework/media/image_atlas_manager.h"
#include "framework/media/resource_manager.h"
#include "framework/render/material.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/storage.h"

namespace tovan::orrin::ui {

namespace {

std::mutex allLock;  // loaders make pictures on their own threads
// Pointers without ownership: Enlist adds them and Dispose takes them out, both under allLock.
std::vector<Image*> all;

std::vector<Image*> sourceImageList;
// The sum of width times height over the listed pictures. A picture's size must not change while
// it is listed, or Unlist would subtract something else than List added.
int sourceImagePixels = 0;
// 0: no limit.
int sourceImageMaxCount = 0, sourceImageMaxPixels = 0, sourceImageValidateFrames = 0;

constexpr int64_t ASYNC_TIME_MAX = 10;    // ms of hand-over a frame
std::atomic<int64_t> asyncImageTime = 0;  // used in this frame

}  // namespace

void Image::Enlist() {
    std::lock_guard lock(allLock);
    all.push_back(this);
}

// Returns a copy, so the caller can go through it without holding the lock.
std::vector<Image*> Image::All() {
    std::lock_guard lock(allLock);
    return all;
}

void Image::SetSourceImageMaxCount(int max) { sourceImageMaxCount = max; }
void Image::SetSourceImageMaxPixels(int max) { sourceImageMaxPixels = max; }
void Image::SetSourceImageValidateFrames(int frames) { sourceImageValidateFrames = frames; }

// Marks the picture as used even if it is listed already, but counts its area just once. New
// entries go to the end, which EvictOthers relies on.
void Image::List() {
    MarkUsed();
    if (isListed_) return;
    isListed_ = true;
    sourceImageList.push_back(this);
    sourceImagePixels += width_ * height_;
    if (Config::COUNT_ENABLE) Config::createImageArea += width_ * height_;
}

void Image::Unlist() {
    if (!isListed_) return;
    isListed_ = false;
    std::erase(sourceImageList, this);
    sourceImagePixels -= width_ * height_;
    if (Config::COUNT_ENABLE) Config::createImageArea -= width_ * height_;
}

// Does nothing for a picture that has its pixels, lies on a page or has no source. Errors in
// decoding are logged and don't reach the caller.
void Image::Use() {
    if (texture_ || IsInAtlas() || !HasSource()) return;
    Upcalls::Get().onMain([&] {
        try {
            Decode();
        } catch (const std::exception& error) {
            Log::Always("imageCheckUse " + ToString() + " " + file_ + ": " +
                        java::lang::TypeNameOf(error) + ": " + error.what());
        }
        // Also covers a missing file, where Decode returns without throwing.
        isBroken_ = !texture_ && !IsInAtlas();
    });
}

std::optional<host::Bytes> Image::ReadFile(const std::string& name) const {
    if (store_ == -1) return Storage::Read(Storage::MEDIA_RESOURCE, 0, name);
    return ResourceManager::OpenJarCache(store_, record_)->GetData(name);
}

void Image::LoadOptionFile() {
    std::optional<std::string> name = GetOptionFile(file_);
    // A table loaded earlier survives Unuse, so decoding again doesn't read it a second time.
    if (optimize_ || !name) return;
    std::optional<host::Bytes> table;
    if (store_ == -1) table = Storage::Read(Storage::MEDIA_RESOURCE, 0, *name);
    else if (Ref<JarInflater> archive = ResourceManager::OpenJarCache(store_, record_);
             archive->Exist(*name))
        table = archive->GetData(*name);
    if (!table) return;
    try {
        // With an empty list, references to other pictures aren't checked against a count.
        // LoadOptimize stores its table only at the very end, so a damaged one leaves optimize_
        // null.
        LoadOptimize(*table, {});
    } catch (const IOException& error) {  // drawn as it is
        Log::Always(*name + " " + error.what());
    }
}

std::unique_ptr<host::Texture> Image::DecodeMakingRoom(host::View data, Format format,
                                                       Filter filter) {
    try {
        return DecodeByteArray(data, format, filter);
    } catch (const std::bad_alloc&) {
        // Once more, with the room of what isn't on the screen and can be had again.
        for (Image* image : std::vector(sourceImageList))
            if (image->HasSource() && !image->IsUsedInFrame()) image->Unuse();
        return DecodeByteArray(data, format, filter);
    }
}

void Image::Decode() {
    std::optional<host::Bytes> file;
    // Bytes in src_ win over the file, and the palette below is applied only to bytes read from a
    // file.
    if (src_.empty() && !(file = ReadFile(file_))) {
        Log::Always("Image.use() 失敗 [" + name_ + "] file=" + file_);
        return;
    }
    if (file && !paletteFile_.empty())
        if (const std::optional<host::Bytes> palette = ReadFile(paletteFile_))
            OverwritePaletteData(*file, *palette);
    std::unique_ptr<host::Texture> texture =
        DecodeMakingRoom(file ? *file : src_, Format::Default, Filter::Default);
    LoadOptionFile();
    SetTexture(std::move(texture));
    // Listing has to come before evicting: the new picture is then the last entry, the one
    // EvictOthers spares.
    List();
    EvictOthers();
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (imageAtlasId_ != -1 && atlases.IsEnable()) atlases.ImageToAtlas(imageAtlasId_, *this);
    // Moving onto a page can take the texture away; then there is nothing left to examine.
    if (!texture_) return;
    GetAlphaType();  // found out while the pixels are at hand
    texture_->leave();
}

// Idle ones go first, among equally idle ones the smaller.
void Image::EvictOthers() {
    auto isOver = [] {
        return (sourceImageMaxCount > 0 &&
                sourceImageList.size() > static_cast<size_t>(sourceImageMaxCount)) ||
               (sourceImageMaxPixels > 0 && sourceImagePixels > sourceImageMaxPixels);
    };
    // At least one picture stays, so a single one larger than the whole limit can still be drawn.
    while (sourceImageList.size() >= 2 && isOver()) {
        auto score = [](const Image* image) {
            // Each idle frame counts 1000, each 100 pixels take 1 off. After 3 idle frames a 64 by
            // 64 picture scores 3000 - 40 = 2960 and a 512 by 512 one 3000 - 2621 = 379, so the
            // small one goes. A large area can thus outweigh a few idle frames.
            return int64_t{Config::checkCount - image->checkCount_} * 1000 -
                   image->width_ * image->height_ / 100;
        };
        Image* victim = *std::max_element(sourceImageList.begin(), sourceImageList.end() - 1,
                                          [&](auto* a, auto* b) { return score(a) < score(b); });
        if (Config::USE_UNUSE_CHECK && Config::checkCount - victim->checkCount_ == 1)
            Log::Info("[" + victim->name_ + "] use-unuse");
        victim->Expire();
        // Expire may return without doing anything, for example when the pixels lie on a page.
        // Unlisting here makes the list shrink each time, so the loop ends.
        victim->Unlist();
    }
}

// Pictures made by code or forced to expire are gone for good; the others lose just their pixels
// and are decoded again at the next use.
void Image::Expire() {
    if (isCreateImage_ || isForceExpiration_) Dispose();
    else Unuse();
}

void Image::Unuse() {
    if (!texture_ || !(HasSource() || isCreateImage_)) return;
    Upcalls::Get().onMain([&] {
        Release();
        Unlist();
        // A page that had no room for it must not keep it: the next decode may bring it to another.
        if (atlasRegion_) ImageAtlasManager::GetInstance().RemoveAtlas(*this);
    });
}

void Image::Release() {
    if (texture_) Upcalls::Get().onMain([&] { texture_ = nullptr; });
}

void Image::Dispose() {
    if (isDisposed_) return;
    // Set before the teardown, so a second call returns at once.
    isDisposed_ = true;
    // Whatever was drawn has a material, even if nobody could decode it.
    if (wasDecoded_ || checkCount_ != 0) {
        Upcalls::Get().onMain([&] {
            // Needs the size, so it has to run before width_ and height_ become 0 below.
            Unlist();
            MaterialManager::GetInstance().Forget(*this);
            if (atlasRegion_) ImageAtlasManager::GetInstance().RemoveAtlas(*this);
            texture_ = nullptr;
        });
    }
    images_.clear();
    optimize_ = nullptr;
    src_.clear();
    file_.clear();
    paletteFile_.clear();
    tasks_.touches.clear();
    width_ = height_ = 0;
    // Taken only now, so that the lock isn't held during the work on the main thread, which may
    // want it itself.
    std::lock_guard lock(allLock);
    std::erase(all, this);
}

Image::~Image() {
    try {
        // An exception leaving a destructor would end the program through std::terminate. Letting
        // go of the pointer keeps the member from freeing the texture on this thread.
        Dispose();
    } catch (const std::exception&) {
        // The program is ending, and the main thread takes no more work.
        (void)texture_.release();
    }
}

void Image::SetExpiration(bool yes, int validateFrames) {
    // Such a picture can't be decoded again, so expiring it means disposing of it. Being on the
    // list is what exposes it to eviction, hence the listing and unlisting here.
    if (!HasSource() && !isCreateImage_) {
        isForceExpiration_ = true;
        if (!yes) Unlist();
        else if (texture_) List();
    }
    lockExpiration_ = !yes;
    validateFrames_ = validateFrames;
}

void Image::UnuseExpirationImages() {
    // Runs backwards because Expire removes entries; the check below covers the case that more
    // than one went at once.
    for (size_t i = sourceImageList.size(); i-- > 0;) {
        if (i >= sourceImageList.size()) continue;
        Image& image = *sourceImageList[i];
        // -1 takes the common setting, and a result of 0 or less means no expiry here. With 60, a
        // picture last used at count 100 goes at 161, not at 160.
        int allowance =
            image.validateFrames_ == -1 ? sourceImageValidateFrames : image.validateFrames_;
        if (allowance > 0 && !image.lockExpiration_ &&
            Config::checkCount - image.checkCount_ > allowance)
            image.Expire();
    }
}

Image::Result Image::SetImageAtlasId(int id) {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (!atlases.IsEnable()) return Result::Failure;
    CheckUse();  // which may bring it there already
    if (id != -1 && IsInAtlas() && GetAtlas() == atlases.GetAtlas(id)) return Result::Success;
    atlases.AtlasToImage(*this);
    // Kept even if the page turns out to be full, so a later decode tries this page again. The
    // picture has left its former page by now, with its pixels.
    imageAtlasId_ = id;
    if (id == -1) return Result::Success;
    return texture_ ? atlases.ImageToAtlas(id, *this) : Result::Failure;
}

// Once the time is used up, the loader threads wait until this is called.
void Image::ResetAsyncImageTime() { asyncImageTime = 0; }

Ref<Image> Image::CreateAsyncImage(CreateAsyncMethod method) {
    auto image = MakeRef<Image>();
    // The caller gets an empty picture at once and the thread fills it later. The captured
    // reference keeps it alive until then.
    JThread([image, method = std::move(method)] {
        JThread::Sleep(50);
        bool done = false;
        while (!done) {
            while (asyncImageTime >= ASYNC_TIME_MAX) JThread::Sleep(10);
            Upcalls::Get().onMain([&] {
                // Several threads can see time left at the same moment, so it is checked again on
                // the main thread; done stays false and the thread waits once more. One slow
                // picture can still overrun: at 8 ms used, another of 30 ms is let in.
                if (asyncImageTime >= ASYNC_TIME_MAX) return;  // others were faster
                done = true;
                if (image->IsDisposed()) return;  // nobody wants it any more
                int64_t start = JSystem::CurrentTimeMillis();
                if (Ref<Image> made = method()) image->TakeOver(*made);
                asyncImageTime += JSystem::CurrentTimeMillis() - start;
            });
        }
    }).Start();
    return image;
}

void Image::TakeOver(Image& other) {
    bool listed = other.isListed_;
    // The list holds the other's address and its area, so it must leave before its content moves.
    // List at the end enters this picture, when the new size is in place.
    other.Unlist();
    std::swap(texture_, other.texture_);
    name_ = other.name_;
    width_ = other.width_, height_ = other.height_;
    standardWidth_ = other.standardWidth_, standardHeight_ = other.standardHeight_;
    src_ = std::move(other.src_);
    file_ = other.file_, paletteFile_ = other.paletteFile_;
    store_ = other.store_, record_ = other.record_;
    filter_ = other.filter_, repeat_ = other.repeat_;
    alpha_ = other.alpha_, alphaType_ = other.alphaType_;
    transparentColor_ = other.transparentColor_;
    renderQueue_ = other.renderQueue_;
    wasDecoded_ = other.wasDecoded_;
    isCreateImage_ = other.isCreateImage_, isForceExpiration_ = other.isForceExpiration_;
    lockExpiration_ = other.lockExpiration_;
    imageAtlasId_ = other.imageAtlasId_;
    optimize_ = std::move(other.optimize_);
    images_ = std::move(other.images_);
    if (listed) List();
}

}  // namespace tovan::orrin::ui
