#pragma once
// Shader programs, kept by name. Attributes: a_position 0, a_color 1, a_texCoord 2; uniforms u_mvp,
// u_texture and u_time are filled in by the renderer.

#include <string>
#include <string_view>

#include "engine/base/object.h"

namespace engine {

inline constexpr std::string_view texturedShader = "ShaderPositionTextureColor";
inline constexpr std::string_view colouredShader = "ShaderPositionColor";

class Shader : public Object {
  public:
    // Null, with the compiler's words in the log, when it does not compile.
    static Shader* create(const std::string& vertexSource, const std::string& fragmentSource);
    static Shader* createFromFiles(const std::string& vertexPath, const std::string& fragmentPath);
    ~Shader() override;
    void use(const float mvp[16], float time);

  private:
    unsigned program_ = 0;
    int mvp_ = -1, texture_ = -1, time_ = -1;
};

class ShaderCache {
  public:
    void add(std::string_view name, Shader* shader);
    // Null for an unknown name, which draws with the standard shader.
    Shader* find(std::string_view name);
    void clear();
};

ShaderCache& shaders();

}  // namespace engine
