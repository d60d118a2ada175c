/*
 * Lists for the CLASS macro what goop a projectile or beam leaves and when. The settings are
 * grouped by occasion, in flight, on collision and at a beam's end, each with a radius of its own,
 * and a synergy or an initial delay can be set as a condition.
 */
#include "combat/GoopModifier.h"

#include "items/CustomSynergyType.h"
CLASS(GoopModifier, OrvikBehaviour, goopDefinition, IsSynergyContingent, RequiredSynergy, SpawnGoopInFlight,
      InFlightSpawnFrequency, InFlightSpawnRadius, SpawnGoopOnCollision, OnlyGoopOnEnemyCollision, CollisionSpawnRadius,
      SpawnAtBeamEnd, BeamEndRadius, spawnOffset, UsesInitialDelay, InitialDelay);

DeadlyDeadlyGoopManager* GoopModifier::Manager() { return NotBuiltYet(); }
void GoopModifier::SpawnCollisionGoop(Vector2 pos) { NotBuiltYet(); }
void GoopModifier::SpawnCollisionGoop(CollisionData* lcr) { NotBuiltYet(); }
