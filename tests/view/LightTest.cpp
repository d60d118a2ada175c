/*
 * Checks the lights: the recolouring of red ones, shadows that come and go with the lighting
 * quality, flashes, pulses, intensity curves and the player's light that ends at walls. The tests
 * build their objects by hand instead of loading a level, run a counted number of frames and
 * compare the result with what the time passed should give. Lighting quality is a shared option,
 * so the shadow tests set it before they make a light.
 */
#include "engine/gfx/Light.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIBulletBank.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/Pixelator.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "view/lights/LightPulser.h"
#include "view/lights/PlayerLightController.h"
#include "view/lights/ShadowSystem.h"
#include "view/lights/SimpleLightIntensityCurve.h"

TEST(LightTest, RedLightsBecomeWhite) {
    struct Case {
        Color32 light, shown;
    };
    // Strong red alone isn't enough: 230 with 40 and 40 turns white at the same brightness, while
    // 230 with 120 and 90 keeps its colour, and so does a red of 200.
    for (const Case& c : {Case{{230, 40, 40}, {230, 230, 230}}, Case{{230, 120, 90}, {230, 120, 90}},
                          Case{{200, 10, 10}, {200, 10, 10}}})
        EXPECT_EQ(Color32(ShadowSystem::ExcludeRedColor(c.light)), c.shown);
}

class ShadowSystemTest : public testing::Test {
protected:
    using Quality = GameOptions::GenericHighMedLowOption;

    ShadowSystemTest() { GameManager::EnsureExistence(); }

    // Beside the engine's light that it takes over.
    ShadowSystem* MakeLight() {
        GameObject* whole = GameObject::Create("Light");
        // The parent is inactive while the parts are put together, so that, as in Unity, the
        // components wake only when it is switched on and find their camera, shader and size
        // already set.
        whole->SetActive(false);
        engineLight = GameObject::Create("Engine light", whole->transform())->AddComponent<Light>();
        engineLight->range = 7;
        GameObject* object = GameObject::Create("Shadows", whole->transform());
        object->AddComponent<MeshRenderer>()->SetSharedMaterial(New<Material>(Shader::Find("spk/BlendVertexColor")));
        auto* light = object->AddComponent<ShadowSystem>();
        light->shadowCamera = GameObject::Create("Camera", object->transform())->AddComponent<Camera>();
        light->shadowCamera->SetEnabled(false);
        light->lightDistanceShader = Shader::Find("spk/BlendVertexColor");
        // Not a power of two on purpose: the light is expected to raise it to 512.
        light->shadowMapSize = 300;
        whole->SetActive(true);
        return light;
    }

    Ref<Light> engineLight;
};

TEST_F(ShadowSystemTest, LowQualityPutsShadowsAwayAndHigherQualityBringsThemBack) {
    GameManager::Options()->m_lightingQuality = Quality::HIGH;
    ShadowSystem* light = MakeLight();
    GameObject* whole = light->transform()->Parent()->gameObject();
    RunFrames(2);
    EXPECT_EQ(light->uLightRange, 7);
    EXPECT_FALSE(engineLight);
    EXPECT_EQ(light->shadowMapSize, 512);
    EXPECT_TRUE(light->renderer()->IsEnabled());
    EXPECT_FALSE(light->IsDirty);

    GameManager::Options()->m_lightingQuality = Quality::LOW;
    // The option is written straight into its field, so the lights have to be told. The static
    // call also reaches a light whose whole object has been switched off, which brings it back
    // further down.
    ShadowSystem::ForceAllLightsUpdate();
    RunFrames();
    EXPECT_FALSE(whole->IsActive());
    EXPECT_TRUE(ShadowSystem::DisabledLightsRequireBoost);

    GameManager::Options()->m_lightingQuality = Quality::HIGH;
    ShadowSystem::ForceAllLightsUpdate();
    RunFrames();
    EXPECT_TRUE(whole->IsActive());
    EXPECT_FALSE(light->IsDirty);
    EXPECT_FALSE(ShadowSystem::DisabledLightsRequireBoost);
}

TEST_F(ShadowSystemTest, DrawsThreeChangedLightsAFrame) {
    GameManager::Options()->m_lightingQuality = Quality::HIGH;
    std::vector<ShadowSystem*> lights;
    for (int i = 0; i < 4; ++i) lights.push_back(MakeLight());
    auto countDirty = [&] { return std::ranges::count_if(lights, [](ShadowSystem* light) { return light->IsDirty; }); };
    RunFrames(3);
    // All four are marked at once after they have settled. Three are drawn in the next frame,
    // which leaves one, and the frame after that draws the last.
    for (ShadowSystem* light : lights) light->IsDirty = true;
    RunFrames();
    EXPECT_EQ(countDirty(), 1);
    RunFrames();
    EXPECT_EQ(countDirty(), 0);
}

TEST(AdditionalOrvikLightTest, FlashesWhenItsBulletBankFires) {
    GameObject* object = GameObject::Create("Cannon");
    object->AddComponent<EarlyUpdater>();
    auto* light = object->AddComponent<AdditionalOrvikLight>();
    light->BulletBankHoldTime = 0.1f;
    light->BulletBankFadeTime = 0.5f;
    light->BulletBankIntensity = 4;
    light->ManuallyDoBulletSpawnedFade();
    RunFrames(3);
    EXPECT_EQ(light->LightIntensity, 4);
    // From here the light fades from 4 to 0 in 0.5 s, or 30 frames. After 16 of them it is about
    // halfway, near 2, and 20 more go past the end, where it must be exactly 0.
    light->EndEarly();
    RunFrames(16);
    EXPECT_NEAR(light->LightIntensity, 2, 0.2f);
    RunFrames(20);
    EXPECT_EQ(light->LightIntensity, 0);
}

TEST(LightTest, RangesPulseAndIntensitiesFollowTheirCurve) {
    GameObject* object = GameObject::Create("Lamp");
    object->AddComponent<EarlyUpdater>();
    Light* light = object->AddComponent<Light>();
    LightPulser* pulser = object->AddComponent<LightPulser>();
    float least = 100, most = 0;
    for (int i = 0; i < 60; ++i) {
        RunFrames();
        least = std::min(least, light->range);
        most = std::max(most, light->range);
    }
    EXPECT_GE(least, 0.5f);
    EXPECT_LE(most, 3.33f);
    EXPECT_GT(most - least, 2);
    GameObject::Destroy(pulser);

    auto* curve = object->AddComponent<SimpleLightIntensityCurve>();
    curve->MaxIntensity = 2;
    // As in Unity, a key is time, value and the two tangents, so this is a straight line from 0 to
    // 1 within a second. Half a second gives 0.5 * 2 = 1. Past the end the intensity stays at 2
    // and the component removes itself.
    curve->Curve.keys = {{0, 0, 1, 1}, {1, 1, 1, 1}};
    RunFrames(31);
    EXPECT_NEAR(light->intensity, 1, 0.05f);
    RunFrames(40);
    EXPECT_EQ(light->intensity, 2);
    EXPECT_EQ(object->GetComponent<SimpleLightIntensityCurve>(), nullptr);
}

TEST(LightTest, ThePlayersLightEndsAtWalls) {
    GameObject::Create("Wall")->AddComponent<EdgeCollider>()->points = {{3, -20}, {3, 20}};
    auto* shadows = GameObject::Create("Player's light")->AddComponent<PlayerLightController>();
    shadows->resolution = 4;  // up, left, down and right
    RunFrames(2);
    const Mesh& mesh = *shadows->GetComponent<MeshRenderer>()->mesh;
    float reach = 0;
    for (int ray = 0; ray < 4; ++ray) {
        const Vector3 inner = mesh.Vertices()[2 * ray].position, outer = mesh.Vertices()[2 * ray + 1].position;
        // Vertices come in pairs, the inner one first. Only the ray to the right meets the wall at
        // x = 3, and it ends 0.25 behind it, at 3.25; the others reach 10. The outer edge lies at
        // 11 for every ray.
        EXPECT_NEAR(inner.Magnitude(), inner.x > 1 ? 3.25f : 10, 0.01f);
        EXPECT_NEAR(outer.Magnitude(), 11, 0.01f);
        reach = std::max(reach, inner.x);
    }
    EXPECT_NEAR(reach, 3.25f, 0.01f);
    // Four segments of two triangles each make 24 indices, including the segment that joins the
    // last ray to the first.
    EXPECT_EQ(mesh.Triangles().size(), 4u * 6) << "All around";
}
