/*
 * Lays out one group of flow nodes as rooms on a canvas of its own, either as a loop or as a tree
 * that hangs on its first node. Build makes the canvas and runs one of two coroutines; both give a
 * node a prototype, try pairs of exits until the layout accepts one, stamp the room and join it to
 * its neighbour. A tree backtracks by taking whole subtrees off the canvas again, whereas a loop
 * keeps each room it has placed and fails as a whole. The coroutines return nothing, so success
 * travels through m_isBuilt, which Build turns into RequiresRegeneration at the end.
 */
#include "dungeon/flow/LoopBuilderComposite.h"

#include "core/OrvikRandom.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"

CLASS(LoopBuilderComposite, ArbitraryFlowBuildData);

LoopBuilderComposite::LoopBuilderComposite(Nodes containedNodes, DungeonFlow* flow, LoopFlowBuilder* owner,
                                           CompositeStyle loop)
    : loopStyle(loop), m_containedNodes(std::move(containedNodes)), m_flow(flow), m_owner(owner) {
    for (BuilderFlowNode* node : m_containedNodes) {
        for (BuilderFlowNode* external : node->GetAllConnectedNodes(m_containedNodes)) {
            // An outside node that touches several nodes of the group is listed once and stays
            // mapped to the first of them in group order.
            if (m_externalToInternalNodeMap.Contains(external)) continue;
            m_externalToInternalNodeMap[external] = node;
            m_externalConnectedNodes.push_back(external);
        }
    }
}
LoopBuilderComposite::~LoopBuilderComposite() = default;

bool LoopBuilderComposite::Contains(const BuilderFlowNode* node) const {
    return std::ranges::find(m_containedNodes, node) != m_containedNodes.end();
}

BuilderFlowNode* LoopBuilderComposite::GetConnectedInternalNode(BuilderFlowNode* external) const {
    // Find yields null for an unknown node and adds no entry, so a node that isn't joined to the
    // group gives null here.
    BuilderFlowNode* const* internal = m_externalToInternalNodeMap.Find(external);
    return internal ? *internal : nullptr;
}

Routine LoopBuilderComposite::Build(IntVector2 startPosition) {
    CompletedCanvas = New<VavovaveLayoutManager>();
    // Cleared first because the coroutines leave early on failure without touching it; they set it
    // to true only when they get through.
    m_isBuilt = false;
    if (loopStyle == CompositeStyle::LOOP)
        co_await BuildLoopComposite(CompletedCanvas, startPosition);
    else
        co_await BuildCompositeDepthFirst(CompletedCanvas, startPosition);
    RequiresRegeneration = !m_isBuilt;
}

// --- Rooms ---

GenericRoomTable* LoopBuilderComposite::TableOf(const BuilderFlowNode* buildNode) const {
    // A table on the node itself wins over the one that the flow keeps for all its nodes.
    return buildNode->node->overrideRoomTable ? buildNode->node->overrideRoomTable : m_flow->fallbackRoomTable;
}

namespace {
// The first slot takes the category, the second a remark that only the directional search fills.
constexpr const char* kNoRoom =
    "Failed to acquire a prototype room. This means the list is too sparse for the relevant category ({0}) or "
    "something has gone terribly wrong.{1}";

PrototypeDungeonRoomRoomCategory WantedCategory(const BuilderFlowNode* node) {
    return node->usesOverrideCategory ? node->overrideCategory : node->node->roomCategory;
}
}  // namespace

bool LoopBuilderComposite::AcquireRoomIfNecessary(BuilderFlowNode* buildNode) const {
    // True here only means that nothing had to be drawn. The node may still be without a
    // prototype, which is why the callers look at assignedPrototypeRoom as well.
    if (!buildNode->AcquiresRoomAsNecessary) return true;
    m_owner->ClearPlacedRoomData(buildNode);
    PrototypeDungeonRoom* room = m_owner->GetAvailableRoom(WantedCategory(buildNode), buildNode->Connectivity(),
                                                           TableOf(buildNode)->GetCompiledList());
    if (!room) {
        Log::Error(kNoRoom, ToText(WantedCategory(buildNode)), "");
        return false;
    }
    m_owner->AssignRoom(buildNode, room);
    return true;
}

bool LoopBuilderComposite::AcquireRoomDirectionalIfNecessary(BuilderFlowNode* buildNode,
                                                             const BuilderFlowNode* parentNode) const {
    if (!buildNode->AcquiresRoomAsNecessary) return true;
    m_owner->ClearPlacedRoomData(buildNode);
    // The new room has to face a free exit of its parent, so the directions are turned round: free
    // exits to the NORTH and EAST ask for a room with exits to the SOUTH or WEST. An exit is free
    // here as long as no node is mapped to it. Two free exits on one side put their direction in
    // the list twice.
    std::vector<DungeonDataDirection> directions;
    for (const Ref<PrototypeRoomExit>& exit : parentNode->assignedPrototypeRoom->exitData.exits)
        if (!parentNode->exitToNodeMap.Contains(exit))
            directions.push_back(DungeonData::InvertDirection(exit->exitDirection));
    PrototypeDungeonRoom* room = m_owner->GetAvailableRoomByExitDirection(
        WantedCategory(buildNode), buildNode->Connectivity(), directions, TableOf(buildNode)->GetCompiledList());
    if (!room) {
        Log::Error(kNoRoom, ToText(WantedCategory(buildNode)), " We should be falling back gracefully, though.");
        return false;
    }
    m_owner->AssignRoom(buildNode, room);
    return true;
}

RoomHandler* LoopBuilderComposite::PlaceRoom(BuilderFlowNode* current, VavovaveLayoutManager* layout,
                                             IntVector2 newRoomPosition) {
    // Neither the prototype nor the space is checked here. The caller must have assigned the one
    // and, except for the first room on the canvas, asked the layout about the other.
    PrototypeDungeonRoom* prototype = current->assignedPrototypeRoom;
    auto area = New<CellArea>(newRoomPosition, IntVector2(prototype->Width(), prototype->Height()), 0);
    area->SetPrototypeRoom(prototype);
    if (current->usesOverrideCategory) area->PrototypeRoomCategory = current->overrideCategory;

    auto room = New<RoomHandler>(area);
    room->CalculateOpulence();
    room->CanReceiveCaps = current->node->receivesCaps;
    const BuilderFlowNode* parent = current->parentBuilderNode;
    // A secret room takes over the look of its parent, which works only if the parent has been
    // placed before it.
    if (current->Category() == PrototypeDungeonRoomRoomCategory::SECRET && parent && parent->instanceRoom)
        room->AssignRoomVisualType(parent->instanceRoom->RoomVisualSubtype, false);
    current->instanceRoom = room;
    layout->StampCellAreaToLayout(room);
    return room;
}

void LoopBuilderComposite::RemoveRoom(BuilderFlowNode* current, VavovaveLayoutManager* layout) {
    // The stamp is taken back while the node still holds the room, since the room tells the layout
    // which cells to clear.
    layout->StampCellAreaToLayout(current->instanceRoom, true);
    current->instanceRoom = nullptr;
}

// --- Chains ---

Routine LoopBuilderComposite::BuildCompositeDepthFirst(Ref<VavovaveLayoutManager> layout, IntVector2 startPosition) {
    // The group must not be empty: its first node is the root, and only nodes reached from it
    // through childBuilderNodes get placed.
    BuilderFlowNode* root = m_containedNodes.front();
    if (!AcquireRoomIfNecessary(root) || !root->assignedPrototypeRoom) co_return;
    PlaceRoom(root, layout, startPosition);
    // A root without children in the group is already a complete chain. Otherwise each child
    // overwrites the flag through the pointer, and the first failure ends the build; the root
    // isn't tried anew.
    m_isBuilt = true;
    for (BuilderFlowNode* child : *root->childBuilderNodes) {
        if (!Contains(child)) continue;
        co_await BuildCompositeNodeDepthFirst(layout, child, root, &m_isBuilt);
        if (!m_isBuilt) co_return;
        co_await NextFrame();
    }
}

Routine LoopBuilderComposite::BuildCompositeNodeDepthFirst(Ref<VavovaveLayoutManager> layout, BuilderFlowNode* node,
                                                           BuilderFlowNode* parentNode, bool* isBuilt) {
    constexpr int kMaxFailures = 1;  // of children, each of which has tried all its exits
    *isBuilt = false;
    // Runs again whenever the parent has been moved to another exit, so a node that acquires its
    // room as necessary gets a new draw for each position of its parent.
    if (!AcquireRoomDirectionalIfNecessary(node, parentNode)) co_return;
    // Reached without a prototype only by a node that doesn't acquire one as necessary. If it is
    // optional, it is left out together with the nodes below it, and that counts as success.
    if (!node->assignedPrototypeRoom) {
        *isBuilt = node->node->priority == DungeonFlowNodeNodePriority::OPTIONAL;
        co_return;
    }
    int failures = 0;
    // Pairs that the layout refuses are passed over and don't count as failures. If none fits, the
    // flag is still false from the start and the parent sees the failure.
    for (const ExitPair& exits : GetExitPairsPreferDistance(parentNode, node)) {
        IntVector2 parentBase = parentNode->instanceRoom->area->basePosition;
        if (!layout->CanPlaceRoomAtAttachPointByExit(node->assignedPrototypeRoom, exits.Second, parentBase,
                                                     exits.First))
            continue;
        // The order matters: joining reads the new room from the node, and the connection has to
        // be recorded before the children are built, because RemoveSubtree finds the placed nodes
        // by it.
        PlaceRoom(node, layout, VavovaveLayoutManager::BaseToMeet(exits.Second, parentBase, exits.First));
        HandleAdditionalRoomPlacementData(exits, node, parentNode, layout);
        m_connections[node] = exits;

        *isBuilt = true;
        for (BuilderFlowNode* child : *node->childBuilderNodes) {
            if (!Contains(child)) continue;
            co_await BuildCompositeNodeDepthFirst(layout, child, node, isBuilt);
            co_await NextFrame();
            // One failed child spoils this position. Its siblings that are already placed go too,
            // when the subtree is removed below.
            if (!*isBuilt) break;
        }
        if (*isBuilt) co_return;
        RemoveSubtree(node, parentNode, layout);
        // With a limit of 1 the first failure leads on to the next pair of exits and the second
        // gives up, so at most two positions of this node are built upon. Without the limit, the
        // tries would multiply with each level of the tree.
        if (++failures > kMaxFailures) co_return;
    }
}

void LoopBuilderComposite::RemoveSubtree(BuilderFlowNode* node, BuilderFlowNode* parentNode,
                                         VavovaveLayoutManager* layout) {
    // Children go before their parent, as undoing a join needs the rooms on both sides. Those
    // without a connection were never placed, or are already gone, and are skipped.
    for (BuilderFlowNode* child : *node->childBuilderNodes)
        if (m_connections.Contains(child)) RemoveSubtree(child, node, layout);
    // The entry is passed by reference, so it may only be removed after this call, and the room
    // only after that.
    UnhandleAdditionalRoomPlacementData(m_connections[node], node, parentNode, layout);
    m_connections.Remove(node);
    RemoveRoom(node, layout);
}

// --- Loops ---

Routine LoopBuilderComposite::BuildLoopComposite(Ref<VavovaveLayoutManager> layout, IntVector2 startPosition) {
    // Both fronts start at the same room and walk round the ring in opposite directions, the left
    // one up from index 1, the right one down from the last index.
    BuilderFlowNode* left = m_containedNodes.front();
    BuilderFlowNode* right = left;
    if (!AcquireRoomIfNecessary(left) || !left->assignedPrototypeRoom) co_return;
    PlaceRoom(left, layout, startPosition);
    std::string loopGuid = OrvikRandom::GenerationRandomGUID();
    auto join = [&](RoomHandler* room) {
        room->IsLoopMember = true;
        room->LoopGuid = loopGuid;
    };
    join(left->instanceRoom);

    int count = static_cast<int>(m_containedNodes.size());
    // Six nodes are placed as 1, 5, 2, 4 and 3, where both indices meet; five nodes as 1, 4, 2 and
    // 3, where they pass each other.
    for (int leftIndex = 1, rightIndex = count - 1; leftIndex <= rightIndex; ++leftIndex, --rightIndex) {
        constexpr float kFreePart = 0.25f;  // of the way round, before the ends have to approach each other
        // With eight nodes the limit is 2, so the fronts spread freely for indices 1 and 2 and
        // turn towards each other from 3 on. Loops of fewer than four nodes have no room to spread
        // and approach at once.
        bool minimizeLoopDistance = count < 4 || count * kFreePart < leftIndex;
        BuilderFlowNode* leftNode = m_containedNodes[leftIndex];
        BuilderFlowNode* rightNode = m_containedNodes[rightIndex];
        if (!AcquireRoomDirectionalIfNecessary(leftNode, left)) co_return;
        if (!AcquireRoomDirectionalIfNecessary(rightNode, right)) co_return;
        if (!ExtendLoop(left, right, leftNode, minimizeLoopDistance, layout)) co_return;
        // ExtendLoop has moved the front on, so this is the room that was just placed, and the
        // right front below already aims at it.
        join(left->instanceRoom);
        co_await NextFrame();
        // The middle node of an even count is placed once, from the left; the hallway then leads
        // from it to the right front.
        if (leftNode == rightNode) break;
        if (!ExtendLoop(right, left, rightNode, minimizeLoopDistance, layout)) co_return;
        join(right->instanceRoom);
        co_await NextFrame();
    }
    // A failure here undoes nothing. The rooms stay on the canvas, the flag stays false, and Build
    // reports that the group has to be regenerated.
    RoomHandler* hallway = AttemptLoopClosure(layout, left->instanceRoom, right->instanceRoom);
    if (!hallway) co_return;
    join(hallway);
    PostprocessLoopDirectionality();
    m_isBuilt = true;
}

bool LoopBuilderComposite::ExtendLoop(BuilderFlowNode*& front, const BuilderFlowNode* otherFront,
                                      BuilderFlowNode* nextNode, bool minimizeLoopDistance,
                                      VavovaveLayoutManager* layout) {
    // Takes the first pair of exits that fits and never returns to that choice. On failure the
    // front stays where it was.
    if (!nextNode->assignedPrototypeRoom) return false;
    IntVector2 frontBase = front->instanceRoom->area->basePosition;
    for (const ExitPair& exits : GetExitPairsForNode(front, nextNode, otherFront, minimizeLoopDistance)) {
        if (!layout->CanPlaceRoomAtAttachPointByExit2(nextNode->assignedPrototypeRoom, exits.Second, frontBase,
                                                      exits.First))
            continue;
        PlaceRoom(nextNode, layout, VavovaveLayoutManager::BaseToMeet(exits.Second, frontBase, exits.First));
        // Only when each of the two names the other as its loop partner is this the join that the
        // one-way setting is about. The doors are marked before the join, so the exits carry the
        // mark when the rooms are registered with each other.
        bool closesLoop = front->loopConnectedBuilderNode == nextNode && nextNode->loopConnectedBuilderNode == front;
        if (closesLoop && (front->node->loopTargetIsOneWay || nextNode->node->loopTargetIsOneWay))
            exits.First->oneWayDoor = exits.Second->oneWayDoor = true;
        HandleAdditionalRoomPlacementData(exits, nextNode, front, layout);
        front = nextNode;
        return true;
    }
    return false;
}

void LoopBuilderComposite::PostprocessLoopDirectionality() const {
    // One node with a one-way target inside the group makes the whole loop one-way. A node without
    // a loop partner doesn't count, since null is not in the group.
    bool isOneWay = std::ranges::any_of(m_containedNodes, [this](const BuilderFlowNode* node) {
        return Contains(node->loopConnectedBuilderNode) && node->node->loopTargetIsOneWay;
    });
    for (const BuilderFlowNode* node : m_containedNodes)
        if (node->instanceRoom) node->instanceRoom->LoopIsUnidirectional = isOneWay;
}
