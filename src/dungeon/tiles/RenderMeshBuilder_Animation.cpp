/*
 * Gives the animated tiles of a map objects of their own, apart from the still mesh of their
 * chunk. A chunk is read once to find the materials of its animated tiles, then once more for each
 * of these, which yields one object with a mesh and an animator. Each animated tile gets a manager
 * that knows where its vertices start in that mesh. A manager either stands in the animator's list
 * or hangs on another one that it follows. SpawnAnimatedTiles decides which chunks are renewed and
 * destroys their old objects first.
 */
#include "dungeon/cells/DungeonData.h"
#include "dungeon/tiles/BuilderUtil.h"
#include "dungeon/tiles/RenderMeshBuilder.h"
#include "dungeon/tiles/SpriteChunk.h"
#include "dungeon/tiles/TileQuad.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Random.h"
#include "render/IndexNeighborDependency.h"
#include "render/TilesetIndexMetadata.h"
#include "render/spkSpriteCollectionData.h"
#include "world/effects/SPKTilemapChunkAnimator.h"
#include "world/effects/TileVFXManager.h"
#include "world/effects/TilemapAnimatorTileManager.h"

namespace {
using Tiles = std::vector<Ref<TilemapAnimatorTileManager>>;

// Makes the animated tiles of one chunk: a mesh for each material that any of them uses.
class AnimatedChunk {
public:
    AnimatedChunk(const spkTileMap& map, const Layer& layer, const LayerInfo& definition, SpriteChunk& chunk)
        : m_map(map),
          m_layer(layer),
          m_definition(definition),
          m_chunk(chunk),
          m_collection(*map.SpriteCollectionInst()),
          m_floor(map.Floor()) {}

    void Spawn();

private:
    const spkSpriteDefinition* SpriteOf(int rawTile) const;
    // With the raw value and the cell of each tile.
    template <class Visit>
    void ForEachTile(Visit visit) const;
    void SpawnWith(Material* material);
    void AddTile(const spkSpriteDefinition& sprite, int rawTile, IntVector2 cell);
    void Link(TilemapAnimatorTileManager* tile);
    void AddQuad(const spkSpriteDefinition& sprite, int rawTile, IntVector2 cell);
    void CreateObject(Material* material);

    const spkTileMap& m_map;
    const Layer& m_layer;
    const LayerInfo& m_definition;
    SpriteChunk& m_chunk;
    spkSpriteCollectionData& m_collection;
    const DungeonData* m_floor;

    // Of the material that is being gone through.
    Tiles m_tiles;
    std::vector<Vertex> m_vertices;
    std::vector<int> m_triangles;
    bool m_isOnFaceWall = false;
};

const spkSpriteDefinition* AnimatedChunk::SpriteOf(int rawTile) const {
    int tile = BuilderUtil::GetTileFromRawTile(rawTile);
    // Negative means that there is no tile, which is common and not worth a message; an index past
    // the end is logged.
    if (tile < 0) return nullptr;
    if (tile < static_cast<int>(m_collection.spriteDefinitions.size())) return &m_collection.spriteDefinitions[tile];
    Log::Message("{0} tile is oob", tile);
    return nullptr;
}

template <class Visit>
void AnimatedChunk::ForEachTile(Visit visit) const {
    for (int y = 0; y < m_chunk.Height(); ++y)
        for (int x = 0; x < m_chunk.Width(); ++x) {
            int rawTile = m_chunk.spriteIds[y * m_chunk.Width() + x];
            const spkSpriteDefinition* sprite = SpriteOf(rawTile);
            // Tiles without metadata are left out here, so visitors may read it without a test.
            if (sprite && sprite->metadata) visit(*sprite, rawTile, IntVector2(m_chunk.startX + x, m_chunk.startY + y));
        }
}

void AnimatedChunk::Spawn() {
    std::vector<Material*> materials;
    ForEachTile([&](const spkSpriteDefinition& sprite, int, IntVector2) {
        // Only animated tiles bring in a material, and each material is listed once, in the order
        // in which it is first met.
        if (sprite.metadata->usesAnimSequence && std::ranges::count(materials, sprite.materialInst.Get()) == 0)
            materials.push_back(sprite.materialInst);
    });
    for (Material* material : materials) SpawnWith(material);
}

void AnimatedChunk::SpawnWith(Material* material) {
    // What the material before has gathered must go, or its tiles would turn up again in this
    // mesh.
    m_tiles.clear();
    m_vertices.clear();
    m_triangles.clear();
    m_isOnFaceWall = false;
    ForEachTile([&](const spkSpriteDefinition& sprite, int rawTile, IntVector2 cell) {
        if (sprite.materialInst != material) return;
        if (sprite.metadata->usesAnimSequence) AddTile(sprite, rawTile, cell);
        // This applies to still tiles of the material as well. A chance of 0.25 lets about one
        // tile in four through.
        if (sprite.metadata->usesPerTileVFX && Random::Value() < sprite.metadata->tileVFXChance)
            TileVFXManager::Instance()->RegisterCellVFX(cell, sprite.metadata);
    });
    CreateObject(material);
}

void AnimatedChunk::AddTile(const spkSpriteDefinition& sprite, int rawTile, IntVector2 cell) {
    // Has to be made before AddQuad, while the vertex count is still the index of the tile's own
    // first vertex: 8 for the third tile of a material.
    Ref<TilemapAnimatorTileManager> tile =
        New<TilemapAnimatorTileManager>(&m_collection, BuilderUtil::GetTileFromRawTile(rawTile), sprite.metadata.Get(),
                                        static_cast<int>(m_vertices.size()), static_cast<int>(sprite.uvs.size()));
    tile->worldPosition = cell;
    SPKTilemapChunkAnimator::PositionToAnimatorMap[cell].push_back(tile);
    Link(tile);
    AddQuad(sprite, rawTile, cell);
}

// A tile that another one needs beside it follows that one.
void AnimatedChunk::Link(TilemapAnimatorTileManager* tile) {
    // Only tiles of the same material that follow no other are searched, and the first that fits
    // wins. Tiles come row by row with x rising, so a follower must come after its leader: one at
    // (4, 7) that needs a neighbour in direction (1, 0) takes on the tile at (5, 7).
    for (TilemapAnimatorTileManager* earlier : m_tiles) {
        const auto* dependencies = m_collection.GetDependencies(earlier->associatedSpriteId);
        if (!dependencies) continue;
        for (const IndexNeighborDependency* dependency : *dependencies) {
            IntVector2 direction = DungeonData::GetIntVector2FromDirection(dependency->neighborDirection);
            if (earlier->worldPosition + direction != tile->worldPosition) continue;
            earlier->linkedManagers.emplace_back(tile);
            return;
        }
    }
    // Followers don't get here: they are reached through their leader, and can't lead others.
    m_tiles.emplace_back(tile);
}

void AnimatedChunk::AddQuad(const spkSpriteDefinition& sprite, int rawTile, IntVector2 cell) {
    TileQuad quad(*m_map.data, sprite, rawTile);
    IntVector2 onFloor =
        cell + IntVector2(RenderMeshBuilder::CurrentCellXOffset, RenderMeshBuilder::CurrentCellYOffset);
    TileDepth depth = m_floor ? TileDepth(*m_floor, onFloor, m_definition, true) : TileDepth();
    // The bounds are checked first, with a margin of one cell, so that the wall test isn't asked
    // about cells at or past the edge.
    bool isFaceWall = m_floor && m_floor->CheckInBounds(onFloor, 1) && m_floor->isAnyFaceWall(onFloor.x, onFloor.y);
    // The two rows of a face together run from 0 to 1: the lower row has 0 at its bottom corners
    // and 0.5 at its top ones, the upper row 0.5 and 1.
    float height = isFaceWall && m_floor->isFaceWallHigher(onFloor.x, onFloor.y) ? 0.5f : 0;
    Vector3 position =
        m_map.data->GetTilePosition(cell.x, cell.y) - m_map.data->GetTilePosition(m_chunk.startX, m_chunk.startY);
    int first = static_cast<int>(m_vertices.size());
    for (int i = 0; i < 4; ++i) {
        Vertex& vertex = m_vertices.emplace_back();
        vertex.position = quad.Place(i, position, depth);
        // Shaders read how far up the wall a corner is.
        vertex.color = isFaceWall ? Color(0, height + (i < 2 ? 0 : 0.5f), 1, 1) : Color::Black();
        vertex.uv = sprite.uvs[i];
    }
    for (int index : quad.triangles) m_triangles.push_back(first + index);
    // One such tile is enough to decide the layer of the whole object in CreateObject.
    m_isOnFaceWall |= isFaceWall;
}

void AnimatedChunk::CreateObject(Material* material) {
    GameObject* object = GameObject::Create("anim chunk data", m_layer.gameObject->transform());
    m_chunk.animatedTiles.emplace_back(object);
    int layer = m_definition.engineLayer;
    // The floor goes on under the foot of a wall, and stays below what lies on it.
    bool mayCastShadow =
        layer != Layers::Unfaded && layer != Layers::OcclusionRenderPartition && layer != Layers::BG_Nonsense;
    object->SetLayer(m_isOnFaceWall && mayCastShadow ? Layers::ShadowCaster : layer);
    Vector3 position = m_map.data->GetTilePosition(m_chunk.startX, m_chunk.startY);
    // The vertices are relative to the chunk's first cell, so the object has to stand there. Its z
    // is taken from y as well, so chunks further up get a greater z.
    object->transform()->SetLocalPosition({position.x, position.y, position.y});

    MeshRenderer* renderer = object->AddComponent<MeshRenderer>();
    renderer->mesh = New<Mesh>();
    renderer->mesh->SetVertices(std::move(m_vertices));
    renderer->mesh->SetTriangles(m_triangles);
    renderer->SetSharedMaterial(material);
    // The offset counts from the shared material's queue, but is written through OwnMaterial: a
    // queue of 3000 with an offset of 5 gives 3005.
    if (m_definition.renderQueueOffset != 0)
        renderer->OwnMaterial()->queue = material->RenderQueue() + m_definition.renderQueueOffset;
    // Comes last, as it takes the list of managers away and needs the mesh with its vertices in
    // place.
    object->AddComponent<SPKTilemapChunkAnimator>()->Initialize(std::move(m_tiles), renderer->mesh);
}
}  // namespace

void RenderMeshBuilder::SpawnAnimatedTiles(spkTileMap* map, bool isForced) {
    for (size_t i = 0; i < map->layers.size(); ++i) {
        const LayerInfo& definition = *map->data->Layers()[i].Get();
        // Tiles of layers that may not animate are already part of the still mesh, and would be
        // drawn twice.
        if (definition.skipMeshGeneration || definition.ForceNonAnimating) continue;
        for (SpriteChunk* chunk : map->layers[i]->chunks) {
            if (!isForced && !chunk->dirty) continue;
            // Done even if the chunk is empty by now, so that no animated tile outlives the tiles
            // it was made from.
            chunk->DestroyAnimatedTiles();
            if (!chunk->IsEmpty()) AnimatedChunk(*map, *map->layers[i].Get(), definition, *chunk).Spawn();
        }
    }
}
