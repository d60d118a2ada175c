#include "physics/TileGrid.h"

#include "dungeon/cells/DungeonData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTileMap.h"
#include "render/spkTileMapData.h"
#include "run/GameManager.h"

namespace {
constexpr int kCellSize = 16;  // in pixels
constexpr const char* kLayerName = "Collision Layer";

// Collects the colliders of one cell. Places are in pixels from its lower left corner.
class TileBuilder {
public:
    explicit TileBuilder(IntVector2 cell) : m_pixel(cell * kCellSize) {}

    PixelCollider& AddBox(CollisionLayer layer, int x, int y, int width, int height) {
        PixelCollider& collider = Add(layer);
        collider.RegenerateFromManual(Origin(), {x, y}, {width, height});
        return collider;
    }
    void AddLine(CollisionLayer layer, IntVector2 left, IntVector2 right) {
        Add(layer).RegenerateFromLine(Origin(), left, right);
    }
    void AddSprite(const spkSpriteDefinition& sprite) {
        if (sprite.IsTileSquare())
            AddBox(sprite.collisionLayer, 0, 0, kCellSize, kCellSize);
        else
            Add(sprite.collisionLayer).RegenerateFrom3dCollider(sprite.colliderVertices, m_pixel);
    }
    std::vector<Ref<PixelCollider>>& Colliders() { return m_colliders; }

private:
    Vector2 Origin() const { return PhysicsEngine::PixelToUnit(m_pixel); }
    PixelCollider& Add(CollisionLayer layer) {
        Ref<PixelCollider> collider = New<PixelCollider>();
        collider->CollisionLayer = layer;
        collider->IsTileCollider = true;
        m_colliders.push_back(collider);
        return *collider;
    }

    IntVector2 m_pixel;
    std::vector<Ref<PixelCollider>> m_colliders;
};

// Where the top of a wall hides the floor behind it. A diagonal wall reaches into the cell below.
void AddTopWallBlockers(TileBuilder& tile, DiagonalWallType diagonal) {
    using enum CollisionLayer;
    bool isSouthWest = diagonal == DiagonalWallType::SOUTHWEST;
    if (!isSouthWest && diagonal != DiagonalWallType::SOUTHEAST) {
        tile.AddBox(EnemyBlocker, 0, 0, 16, 12);
        tile.AddBox(EnemyBulletBlocker, 0, 0, 16, 14);
        tile.AddBox(PlayerBlocker, 0, 0, 16, 8);
        return;
    }
    tile.AddBox(EnemyBlocker, 0, -16, 16, 28);
    auto addSlope = [&](CollisionLayer layer, int low, int high) {
        tile.AddLine(layer, {0, isSouthWest ? high : low}, {15, isSouthWest ? low : high});
        tile.AddBox(layer, 0, -16, 16, 16 + low);
    };
    addSlope(EnemyBulletBlocker, -2, 13);
    addSlope(HighObstacle, -8, 7);
}

// The posts at the lower corners of a wall's face stop bullets that come up from the side, and send them down again.
void AddCornerPosts(TileBuilder& tile, const DungeonData& cells, IntVector2 cell) {
    auto addPost = [&](int x, auto isFromSide, auto isSideNormal) {
        PixelCollider& post = tile.AddBox(CollisionLayer::BulletBlocker, x, 6, 3, 10);
        post.DirectionIgnorer = [=](IntVector2 move) { return !isFromSide(move.x) || move.y < 1; };
        post.NormalModifier = [=](Vector2 normal) { return isSideNormal(normal.x) ? Vector2::Down() : normal; };
    };
    auto isNegative = [](auto value) { return value < 0; };
    auto isPositive = [](auto value) { return value > 0; };
    if (!cells.isWall(cell.x - 1, cell.y)) addPost(0, isNegative, isPositive);
    if (!cells.isWall(cell.x + 1, cell.y)) addPost(13, isPositive, isNegative);
}
}  // namespace

const Ref<PhysicsEngineTile> TileGrid::s_nothing =
    New<PhysicsEngineTile>(std::vector<Ref<PixelCollider>>(), 0, 0, kLayerName);

void TileGrid::Use(const DungeonData* cells, spkTileMap* tileMap) {
    int width = cells && tileMap ? cells->Width() : 0, height = cells && tileMap ? cells->Height() : 0;
    if (m_cells.operator->() == cells && m_tileMap.operator->() == tileMap && m_width == width && m_height == height)
        return;
    m_cells = cells;
    m_tileMap = tileMap;
    m_width = width;
    m_height = height;
    Clear();
}

void TileGrid::Clear() {
    m_tiles.assign(static_cast<size_t>(m_width) * m_height, nullptr);
    m_solidCells.assign(m_tiles.size(), 0);
    for (int y = 0; y < m_height; ++y)
        for (int x = 0; x < m_width; ++x) CountSolidCell(x, y, 1);
}

void TileGrid::CountSolidCell(int x, int y, int change) {
    for (int row = std::max(0, y - kBlockSize + 1); row <= y; ++row)
        for (int column = std::max(0, x - kBlockSize + 1); column <= x; ++column)
            m_solidCells[row * m_width + column] += change;
}

bool TileGrid::AreEmpty(IntVector2 first, IntVector2 last) const {
    for (int y = first.y; y <= std::min(last.y, m_height - 1); ++y)
        for (int x = first.x; x <= std::min(last.x, m_width - 1); ++x)
            if (m_tiles[y * m_width + x].Identity() != s_nothing.Identity()) return false;
    return true;
}

void TileGrid::ForgetTile(int x, int y) {
    if (x < 0 || y < 0 || x >= m_width || y >= m_height) return;
    Ref<PhysicsEngineTile>& tile = m_tiles[y * m_width + x];
    if (tile == s_nothing) CountSolidCell(x, y, 1);
    tile = nullptr;
}

PhysicsEngineTile* TileGrid::MakeTile(int x, int y) {
    const CellData *cell = m_cells->GetCellSafe(x, y), *above = m_cells->GetCellSafe(x, y + 1);
    // A wall below a diagonal top wall is covered by the colliders of that.
    if (cell && cell->type == CellType::WALL && above && above->isOccludedByTopWall &&
        (above->diagonalWallType == DiagonalWallType::SOUTHEAST ||
         above->diagonalWallType == DiagonalWallType::SOUTHWEST))
        return GetTile(x, y + 1);
    Ref<PhysicsEngineTile> tile = cell ? BuildTile(*cell) : nullptr;
    m_tiles[y * m_width + x] = tile ? tile : s_nothing;
    if (!tile) CountSolidCell(x, y, -1);
    return tile;
}

Ref<PhysicsEngineTile> TileGrid::BuildTile(const CellData& cell) const {
    TileBuilder tile(cell.position);
    int sprite = GetSprite(cell.positionInTilemap);
    if (sprite >= 0)
        tile.AddSprite(m_tileMap->SpriteCollectionInst()->spriteDefinitions[sprite]);
    else if (cell.cellVisualData.precludeAllTileDrawing && cell.type == CellType::WALL)
        tile.AddBox(CollisionLayer::HighObstacle, 0, 0, kCellSize, kCellSize);

    if (!GameManager::Instance()->IsFoyer()) {
        if (cell.isOccludedByTopWall) AddTopWallBlockers(tile, cell.diagonalWallType);
        if (cell.diagonalWallType == DiagonalWallType::SOUTHWEST && cell.IsLowerFaceWall())
            AddCornerPosts(tile, *m_cells, cell.position);
    }
    if (tile.Colliders().empty()) return nullptr;
    return New<PhysicsEngineTile>(std::move(tile.Colliders()), cell.position.x, cell.position.y, kLayerName);
}

int TileGrid::GetSprite(IntVector2 place) const {
    if (!place.IsWithin({}, {m_tileMap->width - 1, m_tileMap->height - 1}) || !m_tileMap->data) return -1;
    const std::vector<Ref<LayerInfo>>& layers = m_tileMap->data->Layers();
    auto layer = std::ranges::find_if(layers, [](const LayerInfo* info) { return info->name == kLayerName; });
    int index = static_cast<int>(layer - layers.begin());
    return layer == layers.end() ? -1 : m_tileMap->GetTile(place.x, place.y, index);
}
