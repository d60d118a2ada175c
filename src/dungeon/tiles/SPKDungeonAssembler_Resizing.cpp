/*
 * Changes the size of a tile map that is already built, and removes tiles from one. Resizing
 * replaces the layers and the colour channel with new ones, copies the part that old and new have
 * in common, and rebuilds the map at the end. Clearing works on the whole map or on a single cell,
 * together with that cell's animators.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "world/effects/SPKTilemapChunkAnimator.h"
#include "world/effects/TilemapAnimatorTileManager.h"

// Going from 40 by 30 to 50 by 20 keeps 40 by 20 tiles. The rest is cut off or stays empty.
static void CopyTiles(const Layer& from, Layer& to) {
    if (from.IsEmpty()) return;
    for (int y = 0; y < std::min(from.height, to.height); ++y)
        for (int x = 0; x < std::min(from.width, to.width); ++x) to.SetRawTile(x, y, from.GetRawTile(x, y));
    to.OptimizeIncremental();
}

// Those of the corners, and those of single tiles, which hold the heights of walls.
static void CopyColors(const ColorChannel& from, ColorChannel& to, int width, int height) {
    to.Create();
    // The bounds are inclusive because 10 tiles in a row have 11 corners.
    for (int y = 0; y <= height; ++y)
        for (int x = 0; x <= width; ++x)
            if (Color color = from.GetColor(x, y); color != to.clearColor) to.SetColor(x, y, color);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            int place;
            const ColorChannel::Chunk* chunk = from.FindChunkAndCoordinate(x, y, place);
            // A chunk without overrides has no colours for single tiles, and indexing its list
            // would run past the end.
            if (chunk->colorOverrides.empty()) continue;
            const auto& [bottomLeft, bottomRight, topLeft, topRight] = chunk->colorOverrides[place];
            to.SetTileColorGradient(x, y, bottomLeft, bottomRight, topLeft, topRight);
        }
    }
    to.Optimize();
}

void SPKDungeonAssembler::RuntimeResizeTileMap(spkTileMap* tileMap, int w, int h, int partitionSizeX,
                                               int partitionSizeY) {
    // Taken by reference, so that the assignment at the end replaces the entry in the map's own
    // list.
    for (Ref<Layer>& layer : tileMap->layers) {
        // The old layer's data and object go first, since the map loses its hold on them once the
        // layer is replaced.
        layer->DestroyGameData();
        if (layer->gameObject) layer->gameObject->DestroyNow();
        auto resized = New<Layer>(layer->hash, w, h, partitionSizeX, partitionSizeY);
        CopyTiles(*layer, *resized);
        layer = resized;
    }

    // Must come before the new width and height are stored, because the copy limits itself by the
    // old ones. A map without colours also gets a channel.
    auto colors = New<ColorChannel>(w, h, partitionSizeX, partitionSizeY);
    if (tileMap->HasColorChannel())
        CopyColors(*tileMap->colorChannel, *colors, std::min(tileMap->width, w), std::min(tileMap->height, h));
    tileMap->colorChannel = colors;
    tileMap->width = w;
    tileMap->height = h;
    tileMap->partitionSizeX = partitionSizeX;
    tileMap->partitionSizeY = partitionSizeY;
    tileMap->ForceBuild();
}

void SPKDungeonAssembler::ClearData(spkTileMap* map) {
    for (int layer = 0; layer < std::ssize(map->layers); ++layer)
        map->DeleteSprites(layer, 0, 0, map->width - 1, map->height - 1);
}

// A cell may lie elsewhere in the tile map than in the dungeon, so its own position is used.
// Without a cell the coordinates are taken as they are, and no animators are looked up.
void SPKDungeonAssembler::ClearTileIndicesForCell(Dungeon* d, spkTileMap* map, int ix, int iy) {
    const CellData* cell = d->data->GetCellSafe(ix, iy);
    IntVector2 place = cell ? cell->positionInTilemap : IntVector2(ix, iy);
    for (int layer = 0; layer < std::ssize(map->layers); ++layer) map->ClearTile(place.x, place.y, layer);
    auto* animated = cell ? SPKTilemapChunkAnimator::PositionToAnimatorMap.Find(place) : nullptr;
    if (!animated) return;
    // Entries without an animator stay in the list. The pointer is cleared before the entry goes,
    // as others may still hold a reference to the manager.
    std::erase_if(*animated, [](const Ref<TilemapAnimatorTileManager>& tile) {
        if (!tile->animator) return false;
        tile->animator->gameObject()->Destroy();
        tile->animator = nullptr;
        return true;
    });
}
