// A material: a way to meet the target together with the picture it samples. The MaterialManager
// makes each combination once, so primitives that can be drawn together have the same object.
#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/names.h"
#include "framework/render/material_bits.h"

namespace tovan::orrin::graphics {

class Shader;
class ShaderArguments;

class Material {
public:
    Material(uint32_t bits, Image* image, int32_t tint, int queueOffset);
    Material(std::shared_ptr<ShaderArguments> custom, Image* image);  // of a caller's shader

    uint32_t GetBits() const { return bits_; }
    int32_t GetTint() const { return tint_; }
    int GetRenderQueueOffset() const { return queueOffset_; }
    int GetRenderQueue() const { return renderQueue_; }
    bool IsUntiColor() const { return (bits_ & MaterialBits::NAMEBIT_UNTICOLOR) != 0; }
    Image* GetImage() const { return image_; }  // null: none, or disposed
    /// Null: it is made of bits.
    const std::shared_ptr<ShaderArguments>& GetCustom() const { return custom_; }
    /// The picture is gone, or the material was released: nothing is drawn with the material any more.
    bool IsDisposed() const { return isDisposed_; }
    void Dispose() { image_ = nullptr, isDisposed_ = true; }

    /// For a draw now: the picture is decoded again if need be. Null when it has no pixels.
    const host::Material* Use();
    /// Queue, "Tovan/Texture-Alpha", tint, offset and picture, for logs.
    std::string GetName() const;

    /// Passes of RemoveInvalidMaterials since it was handed out or drawn with.
    int NotAccessFrame = 0;

private:
    const uint32_t bits_;
    const int32_t tint_;
    const int queueOffset_;
    const int renderQueue_;
    const std::shared_ptr<ShaderArguments> custom_;
    Image* image_;
    bool isDisposed_ = false;
    host::Material state_;
};

class MaterialManager {
public:
    static MaterialManager& GetInstance();

    /// For a picture that has ended meanwhile it is one that draws nothing.
    const std::shared_ptr<Material>& GetMaterial(uint32_t bits, Image* image, int32_t tint,
                                                 int queueOffset);
    /// As the context would draw now; with `clipRegion` into its clip.
    const std::shared_ptr<Material>& GetMaterial(const Graphics& g, Image* image,
                                                 std::span<const host::Color> colors,
                                                 bool clipRegion);
    /// For Graphics::SetMaterial: `GetMaterial({shader, {{"glow", color}}}, nullptr)`.
    const std::shared_ptr<Material>& GetMaterial(const ShaderArguments& custom, Image* image);
    /// The same as `material`, for another picture. That one may have been released.
    const std::shared_ptr<Material>& GetMaterial(const Material& material, Image* image);

    /// One pass, between paints: of each picture at most one material goes that has been idle for more than 50
    /// passes, or for 500 when it ignores vertex colours. Static layers that held it are painted anew.
    void RemoveInvalidMaterials();
    void Clear();  // all go
    /// For an image that ends: its materials end with it. Batches still hold them and skip them.
    void Forget(const Image& image);

private:
    MaterialManager();
    template <class Matches, class Make>
    const std::shared_ptr<Material>& FindOrMake(Image* image, Matches matches, Make make);

    const std::shared_ptr<Material> ended_;
    // By the number of the picture, 0 for shapes. Each has few: they are searched in order.
    std::unordered_map<uint32_t, std::vector<std::shared_ptr<Material>>> materials_;
};

}  // namespace tovan::orrin::graphics
