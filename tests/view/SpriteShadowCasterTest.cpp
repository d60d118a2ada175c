/*
 * Checks the shadow that a SpriteShadowCaster makes from a sprite near it. The caster, the camera
 * and a sprite with a collider are set up by hand, then the sprite is moved and the bounds of the
 * shadow's mesh are compared with the expected stretch. At the end the sprite is disabled, and the
 * shadow's object must go with it.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../render/SpriteKit.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"

TEST(SpriteShadowCasterTest, StretchesThePictureAwayFromTheLight) {
    GameObject::Create("Main Camera")->AddComponent<Camera>()->transform()->SetPosition({0, 0, -10});
    GameObject::Instantiate(LoadTemplate(R"(
components: [SpriteShadowCaster: {radius: 10, material: {type: Material, shader: spk/BlendVertexColor}}]
)"));
    spkSprite* sprite = AddSprite(MakeCollection(1), {0, 4});
    sprite->gameObject()->SetName("PlayerSprite");
    sprite->gameObject()->AddComponent<SphereCollider>();
    auto findShadow = [] {
        GameObject* shadow = FindObject("Shadow");
        // With no shadow this gives empty bounds, so the test fails in its comparisons instead of
        // reading through a null pointer.
        return shadow ? shadow->GetComponent<MeshRenderer>()->mesh->GetBounds() : Bounds();
    };
    struct {
        // The shadow begins at the sprite's y and ends 1.4 times as far from the light: 4 * 1.4 =
        // 5.6 and -2 * 1.4 = -2.8. Below the light the end is the smaller number, which is why the
        // checks sort the two.
        float y, start, end;
    } cases[] = {{4, 4, 5.6f}, {-2, -2, -2.8f}};  // the higher the farther away
    for (auto [y, start, end] : cases) {
        sprite->gameObject()->transform()->SetPosition({0, y, 0});
        RunFrames(2);
        Bounds shadow = findShadow();
        EXPECT_NEAR(shadow.Min().y, std::min(start, end), 0.1f);
        EXPECT_NEAR(shadow.Max().y, std::max(start, end), 0.1f);
        // The sprite is straight above or below the light, so its shadow must not lean to either
        // side.
        EXPECT_NEAR(shadow.center.x, 0, 0.001f);
    }
    sprite->SetEnabled(false);
    RunFrames(2);
    EXPECT_FALSE(FindObject("Shadow"));
}
