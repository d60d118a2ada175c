/*
 * Chooses one variant from a weighted table and puts it into a room. InstantiateObject lets
 * FindCandidates filter the tiers and adjust their weights, draws one, and places it through the
 * prefab's own behaviour or, if it has none, through the internal methods. Directional placement
 * gathers its candidates by side instead, but shares the draw and InstantiateInternal. The weight
 * multiplier is stored in the variants themselves and outlives a choice, so gathering and drawing
 * belong together. The queries at the top only look at the table and choose nothing.
 */
#include "dungeon/prototypes/DungeonPlaceable.h"

#include "actors/AIActor.h"
#include "core/GameObjectExtensions.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceableVariant.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/EncounterDatabase.h"
#include "run/EncounterTrackable.h"
#include "run/EnemyDatabase.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunFloor.h"
#include "world/debris/DebrisObject.h"
#include "world/traps/ForgeHammerController.h"

CLASS(DungeonPlaceable, Asset, width, height, isPassable, roomSequential, respectsEncounterableDifferentiator,
      UsePrefabTransformOffset, MarkSpawnedItemsAsRatIgnored, IsAnnexTable, variantTiers);

// --- What the table holds ---

bool DungeonPlaceable::ContainsEnemy() const {
    // A GUID counts only if the database knows it. Prerequisites aren't asked, so an enemy that
    // can't come at present counts too.
    return std::ranges::any_of(variantTiers, [](const DungeonPlaceableVariant* variant) {
        return !variant->enemyPlaceableGuid.empty() && EnemyDatabase::GetEntry(variant->enemyPlaceableGuid);
    });
}

bool DungeonPlaceable::ContainPickUp() const {
    // Zero is a valid id; negative ones mean that the variant has no pickup.
    return std::ranges::any_of(variantTiers, [](const DungeonPlaceableVariant* variant) {
        return variant->pickupObjectPlaceableId >= 0 && PickupObjectDatabase::GetById(variant->pickupObjectPlaceableId);
    });
}

bool DungeonPlaceable::ContainsEnemylikeObjectForReinforcement() const {
    // Recognised by a component on the prefab rather than by a GUID, so ContainsEnemy doesn't
    // cover a variant that has only this.
    return std::ranges::any_of(variantTiers, [](const DungeonPlaceableVariant* variant) {
        return variant->nonDatabasePlaceable && variant->nonDatabasePlaceable->GetComponent<ForgeHammerController>();
    });
}

bool DungeonPlaceable::IsValidMirrorPlaceable() const {
    // One prefab that can't be mirrored rules out the table. Variants without a direct prefab
    // don't count against it, and an empty table passes.
    return std::ranges::all_of(variantTiers, [](const DungeonPlaceableVariant* variant) {
        return !variant->nonDatabasePlaceable ||
               PrototypeDungeonRoom::ObjectCanBeMirrored(variant->nonDatabasePlaceable);
    });
}

bool DungeonPlaceable::HasValidPlaceable() const {
    // Material requirements are left out, as they need a place to be checked against. An empty
    // table has nothing valid.
    return std::ranges::any_of(variantTiers, [](const DungeonPlaceableVariant* variant) {
        return variant && DungeonPrerequisite::CheckConditionsFulfilled(variant->prerequisites);
    });
}

int DungeonPlaceable::GetMinimumDifficulty() const {
    // An empty table returns this start value, the largest int, while GetMaximumDifficulty returns
    // the smallest; callers can't take the two for a range then.
    int difficulty = std::numeric_limits<int>::max();
    for (const DungeonPlaceableVariant* variant : variantTiers)
        difficulty = std::min(difficulty, static_cast<int>(variant->difficulty()));
    return difficulty;
}

int DungeonPlaceable::GetMaximumDifficulty() const {
    int difficulty = std::numeric_limits<int>::min();
    for (const DungeonPlaceableVariant* variant : variantTiers)
        difficulty = std::max(difficulty, static_cast<int>(variant->difficulty()));
    return difficulty;
}

// --- Choice ---

bool DungeonPlaceable::ProcessVariantPrerequisites(const DungeonPlaceableVariant* variant,
                                                   std::optional<IntVector2> targetPosition,
                                                   const RoomHandler* targetRoom) {
    // Without both a room and a position there is no cell to look at, and the material
    // requirements are skipped.
    if (targetRoom && targetPosition) {
        const Dungeon& floor = *GameManager::Instance()->Dungeon();
        // Floor data is counted from the floor's corner: position (3, 2) in a room based at (40,
        // 12) is cell (43, 14).
        const CellData* cell = (*floor.data)[targetRoom->area->basePosition + *targetPosition];
        for (const DungeonPlaceableRoomMaterialRequirement& requirement : variant->materialRequirements) {
            bool isMet = requirement.TargetTileset == floor.tileIndices.tilesetId && cell &&
                         cell->cellVisualData.roomVisualTypeIndex == requirement.RoomMaterial;
            // With RequireMaterial false, the requirement becomes a ban on that material. A
            // missing cell counts as not having it, so it passes a ban and fails a demand. A
            // single mismatch rejects the variant.
            if (isMet != requirement.RequireMaterial) return false;
        }
    }
    return DungeonPrerequisite::CheckConditionsFulfilled(variant->prerequisites);
}

// How often the player has met what the variant stands for; nothing when that isn't counted.
static std::optional<int> DifferentiatorOf(const DungeonPlaceableVariant& variant) {
    GameStatsManager* stats = GameStatsManager::Instance();
    // A trackable on the prefab goes first; the enemy's encounter entry is asked only when there
    // is none.
    if (variant.nonDatabasePlaceable)
        if (const auto* trackable = variant.nonDatabasePlaceable->GetComponent<EncounterTrackable>())
            return stats->QueryEncounterableDifferentiator(trackable);
    const EnemyDatabaseEntry* enemy =
        variant.enemyPlaceableGuid.empty() ? nullptr : EnemyDatabase::GetEntry(variant.enemyPlaceableGuid);
    const EncounterDatabaseEntry* entry = enemy ? EncounterDatabase::GetEntry(enemy->encounterGuid) : nullptr;
    // Nothing is not the same as 0: FindCandidates leaves a variant without a count out of the
    // comparison, whereas 0 would make it the least met.
    return entry ? std::optional(stats->QueryEncounterableDifferentiator(entry)) : std::nullopt;
}

DungeonPlaceable::Variants DungeonPlaceable::FindCandidates(const RoomHandler* targetRoom,
                                                            std::optional<IntVector2> location) const {
    Variants candidates;
    int lowestDifferentiator = std::numeric_limits<int>::max();
    for (int i = 0; i < std::ssize(variantTiers); ++i) {
        DungeonPlaceableVariant* variant = variantTiers[i];
        // Undoes what ModifyWeightsByDifficulty left in the variant at an earlier choice. Without
        // this, the reductions would carry over from one placement to the next.
        variant->percentChanceMultiplier = 1;
        if (!ProcessVariantPrerequisites(variant, location, targetRoom)) continue;
        if (std::optional<int> met = respectsEncounterableDifferentiator ? DifferentiatorOf(*variant) : std::nullopt) {
            // Keeps those with the lowest count so far. Counts of 2, 1, 1, 3 run like this: the 2
            // is taken, thrown out at the first 1, both 1s stay, and the 3 is passed over.
            if (*met > lowestDifferentiator) continue;
            if (*met < lowestDifferentiator) candidates.clear();
            lowestDifferentiator = *met;
        }
        // The index in the table sets how far away a variant starts, so the order of variantTiers
        // matters. The division drops the remainder: at distance 5 the limit is 2, which allows
        // tiers 0 to 2.
        if (!targetRoom || !roomSequential || targetRoom->distanceFromEntrance / 2 >= i) candidates.push_back(variant);
    }
    // Must follow the loop, because the shares are worked out from the final candidates.
    ModifyWeightsByDifficulty(candidates);
    return candidates;
}

// The more the players are cursed, the harder it gets: easy variants become rare first, and then go.
void DungeonPlaceable::ModifyWeightsByDifficulty(Variants& validVariants) {
    constexpr float kFullCurse = 10;
    GameManager* game = GameManager::Instance();
    if (game->CurrentLevelOverrideState() == GameManagerLevelOverrideState::FOYER) return;
    const bool hasHero = game->PrimaryPlayer() && game->PrimaryPlayer()->stats;
    const float total = FloorArrival::AsOnArrival("curse", hasHero ? PlayerStats::GetTotalCurse() : 0);
    // Without a hero, a curse other than 0 from FloorArrival is still used; only when that is 0
    // too do the weights stay as they are.
    if (!hasHero && total == 0) {
        Log::Warning("No player yet--can't check curse stat in DungeonPlaceable.");
        return;
    }
    // The map is sorted by difficulty, and the walk below relies on meeting the easiest first.
    std::map<PlaceableDifficulty, float> weights;
    float sum = 0;
    for (const DungeonPlaceableVariant* variant : validVariants) {
        weights[variant->difficulty()] += variant->percentChance;
        sum += variant->percentChance;
    }
    // With a single difficulty there is nothing to shift. This also catches an empty list, whose
    // sum of 0 must not be divided by.
    if (weights.size() < 2) return;

    // A total of 5 gives 0.5; 10 or more gives 1, and a negative total 0.
    const float curse = Mathf::Clamp01(total / kFullCurse);
    float reached = 0;
    // Curse eats up the shares from the easy end. Take weights of 60, 30 and 10. At curse 0.3 the
    // first reaches 0.6, so its multiplier is (0.6 - 0.3) / 0.6 = 0.5 and it counts as 30. At 0.7
    // the first is removed, the second reaches 0.9, and (0.9 - 0.7) / 0.3 leaves it two thirds, or
    // 20, against the 10 of the third.
    for (auto [difficulty, weight] : weights) {
        const float share = weight / sum;
        reached += share;
        // The last difficulty is never skipped; otherwise full curse would run through the loop
        // without removing anything.
        if (curse >= reached && difficulty != weights.rbegin()->first) continue;
        std::erase_if(validVariants, [&](const auto* variant) { return variant->difficulty() < difficulty; });
        // Where curse is not below reached, the multiplier would be 0 or negative, so what remains
        // keeps its full weight. This also keeps share from being 0 in the division below: a
        // difficulty without weight doesn't raise reached, and has been skipped or ends here.
        if (difficulty == PlaceableDifficulty::HARDEST || curse >= reached) return;
        for (DungeonPlaceableVariant* variant : validVariants)
            if (variant->difficulty() == difficulty) variant->percentChanceMultiplier = (reached - curse) / share;
        return;
    }
}

DungeonPlaceableVariant* DungeonPlaceable::SelectVariantByWeighting(const Variants& variants) const {
    GameManager* game = GameManager::Instance();
    // For any table without IsAnnexTable the floor is null, which makes seals 0 and switches the
    // filter off.
    const Dungeon* floor = IsAnnexTable ? game->BestGenerationDungeonPrefab() : nullptr;
    const PlayerController* player = floor ? game->PrimaryPlayer() : nullptr;
    const float seals =
        floor ? FloorArrival::AsHeroesCame("seals", player ? player->MasteryTokensCollectedThisRun() : 0) : 0;
    const bool hasNoSellPit = seals > 0 && RunFloor::Made().Has(FloorTrait::BottomlessShop);
    // A copy, as the caller's list is const and must keep its entries.
    Variants chosenFrom = variants;
    if (hasNoSellPit)
        std::erase_if(chosenFrom, [](const DungeonPlaceableVariant* variant) {
            return variant->nonDatabasePlaceable && variant->nonDatabasePlaceable->Name() == "SellPit";
        });

    // Chances are only relative to each other and need not add up to 1 or 100.
    auto weightOf = [](const DungeonPlaceableVariant* variant) {
        return variant->percentChance * variant->percentChanceMultiplier;
    };
    float total = 0;
    for (const DungeonPlaceableVariant* variant : chosenFrom) total += weightOf(variant);
    // Weights of 30, 30 and 10 make 70; a random value of 0.5 gives 35, which the running sum
    // passes at the second variant, with 60. Both sums add the same numbers in the same order, so
    // even a value of 1 finds the last one. Null comes back when the list is empty, and callers
    // must expect it.
    const float threshold = total * Random::Value();
    float sum = 0;
    for (DungeonPlaceableVariant* variant : chosenFrom) {
        sum += weightOf(variant);
        if (sum >= threshold) return variant;
    }
    return nullptr;
}

DungeonPlaceableVariant* DungeonPlaceable::SelectFromTiersFull() {
    // With no room and no location, materials and distance from the entrance don't count, but
    // prerequisites, encounters and curse do.
    return SelectVariantByWeighting(FindCandidates(nullptr, {}));
}

// Each of two players who meet online makes most things himself, and some only the host.
DungeonPlaceableVariant* DungeonPlaceable::SelectForPlace(const Variants& variants, const RoomHandler* room,
                                                          IntVector2 location) const {
    // Never read, but it needs a name: it then lives until the draw is over, while an unnamed
    // object would be gone before it. It is given the cell on the floor, or the bare location when
    // there is no room.
    const ChanceOfPlace chance(room ? room->area->basePosition + location : location);
    return SelectVariantByWeighting(variants);
}

// --- Placement ---

static void ApplyOffset(GameObject* placed, Vector2 offset) {
    // Offsets shorter than 0.00001 are taken as none, which spares the body a needless
    // Reinitialize.
    if (offset.SqrMagnitude() < 1e-10f) return;
    placed->transform()->SetPosition(placed->transform()->Position() + Vector3(offset));
    // The transform was moved directly, so the body is set up again afterwards, not before.
    if (auto* body = placed->GetComponentInChildren<SpeculativeRigidbody>()) body->Reinitialize();
}

static void ApplyPhantomness(GameObject* placed, const DungeonPlaceableVariant& variant) {
    // Variants whose object has no AIActor on itself ignore the flag.
    AIActor* enemy = variant.forceBlackPhantom ? placed->GetComponent<AIActor>() : nullptr;
    if (enemy) enemy->ForceBlackPhantom = true;
}

GameObject* DungeonPlaceable::InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool onlyActors,
                                                bool deferConfiguration) {
    int variantIndex;
    // Passing -1 asks for a draw by weight; the index of the chosen variant is dropped.
    return InstantiateObject(targetRoom, location, variantIndex, -1, onlyActors, deferConfiguration);
}

GameObject* DungeonPlaceable::InstantiateObject(RoomHandler* targetRoom, IntVector2 location, int& variantIndex,
                                                int forceVariant, bool onlyActors, bool deferConfiguration) {
    variantIndex = -1;
    Variants candidates = FindCandidates(targetRoom, location);
    DungeonPlaceableVariant* variant = nullptr;
    // forceVariant counts among the candidates, but variantIndex among variantTiers. If the first
    // of three tiers is filtered out, forcing 0 takes the second tier and reports 1. A forced
    // number out of range places nothing and leaves variantIndex at -1.
    if (forceVariant == -1)
        variant = SelectForPlace(candidates, targetRoom, location);
    else if (forceVariant >= 0 && forceVariant < std::ssize(candidates))
        variant = candidates[forceVariant];
    if (!variant) return nullptr;

    variantIndex = static_cast<int>(std::ranges::find(variantTiers, Ref(variant)) - variantTiers.begin());
    const GameObject* prefab = variant->GetOrLoadPlaceableObject();
    // variantIndex is already set here, so it can name a variant although null is returned;
    // callers must check the object to know whether something was placed.
    if (!prefab) return nullptr;
    // The encounter is reported on the prefab, before the placing, and therefore counts even if
    // that yields nothing.
    if (auto* trackable = respectsEncounterableDifferentiator ? prefab->GetComponent<EncounterTrackable>() : nullptr)
        trackable->HandleEncounter_GeneratedObjects();
    // A prefab with its own behaviour does the placing itself. The prefab offset, the debris
    // settings and the rat mark belong to InstantiateInternal and are not applied on this path.
    if (auto* behaviour = prefab->GetComponent<DungeonPlaceableBehaviour>()) {
        GameObject* placed = onlyActors
                                 ? behaviour->InstantiateObjectOnlyActors(targetRoom, location, deferConfiguration)
                                 : behaviour->InstantiateObject(targetRoom, location, deferConfiguration);
        if (!placed) return nullptr;
        ApplyOffset(placed, variant->unitOffset);
        ApplyPhantomness(placed, *variant);
        return placed;
    }
    return onlyActors ? InstantiateInternalOnlyActors(variant, targetRoom, location, deferConfiguration)
                      : InstantiateInternal(variant, targetRoom, location, deferConfiguration);
}

static bool FitsDirection(const DungeonPlaceableVariant& variant, DungeonDataDirection direction) {
    const GameObject* prefab = variant.nonDatabasePlaceable;
    bool isNorthSouth = direction == DungeonDataDirection::NORTH || direction == DungeonDataDirection::SOUTH;
    if (!prefab) return false;
    // A door decides by itself, then a blocker; a prefab with neither fits every direction.
    if (const auto* door = prefab->GetComponent<DungeonDoorController>()) return door->northSouth == isNorthSouth;
    const auto* blocker = prefab->GetComponent<DungeonDoorSubsidiaryBlocker>();
    return !blocker || blocker->northSouth == isNorthSouth;
}

GameObject* DungeonPlaceable::InstantiateObjectDirectional(RoomHandler* targetRoom, IntVector2 location,
                                                           DungeonDataDirection direction) {
    Variants candidates;
    if (variantTiers.size() == 4) {  // one for each of north, east, south and west
        int side = static_cast<int>(direction);
        // Even directions 0, 2, 4 and 6 lead to tiers 0 to 3, so 4 takes the third. Odd or
        // negative ones leave the list empty and nothing is placed. Prerequisites aren't asked
        // here, and the multiplier needs no reset, since a lone candidate wins whatever its
        // weight.
        if (side >= 0 && side % 2 == 0) candidates.push_back(variantTiers[side / 2]);
    } else {
        for (DungeonPlaceableVariant* variant : variantTiers) {
            // Curse plays no part in this choice, so a multiplier left from an earlier one is put
            // back to 1.
            variant->percentChanceMultiplier = 1;
            if (FitsDirection(*variant, direction) && ProcessVariantPrerequisites(variant, location, targetRoom))
                candidates.push_back(variant);
        }
    }
    // The draw returns null when nothing fitted, which InstantiateInternal turns into a null
    // result.
    return InstantiateInternal(SelectVariantByWeighting(candidates), targetRoom, location, false);
}

GameObject* DungeonPlaceable::InstantiateInternal(DungeonPlaceableVariant* selectedVariant, RoomHandler* targetRoom,
                                                  IntVector2 location, bool deferConfiguration) {
    GameObject* prefab = selectedVariant ? selectedVariant->GetOrLoadPlaceableObject() : nullptr;
    if (!prefab) return nullptr;
    GameObject* placed = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        prefab, targetRoom, location, deferConfiguration, AIActorAwakenAnimationType::Default, false, false, -1, -1);
    if (!placed) return nullptr;
    ApplyOffset(placed, selectedVariant->unitOffset);
    // Adds the position authored in the prefab to where the object was put, on top of the
    // variant's own offset.
    if (UsePrefabTransformOffset)
        placed->transform()->SetPosition(placed->transform()->Position() + prefab->transform()->Position());
    ApplyPhantomness(placed, *selectedVariant);
    if (selectedVariant->addDebrisObject) {
        // Reuses a DebrisObject that the prefab brings along, so there is no second one; the
        // settings below then replace its own.
        auto* debris = GameObjectExtensions::GetOrAddComponent<DebrisObject>(placed);
        debris->angularVelocity = 0;
        debris->Priority = EphemeralObjectEphemeralPriority::Critical;
        debris->shouldUseSRBMotion = true;
        debris->canRotate = false;
    }
    if (auto* pickup = MarkSpawnedItemsAsRatIgnored ? placed->GetComponent<PickupObject>() : nullptr)
        pickup->IgnoredByRat = true;
    return placed;
}

GameObject* DungeonPlaceable::InstantiateInternalOnlyActors(DungeonPlaceableVariant* selectedVariant,
                                                            RoomHandler* targetRoom, IntVector2 location,
                                                            bool deferConfiguration) {
    GameObject* prefab = selectedVariant ? selectedVariant->GetOrLoadPlaceableObject() : nullptr;
    GameObject* placed = DungeonPlaceableUtility::InstantiateDungeonPlaceableOnlyActors(prefab, targetRoom, location,
                                                                                        deferConfiguration);
    // Only the phantom flag is applied to actors placed this way; unitOffset and the other extras
    // of InstantiateInternal are not. The variant is touched only once something was placed.
    if (placed) ApplyPhantomness(placed, *selectedVariant);
    return placed;
}
