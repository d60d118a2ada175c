/*
 * Counts, moves and draws particles over a known number of frames, at 60 frames a second, so that
 * each expected number can be worked out by hand. Add makes a system that emits nothing by itself,
 * and Resting makes a particle without a speed; a test then turns on just what it measures. Frames
 * drive the systems, except where Simulate advances them by hand.
 */
#include "engine/gfx/ParticleSystem.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/ParticleSystemRenderer.h"

namespace {
ParticleSystem* Add(Transform* parent = nullptr) {
    auto* system = GameObject::Create("Sparks", parent)->AddComponent<ParticleSystem>();
    system->emissionRate = 0;
    return system;
}

Particle Resting(Vector3 position, float lifetime) {
    Particle particle;
    particle.position = position;
    // The lifetime left isn't set here. Emit starts it from this value, as a particle of 10
    // seconds has 9 left after one simulated second.
    particle.startLifetime = lifetime;
    return particle;
}
}  // namespace

TEST(ParticleSystemTest, EmitsByItsRateAndBursts) {
    ParticleSystem* system = Add();
    system->emissionRate = 30;
    system->startLifetime = {0.5f, 0.6f};
    system->loops = false;
    system->duration = 1;
    system->bursts = {{0, 7}, {0.5f, {2, 4}}};
    RunFrames(2);
    // Seven come from the burst at 0, and one from the rate: 30 a second for 2/60 of a second.
    EXPECT_EQ(system->ParticleCount(), 8);
    RunFrames(26);
    // After 28 frames the rate has given 14, which makes 21 with the burst. The second burst, at
    // 0.5 seconds, is still ahead, and no particle has reached the shortest lifetime.
    EXPECT_EQ(system->ParticleCount(), 21);
    system->emits = false;
    RunFrames(10);
    // At 38 frames, 0.63 seconds, the first burst is gone, as its particles live 0.6 seconds at
    // most. That leaves 14 or fewer, provided that the second burst was held back.
    EXPECT_LT(system->ParticleCount(), 15);
    system->emits = true;
    RunFrames(60);
    // The last particle can begin at 1 second and live 0.6 more. Frame 98 is at 1.63 seconds, just
    // past that.
    EXPECT_FALSE(system->IsAlive());

    system->loops = true;
    system->Play();
    system->Stop();
    // 40 frames are longer than the longest lifetime, so whatever Play let out before Stop has
    // died too.
    RunFrames(40);
    EXPECT_FALSE(system->IsAlive());
}

TEST(ParticleSystemTest, ParticlesCanBeSteered) {
    ParticleSystem* system = Add();
    system->maxParticles = 3;
    // The last two are refused once three exist, so those at x = 0, 1 and 2 remain.
    for (int i = 0; i < 5; ++i) system->Emit(Resting({static_cast<float>(i), 0}, 0.2f));
    ASSERT_EQ(system->ParticleCount(), 3);
    // A particle without time left is removed in the next frame. The one from x = 2 then moves up
    // to index 1, where it is looked for below.
    system->Particles()[1].remainingLifetime = 0;
    for (Particle& particle : system->Particles()) particle.velocity.y = 6;
    RunFrames(5);
    ASSERT_EQ(system->ParticleCount(), 2);
    // Five frames at a speed of 6 make 6 * 5 / 60 = 0.5.
    EXPECT_EQ(system->Particles()[1].position, Vector3(2, 0.5f));
    RunFrames(8);
    EXPECT_EQ(system->ParticleCount(), 0);

    system->Emit(Resting({}, 1));
    system->gameObject()->SetActive(false);
    EXPECT_EQ(system->ParticleCount(), 0);
}

TEST(ParticleSystemTest, AdvancesByHandWhileTheGameStandsStill) {
    ParticleSystem* system = Add();
    // An object without a system lies between the two, so Simulate has to look through all levels
    // below and not just at direct children.
    ParticleSystem* below = Add(GameObject::Create("Between", system->transform())->transform());
    below->emissionRate = 20;
    system->Emit(Resting({}, 10));
    Time::SetTimeScale(0);
    RunFrames(5);
    EXPECT_EQ(below->ParticleCount(), 0);
    system->Simulate(1);
    // One second at 20 a second. The call works although the time scale is 0.
    EXPECT_EQ(below->ParticleCount(), 20);
    EXPECT_NEAR(system->Particles()[0].remainingLifetime, 9, 0.001);

    Time::SetTimeScale(1);
    RunFrames(30);
    EXPECT_EQ(below->ParticleCount(), 20);  // until it is played again
    below->Play();
    RunFrames(30);
    // Half a second of playing adds 10 to the 20, which are all still alive.
    EXPECT_EQ(below->ParticleCount(), 30);
    // With false, the systems below keep their particles.
    system->Clear(false);
    EXPECT_EQ(system->ParticleCount(), 0);
    EXPECT_EQ(below->ParticleCount(), 30);
}

TEST(ParticleSystemTest, StartsInItsShape) {
    ParticleSystem* system = Add();
    system->transform()->SetPosition({10, 0});
    system->transform()->SetEulerAngles({-90, 0, 0});  // forward is up in the world
    system->startSpeed = 2;
    // Uneven on purpose: the width of 4 tells a box, which reaches half of it from the middle,
    // from a circle or sphere, which reach all of it.
    system->shapeScale = {4, 2, 0.5f};
    for (ParticleShape shape :
         {ParticleShape::Point, ParticleShape::Circle, ParticleShape::Sphere, ParticleShape::Box}) {
        SCOPED_TRACE(ToText(shape));
        system->shape = shape;
        system->shapeAngle = 0;
        // In world space the particles hold world coordinates, so the place of the system, x = 10,
        // is subtracted below.
        system->space = ParticleSpace::World;
        system->Clear();
        system->Emit(800);
        float reach = 0;
        for (const Particle& particle : system->Particles()) {
            EXPECT_NEAR(particle.velocity.Magnitude(), 2, 0.001);
            reach = std::max(reach, std::abs(particle.position.x - 10));
        }
        bool isPoint = shape == ParticleShape::Point, isBox = shape == ParticleShape::Box;
        // A point must be exact. The others get a tolerance of 0.5, since 800 particles needn't
        // touch the very edge.
        EXPECT_NEAR(reach, isPoint ? 0 : isBox ? 2 : 4, isPoint ? 0 : 0.5);
        // With an angle of 0 these two shapes send particles straight forward, which is up here,
        // at the start speed of 2.
        if (isPoint || isBox) EXPECT_EQ(system->Particles()[0].velocity, Vector3(0, 2));
    }
}

TEST(ParticleSystemTest, DrawsParticlesWhereTheyAre) {
    Display::Open({.kind = DisplayKind::Offscreen, .width = 160, .height = 90});
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->transform()->SetPosition({0, 0, -10});
    // Half the height is 4.5 units, so 9 units fill 90 pixels: ten pixels for a unit, with the
    // world's origin at pixel 80, 45. The function at() relies on this.
    camera->orthographicSize = 4.5f;

    ParticleSystem* system = Add();
    auto* renderer = system->gameObject()->AddComponent<ParticleSystemRenderer>();
    renderer->SetSharedMaterial(New<Material>(Shader::Find("Engine/Sprite")));
    system->transform()->SetPosition({2, 0});
    system->transform()->SetEulerAngles({-90, 0, 0});
    system->colorOverLifetime.keys = {{0, Color::Red()}, {1, Color::Red()}};
    // The place is local to the system. Its z of 2 points up after the turn, so the particle
    // appears at (2 + 1, 2) = (3, 2). It is one unit wide and covers x from 2.5 to 3.5, which is
    // why 3.6 is black.
    system->Emit(Resting({1, 0, 2}, 1));
    RunFrames(2);
    auto at = [](float x, float y) {
        return RenderTarget::Screen()->Pixel(80 + static_cast<int>(x * 10), 45 + static_cast<int>(y * 10));
    };
    EXPECT_EQ(at(3.4f, 2.4f), Color32(255, 0, 0));
    EXPECT_EQ(at(2.6f, 1.6f), Color32(255, 0, 0));
    EXPECT_EQ(at(3.6f, 2), Color32(0, 0, 0));
    EXPECT_TRUE(renderer->IsVisible());
    Display::Close();
}
