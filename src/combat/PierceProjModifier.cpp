/*
 * Counts impacts on bosses and tells the caller when the allowed number is reached.
 */
#include "combat/PierceProjModifier.h"

CLASS(PierceProjModifier, Component, penetration, penetratesBreakables, preventPenetrationOfActors, BeastModeLevel,
      UsesMaxBossImpacts, MaxBossImpacts);

// The && stops early, so impacts are counted only while UsesMaxBossImpacts is set. With
// MaxBossImpacts at 2, the first call gives false and the second true; later calls stay true.
bool PierceProjModifier::HandleBossImpact() { return UsesMaxBossImpacts && ++m_bossImpacts >= MaxBossImpacts; }
