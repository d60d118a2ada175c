/*
 * Names the settings that a black hole adds to SpawnObjectItem, in the order in which the class
 * declares them, from its intro to its synergy effects.
 */
#include "items/BlackHoleDoer.h"

#include "items/CustomSynergyType.h"
CLASS(BlackHoleDoer, SpawnObjectItem, introStyle, introDuration, coreDuration, damageRadius, radius, gravitationalForce,
      gravitationalForceActors, affectsBullets, destroysBullets, affectsDebris, destroysDebris, affectsEnemies,
      damageToEnemiesPerSecond, affectsPlayer, damageToPlayerPerSecond, outroStyle, outroDuration, novaForce,
      distortStrength, distortTimeScale, distortRadiusFactor, HasHellSynergy, HellSynergy, HellSynergyVFX,
      OuterLimitsVFX, OuterLimitsDamageVFX);
