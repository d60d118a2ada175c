/*
 * Names TrailController's base and its fields to the CLASS macro: animations, timers and length
 * limit, the height ramp and the dispersal particles.
 */
#include "combat/TrailController.h"

CLASS(TrailController, OrvikBehaviour, usesStartAnimation, startAnimation, usesAnimation, animation, usesCascadeTimer,
      cascadeTimer, usesSoftMaxLength, softMaxLength, usesGlobalTimer, globalTimer, destroyOnEmpty, FlipUvsY,
      rampHeight, rampStartHeight, rampTime, boneSpawnOffset, UsesDispersalParticles, DispersalDensity,
      DispersalMinCoherency, DispersalMaxCoherency, DispersalParticleSystemPrefab);

void TrailController::DisconnectFromSpecRigidbody() { NotBuiltYet(); }
