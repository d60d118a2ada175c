/*
 * Carries one attempt from the flow to a merged layout. DeferredBuild makes the tree, picks rooms,
 * injects more nodes and cuts the result into groups; BuildGroups lays out each group on its own
 * canvas, and MergeGroups spreads from the first group to its neighbours until the canvases lie on
 * one layout. The nodes, m_groups and m_mergedGroups carry the state from step to step, so a
 * builder is good for a single attempt. A step that fails ends the routine early, which the caller
 * sees by DeferredGeneratedLayout staying null.
 */
#include "dungeon/flow/LoopFlowBuilder.h"

#include "dungeon/Dungeon.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/LoopBuilderComposite.h"
#include "dungeon/flow/LoopDungeonGenerator.h"
#include "dungeon/flow/RuntimeInjectionMetadata.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"

CLASS(LoopFlowBuilder, Object);

using CompositeStyle = LoopBuilderCompositeCompositeStyle;

LoopFlowBuilder::LoopFlowBuilder(DungeonFlow* flow) : m_flow(flow) {}

LoopFlowBuilder::~LoopFlowBuilder() = default;

GlobalDungeonDataValidTilesets LoopFlowBuilder::Tileset() {
    const Dungeon* floor = GameManager::Instance()->BestGenerationDungeonPrefab();
    return floor ? floor->tileIndices.tilesetId : GlobalDungeonDataValidTilesets{};
}

Routine LoopFlowBuilder::DeferredBuild() {
    AttachPregeneratedInjectionData();
    BuilderFlowNode* root = ComposeFlowTree();
    if (!root) {
        Log::Error("The flow {0} has no first node.", m_flow->Name());
        co_return;
    }
    co_await NextFrame();

    PerformOperationOnTreeNodes(root, [this](BuilderFlowNode* node) { AcquirePrototypeRoom(node); });
    // A pass of its own: by now every node, the boss's included, has had its turn at a room.
    PerformOperationOnTreeNodes(root, [this](BuilderFlowNode* node) { HandleBossFoyerAcquisition(node); });
    InjectNodes(root);
    // The root may be another node from here on, so later steps have to use the returned one.
    root = RerootTreeAtHighestConnectivity(root);
    co_await NextFrame();

    FlowCompositeMetastructure structure = ConvertTreeToCompositeStructure(root);
    // Loops go in before chains, so the first group, from which MergeGroups starts, is a loop if
    // there is one.
    for (const Nodes& nodes : structure.loopLists)
        m_groups.push_back(New<LoopBuilderComposite>(nodes, m_flow, this, CompositeStyle::LOOP));
    for (const Nodes& nodes : structure.compositeLists)
        m_groups.push_back(New<LoopBuilderComposite>(nodes, m_flow, this, CompositeStyle::NON_LOOP));
    co_await NextFrame();

    // Lives in this routine's frame, so the pointer to it holds while BuildGroups waits.
    bool isBuilt = false;
    co_await BuildGroups(&isBuilt);
    if (!isBuilt) co_return;
    // Only now, because RemakeGroup may still change the nodes' rooms while groups are being
    // built.
    AssignInjectionDataToRoomHandlers();
    auto layout = New<VavovaveLayoutManager>();
    co_await MergeGroups(layout, &DeferredGenerationSuccess);
    if (!DeferredGenerationSuccess) co_return;
    ConnectOffices(layout);
    SanityCheckRooms(layout);
    // Set last, so a layout that isn't null has passed all the steps.
    DeferredGeneratedLayout = layout;
}

// --- Groups ---

Routine LoopFlowBuilder::BuildGroups(bool* isBuilt) {
    int regenerations = 0;  // of the group whose turn it is
    for (size_t i = 0; i < m_groups.size();) {
        co_await m_groups[i]->Build(IntVector2::Zero());
        co_await NextFrame();
        if (!m_groups[i]->RequiresRegeneration) {
            regenerations = 0;
            ++i;
            continue;
        }
        bool isLoop = m_groups[i]->loopStyle == CompositeStyle::LOOP;
        // Compares before it counts: a chain is remade 5 times, and its sixth failed build in a
        // row ends the attempt. For a loop it is the 101st.
        if (regenerations++ == (isLoop ? MAX_LOOP_REGENERATION_ATTEMPTS : MAX_NONLOOP_REGENERATION_ATTEMPTS)) {
            ++LoopDungeonGenerator::NUM_FAILS_COMPOSITE_REGENERATION;
            co_return;
        }
        // The index stays, so the new group is built next. The old one is held by m_groups until
        // this assignment, which lets RemakeGroup read its nodes.
        m_groups[i] = RemakeGroup(m_groups[i]);
    }
    *isBuilt = true;
}

Ref<LoopBuilderComposite> LoopFlowBuilder::RemakeGroup(LoopBuilderComposite* failed) {
    for (BuilderFlowNode* node : failed->ContainedNodes()) {
        const PrototypeDungeonRoom* room = node->assignedPrototypeRoom;
        // A room with this flag stays with its node; the others are drawn anew. The node is
        // cleared either way.
        if (!room || !room->injectionFlags.CastleFireplace) AcquirePrototypeRoom(node);
        node->ClearData();
    }
    return New<LoopBuilderComposite>(failed->ContainedNodes(), m_flow, this, failed->loopStyle);
}

LoopBuilderComposite* LoopFlowBuilder::GroupOf(const BuilderFlowNode* node) const {
    // QueueNeighbors uses the result unchecked, so each external node has to be in one of the
    // groups.
    auto group = std::ranges::find_if(m_groups, [node](const auto& candidate) { return candidate->Contains(node); });
    return group != m_groups.end() ? group->Get() : nullptr;
}

bool LoopFlowBuilder::IsCompositeWarpWing(const LoopBuilderComposite* composite) {
    // Asks only the group's own nodes that have a link to the outside. An entrance without such a
    // link doesn't make the group a warp wing.
    return std::ranges::any_of(composite->ExternalConnectedNodes(), [composite](BuilderFlowNode* external) {
        return composite->GetConnectedInternalNode(external)->node->isWarpWingEntrance;
    });
}

// --- One layout ---

// From group to group. Warp wings come when everything else is there.
Routine LoopFlowBuilder::MergeGroups(Ref<VavovaveLayoutManager> layout, bool* areMerged) {
    GroupQueue queue = {m_groups.front()}, warpWings;
    while (!queue.empty()) {
        LoopBuilderComposite* group = queue.front();
        queue.pop_front();
        // A group may be queued by several neighbours before its turn comes; after the first time
        // it is skipped here.
        if (!IsMerged(group)) {
            bool isPlaced = false;
            co_await PlaceGroup(group, layout, &isPlaced);
            if (!isPlaced) {
                // One group that finds no place ends the whole attempt; nothing is taken back or
                // tried elsewhere.
                ++LoopDungeonGenerator::NUM_FAILS_COMPOSITE_ATTACHMENT;
                co_return;
            }
            m_mergedGroups.push_back(group);
            QueueNeighbors(group, queue, warpWings);
        }
        // The exchange empties the list, so that wings can collect further wings behind them. The
        // loop ends when both lists are empty.
        if (queue.empty()) queue = std::exchange(warpWings, {});
        co_await NextFrame();
    }
    *areMerged = true;
}

// At one of its neighbours; hallways lead to the others that are there.
Routine LoopFlowBuilder::PlaceGroup(LoopBuilderComposite* group, Ref<VavovaveLayoutManager> layout, bool* isPlaced) {
    // The first group has nothing to hold on to. The loop below then finds no merged neighbour and
    // does nothing.
    if (m_mergedGroups.empty()) {
        layout->MergeLayout(group->CompletedCanvas);
        *isPlaced = true;
    }
    for (BuilderFlowNode* external : group->ExternalConnectedNodes()) {
        if (!IsMerged(GroupOf(external))) continue;
        BuilderFlowNode* internal = group->GetConnectedInternalNode(external);
        // The first merged neighbour takes the canvas, and if that fails the others aren't tried.
        // Once it is placed, the rest get hallways, whose result doesn't decide whether the group
        // counts as placed.
        if (*isPlaced) {
            ConnectTwoPlacedLayoutNodes(internal, external, layout);
            continue;
        }
        co_await AttachCanvas(external, internal, group->CompletedCanvas, layout, isPlaced);
        if (!*isPlaced) co_return;
    }
}

// The largest first.
void LoopFlowBuilder::QueueNeighbors(const LoopBuilderComposite* group, GroupQueue& queue,
                                     GroupQueue& warpWings) const {
    GroupQueue neighbors;
    for (const BuilderFlowNode* external : group->ExternalConnectedNodes()) {
        LoopBuilderComposite* neighbor = GroupOf(external);
        if (!IsMerged(neighbor)) (IsCompositeWarpWing(neighbor) ? warpWings : neighbors).push_back(neighbor);
    }
    // Stable, so that equal sizes keep the order of their links and the floor stays the same for a
    // seed: sizes 3, 7, 3 become 7, 3, 3 with the first 3 still ahead. Only these neighbours are
    // sorted, not what already waits in the queue.
    std::ranges::stable_sort(neighbors, std::ranges::greater(),
                             [](const LoopBuilderComposite* neighbor) { return neighbor->ContainedNodes().size(); });
    queue.insert(queue.end(), neighbors.begin(), neighbors.end());
}

bool LoopFlowBuilder::IsMerged(const LoopBuilderComposite* group) const {
    // Compares pointers, which hold because m_groups no longer changes once merging begins.
    return std::ranges::find(m_mergedGroups, group) != m_mergedGroups.end();
}

void LoopFlowBuilder::AssignInjectionDataToRoomHandlers() const {
    for (const BuilderFlowNode* node : allBuilderNodes) {
        if (!node->instanceRoom) continue;
        if (node->InjectionTarget) node->instanceRoom->injectionTarget = node->InjectionTarget->instanceRoom;
        // Appends, so a second call would list the frame rooms twice.
        for (const BuilderFlowNode* framed : node->InjectionFrameSequence)
            node->instanceRoom->injectionFrameData.push_back(framed->instanceRoom);
    }
}

void LoopFlowBuilder::ConnectOffices(VavovaveLayoutManager* layout) const {
    if (!RunFloor::Made().Has(FloorTrait::Offices)) return;
    const BuilderFlowNode* office = nullptr;
    const BuilderFlowNode* laboratory = nullptr;
    for (const BuilderFlowNode* node : allBuilderNodes) {
        if (!node->assignedPrototypeRoom) continue;
        // Goes by the exact name: if either room is renamed or absent, no hallway is laid and the
        // attempt still succeeds.
        if (node->assignedPrototypeRoom->Name() == "OFFICE_03_OFFICE_01") office = node;
        if (node->assignedPrototypeRoom->Name() == "OFFICE_10_RND_01") laboratory = node;
    }
    if (office && laboratory) ConnectTwoPlacedLayoutNodes(laboratory, office, layout);
}

// Drops rooms that no node has any more.
void LoopFlowBuilder::SanityCheckRooms(VavovaveLayoutManager* layout) const {
    std::vector<Ref<RoomHandler>> rooms = layout->TakeRooms();
    // Procedural rooms are spared, as they may have no node to vouch for them.
    std::erase_if(rooms, [this](const Ref<RoomHandler>& room) {
        return !room->area->IsProceduralRoom &&
               std::ranges::none_of(allBuilderNodes, [&](const auto& node) { return node->instanceRoom == room; });
    });
    // Put back, because MakeFloor takes the rooms from the layout later.
    layout->SetRooms(std::move(rooms));
}
