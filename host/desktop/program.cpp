// Shaders on the graphics side: compiling them, and the parameters of a caller's own.
#include <algorithm>
#include <stdexcept>

#include "host/desktop/gpu.h"

namespace host {

namespace {

using Kind = Parameter::Kind;

// Both sizes include the closing zero; a longer log or name comes back cut short.
constexpr GLsizei LONGEST_LOG = 2048, LONGEST_NAME = 1024;

// Attaches a stage. The driver's complaint, or nothing.
std::string addStage(GLuint program, GLenum stage, Str text) {
    GLuint shader = glCreateShader(stage);
    const char* begin = text.data();
    auto length = GLint(text.size());
    // The length goes along because a Str needn't end in a zero.
    glShaderSource(shader, 1, &begin, &length);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    char log[LONGEST_LOG] = "";
    // The log is fetched only after a failure. Warnings of a stage that compiled are dropped,
    // since link() takes a text that isn't empty for a refusal.
    if (!good) glGetShaderInfoLog(shader, LONGEST_LOG, nullptr, log);
    glAttachShader(program, shader);
    glDeleteShader(shader);  // it goes with the program
    return log;
}

// The version must stay first, and the log should count the caller's lines.
std::string asVertexStage(Str code) {
    // Code without a line break counts as one first line. Otherwise the remainder still begins
    // with its line break, and that ends the #line directive.
    size_t second = std::min(code.find('\n'), code.size());
    return std::string(code.substr(0, second)) + "\n#define VERTEX\n#line 2" +
           std::string(code.substr(second));
}

// A type without a Kind gives nothing. The constructor then leaves that uniform out, and it keeps
// the value it got from linking.
std::optional<Kind> kindOf(GLenum type) {
    switch (type) {
        case GL_INT: return Kind::Int;
        case GL_FLOAT: return Kind::Float;
        case GL_FLOAT_VEC4: return Kind::Vec4;
        case GL_FLOAT_MAT4: return Kind::Mat4;
        case GL_SAMPLER_2D: return Kind::Texture;
        default: return std::nullopt;
    }
}

// Stands in for a parameter the caller didn't give: 1 for an int or a float, four ones for a
// vector, the identity for a matrix. The texture is null, which use() turns into white.
Parameter neutral(Kind kind) {
    constexpr Mat4 ONES{{1, 1, 1, 1}}, IDENTITY{{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1}};
    return {{}, kind, 1, kind == Kind::Mat4 ? IDENTITY : ONES, nullptr};
}

}  // namespace

// Each step runs only while the log is empty, so the first complaint is the one reported. A stage
// that failed without a word from the driver still ends here, because linking it fails. The
// program is deleted before the throw: the constructor has no id yet, so no destructor would do
// it.
GLuint GlProgram::link(Str vertex, Str fragment) {
    GLuint program = glCreateProgram();
    std::string log = addStage(program, GL_VERTEX_SHADER, vertex);
    if (log.empty()) log = addStage(program, GL_FRAGMENT_SHADER, fragment);
    if (log.empty()) {
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (good) return program;
        char reason[LONGEST_LOG] = "";
        glGetProgramInfoLog(program, LONGEST_LOG, nullptr, reason);
        log = reason;
    }
    glDeleteProgram(program);
    throw std::runtime_error("the graphics driver refuses a shader: " + log);
}

GlProgram::GlProgram(GlGpu& gpu, Str code)
    : gpu_(gpu.weak_from_this()), id_(link(asVertexStage(code), std::string(code))) {
    GLint count = 0;
    glGetProgramiv(id_, GL_ACTIVE_UNIFORMS, &count);
    // Asks the linked program which uniforms it really uses; those the driver has optimised away
    // don't turn up and need no value.
    for (GLint i = 0; i < count; ++i) {
        char name[LONGEST_NAME] = "";
        GLint elements = 0;
        GLenum type = 0;
        glGetActiveUniform(id_, GLuint(i), LONGEST_NAME, nullptr, &elements, &type, name);
        GLint at = glGetUniformLocation(id_, name);
        // Two names are reserved. "matrix" gets its value from use() directly, and "picture" is
        // left at 0, the value every sampler has after linking, so it reads texture unit 0.
        if (Str(name) == "matrix") matrixAt_ = at;
        else if (std::optional<Kind> kind = kindOf(type); kind && Str(name) != "picture")
            uniforms_.push_back({name, at, *kind});
    }
}

GlProgram::~GlProgram() {
    if (alive()) glDeleteProgram(id_);
}

// Every uniform is set: the last draw may have been another material's.
void GlProgram::use(const Mat4& matrix, std::span<const Parameter> parameters,
                    const GlTexture& white) const {
    // The glUniform calls below write to the program in use, so this must come first.
    glUseProgram(id_);
    glUniformMatrix4fv(matrixAt_, 1, GL_FALSE, matrix.m);
    GLint unit = 0;  // the picture's
    for (const Uniform& uniform : uniforms_) {
        // Name and kind must both match. A float given for a vec4 of the same name is passed over,
        // and the neutral value is set instead.
        auto given = std::ranges::find_if(parameters, [&](const Parameter& p) {
            return p.kind == uniform.kind && p.name == uniform.name;
        });
        const Parameter none = neutral(uniform.kind);
        const Parameter& value = given != parameters.end() ? *given : none;
        switch (uniform.kind) {
            case Kind::Int: glUniform1i(uniform.at, value.whole); break;
            case Kind::Float: glUniform1fv(uniform.at, 1, value.numbers.m); break;
            case Kind::Vec4: glUniform4fv(uniform.at, 1, value.numbers.m); break;
            case Kind::Mat4: glUniformMatrix4fv(uniform.at, 1, GL_FALSE, value.numbers.m); break;
            case Kind::Texture:
                // Counting up first leaves unit 0 to the picture: two textures of the caller's get
                // units 1 and 2.
                glActiveTexture(GL_TEXTURE0 + GLenum(++unit));
                (value.texture ? static_cast<const GlTexture&>(*value.texture) : white).bind();
                glUniform1i(uniform.at, unit);
                break;
        }
    }
    // Later texture binds go to the active unit, so it is put back to the picture's.
    glActiveTexture(GL_TEXTURE0);
}

}  // namespace host
