/*
 * Declares the drill's effects, fallback room, delays and waves. The waves are kept in one list
 * for each quality from D to S.
 */
#include "items/PaydayDrillItem.h"

RECORD(DrillWaveDefinition, MinEnemies, MaxEnemies);
CLASS(PaydayDrillItem, PlayerItem, DrillVFXPrefab, VFXDustPoof, DisappearDrillPoof, GenericFallbackCombatRoom,
      DelayPreExpansion, DelayPostExpansionPreEnemies, D_Quality_Waves, C_Quality_Waves, B_Quality_Waves,
      A_Quality_Waves, S_Quality_Waves);

void PaydayDrillItem::MidGameSerialize(std::vector<Value>& data) { NotBuiltYet(); }
void PaydayDrillItem::MidGameDeserialize(const std::vector<Value>& data) { NotBuiltYet(); }
