// Shaders of callers, for effects that the host's one program doesn't have; Graphics::SetMaterial draws with them.
// Main thread.
//
// A shader is one text in GLSL ES, as host::Program describes it. Lines of its own say how its fragments meet the
// target; left out, the first value holds:
//
//     #pragma blend Over | Off | Add | Fade | SubtractOver | Subtract | Keep
//     #pragma stencil Ignore | Inside | Set | Reset
//     #pragma depth TestWrite | Test | Write | Off
//     #pragma queue 2000
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"
#include "host/screen.h"

namespace tovan::orrin::graphics {

class Shader {
public:
    /// What doesn't compile is logged with the reason, and draws nothing.
    Shader(std::string name, std::string code);

    const std::string& GetName() const { return name_; }
    const std::string& GetError() const { return error_; }  // empty: it compiled
    const host::Material& GetState() const { return state_; }
    int GetRenderQueue() const { return renderQueue_; }
    const host::Program* GetProgram();  // null with an error

    static std::string GetPragmas(const host::Material& state, int renderQueue);
    static std::string GetFileName(const std::string& name) { return "shader/" + name + ".shader"; }

private:
    void Compile();
    void ReadPragma(std::string_view kind, std::string_view value);

    const std::string name_, code_;
    std::string error_;
    host::Material state_;
    int renderQueue_;
    std::unique_ptr<host::Program> program_;
};

/// A shader with values for its uniforms.
class ShaderArguments {
public:
    using Vector4 = std::array<float, 4>;
    /// A texture must outlive the materials that name it. An image need not: once it is gone, it is white.
    using Value = std::variant<int32_t, float, host::Color, Vector4, host::Mat4,
                               const host::Texture*, Ref<Image>>;
    struct Argument {
        std::string name;
        Value value;
    };

    ShaderArguments(const Ref<Shader>& shader, const std::vector<Argument>& args);
    bool operator==(const ShaderArguments& other) const;

    const std::shared_ptr<Shader>& GetShader() const { return shader_; }
    /// For a draw now: images are decoded again if need be. Null when the shader has an error.
    const host::Shading* Use();

private:
    struct NamedImage {
        size_t parameter;
        uint32_t number;
        std::weak_ptr<Image> image;
        bool operator==(const NamedImage& other) const {
            return parameter == other.parameter && number == other.number;
        }
    };

    std::shared_ptr<Shader> shader_;
    std::vector<host::Parameter> parameters_;  // those of images without their textures
    std::vector<NamedImage> images_;
    host::Shading shading_;
};

/// All shaders that are known by name.
class ShaderManager {
public:
    static ShaderManager& GetInstance();

    /// A registered one, else the packaged file "shader/NAME.shader", else null.
    std::shared_ptr<Shader> Find(const std::string& name);
    void Regist(const Ref<Shader>& shader);  // in place of another of its name

private:
    std::map<std::string, std::shared_ptr<Shader>> shaders_;
};

}  // namespace tovan::orrin::graphics
