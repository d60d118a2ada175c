/*
 * Draws the goop of one manager as a mesh for each chunk of cells. SetDirty queues the chunks that
 * a changed cell touches, RebuildChunks takes a share of that queue at a time, and RebuildChunk
 * turns the living cells into quads. AppendQuad sets place and tile, then hands the four vertices
 * to ColorQuad for fire, frost and fading. The triangle indexes, texture coordinates and corner
 * bits all rely on one order of corners, so they have to change together. The shared fire and
 * electric particle systems are looked up here as well.
 */
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "render/ShaderCache.h"
#include "run/OrvikResources.h"
#include "world/effects/SharedParticles.h"
#include "world/goop/GoopDefinition.h"
#include "world/goop/GoopGrid.h"

// --- Tiles: the texture has 8 by 8 of them, so that puddles get round edges ---

namespace {
constexpr float kTileSize = 0.125f;

// From the lower left one.
struct Tile {
    uint8_t column, row;
    // Gives the corner in texture coordinates: column 3, row 0 becomes (0.375, 0).
    Vector2 Corner() const { return {column * kTileSize, row * kTileSize}; }
};

struct TileOfNeighbors {
    uint8_t neighbors;
    Tile tile;
};
constexpr TileOfNeighbors kTiles[] = {
    {62, {0, 0}},  {191, {3, 0}}, {254, {3, 0}}, {239, {3, 0}}, {251, {3, 0}}, {124, {4, 0}}, {31, {5, 0}},
    {241, {6, 0}}, {199, {7, 0}}, {14, {0, 1}},  {143, {1, 1}}, {238, {2, 1}}, {68, {2, 1}},  {102, {2, 1}},
    {204, {2, 1}}, {17, {2, 1}},  {51, {2, 1}},  {153, {2, 1}}, {221, {4, 1}}, {119, {5, 1}}, {56, {0, 2}},
    {187, {1, 2}}, {248, {2, 2}}, {60, {4, 2}},  {30, {5, 2}},  {225, {6, 2}}, {195, {7, 2}}, {0, {0, 3}},
    {131, {1, 3}}, {224, {2, 3}}, {227, {3, 3}}, {126, {4, 3}}, {63, {5, 3}},  {243, {6, 3}}, {231, {7, 3}},
    {253, {0, 4}}, {223, {1, 4}}, {127, {2, 4}}, {247, {3, 4}}, {249, {4, 4}}, {207, {5, 4}}, {252, {6, 4}},
    {159, {7, 4}}, {16, {0, 5}},  {4, {1, 5}},   {64, {2, 5}},  {1, {3, 5}},   {240, {4, 5}}, {135, {5, 5}},
    {120, {6, 5}}, {15, {7, 5}},
};
// The same tile that the table lists for a cell with no neighbours.
constexpr Tile kLonelyTile = {0, 3};
// For cells amid others; mostly the plain one.
constexpr Tile kCenterTiles[] = {{3, 0}, {3, 0}, {3, 0}, {3, 0}, {3, 0}, {0, 7}, {1, 7}, {2, 7}, {3, 7}};

// By all neighbours, else by those at the sides alone.
constexpr std::array<Tile, 256> kTileByNeighbors = [] {
    constexpr uint8_t kSides = 0xAA;
    // Pointers, so that null can mark a byte the table doesn't list; a default Tile would look
    // like the real one at {0, 0}.
    std::array<const Tile*, 256> known{};
    for (const TileOfNeighbors& entry : kTiles) known[entry.neighbors] = &entry.tile;
    std::array<Tile, 256> tiles{};
    for (int neighbors = 0; neighbors < 256; ++neighbors) {
        const Tile* tile = known[neighbors] ? known[neighbors] : known[neighbors & kSides];
        tiles[neighbors] = tile ? *tile : kLonelyTile;
    }
    return tiles;
}();

// Surrounded cells choose by a hash of their position, so that a rebuild gives them the same tile
// again. The hash has to stay below 1: 0.6 * 9 is 5.4 and gives entry 5, the first that isn't the
// plain one, while 1 would read past the end.
Tile TileOf(const GoopPositionData& cell) {
    if (!cell.IsSurrounded()) return kTileByNeighbors[cell.NeighborsAsInt];
    return kCenterTiles[static_cast<size_t>(cell.goopPosition.GetHashedRandomValue() * std::size(kCenterTiles))];
}
}  // namespace

// --- Chunks ---

// The borders of cells look different with the neighbours, so that those of other chunks count too.
void DeadlyDeadlyGoopManager::SetDirty(IntVector2 pos) {
    // The flag keeps a chunk from entering the queue twice, however many of its cells change.
    // Places without a chunk are passed over.
    auto mark = [this](IntVector2 cell) {
        Chunk* chunk = ChunkOf(cell);
        if (!chunk || chunk->isDirty) return;
        chunk->isDirty = true;
        m_dirtyChunks.push_back(chunk);
    };
    IntVector2 local(pos.x % kChunkCells, pos.y % kChunkCells);
    // -1 in the first column of the chunk, 1 in the last, 0 between them, which is also the step
    // to the chunk next door.
    int x = local.x == 0 ? -1 : local.x == kChunkCells - 1 ? 1 : 0;
    int y = local.y == 0 ? -1 : local.y == kChunkCells - 1 ? 1 : 0;
    mark(pos);
    if (x != 0) mark(pos + IntVector2(x, 0));
    if (y != 0) mark(pos + IntVector2(0, y));
    // Diagonal neighbours count for tiles and colours too, so a cell in the corner of a chunk can
    // mark four chunks.
    if (x != 0 && y != 0) mark(pos + IntVector2(x, y));
}

// A third of them in each frame.
void DeadlyDeadlyGoopManager::RebuildChunks() {
    // The test does the work as well: true means rebuilt and drops the chunk from the queue.
    // Nothing called from here may use SetDirty, which would add to the vector while it is being
    // walked.
    std::erase_if(m_dirtyChunks, [this](Chunk* chunk) {
        int number = chunk->position.y * m_chunkColumns + chunk->position.x;
        // Chunk 7 has its turn when the frame count leaves 1 on division by 3; until then it stays
        // queued and flagged.
        if (number % 3 != Time::FrameCount() % 3) return false;
        chunk->isDirty = false;
        RebuildChunk(*chunk);
        return true;
    });
}

void DeadlyDeadlyGoopManager::RebuildChunk(Chunk& chunk) {
    static std::vector<Vertex> s_vertices;
    static std::vector<int> s_triangles;
    // An empty chunk gives up its object. The pointer has to be cleared with it, since null is
    // what makes a later rebuild call MakeRenderer.
    if (chunk.cellCount == 0) {
        if (chunk.renderer) chunk.renderer->gameObject()->Destroy();
        chunk.renderer = nullptr;
        return;
    }
    if (!chunk.renderer) MakeRenderer(chunk);
    // The vector was moved from in the last call; clearing it gives it a known state again.
    s_vertices.clear();
    // Negative indexes stand for places without a cell. Cells whose life has run out get no quad
    // either, even if they are still listed.
    for (int index : chunk.cells)
        if (index >= 0 && m_cells[index].remainingLifespan > 0) AppendQuad(m_cells[index], chunk, s_vertices);
    int corners = static_cast<int>(s_vertices.size());
    // The index pattern is the same for each chunk, so the list only grows, to the size of the
    // largest chunk so far. With 12 indexes there, two quads are covered and the next one starts
    // at corner 8.
    for (int first = static_cast<int>(s_triangles.size()) / 6 * 4; first < corners; first += 4)
        s_triangles.insert(s_triangles.end(), {first, first + 1, first + 2, first + 3, first + 2, first + 1});
    Mesh* mesh = chunk.renderer->mesh;
    // Emptied first, so that old triangles never point past the end of a shorter list of vertices.
    mesh->SetTriangles({});
    mesh->SetVertices(std::move(s_vertices));
    mesh->SetTriangles(std::span(s_triangles).first(static_cast<size_t>(corners) / 4 * 6));
}

void DeadlyDeadlyGoopManager::MakeRenderer(Chunk& chunk) {
    // Made once and used by all chunks of this manager, so later changes to these fields of the
    // definition don't reach it.
    if (!m_material) {
        m_material = New<Material>(ShaderCache::Acquire("Orvik/GoopShader"));
        if (goopDefinition->goopTexture) {
            m_material->SetTexture("_MainTex", goopDefinition->goopTexture);
            m_material->SetTexture("_WorldTex", goopDefinition->worldTexture);
        }
        if (goopDefinition->isOily) m_material->SetFloat("_OilGoop", 1);
        if (goopDefinition->usesOverrideOpaqueness)
            m_material->SetFloat("_OpaquenessMultiply", goopDefinition->overrideOpaqueness);
    }
    // The object stands at the lower left of its chunk, and AppendQuad subtracts the same product
    // to get local positions.
    IntVector2 floorCell = chunk.position * CHUNK_SIZE;
    GameObject* object = GameObject::Create(
        Format("goop_{}_chunk_{}_{}", goopDefinition->Name(), chunk.position.x, chunk.position.y), transform());
    object->transform()->SetPosition(ToVector3ZisY(floorCell.ToVector2(), goopDepth));
    chunk.renderer = object->AddComponent<MeshRenderer>();
    chunk.renderer->mesh = New<Mesh>();
    chunk.renderer->sharedMaterials = {m_material};
}

// --- Cells ---

// On the floor, or upright on the face of a wall.
void DeadlyDeadlyGoopManager::AppendQuad(const GoopPositionData& cell, const Chunk& chunk,
                                         std::vector<Vertex>& vertices) const {
    Vector2 world = GoopGrid::CornerOf(cell.goopPosition);
    Vector2 local = world - (chunk.position * CHUNK_SIZE).ToVector2();
    float depth = local.y, depthStep = GOOP_GRID_SIZE;
    const CellData* floorCell = GetCell(world);
    // On a wall the depth falls as the quad rises, mirrored at the start of the row. At world y
    // 10.25, in a chunk that starts at 0, it begins at 9.75 rather than 10.25.
    if (floorCell && !floorCell->forceDisallowGoop && floorCell->IsLowerFaceWall()) {
        float row = std::floor(world.y);
        depth = row - (world.y - row) - static_cast<float>(chunk.position.y * CHUNK_SIZE);
        depthStep = -GOOP_GRID_SIZE;
    }
    Vector2 tile = TileOf(cell).Corner();
    size_t first = vertices.size();
    vertices.resize(first + 4);
    for (int i = 0; i < 4; ++i) {
        // For i from 0 to 3: lower left, lower right, upper left, upper right.
        auto right = static_cast<float>(i % 2), up = static_cast<float>(i / 2);
        Vertex& vertex = vertices[first + i];
        vertex.position = {local.x + right * GOOP_GRID_SIZE, local.y + up * GOOP_GRID_SIZE, depth + up * depthStep};
        vertex.uv = tile + Vector2(right, up) * kTileSize;
    }
    ColorQuad(cell, &vertices[first]);
}

void DeadlyDeadlyGoopManager::ColorQuad(const GoopPositionData& cell, Vertex* quad) const {
    // The corners, as bits, that each neighbour touches: lower left, lower right, upper left, upper right.
    static constexpr std::array<uint8_t, 8> kTouchedCorners = {12, 8, 10, 2, 3, 1, 5, 4};
    const GoopDefinition& goop = *goopDefinition;
    // For goop that can freeze, the state of the cell decides alone and usesWorldTextureByDefault
    // is not read.
    bool showsWorld = goop.CanBeFrozen ? cell.IsFrozen : goop.usesWorldTextureByDefault;
    Color32 own = cell.IsOnFire ? goop.fireColor32 : goop.baseColor32;

    uint8_t besideFire = 0, besideFrost = 0;
    // A burning cell skips the search, so that its corners all keep the fire colour.
    for (int i = 0; i < 8 && !cell.IsOnFire; ++i) {
        const GoopPositionData* neighbor =
            cell.HasNeighbor(i) ? Find(cell.goopPosition + IntVector2::CardinalsAndOrdinals()[i]) : nullptr;
        // The order of the table has to match CardinalsAndOrdinals. Its first entry, 12, has bits
        // 2 and 3 set: the two upper corners.
        if (neighbor && neighbor->IsOnFire) besideFire |= kTouchedCorners[i];
        if (neighbor && neighbor->IsFrozen) besideFrost |= kTouchedCorners[i];
    }
    // A frozen cell beside fire keeps the base colour at the corners that the fire doesn't touch.
    if (!cell.IsOnFire && besideFire == 0 && cell.IsFrozen) own = goop.frozenColor32;
    // Fire wins over frost for the whole quad, and a frozen cell needs no hint of frost to come.
    if (besideFire != 0 || cell.IsFrozen) besideFrost = 0;

    // With 0.5 seconds left of a fadePeriod of 2, life is 0.25 and the colour is still three
    // quarters fadeColor32. A period of 0 means no fading and avoids the division.
    float life = Mathf::Clamp01(goop.fadePeriod > 0 ? cell.remainingLifespan / goop.fadePeriod : 1);
    for (int i = 0; i < 4; ++i) {
        Color32 color = besideFire >> i & 1 ? goop.igniteColor32 : besideFrost >> i & 1 ? goop.prefreezeColor32 : own;
        quad[i].color = life < 1 ? Color32(Color::Lerp(goop.fadeColor32, color, life)) : color;
        // The second coordinates carry the share of the world texture: none, half beside frost, or
        // all of it.
        quad[i].uv2 = {besideFrost >> i & 1 ? 0.5f : showsWorld ? 1.0f : 0.0f, 0};
    }
}

// --- Particles, which all kinds share ---

void DeadlyDeadlyGoopManager::InitializeParticleSystems() {
    // Without a definition the ordinary fire is used. Green fire has three systems of its own,
    // while the electric one is the same for both.
    bool isGreen = goopDefinition && goopDefinition->UsesGreenFire;
    std::string name = isGreen ? "_Green" : "", original = isGreen ? "_green" : "_raw";
    m_fireSystem = SharedParticles::Find("Tombrel_Fire_Main" + name, "Tombrel_Fire_Main" + original);
    m_fireIntroSystem = SharedParticles::Find("Tombrel_Fire_Intro" + name, "Tombrel_Fire_Intro" + original);
    m_fireOutroSystem = SharedParticles::Find("Tombrel_Fire_Outro" + name, "Tombrel_Fire_Outro" + original);
    m_elecSystem = SharedParticles::Find("Tombrel_Elec", "Tombrel_Elec_raw");
}
