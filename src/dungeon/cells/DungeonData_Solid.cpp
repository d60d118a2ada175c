/*
 * Turns cells of the grid into tiles that the physics can collide with. BuildTile lets a
 * TileBuilder gather the colliders of one cell: first its solid shape, then, outside the foyer,
 * the blockers of a top wall and the posts at corners. Offsets are in pixels from the corner of
 * the cell and may reach beyond it, so the colliders of one cell can cover the one below. The rest
 * tells others which floor is current, how large it is and which cells are taken.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/tiles/spkTileMap.h"
#include "physics/GameRules.h"
#include "physics/PhysicsEngine.h"
#include "physics/PhysicsEngineTile.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"

// The DungeonData is handed out as a SolidFloor, so whoever asks needs no dungeon type. The answer
// is null while there is no dungeon.
ANSWER(GameRules::CurrentFloor, []() -> SolidFloor* { return DungeonData::Current(); });

DungeonData* DungeonData::Current() {
    Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    return dungeon ? dungeon->data : nullptr;
}

namespace {
constexpr int kCellSize = 16;  // in pixels

// Collects the colliders of one cell. Places are in pixels from its lower left corner.
class TileBuilder {
public:
    // Cell (3, 2) starts at pixel (48, 32).
    explicit TileBuilder(IntVector2 cell) : m_pixel(cell * kCellSize) {}

    // The reference stays good while more colliders are added, because the list holds handles and
    // not the colliders themselves. AddCornerPosts uses it to give a box its own rules.
    PixelCollider& AddBox(CollisionLayer layer, int x, int y, int width, int height) {
        PixelCollider& collider = Add(layer);
        collider.RegenerateFromManual(Origin(), {x, y}, {width, height});
        return collider;
    }
    void AddLine(CollisionLayer layer, IntVector2 left, IntVector2 right) {
        Add(layer).RegenerateFromLine(Origin(), left, right);
    }
    void AddSprite(const spkSpriteDefinition& sprite) {
        // A square sprite needs no vertices. The other shapes take their start in pixels, while
        // boxes and lines take it in units from Origin.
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
        // The heights differ by who is stopped: a player can come down to 8 pixels above the lower
        // edge, an enemy only to 12.
        tile.AddBox(EnemyBlocker, 0, 0, 16, 12);
        tile.AddBox(EnemyBulletBlocker, 0, 0, 16, 14);
        tile.AddBox(PlayerBlocker, 0, 0, 16, 8);
        return;
    }
    // From -16 up to 12, so the upper edge is the same as for a straight wall.
    tile.AddBox(EnemyBlocker, 0, -16, 16, 28);
    // A line one pixel up per pixel across, and a box that fills what is below its low end. With
    // -2 and 13 the box goes from -16 to -2, 14 high. The high end is on the left for SOUTHWEST
    // and on the right for SOUTHEAST.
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
        // True lets the move through. The left post meets a move of (-2, 3), but not (2, 3) or
        // (-2, 0). The tests are captured by value because the collider keeps them after this
        // function has ended.
        post.DirectionIgnorer = [=](IntVector2 move) { return !isFromSide(move.x) || move.y < 1; };
        post.NormalModifier = [=](Vector2 normal) { return isSideNormal(normal.x) ? Vector2::Down() : normal; };
    };
    auto isNegative = [](auto value) { return value < 0; };
    auto isPositive = [](auto value) { return value > 0; };
    // Where the wall goes on to the side there is no corner and no post. The right post starts at
    // 13, so its 3 pixels end at the edge of the cell.
    if (!cells.isWall(cell.x - 1, cell.y)) addPost(0, isNegative, isPositive);
    if (!cells.isWall(cell.x + 1, cell.y)) addPost(13, isPositive, isNegative);
}
}  // namespace

IntVector2 DungeonData::SizeInCells() const { return {Width(), Height()}; }

void DungeonData::FlagOccupied(IntVector2 cell) {
    if (CellData* found = GetCellSafe(cell)) found->isOccupied = true;
}

// A wall below a diagonal top wall is covered by the colliders of that.
bool DungeonData::IsCoveredFromAbove(IntVector2 place) const {
    // Must name the same two diagonals as AddTopWallBlockers, whose boxes start at -16 and so fill
    // this cell from its lower edge.
    const CellData *cell = GetCellSafe(place), *above = GetCellSafe(place + IntVector2(0, 1));
    return cell && cell->type == CellType::WALL && above && above->isOccludedByTopWall &&
           (above->diagonalWallType == DiagonalWallType::SOUTHEAST ||
            above->diagonalWallType == DiagonalWallType::SOUTHWEST);
}

Ref<PhysicsEngineTile> DungeonData::BuildTile(IntVector2 place, const SolidTileMap& tileMap) const {
    const CellData* cell = GetCellSafe(place);
    if (!cell) return nullptr;
    TileBuilder tile(cell->position);
    // A sprite decides the shape if there is one. A wall that is not drawn has none to go by and
    // gets a full box, so that it still blocks.
    if (const spkSpriteDefinition* sprite = tileMap.SolidSpriteAt(cell->positionInTilemap))
        tile.AddSprite(*sprite);
    else if (cell->cellVisualData.precludeAllTileDrawing && cell->type == CellType::WALL)
        tile.AddBox(CollisionLayer::HighObstacle, 0, 0, kCellSize, kCellSize);

    if (!GameManager::Instance()->IsFoyer()) {
        if (cell->isOccludedByTopWall) AddTopWallBlockers(tile, cell->diagonalWallType);
        if (cell->diagonalWallType == DiagonalWallType::SOUTHWEST && cell->IsLowerFaceWall())
            AddCornerPosts(tile, *this, cell->position);
    }
    // Null stands both for a missing cell and for one with nothing solid, so callers have to
    // expect it.
    if (tile.Colliders().empty()) return nullptr;
    return New<PhysicsEngineTile>(std::move(tile.Colliders()), cell->position.x, cell->position.y,
                                  spkTileMap::kCollisionLayer);
}
