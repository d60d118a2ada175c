#pragma once
#include "bosses/common/ShardsModule.h"
#include "items/active/PlayerItem.h"

class DungeonPlaceableBehaviour;
struct CollisionData;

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
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    void DoEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    void Stir();
    void Open();
    void HatchToVivodi();
    void ReleaseEnemy();
    void CreateRewardItem() const;
    void HandleTriggerCollision(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* collisionData);
    void HandleLevelLoaded(PlayerController* player);
    Routine DelayedProcessing();
    Routine HandleDelayedShards();

    int m_numberElapsedFloors = 0;  // that began while it was held
    bool m_isBroken = false;
    float m_elapsedInFire = 0;
    bool m_coroutineActive = false;
};
