/*
 * Registers the launcher's settings: how many shards, their force and angles, the templates they
 * come from and the events that set them off.
 */
#include "world/ExplosionDebrisLauncher.h"

CLASS(ExplosionDebrisLauncher, OrvikBehaviour, minShards, maxShards, minExpulsionForce, maxExpulsionForce,
      specifyArcDegrees, arcDegrees, angleVariance, debrisSources, UsesCustomAxialVelocity, CustomAxialVelocity,
      SpecifyActor, LaunchOnActorPreDeath, LaunchOnActorDeath, LaunchOnAnimationEvent, SpecifyAnimator, EventName,
      UseDeathDir);

void ExplosionDebrisLauncher::Launch() { NotBuiltYet(); }
void ExplosionDebrisLauncher::Launch(Vector2 surfaceNormal) { NotBuiltYet(); }
