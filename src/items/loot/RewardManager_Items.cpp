// The choice of one item for a player.
#include "combat/guns/Gun.h"
#include "core/OrvikRandom.h"
#include "engine/math/Random.h"
#include "items/BasicStatPickup.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/LootModData.h"
#include "items/loot/RewardManager.h"
#include "items/passive/TombrelMapItem.h"
#include "items/synergies/SynergyFactorConstants.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"

using Objects = std::vector<Ref<GameObject>>;

static bool Contains(const Objects& objects, const PickupObject* item) {
    const GameObject* object = item->gameObject();
    return std::ranges::find(objects, object) != objects.end();
}

GameObject* RewardManager::GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse,
                                            ItemQuality targetQuality, const Objects& excludedObjects,
                                            bool ignorePlayerTraits, RandomGenerator* safeRandom, bool bossStyle,
                                            const Objects& additionalExcludedObjects, bool forceSynergyCompletion,
                                            RewardSource rewardSource, bool isShopUse) {
    // Qualities below COMMON have no items to choose from, and the table isn't even searched.
    if (targetQuality < ItemQuality::COMMON) return nullptr;
    // Both peers draw the same.
    bool ignoresEncounters = GameManager::Instance()->IsSeeded() && GameNetPortal::IsMultiplayerMode();
    ItemChoice choice;
    // Handed to Choose together with the table. It either drops an item by returning or adds it to
    // choice with its final weight. It tests against the quality it is handed, not against
    // targetQuality.
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        if ((bossStyle && Is<TombrelMapItem>(item)) || ItemChoice::IsBannedFromSession(item) ||
            ItemChoice::IsRodIza(item))
            return;
        // One of three reasons is enough: the quality fits or a synergy makes up for it, the item
        // fits as a heart tier, or it is spice for this player. The last is ignored when player
        // traits are.
        if (!CheckQualityForItem(item, player, quality, forceSynergyCompletion, rewardSource) &&
            !ItemChoice::FitsAsHeartTier(item, quality) &&
            (ignorePlayerTraits || !ItemChoice::IsSpiceForUser(item, player)))
            return;
        if (Contains(excludedObjects, item) || Contains(additionalExcludedObjects, item)) return;
        if (ItemChoice::IsStarterGun(item)) return;
        // The factors multiply, so a single 0 takes away the whole weight, such as for an item
        // that a forced synergy rules out.
        if (!ignorePlayerTraits)
            weight *=
                ItemChoice::ClassFactor(item, player) * GetMultiplierForItem(item, player, forceSynergyCompletion);
        bool isFamiliar = !ignoresEncounters && ItemChoice::IsFamiliar(item);
        if (!ignoresEncounters && !isFamiliar) weight *= ItemChoice::NoveltyFactor(item);
        // Familiar items go to the fallbacks with the weight they have by now. They skip the
        // novelty and heart factors, which apply to the regular candidates alone.
        if (isFamiliar) return choice.AddFallback(item, weight);
        if (item->PrerequisitesMet()) choice.Add(item, weight * ItemChoice::HeartTierFactor(item, *this));
    };
    auto draw = [&] {
        // safeRandom counts only together with ignorePlayerTraits; otherwise a generator that was
        // passed in is left untouched.
        float value = ItemChoice::DrawFrom(ignorePlayerTraits ? safeRandom : nullptr);
        if (ignorePlayerTraits) Log::Message("safe random: {0}", value);
        return value;
    };
    return choice.Choose(tableToUse, targetQuality, judge, draw, isShopUse);
}

GameObject* RewardManager::GetRawItem(GenericLootTable* tableToUse, ItemQuality targetQuality,
                                      const Objects& excludedObjects, bool ignorePlayerTraits,
                                      RandomGenerator* safeRandom) {
    if (targetQuality < ItemQuality::COMMON) return nullptr;
    ItemChoice choice;
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        // Far stricter than GetItemForPlayer: the quality must match exactly, and neither
        // synergies nor traits or earlier encounters play a part. The table's weight is used as it
        // is, and there are no fallbacks.
        if (item->quality == quality && !Contains(excludedObjects, item) && item->PrerequisitesMet())
            choice.Add(item, weight);
    };
    auto draw = [&] { return ItemChoice::DrawFrom(ignorePlayerTraits ? safeRandom : nullptr); };
    return choice.Choose(tableToUse, targetQuality, judge, draw);
}

// --- What an item is worth to a player ---

bool RewardManager::CheckQualityForItem(const PickupObject* prefab, PlayerController* player, ItemQuality targetQuality,
                                        bool completesSynergy, RewardSource source) {
    if (prefab->quality == targetQuality) return true;
    if (!player) return false;
    // A boss pedestal is generous until the run's first synergy: items of another quality pass too
    // if they share a synergy with something the player has.
    bool isFirstSynergy = source == RewardSource::BOSS_PEDESTAL &&
                          GameStatsManager::Instance()->GetNumberOfSynergiesEncounteredThisRun() == 0;
    // Another quality needs one of three permissions: a forced synergy, the first synergy at a
    // boss, or the manager's general setting. Even then the item has to belong to a synergy with
    // something the player holds.
    if (!completesSynergy && !isFirstSynergy &&
        !GameManager::Instance()->RewardManager()->SynergyCompletionIgnoresQualities)
        return false;
    return PlayerHasItemInSynergyContainingOtherItem(player, prefab);
}

// With a forced synergy, an item that completes one gets 100000000, one that does so through a
// starting item 10000, and one that completes none 1. At equal table weights the first kind
// practically always wins, yet the others remain possible if there is nothing better. Without
// force, a factor of 2 stays 2, but falls to 1 if a starting item is involved.
static float SynergyFactorOf(const PickupObject* item, bool completesSynergy) {
    float factor = SynergyFactorConstants::GetSynergyFactor();
    if (completesSynergy) {
        const auto* statItem = As<BasicStatPickup>(item);
        // What somebody already has can't complete anything new, and mastery tokens mustn't be
        // given this way. The 0 removes both.
        if (RewardManager::AnyPlayerHasItem(item->PickupObjectId) || (statItem && statItem->IsMasteryToken)) return 0;
        factor = 100000000;
    }
    bool usesStartingItem = false;
    // A factor of 1 or less never lowers a weight, and the synergy search is saved.
    if (factor <= 1 || !RewardManager::AnyPlayerHasItemInSynergyContainingOtherItem(item, usesStartingItem)) return 1;
    if (!usesStartingItem) return factor;
    return completesSynergy ? 10000 : 1;
}

float RewardManager::GetMultiplierForItem(const PickupObject* prefab, PlayerController* player, bool completesSynergy) {
    if (!prefab || !player) return 1;
    float multiplier = SynergyFactorOf(prefab, completesSynergy);
    // Several entries for the same item multiply: 1.5 and 2 on a factor of 1 give 3. An entry of 0
    // rules the item out.
    for (const LootModData* mod : *player->lootModData)
        if (mod->AssociatedPickupId == prefab->PickupObjectId) multiplier *= mod->DropRateMultiplier;
    return multiplier;
}

bool RewardManager::AnyPlayerHasItem(int id) {
    return std::ranges::any_of(GameManager::Instance()->AllPlayers(),
                               [id](const PlayerController* player) { return player && player->HasPickupID(id); });
}

// --- What isn't for sale ---

// It is in the tables, but another one takes its place.
static bool IsOutdatedGun(const PickupObject* item) {
    // Without a stats manager the flag can't be asked, and the gun isn't treated as outdated.
    return item->PickupObjectId == GlobalItemIds::UnfinishedGun && GameStatsManager::HasInstance() &&
           GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE);
}

// Only appends: what the caller put into the list stays, and an object listed twice in the table
// is added twice. The test is a plain function pointer, so a lambda passed here can't capture
// anything.
static void Exclude(GenericLootTable* table, Objects& excluded, bool (*isExcluded)(const PickupObject* item)) {
    if (!table) return;
    for (WeightedGameObject& entry : table->defaultItemDrops.elements) {
        GameObject* object = entry.gameObject();
        // Entries without an object or without a PickupObject are passed over, as there is nothing
        // to test.
        const auto* item = object ? object->GetComponent<PickupObject>() : nullptr;
        if (item && isExcluded(item)) excluded.emplace_back(object);
    }
}

void RewardManager::ExcludeUnfinishedGunIfNecessary(Objects& excluded) const {
    Exclude(GunsLootTable, excluded, IsOutdatedGun);
}

void RewardManager::BuildExcludedShopList(Objects& excluded) const {
    // Walks the item table alone; the gun table is covered by ExcludeUnfinishedGunIfNecessary. The
    // outdated gun is barred here too, in case it is listed among the items.
    Exclude(ItemsLootTable, excluded,
            [](const PickupObject* item) { return item->ShouldBeExcludedFromShops || IsOutdatedGun(item); });
}
