/*
 * Names ProximityMine and all its fields to CLASS; the include supplies the enum that the header
 * only declares.
 */
#include "items/ProximityMine.h"

#include "items/CustomSynergyType.h"
CLASS(ProximityMine, Component, explosionData, explosionStyle, detectRadius, explosionDelay, usesCustomExplosionDelay,
      customExplosionDelay, deployAnimName, idleAnimName, explodeAnimName, MovesTowardEnemies, HomingTriggeredOnSynergy,
      TriggerSynergy, HomingRadius, HomingSpeed, HomingDelay);
