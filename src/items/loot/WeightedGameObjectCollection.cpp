/*
 * Draws one object out of weighted entries. Each draw first gathers the entries it admits as
 * candidates, then Select turns one random number into one of them. The draws differ in what they
 * filter by: prerequisites and bans, what was drawn before, or also what players carry and have
 * met. Candidates point into elements, so elements must keep its size and place while a draw runs.
 */
#include "items/loot/WeightedGameObjectCollection.h"

#include "core/OrvikRandom.h"
#include "core/WeightedList.h"
#include "items/MarkerItems.h"
#include "items/loot/ItemChoice.h"
#include "items/passive/ArcaneGunpowderItem.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

RECORD(WeightedGameObjectCollection, elements);

namespace {
using Candidates = std::vector<WeightedItem<WeightedGameObject*>>;

// Always draws one number. The last candidate stands in where the walk ends without one; null when there are none.
WeightedGameObject* Select(const Candidates& candidates, bool useSeedRandom) {
    // Drawn before the check for an empty list, so that peers who share the stream stay in step
    // even when there is nothing to pick.
    float draw = useSeedRandom ? OrvikRandom::GenerationRandomValue() : Random::Value();
    if (candidates.empty()) return nullptr;
    int index = FindByWeight(candidates, draw);
    return index >= 0 ? candidates[index].value : candidates.back().value;
}

GameObject* ObjectOf(WeightedGameObject* entry) { return entry ? entry->gameObject() : nullptr; }

bool Contains(const std::vector<Ref<GameObject>>& extant, const GameObject* object) {
    return std::ranges::any_of(extant, [&](const Ref<GameObject>& other) { return other.Identity() == object; });
}

bool MeetsPrerequisites(const WeightedGameObject& entry) {
    return DungeonPrerequisite::CheckConditionsFulfilled(entry.additionalPrerequisites);
}

// Quest items are offered only where they are meant to turn up as loot.
bool IsOfferedAlthoughSpecial(const PickupObject* pickup, bool isSubshop) {
    if (Is<AncientPrimerItem>(pickup) || Is<ArcaneGunpowderItem>(pickup) || Is<AstralSlugItem>(pickup) ||
        Is<ObsidianShellItem>(pickup))
        return true;
    const auto* key = As<SpecialKeyItem>(pickup);
    // Unlike the four items above, this key stays out of subshop draws.
    return !isSubshop && key && key->keyType == SpecialKeyItem::SpecialKeyType::THIEVING_RAT_LAIR;
}

bool MayTurnUp(const PickupObject* pickup) {
    return pickup->PrerequisitesMet() && !ItemChoice::IsBannedFromSession(pickup);
}

// The object must not be null. Without a PickupObject it has no quality, lock or ban to check and
// passes. A SPECIAL one on the list of exceptions must still pass MayTurnUp like the rest.
bool IsOffered(GameObject* object, bool isSubshop) {
    auto* pickup = object->GetComponent<PickupObject>();
    if (!pickup) return true;
    if (pickup->quality == PickupObject::ItemQuality::SPECIAL && !IsOfferedAlthoughSpecial(pickup, isSubshop))
        return false;
    return MayTurnUp(pickup);
}

bool WasMetLately(GameObject* object) {
    auto* trackable = object->GetComponent<EncounterTrackable>();
    // An object without an EncounterTrackable is never held back for having been met.
    return trackable && GameStatsManager::Instance()->QueryEncounterableDifferentiator(trackable) >= 1;
}

// Another one would be of little use to him. Online, the peers might not agree about it yet.
bool IsCarried(GameObject* object) {
    const auto* pickup = object->GetComponent<PickupObject>();
    if (!pickup || GameNetPortal::IsMultiplayerMode() || !GameManager::HasInstance()) return false;
    return std::ranges::any_of(GameManager::Instance()->AllPlayers(), [pickup](const PlayerController* player) {
        return player && player->HasPickupID(pickup->PickupObjectId);
    });
}

// Whether the object of an entry may still be drawn, given what was drawn before and what the player knows.
bool IsLeft(WeightedGameObject& entry, const std::vector<Ref<GameObject>>& extant, bool ignoresEncounters,
            bool isSubshop) {
    GameObject* object = entry.gameObject();
    // forceDuplicatesPossible lifts three checks at once: drawn before, carried and met lately.
    // Quality, bans and prerequisites below still apply.
    if (!entry.forceDuplicatesPossible &&
        (Contains(extant, object) || IsCarried(object) || (!ignoresEncounters && WasMetLately(object))))
        return false;
    return IsOffered(object, isSubshop) && MeetsPrerequisites(entry);
}

float WeightOf(WeightedGameObject& entry, const WeightedGameObjectCollection::WeightModifier& weightModifier) {
    return weightModifier ? weightModifier(entry.gameObject(), entry.weight) : entry.weight;
}
}  // namespace

float WeightedGameObjectCollection::GetTotalWeight() const {
    float total = 0;
    // Looks at the entries' own prerequisites alone. Locks and bans of the pickups do not count,
    // so the sum can exceed the weight that SelectByWeight draws among.
    for (const WeightedGameObject& entry : elements)
        if (MeetsPrerequisites(entry)) total += entry.weight;
    return total;
}

GameObject* WeightedGameObjectCollection::SelectByWeight() {
    int index;
    return SelectByWeight(index);
}

GameObject* WeightedGameObjectCollection::SelectByWeight(int& outIndex, bool useSeedRandom) {
    Candidates candidates;
    for (WeightedGameObject& entry : elements) {
        if (!MeetsPrerequisites(entry)) continue;
        auto* pickup = entry.gameObject() ? entry.gameObject()->GetComponent<PickupObject>() : nullptr;
        // An entry whose object is null is admitted as well, so the draw can return null while
        // outIndex names a valid entry.
        if (!pickup || MayTurnUp(pickup)) candidates.push_back({&entry, entry.weight});
    }
    WeightedGameObject* selected = Select(candidates, useSeedRandom);
    // The index is the place in elements, not among the candidates: with entries 0 and 2 admitted,
    // drawing the second candidate gives 2.
    outIndex = selected ? static_cast<int>(selected - elements.data()) : -1;
    return ObjectOf(selected);
}

GameObject* WeightedGameObjectCollection::SelectByWeightWithoutDuplicates(const std::vector<Ref<GameObject>>& extant,
                                                                          bool useSeedRandom) {
    // Goes by size alone: as many objects drawn as there are entries counts as used up. No random
    // number is taken in that case.
    if (extant.size() == elements.size()) return nullptr;
    Candidates candidates;
    // The pickup's own prerequisites and bans are not asked here; the FullPrereqs draws do that.
    for (WeightedGameObject& entry : elements)
        if (!Contains(extant, entry.gameObject()) && MeetsPrerequisites(entry))
            candidates.push_back({&entry, entry.weight});
    return ObjectOf(Select(candidates, useSeedRandom));
}

GameObject* WeightedGameObjectCollection::SelectByWeightWithoutDuplicatesFullPrereqs(
    const std::vector<Ref<GameObject>>& extant, const WeightModifier& weightModifier, bool useSeedRandom) {
    // What one account has met must not change what both peers draw.
    bool ignoresEncounters = useSeedRandom && GameNetPortal::IsMultiplayerMode();
    Candidates candidates;
    for (WeightedGameObject& entry : elements) {
        // An entry without an object is a chance of drawing nothing. It skips the filters, which
        // need an object, and keeps its plain weight, as there is nothing to hand to
        // weightModifier.
        if (!entry.gameObject())
            candidates.push_back({&entry, entry.weight});
        else if (IsLeft(entry, extant, ignoresEncounters, false))
            candidates.push_back({&entry, WeightOf(entry, weightModifier)});
    }
    return ObjectOf(Select(candidates, useSeedRandom));
}

GameObject* WeightedGameObjectCollection::SubshopStyleSelectByWeightWithoutDuplicatesFullPrereqs(
    const std::vector<Ref<GameObject>>& extant, const WeightModifier& weightModifier, int minElements,
    bool useSeedRandom) {
    if (minElements <= 0) return nullptr;
    const bool isForPeers = useSeedRandom && GameNetPortal::IsMultiplayerMode();
    Candidates candidates;
    // The second pass adds to the first, so what both admit is twice as likely.
    for (int pass = 0; pass < 2 && static_cast<int>(candidates.size()) < minElements; ++pass) {
        // With minElements 3, A and B admitted at first and C met lately, the list becomes A, B,
        // A, B, C. For peers, encounters are ignored from the start, so a second pass admits the
        // same entries again.
        bool ignoresEncounters = pass > 0 || isForPeers;
        // Entries without an object are left out here, unlike in the draw above, so they cannot
        // make the result null.
        for (WeightedGameObject& entry : elements)
            if (entry.gameObject() && IsLeft(entry, extant, ignoresEncounters, true))
                candidates.push_back({&entry, WeightOf(entry, weightModifier)});
    }
    return ObjectOf(Select(candidates, useSeedRandom));
}
