/*
 * Gives a room its material, stamps it into the floor's cells and finds stretches of wall in the
 * result. WriteRoomData first builds the room, then marks the cells around it, and that border
 * seeds the inward walk that sets Epicenter. The prototype steers both the material and the way
 * the room is built, so PostGenerationCleanup belongs after those steps: it makes runtime data
 * from the prototype and then drops it.
 */
#include "core/GameObjectExtensions.h"
#include "core/OrvikRandom.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/RobotVekk.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/SPKInteriorDecoratorWallExpanse.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "world/secrets/SecretRoomBuilder.h"

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }

// --- Material ---

static DungeonMaterial* MaterialOf(const Dungeon& floor, int visualType) {
    const auto& materials = floor.roomMaterialDefinitions;
    return visualType >= 0 && visualType < std::ssize(materials) ? materials[visualType].Get() : nullptr;
}

DungeonMaterial* RoomHandler::RoomMaterial() const { return MaterialOf(Floor(), RoomVisualSubtype); }

static int DrawVisualType(const Dungeon& floor) {
    // Taken by reference, so each draw moves the shared generator on; from a copy, the redraws in
    // ChooseVisualType would keep giving the same type.
    std::optional<RandomGenerator>& generator = OrvikRandom::GeneratorRandom();
    return floor.decoSettings.standardRoomVisualSubtypes.SelectByWeight(generator ? &*generator : nullptr);
}

// Rooms with pits need a material that has them, if the floor knows one.
void RoomHandler::ChooseVisualType(const Dungeon& floor) {
    constexpr int kMaxDraws = 100;
    const std::vector<WeightedInt>& subtypes = floor.decoSettings.standardRoomVisualSubtypes.elements;
    // This draw takes place even if the prototype's override or type 0 then replaces it; skipping
    // it would shift what the shared generator yields afterwards.
    if (!subtypes.empty()) RoomVisualSubtype = DrawVisualType(floor);
    const PrototypeDungeonRoom* prototype = area->prototypeRoom();
    if (!prototype) {
        RoomVisualSubtype = 0;
        return;
    }
    if (prototype->overrideRoomVisualType >= 0) RoomVisualSubtype = prototype->overrideRoomVisualType;
    bool canHavePits = std::ranges::any_of(subtypes, [&](const WeightedInt& subtype) {
        const DungeonMaterial* material = MaterialOf(floor, subtype.value);
        return subtype.weight > 0 && material && material->supportsPits;
    });
    if (canHavePits && prototype->ContainsPit()) {
        auto lacksPits = [&] {
            const DungeonMaterial* material = MaterialOf(floor, RoomVisualSubtype);
            return material && !material->supportsPits;
        };
        // Replaces even the prototype's own type if that lacks pits. A type without a material
        // ends the loop too and becomes 0 below; the cap bounds the loop when pits are rare.
        for (int i = 0; i < kMaxDraws && lacksPits(); ++i) RoomVisualSubtype = DrawVisualType(floor);
    }
    if (!MaterialOf(floor, RoomVisualSubtype)) RoomVisualSubtype = 0;
}

void RoomHandler::AssignRoomVisualType(int type, bool respectPrototypeRooms) {
    const PrototypeDungeonRoom* prototype = area->prototypeRoom();
    if (respectPrototypeRooms && prototype && prototype->overrideRoomVisualType >= 0 &&
        !prototype->overrideRoomVisualTypeForSecretRooms)
        return;
    RoomVisualSubtype = type;
}

// --- From the layout to the floor ---

void RoomHandler::WriteRoomData(DungeonData* data) {
    if (area->prototypeRoom()) {
        MakePredefinedRoom();
        StampAdditionalAppearanceData();
    } else if (!area->proceduralCells.empty()) {
        MakeCustomProceduralRoom();
    } else {
        // With neither prototype nor cells, a prototype of the room's size is lent to
        // MakePredefinedRoom and taken back, so the steps below treat the room as procedural and
        // look for no map icon.
        area->SetPrototypeRoom(RobotVekk::RuntimeProcessIdea(RobotVekk::IdeaOf(Floor()), area->dimensions));
        MakePredefinedRoom();
        area->SetPrototypeRoom(nullptr);
        area->IsProceduralRoom = true;
    }
    DefineRoomBorderCells(*data);

    cameraBoundingRect = Rect(area->basePosition.ToVector2(), area->dimensions.ToVector2());
    Vector2 low = area->UnitBottomLeft(), high = area->UnitTopRight();
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // Clockwise from the lower left, as the constructor needs for the inset to go inwards; without
    // a camera the outline stays on the room's edge.
    cameraBoundingPolygon = RoomHandlerBoundingPolygon({low, {low.x, high.y}, high, {high.x, low.y}},
                                                       camera ? camera->controllerCamera.VisibleBorder : 0);
    const PrototypeDungeonRoom* prototype = area->prototypeRoom();
    // Nobody has asked for the map before the first rooms are built.
    if (FloorMap* map = prototype && prototype->associatedMinimapIcon ? FloorMap::Instance() : nullptr)
        map->RegisterRoomIcon(this, prototype->associatedMinimapIcon, false);
}

void RoomHandler::DefineRoomBorderCells(DungeonData& data) {
    for (IntVector2 position : roomCellsWithoutExits) {
        // Each room cell claims the two above it as well: a top row at y = 9 reaches 11, which is
        // why the border pass turns a step up of 1 into 3 and lands on 12.
        for (int i = 0; i < 3; ++i) {
            CellData* cell = data[position + IntVector2(0, i)];
            if (!cell) continue;
            cell->nearestRoom = this;
            cell->distanceFromNearestRoom = 0;
        }
    }
    HashSet<IntVector2> border;
    for (IntVector2 position : roomCellsWithoutExits) {
        for (IntVector2 step : IntVector2::CardinalsAndOrdinals()) {
            if (step.y > 0) step.y += 2;  // beyond the face of the wall
            CellData* cell = data[position + step];
            if (!cell || (cell->type != CellType::WALL && !cell->isExitCell)) continue;
            // Written after the first pass, so 1 replaces 0 on a cell both reach, and the room
            // written last keeps a shared wall.
            cell->nearestRoom = this;
            cell->distanceFromNearestRoom = 1;
            border.Add(cell->position);
        }
    }
    DefineEpicenter(data, std::move(border));
}

// Goes inwards from the border, ring by ring.
void RoomHandler::DefineEpicenter(const DungeonData& data, HashSet<IntVector2> frontier) {
    HashSet<IntVector2> processed;
    while (!frontier.IsEmpty()) {
        HashSet<IntVector2> next;
        for (IntVector2 position : frontier) {
            // Positions here come from cells already looked up, hence no test for null. Exits
            // belong to the border, but the walk doesn't start from them.
            if (data[position]->isExitCell) continue;
            processed.Add(position);
            for (IntVector2 step : IntVector2::Cardinals()) {
                IntVector2 neighbor = position + step;
                const CellData* cell = data[neighbor];
                if (!cell || cell->isExitCell || cell->type == CellType::WALL || cell->parentRoom != this) continue;
                // The last cell added stays as Epicenter; if the border encloses nothing, the old
                // value stands. Processed cells aren't added again, which brings the walk to an
                // end.
                if (!processed.Contains(neighbor) && next.Add(neighbor)) Epicenter = neighbor;
            }
        }
        frontier = std::move(next);
    }
}

void RoomHandler::BuildSecretRoomCover() {
    DungeonData* data = Floor().data;
    SecretRoomBuilder::BuildRoomCover(this, data->tilemap, data);
}

void RoomHandler::PostGenerationCleanup() {
    const PrototypeDungeonRoom* prototype = area->prototypeRoom();
    if (!prototype) {
        // Run the cleanup once per room: a second call would find the prototype gone and mark a
        // predefined room as procedural.
        area->IsProceduralRoom = true;
        return;
    }
    auto data = New<RuntimePrototypeRoomData>(prototype);
    if (!data->usesCustomAmbient) {
        const TilemapDecoSettings& deco = Floor().decoSettings;
        data->usesCustomAmbient = data->usesDifferentCustomAmbientLowQuality = true;
        data->customAmbient =
            Color::Lerp(deco.ambientLightColor, deco.ambientLightColorTwo, OrvikRandom::GenerationRandomValue());
        data->customAmbientLowQuality =
            Color::Lerp(deco.lowQualityAmbientLightColor, deco.lowQualityAmbientLightColorTwo,
                        OrvikRandom::GenerationRandomValue());
    }
    area->runtimePrototypeData = data;
    PreLoadReinforcements();
    area->SetPrototypeRoom(nullptr);
}

void RoomHandler::ForceConfigure(GameObject* instantiated) {
    const bool isAsleep = !instantiated->IsActive();  // with the room, which nobody sees
    for (auto* part : instantiated->GetComponentsInChildren<IPlaceConfigurable>(isAsleep))
        part->ConfigureOnPlacement(this);
}

// Line by line, each from the wall inwards.
std::vector<SPKInteriorDecoratorWallExpanse> RoomHandler::GatherExpanses(DungeonDataDirection dir, bool breakAfterFirst,
                                                                         bool debugMe, bool disallowPits) const {
    const DungeonData* data = GameManager::Instance()->Dungeon()->data;
    IntVector2 toWall = DungeonData::GetIntVector2FromDirection(dir);
    bool isSide = toWall.x != 0, isFromFarEnd = toWall.x + toWall.y > 0;
    // A cell counts if it is this room's own, no wall itself, and its neighbour towards the wall
    // is missing or a plain wall, neither exit nor diagonal.
    auto isAtWall = [&](const CellData* cell) {
        if (!cell || cell->type == CellType::WALL || cell->parentRoom != this) return false;
        if (disallowPits && cell->type == CellType::PIT) return false;
        const CellData* wall = data->GetCellSafe(cell->position + toWall);
        return !wall ||
               (wall->type == CellType::WALL && !wall->isExitCell && wall->diagonalWallType == DiagonalWallType::NONE);
    };

    std::vector<SPKInteriorDecoratorWallExpanse> expanses;
    std::optional<SPKInteriorDecoratorWallExpanse> open;
    auto close = [&] {
        if (open) expanses.push_back(*open);
        open.reset();
    };
    int lineCount = isSide ? area->dimensions.y : area->dimensions.x;
    int depth = isSide ? area->dimensions.x : area->dimensions.y;
    for (int line = -1; line <= lineCount; ++line) {
        bool isFound = false;
        for (int i = -1; i <= depth; ++i) {
            // With a depth of 5 this runs from 5 down to -1 for a wall at the high end, otherwise
            // from -1 up to 5.
            int at = isFromFarEnd ? depth - 1 - i : i;
            IntVector2 local = isSide ? IntVector2(at, line) : IntVector2(line, at);
            const CellData* cell = data->GetCellSafe(area->basePosition + local);
            if (!isAtWall(cell)) continue;
            isFound = true;
            // An exit ends the open run and the rest of its line, so no expanse spans a doorway.
            if (cell->isExitCell) {
                close();
                break;
            }
            // The same depth as the open run makes it one wider: facing up, (0, 4) and (1, 4) give
            // width 2 from (0, 4), and (2, 3) starts another. Positions are relative to the area.
            if (open && at == (isSide ? open->basePosition.x : open->basePosition.y)) {
                ++open->width;
            } else {
                close();
                open.emplace(local, 1);
            }
            if (breakAfterFirst) break;
        }
        if (!isFound) close();
    }
    close();
    return expanses;
}
