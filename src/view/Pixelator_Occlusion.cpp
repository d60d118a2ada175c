/*
 * Darkens and reveals the cells of the dungeon, where 0 is fully visible and 1 fully dark. A
 * change of a room gathers its cells in a set, writes targets and delays into them and records the
 * region around them. BackgroundCoroutineProcessor moves the cells of the recorded regions frame
 * by frame until they arrive, and DoOcclusionUpdate turns the cells in view into a texture. Two
 * flags link the stages: m_occlusionGridDirty keeps the coroutine working, m_occlusionDirty asks
 * for a new texture.
 */
#include "core/OrvikCameraUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Transform.h"
#include "run/GameManager.h"
#include "view/OcclusionLayer.h"
#include "view/Pixelator.h"
#include "world/elevators/WarpWingPortalController.h"

using Visibility = RoomHandlerVisibilityStatus;

// Rooms say when their visibility changes; their cells then move to the new darkness, one after the other as the light
// spreads from the door, and a small picture of the cells in view tells the shaders.

// --- Cells of rooms and of their exits ---

namespace {
constexpr float kExitRevealSpeed = 35;  // cells a second
constexpr float kVisitedOcclusion = 0.7f;

using CellSet = HashSet<CellData*>;

const DungeonData& Grid() { return *GameManager::Instance()->Dungeon()->data; }

void AddCell(CellSet& cells, IntVector2 position) {
    if (CellData* cell = Grid()[position]) cells.Add(cell);
}

// Walls show their faces in the two cells above.
void AddWithCellsAbove(CellSet& cells, IntVector2 position) {
    for (int up = 0; up <= 2; ++up) AddCell(cells, position + IntVector2(0, up));
}

// Takes two lookups, from the prototype's exit to the room's runtime data and from there to the
// definition. Null if either fails, which AddExitCells checks for.
const RuntimeExitDefinition* FindExit(const RoomHandler* room, PrototypeRoomExit* exit) {
    const Ref<RuntimeRoomExitData>* data = room->area->exitToLocalDataMap.Find(exit);
    const Ref<RuntimeExitDefinition>* definition = data ? room->exitDefinitionsByExit.Find(*data) : nullptr;
    return definition ? definition->Get() : nullptr;
}

void AddExitSide(CellSet& cells, const RuntimeExitDefinition* exit, const RoomHandler* room) {
    if (const RuntimeExitDefinition::Cells* side = exit->GetCellsForRoom(room))
        for (IntVector2 position : *side) AddWithCellsAbove(cells, position);
}

// Where the room's portal to another wing leads when it fails.
void AddFailPortal(CellSet& cells, const RuntimeRoomExitData* exit, const RoomHandler* room) {
    const WarpWingPortalController* portal = exit && exit->isWarpWingStart ? exit->warpWingPortal.Get() : nullptr;
    // AddExitCells tries both ends of an exit, so a portal that belongs to the room at the other
    // end has to be turned away here.
    if (!portal || !portal->failPortal || portal->parentRoom != room) return;
    const RoomHandler* failRoom = portal->failPortal->parentRoom;
    if (const auto* definition = failRoom->exitDefinitionsByExit.Find(portal->failPortal->parentExit))
        AddExitSide(cells, *definition, failRoom);
}

bool LeadsToSecretRoom(const RuntimeExitDefinition* exit, const RoomHandler* room) {
    // The room may be at either end of the exit, so the one beyond is whichever end it is not.
    const RoomHandler* beyond = exit->upstreamRoom == room ? exit->downstreamRoom : exit->upstreamRoom;
    return beyond && beyond->IsSecretRoom();
}

void AddExitCells(CellSet& cells, const RoomHandler* room) {
    std::vector<const RuntimeExitDefinition*> exits;
    // For a procedural room the exits are looked up from its neighbours' side. It also differs
    // below: exits to secret rooms are kept and fail portals are not followed.
    if (room->area->IsProceduralRoom) {
        for (const RoomHandler* other : room->connectedRooms)
            exits.push_back(FindExit(other, other->GetExitConnectedToRoom(room)));
    } else {
        for (PrototypeRoomExit* exit : room->area->instanceUsedExits) exits.push_back(FindExit(room, exit));
    }
    for (const RuntimeExitDefinition* exit : exits) {
        // Skipping the exit leaves its cells as they are, so a change of this room does not
        // uncover the way to a secret one.
        if (!exit || (!room->area->IsProceduralRoom && LeadsToSecretRoom(exit, room))) continue;
        AddExitSide(cells, exit, room);
        if (!room->area->IsProceduralRoom) {
            AddFailPortal(cells, exit->upstreamExit, room);
            AddFailPortal(cells, exit->downstreamExit, room);
        }
        for (IntVector2 position : exit->IntermediaryCells) AddWithCellsAbove(cells, position);
    }
}

// Through open doors one sees a little of the rooms behind them.
void AddGlimpses(CellSet& cells, const RoomHandler* room) {
    // In cells from the doorway: straight ahead, the cell 5 away is included and the one 6 away is
    // not.
    constexpr float kDepth = 5.5f;
    for (const RoomHandler* beyond : room->connectedRooms) {
        const RuntimeExitDefinition* exit = room->GetExitDefinitionForConnectedRoom(beyond);
        const DungeonDoorController* door = exit ? exit->linkedDoor.Get() : nullptr;
        // Just rooms that are still obscured qualify; one seen before has a darkness of its own
        // that a glimpse must not replace. If there is a subsidiary door, both have to be open.
        if (!door || beyond->visibility() != Visibility::OBSCURED || beyond->IsSecretRoom() ||
            beyond->PreventRevealEver || !door->IsOpenForVisibilityTest() ||
            (door->subsidiaryDoor && !door->subsidiaryDoor->IsOpenForVisibilityTest()))
            continue;
        const IntVector2 mouth = beyond->GetCellAdjacentToExit(exit);
        for (IntVector2 position : beyond->roomCellsWithoutExits)
            if (IntVector2::Distance(position, mouth) < kDepth) AddWithCellsAbove(cells, position);
    }
}

void AddRoomCells(CellSet& cells, const RoomHandler* room, bool withNeighbors) {
    for (IntVector2 position : room->roomCellsWithoutExits) {
        const CellData* cell = Grid()[position];
        // Cells of a secret room can lie among those of another room; they change only together
        // with a secret room.
        if (!cell || (cell->isSecretRoomCell && !room->IsSecretRoom())) continue;
        AddWithCellsAbove(cells, position);
        if (withNeighbors)
            for (IntVector2 direction : IntVector2::Cardinals()) AddCell(cells, position + direction);
    }
    AddExitCells(cells, room);
    for (IntVector2 position : room->featureCells) AddCell(cells, position);
}

// A speed of 0 changes all of them at once. Returns the longest delay.
float BeginChange(const CellSet& cells, Visibility visibility, IntVector2 start, float speed) {
    float longest = 0;
    for (CellData* cell : cells) {
        CellOcclusionData& occlusion = cell->occlusionData;
        bool isReobscured = visibility == Visibility::REOBSCURED;
        // Delay in seconds, growing with the distance from the start: 7 cells at 35 cells a second
        // wait 0.2.
        occlusion.remainingDelay = speed > 0 ? IntVector2::Distance(cell->position, start) / speed : 0;
        // Despite being counts, these two are overwritten with 0 or 1, so the latest change
        // decides. Reobscuring leaves both at 0.
        occlusion.cellRoomVisiblityCount = visibility == Visibility::CURRENT;
        occlusion.cellRoomVisitedCount = visibility == Visibility::VISITED;
        // When reobscuring, the visible target stays as it was; ProcessOcclusionChange sets it to
        // 1 itself, ProcessRoomAdditionalExits does not.
        if (!isReobscured) occlusion.cellVisibleTargetOcclusion = 0;
        occlusion.cellVisitedTargetOcclusion = isReobscured ? 1 : kVisitedOcclusion;
        // The history holds the lowest darkness reached, so it has to go back to 1 to start over.
        if (isReobscured) occlusion.minCellOccluionHistory = 1;
        // MoveOcclusion passes over cells without this mark.
        occlusion.cellOcclusionDirty = true;
        longest = std::max(longest, occlusion.remainingDelay);
    }
    return longest;
}
}  // namespace

// Starts the change of a whole room with its exits and features. Returns the seconds until the
// last cell begins to fade, not until it has finished; 0 if the room may not be revealed or
// everything changes at once.
float Pixelator::ProcessOcclusionChange(IntVector2 startingPosition, float, RoomHandler* source, bool useFloodFill) {
    if (source->PreventRevealEver) return 0;
    CellSet cells;
    AddRoomCells(cells, source, UseTexturedOcclusion);
    // FindTarget can pick the visible target even for a reobscured room, as it does in the foyer
    // and for exits beside secret rooms, so that one has to turn dark as well.
    if (source->visibility() == Visibility::REOBSCURED)
        for (CellData* cell : cells) cell->occlusionData.cellVisibleTargetOcclusion = 1;
    float delay = BeginChange(cells, source->visibility(), startingPosition, useFloodFill ? occlusionRevealSpeed : 0);
    ProcessCells(cells);
    return delay;
}

// Changes just the exits and what shows through open doors, not the room's own cells. A glimpsed
// cell gets this room's targets, but FindTarget follows the obscured room that owns it, so outside
// the foyer it settles at 0.7 instead of 0.
void Pixelator::ProcessRoomAdditionalExits(IntVector2 startingPosition, RoomHandler* source, bool useFloodFill) {
    if (source->PreventRevealEver) return;
    CellSet cells;
    AddExitCells(cells, source);
    if (source->visibility() != Visibility::REOBSCURED) AddGlimpses(cells, source);
    BeginChange(cells, source->visibility(), startingPosition, useFloodFill ? kExitRevealSpeed : 0);
    ProcessCells(cells);
}

void Pixelator::ProcessCells(const HashSet<CellData*>& cells) {
    // Without cells, min and max would keep their extreme starting values and make a meaningless
    // region.
    if (cells.IsEmpty()) return;
    IntVector2 min = IntVector2::MaxValue(), max = IntVector2::MinValue(), margin(3, 3);
    for (const CellData* cell : cells) {
        min = IntVector2::Min(min, cell->position);
        max = IntVector2::Max(max, cell->position);
    }
    // Cells from (10, 10) to (14, 12) give the region (7, 7) to (17, 15). Extra cells in it cost
    // little, as unmarked ones are not moved.
    ProcessModifiedRanges(min - margin, max + margin);
    m_occlusionGridDirty = true;
}

// Widens the first region that the new one overlaps, or adds a new one. With (0, 0) to (10, 10)
// recorded, (8, 8) to (20, 12) makes it (0, 0) to (20, 12). The overlap test wants a corner and a
// size, hence the subtractions.
void Pixelator::ProcessModifiedRanges(IntVector2 newMin, IntVector2 newMax) {
    for (Region& region : m_modifiedRanges) {
        if (!IntVector2::AABBOverlap(region.min, region.max - region.min, newMin, newMax - newMin)) continue;
        region = {IntVector2::Min(region.min, newMin), IntVector2::Max(region.max, newMax)};
        return;
    }
    m_modifiedRanges.push_back({newMin, newMax});
}

void Pixelator::SetOcclusionDirty() {
    m_occlusionGridDirty = true;
    m_occlusionDirty = true;
}

// --- Cells on their way to a new darkness ---

// What decides is what the cell of the floor below a wall's face belongs to.
static float FindTarget(const CellOcclusionData& occlusion, const CellData& decisive) {
    // In the foyer every room and exit counts as visible.
    auto follow = [&](Visibility visibility) {
        bool isVisible = visibility == Visibility::CURRENT ||
                         GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::FOYER;
        return isVisible ? occlusion.cellVisibleTargetOcclusion : occlusion.cellVisitedTargetOcclusion;
    };
    const RuntimeExitDefinition* exit = decisive.occlusionData.occlusionParentDefintion;
    bool isFeature = decisive.cellVisualData.IsFeatureCell;
    // A feature cell outside any exit follows the nearest room instead of its parent.
    const RoomHandler* room = isFeature && !exit ? decisive.nearestRoom : decisive.parentRoom;
    // The order matters: a room decides before an exit, and an exit before the counts that
    // BeginChange left.
    if (room) return follow(room->visibility());
    if (exit) {
        auto isSecret = [](const RoomHandler* side) { return side && side->IsSecretRoom(); };
        if (isSecret(exit->downstreamRoom) || isSecret(exit->upstreamRoom)) return occlusion.cellVisibleTargetOcclusion;
        return follow(exit->Visibility());
    }
    if (occlusion.cellRoomVisiblityCount > 0) return occlusion.cellVisibleTargetOcclusion;
    // With both counts at 0, as in a cell that was not yet changed or was last reobscured, the
    // darkness of visited rooms applies.
    return occlusion.cellRoomVisitedCount > 0 ? occlusion.cellVisitedTargetOcclusion : kVisitedOcclusion;
}

// Whether the cell is still on its way.
static bool MoveOcclusion(CellData& cell, float time, float speed) {
    CellOcclusionData& occlusion = cell.occlusionData;
    if (!occlusion.cellOcclusionDirty) return false;
    // The frame that uses up the delay does not move the cell yet: with 0.03 left and frames of
    // 0.02 it waits twice and moves in the third.
    if (occlusion.remainingDelay > 0) {
        occlusion.remainingDelay = std::max(0.0f, occlusion.remainingDelay - time);
        return true;
    }
    const DungeonData& grid = Grid();
    auto [x, y] = cell.position;
    // The counterpart of AddWithCellsAbove: a wall's face takes its owner from two cells further
    // down, or from itself if there is no cell there.
    const CellData* below = grid.isAnyFaceWall(x, y) ? grid.GetCellSafe(x, y - 2) : nullptr;
    float target = occlusion.overrideOcclusion ? 0 : FindTarget(occlusion, below ? *below : cell);
    // At a speed of 5 and frames of 0.02 the step is 0.1, so going from 1 to 0 takes about ten
    // frames. The last step lands exactly on the target, which is why the comparison below can be
    // exact.
    occlusion.cellOcclusion = Mathf::MoveTowards(occlusion.cellOcclusion, target, time * speed);
    occlusion.minCellOccluionHistory = std::min(occlusion.minCellOccluionHistory, occlusion.cellOcclusion);
    occlusion.cellOcclusionDirty = occlusion.cellOcclusion != target;
    // An overridden cell jumps to 0 instead of fading. The mark was computed before the jump, so
    // it is cleared a frame later.
    if (occlusion.overrideOcclusion) occlusion.cellOcclusion = 0;
    return occlusion.cellOcclusionDirty;
}

// False when all of its cells have arrived.
bool Pixelator::MoveRegion(const Region& region) const {
    const DungeonData& grid = Grid();
    bool isMoving = false;
    for (int x = region.min.x; x <= region.max.x; ++x)
        for (int y = region.min.y; y <= region.max.y; ++y)
            if (CellData* cell = grid.GetCellSafe(x, y))
                isMoving |= MoveOcclusion(*cell, GameManager::INVARIANT_DELTA_TIME, occlusionTransitionFadeMultiplier);
    return isMoving;
}

Routine Pixelator::BackgroundCoroutineProcessor() {
    for (;; co_await NextFrame()) {
        if (!m_occlusionGridDirty || !GameManager::HasInstance()) continue;
        // Read before the regions move and finished ones are dropped, so that the very last step
        // still reaches the texture.
        m_occlusionDirty |= !m_modifiedRanges.empty();
        // The test does the work as well: it moves each region once and drops those whose cells
        // have all arrived.
        std::erase_if(m_modifiedRanges, [this](const Region& region) { return !MoveRegion(region); });
        // With no region left the coroutine idles until ProcessCells or SetOcclusionDirty wakes
        // it.
        m_occlusionGridDirty = !m_modifiedRanges.empty();
    }
}

// --- What the shaders read ---

void Pixelator::DoOcclusionUpdate(Material* targetVignetteMaterial) {
    static const ShaderProperty kMap = "_OcclusionMap", kWindow = "_OcclusionUV";
    if (!DoOcclusionLayer || IsInIntro() || GameManager::Instance()->IsSelectingCharacter) {
        // One pixel serves the whole view, so no window has to be set. As it is not the occluder's
        // own texture, the check further down fails once the layer is back and a real map is made.
        static const Ref<Texture> s_everythingVisible = New<Texture>(1, 1, Color32(0, 255, 255));
        m_localOcclusionTexture = s_everythingVisible;
        if (targetVignetteMaterial) targetVignetteMaterial->SetTexture(kMap, m_localOcclusionTexture);
        return;
    }
    const IntVector2 margin(2, 2);
    Vector2 half = Vector2(m_camera->Aspect(), 1) * m_camera->orthographicSize,
            corner = Vector2(m_view.position) - half;
    IntVector2 base = ToIntVector2(corner, VectorConversions::Round) - margin;
    // The margin is added on both sides: a width of 480 gives 30 + 4 = 34 cells.
    IntVector2 cells = IntVector2(CurrentMacroResolutionX, CurrentMacroResolutionY) / 16 + margin * 2;
    const Texture* map = m_localOcclusionTexture;
    // The last map can be used again only if it came from the occluder, starts at the same cell
    // and has the right size for the cells wanted now.
    bool fits = map && map == m_occluder->SourceOcclusionTexture() && base == m_occluder->CachedBase() &&
                IntVector2(map->Width(), map->Height()) == cells * m_occluder->textureMultiplier;
    if (m_occlusionDirty || !fits) {
        m_occlusionDirty = false;
        m_occluder->usesTexturedOcclusion = UseTexturedOcclusion;
        m_localOcclusionTexture = m_occluder->GenerateOcclusionTexture(base, cells, Grid());
    }
    // The map has been brought up to date by now, even for a caller without a material.
    if (!targetVignetteMaterial) return;
    // The map moves by whole cells, while this window follows the camera in between. A left edge
    // at 100.3 gives the base 98 and the start 2.3; with 30 cells in view and 34 in the map, the
    // window runs from about 0.068 to 0.95.
    Vector2 start = corner - base.ToVector2(), end = start + half * 2;
    targetVignetteMaterial->SetTexture(kMap, m_localOcclusionTexture);
    targetVignetteMaterial->SetVector(kWindow,
                                      {start.x / static_cast<float>(cells.x), start.y / static_cast<float>(cells.y),
                                       end.x / static_cast<float>(cells.x), end.y / static_cast<float>(cells.y)});
}
