/*
 * Holds two shaders as text within the program and makes the one that is asked for by its exact
 * name; nothing is kept between calls, so each goes to Shader::FromText anew.
 */
#include "engine/gfx/BuiltInShaders.h"

namespace {
// Replaces what is there by the texture.
constexpr std::string_view kCopy = R"(
properties: {_MainTex: black}
passes:
  - blend: None
    depthTest: Always
    fragment: |
      void main() { fragColor = texture(_MainTex, v_uv); }
)";
// A tinted picture without depth.
constexpr std::string_view kSprite = R"(
properties: {_MainTex: white, _Color: [1, 1, 1, 1]}
passes:
  - fragment: |
      void main() { fragColor = EvenPixel(_MainTex, v_uv) * v_color * _Color; }
)";
}  // namespace

Ref<Shader> BuiltInShader(std::string_view name) {
    if (name == "Engine/Copy") return Shader::FromText(kCopy, name);
    if (name == "Engine/Sprite") return Shader::FromText(kSprite, name);
    return nullptr;
}
