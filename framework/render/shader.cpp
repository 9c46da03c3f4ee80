#include "framework/render/shader.h"

#include <algorithm>
#include <sstream>

#include "framework/core/java/numbers.h"
#include "framework/core/log.h"
#include "framework/media/image.h"
#include "framework/render/material_bits.h"
#include "host/host.h"

namespace tovan::orrin::graphics {

namespace {

using Kind = host::Parameter::Kind;

// The words of the pragmas, in the order of their values.
constexpr const char* BLENDS[] = {"Off", "Over", "Add", "Fade", "SubtractOver", "Subtract", "Keep"};
constexpr const char* STENCILS[] = {"Ignore", "Inside", "Set", "Reset"};
constexpr const char* DEPTHS[] = {"Off", "Test", "Write", "TestWrite"};
// An index into DEPTHS is the sum of these bits: Write is 2, TestWrite is 3. The order of the
// words there must keep to that.
constexpr int DEPTH_TEST = 1, DEPTH_WRITE = 2;

// The comparison is exact, including case. A missing value arrives as an empty word and throws
// like an unknown one; Compile catches it, so the shader ends up with an error and no program.
int IndexOf(std::string_view word, std::span<const char* const> words) {
    const auto found = std::ranges::find(words, word);
    if (found == words.end())
        throw IllegalArgumentException("no pragma has the value " + std::string(word));
    return static_cast<int>(found - words.begin());
}

// What the host is told of each kind of value.
struct ToParameter {
    host::Parameter operator()(int32_t value) const { return {name, Kind::Int, value}; }
    host::Parameter operator()(float value) const { return {name, Kind::Float, 0, {{value}}}; }
    host::Parameter operator()(const host::Color& c) const {
        return {name, Kind::Vec4, 0, {{c.r, c.g, c.b, c.a}}};
    }
    host::Parameter operator()(const ShaderArguments::Vector4& v) const {
        return {name, Kind::Vec4, 0, {{v[0], v[1], v[2], v[3]}}};
    }
    host::Parameter operator()(const host::Mat4& matrix) const {
        return {name, Kind::Mat4, 0, matrix};
    }
    host::Parameter operator()(const host::Texture* texture) const {
        return {name, Kind::Texture, 0, {}, texture};
    }
    // The texture stays null here; Use fills it in for each draw.
    host::Parameter operator()(const Ref<Image>&) const { return {name, Kind::Texture}; }

    // Refers to the argument's own name, so a ToParameter must not outlive the argument it was
    // made for.
    const std::string& name;
};

// Compares all the numbers whatever the kind: those a kind doesn't use come out alike each time. A
// NaN makes a parameter differ even from itself.
bool IsSame(const host::Parameter& a, const host::Parameter& b) {
    return a.name == b.name && a.kind == b.kind && a.whole == b.whole && a.texture == b.texture &&
           std::ranges::equal(a.numbers.m, b.numbers.m);
}

}  // namespace

Shader::Shader(std::string name, std::string code)
    : name_(std::move(name)),
      code_(std::move(code)),
      renderQueue_(MaterialBits::GetRenderQueue(0)) {
    Compile();
}

// Once this fails, program_ stays null and GetProgram doesn't call it again, so error_ never has
// to be emptied. A repeat for a lost program reads the same constant text and arrives at the same
// state.
void Shader::Compile() {
    program_ = nullptr;
    try {
        std::istringstream lines(code_);
        for (std::string line; std::getline(lines, line);) {
            std::string directive, kind, value;
            std::istringstream(line) >> directive >> kind >> value;
            if (directive == "#pragma") ReadPragma(kind, value);
        }
        program_ = host::get().gpu->program(code_);
    } catch (const std::exception& error) {
        error_ = error.what();
        Log::Always("shader " + name_ + ": " + error_);
    }
}

// Other pragmas are the driver's.
void Shader::ReadPragma(std::string_view kind, std::string_view value) {
    if (kind == "blend") state_.blend = static_cast<host::Blend>(IndexOf(value, BLENDS));
    if (kind == "stencil") state_.stencil = static_cast<host::Stencil>(IndexOf(value, STENCILS));
    if (kind == "queue") renderQueue_ = JInteger::ParseInt(value);
    if (kind == "depth") {
        // "Write" has index 2, which turns the test off and writing on.
        const int depth = IndexOf(value, DEPTHS);
        state_.depthTest = (depth & DEPTH_TEST) != 0;
        state_.depthWrite = (depth & DEPTH_WRITE) != 0;
    }
}

// The counterpart of ReadPragma, from the same tables: what is written here reads back as the same
// blend, stencil, depth and queue.
std::string Shader::GetPragmas(const host::Material& state, int renderQueue) {
    auto line = [](const std::string& kind, const std::string& value) {
        return "#pragma " + kind + " " + value + "\n";
    };
    return line("blend", BLENDS[static_cast<int>(state.blend)]) +
           line("stencil", STENCILS[static_cast<int>(state.stencil)]) +
           line("depth", DEPTHS[state.depthTest * DEPTH_TEST + state.depthWrite * DEPTH_WRITE]) +
           line("queue", std::to_string(renderQueue));
}

// The pointer holds only until a later call compiles anew, which is why Use asks for it each time.
const host::Program* Shader::GetProgram() {
    if (program_ && !program_->alive()) Compile();
    return program_.get();
}

ShaderArguments::ShaderArguments(const Ref<Shader>& shader, const std::vector<Argument>& args)
    : shader_(shader.Shared()) {
    if (!shader_) ThrowNull();
    for (const Argument& arg : args) {
        if (const auto* image = std::get_if<Ref<Image>>(&arg.value); image && *image) {
            if ((*image)->GetImageAtlasId() != -1)
                (*image)->SetImageAtlasId(-1);  // it is sampled from edge to edge
            // Must come before the push_back below: the size is still the index that this
            // argument's parameter is about to get. The number is stored so that a comparison
            // works after the image has gone.
            images_.push_back({parameters_.size(), (*image)->GetNumber(), image->Shared()});
        }
        parameters_.push_back(std::visit(ToParameter{arg.name}, arg.value));
    }
    shading_.parameters = parameters_;
}

// Arguments are compared by position, so the same ones in another order are not equal. Images
// count by their numbers, not by the textures they have at the moment.
bool ShaderArguments::operator==(const ShaderArguments& other) const {
    return shader_ == other.shader_ && images_ == other.images_ &&
           std::ranges::equal(parameters_, other.parameters_, IsSame);
}

// The result points into this object, and the next call changes it.
const host::Shading* ShaderArguments::Use() {
    shading_.program = shader_->GetProgram();
    if (!shading_.program) return nullptr;
    for (const NamedImage& named : images_)
        if (const std::shared_ptr<Image> image = named.image.lock())
            image->CheckUse(), image->MarkUsed();
    // Only now: one may have had to make room for the next.
    for (const NamedImage& named : images_) {
        const std::shared_ptr<Image> image = named.image.lock();
        shading_.parameters[named.parameter].texture = image ? image->GetImage() : nullptr;
    }
    return &shading_;
}

ShaderManager& ShaderManager::GetInstance() {
    static ShaderManager instance;
    return instance;
}

// A name without a file is not remembered and is looked up again next time. A shader that doesn't
// compile is kept and returned, with its reason in GetError().
std::shared_ptr<Shader> ShaderManager::Find(const std::string& name) {
    if (const auto known = shaders_.find(name); known != shaders_.end()) return known->second;
    const std::string file = Shader::GetFileName(name);
    const host::Files& files = *host::get().files;
    const std::optional<Bytes> code = files.has(file) ? files.asset(file) : std::nullopt;
    if (!code) return nullptr;
    return shaders_[name] = std::make_shared<Shader>(name, std::string(code->begin(), code->end()));
}

// Arguments made with an earlier shader of this name share its ownership and go on using it; only
// later lookups get the new one.
void ShaderManager::Regist(const Ref<Shader>& shader) {
    shaders_[shader->GetName()] = shader.Shared();
}

}  // namespace tovan::orrin::graphics
