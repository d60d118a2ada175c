#pragma once
#include "bosses/ShardsModule.h"
#include "items/PlayerItem.h"

class DungeonPlaceableBehaviour;

// Heals whoever eats it. In a fire it hatches; broken by a shot, it holds the better a thing the longer it was carried.
class TombrelEggItem : public PlayerItem {
public:
    Ref<GameObject> HealVFX;
    std::string GudetamaGuid;  // the enemy in a fresh one
    Ref<DungeonPlaceableBehaviour> BabyVivodiPlaceable;
    float TimeInFireToHatch = 4;
    bool DoShards = false;
    ShardsModule Shards;

    bool CanBeUsed(PlayerController* user) override;
    void Pickup(PlayerController* player) override;

protected:
    void DoEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;
};
