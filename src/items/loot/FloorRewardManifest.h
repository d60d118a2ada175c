#pragma once
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class Chest;
class FloorRewardData;
class PickupObject;
class RewardManager;

// What a floor of a seeded run gives, drawn before it is played, so that nothing is promised twice.
class FloorRewardManifest : public Object {
public:
    Dictionary<Ref<Chest>, std::vector<Ref<PickupObject>>> PregeneratedChestContents;
    std::vector<Ref<PickupObject>> PregeneratedBossRewards;
    std::vector<Ref<PickupObject>> PregeneratedBossRewardsGunsOnly;
    std::vector<Ref<PickupObject>> OtherRegisteredRewards;

    void Initialize(RewardManager* manager);
    // Forgets all but the boss rewards.
    void Reinitialize(RewardManager* manager);
    bool CheckManifestDifferentiator(const PickupObject* testItem) const;
    // Null when there is none left.
    PickupObject* GetNextBossReward(bool forceGun);
    void RegisterContents(Chest* source, const std::vector<Ref<PickupObject>>& contents);

private:
    size_t m_bossIndex = 0;
    size_t m_bossGunIndex = 0;
};

// The manifests of all floors.
namespace RewardManifest {
void Initialize(RewardManager* manager);
void Reinitialize(RewardManager* manager);
void ClearManifest(RewardManager* manager);
Ref<FloorRewardManifest> GenerateManifestForFloor(RewardManager* manager, const FloorRewardData* sourceData);
void RegenerateManifest(RewardManager* manager, FloorRewardManifest* targetData);
}  // namespace RewardManifest
