/*
 * Writes the GLSL text of a shader from the bits of a material id. Init picks one id for a
 * request, and ToShader builds a shader at run time. For shaders on file, GetTree describes which
 * bits may meet, GetVariants walks each path through that tree and joins its bits, and
 * OutputShaders writes one file for each resulting id. GetCode takes state, colouring and alpha
 * test from the id alone, so an id has the same text wherever it is asked for.
 */
#include "framework/render/shader_builder.h"

#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/storage/storage.h"

namespace tovan::orrin::graphics {

namespace {

using Bits = MaterialBits;
using Node = ShaderBuilder::Node;

// What passes the near end stays visible, as in the host's program.
constexpr const char* VERTEX_STAGE = R"(uniform mat4 matrix;
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 uvIn;
layout(location = 2) in vec4 colorIn;
out vec2 uv;
out vec4 color;
void main() {
	uv = uvIn;
	color = colorIn;
	gl_Position = matrix * vec4(at, 1.0);
	gl_Position.z = clamp(gl_Position.z, -gl_Position.w, gl_Position.w);
}
)";

// By host::Source.
struct Colouring {
    const char* uniforms;
    const char* statements;
};
// Each row has to assign result, which the alpha test then reads. In the last one the blend colour
// is multiplied by t.a to match premultiplied pixels: at t.a = 0.5 and _BlendAlpha = 1, a red of 1
// contributes 0.5.
constexpr Colouring COLOURINGS[] = {
    {"", "\tresult = color;\n"},
    {"uniform sampler2D picture;\n", "\tresult = texture(picture, uv);\n"},
    {"uniform sampler2D picture;\n", "\tresult = texture(picture, uv) * color;\n"},
    {"uniform sampler2D picture;\nuniform vec4 _BlendColor;\nuniform float _BlendAlpha;\n",
     "\tvec4 t = texture(picture, uv);\n"
     "\tresult = vec4(mix(t.rgb, _BlendColor.rgb * t.a, _BlendAlpha), t.a) * color;\n"},
};

// By host::Alpha.
constexpr const char* ALPHA_TESTS[] = {"", "\tif (result.a < 0.01) discard;\n",
                                       "\tif (result.a <= 0.99) discard;\n",
                                       "\tif (result.a > 0.99) discard;\n"};

// With or without a picture: into the clip, or onto the target. Only collected primitives have an order of drawing.
void AddDrawing(Node& root, bool gui) {
    Node& source = root.Add({gui ? Bits::NAMEBIT_GUI : 0}).Add({0, Bits::NAMEBIT_TEXTURE});
    source.Add({Bits::NAMEBIT_SETCLIP}).Add({0, Bits::NAMEBIT_MASKMODE});
    Node& colour = source.Add({0, Bits::NAMEBIT_USECLIP})
                       .Add({0, Bits::NAMEBIT_BLEND, Bits::NAMEBIT_UNTICOLOR});
    // This reference stays good while colour gets its next child, because the nodes themselves
    // never move.
    Node& mixing = colour.Add({Bits::NAMEBIT_ADD, Bits::NAMEBIT_SUB})
                       .Add({Bits::NAMEBIT_INDEX0, Bits::NAMEBIT_INDEX1, Bits::NAMEBIT_INDEX2});
    Node& replacing = colour.Add({Bits::NAMEBIT_OPAQUE, 0});
    if (gui) return;
    const Node queue({0, Bits::NAMEBIT_TRANSPARENT, Bits::NAMEBIT_ALPHATEST});
    const Node part({0, Bits::NAMEBIT_OPATRANS1, Bits::NAMEBIT_OPATRANS2});
    mixing.Add(queue).Add(part);
    // The queue level stands twice so that both of its bits can occur together. Paths that only
    // repeat a bit give an id that is there already, and the set drops it.
    replacing.Add(queue).Add(queue).Add(part);
}

}  // namespace

// A node without flags would end every path through it, since GetVariants loops over them; a
// single 0 lets the paths pass unchanged.
Node::Node(std::vector<uint32_t> flags) : Flags(std::move(flags)) {
    if (Flags.empty()) Flags.push_back(0);
}

// Copies the whole subtree. Add makes this node the parent of the copied children; its own Parent
// is still that of the original until it is added somewhere itself.
Node::Node(const Node& other) : Parent(other.Parent), Flags(other.Flags) {
    for (const std::unique_ptr<Node>& child : other.Nodes) Add(*child);
}

// Returns the new child, not this node, so chained calls go one level deeper each time.
Node& Node::Add(const Node& node) {
    Node& child = *Nodes.emplace_back(std::make_unique<Node>(node));
    child.Parent = this;
    return child;
}

// Replaces the children, which ends references to the old ones, and returns this node itself.
Node& Node::Add(const std::vector<Node>& nodes) {
    Nodes.clear();
    for (const Node& node : nodes) Add(node);
    return *this;
}

// One flag of each level is joined along every path down to a leaf. Flags {0, 4} above a leaf with
// {1, 2} give 1, 2, 5 and 6.
std::set<uint32_t> Node::GetVariants(uint32_t flag) const {
    std::set<uint32_t> variants;
    for (uint32_t own : Flags) {
        if (Nodes.empty()) variants.insert(flag | own);
        for (const std::unique_ptr<Node>& child : Nodes)
            variants.merge(child->GetVariants(flag | own));
    }
    return variants;
}

void ShaderBuilder::Init(const MaterialRequest& request, bool clearDepth, bool clearColor,
                         bool clearStencil) {
    nameId_ = Bits::GetClearId(clearDepth, clearColor, clearStencil);
    // A clear goes first: the request is looked at only when there is no clear id.
    if (nameId_ == 0) nameId_ = Bits::GetNameId(request);
}

std::string ShaderBuilder::GetCode(uint32_t nameId) {
    const host::Material state = Bits::GetState(nameId);
    const Colouring& colouring = COLOURINGS[static_cast<int>(state.source)];
    return "#version 300 es\n// " + Bits::GetName(nameId) + "\n" +
           Shader::GetPragmas(state, Bits::GetRenderQueue(nameId)) +
           "precision highp float;\n#ifdef VERTEX\n" + VERTEX_STAGE + "#else\n" +
           colouring.uniforms + "in vec2 uv;\nin vec4 color;\nout vec4 result;\nvoid main() {\n" +
           colouring.statements + ALPHA_TESTS[static_cast<int>(state.alpha)] + "}\n#endif";
}

// The constructor compiles at once, so the host's graphics must be ready.
std::shared_ptr<Shader> ShaderBuilder::ToShader() const {
    Log::Info("ｼｪｰﾀﾞｰのﾗﾝﾀｲﾑ生成:" + GetName());
    return std::make_shared<Shader>(GetName(), GetCode());
}

Node ShaderBuilder::GetTree() {
    Node root;
    const Node clear(
        {Bits::NAMEBIT_CLEAR_COLOR, Bits::NAMEBIT_CLEAR_DEPTH, Bits::NAMEBIT_CLEAR_STENCIL});
    // Three levels of the same three bits yield every combination of one, two or three of them: 27
    // paths, but only seven ids.
    root.Add(clear).Add(clear).Add(clear);
    AddDrawing(root, true);
    AddDrawing(root, false);
    return root;
}

// The bits in flag are added to every id. Files are named as ShaderManager::Find looks for them.
void ShaderBuilder::OutputShaders(const Node& node, uint32_t flag) {
    for (uint32_t bits : node.GetVariants(flag))
        Storage::Write(Storage::MEDIA_DATAFOLDER, 0, Shader::GetFileName(Bits::GetName(bits)),
                       StringEx::GetBytes(GetCode(bits)));
}

}  // namespace tovan::orrin::graphics
