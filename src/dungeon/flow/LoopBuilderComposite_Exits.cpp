/*
 * Decides which exits of two rooms may meet and in what order to try them, and joins or separates
 * rooms that are placed. GetExitPairsSimple filters and shuffles the pairs; the other two searches
 * sort its result with a stable sort, so the shuffle still settles ties.
 * HandleAdditionalRoomPlacementData enters a join in both nodes, both exits, both rooms and the
 * layout, and UnhandleAdditionalRoomPlacementData takes each of these back, which is what lets a
 * chain try the next pair.
 */
#include "core/OrvikUtility.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/LoopBuilderComposite.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "run/GameManager.h"

using ExitType = PrototypeRoomExitExitType;

// --- Which exits may be used ---

std::vector<PrototypeRoomExit*> LoopBuilderComposite::GetAvailableExits(const RoomHandler* room) {
    // Needs a room that was made from a prototype; the areas of hallways are created without one.
    const PrototypeRoomExitData& exitData = room->area->prototypeRoom()->exitData;
    const auto& usedExits = room->area->instanceUsedExits;
    auto isGroupInUse = [&](PrototypeRoomExitExitGroup group) {
        return std::ranges::any_of(usedExits, [group](const auto& exit) { return exit->exitGroup == group; });
    };
    std::vector<PrototypeRoomExitExitGroup> groups = exitData.GetDefinedExitGroups();
    // With groups A and B and an exit of A in use, only exits of B are offered. Once B is in use
    // too, the unused exits of both are offered again. With a single group, only the used exits
    // themselves drop out.
    bool hasFreeGroup = groups.size() > 1 && !std::ranges::all_of(groups, isGroupInUse);

    std::vector<PrototypeRoomExit*> available;
    for (const Ref<PrototypeRoomExit>& exit : exitData.exits) {
        bool isUsed = std::ranges::find(usedExits, exit) != usedExits.end();
        if (!isUsed && !(hasFreeGroup && isGroupInUse(exit->exitGroup))) available.push_back(exit);
    }
    return available;
}

namespace {
// Compares the guids in the flow's plan, not the links between the builder nodes.
bool IsChildInFlow(const BuilderFlowNode* child, const BuilderFlowNode* parent) {
    const std::vector<std::string>& children = parent->node->childNodeGuids;
    return std::ranges::find(children, child->node->guidAsString) != children.end();
}

// Whether the types of two exits allow that one room follows the other.
bool DoTypesFit(const PrototypeRoomExit* parentExit, const PrototypeRoomExit* childExit) {
    // The way leads out of the parent and into the child, so the parent's exit must not be for
    // entering only, nor the child's for leaving only.
    return parentExit->exitType != ExitType::ENTRANCE_ONLY && childExit->exitType != ExitType::EXIT_ONLY;
}

// The origins are offsets within a room, so both exits have to belong to the same one.
int Distance(PrototypeRoomExit* a, PrototypeRoomExit* b) {
    return IntVector2::ManhattanDistance(a->GetExitOrigin(0), b->GetExitOrigin(0));
}
}  // namespace

std::vector<ExitPair> LoopBuilderComposite::GetExitPairsSimple(const BuilderFlowNode* parentNode,
                                                               const BuilderFlowNode* currentNode) {
    using enum PrototypeDungeonRoomRoomCategory;
    // Secret and boss rooms are only joined straight on, not round a corner, except in boss rush.
    auto needsFacingExits = [](const BuilderFlowNode* node) {
        return node->Category() == SECRET || node->Category() == BOSS;
    };
    bool allowsCorners = (!needsFacingExits(parentNode) && !needsFacingExits(currentNode)) ||
                         GameManager::Instance()->CurrentGameMode() == GameManagerGameMode::BOSSRUSH;
    // In a loop the node placed before may come later in the plan, so both directions are looked
    // up. Where neither holds, as between loop partners, the types of the exits aren't tested.
    bool isChild = IsChildInFlow(currentNode, parentNode), isParent = IsChildInFlow(parentNode, currentNode);

    std::vector<ExitPair> facing, others;
    for (PrototypeRoomExit* parentExit : GetAvailableExits(parentNode->instanceRoom)) {
        // One object per exit of the parent, shared by all pairs with that exit. What a join sets
        // on it must therefore be cleared before another of these pairs is tried.
        auto parentData = New<RuntimeRoomExitData>(parentExit);
        for (const Ref<PrototypeRoomExit>& exit : currentNode->assignedPrototypeRoom->exitData.exits) {
            if (isChild ? !DoTypesFit(parentExit, exit) : isParent && !DoTypesFit(exit, parentExit)) continue;
            // Exits that point the same way can't meet, not even at a corner.
            if (parentExit->exitDirection == exit->exitDirection) continue;
            bool areFacing = exit->exitDirection == DungeonData::InvertDirection(parentExit->exitDirection);
            (areFacing ? facing : others).push_back({parentData, New<RuntimeRoomExitData>(exit)});
        }
    }
    // Facing pairs come first, each part shuffled by itself. The second shuffle happens only where
    // corners are allowed, so changing that condition also changes how much is drawn from the
    // run's stream.
    OrvikUtility::GenerationShuffle(facing);
    if (allowsCorners) {
        OrvikUtility::GenerationShuffle(others);
        facing.insert(facing.end(), others.begin(), others.end());
    }
    return facing;
}

std::vector<ExitPair> LoopBuilderComposite::GetExitPairsPreferDistance(const BuilderFlowNode* parentNode,
                                                                       const BuilderFlowNode* currentNode) {
    std::vector<ExitPair> pairs = GetExitPairsSimple(parentNode, currentNode);
    const auto& usedExits = parentNode->instanceRoom->area->instanceUsedExits;
    // The first room to hang on the parent has nothing to keep away from and takes the shuffled
    // order.
    if (usedExits.empty()) return pairs;
    // Sums the distance to every exit in use, so branches spread round the parent. With one used
    // exit at (0,5), a free one at (10,5) scores 10 and is tried before one at (2,5), which scores
    // 2. This ranks above facing or corner, which then only decides among equal sums.
    auto distanceToUsedExits = [&](const ExitPair& exits) {
        int sum = 0;
        for (PrototypeRoomExit* used : usedExits) sum += Distance(exits.First->referencedExit, used);
        return sum;
    };
    std::ranges::stable_sort(pairs, std::ranges::greater(), distanceToUsedExits);
    return pairs;
}

std::vector<ExitPair> LoopBuilderComposite::GetExitPairsForNode(const BuilderFlowNode* placedNode,
                                                                const BuilderFlowNode* nextNode,
                                                                const BuilderFlowNode* currentLoopTargetNode,
                                                                bool minimizeLoopDistance) {
    std::vector<ExitPair> pairs = GetExitPairsSimple(placedNode, nextNode);
    if (!minimizeLoopDistance) return pairs;

    // The ends of the corridors at which the other front can still go on, as positions on the
    // canvas.
    std::vector<IntVector2> targets;
    for (const Ref<PrototypeRoomExit>& exit : currentLoopTargetNode->assignedPrototypeRoom->exitData.exits)
        if (!currentLoopTargetNode->exitToNodeMap.Contains(exit))
            targets.push_back(currentLoopTargetNode->instanceRoom->area->basePosition +
                              exit->GetExitOrigin(exit->exitLength));
    // Works out where the next room would stand if joined by this pair, and how near its remaining
    // exits would then come to the other front.
    auto distanceToTarget = [&](const ExitPair& exits) {
        IntVector2 base =
            VavovaveLayoutManager::BaseToMeet(exits.Second, placedNode->instanceRoom->area->basePosition, exits.First);
        // Stays at the maximum if the next room has no second exit or the other front no free one,
        // which puts such pairs last without dropping them.
        int nearest = INT32_MAX;
        for (const Ref<PrototypeRoomExit>& exit : nextNode->assignedPrototypeRoom->exitData.exits) {
            // The exit that joins the room to this front can't carry the loop on.
            if (exit == exits.Second->referencedExit) continue;
            IntVector2 origin = base + exit->GetExitOrigin(exit->exitLength);
            for (IntVector2 target : targets)
                nearest = std::min(nearest, IntVector2::ManhattanDistance(origin, target));
        }
        return nearest;
    };
    std::ranges::stable_sort(pairs, {}, distanceToTarget);
    return pairs;
}

// --- Joining rooms ---

void LoopBuilderComposite::HandleAdditionalRoomPlacementData(const ExitPair& exits, BuilderFlowNode* nextNode,
                                                             BuilderFlowNode* previousNode,
                                                             VavovaveLayoutManager* layout) {
    // Both nodes must have their rooms by now, so PlaceRoom has to come first.
    RoomHandler* previousRoom = previousNode->instanceRoom;
    RoomHandler* nextRoom = nextNode->instanceRoom;
    // These maps also tell which exits are taken: the directional search and the targets of a loop
    // skip an exit once it is a key here.
    previousNode->exitToNodeMap[exits.First->referencedExit] = nextNode;
    previousNode->nodeToExitMap[nextNode] = exits.First->referencedExit;
    nextNode->exitToNodeMap[exits.Second->referencedExit] = previousNode;
    nextNode->nodeToExitMap[previousNode] = exits.Second->referencedExit;
    layout->StampComplexExitToLayout(exits.Second, nextRoom->area);
    layout->StampComplexExitToLayout(exits.First, previousRoom->area);
    exits.First->linkedExit = exits.Second;
    exits.Second->linkedExit = exits.First;
    // Done before the rooms are registered, so that the exits handed over already carry their door
    // flags.
    ApplyForcedDoorType(exits, previousNode, nextNode);
    previousRoom->RegisterConnectedRoom(nextRoom, exits.First);
    nextRoom->RegisterConnectedRoom(previousRoom, exits.Second);
}

void LoopBuilderComposite::ApplyForcedDoorType(const ExitPair& exits, const BuilderFlowNode* a,
                                               const BuilderFlowNode* b) {
    // The door type is read from whichever of the two is the child of the other, so the order of
    // the arguments doesn't matter. If neither is, as where a loop runs against the tree, no door
    // is forced.
    const BuilderFlowNode* child = b->parentBuilderNode == a ? b : a->parentBuilderNode == b ? a : nullptr;
    if (!child || exits.First->isWarpWingStart) return;  // portals have no doors
    if (child->node->forcedDoorType == DungeonFlowNodeForcedDoorType::ONE_WAY)
        exits.First->oneWayDoor = exits.Second->oneWayDoor = true;
    if (child->node->forcedDoorType == DungeonFlowNodeForcedDoorType::LOCKED)
        exits.First->isLockedDoor = exits.Second->isLockedDoor = true;
}

void LoopBuilderComposite::UnhandleAdditionalRoomPlacementData(const ExitPair& exits, BuilderFlowNode* nextNode,
                                                               BuilderFlowNode* previousNode,
                                                               VavovaveLayoutManager* layout) {
    // Reads both rooms, so it has to run before RemoveRoom lets go of either.
    RoomHandler* previousRoom = previousNode->instanceRoom;
    RoomHandler* nextRoom = nextNode->instanceRoom;
    previousNode->exitToNodeMap.Remove(exits.First->referencedExit);
    previousNode->nodeToExitMap.Remove(nextNode);
    nextNode->exitToNodeMap.Remove(exits.Second->referencedExit);
    nextNode->nodeToExitMap.Remove(previousNode);
    layout->StampComplexExitToLayout(exits.Second, nextRoom->area, true);
    layout->StampComplexExitToLayout(exits.First, previousRoom->area, true);
    // The parent's exit data is shared with pairs that are still to be tried. A link or a lock
    // left on it would pass to the next room that is joined there.
    for (RuntimeRoomExitData* exit : {exits.First.Get(), exits.Second.Get()}) {
        exit->linkedExit = nullptr;
        exit->oneWayDoor = exit->isLockedDoor = false;
    }
    previousRoom->DeregisterConnectedRoom(nextRoom, exits.First);
    nextRoom->DeregisterConnectedRoom(previousRoom, exits.Second);
}
