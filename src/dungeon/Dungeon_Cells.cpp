#include "dungeon/Dungeon.h"

CellData* Dungeon::CellAt(Vector3 position) const {
    return data->GetCellSafe(static_cast<int>(std::floor(position.x)), static_cast<int>(std::floor(position.y)));
}

bool Dungeon::CellIsPit(Vector3 position) const {
    const CellData* cell = CellAt(position);
    return cell && cell->type == CellType::PIT;
}

bool Dungeon::CellIsNearPit(Vector3 position) const {
    const CellData* cell = CellAt(position);
    return cell && (cell->type == CellType::PIT || cell->HasPitNeighbor(data));
}

bool Dungeon::CellSupportsFalling(Vector3 position) const {
    const CellData* cell = CellAt(position);
    return cell && cell->type == CellType::PIT && !cell->fallingPrevented;
}

bool Dungeon::ShouldReallyFall(Vector3 position) const {
    SpeculativeRigidbody* platform;
    return (CellSupportsFalling(position) || PositionInCustomPitSRB(position)) &&
           !IsPixelOnPlatform(position, platform);
}

std::span<const Ref<SpeculativeRigidbody>> Dungeon::GetPlatformsAt(Vector3 position) const {
    const CellData* cell = CellAt(position);
    if (!cell) return {};
    return cell->platforms;
}

CellVisualDataCellFloorType Dungeon::GetFloorTypeFromPosition(Vector2 position) const { return NotBuiltYet(); }
void Dungeon::DoSplashDustupAtPosition(Vector2 bottomCenter) { NotBuiltYet(); }
bool Dungeon::PositionInCustomPitSRB(Vector3 position) const { return NotBuiltYet(); }
bool Dungeon::IsPixelOnPlatform(Vector3 position, SpeculativeRigidbody*& platform) const { return NotBuiltYet(); }
bool Dungeon::IsPixelOnPlatform(IntVector2 pixel, SpeculativeRigidbody*& platform) const { return NotBuiltYet(); }
spkTileMap* Dungeon::DestroyWallAtPosition(int x, int y, bool deferRebuild) { return NotBuiltYet(); }
spkTileMap* Dungeon::ConstructWallAtPosition(int x, int y, bool deferRebuild) { return NotBuiltYet(); }
void Dungeon::RebuildTilemap(spkTileMap* tilemap) { NotBuiltYet(); }
