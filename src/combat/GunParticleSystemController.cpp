/*
 * Lists for the CLASS macro the particle system and, for firing and reloading apart, a switch with
 * its smallest and largest count.
 */
#include "combat/GunParticleSystemController.h"

CLASS(GunParticleSystemController, Component, TargetSystem, DoesParticlesOnFire, MinParticlesOnFire, MaxParticlesOnFire,
      DoesParticlesOnReload, MinParticlesOnReload, MaxParticlesOnReload);
