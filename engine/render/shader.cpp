/*
 * Compiles and links shader programs and keeps them by name. Shader::create() runs attach() for
 * both stages and then link(), and gives up the program when one of them fails. ShaderCache holds
 * finished shaders beside functions that make them, and find() turns the second into the first on
 * demand. A GL context must be current when a shader is built, used or destroyed, but not when the
 * cache is constructed.
 */
#include "engine/render/shader.h"

#include <GLES2/gl2.h>

#include "engine/base/log.h"
#include "engine/io/files.h"

namespace engine {
namespace {

// Positions arrive as two floats; GL fills in z = 0 and w = 1, which lets the matrix's last column
// shift them.
constexpr char vertexSource[] = R"(
attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat4 u_mvp;
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_Position = u_mvp * a_position;
    v_color = a_color;
    v_texCoord = a_texCoord;
}
)";

// Software graphics copy a picture many times as fast when nothing has to be made less precise.
constexpr char finest[] = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
precision highp sampler2D;
#else
precision mediump float;
#endif
)";

constexpr char texturedSource[] = R"(
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
void main() { gl_FragColor = v_color * texture2D(u_texture, v_texCoord); }
)";

constexpr char untintedSource[] = R"(
varying vec2 v_texCoord;
uniform sampler2D u_texture;
void main() { gl_FragColor = texture2D(u_texture, v_texCoord); }
)";

constexpr char colouredSource[] = R"(
varying vec4 v_color;
void main() { gl_FragColor = v_color; }
)";

// An alpha equal to the threshold is discarded too, so a threshold of 0 drops fully transparent
// pixels. The test sees the alpha after tinting.
constexpr char alphaTestSource[] = R"(
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_alphaThreshold;
void main() {
    gl_FragColor = v_color * texture2D(u_texture, v_texCoord);
    if (gl_FragColor.a <= u_alphaThreshold) discard;
}
)";

// The precision has to stand before the source, as fragment shaders have no default for floats.
Shader* createStandard(const char* source) {
    return Shader::create(vertexSource, std::string(finest) + source);
}

using GetStatus = void (*)(GLuint, GLenum, GLint*);
using GetWords = void (*)(GLuint, GLsizei, GLsizei*, GLchar*);

// Compiling and linking answer alike, through different functions.
bool succeeded(GLuint object, GLenum question, GetStatus status, GetWords words) {
    // Stays false if the query itself fails, so an error is not taken for success.
    GLint good = GL_FALSE;
    status(object, question, &good);
    if (good) return true;
    char text[1000] = "";
    words(object, sizeof text, nullptr, text);
    log(std::string("shader: ") + text);
    return false;
}

bool attach(GLuint program, GLenum stage, const std::string& source) {
    const GLuint shader = glCreateShader(stage);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    const bool good = succeeded(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog);
    if (good) glAttachShader(program, shader);
    // GL only marks an attached shader for deletion; one that failed to compile goes at once.
    glDeleteShader(shader);  // lives on as long as the program
    return good;
}

bool link(GLuint program) {
    constexpr const char* attributes[] = {"a_position", "a_color", "a_texCoord"};
    // Locations take effect at the next link, so they are bound before it. Programs that lack one
    // of these attributes link all the same.
    for (GLuint i = 0; i < 3; ++i) glBindAttribLocation(program, i, attributes[i]);
    glLinkProgram(program);
    return succeeded(program, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog);
}

}  // namespace

// A uniform the program does not use gets location -1, which GL silently ignores when set. That is
// why use() can set all four for any shader.
Shader::Shader(unsigned program)
    : program_(program),
      mvp_(glGetUniformLocation(program, "u_mvp")),
      texture_(glGetUniformLocation(program, "u_texture")),
      time_(glGetUniformLocation(program, "u_time")),
      alphaThreshold_(glGetUniformLocation(program, "u_alphaThreshold")) {}

Shader* Shader::create(const std::string& vertexSource, const std::string& fragmentSource) {
    const GLuint program = glCreateProgram();
    // Stops at the first failure, so the log names the stage that caused it.
    if (!attach(program, GL_VERTEX_SHADER, vertexSource) ||
        !attach(program, GL_FRAGMENT_SHADER, fragmentSource) || !link(program)) {
        glDeleteProgram(program);
        return nullptr;
    }
    auto* shader = new Shader(program);
    // The caller has to retain the shader, for example in a Ref, to keep it.
    shader->autorelease();
    return shader;
}

Shader* Shader::createFromFiles(const std::string& vertexPath, const std::string& fragmentPath) {
    const std::string vertex = files().readText(vertexPath), fragment = files().readText(fragmentPath);
    // An empty text counts as a missing file.
    if (vertex.empty() || fragment.empty()) return nullptr;
    Shader* shader = create(vertex, fragment);
    if (!shader) log("shader: cannot build " + vertexPath + " with " + fragmentPath);
    return shader;
}

Shader* Shader::createAlphaTest() { return createStandard(alphaTestSource); }

Shader::~Shader() { glDeleteProgram(program_); }

void Shader::use(const Uniforms& uniforms) const {
    // Must come first, as glUniform calls go to the program in use.
    glUseProgram(program_);
    glUniformMatrix4fv(mvp_, 1, GL_FALSE, uniforms.mvp);
    // Texture unit 0, where the renderer binds its texture.
    glUniform1i(texture_, 0);
    glUniform1f(time_, uniforms.seconds);
    glUniform1f(alphaThreshold_, uniforms.alphaThreshold);
}

ShaderCache::ShaderCache() {
    addLater(texturedShader, [] { return createStandard(texturedSource); });
    addLater(untintedShader, [] { return createStandard(untintedSource); });
    addLater(colouredShader, [] { return createStandard(colouredSource); });
}

// Replaces a shader of the same name, and takes precedence over a maker for it.
void ShaderCache::add(std::string_view name, Shader* shader) {
    shaders_.insert_or_assign(std::string(name), shader);
}

void ShaderCache::addLater(std::string_view name, std::function<Shader*()> make) {
    makers_.insert_or_assign(std::string(name), std::move(make));
}

Shader* ShaderCache::find(std::string_view name) {
    const auto found = shaders_.find(name);
    if (found != shaders_.end()) return found->second;
    const auto maker = makers_.find(name);
    if (maker == makers_.end()) return nullptr;
    // A null result is stored as well, so a shader that fails to build is not tried again at each
    // call, until clear().
    add(name, maker->second());
    return shaders_.find(name)->second;
}

// The makers stay, so shaders made by them are built afresh when next asked for; those given to
// add() must be added again.
void ShaderCache::clear() { shaders_.clear(); }

ShaderCache& shaders() {
    static ShaderCache& cache = *new ShaderCache;
    return cache;
}

}  // namespace engine
