#pragma once
#include "items/PassiveItem.h"

// A banner that makes charms last longer and allies hit harder.
class BattleStandardItem : public FlagItem<BattleStandardItem, PassiveItem> {
public:
    float CharmDurationMultiplier = 2;
    float CompanionDamageMultiplier = 2;
    Ref<GameObject> OverheadVFXSprite;

    // Of the item taken last.
    static inline float BattleStandardCharmDurationMultiplier = 2;
    static inline float BattleStandardCompanionDamageMultiplier = 2;

    void Pickup(PlayerController* player) override;
    DebrisObject* Drop(PlayerController* player) override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
