/*
 * Turns the plan of a floor into a tree of builder nodes and cuts that tree into loops and plain
 * lists. ComposeFlowTree() fills allBuilderNodes and links the loop ends; it must come before the
 * cutting, since the path search walks that list. RerootTreeAtHighestConnectivity() can pick a
 * better connected root, and ConvertTreeToCompositeStructure() starts the recursion of CutFrom()
 * at the root it is given. Nodes already cut off are gathered in usedList, which keeps them from
 * being cut twice.
 */
#include <deque>

#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/LoopBuilderComposite.h"
#include "dungeon/flow/LoopFlowBuilder.h"

bool FlowCompositeMetastructure::ContainedInBidirectionalLoop(const BuilderFlowNode* node) const {
    auto loop = std::ranges::find_if(
        loopLists, [node](const Nodes& nodes) { return std::ranges::find(nodes, node) != nodes.end(); });
    // Only the first loop that holds the node is judged; a single linked member with a one-way
    // target makes the answer false.
    return loop != loopLists.end() && std::ranges::none_of(*loop, [](const BuilderFlowNode* member) {
               return member->loopConnectedBuilderNode && member->node->loopTargetIsOneWay;
           });
}

// --- Composing ---

BuilderFlowNode* LoopFlowBuilder::ComposeFlowTree() {
    DungeonFlowNode* first = m_flow->FirstNode();
    if (!first) return nullptr;
    auto root = New<BuilderFlowNode>(first);
    root->identifier = 0;
    int nextIdentifier = 1;
    std::vector<Ref<BuilderFlowNode>> stack = {root};
    while (!stack.empty()) {
        Ref<BuilderFlowNode> node = stack.back();
        stack.pop_back();
        if (!node->childBuilderNodes) node->childBuilderNodes = m_flow->NewGetNodeChildrenToBuild(node, this);
        allBuilderNodes.push_back(node);
        for (const Ref<BuilderFlowNode>& child : *node->childBuilderNodes) {
            // Numbers are given when a child is pushed, but allBuilderNodes grows when it is
            // popped, last child first: for a root with two childless children A and B, A gets 1
            // and B gets 2, yet the list runs root, B, A.
            if (child->identifier < 0) child->identifier = nextIdentifier++;
            stack.push_back(child);
        }
    }
    // Waits until the tree is complete, because a loop target may sit in a branch that is composed
    // later.
    LinkLoops();
    return root;
}

void LoopFlowBuilder::LinkLoops() {
    for (BuilderFlowNode* node : allBuilderNodes) {
        if (node->node->loopTargetNodeGuid.empty()) continue;
        for (BuilderFlowNode* target : allBuilderNodes) {
            if (target->node->guidAsString != node->node->loopTargetNodeGuid) continue;
            node->loopConnectedBuilderNode = target;
            target->loopConnectedBuilderNode = node;
        }
    }
}

void LoopFlowBuilder::PerformOperationOnTreeNodes(BuilderFlowNode* root,
                                                  const std::function<void(BuilderFlowNode*)>& action) {
    std::deque<BuilderFlowNode*> queue = {root};
    while (!queue.empty()) {
        BuilderFlowNode* node = queue.front();
        queue.pop_front();
        action(node);
        for (BuilderFlowNode* child : *node->childBuilderNodes) queue.push_back(child);
    }
}

BuilderFlowNode* LoopFlowBuilder::RerootTreeAtHighestConnectivity(BuilderFlowNode* root) {
    BuilderFlowNode* best = root;
    PerformOperationOnTreeNodes(root, [&best](BuilderFlowNode* node) {
        // Strictly greater, so that among equals the one met first stays, which in this
        // breadth-first walk is one nearest the root.
        if (node->Connectivity() > best->Connectivity()) best = node;
    });
    best->MakeNodeTreeRoot();
    return best;
}

// --- Cutting ---

FlowCompositeMetastructure LoopFlowBuilder::ConvertTreeToCompositeStructure(BuilderFlowNode* root) {
    constexpr int kNoList = -1;
    FlowCompositeMetastructure structure;
    CutFrom(root, kNoList, structure);
    return structure;
}

void LoopFlowBuilder::CutFrom(BuilderFlowNode* node, int runningList, FlowCompositeMetastructure& structure) {
    Nodes loop = FindSimplestContainingLoop(node, structure.usedList);
    if (!loop.empty()) {
        structure.loopLists.push_back(loop);
        // The whole loop counts as used before any branch is followed, otherwise a branch could
        // run back into it.
        structure.usedList.insert(structure.usedList.end(), loop.begin(), loop.end());
        auto group = New<LoopBuilderComposite>(loop, m_flow, this, LoopBuilderCompositeCompositeStyle::LOOP);
        for (BuilderFlowNode* external : group->ExternalConnectedNodes()) {
            const BuilderFlowNode* internal = group->GetConnectedInternalNode(external);
            bool isLoopLink =
                internal->loopConnectedBuilderNode == external || external->loopConnectedBuilderNode == internal;
            // Each branch off the loop opens a list of its own. IsUsed() is asked anew each time,
            // as an earlier branch may have taken this node meanwhile.
            if (!isLoopLink && !structure.IsUsed(external)) CutFrom(external, -1, structure);
        }
        return;
    }
    bool isOwnChain = node->node->isWarpWingEntrance || (node->IsInjectedNode && node->node->childNodeGuids.empty());
    if (isOwnChain || runningList < 0) {
        // An index is handed down instead of a reference, since emplace_back() deeper in the
        // recursion may move the lists. Siblings of an own chain still go on in their parent's
        // list, because runningList is a copy.
        runningList = static_cast<int>(structure.compositeLists.size());
        structure.compositeLists.emplace_back();
    }
    structure.compositeLists[runningList].push_back(node);
    structure.usedList.push_back(node);
    for (BuilderFlowNode* child : *node->childBuilderNodes)
        if (!structure.IsUsed(child)) CutFrom(child, runningList, structure);
}

BuilderFlowNode::Nodes LoopFlowBuilder::FindSimplestContainingLoop(BuilderFlowNode* origin,
                                                                   const Nodes& usedNodes) const {
    Nodes shortest;
    for (BuilderFlowNode* neighbor : origin->GetAllConnectedNodes()) {
        // The path plus the link from neighbor back to origin makes the loop: with A, B and C all
        // joined, origin A and neighbor B give A, C, B.
        Nodes path = FindPathBetweenNodes(origin, neighbor, usedNodes);
        if (!path.empty() && (shortest.empty() || path.size() < shortest.size())) shortest = std::move(path);
    }
    return shortest;
}

// Nodes are visited in the order in which they were made, among those that were reached, so the way needn't be the
// shortest one.
BuilderFlowNode::Nodes LoopFlowBuilder::FindPathBetweenNodes(BuilderFlowNode* origin, BuilderFlowNode* target,
                                                             const Nodes& excluded) const {
    Nodes excludedAtOrigin = excluded;
    // Bars just the direct step from origin to target, without which every link would pass for a
    // loop; later steps may still reach target.
    excludedAtOrigin.push_back(target);
    Dictionary<BuilderFlowNode*, BuilderFlowNode*> reachedFrom;
    HashSet<BuilderFlowNode*> visited;
    // The map serves both as the set of reached nodes and as the way back; the null at origin ends
    // the walk that collects the path.
    reachedFrom[origin] = nullptr;
    for (BuilderFlowNode* current = origin; current;) {
        for (BuilderFlowNode* next : current->GetAllConnectedNodes(current == origin ? excludedAtOrigin : excluded))
            if (!reachedFrom.Contains(next)) reachedFrom[next] = current;
        if (reachedFrom.Contains(target)) break;
        visited.Add(current);
        auto next = std::ranges::find_if(allBuilderNodes, [&](const Ref<BuilderFlowNode>& node) {
            return reachedFrom.Contains(node.Get()) && !visited.Contains(node.Get());
        });
        current = next != allBuilderNodes.end() ? next->Get() : nullptr;
    }
    if (!reachedFrom.Contains(target)) return {};
    Nodes path;
    for (BuilderFlowNode* node = target; node; node = reachedFrom[node]) path.push_back(node);
    std::ranges::reverse(path);
    return path;
}
