/*
 * Loads the images, sprite animations and sounds of an archive by the numbers of its lists, and
 * draws the animations. Loading first disposes of the old content, then reads the lists, the
 * images with their tables, the animations and the sounds, and finally packs atlas groups on the
 * main thread. Animations point back to their set to find images, so Dispose cuts that link before
 * the set goes. A register of living sets, guarded by a lock, and a cache of archives opened from
 * records are shared by the whole program.
 */
#include "framework/media/resource_manager.h"

#include <map>
#include <mutex>

#include "framework/core/log.h"
#include "framework/core/upcalls.h"
#include "framework/media/image.h"
#include "framework/media/image_atlas_manager.h"
#include "framework/render/graphics.h"
#include "framework/storage/asset_reader.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "framework/storage/resource_list.h"

namespace tovan::orrin::ui {
namespace {

std::mutex allLock;  // sets are also loaded by workers
Vector<ResourceManager*> all;
std::map<std::pair<int32_t, int32_t>, Ref<JarInflater>> jarCache;

// A list with what `load` makes of each entry. What fails leaves its number empty.
template <class T, class Load>
Array<Ref<T>> LoadEach(const Array<ResourceList::Entry>& list, const char* name, Load load) {
    Array<Ref<T>> loaded(list.Length());
    for (int32_t i = 0; i < list.Length(); i++) {
        const ResourceList::Entry& entry = list[i];
        // An entry without a file keeps its number, so the later ones don't move up.
        if (entry.file.empty()) continue;
        try {
            loaded[i] = load(entry);
            loaded[i]->SetName(entry.file);
        } catch (const InterruptedException&) {  // the program ends
            // Has to be caught ahead of std::exception, or the end of the program could be logged
            // as a failed file and loading would go on.
            throw;
        } catch (const std::exception& e) {
            Log::Always(std::string(name) + "に失敗:" + entry.file + " " + e.what());
        }
    }
    return loaded;
}

// A missing file becomes an exception, which LoadEach logs before it goes on with the next entry.
Bytes Content(const JarInflater& archive, const std::string& file) {
    std::optional<Bytes> bytes = archive.GetData(file);
    if (!bytes) throw IOException("not in the archive");
    return std::move(*bytes);
}

}  // namespace

ResourceManager::ResourceManager(std::string imgList, std::string sebList, std::string sndList,
                                 std::string_view, std::string_view, std::string_view,
                                 std::string_view)
    : imgList_(std::move(imgList)), sebList_(std::move(sebList)), sndList_(std::move(sndList)) {
    const std::lock_guard lock(allLock);
    all.Add(this);
}

// Dispose runs before the lock is taken: it may wait for the main thread, which could itself be
// waiting for the lock in All.
ResourceManager::~ResourceManager() {
    try {
        Dispose();
    } catch (const std::exception&) {
        // The program is ending, and the main thread takes no more work.
    }
    const std::lock_guard lock(allLock);
    all.Remove(this);
}

// Returns a copy, so that callers can go through it without the lock. The pointers don't keep the
// sets alive.
Vector<ResourceManager*> ResourceManager::All() {
    const std::lock_guard lock(allLock);
    return all;
}

void ResourceManager::Load(const std::string& name) {
    // Without a dot rfind gives npos and substr keeps the whole name, so "a" and "a.dat" both lead
    // to "a.dat".
    const std::string file = name.substr(0, name.rfind('.')) + ".dat";
    std::optional<Bytes> bytes = AssetReader::Read(file);
    if (!bytes) throw IOException(file + " is missing");
    Load(JarInflater(std::move(bytes), file));
}

void ResourceManager::Load(Bytes archive, int32_t) { Load(JarInflater(std::move(archive))); }

void ResourceManager::Load(const JarInflater& archive, int32_t) {
    // The old content goes first, and the three lists are read before any entry. If a list is
    // damaged, the set is left empty and not half filled.
    Dispose();
    using Entry = ResourceList::Entry;
    const auto images = ResourceList::Load(archive, ResourceList::Kind::Image, imgList_);
    const auto animations = ResourceList::Load(archive, ResourceList::Kind::Seb, sebList_);
    const auto sounds = ResourceList::Load(archive, ResourceList::Kind::Sound, sndList_);

    std::map<int32_t, std::vector<Image*>> atlases;
    img = LoadEach<Image>(images, "loadImage", [&](const Entry& entry) {
        auto image = MakeRef<Image>(Content(archive, entry.file), Image::Format::Default,
                                    Image::Filter::Default);
        image->SetRenderQueue(entry.queue);
        image->ReserveImageAtlas(entry.atlas);
        // Comes after the steps that may throw, so a picture that failed to load isn't in a group.
        // The bare pointers stay valid because img owns the pictures until the packing below.
        if (entry.atlas != -1) atlases[entry.atlas].push_back(image.Get());
        return image;
    });

    // A second pass, because LoadOptimize is handed all pictures of the set and they must have
    // been loaded by then.
    for (int32_t i = 0; i < img.Length(); i++) {
        const std::optional<std::string> table = Image::GetOptionFile(images[i].file);
        if (!img[i] || !table || !archive.Exist(*table)) continue;
        try {
            img[i]->LoadOptimize(Content(archive, *table), {img.begin(), img.end()});
        } catch (const IOException& e) {  // drawn as it is
            Log::Always("loadImageに失敗:" + *table + " " + e.what());
        }
    }

    std::map<std::string, Ref<Seb>> read;
    seb = LoadEach<Seb>(animations, "loadSeb", [&](const Entry& entry) {
        // Entries often differ only in mirroring, so a file named repeatedly is parsed once. Each
        // entry gets its own copy, which shares the parsed data but has its own mirroring and
        // cache. After a failure first stays empty, and the next entry tries again.
        Ref<Seb>& first = read[entry.file];
        if (!first) first = MakeRef<Seb>(Content(archive, entry.file));
        auto animation = MakeRef<Seb>(*first);
        animation->Resource = this;
        animation->Reverse(entry.mirror, entry.flip);
        if (entry.cacheSlots > 0) animation->SetCacheSize(entry.cacheSlots);
        return animation;
    });

    // Sounds are loaded by file name; from the archive comes only their list.
    sound = LoadEach<SoundBase>(sounds, "loadSound",
                                [](const Entry& entry) { return SoundOGG::Load(entry.file); });

    // Without atlas groups the main thread isn't needed here.
    if (atlases.empty()) return;
    Upcalls::Get().onMain([&] {
        for (const auto& [id, group] : atlases)
            ImageAtlasManager::GetInstance().ImageToAtlas(id, 1, -1, group);
    });
}

void ResourceManager::Dispose() {
    for (const Ref<SoundBase>& one : sound)
        if (one) one->Dispose();
    // Must come before the images: if onMain throws while the program ends, no animation is left
    // pointing to a set that is being destroyed.
    for (const Ref<Seb>& one : seb)
        if (one) one->Resource = nullptr;
    // An empty set can be disposed of without waiting for the main thread.
    if (img.Length() > 0) {
        Upcalls::Get().onMain([this] {
            for (const Ref<Image>& one : img)
                if (one) one->Dispose();
        });
    }
    img = Array<Ref<Image>>(0), seb = Array<Ref<Seb>>(0), sound = Array<Ref<SoundBase>>(0);
    CustomImages.clear();
}

Ref<Image> ResourceManager::GetImage(int32_t texId) const {
    const auto custom = CustomImages.find(texId);
    if (custom != CustomImages.end() && custom->second) return custom->second;
    return texId >= 0 && texId < img.Length() ? img[texId] : nullptr;
}

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t number) {
    seb[number]->Draw(g, x, y);
}

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t number, int32_t frame,
                              int32_t layer) {
    // Only -1 is turned into 0 here; other frames go on to Draw as they are.
    seb[number]->Draw(g, x, y, frame == -1 ? 0 : frame, layer);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t number, int32_t anchor) {
    seb[number]->DrawAnchor(g, x, y, anchor);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t number, int32_t frame,
                                    int32_t anchor) {
    seb[number]->DrawAnchor(g, x, y, frame == -1 ? 0 : frame, anchor);
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int32_t number,
                                int32_t frame) {
    RenderSebAnchor(g, x, y, depth, number, frame, 0);
}

// Sets the depth once per group and then draws its layers singly, from start up to and including
// GetLast. The group's own depth is added to the caller's, so group 3 at depth 10 draws at 13.
// Anchor 0 draws at the place itself.
void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t number,
                                      int32_t frame, int32_t anchor) {
    Seb& animation = *seb[number];
    for (const DepthInfo& group : animation.GetDepthInfo(frame, 1, 0)) {
        g.SetDepth(static_cast<float>(group.depth) + depth);
        for (int32_t layer = group.start; layer <= group.GetLast(); layer++) {
            if (anchor == 0) animation.Draw(g, x, y, frame, layer);
            else animation.DrawAnchor(g, x, y, frame, layer, anchor);
        }
    }
}

Ref<JarInflater> ResourceManager::OpenJarCache(int32_t store, int32_t record) {
    // Creates an empty slot if there is none. Should reading the record throw, the slot stays
    // empty and the next call reads again.
    Ref<JarInflater>& jar = jarCache[{store, record}];
    if (!jar) jar = MakeRef<JarInflater>(RecordStore::ReadRecord(store, record));
    return jar;
}

void ResourceManager::CloseJarCache() { jarCache.clear(); }

}  // namespace tovan::orrin::ui
