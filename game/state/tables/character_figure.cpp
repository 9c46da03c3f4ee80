// The figure of a person: which pictures of clothes and equipment lie in which layer, and which hide others.
#include <algorithm>
#include <array>
#include <vector>

#include "game/state/app_data.h"

namespace vadrin::data {

namespace {

// Holds the fields of an equipment row by value, so that the person's own picture, which has no
// row, can be sorted among them under id -1.
struct Picture {
    int resource, image, depthOffset, flag, id;
    bool replace;
};

constexpr int UNDER_EVERYTHING = -10;  // pictures as deep as this are never hidden

Picture PictureOf(const EquipImageData& row) {
    return {row.resource_, row.image_, row.depthOffset_, row.flag_, row.id_, row.replace_};
}

/// In drawing order, without those that a picture above them replaces.
std::vector<Picture> Visible(std::vector<Picture> layer) {
    // Must be stable: pictures of equal depth keep the order they were added in, which is own
    // picture, clothes, then equipment, so equipment ends up on top.
    std::stable_sort(layer.begin(), layer.end(), [](const Picture& a, const Picture& b) {
        return a.depthOffset < b.depthOffset;
    });
    std::vector<Picture> visible;
    bool covered = false;
    // Goes from the top picture down, and a picture sets covered only after its own test, so one
    // that replaces others stays itself. With depths -10, -3 and 0, the last replacing, -10 and 0
    // remain.
    for (auto picture = layer.rbegin(); picture != layer.rend(); ++picture) {
        if (!covered || picture->depthOffset <= UNDER_EVERYTHING) {
            visible.insert(visible.begin(), *picture);
        }
        covered |= picture->replace;
    }
    return visible;
}

}  // namespace

void Character::UpdateRenderInfo() {
    std::array<std::vector<Picture>, RENDER_END> layers;
    auto add = [&](const EquipImageData& row) {
        // The checked at() throws for a depthBase_ outside the layers; a negative one turns into a
        // huge index and throws too.
        layers.at(static_cast<size_t>(row.depthBase_)).push_back(PictureOf(row));
    };

    const Picture own{RESOURCE_OWN, 0, 0, 0, -1, true};
    if (head_ != -1) layers[RENDER_HEAD].push_back(own);
    if (body_[1] != -1) layers[RENDER_BODY].push_back(own);

    std::vector<Ptr<EquipImageData>> worn;
    for (int slot = 0; slot < equip_.Length(); ++slot) {
        const Ptr<ItemData> item = GetEquip(slot);
        if (!item) continue;
        for (int image : item->equipImages_) {
            if (image >= 0) worn.push_back(apdat_.equipImageData_[image]);
        }
    }
    for (int image : equipImages_) {
        if (image == -1) continue;
        const Ptr<EquipImageData> clothes = apdat_.equipImageData_[image];
        // Compares resources across all layers, while Visible only hides pictures within one
        // layer. Clothes therefore vanish even when the equipment that replaces them is drawn
        // elsewhere.
        const bool replaced = std::any_of(worn.begin(), worn.end(), [&](const auto& equipment) {
            return equipment->replace_ && equipment->resource_ == clothes->resource_;
        });
        if (!replaced) add(*clothes);
    }
    for (const Ptr<EquipImageData>& equipment : worn) add(*equipment);

    for (int i = 0; i < RENDER_END; ++i) {
        std::vector<Picture> layer = Visible(std::move(layers[i]));
        const bool headgear = std::any_of(layer.begin(), layer.end(), [](const Picture& picture) {
            return (picture.flag & EquipImageData::FLAG_HEADGEAR) != 0;
        });
        renderInfo_[i] = renderId_[i] = Ints(static_cast<int>(layer.size()));
        for (int k = 0; k < renderInfo_[i].Length(); ++k) {
            const Picture& picture = layer[k];
            // Headgear marks the pictures below it instead of itself: those are cut, it isn't
            const int flag = headgear ? picture.flag ^ EquipImageData::FLAG_HEADGEAR : picture.flag;
            // The flag takes the low 8 bits, the image the next 16 and the resource the top 8, so
            // a larger flag or image would spill into its neighbour. Resource 2, image 3, flag 1
            // give 0x02000301.
            renderInfo_[i][k] = picture.resource << 24 | picture.image << 8 | flag;
            renderId_[i][k] = picture.id;
        }
    }
}

}  // namespace vadrin::data
