/*
 * Registers the mushroom's settings under the names of its fields.
 */
#include "world/ElectricMushroom.h"

CLASS(ElectricMushroom, DungeonPlaceableBehaviour, ValidIdleAnims, ValidHitAnims, MinEmissive, MaxEmissive,
      PulsesPerSecond, DamageToEnemies, ElectrifyVFX);
