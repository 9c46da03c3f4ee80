// A resource set: the images, sprite animations and sounds of an archive, numbered by its lists.
// Whoever loads a set owns it; the sprite animations draw with its images.
#pragma once
#include <string>

#include "framework/core/java/array.h"
#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "framework/media/seb.h"
#include "framework/media/sound_player.h"

namespace tovan::orrin::ui {

class ResourceManager {
public:
    /// The names of the lists; left out they are "img.inf", "seb.inf" and "snd.inf", and may be missing. Lists of
    /// figures, actions, textures and groups are never read.
    explicit ResourceManager(std::string imgList = {}, std::string sebList = {},
                             std::string sndList = {}, std::string_view figList = {},
                             std::string_view actList = {}, std::string_view texList = {},
                             std::string_view grpList = {});
    ~ResourceManager();
    ResourceManager(const ResourceManager&) = delete;
    ResourceManager& operator=(const ResourceManager&) = delete;

    /// Throws for a damaged archive or list. A listed file that can't be read leaves its number empty and is
    /// logged. Any thread; `mode` has no effect.
    void Load(const JarInflater& archive, int32_t mode = 0);
    void Load(Bytes archive, int32_t mode = 0);
    void Load(const std::string& name);  // a packaged archive, with or without ".dat"
    /// All modules share the packaged files.
    void Load(std::string_view /*module*/, const std::string& name) { Load(name); }
    ResourceManager& SetRecordNameBits(int32_t) { return *this; }  // names are always kept
    void Dispose();

    // By number; an entry may be none.
    Array<Ref<Image>> img = Array<Ref<Image>>(0);
    Array<Ref<Seb>> seb = Array<Ref<Seb>>(0);
    Array<Ref<SoundBase>> sound = Array<Ref<SoundBase>>(0);
    /// Images that stand in for some numbers.
    ui::CustomImages CustomImages;
    Ref<Image> GetImage(int32_t texId) const;  // none for a number without image

    static Vector<ResourceManager*> All();

    /// The running frame, which is marked as drawn.
    void DrawSeb(Graphics& g, float x, float y, int32_t number);
    void DrawSeb(Graphics& g, float x, float y, int32_t number, int32_t frame,
                 int32_t layer = Seb::ALL_LAYERS);  // wraps the frame; -1 is 0
    /// Placed by the rectangle of the frame.
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t number, int32_t anchor);
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t number, int32_t frame,
                       int32_t anchor);
    /// The same in the context's order of depth, group by group.
    void RenderSeb(Graphics& g, float x, float y, float depth, int32_t number, int32_t frame);
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t number, int32_t frame,
                         int32_t anchor);

    /// The archive in a record, opened once and kept until CloseJarCache after the paint.
    static Ref<JarInflater> OpenJarCache(int32_t store, int32_t record);
    static void CloseJarCache();

private:
    std::string imgList_, sebList_, sndList_;
};

}  // namespace tovan::orrin::ui
