/*
 * Checks short-lived effects: bursts of loose particles, objects that end with their particles,
 * marks stuck to a door, and the lines of a charging beam. The particle tests read the system's
 * particles directly, and the others watch through Refs or child counts what appears and vanishes
 * over the frames. Objects whose settings matter at the start are built inactive and switched on
 * last.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "render/spkSprite.h"
#include "render/spkTiledSprite.h"
#include "run/OrvikResources.h"
#include "showroom/HandMadeRoom.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/effects/ParticleKiller.h"
#include "world/effects/PersistentVFXManagerBehaviour.h"
#include "world/effects/RailgunChargeEffectController.h"

// --- Loose particles ---

static ParticleSystem* Sparks() { return GlobalSparksDoer::InitializeParticles({}); }

TEST(EffectsTest, SparksFlyWhereTheyAreAsked) {
    ParticleSystem* system = Sparks();
    GlobalSparksDoer::DoLinearParticleBurst(0, {}, {4, 0}, 0, 5, 0.5f);
    // A burst of zero is allowed and adds nothing.
    EXPECT_EQ(system->ParticleCount(), 0);
    GlobalSparksDoer::DoLinearParticleBurst(4, {}, {4, 0}, 0, 5, 0.5f, 0.25f, 3.0f, Color::Blue());
    ASSERT_EQ(system->ParticleCount(), 4);
    for (int i = 0; i < 4; ++i) {
        const Particle& particle = system->Particles()[i];
        // The four particles share the line from 0 to 4 evenly and sit at 1, 2, 3 and 4, so the
        // end point is used and the start is not.
        EXPECT_NEAR(particle.position.x, i + 1, 1e-5f);
        EXPECT_GE(particle.velocity.Magnitude(), 1.499f);
        EXPECT_LE(particle.velocity.Magnitude(), 4.501f);
        EXPECT_EQ(particle.startSize, 0.25f);
        EXPECT_EQ(particle.remainingLifetime, 3);
    }
    // Without this the four particles of the line would be tested against the centre of the radial
    // burst too.
    system->Clear();
    GlobalSparksDoer::DoRadialParticleBurst(20, {9, 9}, {11, 11}, 0, 2, 0);
    // The middle of the box is 10, 10. A positive product means that a particle moves away from
    // it.
    for (const Particle& particle : system->Particles())
        EXPECT_GT(Vector3::Dot(particle.velocity, particle.position - Vector3(10, 10)), 0);

    GlobalSparksDoer::CleanupOnSceneTransition();
    GlobalSparksDoer::DoSingleParticle({}, {});
    // After the cleanup the new particle no longer reaches the old system, which keeps its 20.
    EXPECT_EQ(system->ParticleCount(), 20);
}

TEST(EffectsTest, ParticleSystemsEndWithTheirParticles) {
    GameObject* effect = GameObject::Create("Puff");
    effect->SetActive(false);
    auto* system = effect->AddComponent<ParticleSystem>();
    system->emits = false;
    effect->AddComponent<ParticleKiller>()->destroyOnNoParticlesRemaining = true;
    GameObject* parent = GameObject::Create("Owner");
    effect->transform()->SetParent(parent->transform());
    effect->SetActive(true);
    Ref<GameObject> alive = effect;
    system->startLifetime = 0.5f;
    // No particle exists during these frames, yet the object must survive them: it may end only
    // after it has had a particle.
    RunFrames(20);
    system->Emit(1);
    RunFrames(45);
    // The object is due to go between 45 and 65 frames after the emission.
    EXPECT_TRUE(alive);
    RunFrames(20);
    EXPECT_FALSE(alive);
}

// --- Effects that stick to something ---

TEST(EffectsTest, FlyOffWhatTheyStickTo) {
    HandMadeRoom::Create(12, 12)->Build();
    auto* door = GameObject::Create("Door")->AddComponent<PersistentVFXManagerBehaviour>();
    door->transform()->SetPosition({6, 6});
    auto stick = [&] {
        GameObject* mark = GameObject::Create("Mark");
        mark->AddComponent<MeshRenderer>();
        mark->AddComponent<spkSprite>();
        mark->AddComponent<ParticleKiller>();
        mark->transform()->SetPosition({6, 6});
        return Ref<GameObject>(mark);
    };
    Ref<GameObject> hole = stick(), stain = stick(), later = stick();
    door->TriggerPersistentVFXClear();  // there is nothing yet
    door->AttachPersistentVFX(hole);
    // The two ways of attaching differ when the door is cleared: this mark is destroyed, while the
    // other is detached and flies off as debris.
    door->AttachDestructibleVFX(stain);
    EXPECT_EQ(hole->transform()->Parent(), door->transform());
    door->TriggerPersistentVFXClear();
    RunFrames();
    EXPECT_FALSE(stain);
    ASSERT_TRUE(hole);
    EXPECT_EQ(hole->transform()->Parent(), nullptr);
    EXPECT_EQ(hole->GetComponent<ParticleKiller>(), nullptr);
    EXPECT_TRUE(hole->GetComponent<DebrisObject>()->HasBeenTriggered());
    // The door has been cleared already, so a destructible mark that arrives now goes within the
    // next frame.
    door->AttachDestructibleVFX(later);
    RunFrames();
    EXPECT_FALSE(later);
}

// --- Charging beams ---

TEST(EffectsTest, ChargeLinesReachTheWallAndConverge) {
    HandMadeRoom::Create(16, 12)->Build();
    GameObject* line = GameObject::Create("Line");
    line->SetActive(false);
    line->AddComponent<MeshRenderer>();
    line->AddComponent<spkTiledSprite>();
    // The copy is made before the controller is added, so the child lines made from the prefab do
    // not start charging themselves.
    GameObject* effect = GameObject::Instantiate(line);
    auto* charge = effect->AddComponent<RailgunChargeEffectController>();
    charge->childLinePrefab = line;
    charge->StopCreatingLinesTime = 2.9f;
    // The prefab becomes active only after the copy, so its own copies are active while the effect
    // still waits for its position.
    line->SetActive(true);
    effect->transform()->SetPosition({10, 5});
    effect->SetActive(true);
    RunFrames(3);
    // From x = 10 to the wall at 15 are 5 units, or 80 pixels at 16 to a unit.
    EXPECT_NEAR(effect->GetComponent<spkTiledSprite>()->dimensions().x, 80, 1.5f);
    ASSERT_EQ(effect->transform()->ChildCount(), 2);
    float first = effect->transform()->Child(0)->LocalPosition().y;
    RunFrames(20);
    EXPECT_LT(effect->transform()->Child(0)->LocalPosition().y, first - 0.5f);
    // These frames go well past the 2.9 seconds in which lines are created, so the count has
    // settled and the first line has reached the middle.
    RunFrames(60 * 4);
    EXPECT_EQ(effect->transform()->ChildCount(), 12);
    EXPECT_NEAR(effect->transform()->Child(0)->LocalPosition().y, 0, 0.05f);
}
