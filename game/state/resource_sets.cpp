/*
 * Fills the shared resource sets from their packaged archives and later packs many of their
 * pictures onto one atlas page. Each set is renewed in place: the old one is disposed of, a new
 * one is made and its archive is read into it. Loading also derives the head heights from the body
 * animations, sorts the sounds into music and effects, and drops the atlas page made from the
 * former pictures. GatherVillagePictures has to run after LoadResources, since it follows the set
 * references without testing them, and it does nothing while the page still exists.
 */
#include "game/state/resource_sets.h"

#include "framework/media/image_atlas_manager.h"
#include "framework/media/resource_manager.h"
#include "framework/media/tovanlib.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/state/app_data.h"

namespace vadrin::main {

namespace {

// Loading disposes of this page and gathering builds it, so both must use the same number;
// otherwise the page of the old pictures would outlive them.
constexpr int VILLAGE_PAGE = 1;

/// The old set is freed first: both together would need twice the memory.
template <class... Lists>
ResourceManager& Renew(Ref<ResourceManager>& set, Lists... lists) {
    // On the first load the reference is null and there is nothing to dispose of. If making the
    // new set throws, the field stays null rather than pointing to a disposed set.
    if (set) set->Dispose();
    set = nullptr;
    set = MakeRef<ResourceManager>(lists...);
    return *set;
}

// Four sets come out of one archive, told apart by the names of their lists: part 1 reads
// helm_img.inf and helm_seb.inf into sets[RESEQUIP_HELM]. The array must already have room for
// RESEQUIP_END sets.
void LoadEquipment(Array<Ref<ResourceManager>>& sets, const JarInflater& archive) {
    // The order is that of the RESEQUIP_ numbers, because the loop uses one index for both the
    // name and the set. A new part needs an entry here, a number there and a longer array.
    static const char* const parts[] = {"arms", "helm", "armor", "leg"};
    for (int part = 0; part < ResourceIds::RESEQUIP_END; ++part) {
        const std::string name = parts[part];
        Renew(sets[part], name + "_img.inf", name + "_seb.inf").Load(archive);
    }
}

/// In the first frame the last of the sprites that stand for the head.
Ints HeadHeights(const ResourceManager& bodies) {
    // One entry for each animation, under the same RESBODY_ number. Animations that are missing or
    // have no head sprite keep the entry's initial value.
    Ints heights(bodies.seb.Length());
    for (int i = 0; i < heights.Length(); ++i) {
        if (!bodies.seb[i]) continue;
        for (const Sprite& sprite : bodies.seb[i]->GetSprites(0)) {
            // Texture 0 marks the head. Offsets grow downwards, so the sign is turned: a TransY of
            // -20 gives a height of 20. A later head sprite in the frame overwrites an earlier
            // one.
            if (sprite.TexId == 0) heights[i] = -sprite.TransY;
        }
    }
    return heights;
}

}  // namespace

// The order of the loads is free except where a value is derived from a set just loaded. The calls
// of step() add up to 15 and must stay equal to LOAD_STEPS, by which a caller can measure
// progress; a set added with load() raises the count by one. resTitle_ is not touched here.
void ResourceSets::LoadResources(const std::function<void()>& onStep) {
    // Calling an empty std::function throws, and the default argument is an empty one.
    auto step = [&] {
        if (onStep) onStep();
    };
    auto load = [&](Ref<ResourceManager>& set, int record) {
        Renew(set).Load(RecordStore::OpenArchive(record));
        step();
    };
    using R = ResourceIds;
    load(resCom_, R::RSRES_COM);
    load(resGame_, R::RSRES_GAME);
    load(resChip_[GameConstants::CHIPTYPE_CHIP], R::RSRES_CHIP);
    // Written out instead of using load(), so that the head heights are already in place when the
    // step is reported. They can be measured only after Load has filled the animations.
    Renew(resBody_).Load(RecordStore::OpenArchive(R::RSRES_BODY));
    bodyHeadHeight_ = HeadHeights(*resBody_);
    step();
    load(resHead_, R::RSRES_HEAD);
    load(resResident_, R::RSRES_RESIDENT);

    // Opened once and kept for five sets: the four equipment parts, and resFlight_, which uses the
    // default list names. Together they count as one step.
    const JarInflater moving = RecordStore::OpenArchive(R::RSRES_EQUIP_ACTION);
    LoadEquipment(resEquipAction_, moving);
    Renew(resFlight_).Load(moving);
    step();
    LoadEquipment(resEquipNormal_, RecordStore::OpenArchive(R::RSRES_EQUIP_NORMAL));
    step();

    load(resBattle_, R::RSRES_BATTLE);
    load(resStgObj_, R::RSRES_STGOBJ);
    load(resGadget_, R::RSRES_GADGET);
    load(resWorld_, R::RSRES_WORLD);
    load(resFlag_, R::RSRES_FLAG);

    // Sounds are loaded by the name of the archive, not from an opened one as the pictures are.
    Renew(resSound_).Load(R::RSFILENAMESS[R::RS_RESOURCE][R::RSRES_SOUND]);
    for (int i = 0; i < resSound_->sound.Length(); ++i) {
        // AppData::BGM lists sound numbers, so i must be the RESSOUND_ number. Sounds found in it
        // become endless music; the rest are effects and keep their loop setting.
        const bool music = Toolbox::Search(AppData::BGM, i) >= 0;
        resSound_->sound[i]->SetSoundType(music ? SoundPlayer::TYPE_BGM : SoundPlayer::TYPE_SE);
        if (music) resSound_->sound[i]->SetLoop(SoundPlayer::LOOP_INFINITY);
    }
    step();
    // The season archive has a list of pictures for each season, and img0.inf is the one for
    // spring. The season noted below must match the list loaded here, as it tells which pictures
    // the set holds.
    Renew(resChip_[GameConstants::CHIPTYPE_SEASON], "img0.inf")
        .Load(RecordStore::OpenArchive(R::RSRES_SEASON_CHIP));
    loadedChipResourceSeason_ = GameConstants::SEASON_SPRING;
    // GatherVillagePictures returns early while the page exists, so without this the newly loaded
    // pictures would never get onto it.
    ImageAtlasManager::GetInstance().Dispose(VILLAGE_PAGE);
    step();
}

void ResourceSets::GatherVillagePictures() {
    constexpr int WIDTH = 2048, HEIGHT = 1024;
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    // Makes repeated calls cheap: the page is built once after each load.
    if (atlases.GetAtlas(VILLAGE_PAGE)) return;
    std::vector<Image*> images;
    // Collects a picture and reserves the page for it in one go, before the page is created
    // further down. Empty places in a set's picture list are skipped.
    auto take = [&](Image* image) {
        if (!image) return;
        image->ReserveImageAtlas(VILLAGE_PAGE);
        images.push_back(image);
    };
    auto takeAll = [&](const ResourceManager& set) {
        for (const Ref<Image>& image : set.img) take(image.Get());
    };
    // The chips of the present season are left out, because their pictures are exchanged while
    // this page stays. Of the equipment on moving figures only the helmets are taken, but all four
    // parts of the resting kind follow.
    for (const Ref<ResourceManager>& set :
         {resCom_, resGame_, resChip_[GameConstants::CHIPTYPE_CHIP], resBody_, resHead_, resGadget_,
          resEquipAction_[ResourceIds::RESEQUIP_HELM]})
        takeAll(*set);
    for (const Ref<ResourceManager>& set : resEquipNormal_) takeAll(*set);
    // The balloon belongs to Tovanlib and not to these sets, so its picture is found through the
    // first sprite of its first frame. If there is no such animation, the page is made without it.
    if (const Ref<Seb> balloon = Tovanlib::GetSeb(Tovanlib::BALLOON))
        take(balloon->GetImage(balloon->img(), balloon->GetSprite(0, 0).TexId));
    // At four bytes a pixel this page takes 2048 * 1024 * 4 bytes, which is 8 MiB. Pictures added
    // above must still fit into it.
    atlases.CreateImageAtlas(VILLAGE_PAGE, WIDTH, HEIGHT, Image::Format::ARGB32,
                             Image::Filter::Default);
    atlases.ImageToAtlas(VILLAGE_PAGE, 1, -1, images);
}

}  // namespace vadrin::main
