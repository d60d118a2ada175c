/*
 * Keeps the tiles of a map in layers and answers questions about them by index or by world
 * position. Index calls go through one lookup that gives null for an unknown layer. Position calls
 * turn the point into the map's local space, take off the origin and divide by the tile size, so
 * they need the map's data. Colours come from a separate channel that may be absent.
 */
#include "dungeon/tiles/spkTileMap.h"

#include "dungeon/Dungeon.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/math/Mathf.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"

CLASS(spkTileMap, SolidTileMap, data, spriteCollection, width, height, partitionSizeX, partitionSizeY,
      isTombrelTilemap);

void spkTileMap::WhenCreated() {
    // A map that gets its data or collection later isn't built here and needs a build call of its
    // own.
    if (data && spriteCollection) ForceBuild();
}

void spkTileMap::WhenDestroyed() {
    for (Layer* layer : layers) layer->DestroyGameData();
    if (renderData) renderData->Destroy();
}

// Null also when there is no game manager or it has no dungeon yet, so callers must check even for
// a dungeon's map.
const DungeonData* spkTileMap::Floor() const {
    Dungeon* dungeon = isTombrelTilemap && GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    return dungeon ? dungeon->data.Get() : nullptr;
}

Layer* spkTileMap::FindLayer(int layer) const {
    return layer >= 0 && layer < static_cast<int>(layers.size()) ? layers[layer].Get() : nullptr;
}

int spkTileMap::GetTile(int x, int y, int layer) const {
    const Layer* found = FindLayer(layer);
    return found ? found->GetTile(x, y) : -1;
}
const spkSpriteDefinition* spkTileMap::SolidSpriteAt(IntVector2 place) const {
    if (!place.IsWithin({}, {width - 1, height - 1}) || !data) return nullptr;
    const std::vector<Ref<LayerInfo>>& infos = data->Layers();
    auto layer = std::ranges::find_if(infos, [](const LayerInfo* info) { return info->name == kCollisionLayer; });
    // The place found among the layer descriptions is used as an index into the map's own layers,
    // so both lists have to keep the same order.
    const int sprite = layer == infos.end() ? -1 : GetTile(place.x, place.y, static_cast<int>(layer - infos.begin()));
    return sprite >= 0 ? &SpriteCollectionInst()->spriteDefinitions[sprite] : nullptr;
}
void spkTileMap::SetTile(int x, int y, int layer, int tile) {
    if (Layer* found = FindLayer(layer)) found->SetTile(x, y, tile);
}
spkTileFlags spkTileMap::GetTileFlags(int x, int y, int layer) const {
    const Layer* found = FindLayer(layer);
    return found ? found->GetTileFlags(x, y) : spkTileFlags::None;
}
void spkTileMap::SetTileFlags(int x, int y, int layer, spkTileFlags flags) {
    if (Layer* found = FindLayer(layer)) found->SetTileFlags(x, y, flags);
}

void spkTileMap::DeleteSprites(int layer, int x0, int y0, int x1, int y1) {
    Layer* found = FindLayer(layer);
    if (!found) return;
    // The rectangle is clipped to the map: columns -3 to 2 clear 0 to 2. Optimising waits until
    // the whole area is cleared.
    for (int y = std::max(y0, 0); y <= std::min(y1, height - 1); ++y)
        for (int x = std::max(x0, 0); x <= std::min(x1, width - 1); ++x) found->ClearTile(x, y);
    found->OptimizeIncremental();
}

bool spkTileMap::GetTileAtPosition(Vector3 position, int& x, int& y) const {
    float exactX, exactY;
    bool isOnMap = GetTileFracAtPosition(position, exactX, exactY);
    // Truncation turns -0.5 into 0, so the numbers alone can look valid; the returned flag tells
    // whether the point was on the map.
    x = Mathf::TruncateToInt(exactX);
    y = Mathf::TruncateToInt(exactY);
    return isOnMap;
}

// Each tile is a diamond as wide as a column and as high as two rows; its lowest corner is in the middle of its column.
static Vector2 IsometricTile(Vector2 place) {
    // Counts the diagonal bands that the point has passed in each direction. Place (0.5, 1) gives
    // 0 and 0, hence tile (0, 0); place (1, 2) gives 1 and 0, hence column 0 of row 1.
    float right = std::floor(place.y / 2 + place.x - 0.5f), left = std::floor(place.y / 2 - place.x + 0.5f);
    return {std::floor((right - left) / 2), right + left};
}

bool spkTileMap::GetTileFracAtPosition(Vector3 position, float& x, float& y) const {
    // Set ahead of the early return, so the caller reads 0 and not an unset number.
    x = y = 0;
    bool isIsometric = data->tileType == spkTileMapData::TileType::Isometric;
    if (isIsometric && (data->tileSize.x == 0 || data->tileSize.y == 0)) return false;
    Vector3 local = transform()->InverseTransformPoint(position) - data->tileOrigin;
    Vector2 tile(local.x / data->tileSize.x, local.y / data->tileSize.y);
    if (isIsometric) tile = IsometricTile(tile);
    x = tile.x;
    y = tile.y;
    // The far edges count as on the map: with a width of 128, exactly 128.0 passes although the
    // last column is 127.
    return x >= 0 && x <= static_cast<float>(width) && y >= 0 && y <= static_cast<float>(height);
}

Vector3 spkTileMap::GetTilePosition(int x, int y) const {
    Vector3 local = data->GetTilePosition(x, y);
    return transform()->TransformPoint({local.x + data->tileOrigin.x, local.y + data->tileOrigin.y, 0});
}

int spkTileMap::GetTileIdAtPosition(Vector3 position, int layer) const {
    int x, y;
    // Excludes the far edge, which the position test lets through.
    bool isOnMap = GetTileAtPosition(position, x, y) && x < width && y < height;
    return isOnMap ? GetTile(x, y, layer) : -1;
}
const TileInfo* spkTileMap::GetTileInfoForTileId(int tileId) const { return data->GetTileInfoForSprite(tileId); }

Color spkTileMap::GetInterpolatedColorAtPosition(Vector3 position) const {
    if (!HasColorChannel()) return Color::White();
    Vector3 local = transform()->InverseTransformPoint(position) - data->tileOrigin;
    float exactX = local.x / data->tileSize.x, exactY = local.y / data->tileSize.y;
    // At 5.25 the tile is 5 and the remaining 0.25 is what gets interpolated. Rounding down keeps
    // -0.5 at -1, so that the next check rejects it.
    int x = Mathf::FloorToInt(exactX), y = Mathf::FloorToInt(exactY), corner;
    if (x < 0 || y < 0 || x >= width || y >= height) return colorChannel->clearColor;
    const ColorChannel::Chunk* chunk = colorChannel->FindChunkAndCoordinate(x, y, corner);
    // A chunk without colours has nothing to interpolate and shows the clear colour.
    if (chunk->colors.empty()) return colorChannel->clearColor;
    return colorChannel->Interpolate(*chunk, corner, exactX - static_cast<float>(x), exactY - static_cast<float>(y));
}

spkSpriteCollectionData* spkTileMap::SpriteCollectionInst() const {
    return spriteCollection ? spriteCollection->inst() : nullptr;
}
bool spkTileMap::UsesSpriteCollection(const spkSpriteCollectionData* collection) const {
    // Matches the collection as assigned as well as its instance, since callers may hold either;
    // null matches nothing.
    return collection && (collection == spriteCollection || collection == SpriteCollectionInst());
}

// A channel that exists but is empty counts as none.
bool spkTileMap::HasColorChannel() const { return colorChannel && !colorChannel->IsEmpty(); }
void spkTileMap::CreateColorChannel() {
    colorChannel = New<ColorChannel>(width, height, partitionSizeX, partitionSizeY);
    colorChannel->Create();
}
void spkTileMap::DeleteColorChannel() {
    if (colorChannel) colorChannel->Delete();
}

int OrvikUtility::GetTileMapLayerByName(std::string_view name, const spkTileMap* tileMap) {
    // Reads the list directly, so unlike Layers() it adds no default layer, and an empty list
    // gives -1. Among equal names the first wins.
    const std::vector<Ref<LayerInfo>>& layers = tileMap->data->tileMapLayers;
    auto found = std::ranges::find(layers, name, [](const Ref<LayerInfo>& layer) { return layer->name; });
    return found == layers.end() ? -1 : static_cast<int>(found - layers.begin());
}
