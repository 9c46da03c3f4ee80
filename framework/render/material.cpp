#include "framework/render/material.h"

#include "framework/media/image.h"
#include "framework/render/graphics.h"

namespace tovan::orrin::graphics {

Material::Material(uint32_t bits, Image* image, int32_t tint, int queueOffset)
    : bits_(bits),
      tint_(tint),
      queueOffset_(queueOffset),
      renderQueue_(MaterialBits::GetRenderQueue(bits) + queueOffset),
      image_(image),
      state_(MaterialBits::GetState(bits)) {
    state_.tint = Graphics::ArgbToColor(tint);
}

const host::Material* Material::Use() {
    if (isDisposed_) return nullptr;
    if (image_) {
        image_->CheckUse();
        state_.texture = image_->GetImage();
        if (!state_.texture) return nullptr;
    }
    return &state_;
}

std::string Material::GetName() const {
    std::string name = std::to_string(renderQueue_) + " " + MaterialBits::GetName(bits_);
    if (bits_ & MaterialBits::NAMEBIT_BLEND) name += ":" + std::to_string(tint_);
    if (queueOffset_ != 0) name += (queueOffset_ > 0 ? ",q+" : ",q") + std::to_string(queueOffset_);
    if (image_) name += " : " + (image_->GetName().empty() ? "unknown" : image_->GetName());
    return name;
}

MaterialManager& MaterialManager::GetInstance() {
    // Never destroyed: pictures that outlive main still say goodbye to it.
    static auto* instance = new MaterialManager;
    return *instance;
}

const std::shared_ptr<Material>& MaterialManager::GetMaterial(uint32_t bits, Image* image,
                                                              int32_t tint, int queueOffset) {
    if (image && image->IsDisposed()) return ended_;
    if (!(bits & MaterialBits::NAMEBIT_BLEND)) tint = 0;
    std::vector<std::shared_ptr<Material>>& materials = materials_[image ? image->GetNumber() : 0];
    for (const std::shared_ptr<Material>& material : materials)
        if (material->GetBits() == bits && material->GetTint() == tint &&
            material->GetRenderQueueOffset() == queueOffset)
            return material;
    return materials.emplace_back(std::make_shared<Material>(bits, image, tint, queueOffset));
}

MaterialManager::MaterialManager() : ended_(std::make_shared<Material>(0, nullptr, 0, 0)) {
    ended_->Dispose();
}

void MaterialManager::Forget(const Image& image) {
    auto found = materials_.find(image.GetNumber());
    if (found == materials_.end()) return;
    for (const std::shared_ptr<Material>& material : found->second) material->Dispose();
    materials_.erase(found);
}

}  // namespace tovan::orrin::graphics
