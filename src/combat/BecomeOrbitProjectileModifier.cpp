/*
 * Gives the CLASS macro the base and all six orbit settings.
 */
#include "combat/BecomeOrbitProjectileModifier.h"

CLASS(BecomeOrbitProjectileModifier, OrvikBehaviour, MinRadius, MaxRadius, OrbitGroup, SpawnVFXElapsedTimer, RespawnVFX,
      TriggerOnBounce);
