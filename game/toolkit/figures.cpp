// The drawing of one person: a body animation whose layers are places for the head, the clothes, the weapon and the
// mount, and the person's own layers between them. Nothing is allocated here: it runs for everybody on the screen,
// every frame.
#include "game/toolkit/figures.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/state/app_data.h"

namespace vadrin::toolkit {

namespace {

// What the picture number of a layer stands for
constexpr int HEAD_FIRST = 0, HEAD_LAST = 9;
constexpr int OWN_FIRST = 10, OWN_LAST = 29;  // pictures of the animation itself
constexpr int ARMS_FIRST = 30, ARMS_LAST = 49;
constexpr int SPECIAL_ICON = 31, SPECIAL_SHOT = 33, OWN_36 = 36, ARMS_SHOT = 37, ARMS_SHOT2 = 38,
              TORCH = 39;
constexpr int BODY_FIRST = 50, BODY_LAST = 199;
constexpr int ARMOR = 100, LEG = 101;

constexpr int HEAD_SIZE = 32;   // of a head: faces side by side, directions below each other
constexpr int SHEATH_ROW = 64;  // from this row on, weapons are drawn as they are carried
constexpr int SHEATH_SIZE = 64,
              SHEATHS = 4;  // each drawn in columns: at the side, on the back, and again
constexpr int ITEM_CENTER = 25, GRIP = 32;  // in the place of what a hand holds
constexpr int OUTFIT_FIRST = 50;            // picture of Game().resBody_ with outfit 0

bool IsHead(int texId) { return texId >= HEAD_FIRST && texId <= HEAD_LAST; }
bool IsBody(int texId) { return texId >= BODY_FIRST && texId <= BODY_LAST; }

/// Which layers of the animation a piece of equipment goes with.
bool Follows(int resource, int texId) {
    switch (resource) {
        case AppData::RESEQUIP_ARMS: return texId >= ARMS_FIRST && texId <= ARMS_LAST;
        case AppData::RESEQUIP_HELM: return IsHead(texId);
        case AppData::RESEQUIP_ARMOR: return texId == ARMOR;
        default: return texId == LEG;
    }
}

int FlipOf(const Sprite& sprite) { return sprite.ReverseU + 2 * sprite.ReverseV; }

/// One picture of a figure's layer, as Character::renderInfo_ packs it.
struct Entry {
    int resource, image;
    bool headgear;

    explicit Entry(int packed)
        : resource(packed >> 24),
          image(packed >> 8 & 0xFFFF),
          headgear((packed & EquipImageData::FLAG_HEADGEAR) != 0) {}
};

/// One drawing, and what all of its layers share.
struct Figure {
    AppData& game_;
    Graphics& g_;
    const int x_, y_, sebId_, frame_;
    const Ptr<Character> chara_;  // may be none
    const FigureStyle& style_;
    int headDir_ = style_.headDir;
    const Seb& seb_ = *game_.resBody_->seb[sebId_];

    void Draw();

    struct Cut {  // a part of a picture, and where it goes
        int x, y, u, v, w, h;
    };

    void DrawLayer(const Sprite& sprite);
    void DrawHead(const Sprite& sprite, Cut cut);
    void DrawArmsPlace(const Sprite& sprite, const Cut& cut);
    void DrawTorch(const Sprite& sprite, const Cut& cut);
    void DrawOutfit(const Cut& cut);
    void DrawMount(const Cut& cut);

    /// Pictures of one of the person's layers in the place of a layer of the animation.
    void DrawEntries(int layer, const Cut& cut, Ptr<Image> own, bool moving);
    /// Pictures of a layer that follows its part of the body by itself, in front of or behind everything.
    void DrawOverlay(int layer);
    bool IsHidden(const Entry& entry, const Cut& cut) const;
    Cut BelowHat(Cut cut, int y) const;

    void DrawCut(Ptr<Image> image, const Cut& cut) {
        g_.DrawImage(image, cut.x, cut.y, cut.u, cut.v, cut.w, cut.h);
    }
    Cut CutOf(const Sprite& sprite) const {
        return {x_ + sprite.TransX, y_ + sprite.TransY, sprite.U, sprite.V, sprite.W, sprite.H};
    }
    Sprite HeadAt(int seb) const {  // where this frame has it in another animation
        for (const Sprite& sprite : game_.resBody_->seb[seb]->GetSprites(frame_)) {
            if (sprite.TexId == HEAD_FIRST) return sprite;
        }
        return {};
    }
    Ptr<Image> BodyImage(int number) const { return game_.resBody_->img[number]; }
    Ptr<Image> ShotOf(int slot) const;
};

void Figure::Draw() {
    const int lastLayer = style_.lastLayer == -1 ? seb_.GetLayersNum() - 1 : style_.lastLayer;
    const Seb::Sprites sprites = seb_.GetSprites(frame_);
    int firstBody = -1, lastBody = -1;
    for (int i = 0; i < sprites.Length(); ++i) {
        const int texId = sprites[i].TexId;
        if (!IsHead(texId) && !IsBody(texId)) continue;
        if (firstBody == -1) firstBody = i;
        lastBody = i;
    }

    if (style_.firstLayer == 0) DrawOverlay(Character::RENDER_MOSTBACK);
    for (int i = style_.firstLayer; i <= lastLayer; ++i) {
        const Sprite sprite = sprites[i];
        if (sprite.TexId < 0) continue;
        if (i == firstBody) DrawOverlay(Character::RENDER_BACK);
        {
            const FlipScope flip(g_, FlipOf(sprite));
            DrawLayer(sprite);
        }
        if (i == lastBody) DrawOverlay(Character::RENDER_FRONT);
    }
    if (lastLayer + 1 == seb_.GetLayersNum()) DrawOverlay(Character::RENDER_MOSTFRONT);
}

void Figure::DrawLayer(const Sprite& sprite) {
    const int texId = sprite.TexId;
    const Cut cut = CutOf(sprite);
    if (IsHead(texId)) {
        DrawHead(sprite, cut);
    } else if (texId >= OWN_FIRST && texId <= OWN_LAST) {
        DrawCut(BodyImage(texId), cut);
    } else if (texId >= ARMS_FIRST && texId <= ARMS_LAST) {
        DrawArmsPlace(sprite, cut);
    } else if (!IsBody(texId)) {
        DrawMount(cut);
    } else if (AppData::BODY_PARAMS[sebId_][AppData::BODYPARAM_FIX] == 1) {
        DrawCut(BodyImage(texId), cut);
    } else if (texId == LEG) {
        DrawEntries(Character::RENDER_LEG, cut, nullptr, true);
    } else if (texId == ARMOR) {
        DrawEntries(Character::RENDER_BODY, cut, nullptr, true);
    } else {
        DrawOutfit(cut);
    }
}

void Figure::DrawHead(const Sprite& sprite, Cut cut) {
    if (style_.face != -1) cut.u = style_.face * HEAD_SIZE + cut.u % HEAD_SIZE;
    if (headDir_ != -1) {
        if (FlipOf(sprite) != 0) headDir_ = 3 - headDir_;
        cut.v = cut.v % HEAD_SIZE + headDir_ * HEAD_SIZE;
    }
    const Ptr<Image> head =
        chara_ && chara_->head_ != -1 ? game_.resHead_->img[chara_->head_] : nullptr;
    DrawEntries(Character::RENDER_HEAD, cut, head, true);
}

Ptr<Image> Figure::ShotOf(int slot) const {
    const Ptr<ItemData> item = chara_ ? chara_->GetEquip(slot) : nullptr;
    if (!item || item->shot_ == -1) return nullptr;
    return game_.resFlight_->img[game_.flightData_[item->shot_]->image_];
}

void Figure::DrawArmsPlace(const Sprite& sprite, const Cut& cut) {
    switch (sprite.TexId) {
        case SPECIAL_ICON:
            if (const Ptr<ItemData> item =
                    chara_ ? chara_->GetEquip(Character::EQUIP_SPECIAL) : nullptr) {
                game_.resCom_->DrawSeb(g_, cut.x + ITEM_CENTER, cut.y + ITEM_CENTER,
                                       AppData::RESCOM_SEB_ICON, item->icon_);
            }
            return;
        case SPECIAL_SHOT: return DrawCut(ShotOf(Character::EQUIP_SPECIAL), cut);
        case OWN_36: return DrawCut(BodyImage(OWN_36), cut);
        case ARMS_SHOT:
        case ARMS_SHOT2: return DrawCut(ShotOf(Character::EQUIP_ARMS), cut);
        case TORCH: return DrawTorch(sprite, cut);
        default: break;
    }
    // A sword that is in the hand leaves its sheath empty
    const Ptr<ItemData> arms = chara_ ? chara_->GetEquip(Character::EQUIP_ARMS) : nullptr;
    if (arms && arms->Check(ItemData::FLAG_SHEATH_EMPTY) && cut.v >= SHEATH_ROW) {
        for (const Sprite& other : seb_.GetSprites(frame_)) {
            if (other.TexId == ARMS_FIRST && other.V < SHEATH_ROW) return;
        }
    }
    DrawEntries(Character::RENDER_ARMS, cut, nullptr, true);
}

void Figure::DrawTorch(const Sprite& sprite, const Cut& cut) {
    constexpr int FLICKER = 5;  // ticks
    const int left = sprite.ReverseU, x = cut.x + GRIP, y = cut.y + GRIP;
    const int torch = AppData::RESBATTLE_SEB_TORCH_R + left;
    game_.resBattle_->DrawSeb(g_, x, y, torch, 0);
    const Sprite tip = game_.resBattle_->seb[torch]->GetSprite(0, 0);
    const int flicker =
        game_.save_ ? game_.save_->ints[AppData::SAVEI_TORCH_FIRE_FRAME] / FLICKER % 2 : 0;
    game_.resBattle_->DrawSeb(g_, x + tip.TransX, y + tip.TransY,
                              AppData::RESBATTLE_SEB_FIRE_R + left, flicker);
}

void Figure::DrawOutfit(const Cut& cut) {
    if (!chara_) return;
    enum { EVERYDAY = 0, LOGGING = 3, MINING = 4 };
    const int outfit = chara_->body_[(style_.flag & AppData::HUMANFLAG_MINING) != 0    ? MINING
                                     : (style_.flag & AppData::HUMANFLAG_LOGGING) != 0 ? LOGGING
                                                                                       : EVERYDAY];
    if (outfit != -1) return DrawCut(BodyImage(outfit + OUTFIT_FIRST), cut);
    DrawEntries(Character::RENDER_LEG, cut, nullptr, false);
    DrawEntries(Character::RENDER_BODY, cut, nullptr, false);
}

void Figure::DrawMount(const Cut& cut) {
    if (chara_ && chara_->type_ == Character::TYPE_ANIMAL) {
        return DrawEntries(Character::RENDER_BODY, cut, BodyImage(chara_->body_[1] + OUTFIT_FIRST),
                           true);
    }
    const Mount& mount = style_.mount;
    if (mount.chara < 0 || game_.characters_[mount.chara]->type_ != Character::TYPE_ANIMAL) return;
    DrawHuman(g_, mount.x, mount.y, mount.sebId, mount.frame, mount.chara);
}

void Figure::DrawEntries(int layer, const Cut& cut, Ptr<Image> own, bool moving) {
    if (!chara_) return;
    const Ints& info = chara_->renderInfo_[layer];
    for (int k = 0; k < info.Length(); ++k) {
        const Entry entry(info[k]);
        if (IsHidden(entry, cut)) continue;

        const bool covered = layer == Character::RENDER_HEAD && entry.headgear;
        if (entry.resource == Character::RESOURCE_OWN) {
            DrawCut(own, covered ? BelowHat(cut, cut.y) : cut);
            continue;
        }
        Cut place = cut;
        if (layer == Character::RENDER_HEAD && chara_->Check(Character::FLAG_BROCKET)) {
            const int id = chara_->renderId_[layer][k];
            if (id != -1) place.y += game_.equipImageData_[id]->brocketOffset_;
        }
        if (entry.resource == AppData::RESEQUIP_HELM) place.u %= HEAD_SIZE;
        const bool action = moving || entry.resource == AppData::RESEQUIP_HELM;
        const auto& sets = action ? game_.resEquipAction_ : game_.resEquipNormal_;
        DrawCut(sets[entry.resource]->GetImage(entry.image),
                covered ? BelowHat(place, cut.y) : place);
    }
}

/// What a hat leaves to be seen of a head at `y` and of what is worn there. Cut out of the picture: a clip for each
/// head would end the batch.
Figure::Cut Figure::BelowHat(Cut cut, int y) const {
    constexpr int BRIM = 12;
    const int top = std::max(cut.y, y + BRIM), bottom = std::min(cut.y + cut.h, y + HEAD_SIZE);
    const bool turned = (g_.GetFlipMode() & Graphics::FLIP_VERTICAL) != 0;
    cut.v += turned ? cut.y + cut.h - bottom : top - cut.y;
    cut.y = top;
    cut.h = std::max(0, bottom - top);
    return cut;
}

/// A carried sword is drawn at the side and on the back, in columns by turns; the person has it in one place.
bool Figure::IsHidden(const Entry& entry, const Cut& cut) const {
    if (entry.resource != AppData::RESEQUIP_ARMS || cut.v < SHEATH_ROW) return false;
    if (chara_->GetArmsType() != ItemData::ARMSTYPE_SWORD) return false;
    const int column = cut.u / SHEATH_SIZE;
    const bool atTheSide = column % 2 == 0;
    return column >= 0 && column < SHEATHS && atTheSide == chara_->CheckBackArms();
}

void Figure::DrawOverlay(int layer) {
    if (!chara_) return;
    const Seb::Sprites sprites = seb_.GetSprites(frame_);
    for (int packed : chara_->renderInfo_[layer]) {
        const Entry entry(packed);
        if (entry.resource == Character::RESOURCE_OWN) continue;
        const Ptr<Image> moving = game_.resEquipAction_[entry.resource]->GetImage(entry.image);
        const Ptr<Image> resting = game_.resEquipNormal_[entry.resource]->GetImage(entry.image);
        for (Sprite sprite : sprites) {
            const FlipScope flip(g_, FlipOf(sprite));
            if (Follows(entry.resource, sprite.TexId)) {
                // A helmet sits where the head looks, not where the body goes
                const int set = AppData::BODY_PARAMS[sebId_][AppData::BODYPARAM_SET];
                if (entry.resource == AppData::RESEQUIP_HELM && headDir_ != -1 && set != -1) {
                    sprite = HeadAt(AppData::BODY_SETS[set][headDir_]);
                }
                DrawCut(moving, CutOf(sprite));
            }
            if (IsBody(sprite.TexId)) DrawCut(resting, CutOf(sprite));
        }
    }
}

Ptr<Character> PersonAt(const AppData& game, int chara) {
    return chara >= 0 && chara < game.characters_.Length() ? game.characters_[chara] : nullptr;
}

/// Animals have a portrait of their own.
int AnimationFor(Ptr<Character> person, int sebId) {
    const bool animal = person && person->type_ == Character::TYPE_ANIMAL;
    return animal && sebId == AppData::RESBODY_BUSTUP ? AppData::RESBODY_BUSTUP2 : sebId;
}

}  // namespace

void DrawHuman(Graphics& g, int x, int y, int sebId, int frame, int chara,
               const FigureStyle& style) {
    const Ptr<Character> person = PersonAt(Game(), chara);
    Figure{Game(), g, x, y, AnimationFor(person, sebId), frame, person, style}.Draw();
}

void DrawFigure(Graphics& g, int x, int y, const Character& chara, int ticks, int motion,
                bool drawn) {
    DrawHuman(g, x, y, AppData::GetEquipSeb(chara, AppData::RESBODY_B_SWORD_R),
              Game().GetBodyFrame(chara, motion, ticks, drawn, MotionData::POSTURE_STAND),
              chara.id_);
}

void DrawResident(Graphics& g, int x, int y, int seb, int frame, int id) {
    const Seb& resident = *Game().resResident_->seb[seb];
    const int frames = resident.GetMaxFrame();
    for (const Sprite& sprite : resident.GetSprites(frames == 0 ? frame : frame % frames)) {
        if (sprite.TexId < 0) continue;
        const FlipScope flip(g, FlipOf(sprite));
        g.DrawImage(Game().resResident_->img[sprite.TexId == 0 ? id : sprite.TexId],
                    x + sprite.TransX, y + sprite.TransY, sprite.U, sprite.V, sprite.W, sprite.H);
    }
}

}  // namespace vadrin::toolkit
