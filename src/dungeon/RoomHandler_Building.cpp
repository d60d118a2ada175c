/*
 * Holds the building side of RoomHandler, in which GatherExpanses finds the straight stretches of
 * cells that lie along the room's walls on one side. It reads the grid of the current floor
 * through GameManager, so the floor and its data must exist before the call, as must the room's
 * area. It scans the area line by line, joins neighbouring lines that meet the wall at the same
 * depth, and returns the stretches in positions relative to the area. The room and the grid stay
 * as they were.
 */
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "dungeon/SPKInteriorDecoratorWallExpanse.h"
#include "run/GameManager.h"

DungeonMaterial* RoomHandler::RoomMaterial() const { return NotBuiltYet(); }

void RoomHandler::AssignRoomVisualType(int type, bool respectPrototypeRooms) { NotBuiltYet(); }

void RoomHandler::WriteRoomData(DungeonData* data) { NotBuiltYet(); }

void RoomHandler::PostGenerationCleanup() { NotBuiltYet(); }

void RoomHandler::BuildSecretRoomCover() { NotBuiltYet(); }

void RoomHandler::ForceConfigure(GameObject* instantiated) { NotBuiltYet(); }

void RoomHandler::StampCell(CellData* cell, bool isSecretConnection) { NotBuiltYet(); }

void RoomHandler::StampCellAsExit(int ix, int iy, DungeonDataDirection exitDirection, RoomHandler* connectedRoom,
                                  bool isSecretConnection) {
    NotBuiltYet();
}

bool RoomHandler::RuntimeStampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal) {
    return NotBuiltYet();
}

void RoomHandler::UpdateCellVisualData(int ix, int iy) { NotBuiltYet(); }

void RoomHandler::ProcessFeatures() { NotBuiltYet(); }

void RoomHandler::PostProcessFeatures() { NotBuiltYet(); }

void RoomHandler::AddProceduralTeleporterToRoom() { NotBuiltYet(); }

void RoomHandler::EnsureUpstreamLocksUnlocked() { NotBuiltYet(); }

void RoomHandler::AttachDoorControllerToAllConnectedExitCells(DungeonDoorController* controller,
                                                              IntVector2 exitCellPosition) {
    NotBuiltYet();
}

void RoomHandler::RegisterExternalReinforcementLayer(PrototypeDungeonRoom* source, int layerIndex) { NotBuiltYet(); }

// Line by line, each from the wall inwards.
std::vector<SPKInteriorDecoratorWallExpanse> RoomHandler::GatherExpanses(DungeonDataDirection dir, bool breakAfterFirst,
                                                                         bool debugMe, bool disallowPits) const {
    // Take a north wall over an area 5 wide and 4 high, with floor up to y = 3 in each column.
    // Columns 0 to 4 each find their cell at y = 3, so one expanse comes out, with base (0, 3) and
    // width 5. If column 2 met its wall at y = 2 instead, there would be three: (0, 3) with width
    // 2, (2, 2) with width 1 and (3, 3) with width 2.
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    IntVector2 toWall = DungeonData::GetIntVector2FromDirection(dir);
    // For a wall to the east or west the lines are rows, otherwise columns. North and east walls
    // lie at the high end of a line, so those lines are read from there: (0, 1) and (1, 0) add up
    // to 1, while south and west add up to -1.
    bool isSide = toWall.x != 0, isFromFarEnd = toWall.x + toWall.y > 0;
    // A cell counts when it is this room's own, isn't wall itself and has a plain wall next to it
    // in the given direction. Cells of other rooms within the area's rectangle are left out by the
    // parentRoom test.
    auto isAtWall = [&](const CellData* cell) {
        if (!cell || cell->type == CellType::WALL || cell->parentRoom != this) return false;
        if (disallowPits && cell->type == CellType::PIT) return false;
        // No cell at all beyond this one counts as a wall too. Exit cells and diagonal walls
        // don't, so a stretch breaks off beside them.
        const CellData* wall = data->GetCellSafe(cell->position + toWall);
        return !wall ||
               (wall->type == CellType::WALL && !wall->isExitCell && wall->diagonalWallType == DiagonalWallType::NONE);
    };

    std::vector<SPKInteriorDecoratorWallExpanse> expanses;
    // The stretch that still grows. At most one is open at a time, and it enters the result only
    // when it is closed.
    std::optional<SPKInteriorDecoratorWallExpanse> open;
    // Does nothing when no stretch is open, so it can be called at each possible end without
    // adding one twice.
    auto close = [&] {
        if (open) expanses.push_back(*open);
        open.reset();
    };
    int lineCount = isSide ? area->dimensions.y : area->dimensions.x;
    int depth = isSide ? area->dimensions.x : area->dimensions.y;
    // Lines and depths both go one cell past the area on either side, from -1 to the size itself,
    // so cells of the room that lie just outside the rectangle are seen as well. Positions in the
    // result can therefore be -1.
    for (int line = -1; line <= lineCount; ++line) {
        bool isFound = false;
        for (int i = -1; i <= depth; ++i) {
            // With depth 4, i from -1 to 4 gives 4, 3, 2, 1, 0, -1 from the far end, and -1 to 4
            // from the near one.
            int at = isFromFarEnd ? depth - 1 - i : i;
            // Relative to the area; the base position is added just for the lookup in the grid.
            IntVector2 local = isSide ? IntVector2(at, line) : IntVector2(line, at);
            const CellData* cell = data->GetCellSafe(area->basePosition + local);
            if (!isAtWall(cell)) continue;
            isFound = true;
            // An exit at the wall ends the stretch and the line: cells further inwards on this
            // line aren't looked at, even without breakAfterFirst.
            if (cell->isExitCell) {
                close();
                break;
            }
            // Compares the depth alone. That the lines are neighbours is ensured by closing the
            // stretch after a line that found nothing.
            if (open && at == (isSide ? open->basePosition.x : open->basePosition.y)) {
                ++open->width;
            } else {
                // Another depth starts a new stretch. Without breakAfterFirst one line can find
                // several cells, and each of them closes the one before, so only the last can grow
                // on the next line. The base keeps the lowest line, as width counts towards higher
                // ones.
                close();
                open.emplace(local, 1);
            }
            // Leaves just the cell nearest to the wall's side in each line, so walls that stand
            // further inside the room add no stretches.
            if (breakAfterFirst) break;
        }
        if (!isFound) close();
    }
    // A stretch that reaches the last line has no empty line after it to close it.
    close();
    return expanses;
}

std::vector<IntVector2> RoomHandler::GatherOptimalLightPositions(const TilemapDecoSettings& decoSettings) const {
    return NotBuiltYet();
}

std::vector<IntVector2> RoomHandler::GatherPitLighting(const TilemapDecoSettings& decoSettings,
                                                       const std::vector<IntVector2>& existingLights) const {
    return NotBuiltYet();
}

std::vector<IntVector2> RoomHandler::GatherManualLightPositions() const { return NotBuiltYet(); }

void RoomHandler::MakePredefinedRoom() { NotBuiltYet(); }

void RoomHandler::StampAdditionalAppearanceData() { NotBuiltYet(); }

void RoomHandler::MakeCustomProceduralRoom() { NotBuiltYet(); }

bool RoomHandler::StampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal, bool breakable) {
    return NotBuiltYet();
}

void RoomHandler::HandleStampedCellVisualData(int ix, int iy) { NotBuiltYet(); }

void RoomHandler::HandleCellDungeonMaterialOverride(int ix, int iy, int overrideMaterialIndex) { NotBuiltYet(); }

void RoomHandler::CleanupPrototypeRoomLayers() { NotBuiltYet(); }

void RoomHandler::DefineRoomBorderCells() { NotBuiltYet(); }

void RoomHandler::DefineEpicenter(const HashSet<IntVector2>& startingBorder) { NotBuiltYet(); }

void RoomHandler::HandleProceduralLocking() { NotBuiltYet(); }

void RoomHandler::ProcessTeleporterTiles(const std::function<bool(const CellData*)>& canContainTeleporter) {
    NotBuiltYet();
}

std::vector<IntVector2> RoomHandler::GatherLightPositionForDirection(const TilemapDecoSettings& decoSettings,
                                                                     DungeonDataDirection dir) const {
    return NotBuiltYet();
}

std::vector<GameObject*> RoomHandler::PlaceObjectsFromLayer(const LayerPlacement& placement) { return NotBuiltYet(); }

void RoomHandler::HandleFields(const PrototypePlacedObjectData* objectData, GameObject* instantiated) { NotBuiltYet(); }
