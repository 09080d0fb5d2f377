#pragma once
// Shader programs, kept by name. Attributes: a_position 0, a_color 1, a_texCoord 2; uniforms u_mvp,
// u_texture and u_time are filled in by the renderer.

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/object.h"

namespace engine {

inline constexpr std::string_view texturedShader = "ShaderPositionTextureColor";
inline constexpr std::string_view colouredShader = "ShaderPositionColor";
// The picture as it is.
inline constexpr std::string_view untintedShader = "ShaderPositionTexture";

class Shader : public Object {
  public:
    // Null, with the compiler's words in the log, when it does not compile.
    static Shader* create(const std::string& vertexSource, const std::string& fragmentSource);
    static Shader* createFromFiles(const std::string& vertexPath, const std::string& fragmentPath);
    // Textured; pixels whose alpha is not above the threshold leave no trace, not even in a mask.
    static Shader* createAlphaTest();
    ~Shader() override;

    struct Uniforms {
        float mvp[16];
        float seconds;
        float alphaThreshold;
    };
    void use(const Uniforms& uniforms) const;

  private:
    explicit Shader(unsigned program);
    unsigned program_;
    int mvp_, texture_, time_, alphaThreshold_;
};

class ShaderCache {
  public:
    ShaderCache();
    void add(std::string_view name, Shader* shader);
    // Made when it is first asked for: building one takes as long as a frame.
    void addLater(std::string_view name, std::function<Shader*()> make);
    // Null for an unknown name, which draws with the standard shader.
    Shader* find(std::string_view name);
    void clear();

  private:
    std::map<std::string, Ref<Shader>, std::less<>> shaders_;
    std::map<std::string, std::function<Shader*()>, std::less<>> makers_;
};

ShaderCache& shaders();

}  // namespace engine
