/*
 * Gives particles a known place and speed, calls the controllers by hand and compares the result.
 * No frames run, so nothing but the controller under test changes the particles.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/gfx/ParticleSystem.h"
#include "world/effects/EmbersController.h"
#include "world/effects/RedMatterParticleController.h"

// Particles that only their controllers move.
static ParticleSystem* StillSystem() {
    GameObject* object = GameObject::Create("Particles");
    auto* system = object->AddComponent<ParticleSystem>();
    system->space = ParticleSpace::World;
    system->emits = false;
    return system;
}
static Particle& Add(ParticleSystem* system, Vector3 position, Vector3 velocity) {
    Particle particle;
    particle.position = position;
    particle.velocity = velocity;
    particle.startLifetime = particle.remainingLifetime = 4;
    system->Emit(particle);
    // Use the reference before the next Add, which may move the list as it grows.
    return system->Particles().back();
}

TEST(ParticleSteeringTest, EmbersSwirlAroundTheGridAndListedVortices) {
    ParticleSystem* system = StillSystem();
    auto* embers = system->gameObject()->AddComponent<EmbersController>();
    Add(system, {4, 2}, {3, 3, 1});
    embers->EachFrame();
    EXPECT_EQ(system->Particles()[0].velocity, Vector3(0, 0, 1));  // in the middle of a vortex
    // The centre is (4, 1) and the particle is one unit above it. With a reach of 2 that leaves
    // half of the speed of 6, so 3, which clockwise points to the right. The depth speed of 1
    // stays.
    embers->AdditionalVortices = {{4, 1, 2, 6}};
    embers->EachFrame();
    EXPECT_EQ(system->Particles()[0].velocity, Vector3(3, 0, 1));  // clockwise, at half its reach
}

TEST(ParticleSteeringTest, RedMatterComesUnderTheSwayOfItsTarget) {
    ParticleSystem* system = StillSystem();
    auto* matter = system->gameObject()->AddComponent<RedMatterParticleController>();
    Add(system, {}, {0, 2});
    // This one has half a second left of its four, so it is old, while the first is fresh.
    Add(system, {}, {0, 2}).remainingLifetime = 0.5f;
    Add(system, {9.5f, 0}, {0, 2}).remainingLifetime = 2;
    matter->ProcessParticles();
    EXPECT_EQ(system->Particles()[1].velocity, Vector3(0, 2));  // without a target
    GameObject* target = GameObject::Create("Target");
    target->transform()->SetPosition({10, 0});
    matter->target = target->transform();
    matter->ProcessParticles();
    EXPECT_EQ(system->Particles()[0].velocity, Vector3(0, 2));
    // Only the old particle is drawn to the target; the fresh one above keeps its course.
    EXPECT_EQ(system->Particles()[1].velocity, Vector3(100, 0));
    // Half a unit from the target, a particle loses a tenth of a second of its life in this step,
    // from 2 to 1.9.
    EXPECT_FLOAT_EQ(system->Particles()[2].remainingLifetime, 1.9f);
}
