/*
 * Decides which extra rooms a floor gets and hands them to PlaceInjectedNode.
 * AttachPregeneratedInjectionData appends what the run's blueprint holds for this tileset and has
 * to run before InjectNodes reads that list. InjectNodes then goes through the listed sets, the
 * flow's own modifiers and the flow's shared sets, in this order. A set offers one modifier or all
 * of them to ProcessSingleNodeInjection, and a placed room may call for a further set. The
 * metadata keeps the choice and the spawn rolls, so that they are not made anew for the same
 * metadata.
 */
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/flow/ProceduralFlowModifierData.h"
#include "dungeon/flow/RuntimeInjectionMetadata.h"
#include "dungeon/flow/SharedInjectionData.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"

namespace {
// In these modes floors are as their flows say.
bool HasNoInjections() {
    GameManagerGameMode mode = GameManager::Instance()->CurrentGameMode();
    return mode == GameManagerGameMode::BOSSRUSH || mode == GameManagerGameMode::SUPERBOSSRUSH;
}

bool IsEligible(const ProceduralFlowModifierData* modifier, const SharedInjectionData* set) {
    const auto& used = MetaInjectionData::InjectionSetsUsedThisRun;
    bool isSpent = modifier->OncePerRun && std::ranges::find(used, Ref(modifier)) != used.end();
    // In other sets an entry with unmet prerequisites keeps its share of the weight. If it is
    // chosen, ProcessSingleNodeInjection turns it down and nothing is added.
    bool needsPrerequisites = set->IsNPCCell || set->IgnoreUnmetPrerequisiteEntries;
    return !isSpent && (!needsPrerequisites || modifier->PrerequisitesMet());
}

// On the second floor somebody sits in a cell until the hub's shop is open.
bool MustHaveNPCCell() {
    return RunFloor::Made().Depth() == 2 &&
           !GameStatsManager::Instance()->GetFlag(TombrelFlags::META_SHOP_ACTIVE_IN_FOYER);
}

float ChanceOfNPCCell(const SharedInjectionData* set) {
    // Has to come first, as the tests below could otherwise rule out a cell that must be there.
    if (MustHaveNPCCell()) return 1;
    if (MetaInjectionData::CellGeneratedForCurrentBlueprint) return 0;
    if (OrvikRandom::IgnoreGenerationDifferentiator && GameNetPortal::IsMultiplayerMode()) return 0;
    if (set->InjectionData.size() >= 2 && RunFloor::Made().IsFirst()) return 0;
    // Each counted run adds 0.02: a base of 0.1 with a count of 10 gives 0.3. A whole-number
    // divisor would add 0 until the count reached 50.
    return set->ChanceToSpawnOne + GameStatsManager::Instance()->NumberRunsValidCellWithoutSpawn / 50.0f;
}
}  // namespace

// --- What is to be added ---

void LoopFlowBuilder::AttachPregeneratedInjectionData() {
    GameManager* game = GameManager::Instance();
    if (HasNoInjections() || game->GeneratingLevelOverrideState() != GameManagerLevelOverrideState::NONE) return;
    const auto* planned = MetaInjectionData::CurrentRunBlueprint.Find(Tileset());
    if (!planned) return;
    m_postprocessInjectionData.insert(m_postprocessInjectionData.end(), planned->begin(), planned->end());
}

void LoopFlowBuilder::InjectNodes(BuilderFlowNode* root) {
    m_injectionRoot = root;
    // Taken once, before anything is added, so validators judge loops by the tree as it was at
    // this point.
    m_injectionStructure = ConvertTreeToCompositeStructure(root);
    // This list is handled in every mode; the check below stops only what comes from the flow.
    // Nothing called in this loop may add to the list, since that would upset the iteration.
    for (RuntimeInjectionMetadata* metadata : m_postprocessInjectionData) HandleNodeInjection(metadata);
    if (HasNoInjections()) return;
    for (ProceduralFlowModifierData* modifier : m_flow->flowInjectionData)
        ProcessSingleNodeInjection(modifier, nullptr);

    // If the flow lists a set twice, both entries share one metadata, and the second reuses the
    // modifier chosen for the first along with its spawn roll.
    Dictionary<Ref<SharedInjectionData>, Ref<RuntimeInjectionMetadata>> decided;
    for (const Ref<SharedInjectionData>& set : m_flow->sharedInjectionData) {
        Ref<RuntimeInjectionMetadata>& metadata = decided[set];
        if (!metadata)
            metadata = New<RuntimeInjectionMetadata>(set);
        else if (metadata->AssignedModifierData)
            Log::Message("Using prior: {0}", metadata->AssignedModifierData->annotation);
        HandleNodeInjection(metadata);
    }
}

void LoopFlowBuilder::HandleNodeInjection(RuntimeInjectionMetadata* sourceMetadata) {
    const SharedInjectionData* set = sourceMetadata->injectionData;
    if (!set) return;
    // An empty set must not get to InjectOneOf, because ChooseModifier may take the front entry
    // unasked.
    if (set->OnlyOne && !set->InjectionData.empty()) {
        InjectOneOf(sourceMetadata);
    } else {
        // A copy is shuffled, so the set itself keeps its order.
        std::vector<Ref<ProceduralFlowModifierData>> modifiers = set->InjectionData;
        for (ProceduralFlowModifierData* modifier : OrvikUtility::GenerationShuffle(modifiers))
            ProcessSingleNodeInjection(modifier, sourceMetadata);
    }
    // Attached sets are handled whether or not anything above was placed. They must not form a
    // ring, or the recursion would not end. The flag is read only now, when an insertion above may
    // already have cleared it.
    for (SharedInjectionData* attachedSet : set->AttachedInjectionData) {
        auto attached = New<RuntimeInjectionMetadata>(attachedSet);
        attached->forceSecret = sourceMetadata->forceSecret;
        HandleNodeInjection(attached);
    }
}

void LoopFlowBuilder::InjectOneOf(RuntimeInjectionMetadata* metadata) {
    const SharedInjectionData* set = metadata->injectionData;
    float chance = set->IsNPCCell ? ChanceOfNPCCell(set) : set->ChanceToSpawnOne;
    if (OrvikRandom::GenerationRandomValue() >= chance) return;
    // Drawn even if the modifier is already settled, so that both cases use up equally many random
    // numbers here.
    float value = OrvikRandom::GenerationRandomValue();
    if (!metadata->HasAssignedModDataExactRoom) {
        metadata->AssignedModifierData = ChooseModifier(set, value);
        // Set for a null choice too, so that "nothing" also stands when the metadata comes round
        // again.
        metadata->HasAssignedModDataExactRoom = true;
        // The modifier counts as used from its choice on, whatever becomes of its placement.
        if (metadata->AssignedModifierData && metadata->AssignedModifierData->OncePerRun)
            MetaInjectionData::InjectionSetsUsedThisRun.push_back(metadata->AssignedModifierData);
    }
    if (metadata->AssignedModifierData) ProcessSingleNodeInjection(metadata->AssignedModifierData, metadata);
}

ProceduralFlowModifierData* LoopFlowBuilder::ChooseModifier(const SharedInjectionData* set, float value) {
    if (set->IsNPCCell && MustHaveNPCCell()) return set->InjectionData.front();
    if (ProceduralFlowModifierData* adventurer = ShouldDoLostAdventurerHelp(set)) return adventurer;
    std::vector<ProceduralFlowModifierData*> eligible;
    float totalWeight = 0, reached = 0;
    for (ProceduralFlowModifierData* modifier : set->InjectionData) {
        if (!IsEligible(modifier, set)) continue;
        eligible.push_back(modifier);
        totalWeight += modifier->selectionWeight;
    }
    for (ProceduralFlowModifierData* modifier : eligible) {
        reached += modifier->selectionWeight;
        // With weights 1 and 3 and a value of 0.5 the mark is 2: the first entry reaches 1, the
        // second 4 and is returned. An entry of weight 0 is never chosen, and without eligible
        // entries the result is null.
        if (totalWeight * value < reached) return modifier;
    }
    return nullptr;
}

// Who has helped him on all floors but this one meets him here for sure. Two players have helped him on different
// floors, and have to walk on one.
ProceduralFlowModifierData* LoopFlowBuilder::ShouldDoLostAdventurerHelp(const SharedInjectionData* set) {
    if (GameNetPortal::IsMultiplayerMode()) return nullptr;
    auto adventurer = std::ranges::find_if(set->InjectionData, [set](const auto& modifier) {
        return modifier->annotation == "lost adventurer" && IsEligible(modifier, set);
    });
    if (adventurer == set->InjectionData.end()) return nullptr;
    bool isLastFloor = false;
    for (const RunFloor* floor : RunFloor::All()) {
        if (floor->adventurerFlag == TombrelFlags::NONE) continue;
        bool isHelped = GameStatsManager::Instance()->GetFlag(floor->adventurerFlag);
        // Ends the search in two cases: he was already helped on this floor, or not yet on another
        // one.
        if (isHelped == (floor->tileset == Tileset())) return nullptr;
        // Turns true only if this floor has a flag of its own that is still unset; a floor without
        // one gives null.
        isLastFloor |= !isHelped;
    }
    return isLastFloor ? adventurer->Get() : nullptr;
}

// --- One of them ---

bool LoopFlowBuilder::ProcessSingleNodeInjection(ProceduralFlowModifierData* modifier,
                                                 RuntimeInjectionMetadata* metadata) {
    if (modifier->RequiredValidPlaceable && !modifier->RequiredValidPlaceable->HasValidPlaceable()) return false;
    if (!modifier->PrerequisitesMet()) return false;
    PrototypeDungeonRoom* room = modifier->exactRoom;
    if (room && !room->CheckPrerequisites()) return false;
    if (!room && modifier->roomTable) {
        const WeightedRoom* entry = modifier->roomTable->SelectByWeight();
        room = entry ? entry->room : nullptr;
    }
    // With neither a room nor a table there is nothing to place, which counts as success. A table
    // that yields no room is a failure.
    if (!room) return !modifier->roomTable;

    // A chance of 1 passes even if the value drawn is exactly 1.
    auto hasChance = [&] { return OrvikRandom::GenerationRandomValue() <= modifier->chanceToSpawn; };
    if (metadata) {
        auto& outcomes = metadata->SucceededRandomizationCheckMap;
        // The first roll for a modifier is kept, so handling the same metadata again gives a
        // failed one no second try.
        auto known = outcomes.find(modifier);
        if (known == outcomes.end()) known = outcomes.emplace(modifier, hasChance()).first;
        if (!known->second) return false;
    } else if (!hasChance()) {
        return false;
    }
    // Asked before the merge, so that the room is held against the flags gathered so far and not
    // against its own.
    if (!room->injectionFlags.IsValid(m_runtimeInjectionFlags)) return false;
    m_runtimeInjectionFlags.Merge(room->injectionFlags);

    using enum ProceduralFlowModifierDataFlowModifierPlacementType;
    ProceduralFlowModifierDataFlowModifierPlacementType placement = modifier->GetPlacementRule();
    // A forced secret is hung below some other node as a child, whatever its own rule says, and a
    // modifier that does not permit this is skipped.
    if (metadata && metadata->forceSecret && !modifier->DEBUG_FORCE_SPAWN) {
        if (!modifier->CanBeForcedSecret) return false;
        placement = RANDOM_NODE_CHILD;
    }
    if (!PlaceInjectedNode(placement, modifier, room, metadata)) return false;
    // What the room requires follows only once the room has its place, and under new metadata.
    if (room->requiredInjectionData) HandleNodeInjection(New<RuntimeInjectionMetadata>(room->requiredInjectionData));
    return true;
}
