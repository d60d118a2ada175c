/*
 * Draws one white pixel through a small shader and reads the colour back, so a value counts as
 * working when it reaches the pixel and not just the material. Values come from three places: the
 * shader's defaults, the material's own settings and the values shared by all shaders. Drawing
 * needs an open Display; reading values does not.
 */
#include "engine/gfx/Material.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Graphics.h"

namespace {
constexpr std::string_view kShader = R"(
keywords: [TINT_ON, FLIP_ON]
properties: {_MainTex: white, _Color: [1, 0, 0, 1], _Power: 2}
passes:
  - blend: None
    fragment: |
      uniform vec4 _Everywhere;
      void main() {
          fragColor = _Color;
      #ifdef TINT_ON
          fragColor.g = _Power;
      #endif
          fragColor += _Everywhere;
      }
)";
}

TEST(MaterialTest, FindsValuesInTheirOrder) {
    Ref<Material> material = New<Material>(Shader::FromText(kShader, "Test.shader"));
    EXPECT_EQ(material->GetFloat("_Power"), 2);
    EXPECT_TRUE(material->HasProperty("_Power"));
    EXPECT_FALSE(material->HasProperty("_Strength"));
    EXPECT_EQ(material->MainTexture(), Texture::White());
    material->SetFloat("_Power", 1);
    Ref<Material> copy = material->Copy();
    // The copy has values of its own: the 0.2 set here must leave the 1 of the original as it is.
    copy->SetFloat("_Power", 0.2f);
    copy->EnableKeyword("TINT_ON");
    EXPECT_EQ(material->GetFloat("_Power"), 1);

    Display::Open({.kind = DisplayKind::Offscreen});
    Ref<RenderTarget> target = RenderTarget::Take(1, 1);
    auto draw = [&](Material* with) {
        Graphics::Copy(Texture::White(), target, with);
        return target->Pixel(0, 0);
    };
    EXPECT_EQ(draw(material), Color32(255, 0, 0));
    // TINT_ON puts _Power into green: 0.2 of 255 is 51. The original lacks the keyword and stays
    // plain red.
    EXPECT_EQ(draw(copy), Color32(255, 51, 0));
    GlobalShaderValues().SetVector("_Everywhere", {0, 0, 1, 0});
    EXPECT_EQ(draw(copy), Color32(255, 51, 255));
    GlobalShaderValues().Clear();
    copy->shader = nullptr;
    // The pixel still holds the colour of the draw before. Had the copy been drawn, blue would be
    // 0, since the shared values were cleared.
    EXPECT_EQ(draw(copy), Color32(255, 51, 255));  // nothing is drawn
    Display::Close();
}

TEST(MaterialTest, ReportsBadShaders) {
    EXPECT_EQ(Shader::Find("No/Such"), nullptr);
    ExpectError("Bad.shader:2: BlendMode has no 'Sparkle'");
    EXPECT_THROW(Shader::FromText("passes:\n  - blend: Sparkle", "Bad.shader"), DataError);

    Display::Open({.kind = DisplayKind::Offscreen});
    Ref<Shader> shader = Shader::FromText("passes: [{fragment: 'void main() { nonsense }'}]", "Bad.shader");
    ExpectError("fragment stage of the shader 'Bad.shader' doesn't compile");
    Ref<RenderTarget> target = RenderTarget::Take(1, 1);
    for (int i = 0; i < 2; ++i) Graphics::Copy(Texture::White(), target, New<Material>(shader));
    Display::Close();
}
