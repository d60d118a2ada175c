/*
 * Chooses prototype rooms for flow nodes and keeps the books that limit later choices. A node's
 * former room is cleared first; the new one is an exact room, the boss manager's choice or a draw
 * from a weighted table, and AssignRoom enters it in the node and the books. The search in a table
 * filters with IsViable, draws by weight and, when nothing is left, repeats itself under looser
 * rules. NotifyPlacedRoomData and ClearPlacedRoomData have to mirror each other in copies,
 * subtypes and exclusions, or later nodes would be refused rooms they may have.
 */
#include "core/OrvikUtility.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/RuntimeInjectionMetadata.h"
#include "dungeon/flow/SharedInjectionData.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "run/BossManager.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

using RoomCategory = PrototypeDungeonRoomRoomCategory;
using FallbackLevel = LoopFlowBuilderFallbackLevel;

namespace {
GenericRoomTable* TableOf(const BuilderFlowNode* node, const DungeonFlow* flow) {
    return node->node->overrideRoomTable ? node->node->overrideRoomTable : flow->fallbackRoomTable;
}

// Both peers of a game for two have to see their rooms in one order.
template <class List>
void SortForPeers(List& rooms) {
    if (!GameNetPortal::IsMultiplayerMode()) return;
    // Entries without a room compare as empty text, so they need no special case; IsViable drops
    // them later.
    std::ranges::stable_sort(rooms, {}, [](const WeightedRoom* entry) {
        return entry->room ? std::string_view(entry->room->GUID) : std::string_view();
    });
}

// By their weights; the fallback when these are used up before it is the turn of one.
PrototypeDungeonRoom* PickRoom(std::span<WeightedRoom* const> rooms, float totalWeight, const WeightedRoom* fallback) {
    // With weights 2, 3 and 5, a total of 10 and a value of 0.4, the start is 4. The first entry
    // leaves 2, the second -1 and is taken. Rounding may leave a rest after the last entry, so the
    // fallback must not be null.
    float remaining = OrvikRandom::GenerationRandomValue() * totalWeight;
    for (const WeightedRoom* entry : rooms) {
        remaining -= entry->weight;
        if (remaining <= 0) return entry->room;
    }
    return fallback->room;
}
}  // namespace

// --- Nodes ---

void LoopFlowBuilder::AcquirePrototypeRoom(BuilderFlowNode* buildData) {
    // Must precede the choice, or the node's own former room would count as used and could be
    // refused as a duplicate.
    ClearPlacedRoomData(buildData);
    const DungeonFlowNode* node = buildData->node;
    PrototypeDungeonRoom* room = node->overrideExactRoom;
    // The boss manager's choice replaces even an exact room. Without a manager the node stays
    // without a room.
    if (node->UsesGlobalBossData()) {
        BossManager* bosses = GameManager::BossManager();
        room = bosses ? bosses->SelectBossRoom() : nullptr;
    } else if (!room) {
        RoomCategory category = buildData->usesOverrideCategory ? buildData->overrideCategory : node->roomCategory;
        // A connector gets no room here, only the flag that says one is to be acquired as needed.
        if (category == RoomCategory::CONNECTOR) {
            buildData->AcquiresRoomAsNecessary = true;
            return;
        }
        // The connectivity is the least number of exits the room must have, so the node's links
        // should be complete by now.
        room = GetAvailableRoom(category, buildData->Connectivity(), TableOf(buildData, m_flow)->GetCompiledList());
        // A secret room is optional: finding none leaves the node empty without an error.
        if (!room && category != RoomCategory::SECRET)
            Log::Error(
                "Failed to acquire a prototype room. This means the list is too sparse for the relevant category ({0}) "
                "or something has gone terribly wrong.",
                ToText(category));
    }
    if (room) AssignRoom(buildData, room);
}

void LoopFlowBuilder::HandleBossFoyerAcquisition(BuilderFlowNode* buildData, bool isFallback) {
    const BuilderFlowNode* boss = nullptr;
    // If several children qualify, the last one counts. A boss that is reached by warping does
    // not, as its room does not adjoin this one.
    for (const BuilderFlowNode* child : *buildData->childBuilderNodes)
        if (child->Category() == RoomCategory::BOSS && !child->node->isWarpWingEntrance) boss = child;
    // Without such a child the node keeps whatever room it has.
    if (!boss) return;
    ClearPlacedRoomData(buildData);
    if (PrototypeDungeonRoom* exactRoom = buildData->node->overrideExactRoom) {
        AssignRoom(buildData, exactRoom);
        return;
    }

    // A boss exit facing south calls for a foyer exit facing north. As long as the boss node has
    // no room no foyer passes, so the boss chamber has to be assigned before this runs.
    auto opensTowardsBoss = [boss](const PrototypeDungeonRoom* room) {
        return boss->assignedPrototypeRoom &&
               std::ranges::any_of(boss->assignedPrototypeRoom->exitData.exits, [room](const auto& exit) {
                   if (exit->exitType == PrototypeRoomExitExitType::EXIT_ONLY) return false;
                   return !room->GetExitsMatchingDirection(DungeonData::InvertDirection(exit->exitDirection),
                                                           PrototypeRoomExitExitType::EXIT_ONLY)
                               .empty();
               });
    };
    std::vector<WeightedRoom*> candidates;
    float totalWeight = 0;
    for (WeightedRoom* entry : TableOf(buildData, m_flow)->GetCompiledList()) {
        // The second try drops the room's prerequisites but keeps the test of directions, without
        // which the two rooms could not be joined.
        if (!entry->room || (!isFallback && !entry->room->CheckPrerequisites())) continue;
        if (entry->room->category == RoomCategory::SECRET) continue;  // nobody would find the boss
        if (!opensTowardsBoss(entry->room)) continue;
        candidates.push_back(entry);
        totalWeight += entry->weight;
    }
    // The flag limits the recursion to one repeat. The last candidate stands in if rounding leaves
    // a rest in the draw.
    if (!candidates.empty())
        AssignRoom(buildData, PickRoom(candidates, totalWeight, candidates.back()));
    else if (!isFallback)
        HandleBossFoyerAcquisition(buildData, true);
    else
        Log::Error(
            "Failed to acquire a boss foyer! Something has gone wrong, or there is somehow not a boss foyer that "
            "matches the entrance direction for this boss chamber.");
}

// --- Choice ---

PrototypeDungeonRoom* LoopFlowBuilder::GetAvailableRoom(RoomCategory category, int requiredExits,
                                                        const WeightedRooms& source, FallbackLevel fallback) {
    // Sorting works on a copy, so the caller's list is passed on to the next level unchanged.
    WeightedRooms entries = source;
    // Sorted here so that the shuffle inside GetViableAvailableRooms starts from one order for
    // both players, and again afterwards so that the draw by weight runs through one order too.
    SortForPeers(entries);
    float totalWeight = 0;
    std::vector<WeightedRoom*> viable =
        GetViableAvailableRooms(category, requiredExits, entries, totalWeight, fallback);
    SortForPeers(viable);
    if (!viable.empty()) return PickRoom(viable, totalWeight, viable.front());

    // Relies on the levels being numbered in sequence with FALLBACK_EMERGENCY last. The first
    // level refuses duplicates, the next allows them within the copy limits, and the last ignores
    // those limits.
    if (fallback != FallbackLevel::FALLBACK_EMERGENCY)
        return GetAvailableRoom(category, requiredExits, source, FallbackLevel(static_cast<int>(fallback) + 1));
    if (category == RoomCategory::SECRET) return nullptr;
    if (category == RoomCategory::CONNECTOR || category == RoomCategory::HUB) {
        Log::Warning("Replacing failed CONNECTOR/HUB room with room of type NORMAL.");
        // The search starts over for NORMAL, which is not replaced in turn, so the recursion ends.
        return GetAvailableRoom(RoomCategory::NORMAL, requiredExits, source);
    }
    Log::Warning(
        "Falling back due to lack of non-duplicate rooms ({0},{1}) in list of length: {1}. FAILED: {2}. This should "
        "never happen.",
        requiredExits, source.size(), ToText(category));
    return nullptr;
}

PrototypeDungeonRoom* LoopFlowBuilder::GetAvailableRoomByExitDirection(
    RoomCategory category, int requiredExits, std::span<const DungeonDataDirection> exitDirections,
    const WeightedRooms& source, FallbackLevel fallback) {
    float totalWeight = 0;
    std::vector<WeightedRoom*> viable = GetViableAvailableRooms(category, requiredExits, source, totalWeight, fallback);
    // One exit in any of the wanted directions is enough; the others may point anywhere.
    std::erase_if(viable, [&](const WeightedRoom* entry) {
        bool hasExit = std::ranges::any_of(entry->room->exitData.exits, [&](const auto& exit) {
            return std::ranges::find(exitDirections, exit->exitDirection) != exitDirections.end();
        });
        if (!hasExit) totalWeight -= entry->weight;
        return !hasExit;
    });
    if (!viable.empty()) return PickRoom(viable, totalWeight, viable.front());

    // Only one looser level is tried here, so the copy limits of special categories still hold. A
    // connector then starts over as NORMAL.
    if (fallback == FallbackLevel::NOT_FALLBACK)
        return GetAvailableRoomByExitDirection(category, requiredExits, exitDirections, source,
                                               FallbackLevel::FALLBACK_STANDARD);
    if (category == RoomCategory::CONNECTOR)
        return GetAvailableRoomByExitDirection(RoomCategory::NORMAL, requiredExits, exitDirections, source);
    Log::Error("Falling back due to lack of non-duplicate rooms FAILED. This should never happen.");
    return nullptr;
}

std::vector<WeightedRoom*> LoopFlowBuilder::GetViableAvailableRooms(RoomCategory category, int requiredExits,
                                                                    const WeightedRooms& source,
                                                                    float& totalAvailableWeight,
                                                                    FallbackLevel fallback) {
    std::vector<WeightedRoom*> entries(source.begin(), source.end()), viable;
    OrvikUtility::GenerationShuffle(entries);
    // The sum is an output and starts from zero, so whatever the caller's variable held does not
    // matter.
    totalAvailableWeight = 0;
    for (WeightedRoom* entry : entries) {
        if (!IsViable(entry, category, requiredExits, fallback)) continue;
        viable.push_back(entry);
        totalAvailableWeight += AdjustedWeight(entry, fallback);
    }
    return viable;
}

bool LoopFlowBuilder::IsViable(const WeightedRoom* entry, RoomCategory category, int requiredExits,
                               FallbackLevel fallback) const {
    const PrototypeDungeonRoom* room = entry->room;
    if (!room || room->category != category) return false;
    const DungeonFlowSubtypeRestriction* restriction = GetSubtypeRestrictionFromRoom(room);
    const int* ofSubtype = restriction ? m_roomsOfSubtypeUsed.Find(restriction) : nullptr;
    // A subtype that has no count yet stands at 0. With a maximum of 2 the third room is refused,
    // at every fallback level.
    if (restriction && (ofSubtype ? *ofSubtype : 0) >= restriction->maximumRoomsOfSubtype) return false;

    if (std::ssize(room->exitData.exits) < requiredExits) return false;
    bool isTrapRoom = room->category == RoomCategory::NORMAL &&
                      room->subCategoryNormal == PrototypeDungeonRoomRoomNormalSubCategory::TRAP;
    // A single exit means a dead end, and a trap room is never used for one.
    if (requiredExits == 1 && isTrapRoom) return false;

    const int* found = m_usedPrototypeRoomData.Find(entry->room);
    int copies = found ? *found : 0;
    if (fallback == FallbackLevel::NOT_FALLBACK && copies > 0 && !room->ForceAllowDuplicates) return false;
    // The limit does not bind NORMAL rooms and never stops a first copy. A SPECIAL room with
    // maxCopies 2 that already stands twice fails here under FALLBACK_STANDARD but gets past under
    // FALLBACK_EMERGENCY.
    bool isLimited = entry->limitedCopies && category != RoomCategory::NORMAL && copies > 0;
    if (isLimited && fallback != FallbackLevel::FALLBACK_EMERGENCY && copies >= entry->maxCopies) return false;

    // These conditions hold at every level, so even an emergency brings back no excluded room.
    return std::ranges::find(m_excludedRoomData, entry->room) == m_excludedRoomData.end() &&
           entry->CheckPrerequisites() && room->CheckPrerequisites() &&
           room->injectionFlags.IsValid(m_runtimeInjectionFlags);
}

// Rooms that the player has met of late come less often.
float LoopFlowBuilder::AdjustedWeight(const WeightedRoom* entry, FallbackLevel fallback) {
    const PrototypeDungeonRoom* room = entry->room;
    // Weights that hang on one player's statistics could differ between two peers, so a game for
    // two uses the plain ones.
    if (fallback != FallbackLevel::NOT_FALLBACK || GameNetPortal::IsMultiplayerMode() || room->ForceAllowDuplicates ||
        room->category == RoomCategory::SPECIAL)
        return entry->weight;
    int differentiator = GameStatsManager::Instance()->QueryRoomDifferentiator(room);
    // A differentiator of 2 leaves 1 - 0.66 = 0.34 of the weight, so 10 becomes 3.4. From 4 on the
    // factor would be negative, and the clamp makes it 0.
    return differentiator < 1 ? entry->weight : entry->weight * Mathf::Clamp01(1 - 0.33f * differentiator);
}

// --- Books ---

void LoopFlowBuilder::AssignRoom(BuilderFlowNode* buildData, PrototypeDungeonRoom* room) {
    // The node gets the room itself, while the books note the room it mirrors, which is also where
    // ClearPlacedRoomData looks. Nothing is taken back here for a former room, so callers have to
    // clear the node first.
    buildData->SetRoom(room);
    NotifyPlacedRoomData(room->MirrorSource ? room->MirrorSource.Get() : room);
}

void LoopFlowBuilder::NotifyPlacedRoomData(PrototypeDungeonRoom* assignedRoom) {
    CountSubtype(assignedRoom, 1);
    ++m_usedPrototypeRoomData[assignedRoom];
    // A room excluded by two placed rooms is listed twice. Clearing one of them removes a single
    // entry, and the other still bars it.
    for (const Ref<PrototypeDungeonRoom>& excluded : assignedRoom->excludedOtherRooms)
        m_excludedRoomData.push_back(excluded);
    SharedInjectionData* required = assignedRoom->requiredInjectionData;
    // Several rooms may require the same set, but it is queued only once.
    if (required && !PostprocessInjectionDataContains(required))
        m_postprocessInjectionData.push_back(New<RuntimeInjectionMetadata>(required));
    if (m_runtimeInjectionFlags.Merge(assignedRoom->injectionFlags))
        Log::Message("Assigning FIREPLACE from room {0}", assignedRoom->Name());
}

void LoopFlowBuilder::ClearPlacedRoomData(BuilderFlowNode* buildData) {
    // The local Ref keeps hold of the room while its traces are undone, as the node has already
    // let go of it. A node without a room changes nothing.
    Ref<PrototypeDungeonRoom> room = std::exchange(buildData->assignedPrototypeRoom, nullptr);
    if (!room) return;
    if (room->MirrorSource) room = room->MirrorSource;  // under which it was noted
    CountSubtype(room, -1);
    // An entry is removed when its count reaches zero, and a room that was never counted is passed
    // over.
    if (int* copies = m_usedPrototypeRoomData.Find(room); copies && --*copies <= 0)
        m_usedPrototypeRoomData.Remove(room);
    for (const Ref<PrototypeDungeonRoom>& excluded : room->excludedOtherRooms) {
        auto found = std::ranges::find(m_excludedRoomData, excluded);
        if (found != m_excludedRoomData.end()) m_excludedRoomData.erase(found);
    }
    if (room->injectionFlags.CastleFireplace) m_runtimeInjectionFlags.CastleFireplace = false;
}

void LoopFlowBuilder::CountSubtype(const PrototypeDungeonRoom* room, int change) {
    // The first use of a restriction creates its count at 0 before the change is added.
    if (const DungeonFlowSubtypeRestriction* restriction = GetSubtypeRestrictionFromRoom(room))
        m_roomsOfSubtypeUsed[restriction] += change;
}

const DungeonFlowSubtypeRestriction* LoopFlowBuilder::GetSubtypeRestrictionFromRoom(
    const PrototypeDungeonRoom* room) const {
    // Taken by reference because the entry's address is returned and serves as a key in
    // m_roomsOfSubtypeUsed. The address of a copy would dangle, and the flow's list must not be
    // rebuilt while counts are kept.
    for (const DungeonFlowSubtypeRestriction& restriction : m_flow->subtypeRestrictions) {
        if (restriction.baseCategoryRestriction != room->category) continue;
        bool isRestricted = false;
        switch (room->category) {
            case RoomCategory::NORMAL:
                isRestricted = restriction.normalSubcategoryRestriction == room->subCategoryNormal;
                break;
            case RoomCategory::BOSS:
                isRestricted = restriction.bossSubcategoryRestriction == room->subCategoryBoss;
                break;
            case RoomCategory::SPECIAL:
                isRestricted = restriction.specialSubcategoryRestriction == room->subCategorySpecial;
                break;
            case RoomCategory::SECRET:
                isRestricted = restriction.secretSubcategoryRestriction == room->subCategorySecret;
                break;
            // Other categories have no subtypes to compare, so their rooms are never restricted.
            default: break;
        }
        // The first match in the flow's order wins, and later restrictions for the same subtype
        // have no effect.
        if (isRestricted) return &restriction;
    }
    return nullptr;
}

bool LoopFlowBuilder::PostprocessInjectionDataContains(const SharedInjectionData* test) const {
    // Compares the identity of the sets, so two sets with equal contents count as different.
    return std::ranges::any_of(m_postprocessInjectionData,
                               [test](const auto& metadata) { return metadata->injectionData.Get() == test; });
}
