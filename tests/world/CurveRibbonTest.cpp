/*
 * Builds a ribbon mesh from four curve points, then lets a balloon and a scarf follow actors of
 * the arena. Both follower tests bind to a wearer, run frames until things settle, move the
 * follower away and look where it ends up. The tolerances are wide because only the neighbourhood
 * of the resting place matters.
 */
#include "world/effects/CurveRibbon.h"

#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "world/effects/BalloonAttachmentDoer.h"
#include "world/effects/ScarfAttachmentDoer.h"

class CurveRibbonTest : public Arena {};

TEST_F(CurveRibbonTest, LiesAcrossItsCurve) {
    CurveRibbon* ribbon = CurveRibbon::Create("string", nullptr, 0);
    ribbon->BuildMeshAlongCurve({0, 0}, {1, 0}, {2, 0}, {3, 0}, {.startWidth = 1, .endWidth = 2});
    const std::vector<Vertex>& vertices = ribbon->renderer->mesh->Vertices();
    // Two vertices lie across the curve at each of ten places, so the last pair starts at index
    // 18.
    ASSERT_EQ(vertices.size(), 20u);
    EXPECT_EQ(vertices[0].position, Vector3(0, 1, 1));
    // A width of 1 reaches 1 to either side of the curve, and z takes the same value as y.
    EXPECT_EQ(vertices[1].position, Vector3(0, -1, -1));
    EXPECT_EQ(vertices[18].position, Vector3(3, 2, 2));
}

TEST_F(CurveRibbonTest, BalloonsFollowTheLivingOnly) {
    AIActor* enemy = MakeEnemy({-4, 0});
    GameObject* balloon = GameObject::Instantiate(
        LoadTemplate("components: [spkSprite: {collection: Effects/Bursts, spriteName: dust_001}, "
                     "BalloonAttachmentDoer: {}]"));
    balloon->GetComponent<BalloonAttachmentDoer>()->Initialize(enemy);
    balloon->transform()->SetPosition(balloon->transform()->Position() + Vector3(8, 0, 0));
    RunFrames(120);
    Vector2 offset = balloon->transform()->Position() - enemy->transform()->Position();
    EXPECT_NEAR(offset.x, 0.75f, 0.5f);
    EXPECT_NEAR(offset.y, 1.7f, 0.5f);
    // The Ref turns false once the balloon is destroyed, when the raw pointer could no longer be
    // used.
    Ref<GameObject> known = balloon;
    enemy->healthHaver()->ApplyDamage(1000, {}, "test");
    RunFrames(2);
    EXPECT_FALSE(known);
}

TEST_F(CurveRibbonTest, ScarvesTrailBehindTheirWearer) {
    auto* scarf = GameObject::Create("Scarf")->AddComponent<ScarfAttachmentDoer>();
    scarf->Initialize(player);
    RunFrames(120);
    EXPECT_NEAR(std::abs(scarf->transform()->Position().x - center.x), 1.5f, 1);
    scarf->transform()->SetPosition(Vector3(100, 100, 0));
    // A single frame is all it gets, so a scarf this far away has to jump back instead of
    // trailing.
    RunFrames();
    EXPECT_LT(Vector2::Distance(scarf->transform()->Position(), center), 4);
}
