/*
 * Turns the sprite ids of a tile map's chunks into meshes, one for a chunk, with a submesh for
 * each material that has tiles there. A LayerMesher serves one whole layer: BuildLayer takes the
 * chunks of rooms first and the ordinary chunks after them, and on a Tombrel map the mesher
 * remembers which cells are drawn already, so that the latter leave them out. Build does one layer
 * a frame. The static cell offsets are read the whole time, so they must keep their values until
 * the routine has ended.
 */
#include "dungeon/tiles/RenderMeshBuilder.h"

#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/BuilderUtil.h"
#include "dungeon/tiles/ColorChannel.h"
#include "dungeon/tiles/SpriteChunk.h"
#include "dungeon/tiles/TileQuad.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/Renderers.h"
#include "engine/math/Mathf.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSpriteCollectionData.h"

namespace {
// Chunks that are further from all rooms, in cells, are never seen.
constexpr float kFarthestFromRoom = 15;

// Puts the tiles of one layer into the meshes of its chunks.
class LayerMesher {
public:
    LayerMesher(const spkTileMap& map, const LayerInfo& layer)
        : m_map(map),
          m_data(*map.data),
          m_layer(layer),
          m_collection(*map.SpriteCollectionInst()),
          m_floor(map.Floor()),
          m_isDrawn(map.width * map.height) {}

    bool IsIrrelevantToGameplay(const SpriteChunk& chunk) const;
    void Build(SpriteChunk& chunk);

private:
    const spkSpriteDefinition* SpriteToDraw(int rawTile) const;
    bool MayDraw(const SpriteChunk& chunk, IntVector2 cell);
    void AddTile(const spkSpriteDefinition& sprite, int rawTile, IntVector2 cell, Vector3 position);
    std::array<Color32, 4> TileColors(const spkSpriteDefinition& sprite, const TileQuad& quad, IntVector2 cell) const;

    const spkTileMap& m_map;
    const spkTileMapData& m_data;
    const LayerInfo& m_layer;
    const spkSpriteCollectionData& m_collection;
    const DungeonData* m_floor;
    std::vector<bool> m_isDrawn;  // by a room's chunk, so that the part of the map leaves the cell out

    // Of the chunk that is being built.
    std::vector<Vertex> m_vertices;
    std::vector<std::vector<int>> m_triangles;  // by material
    std::vector<Material*> m_materials;
};

// One cell close enough to a room keeps the whole chunk. Cells that come back null don't count, so
// a chunk that lies wholly off the floor is left out. Without a floor there are no distances to go
// by, and nothing is left out.
bool LayerMesher::IsIrrelevantToGameplay(const SpriteChunk& chunk) const {
    if (!m_floor) return false;
    for (int x = chunk.startX; x < chunk.endX; ++x)
        for (int y = chunk.startY; y < chunk.endY; ++y) {
            const CellData* cell = m_floor->GetCellSafe(x + RenderMeshBuilder::CurrentCellXOffset,
                                                        y + RenderMeshBuilder::CurrentCellYOffset);
            if (cell && cell->distanceFromNearestRoom <= kFarthestFromRoom) return false;
        }
    return true;
}

// Null for an index outside the collection, for a tile that has a prefab, and for an animated one,
// which SpawnAnimatedTiles takes care of. That method skips layers with ForceNonAnimating, so
// their animated tiles are drawn here as still ones.
const spkSpriteDefinition* LayerMesher::SpriteToDraw(int rawTile) const {
    int tile = BuilderUtil::GetTileFromRawTile(rawTile);
    bool isSprite = tile >= 0 && tile < static_cast<int>(m_collection.spriteDefinitions.size());
    if (!isSprite || m_data.GetTilePrefab(tile)) return nullptr;
    const spkSpriteDefinition& sprite = m_collection.spriteDefinitions[tile];
    bool isAnimated = sprite.metadata && sprite.metadata->usesAnimSequence && !m_layer.ForceNonAnimating;
    return isAnimated ? nullptr : &sprite;
}

// Asking changes the answer: on a Tombrel map the first call that gets past the checks claims the
// cell, and later calls for the same cell return false. Ask once for each tile that is really to
// be drawn.
bool LayerMesher::MayDraw(const SpriteChunk& chunk, IntVector2 cell) {
    if (!m_map.isTombrelTilemap) return true;
    IntVector2 offset(m_layer.overrideChunkXOffset, m_layer.overrideChunkYOffset);
    if (chunk.roomReference && !chunk.roomReference->ContainsPosition(cell - offset)) return false;
    // Without this, a cell past the right edge would be taken for one in the next row: with a
    // width of 100, (100, 2) would give place 300, which belongs to (0, 3).
    if (cell.x >= m_map.width || cell.y >= m_map.height) return false;
    size_t place = cell.y * m_map.width + cell.x;
    bool isDrawn = m_isDrawn[place];
    m_isDrawn[place] = true;
    return !isDrawn;
}

std::array<Color32, 4> LayerMesher::TileColors(const spkSpriteDefinition& sprite, const TileQuad& quad,
                                               IntVector2 cell) const {
    std::array<Color32, 4> colors;
    colors.fill(Color::Black());
    const ColorChannel& channel = *m_map.colorChannel;
    int place;
    const ColorChannel::Chunk* chunk =
        m_layer.useColor ? channel.FindChunkAndCoordinate(cell.x, cell.y, place) : nullptr;
    // The place is only filled in by the search, so it must not be read when there is no chunk.
    // The tile then stays black.
    if (!chunk || chunk->colors.empty()) return colors;
    Vector3 center = sprite.untrimmedBoundsDataCenter, size = m_data.tileSize;
    for (int i = 0; i < 4; ++i) {
        Color32 override = chunk->colorOverrides[place][i];
        // Turns the corner's position into its share of the full tile, so that a trimmed sprite
        // gets the colours of the part it covers. A corner 4 to the right of the centre of a tile
        // 16 wide gives 4 / 16 + 0.5 = 0.75.
        float fractionX = Mathf::Clamp01((quad.corners[i].x - center.x) / size.x + 0.5f);
        float fractionY = Mathf::Clamp01((quad.corners[i].y - center.y) / size.y + 0.5f);
        bool isOverridden = m_map.isTombrelTilemap && override != Color32(channel.clearColor);
        colors[i] = isOverridden ? override : Color32(channel.Interpolate(*chunk, place, fractionX, fractionY));
    }
    return colors;
}

void LayerMesher::AddTile(const spkSpriteDefinition& sprite, int rawTile, IntVector2 cell, Vector3 position) {
    TileQuad quad(m_data, sprite, rawTile);
    IntVector2 offset(RenderMeshBuilder::CurrentCellXOffset, RenderMeshBuilder::CurrentCellYOffset);
    TileDepth depth = m_floor ? TileDepth(*m_floor, cell + offset, m_layer) : TileDepth();
    std::array<Color32, 4> colors = TileColors(sprite, quad, cell);
    // So that a pixel right on the edge doesn't show what lies beside the sprite.
    constexpr float kInset = 1 / 512.0f;
    const Vector2 middle = (sprite.uvs[0] + sprite.uvs[3]) / 2;
    int first = static_cast<int>(m_vertices.size());
    for (int i = 0; i < 4; ++i) {
        Vertex& vertex = m_vertices.emplace_back();
        vertex.position = quad.Place(i, position, depth);
        // Place works the floor's depth into z; other maps keep the depth of the quad itself.
        if (!m_map.isTombrelTilemap) vertex.position.z = quad.corners[i].z;
        vertex.color = colors[i];
        vertex.uv = Vector2::Lerp(sprite.uvs[i], middle, kInset);
    }
    // The quad counts its corners from 0, the mesh from its first vertex. The fifth tile starts at
    // vertex 16, so its corner 2 becomes index 18.
    for (int index : quad.triangles) m_triangles[sprite.materialId].push_back(first + index);
    m_materials[sprite.materialId] = sprite.materialInst;
}

void LayerMesher::Build(SpriteChunk& chunk) {
    // The buffers are shared by all chunks of the layer, and the vertices were moved away by the
    // chunk before.
    m_vertices.clear();
    m_triangles.assign(m_collection.materials.size(), {});
    m_materials.assign(m_collection.materials.size(), nullptr);
    // Vertices are relative to the chunk's first cell.
    Vector3 origin = m_data.GetTilePosition(chunk.startX, chunk.startY);
    m_data.ForEachInOrder(chunk.Width(), chunk.Height(), [&](int x, int y) {
        int rawTile = chunk.spriteIds[y * chunk.Width() + x];
        IntVector2 cell(chunk.startX + x, chunk.startY + y);
        const spkSpriteDefinition* sprite = SpriteToDraw(rawTile);
        // The sprite has to be tested first. Otherwise an empty cell in a room's chunk would claim
        // the place, and the ordinary chunk would leave its tile out.
        if (sprite && MayDraw(chunk, cell))
            AddTile(*sprite, rawTile, cell, m_data.GetTilePosition(cell.x, cell.y) - origin);
    });

    MeshRenderer* renderer = chunk.gameObject->GetComponent<MeshRenderer>();
    renderer->sharedMaterials.clear();
    chunk.mesh->Clear();
    chunk.mesh->SetVertices(std::move(m_vertices));
    for (size_t i = 0; i < m_triangles.size(); ++i) {
        // Materials without tiles get no submesh. The next submesh number is the count of
        // materials added so far, which keeps both lists in step: tiles of materials 0 and 3
        // become submeshes 0 and 1.
        if (m_triangles[i].empty()) continue;
        chunk.mesh->SetTriangles(m_triangles[i], static_cast<int>(renderer->sharedMaterials.size()));
        renderer->sharedMaterials.push_back(m_materials[i]);
    }
    Renderers::KeepBounds(renderer);
}

void BuildPartition(LayerMesher& mesher, const spkTileMap& map, const LayerInfo& layer, SpriteChunk& chunk) {
    if (chunk.mesh) {
        // Comes before the tests below, so that a chunk which has become empty doesn't go on
        // showing its old tiles.
        chunk.mesh->Clear();
        Renderers::KeepBounds(chunk.gameObject->GetComponent<MeshRenderer>());
    }
    if (chunk.IsEmpty() || layer.skipMeshGeneration || mesher.IsIrrelevantToGameplay(chunk)) return;
    mesher.Build(chunk);
    if (!map.data->useSortingLayers) return;
    MeshRenderer* renderer = chunk.gameObject->GetComponent<MeshRenderer>();
    renderer->sortingLayer = ParseEnum<SortingLayer>(layer.sortingLayerName).value_or(SortingLayer::Default);
    renderer->sortingOrder = layer.sortingOrder;
}

void BuildLayer(const spkTileMap& map, const Layer& layer, const LayerInfo& definition, bool isForced) {
    LayerMesher mesher(map, definition);
    // These are built even when nothing has changed, because doing so also marks their cells as
    // drawn for the loop below.
    for (SpriteChunk* chunk : layer.roomChunks)
        if (!chunk->IsEmpty()) mesher.Build(*chunk);
    for (SpriteChunk* chunk : layer.chunks) {
        int corner;
        const ColorChannel::Chunk* colors =
            map.colorChannel->FindChunkAndCoordinate(chunk->startX, chunk->startY, corner);
        // Neither dirty flag is cleared here; SpawnAnimatedTiles goes by the chunk's flag too.
        if (isForced || chunk->dirty || (colors && colors->isDirty)) BuildPartition(mesher, map, definition, *chunk);
    }
}
}  // namespace

Routine RenderMeshBuilder::Build(Ref<spkTileMap> map, bool isForced) {
    // Layers and their definitions are matched by index, so both lists must have the same order.
    for (size_t i = 0; i < map->layers.size(); ++i) {
        if (map->layers[i]->NumActiveChunks() > 0)
            BuildLayer(*map.Get(), *map->layers[i].Get(), *map->data->Layers()[i].Get(), isForced);
        co_await NextFrame();
    }
}
