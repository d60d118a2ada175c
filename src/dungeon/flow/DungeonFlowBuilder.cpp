/*
 * Builds the rooms of a flow by backtracking. Build puts the flow's nodes in order and hangs the
 * first on a start room; BuildNode draws a fitting prototype, PlaceRoom puts it on the layout, and
 * HandleNodeChildren goes on to the nodes after it. When those fail, the room is taken off and
 * another is drawn. coreAreas, the layout and the marked exits change together and are undone
 * together. Build has to come first, on empty coreAreas, since cap chains and extra rooms grow
 * from the rooms there.
 */
#include "dungeon/flow/DungeonFlowBuilder.h"

#include "core/OrvikUtility.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/FlowNodeBuildData.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "run/BossManager.h"
#include "run/GameManager.h"

CLASS(DungeonFlowBuilder, Object);

using Priority = DungeonFlowNodeNodePriority;

namespace {
constexpr int kNotPicked = -1;

IntVector2 OriginOf(PrototypeRoomExit* exit) { return exit->GetExitOrigin(exit->exitLength); }
IntVector2 AttachPointOf(const CellArea* area, PrototypeRoomExit* exit) {
    return area->basePosition + OriginOf(exit) - IntVector2::One();
}
std::string NameOf(const RoomHandler* room) { return room->area->PrototypeRoomName; }

// By their weights; the last one when the draw exceeds them all.
template <class List, class WeightOf>
int SelectIndexByWeighting(const List& list, WeightOf weightOf) {
    // Weights 1, 0 and 3 with a draw of 0.5 make a value of 2: the first reaches 1, the second is
    // skipped, the third reaches 4 and gives index 2.
    float total = 0, reached = 0;
    for (const auto& item : list) total += weightOf(item);
    float value = OrvikRandom::GenerationRandomValue() * total;
    int last = kNotPicked;
    for (int i = 0; i < std::ssize(list); ++i) {
        if (weightOf(list[i]) <= 0) continue;
        last = i;
        reached += weightOf(list[i]);
        if (value < reached) return i;
    }
    // Still kNotPicked when no weight is above zero, so callers check before they index.
    return last;
}

void Connect(RoomHandler* room, PrototypeRoomExit* exit, RoomHandler* other) {
    room->RegisterConnectedRoom(other, New<RuntimeRoomExitData>(exit));
}
}  // namespace

DungeonFlowBuilder::DungeonFlowBuilder(DungeonFlow* flow, VavovaveLayoutManager* layout)
    : m_flow(flow), m_layoutRef(layout) {}
DungeonFlowBuilder::~DungeonFlowBuilder() = default;

// --- Nodes ---

bool DungeonFlowBuilder::Build(RoomHandler* startRoom) {
    coreAreas.push_back(startRoom);
    Ref<DungeonChainStructure> chain = ComposeBuildOrder();
    if (BuildNode(chain->containedNodes.front(), startRoom, chain)) return true;
    // The failed build has taken its own rooms off; the start room is in front if the list began
    // empty.
    coreAreas.erase(coreAreas.begin());
    return false;
}

// A node comes before its children and the last child first: a root A with children B and C, where
// C has a child D, gives A, C, D, B.
Ref<DungeonChainStructure> DungeonFlowBuilder::ComposeBuildOrder() {
    auto chain = New<DungeonChainStructure>();
    std::vector<Ref<FlowNodeBuildData>> stack = {New<FlowNodeBuildData>(m_flow->FirstNode())};
    while (!stack.empty()) {
        Ref<FlowNodeBuildData> data = stack.back();
        stack.pop_back();
        if (data->childBuildData.empty())
            data->childBuildData = m_flow->GetNodeChildrenToBuild(data->node, usedSubchainData);
        chain->containedNodes.push_back(data);
        stack.insert(stack.end(), data->childBuildData.begin(), data->childBuildData.end());
    }
    return chain;
}

// Tries prototypes at the unused exits of extendedRoom until one stands together with the nodes it
// needs. On false, nothing of the node is left on the layout, which the caller's own fallback
// relies on.
bool DungeonFlowBuilder::BuildNode(FlowNodeBuildData* data, RoomHandler* extendedRoom,
                                   const DungeonChainStructure* chain) {
    const DungeonFlowNode* node = data->node;
    if (node->nodeType != DungeonFlowNodeControlNodeType::ROOM || !extendedRoom->area->prototypeRoom()) {
        Log::Message("{0} completely failed.", NameOf(extendedRoom));
        return false;
    }
    const CellArea* area = extendedRoom->area;
    const auto& usedExits = area->instanceUsedExits;
    PrototypeRoomExit* previouslyUsed =
        usedExits.empty() ? nullptr
                          : usedExits[OrvikRandom::GenerationRandomRange(0, static_cast<int>(usedExits.size()))].Get();
    std::vector<PrototypeRoomExit*> exits = area->prototypeRoom()->exitData.GetUnusedExitsFromInstance(area);
    ShuffleExitsByMetric(exits, previouslyUsed);

    // An exact room brings its own category, because entries of another are dropped: a BOSS room
    // on a CONNECTOR node would never pass.
    PrototypeDungeonRoomRoomCategory category = data->usesOverrideCategory ? data->overrideCategory
                                                : node->overrideExactRoom  ? node->overrideExactRoom->category
                                                                           : node->roomCategory;
    std::vector<FlowRoomAttachData> candidates = GetViableRoomsForExits(area, category, exits, GetTable(node));
    std::ranges::stable_partition(candidates, [this](const FlowRoomAttachData& candidate) {
        return CountRoomsOf(candidate.weightedRoom->room) == 0;
    });
    // AppendCapChains asks only for the children of the root; deeper nodes get theirs here, before
    // the exits are counted. Once chosen, they stay the same for each candidate.
    if (data->childBuildData.empty() && m_flow->IsPartOfSubchain(data->node))
        data->childBuildData = m_flow->GetNodeChildrenToBuild(node, usedSubchainData);
    auto isMandatory = [](const auto& child) { return child->node->priority == Priority::MANDATORY; };
    // One for each mandatory child and one for the way in: with two mandatory children and an
    // optional one, prototypes need 3 exits.
    auto requiredExits = std::ranges::count_if(data->childBuildData, isMandatory) + 1;

    // Each draw removes its candidate, so the loop ends; those without a positive weight are never
    // tried.
    while (!candidates.empty()) {
        int index = SelectIndexByWeighting(candidates, [](const auto& item) { return item.weightedRoom->weight; });
        if (index == kNotPicked) break;
        FlowRoomAttachData candidate = candidates[index];
        candidates.erase(candidates.begin() + index);
        if (std::ssize(candidate.weightedRoom->room->exitData.exits) < requiredExits) continue;
        PlaceRoom(data, candidate, extendedRoom);
        if (HandleNodeChildren(data, chain)) return true;
        Log::Message("{0} is falling back...", NameOf(extendedRoom));
        // Also takes off children that were built before one failed, so the next candidate meets
        // the layout as it was.
        RecursivelyUnstampChildren(data);
    }
    Log::Message("{0} completely failed.", NameOf(extendedRoom));
    return false;
}

void DungeonFlowBuilder::PlaceRoom(FlowNodeBuildData* data, const FlowRoomAttachData& attachment,
                                   RoomHandler* extendedRoom) {
    PrototypeDungeonRoom* prototype = attachment.weightedRoom->room;
    // Makes the origins of both exits meet. From a room at (10, 10), origins (5, 3) and (1, 3)
    // give a base of (14, 10), and both exits lie at (15, 13).
    IntVector2 base =
        extendedRoom->area->basePosition + OriginOf(attachment.exitToUse) - OriginOf(attachment.exitOfNewRoom);
    auto area = New<CellArea>(base, IntVector2(prototype->Width(), prototype->Height()), 0);
    area->SetPrototypeRoom(prototype);
    if (data->usesOverrideCategory) area->PrototypeRoomCategory = data->overrideCategory;
    auto room = New<RoomHandler>(area);
    room->distanceFromEntrance = extendedRoom->distanceFromEntrance + 1;
    room->CalculateOpulence();
    room->CanReceiveCaps = data->node->receivesCaps;
    coreAreas.push_back(room);
    m_layoutRef->StampCellAreaToLayout(room);

    data->room = room;
    data->roomEntrance = attachment.exitOfNewRoom;
    data->sourceExit = attachment.exitToUse;
    data->sourceRoom = extendedRoom;
    data->unbuilt = false;
    data->MarkExits();
}

bool DungeonFlowBuilder::HandleNodeChildren(FlowNodeBuildData* data, const DungeonChainStructure* chain) {
    // Without a chain, each child attaches to this room, and the first mandatory one that fails
    // stops the rest; the caller takes off those already built.
    if (!chain)
        return std::ranges::all_of(data->childBuildData, [&](const Ref<FlowNodeBuildData>& child) {
            return BuildNode(child, data->room, nullptr) || child->node->priority == Priority::OPTIONAL;
        });
    // With a chain, the next node attaches to this room even if the plan has it elsewhere. data
    // must be in the chain, or the step past it would leave the list. An optional node that fails
    // ends the chain as a success.
    auto next = std::ranges::find(chain->containedNodes, Ref(data)) + 1;
    return next == chain->containedNodes.end() || BuildNode(*next, data->room, chain) ||
           (*next)->node->priority == Priority::OPTIONAL;
}

// Children go first, and nodes that were never built are passed over, so it also works on a
// half-built branch.
void DungeonFlowBuilder::RecursivelyUnstampChildren(FlowNodeBuildData* data) {
    for (FlowNodeBuildData* child : data->childBuildData) RecursivelyUnstampChildren(child);
    if (!data->room) return;
    m_layoutRef->StampCellAreaToLayout(data->room, true);
    std::erase(coreAreas, data->room);
    data->UnmarkExits();
    data->unbuilt = true;
    // Comes last, as the steps above still need the room; null tells a later call that nothing is
    // left to take off.
    data->room = nullptr;
}

// --- Choice ---

DungeonFlowBuilder::WeightedRooms DungeonFlowBuilder::GetTable(const DungeonFlowNode* node) const {
    if (node->UsesGlobalBossData()) return GameManager::BossManager()->SelectBossTable()->GetCompiledList();
    if (node->overrideExactRoom) {
        auto entry = New<WeightedRoom>();
        entry->room = node->overrideExactRoom;
        entry->weight = 1;
        return {entry};
    }
    GenericRoomTable* table = node->overrideRoomTable ? node->overrideRoomTable : m_flow->fallbackRoomTable;
    return table->GetCompiledList();
}

void DungeonFlowBuilder::ShuffleExitsByMetric(std::vector<PrototypeRoomExit*>& exits,
                                              PrototypeRoomExit* previouslyUsed) const {
    using enum ChainSetupDataExitPreferenceMetric;
    bool needsUsedExit = exitMetric == FARTHEST || exitMetric == NEAREST;
    // Without a used exit there is nothing to measure from, so the distance metrics shuffle too.
    if (exitMetric == RANDOM || (needsUsedExit && !previouslyUsed)) {
        OrvikUtility::GenerationShuffle(exits);
    } else if (exitMetric == FARTHEST) {
        std::ranges::stable_sort(exits, {}, [previouslyUsed](PrototypeRoomExit* exit) {
            return IntVector2::ManhattanDistance(OriginOf(exit), OriginOf(previouslyUsed));
        });
    } else if (exitMetric == NEAREST) {
        std::ranges::stable_sort(exits, std::ranges::greater(), [previouslyUsed](PrototypeRoomExit* exit) {
            return IntVector2::DistanceSquared(OriginOf(exit), OriginOf(previouslyUsed));
        });
    } else if (exitMetric == VERTICAL) {
        Log::Error("Vertical not yet implemented");
    }
}

// A room that fits at three exits is listed three times with its full weight, so against a room of
// equal weight that fits at one, it is drawn first 3 times in 4.
std::vector<DungeonFlowBuilder::FlowRoomAttachData> DungeonFlowBuilder::GetViableRoomsForExits(
    const CellArea* area, PrototypeDungeonRoomRoomCategory category, std::span<PrototypeRoomExit* const> exits,
    const WeightedRooms& table) const {
    std::vector<FlowRoomAttachData> viable;
    for (PrototypeRoomExit* exit : exits) {
        WeightedRooms entries = table;
        for (const WeightedRoom* entry : OrvikUtility::GenerationShuffle(entries)) {
            PrototypeDungeonRoom* room = entry->room;
            if (!room || room->category != category || !entry->CheckPrerequisites() || !room->CheckPrerequisites())
                continue;
            if (entry->limitedCopies && CountRoomsOf(room) >= entry->maxCopies) continue;
            if (PrototypeRoomExit* fitting = FindFittingExit(room, area, exit))
                viable.push_back({entry, fitting, exit});
        }
    }
    return viable;
}

// The exits have to face each other: one to the east needs a room with one to the west. The first
// that the layout accepts is taken; null means that none is.
PrototypeRoomExit* DungeonFlowBuilder::FindFittingExit(PrototypeDungeonRoom* room, const CellArea* area,
                                                       PrototypeRoomExit* exitToUse) const {
    DungeonDataDirection side = DungeonData::InvertDirection(exitToUse->exitDirection);
    for (PrototypeRoomExit* exit : room->exitData.GetUnusedExitsOnSide(side))
        if (exit->exitType != PrototypeRoomExitExitType::EXIT_ONLY &&
            m_layoutRef->CanPlaceRoomAtAttachPointByExit(room, exit, AttachPointOf(area, exitToUse)))
            return exit;
    return nullptr;
}

int DungeonFlowBuilder::CountRoomsOf(const PrototypeDungeonRoom* prototype) const {
    auto isOne = [prototype](const Ref<RoomHandler>& room) { return room->area->prototypeRoom() == prototype; };
    return static_cast<int>(std::ranges::count_if(coreAreas, isOne) + std::ranges::count_if(additionalAreas, isOne));
}

// --- Further rooms ---

std::vector<DungeonFlowBuilder::OpenExit> DungeonFlowBuilder::GetOpenExits(bool forCaps) const {
    // A snapshot: rooms placed while a caller goes through it aren't offered. additionalAreas are
    // left out, so nothing grows from them.
    std::vector<OpenExit> open;
    for (RoomHandler* room : coreAreas) {
        if (!room->area->prototypeRoom() || (forCaps && !room->CanReceiveCaps)) continue;
        for (PrototypeRoomExit* exit : room->area->prototypeRoom()->exitData.GetUnusedExitsFromInstance(room->area))
            open.push_back({room, exit});
    }
    return OrvikUtility::GenerationShuffle(open);
}

void DungeonFlowBuilder::AppendCapChains() {
    for (const OpenExit& open : GetOpenExits(true)) {
        std::vector<DungeonFlowNode*> roots = m_flow->GetCapChainRootNodes(usedSubchainData);
        int index = SelectIndexByWeighting(roots, [](const DungeonFlowNode* node) { return node->percentChance; });
        // The roots depend on the counts and not on the exit, so the next exit would fare the
        // same.
        if (index == kNotPicked) return;
        auto data = New<FlowNodeBuildData>(roots[index]);
        data->childBuildData = m_flow->GetNodeChildrenToBuild(roots[index], usedSubchainData);
        // Only the room of the entry is used: BuildNode looks at all its unused exits, so a room
        // with three open ones can get three attempts. A failed chain doesn't add to the count of
        // its root here.
        if (BuildNode(data, open.room, nullptr)) ++usedSubchainData[roots[index]];
    }
}

bool DungeonFlowBuilder::AttemptAppendExtraRoom(PrototypeDungeonRoom* room) {
    if (!room->CheckPrerequisites()) return false;
    for (const OpenExit& open : GetOpenExits(false)) {
        PrototypeRoomExit* exit = FindFittingExit(room, open.room->area, open.exit);
        if (!exit) continue;
        IntVector2 base = open.room->area->basePosition + OriginOf(open.exit) - OriginOf(exit);
        auto area = New<CellArea>(base, IntVector2(room->Width(), room->Height()), 0);
        area->SetPrototypeRoom(room);
        auto placed = New<RoomHandler>(area);
        placed->distanceFromEntrance = open.room->distanceFromEntrance + 1;
        // Kept out of coreAreas, so EndRoom() stays the same; cap rooms do change it.
        additionalAreas.push_back(placed);
        m_layoutRef->StampCellAreaToLayout(placed);
        open.room->childRooms.push_back(placed);
        Connect(open.room, open.exit, placed);
        Connect(placed, exit, open.room);
        return true;
    }
    return false;
}
