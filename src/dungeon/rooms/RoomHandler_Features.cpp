#include "actors/AIActor.h"
#include "core/OrvikRandom.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/Carpetron.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "items/shops/BaseShopController.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "run/RunFloor.h"
#include "world/elevators/TeleporterController.h"

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }

static bool HasBridges() { return RunFloor::Current().Has(FloorTrait::Bridges); }

static void OverrideTile(CellData& cell, int layer, int tile) {
    cell.cellVisualData.UsesCustomIndexOverride01 = true;
    cell.cellVisualData.CustomIndexOverride01Layer = layer;
    cell.cellVisualData.CustomIndexOverride01 = tile;
}

// --- Features of the prototype ---

void RoomHandler::ProcessFeatures() {
    HandleProceduralLocking();
    if (const PrototypeDungeonRoom* prototype = area->prototypeRoom()) {
        for (const PrototypeRectangularFeature& feature : prototype->rectangularFeatures) {
            if (HasBridges()) BuildBridge(feature);
            if (RunFloor::Current().Has(FloorTrait::Facades)) BuildFacade(feature);
        }
    }
    if (area->IsProceduralRoom) PavePathsFromExits();
}

void RoomHandler::PostProcessFeatures() {
    const PrototypeDungeonRoom* prototype = area->prototypeRoom();
    if (!prototype || !HasBridges()) return;
    for (const PrototypeRectangularFeature& feature : prototype->rectangularFeatures)
        for (CellData* cell : CellsOf(feature)) cell->type = CellType::FLOOR;
}

std::vector<CellData*> RoomHandler::CellsOf(const PrototypeRectangularFeature& feature) const {
    std::vector<CellData*> cells;
    for (int x = 0; x < feature.dimensions.x; ++x)
        for (int y = 0; y < feature.dimensions.y; ++y)
            if (CellData* cell = (*Floor().data)[area->basePosition + feature.basePosition + IntVector2(x, y)])
                cells.push_back(cell);
    return cells;
}

void RoomHandler::BuildBridge(const PrototypeRectangularFeature& feature) {
    constexpr int kPlainTile = 91;
    IntVector2 corner = area->basePosition + feature.basePosition, last = feature.dimensions - IntVector2::One();
    const TileIndexGrid* grid = RoomMaterial()->bridgeGrid;
    for (CellData* cell : CellsOf(feature)) {
        std::array<bool, 8> sides;
        for (int i = 0; i < 8; ++i) {
            IntVector2 neighbor = cell->position + IntVector2::CardinalsAndOrdinals()[i];
            sides[i] = neighbor.IsWithin(corner, corner + last);
        }
        cell->fallingPrevented = true;
        OverrideTile(*cell, GlobalDungeonData::patternLayerIndex,
                     grid ? grid->GetIndexGivenEightSides(sides) : kPlainTile);
    }
}

// A part of the room in another material. Above its wall stands the front of a house, if that is wide enough.
void RoomHandler::BuildFacade(const PrototypeRectangularFeature& feature) {
    constexpr int kMinWidth = 4;
    int visualType = OrvikRandom::GenerationRandomRange(1, 3);
    for (CellData* cell : CellsOf(feature)) {
        if (cell->nearestRoom != this) continue;
        cell->cellVisualData.IsFeatureCell = true;
        cell->cellVisualData.roomVisualTypeIndex = visualType;
        featureCells.push_back(cell->position);
    }

    const DungeonData& data = *Floor().data;
    IntVector2 corner = area->basePosition + feature.basePosition;
    IntVector2 wall = GetFirstCellOfSpecificQuality(corner.x, corner.y, feature.dimensions.x, feature.dimensions.y,
                                                    [](const CellData* cell) { return cell->IsUpperFacewall(); });
    if (wall == IntVector2::NegOne()) return;
    int width = 0;
    for (int x = wall.x; x < corner.x + feature.dimensions.x; ++x, ++width) {
        const CellData* cell = data.GetCellSafe(x, wall.y);
        if (!cell || !cell->IsUpperFacewall()) break;
    }
    if (width < kMinWidth) return;

    int excess = OrvikRandom::GenerationRandomRange(0, width - kMinWidth + 1);
    int begin = wall.x + OrvikRandom::GenerationRandomRange(0, excess);
    int end = begin + width - excess;
    const TileIndexGrid* grid = Floor().roomMaterialDefinitions[visualType]->facadeTopGrid;
    for (int x = begin; x < end; ++x) {
        for (bool isUpper : {false, true}) {
            CellData* cell = data.GetCellSafe(x, wall.y + (isUpper ? 2 : 1));
            if (!cell || !grid) continue;
            bool isWest = x == begin, isEast = x == end - 1;
            OverrideTile(*cell, GlobalDungeonData::aboveBorderLayerIndex,
                         grid->GetIndexGivenSides(isUpper, isUpper && isEast, isEast, !isUpper && isEast, !isUpper,
                                                  !isUpper && isWest, isWest, isUpper && isWest));
        }
    }
}

// Straight ahead from each exit, also over pits.
void RoomHandler::PavePathsFromExits() {
    const DungeonData& data = *Floor().data;
    for (int x = -1; x <= area->dimensions.x; ++x) {
        for (int y = -1; y <= area->dimensions.y; ++y) {
            const CellData* exit = data[area->basePosition + IntVector2(x, y)];
            if (!exit || !exit->isExitCell) continue;
            for (IntVector2 step : IntVector2::Cardinals()) {
                CellData* cell = data[exit->position + step];
                while (cell && !cell->isExitCell && cell->parentRoom == this && cell->type != CellType::WALL) {
                    cell->type = CellType::FLOOR;
                    cell = data[cell->position + step];
                }
            }
        }
    }
}

// Row by row from below.
IntVector2 RoomHandler::GetFirstCellOfSpecificQuality(int xStart, int yStart, int xDim, int yDim,
                                                      const std::function<bool(const CellData*)>& validator) {
    for (int y = yStart; y < yStart + yDim; ++y) {
        for (int x = xStart; x < xStart + xDim; ++x) {
            const CellData* cell = Floor().data->GetCellSafe(x, y);
            if (cell && validator(cell)) return {x, y};
        }
    }
    return IntVector2::NegOne();
}

// --- Locks ---

void RoomHandler::HandleProceduralLocking() {
    if (IsOnCriticalPath || !ShouldAttemptProceduralLock ||
        OrvikRandom::GenerationRandomValue() >= AttemptProceduralLockChance)
        return;
    if (ProceduralLockingType == ProceduralLockType::BASE_SHOP) BaseShopController::HasLockedShopProcedurally = true;
    for (DungeonDoorController* door : connectedDoors) {
        if (!door || !LeadsBack(*door)) continue;
        door->isLocked = true;
        door->ForceBecomeLockedDoor();
    }
}

void RoomHandler::EnsureUpstreamLocksUnlocked() {
    if (IsOnCriticalPath) return;
    for (RoomHandler* room : connectedRooms) {
        if (room->distanceFromEntrance >= distanceFromEntrance) continue;
        const RuntimeExitDefinition* exit = GetExitDefinitionForConnectedRoom(room);
        if (exit && exit->linkedDoor && exit->linkedDoor->isLocked) exit->linkedDoor->Unlock();
        room->EnsureUpstreamLocksUnlocked();
    }
}

// --- Doors ---

IntVector2 RoomHandler::GetDoorPositionForExit(RuntimeRoomExitData* exit) const {
    if (!exit->jointedExit) return exit->ExitOrigin() - IntVector2::One() + area->basePosition;
    const RuntimeRoomExitData& linked = *exit->linkedExit;
    if (exit->TotalExitLength() > linked.TotalExitLength())
        return exit->HalfExitAttachPoint() - IntVector2::One() + area->basePosition;
    const RoomHandler* other = *connectedRoomsByExit.Find(exit->referencedExit);
    return linked.HalfExitAttachPoint() - IntVector2::One() + other->area->basePosition;
}

void RoomHandler::AttachDoorControllerToAllConnectedExitCells(DungeonDoorController* controller,
                                                              IntVector2 exitCellPosition) {
    const DungeonData& data = *Floor().data;
    std::vector<CellData*> cells;
    auto attach = [&](CellData* cell) {
        cell->exitDoor = controller;
        cells.push_back(cell);
    };
    if (CellData* first = data[exitCellPosition]) attach(first);
    for (size_t i = 0; i < cells.size(); ++i)
        for (CellData* neighbor : data.GetCellNeighbors(cells[i], false))
            if (neighbor && neighbor->isExitCell && neighbor->exitDoor != controller) attach(neighbor);
}

RoomHandler* RoomHandler::GetRandomDownstreamRoom() const {
    std::vector<Ref<RoomHandler>> rooms = connectedRooms;
    std::erase_if(rooms, [&](const RoomHandler* room) { return room->distanceFromEntrance <= distanceFromEntrance; });
    if (rooms.empty()) return nullptr;
    return rooms[OrvikRandom::GenerationRandomRange(0, static_cast<int>(rooms.size()))];
}

// --- The teleporter ---

static bool CanHoldTeleporter(const CellData* cell) {
    return cell && !cell->isOccupied && !cell->doesDamage && !cell->containsTrap && !cell->IsTrapZone &&
           !cell->cellVisualData.hasStampedPath &&
           cell->cellVisualData.floorType != CellVisualDataCellFloorType::Grass && cell->type == CellType::FLOOR;
}

void RoomHandler::ProcessTeleporterTiles(const std::function<bool(const CellData*)>& canContainTeleporter) {
    constexpr int kSize = 4;
    const DungeonData& data = *Floor().data;
    auto forEachCell = [&](IntVector2 corner, IntVector2 size, auto visit) {
        for (int x = corner.x; x < corner.x + size.x; ++x)
            for (int y = corner.y; y < corner.y + size.y; ++y) visit(IntVector2(x, y));
    };
    forEachCell(area->basePosition, area->dimensions, [&](IntVector2 cell) {
        if (data[cell]) data[cell]->cachedCanContainTeleporter = false;
    });
    forEachCell(area->basePosition, area->dimensions, [&](IntVector2 corner) {
        bool isFree = true;
        forEachCell(corner, {kSize, kSize}, [&](IntVector2 cell) { isFree &= canContainTeleporter(data[cell]); });
        if (!isFree) return;
        forEachCell(corner, {kSize, kSize}, [&](IntVector2 cell) { data[cell]->cachedCanContainTeleporter = true; });
    });
}

void RoomHandler::AddProceduralTeleporterToRoom() {
    FloorMap* map = FloorMap::Instance();
    if (map && map->HasTeleporterIcon(this)) return;
    GameObject* pad = ResourceCache::Acquire("Global Prefabs/Teleporter_Tombrel_01");
    if (!pad) return;

    const DungeonData* data = Floor().data;
    auto findPlace = [&](bool isStrict) {
        ProcessTeleporterTiles(
            [&](const CellData* cell) { return CanHoldTeleporter(cell) && !(isStrict && cell->HasPitNeighbor(data)); });
        return Carpetron::RawMaxSubmatrix(data->cellData, area->basePosition, area->dimensions, [&](CellData* cell) {
            return !cell || !cell->cachedCanContainTeleporter || cell->parentRoom != this;
        });
    };
    Carpetron::Rectangle place = findPlace(true);
    if (place.Second.x < 3 || place.Second.y <= 2) place = findPlace(false);
    if (place.Second.x < 3 || place.Second.y < 3) return;

    // The pad takes four cells by four.
    auto center = [](int first, int length) {
        int cell = first + (length >= 4 ? (length - 4) / 2 + 1 : 0);
        return length % 2 == 0 && length != 4 ? cell - 1 : cell;
    };
    IntVector2 size = place.Second - place.First;
    IntVector2 cell(center(place.First.x, size.x), center(place.First.y, size.y));
    GameObject* made = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        pad, this, cell, false, AIActorAwakenAnimationType::Default, false, false, -1, -1);
    if (auto* teleporter = made ? made->GetComponent<TeleporterController>() : nullptr)
        RegisterInteractable(teleporter);
}
