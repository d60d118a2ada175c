/*
 * Holds the settings of the drill: its effects, a fallback room, two delays and the enemy waves.
 * Each quality from D to S has its own vector of waves, so the tiers can differ in the number of
 * waves as well as in their size.
 */
#pragma once
#include "items/IPaydayItem.h"
#include "items/PlayerItem.h"
#include "world/VFXPool.h"

// Held only through a Ref, so the declaration is enough.
class PrototypeDungeonRoom;

struct DrillWaveDefinition {
    int MinEnemies = 0;
    int MaxEnemies = 0;
};

// Drills a chest open while enemies come in waves. Times are seconds.
class PaydayDrillItem : public PlayerItem, public IPaydayItem {
public:
    Ref<GameObject> DrillVFXPrefab;
    VFXPool VFXDustPoof;
    VFXPool DisappearDrillPoof;
    Ref<PrototypeDungeonRoom> GenericFallbackCombatRoom;
    float DelayPreExpansion = 2.5f;
    float DelayPostExpansionPreEnemies = 2;
    std::vector<DrillWaveDefinition> D_Quality_Waves;
    std::vector<DrillWaveDefinition> C_Quality_Waves;
    std::vector<DrillWaveDefinition> B_Quality_Waves;
    std::vector<DrillWaveDefinition> A_Quality_Waves;
    std::vector<DrillWaveDefinition> S_Quality_Waves;

    void MidGameSerialize(std::vector<Value>& data) override;
    void MidGameDeserialize(const std::vector<Value>& data) override;
};
