/*
 * Registers the thrown goop component with its goop, projectile, synergy and burst settings.
 */
#include "items/ThrownGoopItem.h"

#include "items/CustomSynergyType.h"
CLASS(ThrownGoopItem, Component, goop, goopRadius, CreatesProjectiles, NumProjectiles, SourceProjectile,
      UsesSynergyOverrideProjectile, SynergyToCheck, SynergyProjectile, burstAnim, burstVFX);
