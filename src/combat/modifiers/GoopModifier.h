/*
 * Declares the component that leaves goop in flight, on collision or at the end of a beam, with
 * separate settings for each and the timers for the flight.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class DeadlyDeadlyGoopManager;
class GoopDefinition;
enum class CustomSynergyType : int;
struct CollisionData;

// Leaves goop under a projectile or a beam.
class GoopModifier : public OrvikBehaviour {
public:
    Ref<GoopDefinition> goopDefinition;
    bool IsSynergyContingent = false;
    CustomSynergyType RequiredSynergy{};
    bool SpawnGoopInFlight = false;
    // An interval in seconds, not a rate: 0.05 means at most 20 lines a second.
    float InFlightSpawnFrequency = 0.05f;
    float InFlightSpawnRadius = 1;
    bool SpawnGoopOnCollision = false;
    bool OnlyGoopOnEnemyCollision = false;
    float CollisionSpawnRadius = 3;
    bool SpawnAtBeamEnd = false;
    float BeamEndRadius = 1;
    Vector2 spawnOffset{0, -0.5f};
    bool UsesInitialDelay = false;
    float InitialDelay = 0.25f;

    // Stays false if IsSynergyContingent is off, so it means something only together with that
    // flag.
    bool SynergyViable = false;  // the synergy that it needs was there at the start
    DeadlyDeadlyGoopManager* Manager();
    void SpawnCollisionGoop(Vector2 pos);
    void SpawnCollisionGoop(CollisionData* lcr);

    void WhenStarted() override;
    void OnSpawned() override;
    void EachFrame() override;

private:
    void FreezeIfIcy(Vector2 center, float radius);

    // Seconds since the spawn, measured against InitialDelay.
    float m_totalElapsed = 0;
    float elapsed = 0;  // since the last line
    // Empty from the spawn until the first frame in flight.
    std::optional<Vector2> m_lastPosition;
    Ref<DeadlyDeadlyGoopManager> m_manager;
};
