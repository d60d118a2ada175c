/*
 * Joins separately laid out groups of rooms, the canvases, to the main layout, and links rooms
 * that already stand in one layout. AttachCanvas takes one of two ways: a warp wing is set down at
 * a distance along x, while another canvas is moved until two exits meet. Both ways look for
 * usable exits first, then shift the whole canvas, merge it and only then record the exits, since
 * the record goes into the layout that now holds both rooms. ConnectTwoPlacedLayoutNodes moves
 * nothing and builds a hallway instead.
 */
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/LoopBuilderComposite.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"

namespace {
// A node that has no room yet counts as not secret.
bool IsSecret(const BuilderFlowNode* node) {
    return node->assignedPrototypeRoom && node->Category() == PrototypeDungeonRoomRoomCategory::SECRET;
}

// Exits that face each other first; those that look the same way never meet.
std::vector<ExitPair> PairExits(const std::vector<PrototypeRoomExit*>& externalExits,
                                const std::vector<PrototypeRoomExit*>& internalExits, bool allowsCorners) {
    // Say the external room opens north and east and the internal one south and north. North with
    // south is facing and comes first; east with south and east with north are corners; north with
    // north is dropped.
    std::vector<ExitPair> facing, others;
    for (PrototypeRoomExit* external : externalExits) {
        for (PrototypeRoomExit* internal : internalExits) {
            if (external->exitDirection == internal->exitDirection) continue;
            // Each pair gets exit data of its own, so a caller can change the lengths for one
            // trial without touching the next.
            bool areFacing = internal->exitDirection == DungeonData::InvertDirection(external->exitDirection);
            (areFacing ? facing : others)
                .push_back({New<RuntimeRoomExitData>(external), New<RuntimeRoomExitData>(internal)});
        }
    }
    if (allowsCorners) facing.insert(facing.end(), others.begin(), others.end());
    return facing;
}

std::vector<PrototypeRoomExit*> GetUnusedExits(const RoomHandler* room) {
    std::vector<PrototypeRoomExit*> unused;
    for (const Ref<PrototypeRoomExit>& exit : room->area->prototypeRoom()->exitData.exits) {
        const auto& used = room->area->instanceUsedExits;
        if (std::ranges::find(used, exit) == used.end()) unused.push_back(exit);
    }
    return unused;
}
// One with room for a corridor to the portal, a long one if possible; never one that serves only the other way. Null
// when there is none.
Ref<RuntimeRoomExitData> FindWarpExit(const RoomHandler* room, const VavovaveLayoutManager* layout,
                                      PrototypeRoomExitExitType otherWay) {
    constexpr int kCorridorToPortal = 4;  // cells more than usual
    constexpr int kWallBehindPortal = 2;
    std::vector<PrototypeRoomExit*> unused = GetUnusedExits(room);
    std::erase_if(unused, [otherWay](const PrototypeRoomExit* exit) { return exit->exitType == otherWay; });
    // With nothing left in unused the loops below do no rounds and the result is null.
    if (unused.empty()) Log::Error("A warp wing has no exits and is not flagged as handling its own warping!");
    // The length is the outer loop, so a later exit with a long corridor wins over an earlier one
    // with a short corridor.
    for (int length = kCorridorToPortal; length >= 0; --length) {
        for (PrototypeRoomExit* exit : unused) {
            auto data = New<RuntimeRoomExitData>(exit);
            data->isWarpWingStart = true;
            // The test asks for two cells more than the corridor keeps. The first round tests 6
            // extra cells and keeps 4, the last tests 2 and keeps 0.
            data->additionalExitLength = length + kWallBehindPortal;
            bool hasRoom = layout->CanPlaceExit(data, room->area->basePosition);
            data->additionalExitLength = length;
            if (hasRoom) return data;
        }
    }
    return nullptr;
}
}  // namespace

// When a room is missing or no pair of exits fits, *isPlaced is not written, so the caller has to
// set it to false beforehand. The coroutine's frame holds its own Refs to canvas and layout, but
// the nodes and isPlaced are bare pointers and must outlive it.
Routine LoopFlowBuilder::AttachCanvas(BuilderFlowNode* externalNode, BuilderFlowNode* internalNode,
                                      Ref<VavovaveLayoutManager> canvas, Ref<VavovaveLayoutManager> layout,
                                      bool* isPlaced) {
    if (!externalNode->instanceRoom || !internalNode->instanceRoom) {
        Log::Message("CORVANE => [AttachNewCanvasToLayout] externalNode.instanceRoom == null");
        co_return;
    }
    if (internalNode->node->isWarpWingEntrance)
        *isPlaced = AttachWarpCanvasToLayout(externalNode, internalNode, canvas, layout);
    else
        co_await AttachNewCanvasToLayout(externalNode, internalNode, canvas, layout, isPlaced);
}

Routine LoopFlowBuilder::AttachNewCanvasToLayout(BuilderFlowNode* externalNode, BuilderFlowNode* internalNode,
                                                 Ref<VavovaveLayoutManager> canvas, Ref<VavovaveLayoutManager> layout,
                                                 bool* isPlaced) {
    const CellArea* externalArea = externalNode->instanceRoom->area;
    const CellArea* internalArea = internalNode->instanceRoom->area;
    // A secret room on either side rules out corners, so only exits that face each other are
    // tried.
    bool allowsCorners = !IsSecret(externalNode) && !IsSecret(internalNode);
    for (const ExitPair& exits :
         PairExits(LoopBuilderComposite::GetAvailableExits(externalNode->instanceRoom),
                   LoopBuilderComposite::GetAvailableExits(internalNode->instanceRoom), allowsCorners)) {
        co_await layout->CanPlaceLayoutAtPoint(canvas, exits.First, exits.Second, externalArea->basePosition,
                                               internalArea->basePosition);
        co_await NextFrame();
        // The awaited call leaves its answer in the layout, so it has to be read before the next
        // pair is tried.
        if (!layout->CanPlaceLayoutAtPointSuccess) continue;
        IntVector2 newBase = VavovaveLayoutManager::BaseToMeet(exits.Second, externalArea->basePosition, exits.First);
        // The whole canvas moves by as much as its internal room must: from base (3, 4) to (10, 4)
        // means (7, 0) for all of its rooms.
        canvas->HandleOffsetRooms(newBase - internalArea->basePosition);
        layout->MergeLayout(canvas);
        LoopBuilderComposite::HandleAdditionalRoomPlacementData(exits, internalNode, externalNode, layout);
        *isPlaced = true;
        co_return;
    }
}

bool LoopFlowBuilder::AttachWarpCanvasToLayout(BuilderFlowNode* externalNode, BuilderFlowNode* internalNode,
                                               VavovaveLayoutManager* canvas, VavovaveLayoutManager* layout) {
    constexpr int kGap = 16, kGapInFoyer = 25;  // room for the corridors of both exits
    bool isFoyer = GameManager::Instance()->GeneratingLevelOverrideState() == GameManagerLevelOverrideState::FOYER;
    ExitPair exits;
    // If this is false, exits stays empty and nothing is recorded after the merge.
    bool needsExits = !isFoyer && !externalNode->node->handlesOwnWarping && !internalNode->node->handlesOwnWarping;
    if (needsExits) {
        using enum PrototypeRoomExitExitType;
        // Each exit is tested in the layout where its room stands now. This must come before the
        // shift, and a failure then returns with the canvas unmoved.
        exits = {FindWarpExit(externalNode->instanceRoom, layout, ENTRANCE_ONLY),
                 FindWarpExit(internalNode->instanceRoom, canvas, EXIT_ONLY)};
        if (!exits.First || !exits.Second) return false;
    }
    // With canvas->NegativeDimensions() at (5, 3) and a positive x of 40 in the layout, the shift
    // is (5 + 16 + 40, 3), thus (61, 3), or (70, 3) in the foyer.
    canvas->HandleOffsetRooms(canvas->NegativeDimensions() +
                              IntVector2((isFoyer ? kGapInFoyer : kGap) + layout->PositiveDimensions().x, 0));
    layout->MergeLayout(canvas);
    if (needsExits) LoopBuilderComposite::HandleAdditionalRoomPlacementData(exits, internalNode, externalNode, layout);
    return true;
}

bool LoopFlowBuilder::ConnectTwoPlacedLayoutNodes(const BuilderFlowNode* internalNode,
                                                  const BuilderFlowNode* externalNode, VavovaveLayoutManager* layout) {
    constexpr int kReach = 3;  // cells from an exit's corridor to where a hallway begins
    RoomHandler* internalRoom = internalNode->instanceRoom;
    RoomHandler* externalRoom = externalNode->instanceRoom;
    if (!internalRoom || !externalRoom) return false;
    auto cellBeyond = [](const RoomHandler* room, const RuntimeRoomExitData* exit) {
        return room->area->basePosition - IntVector2::One() +
               exit->referencedExit->GetExitOrigin(exit->referencedExit->exitLength + kReach);
    };
    std::vector<IntVector2> shortest;
    ExitPair chosen;
    // Corners are allowed here even for secret rooms, as a hallway joins the two exits.
    for (const ExitPair& exits : PairExits(GetUnusedExits(externalRoom), GetUnusedExits(internalRoom), true)) {
        exits.First->additionalExitLength = exits.Second->additionalExitLength = 1;
        layout->StampComplexExitTemporary(exits.First, externalRoom->area);
        layout->StampComplexExitTemporary(exits.Second, internalRoom->area);
        std::vector<IntVector2> path =
            layout->PathfindHallway(cellBeyond(externalRoom, exits.First), cellBeyond(internalRoom, exits.Second));
        // Has to run before either continue below, or the stamps of this pair would still be there
        // for the next one.
        layout->ClearTemporary();
        if (path.empty() || !layout->CanPlaceRawCellPositions(path)) continue;
        // A tie keeps the earlier pair: at 12 cells each, a facing pair stays ahead of a corner.
        if (!shortest.empty() && path.size() >= shortest.size()) continue;
        shortest = std::move(path);
        chosen = exits;
    }
    if (shortest.empty()) return false;
    // The extra cell of the trials is taken back before the real placement.
    chosen.First->additionalExitLength = chosen.Second->additionalExitLength = 0;
    LoopBuilderComposite::PlaceProceduralPathRoom(std::move(shortest), chosen, externalRoom, internalRoom, layout);
    if (RunFloor::Made().Has(FloorTrait::Offices)) chosen.First->oneWayDoor = true;
    return true;
}
