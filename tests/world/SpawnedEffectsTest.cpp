/*
 * Checks effects over time by running a number of frames and reading sizes, material values or
 * meshes. The numbers rest on sixty frames to the second, and the frames add up from one reading
 * to the next. The last test runs a single frame, as there the mesh alone counts.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../render/SpriteKit.h"
#include "combat/modifiers/LineReticleController.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "render/spkSlicedSprite.h"

TEST(SpawnedEffectsTest, ReticlesGrowAndWithdrawToTheirTip) {
    GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
    Ref<GameObject> object = GameObject::Create("Reticle");
    auto* sprite = spkBaseSprite::AddComponent<spkSlicedSprite>(object, MakeCollection(1), 0);
    auto* reticle = object->AddComponent<LineReticleController>();
    reticle->MinLength = 2;
    reticle->Speed = 20;
    // Turned by 90 degrees, so its length runs up the y axis from 1, and at the full length of 10
    // the tip lies at 11.
    reticle->Init({1, 1, 0}, Quaternion::Euler(0, 0, 90), 10);
    // The sprite measures itself in pixels, sixteen to a unit.
    auto lengthAfter = [&](int frames) {
        RunFrames(frames);
        return sprite->dimensions().x / 16;
    };
    auto tip = [&] { return object->transform()->Position().y + sprite->dimensions().x / 16; };
    // Twelve frames are 0.2 seconds: from 2 it grows by 20 * 0.2 = 4 to about 6. Thirty more would
    // carry it well past 10, where it has to stop.
    EXPECT_NEAR(lengthAfter(12), 6, 0.4f);
    EXPECT_EQ(lengthAfter(30), 10);
    reticle->Cleanup();
    EXPECT_NEAR(lengthAfter(12), 6, 0.4f);
    // While it shrinks, the near end moves and the tip stays at 11. Checking the length alone
    // would miss a reticle that withdrew the other way.
    EXPECT_NEAR(tip(), 11, 0.001f);
    RunFrames(15);
    EXPECT_FALSE(object);
}

TEST(SpawnedEffectsTest, CirclesGrowAndPulse) {
    GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
    GameObject* object = GameObject::Instantiate(LoadTemplate("components: [MeshRenderer, MagicCircleHelper]"));
    auto* renderer = object->GetComponent<MeshRenderer>();
    renderer->mesh = New<Mesh>();
    renderer->mesh->SetRectangle({0, 0, 1, 1}, {0.25f, 0.5f, 0.25f, 0.5f}, Color::White());
    renderer->sharedMaterials = {New<Material>(Shader::Find("Orvik/Effects/MagicCircle"))};
    auto valueAfter = [&](int frames, const char* property) {
        RunFrames(frames);
        return renderer->SharedMaterial()->GetFloat(property);
    };
    EXPECT_NEAR(valueAfter(30, "_RadialFade"), 0.5f, 0.02f);
    // The rectangle is given as corner and size, the material gets corner and corner: 0.25 + 0.25
    // = 0.5 and 0.5 + 0.5 = 1.
    EXPECT_EQ(renderer->SharedMaterial()->GetVector("_UVMinMax"), Vector4(0.25f, 0.5f, 0.5f, 1));
    EXPECT_NEAR(valueAfter(30, "_Brightness"), 1, 0.02f);
    // The frames add up: this is read two seconds after the start, not one.
    EXPECT_NEAR(valueAfter(60, "_EmissivePower"), 50, 2);
}

TEST(SpawnedEffectsTest, VolumesAreMadeOfSlices) {
    GameObject* object = GameObject::Instantiate(LoadTemplate(R"(
components:
  - SlicedVolume: {cloudMaterial: {type: Material}, shadowCaster: true, generateNewSlices: true, dimensions: [10, 5, 10]}
)"));
    RunFrames();
    auto meshOf = [&](const char* child) {
        return object->transform()->Find(child)->GetComponent<MeshRenderer>()->mesh.Get();
    };
    const Mesh* clouds = meshOf("Clouds");
    // A slice is a grid of three by three points, so 225 points make 25 slices. Four squares of
    // two triangles need 24 indices, and 25 * 24 = 600.
    EXPECT_EQ(clouds->Vertices().size(), 225u);
    EXPECT_EQ(clouds->Triangles().size(), 600u);
    EXPECT_EQ(clouds->GetBounds().Size(), Vector3(10, 5, 10));
    EXPECT_EQ(clouds->Vertices()[0].color.a, 0);
    // Nine points to a slice, so this is the first point of slice 12, the middle one of 0 to 24.
    // The clouds are clear at the outer slice and dense here.
    EXPECT_GT(clouds->Vertices()[12 * 9].color.a, 230);
    // Directions are packed into signed bytes, where 127 stands for 1: the normal points up, the
    // tangent along x.
    EXPECT_EQ(clouds->Vertices()[0].normal[1], 127);
    EXPECT_EQ(clouds->Vertices()[0].tangent[0], 127);
    EXPECT_EQ(meshOf("Shadow Caster")->Vertices().size(), 9u);
}
