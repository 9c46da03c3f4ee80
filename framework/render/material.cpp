/*
 * Keeps one shared Material for each combination of picture and drawing state, and gives the host
 * its settings at draw time. The GetMaterial overloads end in FindOrMake, which searches the short
 * list of the picture and makes an entry only when none matches. Use then fills in the shading and
 * texture of the moment, or returns null when nothing can be drawn. Materials age in
 * RemoveInvalidMaterials until they are asked for or drawn again. Whatever removes one disposes it
 * first, because batches may still hold the shared pointer.
 */
#include "framework/render/material.h"

#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/render/shader.h"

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

// Members are set in the order of their declaration: renderQueue_ still reads the parameter, while
// state_ comes after the move and must read custom_. Neither custom nor its shader may be null.
Material::Material(std::shared_ptr<ShaderArguments> custom, Image* image)
    : bits_(MaterialBits::NAMEBIT_CUSTOM),
      tint_(0),
      queueOffset_(0),
      renderQueue_(custom->GetShader()->GetRenderQueue()),
      custom_(std::move(custom)),
      image_(image),
      state_(custom_->GetShader()->GetState()) {}

// The result points to state_, so it lives as long as the material and changes with the next call.
// A draw that fails for lack of pixels still resets the idle count.
const host::Material* Material::Use() {
    if (isDisposed_) return nullptr;
    NotAccessFrame = 0;
    if (image_) image_->CheckUse();
    // The images among the arguments may need the room of this one.
    if (custom_ && (!(state_.shading = custom_->Use()) || isDisposed_)) return nullptr;
    if (image_) {
        state_.texture = image_->GetImage();
        if (!state_.texture) return nullptr;
    }
    return &state_;
}

std::string Material::GetName() const {
    std::string name = std::to_string(renderQueue_) + " " +
                       (custom_ ? custom_->GetShader()->GetName() : MaterialBits::GetName(bits_));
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

template <class Matches, class Make>
const std::shared_ptr<Material>& MaterialManager::FindOrMake(Image* image, Matches matches,
                                                             Make make) {
    // Tested before the lookup, so an ended picture doesn't open a new list under its number.
    // Otherwise the result refers into the vector: copy the shared pointer before materials are
    // added or removed.
    if (image && image->IsDisposed()) return ended_;
    std::vector<std::shared_ptr<Material>>& materials = materials_[image ? image->GetNumber() : 0];
    for (const std::shared_ptr<Material>& material : materials) {
        if (!matches(*material)) continue;
        material->NotAccessFrame = 0;
        return material;
    }
    if (image) image->MarkUsed();  // it tells the manager when it ends
    return materials.emplace_back(make());
}

const std::shared_ptr<Material>& MaterialManager::GetMaterial(uint32_t bits, Image* image,
                                                              int32_t tint, int queueOffset) {
    // GetState uses the tint only with BLEND, so without it requests that differ just in tint
    // share one material.
    if (!(bits & MaterialBits::NAMEBIT_BLEND)) tint = 0;
    auto matches = [=](const Material& material) {
        return material.GetBits() == bits && material.GetTint() == tint &&
               material.GetRenderQueueOffset() == queueOffset;
    };
    return FindOrMake(image, matches,
                      [=] { return std::make_shared<Material>(bits, image, tint, queueOffset); });
}

const std::shared_ptr<Material>& MaterialManager::GetMaterial(const Graphics& g, Image* image,
                                                              std::span<const host::Color> colors,
                                                              bool clipRegion) {
    MaterialRequest request = g.GetMaterialRequest(image, colors);
    request.setClip |= clipRegion;
    return GetMaterial(MaterialBits::GetNameId(request), image, g.GetBlendColor(),
                       g.GetRenderQueue());
}

const std::shared_ptr<Material>& MaterialManager::GetMaterial(const ShaderArguments& custom,
                                                              Image* image) {
    auto matches = [&](const Material& material) {
        return material.GetCustom() && *material.GetCustom() == custom;
    };
    return FindOrMake(image, matches, [&] {
        ShaderManager& shaders = ShaderManager::GetInstance();
        if (!shaders.Find(custom.GetShader()->GetName())) shaders.Regist(custom.GetShader());
        return std::make_shared<Material>(std::make_shared<ShaderArguments>(custom), image);
    });
}

const std::shared_ptr<Material>& MaterialManager::GetMaterial(const Material& material,
                                                              Image* image) {
    // Works for a released material too: Dispose leaves bits, tint, offset and arguments as they
    // were.
    if (material.GetCustom()) return GetMaterial(*material.GetCustom(), image);
    return GetMaterial(material.GetBits(), image, material.GetTint(),
                       material.GetRenderQueueOffset());
}

void MaterialManager::RemoveInvalidMaterials() {
    constexpr int IDLE_PASSES = 50, IDLE_PASSES_UNTINTED = 499;
    for (auto& [number, materials] : materials_)
        for (auto entry = materials.begin(); entry != materials.end(); ++entry) {
            Material& material = **entry;
            // Counted before the test: an idle material stays at 50 and goes at 51, one with
            // UNTICOLOR goes at 500.
            if (++material.NotAccessFrame <=
                (material.IsUntiColor() ? IDLE_PASSES_UNTINTED : IDLE_PASSES))
                continue;
            material.Dispose();
            // The erase makes the iterator invalid, so the loop has to end; materials further back
            // don't age in this pass.
            materials.erase(entry);
            break;
        }
}

void MaterialManager::Clear() {
    for (const auto& [number, materials] : materials_)
        for (const std::shared_ptr<Material>& material : materials) material->Dispose();
    materials_.clear();
}

MaterialManager::MaterialManager() : ended_(std::make_shared<Material>(0, nullptr, 0, 0)) {
    // It is in no list, so neither ageing nor Clear reaches it, and its Use returns null from the
    // start.
    ended_->Dispose();
}

void MaterialManager::Forget(const Image& image) {
    auto found = materials_.find(image.GetNumber());
    if (found == materials_.end()) return;
    // This also clears the raw image pointer, which batches holding the material could otherwise
    // follow after the image is gone.
    for (const std::shared_ptr<Material>& material : found->second) material->Dispose();
    materials_.erase(found);
}

}  // namespace tovan::orrin::graphics
