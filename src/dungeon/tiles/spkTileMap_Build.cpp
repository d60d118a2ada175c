/*
 * Turns the layers and chunks of a tile map into scene objects. DeferredBuild pairs the layers
 * with their definitions, then makes layer and chunk objects, extra chunks for rooms, meshes,
 * colliders and at last the objects that stand for tiles. The order matters, since chunk objects
 * hang below layer objects and tile objects below chunk objects. After InitDataStore the layer
 * list and data->Layers() run in parallel by index, and the later steps rely on that.
 */
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/BuilderUtil.h"
#include "dungeon/tiles/ColliderBuilder2D.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/RenderMeshBuilder.h"
#include "dungeon/tiles/SpriteChunk.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "net/GameNetPortal.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"

Routine spkTileMap::DeferredBuild(BuildFlags buildFlags) {
    // Both players of a session must get the same effects on the same tiles.
    if (GameNetPortal::IsMultiplayerMode()) GameManager::SetRandomSeed(GameManager::Instance()->CurrentRunSeed());
    if (!data || !spriteCollection) co_return;
    bool isForced = buildFlags == BuildFlags::ForceBuild;
    spriteCollection->InitMaterialIds();
    InitDataStore();
    CreateRenderData();
    CreateRoomChunks();
    // The routine can pause here, so colliders and prefabs may come later than the call that began
    // the build.
    co_await RenderMeshBuilder::Build(this, isForced);
    if (isTombrelTilemap) RenderMeshBuilder::SpawnAnimatedTiles(this, isForced);
    ColliderBuilder2D::Build(*this, isForced);
    SpawnPrefabs(isForced);
    // Last of all, because SpawnPrefabs picks its chunks by their dirty flag when the build isn't
    // forced.
    for (Layer* layer : layers) layer->ClearDirtyFlag();
    colorChannel->ClearDirtyFlag();
}

// Layers are matched by hash and not by position, so they keep their tiles when the definitions
// change order. A definition without a layer gets an empty one, and a layer without a definition
// drops out of the list.
void spkTileMap::InitDataStore() {
    std::vector<Ref<Layer>> matched;
    for (const LayerInfo* definition : data->Layers()) {
        auto found = std::ranges::find(layers, definition->hash, [](const Ref<Layer>& layer) { return layer->hash; });
        matched.push_back(found != layers.end()
                              ? *found
                              : New<Layer>(definition->hash, width, height, partitionSizeX, partitionSizeY));
    }
    layers = std::move(matched);
    if (!colorChannel) colorChannel = New<ColorChannel>(width, height, partitionSizeX, partitionSizeY);
}

static void CreateChunkObject(SpriteChunk* chunk, std::string name, const Layer& layer) {
    chunk->gameObject = GameObject::Create(std::move(name), layer.gameObject->transform());
    chunk->mesh = New<Mesh>();
    chunk->gameObject->AddComponent<MeshRenderer>()->mesh = chunk->mesh;
}

// Tiles of a floor are the deeper the further up they are.
static void Place(SpriteChunk* chunk, const spkTileMap& map, const Layer& layer, float lowered) {
    Vector3 position = map.data->GetTilePosition(chunk->startX, chunk->startY);
    // On such a map a chunk that starts at row 32 lies at z 32, less what it is lowered by.
    position.z = (map.isTombrelTilemap ? static_cast<float>(chunk->startY) : 0) - lowered;
    chunk->gameObject->transform()->SetLocalPosition(position);
    chunk->gameObject->SetLayer(layer.gameObject->Layer());
}

static void CreateChunks(const spkTileMap& map, const Layer& layer) {
    constexpr float kStep = 0.000001f;  // so that none lies exactly on another
    float lowered = 0;
    map.data->ForEachInOrder(layer.numColumns, layer.numRows, [&](int column, int row) {
        SpriteChunk* chunk = layer.GetChunk(column, row);
        if (chunk->IsEmpty()) {
            // A chunk that has lost its last tile gives up what an earlier build made for it.
            chunk->DestroyGameData();
        } else {
            if (!chunk->gameObject) CreateChunkObject(chunk, Format("Chunk {0} {1}", row, column), layer);
            Place(chunk, map, layer, lowered);
        }
        // Empty chunks count as well, so the offset depends only on the place in the drawing
        // order: the fourth chunk is lowered by 0.000003 whether or not the first three hold
        // tiles.
        lowered += kStep;
    });
}

void spkTileMap::CreateRenderData() {
    if (!renderData) {
        renderData = GameObject::Create(gameObject()->Name() + " Render Data");
        renderData->transform()->SetPosition(transform()->Position());
    }
    float depth = 0;
    for (size_t i = 0; i < layers.size(); ++i) {
        Layer& layer = *layers[i].Get();
        const LayerInfo& definition = *data->Layers()[i].Get();
        // The depth adds up, and the first layer's own z doesn't count: three layers with z 0.1
        // lie at 0, -0.1 and -0.2. With layersFixedZ each lies at its own -z instead. Empty layers
        // are added in before they are skipped, so the ones after them don't move.
        if (i > 0) depth -= definition.z;
        if (layer.NumActiveChunks() == 0) {
            layer.DestroyGameData();
            if (layer.gameObject) layer.gameObject->Destroy();
            continue;
        }
        if (!layer.gameObject) layer.gameObject = GameObject::Create(definition.name, renderData->transform());
        layer.gameObject->transform()->SetLocalPosition({0, 0, data->layersFixedZ ? -definition.z : depth});
        layer.gameObject->SetLayer(definition.engineLayer);
        CreateChunks(*this, layer);
    }
}

// Some layers of a floor are split by room, so that each room shows and hides its part.
void spkTileMap::CreateRoomChunks() {
    const DungeonData* floor = Floor();
    // Only the floor's main map is split by room.
    if (!floor || floor->tilemap != this) return;
    for (size_t i = 0; i < layers.size(); ++i) {
        Layer& layer = *layers[i].Get();
        const LayerInfo& definition = *data->Layers()[i].Get();
        for (SpriteChunk* chunk : layer.roomChunks) chunk->DestroyGameData();
        layer.roomChunks.clear();
        // A layer without active chunks has no object from CreateRenderData under which room
        // chunks could be made.
        if (!definition.overrideChunkable || layer.NumActiveChunks() == 0) continue;
        for (RoomHandler* room : floor->rooms) {
            IntVector2 start =
                room->area->basePosition + IntVector2(definition.overrideChunkXOffset, definition.overrideChunkYOffset);
            // A room at (10, 20) of size (8, 6) with an offset of (1, 0) gives a chunk from (11,
            // 20) to (19, 26).
            IntVector2 end = start + room->area->dimensions;
            Ref<SpriteChunk> chunk = New<SpriteChunk>(start.x, start.y, end.x, end.y);
            chunk->roomReference = room;
            layer.CreateOverrideChunk(chunk);
            layer.roomChunks.push_back(chunk);
            if (chunk->IsEmpty()) continue;
            CreateChunkObject(chunk, "Chunk_" + room->GetRoomName() + "_" + definition.name, layer);
            Place(chunk, *this, layer, 0);
            // Place sets a position relative to the layer, so the chunk moves to its room only
            // afterwards.
            chunk->gameObject->transform()->SetParent(room->hierarchyParent);
        }
    }
}

// Some tiles are objects. Those whose tile is still there outlive the build.
void spkTileMap::SpawnPrefabs(bool isForced) {
    // Numbers the new objects' names by tile id, across all layers of this build. It starts from
    // zero with each build.
    std::vector<int> counts(data->tilePrefabs.size());
    for (size_t i = 0; i < layers.size(); ++i) {
        if (data->Layers()[i]->skipMeshGeneration) continue;
        for (SpriteChunk* chunk : layers[i]->chunks)
            if (!chunk->IsEmpty() && (isForced || chunk->dirty)) SpawnPrefabsForChunk(chunk, counts);
    }
}

void spkTileMap::SpawnPrefabsForChunk(SpriteChunk* chunk, std::vector<int>& counts) const {
    // The old list is taken out and the new one filled from it. Whatever is still in the old one
    // at the end has lost its tile or has another prefab by now, and is destroyed.
    std::vector<TilemapPrefabInstance> earlier = std::exchange(chunk->tilePrefabs, {});
    Vector3 origin = data->GetTilePosition(chunk->startX, chunk->startY);
    for (int i = 0; i < static_cast<int>(chunk->spriteIds.size()); ++i) {
        int tile = BuilderUtil::GetTileFromRawTile(chunk->spriteIds[i]);
        GameObject* prefab = data->GetTilePrefab(tile);
        if (!prefab) continue;
        int count = ++counts[tile];
        // Tiles are stored row by row: in a chunk 32 wide that starts at x 64, index 35 is x 67 in
        // the second row.
        int x = chunk->startX + i % chunk->Width(), y = chunk->startY + i / chunk->Width();
        auto known = std::ranges::find_if(
            earlier, [&](const auto& e) { return e.x == x && e.y == y && e.prefab == prefab && e.instance; });
        TilemapPrefabInstance& kept = chunk->tilePrefabs.emplace_back();
        if (known != earlier.end()) {
            kept = *known;
            earlier.erase(known);
            // An instance that is kept is neither moved nor renamed, so changes the game made to
            // it survive.
            continue;
        }
        kept = {x, y, prefab, GameObject::Instantiate(prefab, chunk->gameObject->transform())};
        kept.instance->SetName(Format("{0} {1}", prefab->Name(), count));
        const TileInfo* info = data->GetTileInfoForSprite(tile);
        Vector3 offset = info && info->enablePrefabOffset ? prefab->transform()->LocalPosition() : Vector3();
        // The chunk's object already lies at the position of its first tile, so that is taken off
        // again.
        kept.instance->transform()->SetLocalPosition(data->GetTilePosition(x, y) - origin + offset);
    }
    for (const TilemapPrefabInstance& gone : earlier)
        if (gone.instance) gone.instance->Destroy();
}
