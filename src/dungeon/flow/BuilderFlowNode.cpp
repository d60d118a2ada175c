/*
 * Keeps the tree of rooms that a floor layout works through: what each node's room counts as,
 * which nodes it is joined to, and how the tree is turned round to hang from another node. Child
 * lists own the nodes below them while parent and loop links are plain pointers, so both
 * directions have to be changed together. AddChild sets both, RemoveChild only the list.
 */
#include "dungeon/flow/BuilderFlowNode.h"

#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"

CLASS(ArbitraryFlowBuildData, Object);
CLASS(BuilderFlowNode, ArbitraryFlowBuildData);

BuilderFlowNode::BuilderFlowNode(DungeonFlowNode* flowNode) : node(flowNode) {}
BuilderFlowNode::~BuilderFlowNode() = default;

// Exits lengthen short corridors only when somebody asks where they end; floors must not depend on who asked before.
void BuilderFlowNode::SetRoom(PrototypeDungeonRoom* room) {
    // The lengths are raised on the prototype itself, so other nodes that use this room see them
    // too.
    constexpr int kMinLength = 3;
    assignedPrototypeRoom = room;
    for (const Ref<PrototypeRoomExit>& exit : room->exitData.exits)
        exit->exitLength = std::max(exit->exitLength, kMinLength);
}

PrototypeDungeonRoomRoomCategory BuilderFlowNode::Category() const {
    // The override wins over the room, and the room over the flow node, which decides only until a
    // room is assigned.
    if (usesOverrideCategory) return overrideCategory;
    return assignedPrototypeRoom ? assignedPrototypeRoom->category : node->roomCategory;
}

bool BuilderFlowNode::IsStandardCategory() const {
    using enum PrototypeDungeonRoomRoomCategory;
    // A NORMAL node without a room counts as standard; once it has one, a TRAP room no longer
    // does.
    if (Category() != NORMAL) return Category() == CONNECTOR || Category() == HUB;
    return !assignedPrototypeRoom ||
           assignedPrototypeRoom->subCategoryNormal != PrototypeDungeonRoomRoomNormalSubCategory::TRAP;
}

int BuilderFlowNode::Connectivity() const {
    int children = childBuilderNodes ? static_cast<int>(childBuilderNodes->size()) : 0;
    return children + (parentBuilderNode != nullptr) + (loopConnectedBuilderNode != nullptr);
}

// True for deeper nodes too: with depth 2 it is enough that a grandparent exists, and depth 0
// holds for every node.
bool BuilderFlowNode::IsOfDepth(int depth) const {
    const BuilderFlowNode* ancestor = this;
    while (depth-- > 0 && ancestor) ancestor = ancestor->parentBuilderNode;
    return ancestor != nullptr;
}

BuilderFlowNode::Nodes BuilderFlowNode::GetAllConnectedNodes(std::span<BuilderFlowNode* const> excluded) const {
    Nodes connected;
    if (childBuilderNodes) connected.assign(childBuilderNodes->begin(), childBuilderNodes->end());
    if (parentBuilderNode) connected.push_back(parentBuilderNode);
    if (loopConnectedBuilderNode) connected.push_back(loopConnectedBuilderNode);
    for (BuilderFlowNode* node : excluded) {
        auto found = std::ranges::find(connected, node);
        if (found != connected.end()) connected.erase(found);
    }
    return connected;
}

void BuilderFlowNode::MakeNodeTreeRoot() {
    Ref<BuilderFlowNode> self = this;  // until now its parent owned it
    BuilderFlowNode* lower = this;
    BuilderFlowNode* upper = std::exchange(parentBuilderNode, nullptr);
    while (upper) {
        // Read before AddChild overwrites it. With R above P above this node, the first round puts
        // P below this node and the second puts R below P.
        BuilderFlowNode* next = upper->parentBuilderNode;
        lower->AddChild(upper);
        upper->RemoveChild(lower);
        lower = std::exchange(upper, next);
    }
}

// Needs a child list that is set. The child's parent pointer stays, because MakeNodeTreeRoot has
// already given it its new value.
void BuilderFlowNode::RemoveChild(BuilderFlowNode* child) {
    std::erase(*childBuilderNodes, Ref<BuilderFlowNode>(child));
}

void BuilderFlowNode::AddChild(BuilderFlowNode* child) {
    if (!childBuilderNodes) childBuilderNodes.emplace();
    childBuilderNodes->push_back(child);
    child->parentBuilderNode = this;
}

void BuilderFlowNode::ClearData() {
    exitToNodeMap.Clear();
    nodeToExitMap.Clear();
    IsInjectedNode = false;
}
