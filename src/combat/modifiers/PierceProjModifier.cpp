/*
 * Remembers the penetration on spawning and restores it on despawning, so that a reused projectile
 * starts afresh, with no boss hits counted.
 */
#include "combat/modifiers/PierceProjModifier.h"

CLASS(PierceProjModifier, Component, penetration, penetratesBreakables, preventPenetrationOfActors, BeastModeLevel,
      UsesMaxBossImpacts, MaxBossImpacts);

void PierceProjModifier::OnSpawned() {
    m_cachedPenetration = penetration;
    m_bossImpacts = 0;
}
void PierceProjModifier::OnDespawned() { penetration = m_cachedPenetration; }

// With a maximum of 3, the third hit returns true; without UsesMaxBossImpacts nothing is counted.
bool PierceProjModifier::HandleBossImpact() { return UsesMaxBossImpacts && ++m_bossImpacts >= MaxBossImpacts; }
