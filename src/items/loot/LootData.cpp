/*
 * Rolls what a source of loot holds. GetItemsForPlayer settles how many items there are and draws
 * them one after another; each draw takes a quality from the chances, then lets ItemChoice search
 * the table with a judge that refuses, weighs or sets back items for this player. What was drawn
 * before is handed to the next draw, so that nothing comes twice. ForceNotCommon and PreferGunDrop
 * are set by the caller before a drop and are cleared after the first item drawn.
 */
#include "items/loot/LootData.h"

#include "combat/guns/Gun.h"
#include "core/Meanwhile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/RewardManager.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "world/SynercacheManager.h"

RECORD(LootData, lootTable, overrideItemLootTables, overrideItemQualities, Common_Chance, D_Chance, C_Chance, B_Chance,
       A_Chance, S_Chance, CompletesSynergy, canDropMultipleItems, onlyOneGunCanDrop, multipleItemDropChances);

LootData::ItemQuality LootData::GetTargetItemTier(RandomGenerator* generatorRandom) const {
    // In the order of the qualities, as the index is turned into one below.
    const float chances[] = {ForceNotCommon ? 0 : Common_Chance, D_Chance, C_Chance, B_Chance, A_Chance, S_Chance};
    float sum = 0, total = 0;
    for (float chance : chances) sum += chance;
    // Also when only Common_Chance is set and ForceNotCommon takes it away.
    if (sum == 0) return ItemQuality::D;
    // The chances need not add up to 1. With D 0.5, C 0.3 and B 0.2, a draw of 0.6 passes D at 0.5
    // and stops at C, where the total is 0.8.
    float draw = sum * ItemChoice::DrawFrom(generatorRandom);
    for (int tier = 0; tier < static_cast<int>(ItemQuality::S); ++tier) {
        total += chances[tier];
        // Strictly greater, so that a draw of 0 doesn't stop at a tier without a chance.
        if (total > draw) return static_cast<ItemQuality>(tier);
    }
    return ItemQuality::S;
}

// Who has finished the gun finds it finished.
static void ReplaceUnfinishedGun(std::vector<Ref<PickupObject>>& items) {
    if (!GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE)) return;
    for (Ref<PickupObject>& item : items)
        if (item && item->PickupObjectId == GlobalItemIds::UnfinishedGun)
            item = PickupObjectDatabase::GetById(GlobalItemIds::FinishedGun);
}

std::vector<Ref<PickupObject>> LootData::GetItemsForPlayer(PlayerController* player, int tierShift,
                                                           GenericLootTable* OverrideDropTable,
                                                           RandomGenerator* generatorRandom) {
    // Counts over all slots of this call, so it is reset here and not in GetItemForPlayer.
    LastGenerationNumSynergiesCalculated = 0;
    int count = canDropMultipleItems ? multipleItemDropChances.SelectByWeight(generatorRandom) : 1;
    std::vector<Ref<GameObject>> drawn;
    std::vector<Ref<PickupObject>> items;
    bool excludesGuns = false;
    for (size_t slot = 0; static_cast<int>(slot) < count; ++slot) {
        GenericLootTable* table = lootTable;
        std::optional<ItemQuality> fixedQuality;
        // The overrides count only when more than one item falls. A quality is looked at only
        // where the same slot has a table; otherwise the slot rolls its own.
        if (count > 1 && slot < overrideItemLootTables.size() && overrideItemLootTables[slot]) {
            table = overrideItemLootTables[slot];
            if (slot < overrideItemQualities.size()) fixedQuality = overrideItemQualities[slot];
        }
        GameObject* item =
            GetItemForPlayer(player, table, drawn, tierShift, excludesGuns, fixedQuality, generatorRandom);
        // Within the loop, so the two flags shape the first slot and not those after it.
        ClearPerDropData();
        // A slot that finds nothing is passed over, and the result can be shorter than the count.
        if (!item) continue;
        drawn.emplace_back(item);
        items.emplace_back(item->GetComponent<PickupObject>());
        // Once a gun has fallen, this stays set for the remaining slots.
        excludesGuns |= onlyOneGunCanDrop && item->GetComponent<Gun>();
    }
    // Only after the loop, so that the draws exclude the unfinished gun by the object that is in
    // the table.
    ReplaceUnfinishedGun(items);
    return items;
}

PickupObject* LootData::GetSingleItemForPlayer(PlayerController* player, int tierShift) {
    // One item of the main table: neither the overrides nor multipleItemDropChances are asked.
    GameObject* item = GetItemForPlayer(player, lootTable, {}, tierShift, false);
    ClearPerDropData();
    return item ? item->GetComponent<PickupObject>() : nullptr;
}

// For whoever wonders why a chest is empty.
static void TellWhyNothing(const GenericLootTable* table, const std::map<std::string_view, int>& refused) {
    Log::Message("Nothing for the player in {0}, of this quality or a lower one.", table ? table->Name() : "no table");
    for (const auto& [reason, count] : refused) Log::Message("  {0} {1}", count, reason);
}

static bool IsListed(const std::vector<int>& ids, const PickupObject* item) {
    return std::ranges::find(ids, item->PickupObjectId) != ids.end();
}

static bool IsBannedFromRainbowRun(const PickupObject* item, PickupObjectItemQuality quality) {
    const GameManager& game = *GameManager::Instance();
    // This list holds at any quality. The other one narrows only D and C, and only if it has
    // entries: a B item that is missing from it may still be had.
    if (IsListed(game.RainbowRunForceExcludedIDs, item)) return true;
    const bool isLow = quality == PickupObjectItemQuality::D || quality == PickupObjectItemQuality::C;
    return isLow && !game.RainbowRunForceIncludedIDs.empty() && !IsListed(game.RainbowRunForceIncludedIDs, item);
}

static bool IsLyingAbout(const PickupObject* item) {
    return std::ranges::any_of(RoomHandler::unassignedInteractableObjects, [item](IPlayerInteractable* thing) {
        const auto* other = dynamic_cast<const PickupObject*>(thing);
        // Compares ids, since what lies on the floor need not be the object that the table names.
        // Things that are no pickups cast to null and don't count.
        return other && other->PickupObjectId == item->PickupObjectId;
    });
}

// Null when the player may get it here.
static const char* ReasonToRefuse(const PickupObject* item, PickupObjectItemQuality quality,
                                  const std::vector<Ref<GameObject>>& excludedObjects, bool excludeGuns,
                                  bool isRainbowRun) {
    // The first reason that fits is the one counted, so the order decides what the log says, not
    // whether the item is refused.
    if (std::ranges::find(excludedObjects, Ref(item->gameObject())) != excludedObjects.end())
        return "lie in it already";
    if (ItemChoice::IsBannedFromSession(item)) return "are not made for two players";
    if (ItemChoice::IsRodIza(item)) return "belong to the stranger";
    if (isRainbowRun && IsBannedFromRainbowRun(item, quality)) return "are not for rainbow runs";
    if (excludeGuns && Is<Gun>(item)) return "are guns, of which it may have only one";
    if (!item->PrerequisitesMet()) return "are not unlocked";
    if (ItemChoice::IsStarterGun(item)) return "are what a player begins with";
    return nullptr;
}

void LootData::ClearPerDropData() { ForceNotCommon = PreferGunDrop = false; }

// Null when neither its quality nor a lower one has anything that the player may get.
GameObject* LootData::GetItemForPlayer(PlayerController* player, GenericLootTable* tableToUse,
                                       const std::vector<Ref<GameObject>>& excludedObjects, int tierShift,
                                       bool excludeGuns, std::optional<ItemQuality> overrideQuality,
                                       RandomGenerator* generatorRandom) {
    constexpr float kCompletesSynergy = 100000;
    ItemQuality start = overrideQuality ? *overrideQuality : GetTargetItemTier(generatorRandom);
    // The shift applies to a fixed quality too. B is 3, so a shift of 2 gives 5, which is S; D
    // with -3 stops at COMMON.
    start = static_cast<ItemQuality>(std::clamp(static_cast<int>(start) + tierShift, 0, 5));
    GameManager* game = GameManager::Instance();
    const RewardManager& rewards = *game->RewardManager();
    bool isSeededSession = game->IsSeeded() && GameNetPortal::IsMultiplayerMode();
    bool isRainbowRun = GameStatsManager::HasInstance() && GameStatsManager::Instance()->IsRainbowRun();

    // The keys are views of the literals from ReasonToRefuse, which live as long as the program.
    // An item that fits several of the tried qualities is counted at each.
    std::map<std::string_view, int> refused;
    ItemChoice choice;
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        // An item comes into question in three ways: by its quality, as a heart tier from C to A,
        // or as spice for somebody who already uses it, and then at every quality.
        if (!RewardManager::CheckQualityForItem(item, player, quality, CompletesSynergy,
                                                RewardManager::RewardSource::UNSPECIFIED) &&
            !ItemChoice::FitsAsHeartTier(item, quality) && !ItemChoice::IsSpiceForUser(item, player))
            return;
        if (const char* reason = ReasonToRefuse(item, quality, excludedObjects, excludeGuns, isRainbowRun)) {
            ++refused[reason];
            return;
        }
        weight *= ItemChoice::ClassFactor(item, player);
        // Strong enough to push other items aside, but not a ban: without a gun to be had,
        // something else is drawn.
        if (PreferGunDrop && Is<Gun>(item)) weight *= 1000;
        float multiplier = RewardManager::GetMultiplierForItem(item, player, CompletesSynergy);
        // Counts the items weighed as completing a synergy, whether or not they are drawn in the
        // end.
        if (multiplier > kCompletesSynergy && CompletesSynergy) ++LastGenerationNumSynergiesCalculated;
        weight *= multiplier;

        bool isFallback = IsLyingAbout(item);
        if (isFallback) choice.AddFallback(item, weight);
        // In a seeded session the manifests decide, and the statistics behind IsFamiliar and
        // NoveltyFactor are not asked.
        bool isPromised =
            isSeededSession ? rewards.IsItemInSeededManifests(item) : ItemChoice::IsFamiliar(item, CompletesSynergy);
        if (isPromised) {
            choice.AddFallback(item, weight);
            isFallback = true;
        } else if (!isSeededSession) {
            weight *= ItemChoice::NoveltyFactor(item);
        }
        // Set apart from the candidates, a fallback gets no heart tier factor. Choose draws it
        // only when this quality has no candidate.
        if (!isFallback) choice.Add(item, weight * ItemChoice::HeartTierFactor(item, rewards));
    };
    auto draw = [&] { return ItemChoice::DrawFrom(generatorRandom); };
    // Has to stand before Choose, inside which the judge asks for the multipliers. If the flag was
    // on already, it stays on even when CompletesSynergy is off.
    const Meanwhile asRemembered(SynercacheManager::UseCachedSynergyIDs,
                                 CompletesSynergy || SynercacheManager::UseCachedSynergyIDs);
    if (GameObject* chosen = choice.Choose(tableToUse, start, judge, draw)) return chosen;
    Log::Warning("Failed to get any item at all.");
    TellWhyNothing(tableToUse, refused);
    return nullptr;
}
