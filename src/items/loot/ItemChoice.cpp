/*
 * Picks one item by weight, going down through the qualities until something can be had. Choose
 * hands each item of the table to the caller's judge, which sorts it into the candidates or
 * fallbacks with Add and AddFallback, or drops it; then Draw picks from one of the two lists. The
 * judge therefore has to fill the same ItemChoice on which Choose was called. The static functions
 * are questions and factors from which callers build their judges.
 */
#include "items/loot/ItemChoice.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikRandom.h"
#include "engine/math/Random.h"
#include "items/active/SpiceItem.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootDataGlobalSettings.h"
#include "items/loot/RewardManager.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"

using ItemQuality = ItemChoice::ItemQuality;

// From the quality down; from the lowest one also a step up.
static std::vector<ItemQuality> QualitiesToTry(ItemQuality quality) {
    if (quality == ItemQuality::COMMON) return {ItemQuality::COMMON, ItemQuality::D, ItemQuality::COMMON};
    std::vector<ItemQuality> qualities;
    // Counts on the qualities being numbered without gaps from COMMON as 0: B gives B, C, D and
    // COMMON. A quality below 0 gives an empty list, and Choose then finds nothing.
    for (int tier = static_cast<int>(quality); tier >= 0; --tier) qualities.push_back(static_cast<ItemQuality>(tier));
    return qualities;
}

GameObject* ItemChoice::Choose(GenericLootTable* table, ItemQuality quality, const Judge& judge,
                               const std::function<float()>& draw, bool isBaseShop) {
    if (!table) return nullptr;
    std::vector<WeightedGameObject> entries = table->GetCompiledRawItems(isBaseShop);
    for (ItemQuality target : QualitiesToTry(quality)) {
        // Both lists belong to one quality. Candidates left over from a higher one, whose weights
        // came to nothing, would otherwise still keep the fallbacks from being drawn.
        m_candidates.clear();
        m_fallbacks.clear();
        for (WeightedGameObject& entry : entries) {
            GameObject* object = entry.gameObject();
            // The weight from the table is only a start. The same item is judged anew for every
            // quality tried, so a judge that counts something counts it again.
            if (auto* item = object ? object->GetComponent<PickupObject>() : nullptr) judge(item, entry.weight, target);
        }
        // A fallback of this quality goes before a candidate of a lower one.
        if (GameObject* chosen = Draw(m_candidates.empty() ? m_fallbacks : m_candidates, draw)) return chosen;
    }
    return nullptr;
}

GameObject* ItemChoice::Draw(const std::vector<Candidate>& candidates, const std::function<float()>& draw) {
    float sum = 0;
    for (const Candidate& candidate : candidates) sum += candidate.weight;
    // An empty list ends here too, so there is a last element for the return at the end.
    if (sum <= 0) return nullptr;
    // With weights 1, 3 and 6 and a draw of 0.35, the rest begins at 3.5, is 2.5 after the first
    // item and -0.5 after the second, which is chosen.
    float rest = sum * draw();
    for (const Candidate& candidate : candidates)
        if ((rest -= candidate.weight) <= 0) return candidate.item->gameObject();
    // Reached when rounding leaves a little of the rest after the last weight has been taken off.
    Log::Message("returning last possible item");
    return candidates.back().item->gameObject();
}

float ItemChoice::DrawFrom(RandomGenerator* random) {
    return random ? static_cast<float>(random->NextDouble()) : Random::Value();
}

float ItemChoice::DrawForRun() {
    return GameManager::Instance()->IsSeeded() ? OrvikRandom::GenerationRandomValue() : Random::Value();
}

// --- What most judges ask ---

bool ItemChoice::IsHeartTier(const PickupObject* item) {
    return item->ItemSpansBaseQualityTiers || item->ItemRespectsHeartMagnificence;
}

bool ItemChoice::FitsAsHeartTier(const PickupObject* item, ItemQuality quality) {
    // C, B and A pass, whatever quality the item itself has; COMMON, D and S don't.
    return IsHeartTier(item) && quality >= ItemQuality::C && quality <= ItemQuality::A;
}

bool ItemChoice::IsSpiceForUser(const PickupObject* item, const PlayerController* player) {
    if (!player || player->spiceCount <= 0 || !Is<SpiceItem>(item)) return false;
    Log::Message("BAM spicing it up");
    return true;
}

bool ItemChoice::IsRodIza(const PickupObject* item) {
    return item->PickupObjectId == GlobalItemIds::RodIzaItem || item->PickupObjectId == GlobalItemIds::RodIzaGun;
}

bool ItemChoice::IsBannedFromSession(const PickupObject* item) {
    constexpr int kBanned[] = {625, 1302};  // a fight elsewhere, and slower time
    return GameNetPortal::IsMultiplayerMode() && std::ranges::find(kBanned, item->PickupObjectId) != std::end(kBanned);
}

bool ItemChoice::IsStarterGun(const PickupObject* item) {
    const auto* gun = As<Gun>(item);
    // All four must hold: a gun with endless ammo that can be dropped is loot like any other.
    return gun && gun->InfiniteAmmo() && !gun->CanBeDropped && gun->quality == ItemQuality::SPECIAL;
}

float ItemChoice::ClassFactor(const PickupObject* item, const PlayerController* player) {
    const auto* gun = As<Gun>(item);
    // Things that are no guns, guns without a class and players without an inventory leave the
    // weight as it is.
    if (!gun || gun->gunClass == GunClass::NONE || !player || !player->inventory) return 1;
    auto owned = static_cast<float>(player->inventory->ContainsGunOfClass(gun->gunClass, true));
    // With a modifier of 0.2, an owned count of 2 gives 0.04, and a count of 0 gives 1.
    return Mathf::Pow(LootDataGlobalSettings::Instance()->GetModifierForClass(gun->gunClass), owned);
}

float ItemChoice::HeartTierFactor(const PickupObject* item, const RewardManager& rewards) {
    float taken = RewardManager::AdditionalHeartTierMagnificence;
    if (!IsHeartTier(item) || taken < 1) return 1;
    // From 1 to just under 3 the milder step applies, from 3 on the other; below 1 the weight has
    // already been left alone.
    return taken >= 3 ? rewards.ThreeOrMoreHeartMagMultiplier : rewards.OneOrTwoHeartMagMultiplier;
}

bool ItemChoice::IsFamiliar(const PickupObject* item, bool ignoresEncounters) {
    const EncounterTrackable* encounter = item->encounterTrackable();
    if (!encounter) return false;
    const std::vector<std::string>& onSale = GameManager::Instance()->ExtantShopTrackableGuids;
    // Ignoring encounters skips only the statistics; what is on sale stays familiar.
    return (!ignoresEncounters && GameStatsManager::Instance()->QueryEncounterableDifferentiator(encounter) > 0) ||
           std::ranges::find(onSale, encounter->EncounterGuid()) != onSale.end();
}

float ItemChoice::NoveltyFactor(const PickupObject* item) {
    const EncounterTrackable* encounter = item->encounterTrackable();
    const GameStatsManager* stats = GameStatsManager::Instance();
    // Only what was never met and has been announced gets ten times the weight, and only outside
    // multiplayer.
    bool isAwaited = encounter && !GameNetPortal::IsMultiplayerMode() && stats->QueryEncounterable(encounter) == 0 &&
                     stats->QueryEncounterableAnnouncement(encounter->EncounterGuid());
    return isAwaited ? 10 : 1;
}
