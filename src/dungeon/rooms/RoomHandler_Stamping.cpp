/*
 * Writes a room into the floor's shared cell grid. MakePredefinedRoom stamps the prototype's
 * cells, then its paths, triggers, object layers and exits, and gathers grass positions on the way
 * for one patch at the end; MakeCustomProceduralRoom stamps a plain list of floor cells. Both rely
 * on StampCellComplex, which claims a cell for the room and returns false when the cell must be
 * left alone. An exit belongs to two rooms, so the first to stamp it stores a definition that the
 * second finds. StampAdditionalAppearanceData overwrites visual types that stamping has set, so it
 * has to come after it.
 */
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypeEventTriggerArea.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/SecretRoomUtility.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomEventTriggerArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RoomMotionHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/math/Mathf.h"
#include "engine/math/Noise.h"
#include "render/TilesetIndexMetadata.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "world/breakables/TallGrassPatch.h"

using FloorType = CellVisualDataCellFloorType;

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }
static DungeonData& Grid() { return *Floor().data; }

// --- The prototype: its cells, its objects, then its exits ---

template <class List, class Item>
static bool Contains(const List& list, const Item& item) {
    return std::ranges::find(list, item) != list.end();
}

// Looking the object up by name lets rooms share one parent, which is created by the first that
// asks.
static Transform* FindOrMake(const char* name) {
    GameObject* object = FindObject(name);
    return (object ? object : GameObject::Create(name))->transform();
}

// Needs a prototype, since it is used without a check. The hierarchy parent and motion handler are
// ready before objects are placed.
void RoomHandler::MakePredefinedRoom() {
    PrototypeDungeonRoom* prototype = area->prototypeRoom();
    CleanupPrototypeRoomLayers();
    GameObject* parent = GameObject::Create("Room_" + prototype->Name(), FindOrMake("_Rooms"));
    hierarchyParent = parent->transform();
    m_roomMotionHandler = parent->AddComponent<RoomMotionHandler>();
    m_roomMotionHandler->Initialize(this);
    EverHadEnemies = prototype->ContainsEnemies();

    std::vector<IntVector2> grass;
    for (int x = 0; x < area->dimensions.x; ++x)
        for (int y = 0; y < area->dimensions.y; ++y) StampPrototypeCell({x, y}, grass);
    for (const SerializedPath* path : prototype->paths) path->StampPathToTilemap(this);
    for (const PrototypeEventTriggerArea* trigger : prototype->eventTriggerAreas) {
        auto triggerArea = New<RoomEventTriggerArea>(trigger, area->basePosition);
        // The key is the size before push_back, so it equals the area's index in the vector.
        // PlayerInCell hands that same index to Trigger.
        eventTriggerMap[static_cast<int>(eventTriggerAreas.size())] = triggerArea;
        eventTriggerAreas.push_back(triggerArea);
    }
    PlaceLayers();

    Transform* doorParent = FindOrMake("_Doors");
    for (size_t i = 0; i < area->instanceUsedExits.size(); ++i) StampExit(area->instanceUsedExits[i], doorParent);
    // Rooms without grass leave here, so work that concerns other rooms too belongs above this
    // line.
    if (grass.empty()) return;
    auto* patch = GameObject::Create("grass patch")->AddComponent<TallGrassPatch>();
    patch->cells = std::move(grass);
    patch->BuildPatch();
}

bool RoomHandler::DependsOnUnusedExit(const PrototypeDungeonRoomCellData& source) const {
    if (!source.conditionalOnParentExit) return false;
    const auto& exits = area->prototypeRoom()->exitData.exits;
    // An index outside the list counts as an unused exit. With four exits, -1 and 4 both give
    // true.
    if (source.parentExitIndex < 0 || source.parentExitIndex >= std::ssize(exits)) return true;
    return !Contains(area->instanceUsedExits, exits[source.parentExitIndex]);
}

void RoomHandler::StampPrototypeCell(IntVector2 local, std::vector<IntVector2>& grass) {
    PrototypeDungeonRoom* prototype = area->prototypeRoom();
    const PrototypeDungeonRoomCellData* source = prototype->ForceGetCellDataAtPoint(local.x, local.y);
    // Cells without an open neighbour, diagonals included, are left out of the grid unless they
    // are breakable.
    if (!source || (!source->breakable && !prototype->HasNonWallNeighborWithDiagonals(local.x, local.y))) return;
    auto [x, y] = area->basePosition + local;
    if (DependsOnUnusedExit(*source)) {
        // A cell that hangs on an unused exit leaves the grid as it was, unless it is marked to
        // become a pit instead.
        if (!source->conditionalCellIsPit) return;
        StampCellComplex(x, y, CellType::PIT, DiagonalWallType::NONE, false);
        HandleStampedCellVisualData(x, y);
        return;
    }
    // This keeps what was drawn. A breakable wall is stamped as floor, yet isWall stays true for
    // it below.
    bool isWall = source->state == CellType::WALL;
    if (!StampCellComplex(x, y, source->state, source->diagonalWallType, isWall && source->breakable)) return;
    if (!isWall) HandleStampedCellVisualData(x, y);

    CellData& cell = *Grid()[{x, y}];
    StampDetails(cell, *source);
    const bool isGrass = source->appearance.OverrideFloorType == FloorType::Grass;
    // Ordinary cells are finished here; harmful ones and grass go on, and neither may receive a
    // reward.
    if (!source->doesDamage && !isGrass) return;
    cell.PreventRewardSpawn = true;
    // On a floor with the Grass trait, harmful cells become grass too and never get doesDamage.
    // Elsewhere they do harm only if the material supports it; otherwise they just stay barred to
    // rewards.
    if (isGrass || RunFloor::Current().Has(FloorTrait::Grass)) {
        grass.push_back(cell.position);
    } else if (const DungeonMaterial* material = RoomMaterial(); material && material->supportsLavaOrLavalikeSquares) {
        cell.doesDamage = true;
        cell.damageDefinition = source->damageDefinition;
        cell.cellVisualData.floorType = FloorType::Water;
        cell.cellVisualData.preventFloorStamping = true;
    }
}

void RoomHandler::StampDetails(CellData& cell, const PrototypeDungeonRoomCellData& source) {
    const PrototypeDungeonRoomCellAppearance& appearance = source.appearance;
    CellVisualData& visual = cell.cellVisualData;
    visual.IsPhantomCarpet = appearance.IsPhantomCarpet;
    cell.forceDisallowGoop = appearance.ForceDisallowGoop;

    FloorType floorType = appearance.OverrideFloorType;
    const DungeonMaterial* material = RoomMaterial();
    // Stone stands for no override and leaves the floor type alone. Ice is dropped when the
    // material is missing or doesn't support it.
    if (floorType != FloorType::Stone && (floorType != FloorType::Ice || (material && material->supportsIceSquares))) {
        visual.floorType = floorType;
        if (floorType == FloorType::Water) visual.absorbsDebris = true;
        if (floorType == FloorType::Ice) visual.preventFloorStamping = true;
    }
    const std::vector<int>* tiles =
        appearance.GetOverridesForTilemap(area->prototypeRoom(), Floor().tileIndices.tilesetId);
    if (tiles && !tiles->empty()) {
        int count = static_cast<int>(tiles->size());
        visual.floorTileOverridden = true;
        // The cell's hash picks the tile, so no random number is drawn. With 4 tiles, 0.6 gives
        // floor(2.4) = 2, while 1.0 would give 4 and is held at 3.
        visual.inheritedOverrideIndex = (*tiles)[std::min(Mathf::FloorToInt(cell.UniqueHash() * count), count - 1)];
    }
    if (!source.ForceTileNonDecorated) return;
    // Marks this cell and the two above it as already holding wall and object stamps, the same
    // flags StampCellComplex sets where decoration is not allowed.
    for (int i = 0; i < 3; ++i)
        if (CellData* above = Grid()[cell.position + IntVector2(0, i)])
            above->cellVisualData.containsWallSpaceStamp = above->cellVisualData.containsObjectSpaceStamp = true;
}

// --- Objects ---

bool RoomHandler::IsLayerChosen(const PrototypeRoomObjectLayer& layer) const {
    // A layer that requires 2 encounters is refused at 1 and considered from 2 on. A refused layer
    // draws no random number, nor does one with probability 1 or more, so reordering these tests
    // changes how many values are drawn during generation.
    if (layer.numberTimesEncounteredRequired > 0 &&
        GameStatsManager::Instance()->QueryRoomEncountered(area->prototypeRoom()->GUID) <
            layer.numberTimesEncounteredRequired)
        return false;
    return layer.probability >= 1 || OrvikRandom::GenerationRandomValue() <= layer.probability;
}

void RoomHandler::PlaceLayers() {
    PrototypeDungeonRoom* prototype = area->prototypeRoom();
    // The prototype's own objects are placed without any chance or encounter test; those tests
    // concern the additional layers.
    PlaceLayer(prototype->placedObjects, prototype->placedObjectPositions);
    for (PrototypeRoomObjectLayer* layer : *prototype->runtimeAdditionalObjectLayers) {
        if (!IsLayerChosen(*layer)) continue;
        // Reinforcement layers are kept back rather than placed. OnEntered later starts the timed
        // ones from this list, and layers without objects never get into it.
        if (!layer->layerIsReinforcementLayer)
            PlaceLayer(layer->placedObjects, layer->placedObjectBasePositions);
        else if (!layer->placedObjects.empty())
            remainingReinforcementLayers.push_back(layer);
    }
}

void RoomHandler::PlaceLayer(std::span<const Ref<PrototypePlacedObjectData>> objects,
                             std::span<const Vector2> positions) {
    bool isRatRoom = IsNetRatRoom();
    std::vector<Ref<PrototypePlacedObjectData>> placedObjects;
    std::vector<Vector2> placedPositions;
    for (size_t i = 0; i < objects.size(); ++i) {
        // Parity goes by the index in the original list, other objects included. If objects 0 to 3
        // are all such enemies, 0 and 2 remain; an enemy at an even index always stays.
        if (isRatRoom && i % 2 == 1 && IsRatRoomEnemy(objects[i]->enemyBehaviourGuid)) continue;
        placedObjects.push_back(objects[i]);
        // Positions are matched to objects by index, so a skipped object must lose its position as
        // well. If positions run out early, the last objects go on without one.
        if (i < positions.size()) placedPositions.push_back(positions[i]);
    }
    PlaceObjectsFromLayer({.objects = placedObjects, .positions = placedPositions});
}

// --- Exits: whichever room of the two comes first makes the passage ---

void RoomHandler::StampExitCells(const RuntimeExitDefinition& definition, DungeonDataDirection exitDirection,
                                 RoomHandler* connectedRoom, bool isSecretConnection) {
    // A definition may hold no cells for this room, and then nothing is stamped.
    if (const RuntimeExitDefinition::Cells* cells = definition.GetCellsForRoom(this))
        for (auto [x, y] : *cells) StampCellAsExit(x, y, exitDirection, connectedRoom, isSecretConnection);
}

void RoomHandler::StampExit(PrototypeRoomExit* exit, Transform* doorParent) {
    RuntimeRoomExitData* data = area->exitToLocalDataMap[exit];
    RoomHandler* other = connectedRoomsByExit[exit];
    bool isSecret = other->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET;
    // The other room has been here first. What remains is this side's cells and the steps that
    // need both sides stamped; the doors already exist.
    if (const Ref<RuntimeExitDefinition>* known = exitDefinitionsByExit.Find(data)) {
        Ref<RuntimeExitDefinition> definition = *known;
        StampExitCells(*definition, exit->exitDirection, other, isSecret);
        definition->StampCellVisualTypes(&Grid());
        definition->ProcessExitDecorables();
        return;
    }

    RuntimeRoomExitData* linked = data->linkedExit;
    auto definition = New<RuntimeExitDefinition>(data, linked, this, other);
    exitDefinitionsByExit[data] = definition;
    // Registering the definition under the linked exit too is what lets the other room take the
    // branch above instead of making a second passage.
    if (linked) other->exitDefinitionsByExit[linked] = definition;
    StampExitCells(*definition, exit->exitDirection, other, isSecret);
    // Without a linked exit the other room has no exit data leading here, so its half of the
    // passage must be stamped now, along with the visual types.
    if (!linked) {
        other->StampExitCells(*definition, exit->exitDirection, this, isSecret);
        if (const RuntimeExitDefinition::Cells* cells = definition->GetCellsForRoom(other))
            for (IntVector2 position : *cells)
                if (CellData* cell = Grid()[position]) cell->occlusionData.sharedRoomAndExitCell = true;
        definition->StampCellVisualTypes(&Grid());
    }
    // These cells lie between the rooms. They join this room's cell list, but their parentRoom is
    // cleared, which has to happen after StampExitCells because StampCell sets it.
    for (IntVector2 position : definition->IntermediaryCells) {
        CellData* cell = Grid()[position];
        if (!cell) continue;
        if (!Contains(roomCells, position)) roomCells.push_back(position);
        cell->parentRoom = nullptr;
        cell->isDoorFrameCell = true;
    }
    // Reached only by the room that made the definition, so the passage gets its doors once.
    definition->GenerateDoorsForExit(&Grid(), doorParent);
}

void RoomHandler::StampCellAsExit(int ix, int iy, DungeonDataDirection exitDirection, RoomHandler* connectedRoom,
                                  bool isSecretConnection) {
    using enum DungeonDataDirection;
    CellData* cell = Grid().GetCellSafe(ix, iy);
    if (!cell) {
        Log::Warning("Invalid StampCellAsExit({0}, {1}, {2}, {3}, {4}) call!", ix, iy, ToText(exitDirection),
                     connectedRoom ? connectedRoom->GetRoomName() : "null", isSecretConnection);
        return;
    }
    StampCell(cell, isSecretConnection);
    // StampCell has just put the position into this list through AddCell, so it can be taken out
    // only afterwards.
    std::erase(roomCellsWithoutExits, cell->position);
    cell->cellVisualData.roomVisualTypeIndex = RoomVisualSubtype;

    bool isVertical = exitDirection == NORTH || exitDirection == SOUTH;
    // A vertical exit touches the walls beside it two rows up, a horizontal one those in its own
    // column. For (10, 5) that means (9, 7) and (11, 7), or (10, 4) to (10, 8).
    for (int i = -1; i <= 3; ++i) {
        if (isVertical && i != -1 && i != 1) continue;
        CellData* wall = isVertical ? Grid().GetCellSafe(ix + i, iy + 2) : Grid().GetCellSafe(ix, iy + i);
        if (!wall || wall->type != CellType::WALL) continue;
        wall->cellVisualData.roomVisualTypeIndex = RoomVisualSubtype;
        // Only horizontal exits reach this, where face walls of such rooms need an index that fits
        // their upper or lower half.
        if (!isVertical && area->PrototypeLostWoodsRoom && RunFloor::Current().Has(FloorTrait::Maze) &&
            wall->IsAnyFaceWall()) {
            using enum TilesetIndexMetadataTilesetFlagType;
            wall->cellVisualData.faceWallOverrideIndex = SecretRoomUtility::GetIndexFromTupleArray(
                wall,
                SecretRoomUtility::metadataLookupTableRef[wall->IsLowerFaceWall() ? FACEWALL_LOWER : FACEWALL_UPPER],
                RoomVisualSubtype, 0);
        }
    }
    // These fields mark the cell as a passage. PlayerInCell reads isExitCell so as not to reveal a
    // room from its doorway.
    cell->exitDirection = exitDirection;
    cell->isExitCell = true;
    cell->connectedRoom1 = this;
    cell->connectedRoom2 = connectedRoom;
}

// --- Single cells ---

void RoomHandler::StampCell(CellData* cell, bool isSecretConnection) {
    // Unlike StampCellComplex this doesn't look at what the cell held before: an exit cuts through
    // walls.
    cell->type = CellType::FLOOR;
    cell->parentArea = area;
    cell->parentRoom = this;
    if (isSecretConnection ||
        (area->prototypeRoom() && area->prototypeRoom()->category == PrototypeDungeonRoomRoomCategory::SECRET))
        cell->isSecretRoomCell = true;
    AddCell(cell->position);
}

// Keeps the three collections in step. The two vectors don't look for duplicates, so stamping a
// position twice lists it twice.
void RoomHandler::AddCell(IntVector2 position) {
    rawRoomCells.Add(position);
    roomCells.push_back(position);
    roomCellsWithoutExits.push_back(position);
}

// With breakable false, a cell given as WALL stays a wall.
bool RoomHandler::RuntimeStampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal) {
    return StampCellComplex(ix, iy, type, diagonal, false);
}

bool RoomHandler::StampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal, bool breakable) {
    CellData* cell = Grid().GetCellSafe(ix, iy);
    if (!cell) return false;
    // A wall never replaces an open cell, so a room can't close another's floor. The cell is still
    // untouched at this point, and callers skip their visual steps on false. Open cells may
    // replace anything.
    if (type == CellType::WALL && cell->type != CellType::WALL) {
        Log::Message(
            "Attempted to stamp intersecting rooms at: {0},{1}. This is a CATEGORY FOUR problem. Talk to Tovin.", ix,
            iy);
        return false;
    }
    cell->type = breakable ? CellType::FLOOR : type;  // what was drawn to be broken is open from the start
    cell->breakable = false;
    const DungeonMaterial* material = RoomMaterial();
    // Only a known material can refuse diagonal walls; without one the shape is kept.
    if (material && !material->supportsDiagonalWalls) diagonal = DiagonalWallType::NONE;
    if (diagonal != DiagonalWallType::NONE)
        for (int i = 0; i < 3; ++i)
            if (CellData* face = Grid().GetCellSafe(ix, iy + i)) face->diagonalWallType = diagonal;

    if (area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET) cell->isSecretRoomCell = true;
    cell->parentArea = area;
    cell->parentRoom = this;
    // Walls up to three cells above are given this room as parent but don't enter its cell lists.
    for (int i = 1; i <= 3; ++i)
        if (CellData* above = Grid().GetCellSafe(ix, iy + i); above && above->type == CellType::WALL)
            above->parentRoom = this;

    CellVisualData& visual = cell->cellVisualData;
    if (cell->type == CellType::PIT) visual.containsObjectSpaceStamp = true;
    // This asks for the stamped type and not the argument, so a breakable wall, now floor, counts
    // among the room's cells.
    if (cell->type != CellType::WALL) AddCell(cell->position);
    if (const PrototypeDungeonRoom* prototype = area->prototypeRoom();
        prototype && prototype->usesProceduralDecoration) {
        if (!prototype->allowWallDecoration) visual.containsWallSpaceStamp = true;
        if (!prototype->allowFloorDecoration || prototype->cullProceduralDecorationOnWeakPlatforms)
            visual.containsObjectSpaceStamp = true;
    }
    return true;
}

void RoomHandler::HandleStampedCellVisualData(int ix, int iy) { UpdateCellVisualData(ix, iy); }

// Covers three columns and four rows: for (10, 5) that is x from 9 to 11 and y from 5 to 8. The
// cell type is not checked, so where blocks overlap, the last one stamped wins.
void RoomHandler::UpdateCellVisualData(int ix, int iy) {
    for (int x = ix - 1; x <= ix + 1; ++x)
        for (int y = iy; y <= iy + 3; ++y)
            if (CellData* cell = Grid().GetCellSafe(x, y)) cell->cellVisualData.roomVisualTypeIndex = RoomVisualSubtype;
}

// --- Materials within the room ---

void RoomHandler::StampAdditionalAppearanceData() {
    constexpr float kMaxOffset = 0.05f, kHillSize = 10;
    // Both offsets are drawn even if no transition uses them, so the random sequence advances
    // equally for every material.
    float offsetX = OrvikRandom::GenerationRandomRange(0.0f, kMaxOffset);
    float offsetY = OrvikRandom::GenerationRandomRange(0.0f, kMaxOffset);
    const DungeonMaterial* material = RoomMaterial();
    // Just the first transition is used, and only when both settings allow it. Otherwise the
    // pointer is null and the noise is never asked for.
    const RoomInternalMaterialTransition* transition = material && material->usesInternalMaterialTransitions &&
                                                               material->usesProceduralMaterialTransitions &&
                                                               !material->internalMaterialTransitions.empty()
                                                           ? &material->internalMaterialTransitions.front()
                                                           : nullptr;
    for (int x = 0; x < area->dimensions.x; ++x) {
        for (int y = 0; y < area->dimensions.y; ++y) {
            const PrototypeDungeonRoomCellData* source = area->prototypeRoom()->ForceGetCellDataAtPoint(x, y);
            // Harmful cells keep the look they were stamped with.
            if (!source || source->doesDamage) continue;
            int index = source->appearance.overrideDungeonMaterialIndex;
            // A material drawn in the prototype wins, as noise is tried only at -1. The division
            // is in floats: x = 5 with offset 0.02 samples at 0.52, so neighbouring cells get
            // similar values and the material spreads in patches.
            if (index == -1 && transition &&
                Noise::Perlin(offsetX + x / kHillSize, offsetY + y / kHillSize) > transition->proceduralThreshold)
                index = transition->materialTransition;
            if (index != -1)
                HandleCellDungeonMaterialOverride(area->basePosition.x + x, area->basePosition.y + y, index);
        }
    }
}

void RoomHandler::HandleCellDungeonMaterialOverride(int ix, int iy, int overrideMaterialIndex) {
    // Wooden walls also take the material in the columns to the left and right.
    int reach = RunFloor::Current().Has(FloorTrait::WoodenWalls) ? 1 : 0;
    for (int x = ix - reach; x <= ix + reach; ++x) {
        for (int y = iy; y <= iy + 3; ++y) {
            CellData* cell = Grid().GetCellSafe(x, y);
            bool isCenter = x == ix && y == iy;
            // Climbs the column until something other than a wall comes. For (4, 7) with walls at
            // 8 and 9 and floor at 10, rows 7 to 9 change. A side column has no centre cell, so it
            // must begin with a wall.
            if (!cell || (!isCenter && cell->type != CellType::WALL)) break;
            cell->cellVisualData.roomVisualTypeIndex = overrideMaterialIndex;
        }
    }
}

void RoomHandler::MakeCustomProceduralRoom() {
    constexpr int kOfficeCorridor = 3;
    // Must be set before the loop, because stamping copies RoomVisualSubtype into the cells.
    if (RunFloor::Current().Has(FloorTrait::Offices)) RoomVisualSubtype = kOfficeCorridor;
    for (IntVector2 local : area->proceduralCells) {
        auto [x, y] = area->basePosition + local;
        if (StampCellComplex(x, y, CellType::FLOOR, DiagonalWallType::NONE, false)) HandleStampedCellVisualData(x, y);
    }
}
