/*
 * Puts the images a battle draws onto one atlas page for as long as the object lives. The
 * constructor collects the shared sets and then what each fighter wears, and builds the page last,
 * when the list is complete.
 */
#include "game/war_screen/wardrobe.h"

#include "framework/media/image_atlas_manager.h"
#include "framework/media/resource_manager.h"
#include "game/war/field.h"

namespace vadrin::battle {

namespace {

constexpr int PAGE = 15, PAGE_SIDE = 2048;  // no set of the game lies on this one

}  // namespace

Wardrobe::Wardrobe(const Field& field) {
    const AppData& game = Game();
    TakeAll(*game.resBattle_);
    TakeAll(*game.resFlight_);
    TakeAll(*game.resStgObj_);
    for (const Ptr<Fighter> fighter : field.troops_.All()) TakeFigure(*fighter);
    ImageAtlasManager::GetInstance().ImageToAtlas(PAGE, 1, PAGE_SIDE, images_);
}

/// They are decoded anew when somebody draws them again.
Wardrobe::~Wardrobe() {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    for (Image* image : images_) {
        // Each image leaves the page before the page itself goes. The id of -1 lets a later
        // Wardrobe take it again.
        atlases.RemoveAtlas(*image);
        image->ReserveImageAtlas(-1);
    }
    atlases.Dispose(PAGE);
}

/// What has a page already stays there.
void Wardrobe::Take(Ptr<Image> image) {
    // The page is reserved at once, so an image shared by several fighters enters the list just
    // once.
    if (!image || image->GetImageAtlasId() != -1) return;
    image->ReserveImageAtlas(PAGE);
    images_.push_back(image);
}

void Wardrobe::TakeAll(const ResourceManager& set) {
    for (const Ref<Image>& image : set.img) Take(image);
}

void Wardrobe::TakeFigure(const Fighter& fighter) {
    const AppData& game = Game();
    Take(game.resFlag_->GetImage(fighter.flagNo_));
    for (const Ints& layer : fighter.GetCharacter()->renderInfo_) {
        for (int packed : layer) {
            // The top byte is the resource, the next two are the image, and the lowest is ignored:
            // 0x03001205 means image 18 of resource 3.
            const int resource = packed >> 24, image = packed >> 8 & 0xFFFF;
            if (resource != Character::RESOURCE_OWN)
                Take(game.resEquipAction_[resource]->GetImage(image));
        }
    }
}

}  // namespace vadrin::battle
