/*
 * Fixes rewards ahead of time, so that bosses hand out what was drawn for them and other code can
 * ask what is already promised. RewardManifest::Initialize generates a manifest for each tileset
 * in the manager's data, and each manifest draws its boss rewards at once. Chest contents are
 * registered separately, chest by chest. Reinitialize drops those contents again but leaves the
 * boss rewards and the places reached in them.
 */
#include "items/loot/FloorRewardManifest.h"

#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"

CLASS(FloorRewardManifest, Object);

void FloorRewardManifest::Initialize(RewardManager* manager) {
    constexpr int kBossRewards = 5;
    auto add = [manager](std::vector<Ref<PickupObject>>& rewards, bool forceGun) {
        if (GameObject* reward = manager->GetRewardObjectForBossSeeded({}, forceGun))
            rewards.emplace_back(reward->GetComponent<PickupObject>());
    };
    // The two lists draw in turn, so changing the order or the count changes which reward each
    // seeded draw gives. A draw that finds nothing is left out, so a list can end up shorter than
    // five.
    for (int i = 0; i < kBossRewards; ++i) {
        add(PregeneratedBossRewards, false);
        add(PregeneratedBossRewardsGunsOnly, true);
    }
}

void FloorRewardManifest::Reinitialize(RewardManager* manager) {
    PregeneratedChestContents.Clear();
    OtherRegisteredRewards.clear();
}

// testItem must not be null. Items are compared by id, so another instance of the same item counts
// as well.
bool FloorRewardManifest::CheckManifestDifferentiator(const PickupObject* testItem) const {
    auto isTheItem = [testItem](const PickupObject* item) {
        return item && item->PickupObjectId == testItem->PickupObjectId;
    };
    // Of the boss rewards only the first ones are certain to be given.
    auto isFirst = [&](const std::vector<Ref<PickupObject>>& rewards) {
        return !rewards.empty() && isTheItem(rewards.front());
    };
    if (isFirst(PregeneratedBossRewards) || isFirst(PregeneratedBossRewardsGunsOnly)) return true;
    for (const auto& [chest, contents] : PregeneratedChestContents)
        if (std::ranges::any_of(contents, isTheItem)) return true;
    return std::ranges::any_of(OtherRegisteredRewards, isTheItem);
}

PickupObject* FloorRewardManifest::GetNextBossReward(bool forceGun) {
    const auto& rewards = forceGun ? PregeneratedBossRewardsGunsOnly : PregeneratedBossRewards;
    // The index moves on even when nullptr comes back. Five rewards give four, then nullptr from
    // the fifth call on. An empty list gives nullptr too, because 1 is added to the index below
    // and not taken from the unsigned size, which would wrap.
    size_t index = (forceGun ? m_bossGunIndex : m_bossIndex)++;
    // The last one stays where it is: runs with the same seed have always given so many.
    return index + 1 < rewards.size() ? rewards[index].Get() : nullptr;
}

void FloorRewardManifest::RegisterContents(Chest* source, const std::vector<Ref<PickupObject>>& contents) {
    // Registering a chest again replaces its earlier contents.
    PregeneratedChestContents[source] = contents;
}

namespace RewardManifest {
static std::vector<GlobalDungeonDataValidTilesets> TilesetsOf(const FloorRewardData& data) {
    std::vector<GlobalDungeonDataValidTilesets> tilesets;
    for (int value : EnumNamesOf<GlobalDungeonDataValidTilesets>().Values())
        if (auto tileset = static_cast<GlobalDungeonDataValidTilesets>(value);
            HasFlag(data.AssociatedTilesets, tileset))
            tilesets.push_back(tileset);
    return tilesets;
}

void Initialize(RewardManager* manager) {
    manager->SeededRunManifests.Clear();
    for (const FloorRewardData* data : manager->FloorRewardData)
        for (GlobalDungeonDataValidTilesets tileset : TilesetsOf(*data)) {
            // Drawn even when the floor has one already, so that the numbers after it stay the same.
            Ref<FloorRewardManifest> manifest = GenerateManifestForFloor(manager, data);
            // The first record that covers a tileset wins. If one covers A and B and the next
            // covers B and C, B keeps the first manifest and the later one is dropped.
            if (!manager->SeededRunManifests.Contains(tileset)) manager->SeededRunManifests[tileset] = manifest;
        }
}

// Works on the existing manifests in place, so a tileset without one gets none here.
void Reinitialize(RewardManager* manager) {
    for (const FloorRewardData* data : manager->FloorRewardData)
        for (GlobalDungeonDataValidTilesets tileset : TilesetsOf(*data))
            if (Ref<FloorRewardManifest>* manifest = manager->SeededRunManifests.Find(tileset))
                RegenerateManifest(manager, *manifest);
}

void ClearManifest(RewardManager* manager) { manager->SeededRunManifests.Clear(); }

Ref<FloorRewardManifest> GenerateManifestForFloor(RewardManager* manager, const FloorRewardData* sourceData) {
    auto manifest = New<FloorRewardManifest>();
    manifest->Initialize(manager);
    return manifest;
}

void RegenerateManifest(RewardManager* manager, FloorRewardManifest* targetData) { targetData->Reinitialize(manager); }
}  // namespace RewardManifest
