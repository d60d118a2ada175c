/*
 * Fits a hero out for a playtest: with the loot, health, seal or coins that suit a later floor, or
 * with a single gun to be tried. Each method changes the hero at once and stands alone, apart from
 * GiveOnly, which takes away first what he carries.
 */
#include "playtest/PlaytestEquipment.h"

#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"

void PlaytestEquipment::GiveForFloor(PlayerController& hero, int floor) {
    // Of these qualities, floor by floor; side floors lie in the middle.
    constexpr PickupObjectItemQuality kQualities[] = {PickupObjectItemQuality::C, PickupObjectItemQuality::B,
                                                      PickupObjectItemQuality::B, PickupObjectItemQuality::A,
                                                      PickupObjectItemQuality::S};
    constexpr int kOfSideFloor = 3;
    RewardManager* rewards = GameManager::Instance()->RewardManager();
    if (!rewards) return;
    // Floor 1 gives nothing. Floor 4 gives 3 times a gun and an item, of C, B and B; a floor below
    // zero counts as 3 and gives 2 times.
    const int gifts = (floor < 0 ? kOfSideFloor : floor) - 1;
    for (int i = 0; i < gifts; ++i) {
        // From the fifth gift on the quality stays at S.
        PickupObjectItemQuality quality = kQualities[std::min<size_t>(i, std::size(kQualities) - 1)];
        for (GenericLootTable* table : {rewards->GunsLootTable.Get(), rewards->ItemsLootTable.Get()})
            if (GameObject* item = rewards->GetItemForPlayer(&hero, table, quality, {}))
                LootEngine::TryGivePrefabToPlayer(item, &hero, true);
    }
    if (!hero.ForceZeroHealthState) {
        // Whole division: 2 or 3 gifts add 1 to his health, 4 add 2. The stats are worked out
        // again before FullHeal, so that it fills up the new maximum.
        hero.ownerlessStatModifiers.push_back(StatModifier::Create(
            PlayerStatsStatType::Health, StatModifier::ModifyMethod::ADDITIVE, static_cast<float>(gifts / 2)));
        hero.stats->RecalculateStats(&hero);
    }
    hero.healthHaver()->FullHeal();
}

void PlaytestEquipment::GiveSeal(PlayerController& hero) {
    PickupObject* seal = PickupObjectDatabase::GetById(GlobalItemIds::MasteryToken_Castle);
    if (!seal) return;
    LootEngine::TryGivePrefabToPlayer(seal->gameObject(), &hero, true);
    // The count is set, not raised: it is 1 afterwards, whatever it was.
    hero.SetMasteryTokensCollectedThisRun(1);
}

void PlaytestEquipment::GiveFortune(PlayerController& hero) {
    constexpr int kCoins = 300;
    // A purse that holds more than 300 stays as it is.
    hero.carriedConsumables.SetCurrency(std::max(hero.carriedConsumables.Currency(), kCoins));
}

// The hands are emptied before the id is looked up, so an unknown id leaves him with no gun at all
// and an error in the log.
void PlaytestEquipment::GiveOnly(PlayerController& hero, int gun) {
    hero.RemoveAllActiveItems();
    hero.RemoveAllPassiveItems();
    hero.inventory->DestroyAllGuns();
    auto* original = As<Gun>(PickupObjectDatabase::GetById(gun));
    if (!original) return Log::Error("No gun has the id {0}", gun);
    hero.inventory->AddGunToInventory(original, true);
    Log::Message("Playtest: tries {0} of quality {1}", original->Name(), ToText(original->quality));
}
