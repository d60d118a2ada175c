/*
 * Holds the plan of a floor as nodes linked by guid, and draws from it what is built below a node
 * in one run. Loading completes the links in both directions; after that, builders ask for the
 * children of one node at a time, and ChooseChildren settles subchains, selectors, chains and
 * chances for both kinds of builder. The plan stays unchanged by this, as the copies of subchains
 * are counted in a dictionary that the builder brings along. The editing methods keep parent,
 * child and loop links in step.
 */
#include "dungeon/flow/DungeonFlow.h"

#include "core/OrvikRandom.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/FlowNodeBuildData.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/ProceduralFlowModifierData.h"
#include "dungeon/flow/SharedInjectionData.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"

CLASS(DungeonFlow, Asset, m_nodes, m_nodeGuids, m_firstNodeGuid, fallbackRoomTable, subtypeRestrictions,
      flowInjectionData, sharedInjectionData);
RECORD(DungeonFlowSubtypeRestriction, baseCategoryRestriction, normalSubcategoryRestriction, bossSubcategoryRestriction,
       specialSubcategoryRestriction, secretSubcategoryRestriction, maximumRoomsOfSubtype);

using Category = PrototypeDungeonRoomRoomCategory;
using NodeType = DungeonFlowNodeControlNodeType;

static bool Contains(const std::vector<std::string>& texts, std::string_view text) {
    return std::ranges::find(texts, text) != texts.end();
}

DungeonFlowNode* DungeonFlow::GetNodeFromGuid(std::string_view guid) const {
    // The two lists are paired by index, so they must have the same order and length. An unknown
    // guid gives the index past the end, and so null.
    size_t index = std::ranges::find(m_nodeGuids, guid) - m_nodeGuids.begin();
    return index < m_nodes.size() ? m_nodes[index].Get() : nullptr;
}

void DungeonFlow::SetFirstNode(const DungeonFlowNode* node) { m_firstNodeGuid = node->guidAsString; }

int DungeonFlow::GetAverageNumberRooms() const {
    // Covers the whole plan, including subchains that may not be chosen in a given run.
    int sum = 0;
    for (const DungeonFlowNode* node : m_nodes) sum += node->GetAverageNumberNodes();
    return sum;
}

void DungeonFlow::WhenLoaded() {
    // The guids have to be complete before the links are followed, since each lookup goes through
    // them.
    m_nodeGuids.clear();
    for (DungeonFlowNode* node : m_nodes) {
        node->flow = this;
        m_nodeGuids.push_back(node->guidAsString);
    }
    for (DungeonFlowNode* node : m_nodes) {
        // Links may be given from either end: a node that names its parent is entered in the
        // parent's list, and a listed child gets its parent's guid. The check for duplicates keeps
        // a link that is given at both ends from counting twice.
        DungeonFlowNode* parent = GetNodeFromGuid(node->parentNodeGuid);
        if (parent && !Contains(parent->childNodeGuids, node->guidAsString))
            parent->childNodeGuids.push_back(node->guidAsString);
        for (const std::string& guid : node->childNodeGuids)
            if (DungeonFlowNode* child = GetNodeFromGuid(guid)) child->parentNodeGuid = node->guidAsString;
    }
    if (m_firstNodeGuid.empty() && !m_nodes.empty()) SetFirstNode(m_nodes.front());
}

// --- What hangs below a node this time ---

static void Append(BuilderFlowNode* previous, BuilderFlowNode* next) {
    // Sets the list instead of adding to it, so a link has just the next one below it. The last
    // link of a chain never gets a list here, which leaves it open for the flow's children.
    previous->childBuilderNodes = {next};
    next->parentBuilderNode = previous;
}
static void Append(FlowNodeBuildData* previous, FlowNodeBuildData* next) { previous->childBuildData = {next}; }

// One room after the other; the flow's children come below the last.
template <class Node>
static Ref<Node> MakeChain(DungeonFlowNode* node) {
    Ref<Node> first;
    Node* previous = nullptr;
    // The chain "cn" becomes a CONNECTOR with a NORMAL room below it. All links share one flow
    // node, so only the override tells their categories apart. An empty chain gives null.
    for (char letter : node->EvolveChainToCompletion()) {
        auto link = New<Node>(node);
        link->usesOverrideCategory = true;
        link->overrideCategory = DungeonFlow::GetCategoryFromChar(letter);
        if (previous)
            Append(previous, link);
        else
            first = link;
        previous = link;
    }
    return first;
}

// Goes through the children in the order of the plan and takes the first case that fits each. Only
// plain nodes are subject to percentChance here; subchains and expanding nodes come without that
// draw. Since the cases draw different amounts from the stream, reordering children or cases
// changes everything drawn later.
template <class Node>
std::vector<Ref<Node>> DungeonFlow::ChooseChildren(const DungeonFlowNode* source, UsedSubchains& used) const {
    std::vector<Ref<Node>> chosen;
    for (const std::string& guid : source->childNodeGuids) {
        DungeonFlowNode* child = GetNodeFromGuid(guid);
        if (child->nodeType == NodeType::SUBCHAIN) {
            DungeonFlowNode* root = GetSubchainRootFromNode(child, used);
            if (!root) continue;
            // Counted at once, so that a sibling further on in this loop already sees this copy
            // against the limit.
            ++used[root];
            chosen.push_back(New<Node>(root));
        } else if (child->nodeType == NodeType::SELECTOR) {
            // For these nodes percentChance was a weight in the selection, so it isn't drawn
            // against again.
            for (DungeonFlowNode* selected : GetSelectorNodeChildren(child)) chosen.push_back(New<Node>(selected));
        } else if (child->nodeExpands) {
            if (Ref<Node> chain = MakeChain<Node>(child)) chosen.push_back(chain);
        } else if (OrvikRandom::GenerationRandomValue() <= child->percentChance) {
            // A percentChance of 0.3 builds the node when the value drawn is at most 0.3.
            chosen.push_back(New<Node>(child));
        }
    }
    return chosen;
}

std::vector<Ref<BuilderFlowNode>> DungeonFlow::NewGetNodeChildrenToBuild(BuilderFlowNode* parentBuilderNode,
                                                                         LoopFlowBuilder* builder) const {
    // The counts belong to the builder, so limits on subchains hold across all calls made with it.
    auto children = ChooseChildren<BuilderFlowNode>(parentBuilderNode->node, builder->usedSubchainData);
    // Only the upward link is set; the parent's own list is left as it is.
    for (BuilderFlowNode* node : children) node->parentBuilderNode = parentBuilderNode;
    return children;
}

std::vector<Ref<FlowNodeBuildData>> DungeonFlow::GetNodeChildrenToBuild(const DungeonFlowNode* source,
                                                                        UsedSubchains& used) const {
    auto children = ChooseChildren<FlowNodeBuildData>(source, used);
    // Looks at the plan below the child, not at what was drawn for it.
    auto towardsExit = std::ranges::find_if(children, [this](const Ref<FlowNodeBuildData>& child) {
        return SubchainContainsRoomOfType(child->node, Category::EXIT);
    });
    // Moves one child to the front and keeps the order of the rest: A, B, X, C becomes X, A, B, C.
    if (towardsExit != children.end()) std::rotate(children.begin(), towardsExit, towardsExit + 1);
    return children;
}

// --- Subchains ---

static bool IsUsedUp(DungeonFlowNode* root, const DungeonFlow::UsedSubchains& used) {
    // A root that isn't in the dictionary has been built zero times. With a maximum of 1, the
    // first copy uses it up; without limitedCopiesOfSubchain the count doesn't matter.
    const int* count = used.Find(root);
    return root->limitedCopiesOfSubchain && (count ? *count : 0) >= root->maxCopiesOfSubchain;
}

DungeonFlowNode* DungeonFlow::GetSubchainRootFromNode(const DungeonFlowNode* source, const UsedSubchains& used) const {
    std::vector<DungeonFlowNode*> candidates;
    for (DungeonFlowNode* node : m_nodes)
        if (!node->subchainIdentifier.empty() && Contains(source->subchainIdentifiers, node->subchainIdentifier) &&
            !IsUsedUp(node, used))
            candidates.push_back(node);
    // Returns before drawing, so a node without candidates takes nothing from the stream.
    // Otherwise each candidate is equally likely.
    if (candidates.empty()) return nullptr;
    return candidates[OrvikRandom::GenerationRandomRange(0, static_cast<int>(candidates.size()))];
}

std::vector<DungeonFlowNode*> DungeonFlow::GetCapChainRootNodes(const UsedSubchains& used) const {
    // Keeps the order of the plan and draws nothing.
    std::vector<DungeonFlowNode*> roots;
    for (DungeonFlowNode* node : m_nodes)
        if (node->capSubchain && !IsUsedUp(node, used)) roots.push_back(node);
    return roots;
}

bool DungeonFlow::IsPartOfSubchain(DungeonFlowNode* node) const {
    // Trees that don't hang from the first node are subchains, so it is enough to compare the
    // topmost node.
    return GetRootOfNode(node)->guidAsString != m_firstNodeGuid;
}

// The base node itself counts, and so do options of a selector that may not be picked. Loop links
// aren't followed.
bool DungeonFlow::SubchainContainsRoomOfType(DungeonFlowNode* baseNode, Category category) const {
    std::vector<DungeonFlowNode*> nodes;
    GetNodesRecursive(baseNode, nodes);
    return std::ranges::find(nodes, category, &DungeonFlowNode::roomCategory) != nodes.end();
}

std::vector<DungeonFlowNode*> DungeonFlow::GetSelectorNodeChildren(const DungeonFlowNode* source) const {
    // The + 1 makes the maximum itself possible, as the upper end of the range is left out.
    int count = OrvikRandom::GenerationRandomRange(source->minChildrenToBuild, source->maxChildrenToBuild + 1);
    std::vector<DungeonFlowNode*> candidates, chosen;
    float total = 0;
    for (const std::string& guid : source->childNodeGuids) {
        candidates.push_back(GetNodeFromGuid(guid));
        total += candidates.back()->percentChance;
    }
    for (int i = 0; i < count; ++i) {
        // Weights 1, 1 and 2 make a total of 4; a random value of 0.6 gives 2.4, and the running
        // sums 1, 2, 4 pick the third.
        float drawn = total * OrvikRandom::GenerationRandomValue(), reached = 0;
        auto found = std::ranges::find_if(
            candidates, [&](const DungeonFlowNode* child) { return drawn <= (reached += child->percentChance); });
        // Once the candidates have run out, the remaining rounds add nothing but still draw a
        // value each.
        if (found == candidates.end()) continue;
        chosen.push_back(*found);
        if (source->canBuildDuplicateChildren) continue;
        // The total has to shrink with the list, or draws would land beyond the weights that are
        // left.
        total -= (*found)->percentChance;
        candidates.erase(found);
    }
    return chosen;
}

Category DungeonFlow::GetCategoryFromChar(char letter) {
    // Secret rooms have 't' because 's' is taken by special ones. Letters without a case, 'n'
    // among them, are normal rooms.
    switch (letter) {
        case 'b': return Category::BOSS;
        case 'c': return Category::CONNECTOR;
        case 'e': return Category::ENTRANCE;
        case 'h': return Category::HUB;
        case 'r': return Category::REWARD;
        case 's': return Category::SPECIAL;
        case 't': return Category::SECRET;
        case 'x': return Category::EXIT;
        default: return Category::NORMAL;
    }
}

// --- Changes ---

static bool LoopsTo(const DungeonFlowNode* from, const DungeonFlowNode* to) {
    return from->loopTargetNodeGuid == to->guidAsString;
}

// False when it isn't a child.
static bool RemoveChild(DungeonFlowNode* parent, DungeonFlowNode* child) {
    // Clears both ends of a tree link. Loop links between the two stay, and callers deal with
    // those themselves.
    if (!parent || std::erase(parent->childNodeGuids, child->guidAsString) == 0) return false;
    child->parentNodeGuid.clear();
    return true;
}

void DungeonFlow::Initialize() {
    // Both lists are emptied together because lookups pair them by index.
    m_nodes.clear();
    m_nodeGuids.clear();
}

void DungeonFlow::AddNodeToFlow(DungeonFlowNode* newNode, DungeonFlowNode* parent) {
    // A guid that is already in the plan ends the call before the parent is looked at, so this
    // can't be used to move a node.
    if (Contains(m_nodeGuids, newNode->guidAsString)) return;
    m_nodes.push_back(newNode);
    m_nodeGuids.push_back(newNode->guidAsString);
    if (!parent) {
        newNode->parentNodeGuid.clear();
    } else if (!Contains(parent->childNodeGuids, newNode->guidAsString)) {
        parent->childNodeGuids.push_back(newNode->guidAsString);
        newNode->parentNodeGuid = parent->guidAsString;
    }
}

void DungeonFlow::DeleteNode(DungeonFlowNode* node, bool deleteChain) {
    std::vector<DungeonFlowNode*> deleted = {node};
    if (deleteChain) {
        deleted.clear();
        // All nodes are gathered first, because removing one clears the child links by which the
        // others are found. Without deleteChain the children stay in the plan as roots of their
        // own.
        GetNodesRecursive(node, deleted);
    }
    for (DungeonFlowNode* each : deleted) RemoveNodeInternal(each);
}

void DungeonFlow::RemoveNodeInternal(DungeonFlowNode* node) {
    // Neighbours are unlinked while the node still knows their guids; its own links are cleared
    // only after that.
    RemoveChild(GetNodeFromGuid(node->parentNodeGuid), node);
    for (const std::string& guid : node->childNodeGuids)
        if (DungeonFlowNode* child = GetNodeFromGuid(guid)) child->parentNodeGuid.clear();
    for (DungeonFlowNode* other : m_nodes)
        if (LoopsTo(other, node)) other->loopTargetNodeGuid.clear();
    node->parentNodeGuid.clear();
    node->childNodeGuids.clear();
    node->loopTargetNodeGuid.clear();
    // Guid and node leave their lists one right after the other, with no lookup in between. The
    // node goes last, as this may drop the last Ref to it.
    std::erase(m_nodeGuids, node->guidAsString);
    std::erase_if(m_nodes, [node](const DungeonFlowNode* other) { return other == node; });
}

void DungeonFlow::ConnectNodes(DungeonFlowNode* parent, DungeonFlowNode* child) {
    // Walks up from the parent, itself included, and gives up if the child is met. Such a link
    // would close a ring, and the walks up and down the tree would not end.
    for (const DungeonFlowNode* above = parent; above; above = GetNodeFromGuid(above->parentNodeGuid))
        if (above == child) return;
    // A node has one parent, so the old link goes first. A loop between the two goes as well,
    // since they are to be joined in one way only.
    RemoveChild(GetNodeFromGuid(child->parentNodeGuid), child);
    if (LoopsTo(parent, child)) parent->loopTargetNodeGuid.clear();
    if (LoopsTo(child, parent)) child->loopTargetNodeGuid.clear();
    child->parentNodeGuid = parent->guidAsString;
    parent->childNodeGuids.push_back(child->guidAsString);
}

void DungeonFlow::LoopConnectNodes(DungeonFlowNode* chainEnd, DungeonFlowNode* loopTarget) {
    // A tree link between the two gives way to the loop, whichever of them is the parent.
    if (chainEnd->parentNodeGuid == loopTarget->guidAsString || loopTarget->parentNodeGuid == chainEnd->guidAsString)
        DisconnectNodes(chainEnd, loopTarget);
    if (!LoopsTo(chainEnd, loopTarget)) {
        chainEnd->loopTargetNodeGuid = loopTarget->guidAsString;
    } else if (!chainEnd->loopTargetIsOneWay) {
        chainEnd->loopTargetIsOneWay = true;
    } else {
        chainEnd->loopTargetIsOneWay = false;
        chainEnd->loopTargetNodeGuid.clear();
    }
}

void DungeonFlow::DisconnectNodes(DungeonFlowNode* node1, DungeonFlowNode* node2) {
    // The order of the arguments doesn't matter: the second call is tried only when node2 isn't a
    // child of node1. The child then tops a tree of its own.
    if (!RemoveChild(node1, node2)) RemoveChild(node2, node1);
    if (LoopsTo(node1, node2))
        node1->loopTargetNodeGuid.clear();
    else if (LoopsTo(node2, node1))
        node2->loopTargetNodeGuid.clear();
}

// Depth first, with each node ahead of those below it. Appends to the list without clearing it,
// and needs each child guid to name a node of the plan.
void DungeonFlow::GetNodesRecursive(DungeonFlowNode* node, std::vector<DungeonFlowNode*>& all) const {
    all.push_back(node);
    for (const std::string& guid : node->childNodeGuids) GetNodesRecursive(GetNodeFromGuid(guid), all);
}

// Needs parent links without a ring, which is what the check in ConnectNodes preserves. A node
// without a parent is its own root.
DungeonFlowNode* DungeonFlow::GetRootOfNode(DungeonFlowNode* node) const {
    while (!node->parentNodeGuid.empty()) node = GetNodeFromGuid(node->parentNodeGuid);
    return node;
}
