/*
 * Decorates a floor room by room and hangs the wall lights in a separate pass over all its cells.
 * For a room, the entry methods first store room, floor and tile map in members, and the private
 * methods read them from there. The steps of a room also share state through the cells: carpets
 * mark the cells they cover, and the channels dug later keep off those marks. The order of the
 * steps therefore decides the result, and also which random draws each step gets.
 */
#include "dungeon/tiles/SPKInteriorDecorator.h"

#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/DungeonTileStampData.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/StampData.h"
#include "dungeon/tiles/TileIndexGrid.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/gfx/Renderer.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"
#include "view/lights/ShadowSystem.h"
#include "world/breakables/TorchController.h"

CLASS(SPKInteriorDecorator, Object);

namespace {
// Both players of a session decorate from the run's seed, and afterwards the floor's draws go on as if nothing had
// been.
class FreshDraws {
public:
    // The members are initialized before this body runs, so they hold both generators as they were
    // before the new seed. Saving them after the seeding would lose the floor's own sequence.
    FreshDraws() {
        if (m_isOnline) GameManager::SetRandomSeed(GameManager::Instance()->CurrentRunSeed());
    }
    // Offline nothing was seeded anew, and restoring would rewind the generators, so that the next
    // room repeated this room's draws.
    ~FreshDraws() {
        if (!m_isOnline) return;
        Random::Restore(m_random);
        OrvikRandom::GeneratorRandom() = m_generationRandom;
    }
    // A copy would restore the saved state a second time and rewind whatever was drawn in between.
    FreshDraws(const FreshDraws&) = delete;

private:
    bool m_isOnline = GameNetPortal::IsMultiplayerMode();
    RandomGenerator m_random = Random::Save();
    std::optional<RandomGenerator> m_generationRandom = OrvikRandom::GeneratorRandom();
};
}  // namespace

SPKInteriorDecorator::SPKInteriorDecorator(SPKDungeonAssembler* assembler) : m_assembler(assembler) {}

// Comes before any private method that reads these members. Clearing the stamps here matters after
// HandleRoomDecorationMinimal too, which doesn't clear them at its end.
void SPKInteriorDecorator::BeginRoom(RoomHandler* r, Dungeon* d, spkTileMap* map) {
    m_room = r;
    m_floor = d;
    m_map = map;
    roomUsedStamps.clear();
}

const DungeonMaterial& SPKInteriorDecorator::RoomMaterial() const {
    return *m_floor->roomMaterialDefinitions.at(m_room->RoomVisualSubtype);
}

void SPKInteriorDecorator::HandleRoomDecorationMinimal(RoomHandler* r, Dungeon* d, spkTileMap* map) {
    // Stands first so that each draw below falls within its lifetime.
    FreshDraws draws;
    BeginRoom(r, d, map);
    if (r->area->prototypeRoom()) ProcessHardcodedUpholstery();
}

void SPKInteriorDecorator::HandleRoomDecoration(RoomHandler* r, Dungeon* d, spkTileMap* map) {
    FreshDraws draws;
    BeginRoom(r, d, map);
    ProcessHardcodedUpholstery();
    const PrototypeDungeonRoom* prototype = r->area->prototypeRoom();
    // A room without a prototype counts as one that allows the added layers.
    if (!prototype || !prototype->preventAddedDecoLayering) {
        UpholsterRoom();
        // Channels come after both kinds of carpet, because IsValidChannelCell refuses the cells
        // that ApplyCarpetedHashset has marked. Dug first, they could be carpeted over.
        if (!r->ForcePreventChannels) DigChannels();
    }
    if (d->stampData) {
        for (PrototypeRoomExit* exit : r->area->instanceUsedExits) {
            // An exit may have no entry, or one without a room. Both leave the area null, and the
            // exit is passed over like one that leads to a secret room.
            const Ref<RoomHandler>* other = r->connectedRoomsByExit.Find(exit);
            const CellArea* area = other && *other ? (*other)->area.Get() : nullptr;
            bool isSecret = area && area->prototypeRoom() &&
                            area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET;
            if (area && !isSecret) DecorateRoomExit(r->area->exitToLocalDataMap[exit]);
        }
        DecorateNorthernWalls();
    }
    // Needs no stamp data, so it also runs on floors that have none. It draws from the run's
    // stream, so moving it would change what the steps after it get.
    DecorateCeilingCorners();
    if (d->stampData) {
        DecorateSideWalls();
        DecorateSouthernWalls();
        DecorateFloor();
    }
    roomUsedStamps.clear();
}

// Things at both sides of an exit to the north: large ones, with a small one between them.
void SPKInteriorDecorator::DecorateRoomExit(RuntimeRoomExitData* usedExit) {
    if (usedExit->referencedExit->exitDirection != DungeonDataDirection::NORTH) return;
    const DungeonData* data = m_floor->data;
    // One cell left of and below the exit's origin, in floor cells. With corner.x at 10 and an
    // exit 2 wide, the left wall is counted from 9 downwards and the right one from 12 upwards.
    IntVector2 corner = m_room->area->basePosition + usedExit->ExitOrigin() - IntVector2::One();
    int exitWidth = usedExit->referencedExit->ExitCellCount();
    int left = 0, right = 0;
    while (data->isFaceWallLower(corner.x - 1 - left, corner.y)) ++left;
    while (data->isFaceWallLower(corner.x + exitWidth + right, corner.y)) ++right;

    // The shorter side sets the limit, so that each stamp fits on both. With 5 and 7 cells beside
    // an exit 2 wide, a first stamp of width 2 goes to -2 and 2 from the corner. A second of width
    // 1 goes to -3 and 4, which leaves 2 cells at offset 3 for the last.
    int available = std::min(left, right), offset = 0;
    for (int i = 0; i < 3 && available >= 1; ++i) {
        bool isSmall = i == 1;
        StampDataBase* stamp = m_floor->stampData->GetStampDataComplex(
            std::array{Rule::BELOW_LOWER_FACEWALL}, isSmall ? Space::OBJECT_SPACE : Space::BOTH_SPACES,
            m_room->RoomVisualSubtype, available);
        // Without a stamp for this turn the later ones are given up as well, and what was placed
        // so far stays.
        if (!stamp) return;
        if (Is<ObjectStampData>(stamp)) Log::Message("object instantiate");
        for (int x : {-offset - stamp->width, exitWidth + offset}) {
            IntVector2 place = corner + IntVector2(x, isSmall ? 0 : -1);
            m_assembler->ApplyStampGeneric(place.x, place.y, stamp, m_floor, m_map);
        }
        available -= stamp->width;
        offset += stamp->width;
    }
}

void SPKInteriorDecorator::DecorateCeilingCorners() {
    const DungeonData* data = m_floor->data;
    const TileIndexGrid* grid = m_floor->tileIndices.edgeDecorationTiles;
    if (!grid || m_room == data->Entrance || m_room == data->Exit) return;
    // Cells outside the map and diagonal walls count as neither wall nor floor, so they add no
    // side to the tile.
    auto isPlain = [](const CellData* cell, bool isWall) {
        return cell && (cell->type == CellType::WALL) == isWall && cell->diagonalWallType == DiagonalWallType::NONE;
    };
    const CellArea& area = *m_room->area;
    for (int x = area.basePosition.x; x < area.basePosition.x + area.dimensions.x; ++x) {
        for (int y = area.basePosition.y; y < area.basePosition.y + area.dimensions.y; ++y) {
            const CellData* cell = data->GetCellSafe(x, y);
            if (!isPlain(cell, false)) continue;
            CellNeighbors sides = data->GetCellNeighbors(cell, false);
            bool isBelowWall = isPlain(sides[0], true);
            // The grid gets one flag for each of the four neighbors, and answers -1 where it has
            // no tile for that combination.
            int tile = grid->GetIndexGivenSides(isBelowWall, isPlain(sides[1], true), isPlain(sides[2], true),
                                                isPlain(sides[3], true));
            // The draw stands before the test for -1, so each plain floor cell takes exactly one
            // draw, whatever tiles the grid has. Swapping the two would shift all later draws of
            // the run's stream.
            if (OrvikRandom::GenerationRandomValue() < 0.25f && tile != -1)
                m_map->SetTile(x, isBelowWall ? y + 2 : y + 1, GlobalDungeonData::aboveBorderLayerIndex, tile);
        }
    }
}

// --- Lights ---

void SPKInteriorDecorator::PlaceLightDecoration(Dungeon* d, spkTileMap* map) {
    for (int x = 0; x < d->Width(); ++x)
        for (int y = 1; y < d->Height(); ++y)
            if (CellData* cell = d->data->GetCellSafe(x, y)) PlaceLightDecorationForCell(d, map, cell, {x, y});
}

void SPKInteriorDecorator::PlaceLightDecorationForCell(Dungeon* d, spkTileMap* map, CellData* currentCell,
                                                       IntVector2 currentPosition) {
    const CellVisualData& visual = currentCell->cellVisualData;
    DungeonDataDirection direction = visual.lightDirection;
    constexpr DungeonDataDirection kNone{-1};
    // Lights facing south and those without a direction get no stamp and keep their light object
    // as it is.
    if (!visual.containsLight || direction == DungeonDataDirection::SOUTH || direction == kNone) return;
    bool isEast = direction == DungeonDataDirection::EAST;
    bool isOnSide = isEast || direction == DungeonDataDirection::WEST;
    // East and west share one stamp; only the flag isEast tells them apart in the call below.
    LightStampData* stamp = isOnSide ? visual.sidewallLightStampData : visual.facewallLightStampData;
    if (!stamp) return;
    GameObject* lamp =
        SPKDungeonAssembler::ApplyObjectStamp(currentPosition.x, currentPosition.y, stamp, d, map, isEast, true);
    if (lamp) {
        if (auto* torch = lamp->GetComponent<TorchController>()) torch->Cell = currentCell;
    } else if (visual.lightObject) {
        // The light has nothing to hang on, so it throws no shadows of it.
        ShadowSystem* shadows = visual.lightObject->GetComponentInChildren<ShadowSystem>();
        if (!shadows) return;
        for (const Renderer* cookie : shadows->PersonalCookies) cookie->gameObject()->Destroy();
        // The renderers' objects were just destroyed, so the list must not go on pointing to them.
        shadows->PersonalCookies.clear();
    }
}
