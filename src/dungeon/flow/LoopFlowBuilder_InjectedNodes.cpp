/*
 * Builds nodes for additional rooms and hangs them into the tree below m_injectionRoot.
 * PlaceInjectedNode turns a placement rule into a validator and a kind of insertion: between a
 * target and its parent, or below the target as a further child. ChooseNode walks the tree,
 * gathers the nodes that the validator accepts and draws one of them. InjectNodes has to set
 * m_injectionRoot and m_injectionStructure before any of this runs. An inserted node also goes
 * into allBuilderNodes, while one that finds no target is dropped.
 */
#include "core/OrvikRandom.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/ProceduralFlowModifierData.h"
#include "dungeon/flow/RuntimeInjectionMetadata.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "net/GameNetPortal.h"

using RoomCategory = PrototypeDungeonRoomRoomCategory;
using Modifier = ProceduralFlowModifierData;
using Nodes = BuilderFlowNode::Nodes;

namespace {
bool IsWarpWing(const BuilderFlowNode* node) { return node->node->isWarpWingEntrance; }
bool HasEnemies(const BuilderFlowNode* node) {
    return node->assignedPrototypeRoom && node->assignedPrototypeRoom->ContainsEnemies();
}
bool IsParentOf(const BuilderFlowNode* node, RoomCategory category) {
    return node->parentBuilderNode && node->parentBuilderNode->Category() == category;
}

// --- Next to which nodes others may be added ---

// No floor is sure to have rooms with more exits.
static bool MayHaveAnotherChild(const BuilderFlowNode* node) {
    // A node with 3 links may take a fourth, one with 4 may not.
    constexpr int kMostExits = 4;
    return node->Connectivity() < kMostExits;
}

bool InjectValidator_RandomCombatRoom(const BuilderFlowNode* node, const Modifier* modifier,
                                      const FlowCompositeMetastructure& structure) {
    // The parent is required because PutAbove hangs the new node between the two.
    return node->parentBuilderNode && node->IsOfDepth(modifier->RandomNodeChildMinDistanceFromEntrance) &&
           !structure.ContainedInBidirectionalLoop(node) && !IsWarpWing(node) && node->IsStandardCategory() &&
           HasEnemies(node);
}

bool InjectValidator_EndOfChain(const BuilderFlowNode* node, const Modifier*, const FlowCompositeMetastructure&) {
    // An end has no children. A loop link counts as a way onwards and disqualifies the node,
    // unless the loop is one-way.
    return node->parentBuilderNode && !IsWarpWing(node) && node->node->roomCategory != RoomCategory::EXIT &&
           node->childBuilderNodes->empty() && node->Category() != RoomCategory::SECRET &&
           !IsWarpWing(node->parentBuilderNode) && (!node->loopConnectedBuilderNode || node->node->loopTargetIsOneWay);
}

bool InjectValidator_HubAdjacentChainStart(const BuilderFlowNode* node, const Modifier*,
                                           const FlowCompositeMetastructure&) {
    // Used with InjectNodeBefore, so the new room ends up between the hub and the first room of
    // one of its chains.
    return IsParentOf(node, RoomCategory::HUB) && !IsWarpWing(node);
}

bool InjectValidator_HubAdjacentNoLink(const BuilderFlowNode* node, const Modifier*,
                                       const FlowCompositeMetastructure&) {
    // Here the hub itself is the target and gets one more child; its chains stay as they are.
    return node->Category() == RoomCategory::HUB;
}

bool InjectValidator_RandomNodeChild(const BuilderFlowNode* node, const Modifier* modifier,
                                     const FlowCompositeMetastructure&) {
    // Both the entrance of a warp wing and its direct children are refused; nodes further down may
    // pass.
    return node->IsStandardCategory() && !IsWarpWing(node) && node->node->roomCategory != RoomCategory::EXIT &&
           MayHaveAnotherChild(node) && node->IsOfDepth(modifier->RandomNodeChildMinDistanceFromEntrance) &&
           !(node->parentBuilderNode && IsWarpWing(node->parentBuilderNode));
}

bool InjectValidator_AfterBoss(const BuilderFlowNode* node, const Modifier*, const FlowCompositeMetastructure&) {
    // The target is the room behind the boss, so the new room comes between them.
    return IsParentOf(node, RoomCategory::BOSS) && !IsWarpWing(node);
}

bool InjectValidator_BlackMarket(const BuilderFlowNode* node, const Modifier*, const FlowCompositeMetastructure&) {
    // Any part of the name may match, and case matters, so renaming the room would leave this rule
    // without a target.
    return node->assignedPrototypeRoom && node->assignedPrototypeRoom->Name().find("Black Market") != std::string::npos;
}

// --- Choice ---

// The last child first.
template <class Action>
void ForEachDepthFirst(BuilderFlowNode* root, const Action& action) {
    // A root with children A and B is visited as root, B, A. Children are read after the action
    // has run, so the action must leave the node alive, and children it adds would be visited too.
    Nodes stack = {root};
    while (!stack.empty()) {
        BuilderFlowNode* node = stack.back();
        stack.pop_back();
        action(node);
        stack.insert(stack.end(), node->childBuilderNodes->begin(), node->childBuilderNodes->end());
    }
}

const std::string& GuidOf(const BuilderFlowNode* node) { return node->node->guidAsString; }

// Chains of so many combat rooms, each below the last one.
void RecurseCombatRooms(BuilderFlowNode* node, Nodes sequence, int desiredDepth, std::vector<Nodes>& validSequences) {
    // The sequence is passed by value so that each branch extends its own copy. In a chain A, B, C
    // with a depth of 2, a start at A gives A, B and a start at B gives B, C. A depth of zero or
    // less gives nothing.
    if (!node->IsStandardCategory() || !HasEnemies(node)) return;
    bool isLast = std::ssize(sequence) + 1 == desiredDepth;
    // The closing room becomes a child of the last one, which therefore needs a free link and must
    // not be tied into a loop.
    if (isLast && (node->loopConnectedBuilderNode || !MayHaveAnotherChild(node))) return;
    sequence.push_back(node);
    if (isLast)
        validSequences.push_back(std::move(sequence));
    else
        for (BuilderFlowNode* child : *node->childBuilderNodes)
            RecurseCombatRooms(child, sequence, desiredDepth, validSequences);
}

// --- Insertion ---

void PutAbove(BuilderFlowNode* inserted, BuilderFlowNode* node) {
    // Callers must pass a node with a parent; the root cannot be used.
    BuilderFlowNode* parent = node->parentBuilderNode;
    // Holds the node during the moment when it is in no list of children.
    Ref<BuilderFlowNode> lower = node;
    parent->RemoveChild(node);
    parent->AddChild(inserted);
    inserted->AddChild(node);
}
}  // namespace

Ref<BuilderFlowNode> LoopFlowBuilder::ConstructNodeForInjection(PrototypeDungeonRoom* exactRoom,
                                                                const Modifier* modifier,
                                                                const RuntimeInjectionMetadata* metadata) const {
    auto flowNode = New<DungeonFlowNode>(m_flow);
    flowNode->overrideExactRoom = exactRoom;
    // The number is drawn even for a chance of 0, so the chance does not alter how many random
    // numbers are used up.
    if (OrvikRandom::GenerationRandomValue() < modifier->chanceToLock)
        flowNode->forcedDoorType = DungeonFlowNodeForcedDoorType::LOCKED;
    auto node = New<BuilderFlowNode>(flowNode);
    node->SetRoom(exactRoom);
    // Walks through the tree dereference this list, so a leaf needs an empty one too.
    node->childBuilderNodes.emplace();
    node->IsInjectedNode = true;
    if (metadata && metadata->forceSecret) {
        // The flow node was made for this builder node alone, so its category can be changed
        // without affecting others.
        flowNode->roomCategory = node->overrideCategory = RoomCategory::SECRET;
        node->usesOverrideCategory = true;
    }
    return node;
}

BuilderFlowNode* LoopFlowBuilder::ChooseNode(Validator validator, const Modifier* modifier) const {
    Nodes candidates;
    ForEachDepthFirst(m_injectionRoot, [&](BuilderFlowNode* node) {
        if (validator(node, modifier, m_injectionStructure)) candidates.push_back(node);
    });
    if (candidates.empty()) return nullptr;
    // With the order fixed by GUID, one index means the same node for both players, whatever order
    // the walk gave.
    if (GameNetPortal::IsMultiplayerMode()) std::ranges::stable_sort(candidates, {}, GuidOf);
    // The upper bound has to be exclusive: 5 candidates need an index from 0 to 4.
    return candidates[OrvikRandom::GenerationRandomRange(0, static_cast<int>(candidates.size()))];
}

bool LoopFlowBuilder::PlaceInjectedNode(PlacementType placement, const Modifier* modifier, PrototypeDungeonRoom* room,
                                        RuntimeInjectionMetadata* metadata) {
    auto before = [&](Validator validator) { return InjectNodeBefore(modifier, room, validator, metadata); };
    auto after = [&](Validator validator) { return InjectNodeAfter(modifier, room, validator, metadata); };
    using enum ProceduralFlowModifierDataFlowModifierPlacementType;
    switch (placement) {
        case BEFORE_ANY_COMBAT_ROOM: return before(InjectValidator_RandomCombatRoom);
        // If no end of a chain is found, a second node is built for the other rule, with a new
        // draw for its lock.
        case END_OF_CHAIN: return after(InjectValidator_EndOfChain) || after(InjectValidator_RandomNodeChild);
        case HUB_ADJACENT_CHAIN_START: return before(InjectValidator_HubAdjacentChainStart);
        case HUB_ADJACENT_NO_LINK: return after(InjectValidator_HubAdjacentNoLink);
        case RANDOM_NODE_CHILD: return after(InjectValidator_RandomNodeChild);
        // The rooms come from the modifier here, and the room passed in is not used.
        case COMBAT_FRAME: HandleInjectionFrame(modifier, metadata); return true;
        case NO_LINKS: InjectNodeNoLinks(modifier, room, metadata); return true;
        case AFTER_BOSS: return before(InjectValidator_AfterBoss);
        case BLACK_MARKET: return after(InjectValidator_BlackMarket);
    }
    return false;
}

bool LoopFlowBuilder::InjectNodeBefore(const Modifier* modifier, PrototypeDungeonRoom* exactRoom, Validator validator,
                                       RuntimeInjectionMetadata* metadata) {
    // The whole branch of the target will lie behind the new room, so that room is not made
    // secret. The flag is cleared in the metadata itself, and sets attached to it are then not
    // forced either.
    if (metadata) metadata->forceSecret = false;
    Ref<BuilderFlowNode> node = ConstructNodeForInjection(exactRoom, modifier, metadata);
    BuilderFlowNode* target = ChooseNode(validator, modifier);
    if (!target) return false;
    PutAbove(node, target);
    node->InjectionTarget = target;
    allBuilderNodes.push_back(node);
    return true;
}

bool LoopFlowBuilder::InjectNodeAfter(const Modifier* modifier, PrototypeDungeonRoom* exactRoom, Validator validator,
                                      const RuntimeInjectionMetadata* metadata) {
    Ref<BuilderFlowNode> node = ConstructNodeForInjection(exactRoom, modifier, metadata);
    // Unlike a node put before its target, this one can start a warp wing and can be a forced
    // secret.
    node->node->isWarpWingEntrance = modifier->IsWarpWing;
    BuilderFlowNode* target = ChooseNode(validator, modifier);
    if (!target) return false;
    target->AddChild(node);
    node->InjectionTarget = target;
    allBuilderNodes.push_back(node);
    return true;
}

void LoopFlowBuilder::InjectNodeNoLinks(const Modifier* modifier, PrototypeDungeonRoom* exactRoom,
                                        const RuntimeInjectionMetadata* metadata) {
    Ref<BuilderFlowNode> node = ConstructNodeForInjection(exactRoom, modifier, metadata);
    // With handlesOwnWarping set, AttachWarpCanvasToLayout places the room without looking for
    // exits on either side.
    node->node->isWarpWingEntrance = node->node->handlesOwnWarping = true;
    m_injectionRoot->AddChild(node);
    node->InjectionTarget = m_injectionRoot;
    allBuilderNodes.push_back(node);
}

void LoopFlowBuilder::HandleInjectionFrame(const Modifier* modifier, RuntimeInjectionMetadata* metadata) {
    if (metadata) metadata->forceSecret = false;
    // Both ends are built, and their locks drawn, before it is known whether there is a run to
    // frame.
    Ref<BuilderFlowNode> opening = ConstructNodeForInjection(modifier->exactRoom, modifier, metadata);
    Ref<BuilderFlowNode> closing = ConstructNodeForInjection(modifier->exactSecondaryRoom, modifier, metadata);
    std::vector<Nodes> runs;
    ForEachDepthFirst(m_injectionRoot, [&](BuilderFlowNode* node) {
        // The opening room needs a parent to hang from, so no run starts at the root.
        if (node->parentBuilderNode) RecurseCombatRooms(node, {}, modifier->framedCombatNodes, runs);
    });
    if (runs.empty()) return;
    // Runs that start at the same node keep the order of the walk, as the sort is stable.
    if (GameNetPortal::IsMultiplayerMode())
        std::ranges::stable_sort(runs, {}, [](const Nodes& run) { return GuidOf(run.front()); });
    Nodes frame = runs[OrvikRandom::GenerationRandomRange(0, static_cast<int>(runs.size()))];

    // For a run A, B the tree becomes parent, opening, A, B, closing, and the sequence holds the
    // last four. The ends join the frame only after front() and back() have served as anchors.
    PutAbove(opening, frame.front());
    frame.back()->AddChild(closing);
    frame.insert(frame.begin(), opening);
    frame.push_back(closing);
    for (const Ref<BuilderFlowNode>& end : {opening, closing}) {
        end->InjectionFrameSequence = frame;
        allBuilderNodes.push_back(end);
    }
}
