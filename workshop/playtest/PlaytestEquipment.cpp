#include "playtest/PlaytestEquipment.h"

#include "actors/HealthHaver.h"
#include "items/LootEngine.h"
#include "items/PickupObject.h"
#include "items/RewardManager.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"

void PlaytestEquipment::GiveForFloor(PlayerController& hero, int floor) {
    // Of these qualities, floor by floor; side floors lie in the middle.
    constexpr PickupObjectItemQuality kQualities[] = {PickupObjectItemQuality::C, PickupObjectItemQuality::B,
                                                      PickupObjectItemQuality::B, PickupObjectItemQuality::A,
                                                      PickupObjectItemQuality::S};
    constexpr int kOfSideFloor = 3;
    RewardManager* rewards = GameManager::Instance()->RewardManager();
    if (!rewards) return;
    const int gifts = (floor < 0 ? kOfSideFloor : floor) - 1;
    for (int i = 0; i < gifts; ++i) {
        PickupObjectItemQuality quality = kQualities[std::min<size_t>(i, std::size(kQualities) - 1)];
        for (GenericLootTable* table : {rewards->GunsLootTable.Get(), rewards->ItemsLootTable.Get()})
            if (GameObject* item = rewards->GetItemForPlayer(&hero, table, quality, {}))
                LootEngine::TryGivePrefabToPlayer(item, &hero, true);
    }
    constexpr PlayerStatsStatType kHearts = PlayerStatsStatType::Health;
    if (!hero.ForceZeroHealthState)
        hero.stats->SetBaseStatValue(kHearts, hero.stats->GetBaseStatValue(kHearts) + float(gifts / 2), &hero);
    hero.healthHaver()->FullHeal();
}
