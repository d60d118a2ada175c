// The choice of one item for a player.
#include "combat/Gun.h"
#include "core/OrvikRandom.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/BasicStatPickup.h"
#include "items/GenericLootTable.h"
#include "items/ItemChoice.h"
#include "items/LootData.h"
#include "items/LootModData.h"
#include "items/RewardManager.h"
#include "items/SynergyFactorConstants.h"
#include "items/TombrelMapItem.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "world/SynercacheManager.h"

using Objects = std::vector<Ref<GameObject>>;

// Compares game objects by address, since the lists hold objects and not pickups; the item itself
// must not be null.
static bool Contains(const Objects& objects, const PickupObject* item) {
    const GameObject* object = item->gameObject();
    return std::ranges::find(objects, object) != objects.end();
}

// Hands Choose two callbacks: judge turns away an item or files it in choice with its final
// weight, and draw supplies the random number. Both capture locals by reference, so they must not
// outlive this call.
GameObject* RewardManager::GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse,
                                            ItemQuality targetQuality, const Objects& excludedObjects,
                                            bool ignorePlayerTraits, RandomGenerator* safeRandom, bool bossStyle,
                                            const Objects& additionalExcludedObjects, bool forceSynergyCompletion,
                                            RewardSource rewardSource, bool isShopUse) {
    // Leaves before any random number is drawn, so callers have to cope with null.
    if (targetQuality < ItemQuality::COMMON) return nullptr;
    // Both peers draw the same.
    bool ignoresEncounters = GameManager::Instance()->IsSeeded() && GameNetPortal::IsMultiplayerMode();
    ItemChoice choice;
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        if ((bossStyle && Is<TombrelMapItem>(item)) || ItemChoice::IsBannedFromSession(item) ||
            ItemChoice::IsRodIza(item))
            return;
        // One of three grounds lets an item in: the quality check, a heart tier that fits, or
        // spice for this user. The last one counts only while player traits do.
        if (!CheckQualityForItem(item, player, quality, forceSynergyCompletion, rewardSource) &&
            !ItemChoice::FitsAsHeartTier(item, quality) &&
            (ignorePlayerTraits || !ItemChoice::IsSpiceForUser(item, player)))
            return;
        if (Contains(excludedObjects, item) || Contains(additionalExcludedObjects, item)) return;
        if (ItemChoice::IsStarterGun(item)) return;
        // Ignoring the traits drops the class, synergy and loot mod factors only; the novelty and
        // heart tier factors below still apply.
        if (!ignorePlayerTraits)
            weight *=
                ItemChoice::ClassFactor(item, player) * GetMultiplierForItem(item, player, forceSynergyCompletion);
        // When encounters are ignored nothing is familiar and no novelty factor applies, so one
        // peer's own history can't tilt the weights.
        bool isFamiliar = !ignoresEncounters && ItemChoice::IsFamiliar(item);
        if (!ignoresEncounters && !isFamiliar) weight *= ItemChoice::NoveltyFactor(item);
        // The return keeps a familiar item out of the main candidates; it enters the fallback list
        // alone.
        if (isFamiliar) return choice.AddFallback(item, weight);
        if (item->PrerequisitesMet()) choice.Add(item, weight * ItemChoice::HeartTierFactor(item, *this));
    };
    // The given generator is used only when player traits are ignored. Otherwise DrawFrom gets
    // null, whatever the caller passed.
    auto draw = [&] {
        float value = ItemChoice::DrawFrom(ignorePlayerTraits ? safeRandom : nullptr);
        if (ignorePlayerTraits) Log::Message("safe random: {0}", value);
        return value;
    };
    return choice.Choose(tableToUse, targetQuality, judge, draw, isShopUse);
}

// Works with Choose through judge and draw as RewardManager's version does, but finds its own
// starting tier, always weighs the player's traits and keeps items that lie about or are promised
// as fallbacks. Null comes back, with a warning, when Choose finds nothing.
GameObject* LootData::GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse,
                                       const Objects& excludedObjects, int tierShift, bool excludeGuns,
                                       std::optional<ItemQuality> overrideQuality, RandomGenerator* generatorRandom) {
    // Lies between the two synergy factors of SynergyFactorOf, 10000 with a starting item and
    // 100000000 without one, so that the count below can tell them apart.
    constexpr float kCompletesSynergy = 100000;
    ItemQuality start = overrideQuality ? *overrideQuality : GetTargetItemTier(generatorRandom);
    // The shift comes before the clamp: tier 4 shifted by 3 gives 7 and ends at 5, tier 1 shifted
    // by -2 gives -1 and ends at 0.
    start = static_cast<ItemQuality>(std::clamp(static_cast<int>(start) + tierShift, 0, 5));
    GameManager* game = GameManager::Instance();
    const RewardManager& rewards = *game->RewardManager();
    bool isSeededSession = game->IsSeeded() && GameNetPortal::IsMultiplayerMode();
    bool isRainbowRun = GameStatsManager::HasInstance() && GameStatsManager::Instance()->IsRainbowRun();
    auto isListed = [](const std::vector<int>& ids, const PickupObject* item) {
        return std::ranges::find(ids, item->PickupObjectId) != ids.end();
    };
    // Compares ids rather than objects, because what lies on the floor is another object than the
    // table's entry. Interactables that are no pickups fail the cast and are passed over.
    auto isLyingAbout = [](const PickupObject* item) {
        return std::ranges::any_of(RoomHandler::unassignedInteractableObjects, [item](IPlayerInteractable* thing) {
            const auto* other = dynamic_cast<const PickupObject*>(thing);
            return other && other->PickupObjectId == item->PickupObjectId;
        });
    };

    ItemChoice choice;
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        if (!RewardManager::CheckQualityForItem(item, player, quality, CompletesSynergy,
                                                RewardManager::RewardSource::UNSPECIFIED) &&
            !ItemChoice::FitsAsHeartTier(item, quality) && !ItemChoice::IsSpiceForUser(item, player))
            return;
        if (Contains(excludedObjects, item) || ItemChoice::IsBannedFromSession(item) || ItemChoice::IsRodIza(item))
            return;
        if (isRainbowRun) {
            // The tier being tried decides here, not the item's own quality. At D or C a filled
            // include list admits its own ids only; at other tiers, or with an empty list, just
            // the exclude list counts.
            bool isLow = quality == ItemQuality::D || quality == ItemQuality::C;
            if (isListed(game->RainbowRunForceExcludedIDs, item)) return;
            if (isLow && !game->RainbowRunForceIncludedIDs.empty() && !isListed(game->RainbowRunForceIncludedIDs, item))
                return;
        }
        bool isGun = Is<Gun>(item);
        if ((excludeGuns && isGun) || !item->PrerequisitesMet() || ItemChoice::IsStarterGun(item)) return;
        weight *= ItemChoice::ClassFactor(item, player);
        // Guns are favoured, not required: one of weight 0.5 goes in at 500 while other items keep
        // their weight.
        if (isGun && PreferGunDrop) weight *= 1000;
        float multiplier = RewardManager::GetMultiplierForItem(item, player, CompletesSynergy);
        // Counts items judged, not items given. A factor of 10000 stays below the limit unless
        // loot mods lift it, say by 20 to 200000.
        if (multiplier > kCompletesSynergy && CompletesSynergy) ++LastGenerationNumSynergiesCalculated;
        weight *= multiplier;

        bool isFallback = isLyingAbout(item);
        if (isFallback) choice.AddFallback(item, weight);
        // In a seeded session the manifests stand in for the encounter history, which may differ
        // between the peers.
        bool isPromised =
            isSeededSession ? rewards.IsItemInSeededManifests(item) : ItemChoice::IsFamiliar(item, CompletesSynergy);
        if (isPromised) {
            choice.AddFallback(item, weight);
            isFallback = true;
        } else if (!isSeededSession) {
            weight *= ItemChoice::NoveltyFactor(item);
        }
        if (!isFallback) choice.Add(item, weight * ItemChoice::HeartTierFactor(item, rewards));
    };
    auto draw = [&] { return ItemChoice::DrawFrom(generatorRandom); };
    // The flag is static and must be up while Choose calls judge, which does the synergy checks. A
    // return added before it is lowered would leave it on for everyone else.
    if (CompletesSynergy) SynercacheManager::UseCachedSynergyIDs = true;
    GameObject* chosen = choice.Choose(tableToUse, start, judge, draw);
    if (CompletesSynergy) SynercacheManager::UseCachedSynergyIDs = false;
    if (!chosen) Log::Warning("Failed to get any item at all.");
    return chosen;
}

// Takes the table's weights as they are: no class, synergy, novelty or heart tier factor, and no
// fallbacks. An item must match the tier exactly, so a synergy can't bring in one of another
// quality.
GameObject* RewardManager::GetRawItem(GenericLootTable* tableToUse, ItemQuality targetQuality,
                                      const Objects& excludedObjects, bool ignorePlayerTraits,
                                      RandomGenerator* safeRandom) {
    if (targetQuality < ItemQuality::COMMON) return nullptr;
    ItemChoice choice;
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        if (item->quality == quality && !Contains(excludedObjects, item) && item->PrerequisitesMet())
            choice.Add(item, weight);
    };
    // Here ignorePlayerTraits decides nothing but whether safeRandom is used.
    auto draw = [&] { return ItemChoice::DrawFrom(ignorePlayerTraits ? safeRandom : nullptr); };
    return choice.Choose(tableToUse, targetQuality, judge, draw);
}

// --- What an item is worth to a player ---

bool RewardManager::CheckQualityForItem(const PickupObject* prefab, PlayerController* player, ItemQuality targetQuality,
                                        bool completesSynergy, RewardSource source) {
    // A match in quality is enough by itself, even without a player; everything after it needs
    // one.
    if (prefab->quality == targetQuality) return true;
    if (!player) return false;
    bool isFirstSynergy = source == RewardSource::BOSS_PEDESTAL &&
                          GameStatsManager::Instance()->GetNumberOfSynergiesEncounteredThisRun() == 0;
    // The caller, a boss pedestal before the run's first synergy, or the global setting can each
    // waive the quality. The item must then still pair up with something the player holds.
    if (!completesSynergy && !isFirstSynergy &&
        !GameManager::Instance()->RewardManager()->SynergyCompletionIgnoresQualities)
        return false;
    return PlayerHasItemInSynergyContainingOtherItem(player, prefab);
}

static float SynergyFactorOf(const PickupObject* item, bool completesSynergy) {
    float factor = SynergyFactorConstants::GetSynergyFactor();
    if (completesSynergy) {
        const auto* statItem = As<BasicStatPickup>(item);
        // Zero wipes out the whole product in GetMultiplierForItem, so owned items and mastery
        // tokens get no weight when a synergy is to be completed.
        if (RewardManager::AnyPlayerHasItem(item->PickupObjectId) || (statItem && statItem->IsMasteryToken)) return 0;
        factor = 100000000;
    }
    bool usesStartingItem = false;
    // A factor of 1 or less skips the search and counts as 1: a configured 0.8 never makes a
    // synergy item rarer.
    if (factor <= 1 || !RewardManager::AnyPlayerHasItemInSynergyContainingOtherItem(item, usesStartingItem)) return 1;
    if (!usesStartingItem) return factor;
    // A pair that rests on a starting item is worth less: 10000 instead of 100000000, or no bonus
    // at all outside of completion.
    return completesSynergy ? 10000 : 1;
}

float RewardManager::GetMultiplierForItem(const PickupObject* prefab, PlayerController* player, bool completesSynergy) {
    // 1 is neutral in the callers' products, so a missing item or player changes no weight.
    if (!prefab || !player) return 1;
    float multiplier = SynergyFactorOf(prefab, completesSynergy);
    // Mods for the same item stack: with a synergy factor of 1, rates of 2 and 1.5 give 3.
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
    // Without a stats manager the flag can't be read, and the gun then stays on offer.
    return item->PickupObjectId == GlobalItemIds::UnfinishedGun && GameStatsManager::HasInstance() &&
           GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE);
}

// Appends to the caller's list and neither clears it nor changes the table, so several tables can
// fill one list. Null tables and entries without an object or pickup add nothing.
static void Exclude(GenericLootTable* table, Objects& excluded, bool (*isExcluded)(const PickupObject* item)) {
    if (!table) return;
    for (WeightedGameObject& entry : table->defaultItemDrops.elements) {
        GameObject* object = entry.gameObject();
        const auto* item = object ? object->GetComponent<PickupObject>() : nullptr;
        if (item && isExcluded(item)) excluded.emplace_back(object);
    }
}

void RewardManager::ExcludeUnfinishedGunIfNecessary(Objects& excluded) const {
    Exclude(GunsLootTable, excluded, IsOutdatedGun);
}

void RewardManager::BuildExcludedShopList(Objects& excluded) const {
    // The lambda must stay without captures, as Exclude takes a plain function pointer.
    Exclude(ItemsLootTable, excluded,
            [](const PickupObject* item) { return item->ShouldBeExcludedFromShops || IsOutdatedGun(item); });
}
