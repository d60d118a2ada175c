/*
 * Puts decoration into the dungeon: groups of tiles, single sprites, or copies of whole objects.
 * ApplyStampGeneric picks the method by the stamp's actual type. Each method first tests the
 * stamp's whole rectangle, with (ix, iy) as its lowest corner, and places nothing if a cell is
 * missing or refuses it. The methods differ in what they count as taken, and they read those marks
 * without setting them.
 */
#include "core/GameObjectExtensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/ObjectStampOptions.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/StampData.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/gfx/Sprite.h"
#include "engine/gfx/SpriteRenderer.h"
#include "render/DepthLookupManager.h"
#include "render/spkSprite.h"
#include "run/RunFloor.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/SurfaceDecorator.h"

using MapLayer = GlobalDungeonData;
using Rule = DungeonTileStampDataStampPlacementRule;
using Space = DungeonTileStampDataStampSpace;
using Style = DungeonTileStampDataIntermediaryMatchingStyle;

namespace {
// Testing everything before anything is placed keeps stamps from being cut in half at an obstacle.
// A cell outside the dungeon counts as taken.
bool AllCells(const DungeonData* data, int ix, int iy, const StampDataBase& stamp, auto isFree) {
    for (int x = ix; x < ix + stamp.width; ++x)
        for (int y = iy; y < iy + stamp.height; ++y)
            if (const CellData* cell = data->GetCellSafe(x, y); !cell || !isFree(*cell)) return false;
    return true;
}

// Stamps that fill both spaces go with the wall stamps.
int LayerOf(const StampDataBase& stamp) {
    return stamp.occupySpace == Space::OBJECT_SPACE ? MapLayer::objectStampLayerIndex : MapLayer::wallStampLayerIndex;
}
float DepthOf(const StampDataBase& stamp, spkTileMap* map) { return map->data->Layers()[LayerOf(stamp)]->z; }

// A light blocks wall space in every case, but object space alone only if the caller asks for it.
bool IsFreeForTiles(const CellVisualData& visual, Space space, bool lightsBlockObjects) {
    bool isObjectFree = !visual.containsObjectSpaceStamp, isWallFree = !visual.containsWallSpaceStamp;
    switch (space) {
        case Space::OBJECT_SPACE: return isObjectFree && !(lightsBlockObjects && visual.containsLight);
        case Space::WALL_SPACE: return isWallFree && !visual.containsLight;
        case Space::BOTH_SPACES: return isObjectFree && isWallFree && !visual.containsLight;
    }
    return false;
}

// A forced style comes first and binds lights too. After that, a light along a left wall ignores
// whatever else is there. Pits refuse stamps that need object space, while pure wall stamps may
// hang above them.
bool IsFreeForObject(const CellData& cell, const ObjectStampData& stamp, bool isLight) {
    const CellVisualData& visual = cell.cellVisualData;
    if (visual.forcedMatchingStyle != Style::ANY && visual.forcedMatchingStyle != stamp.intermediaryMatchingStyle)
        return false;
    if (isLight && stamp.placementRule == Rule::ALONG_LEFT_WALLS) return true;
    bool isObjectFree = !visual.containsObjectSpaceStamp && cell.type != CellType::PIT;
    // Lights may hang where a wall only refuses other decoration.
    bool isWallFree = (isLight || !visual.containsLight) &&
                      (!visual.containsWallSpaceStamp || (isLight && visual.facewallGridPreventsWallSpaceStamp));
    switch (stamp.occupySpace) {
        case Space::OBJECT_SPACE: return isObjectFree;
        case Space::WALL_SPACE: return isWallFree;
        case Space::BOTH_SPACES: return isObjectFree && isWallFree;
    }
    return false;
}

// A flipped sprite is also moved right by its width, rounded up to whole units: 1.3 becomes 2.
// Objects without a sprite are mirrored by a negative scale and stay where they are.
void Flip(GameObject* object) {
    Transform* transform = object->transform();
    if (auto* sprite = object->GetComponent<spkSprite>()) {
        sprite->SetFlipX(true);
        transform->SetPosition(transform->Position() + Vector3(std::ceil(sprite->GetBounds().Size().x), 0, 0));
    } else {
        Vector3 scale = transform->LocalScale();
        transform->SetLocalScale({-scale.x, scale.y, scale.z});
    }
}
}  // namespace

void SPKDungeonAssembler::ApplyStampGeneric(int ix, int iy, StampDataBase* sd, Dungeon* d, spkTileMap* map, bool flipX,
                                            int overrideTileLayerIndex) {
    // The layer override matters to tile stamps alone and flipX to object stamps alone. A stamp of
    // another type is ignored.
    if (auto* tiles = As<TileStampData>(sd))
        ApplyTileStamp(ix, iy, tiles, d, map, overrideTileLayerIndex);
    else if (auto* sprite = As<SpriteStampData>(sd))
        ApplySpriteStamp(ix, iy, sprite, d, map);
    else if (auto* object = As<ObjectStampData>(sd))
        ApplyObjectStamp(ix, iy, object, d, map, flipX);
}

void SPKDungeonAssembler::ApplyTileStamp(int ix, int iy, TileStampData* tsd, Dungeon* d, spkTileMap* map,
                                         int overrideTileLayerIndex) {
    const DungeonData* data = d->data;
    // On floors with this trait, lights keep object stamps made of tiles away as well.
    bool lightsBlockObjects = m_floor->Has(FloorTrait::LowLamps);
    bool isFree = AllCells(data, ix, iy, *tsd, [&](const CellData& cell) {
        return IsFreeForTiles(cell.cellVisualData, tsd->occupySpace, lightsBlockObjects);
    });
    if (!isFree) return;
    for (int column = 0; column < tsd->width; ++column) {
        for (int row = 0; row < tsd->height; ++row) {
            int x = ix + column, y = iy + row;
            const CellData* cell = data->GetCellSafe(x, y);
            // Tiles above the upper row of a face, or on a wall that is no face, belong on top of
            // the wall. If a face fills rows 4 and 5, a stamp tile in row 6 goes to the layer
            // above the border.
            bool isOnTop =
                data->isFaceWallHigher(x, y - 1) || (cell->type == CellType::WALL && !data->isAnyFaceWall(x, y));
            // An override of -1 means that the tile's position decides.
            int layer = overrideTileLayerIndex != -1 ? overrideTileLayerIndex
                        : isOnTop                    ? MapLayer::aboveBorderLayerIndex
                                                     : LayerOf(*tsd);
            // The list starts with the top row, while rows here count from the bottom. For a stamp
            // 2 wide and 3 high, column 0 of row 2 is entry 0, and column 1 of row 0 is entry 1 +
            // 2 * 2 = 5. A list that is too short makes at() throw.
            map->SetTile(cell->positionInTilemap.x, cell->positionInTilemap.y, layer,
                         tsd->stampTileIndices.at(column + tsd->width * (tsd->height - 1 - row)));
        }
    }
}

void SPKDungeonAssembler::ApplySpriteStamp(int ix, int iy, SpriteStampData* ssd, Dungeon* d, spkTileMap* map) {
    // Wall stamps ignore objects and object stamps ignore wall decoration; a stamp for both spaces
    // needs both free. Lights play no part here.
    bool isFree = AllCells(d->data, ix, iy, *ssd, [ssd](const CellData& cell) {
        const CellVisualData& visual = cell.cellVisualData;
        return (ssd->occupySpace == Space::WALL_SPACE || !visual.containsObjectSpaceStamp) &&
               (ssd->occupySpace == Space::OBJECT_SPACE || !visual.containsWallSpaceStamp);
    });
    if (!isFree) return;
    GameObject* stamp = GameObject::Create(ssd->spriteReference->Name());
    stamp->transform()->SetPosition({float(ix), float(iy), DepthOf(*ssd, map)});
    auto* renderer = stamp->AddComponent<SpriteRenderer>();
    renderer->sprite = ssd->spriteReference;
    DepthLookupManager::ProcessRenderer(renderer);
}

// Returns the new object, or null if a cell refuses it. For a light, the test of the cells is more
// lenient and the mirrored offset is not used.
GameObject* SPKDungeonAssembler::ApplyObjectStamp(int ix, int iy, ObjectStampData* osd, Dungeon* d, spkTileMap* map,
                                                  bool flipX, bool isLightStamp) {
    const DungeonData* data = d->data;
    bool isFree =
        AllCells(data, ix, iy, *osd, [&](const CellData& cell) { return IsFreeForObject(cell, *osd, isLightStamp); });
    if (!isFree) return nullptr;
    const GameObject* original = osd->objectReference;
    const auto* options = original->GetComponent<ObjectStampOptions>();
    // Without options, the position stored in the original itself serves as the offset.
    Vector3 offset = options ? options->GetPositionOffset() : original->transform()->Position();
    bool isTurned = !isLightStamp && osd->placementRule == Rule::ALONG_LEFT_WALLS;
    // Along a left wall the offset counts from the cell's right edge. With ix = 10 and an offset
    // of 0.25, the stamp stands at 10.75 instead of 10.25.
    Vector3 place(isTurned ? ix + 1 - offset.x : ix + offset.x, iy + offset.y, DepthOf(*osd, map) + offset.z);
    GameObject* stamp = GameObject::Instantiate(original, place);

    // There may be no room at this place, so null can reach the configuring and decorating calls
    // below.
    RoomHandler* room = data->GetAbsoluteRoomFromPosition({ix, iy});
    if (auto* breakable = stamp->GetComponentInChildren<MinorBreakable>()) {
        if (osd->placementRule == Rule::ON_ANY_FLOOR) breakable->IgnoredForPotShotsModifier = true;
        breakable->IsDecorativeOnly = true;
    }
    if (auto* part = GetInterface<IPlaceConfigurable>(stamp)) part->ConfigureOnPlacement(room);
    if (auto* decorator = stamp->GetComponent<SurfaceDecorator>()) decorator->Decorate(room);
    // The flip can move the stamp, so the depth updates follow it.
    if (flipX) Flip(stamp);
    if (room && room->hierarchyParent) stamp->transform()->SetParent(room->hierarchyParent);
    if (auto* renderer = stamp->GetComponentInChildren<Renderer>()) DepthLookupManager::ProcessRenderer(renderer);
    if (auto* sprite = stamp->GetComponentInChildren<spkSprite>()) sprite->UpdateZDepth();
    return stamp;
}
