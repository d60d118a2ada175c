/*
 * Empties the manager's manifests of seeded runs through RewardManifest::ClearManifest(); the
 * manifest's own methods and the other two free functions hand over to NotBuiltYet(). CLASS lists
 * no fields for the manifest.
 */
#include "items/FloorRewardManifest.h"

#include "items/RewardManager.h"

CLASS(FloorRewardManifest, Object);

void FloorRewardManifest::Initialize(RewardManager* manager) { NotBuiltYet(); }
void FloorRewardManifest::Reinitialize(RewardManager* manager) { NotBuiltYet(); }
bool FloorRewardManifest::CheckManifestDifferentiator(const PickupObject* testItem) const { return NotBuiltYet(); }
PickupObject* FloorRewardManifest::GetNextBossReward(bool forceGun) { return NotBuiltYet(); }
void FloorRewardManifest::RegisterContents(Chest* source, const std::vector<Ref<PickupObject>>& contents) {
    NotBuiltYet();
}

namespace RewardManifest {
void Initialize(RewardManager* manager) { NotBuiltYet(); }
void Reinitialize(RewardManager* manager) { NotBuiltYet(); }
// Clears the whole collection, not one floor's entry. The manager must not be null.
void ClearManifest(RewardManager* manager) { manager->SeededRunManifests.Clear(); }
}  // namespace RewardManifest
