/*
 * Lists for the CLASS macro the two switches, for the explosion and the distortion wave, with the
 * data that belongs to each.
 */
#include "combat/ExplosiveModifier.h"

CLASS(ExplosiveModifier, OrvikBehaviour, doExplosion, explosionData, doDistortionWave, distortionIntensity,
      distortionRadius, maxDistortionRadius, distortionDuration, IgnoreQueues);

void ExplosiveModifier::Explode(Vector2 sourceNormal, bool ignoreDamageCaps, CollisionData* cd) { NotBuiltYet(); }
