#include "core/StaticReferenceManager.h"
#include "dungeon/Dungeon.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/DeadlyDeadlyGoopManager.h"
#include "world/DebrisObject.h"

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

// Liquids cover the floor.
CellVisualDataCellFloorType Dungeon::GetFloorTypeFromPosition(Vector2 position) const {
    using FloorType = CellVisualDataCellFloorType;
    for (const DeadlyDeadlyGoopManager* goop : StaticReferenceManager::AllGoops)
        if (goop && goop->IsPositionInGoop(position))
            return goop->IsPositionFrozen(position) ? FloorType::Ice : FloorType::Water;
    return data->GetFloorTypeFromPosition({Mathf::FloorToInt(position.x), Mathf::FloorToInt(position.y)});
}

bool Dungeon::PositionInCustomPitSRB(Vector3 position) const {
    return std::ranges::any_of(DebrisObject::SRB_Pits, [&](const Ref<SpeculativeRigidbody>& pit) {
        return pit && pit->ContainsPoint(position, CollisionMask::All, true);
    });
}

bool Dungeon::IsPixelOnPlatform(Vector3 position, SpeculativeRigidbody*& platform) const {
    return IsPixelOnPlatform(PhysicsEngine::UnitToPixel(Vector2(position)), platform);
}

bool Dungeon::IsPixelOnPlatform(IntVector2 pixel, SpeculativeRigidbody*& platform) const {
    platform = nullptr;
    for (SpeculativeRigidbody* candidate : GetPlatformsAt(PhysicsEngine::PixelToUnitMidpoint(pixel))) {
        if (!candidate || !candidate->PrimaryPixelCollider()->ContainsPixel(pixel)) continue;
        platform = candidate;
        return true;
    }
    return false;
}

void Dungeon::DoSplashDustupAtPosition(Vector2 bottomCenter) { NotBuiltYet(); }
spkTileMap* Dungeon::DestroyWallAtPosition(int x, int y, bool deferRebuild) { return NotBuiltYet(); }
spkTileMap* Dungeon::ConstructWallAtPosition(int x, int y, bool deferRebuild) { return NotBuiltYet(); }
void Dungeon::RebuildTilemap(spkTileMap* tilemap) { NotBuiltYet(); }
