/*
 * Registers the asset with its data points for ammo, damage and cooldown.
 */
#include "combat/ProceduralGunData.h"

CLASS(ProceduralGunData, Asset, ammoData, damageData, cooldownData);
