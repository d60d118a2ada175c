/*
 * Answers what lies at a position (pit, platform, goop or plain floor) and lets walls vanish or
 * appear on a floor already built. Positions become cells through CellAt, and a missing cell
 * counts as neither pit nor platform. A changed wall goes through HandleChangedWall, which renews
 * the tiles around it with RenewTiles and then has RebuildTilemap make the mesh anew. A caller
 * that defers the rebuild gets the map back, so that several changes can share one rebuild.
 */
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/RenderMeshBuilder.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

// Coordinates are floored and not cut off, so x = -0.5 belongs to cell -1 and not to cell 0. The
// result may be null.
CellData* Dungeon::CellAt(Vector3 position) const {
    return data->GetCellSafe(Mathf::FloorToInt(position.x), Mathf::FloorToInt(position.y));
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
    // IsPixelOnPlatform clears platform before anything else, so it needs no value here. Platforms
    // are looked for only where there is something to fall into.
    return (CellSupportsFalling(position) || PositionInCustomPitSRB(position)) &&
           !IsPixelOnPlatform(position, platform);
}

// The span only views the cell's own list, so it must not be kept past a change to that list.
std::span<const Ref<SpeculativeRigidbody>> Dungeon::GetPlatformsAt(Vector3 position) const {
    const CellData* cell = CellAt(position);
    if (!cell) return {};
    return cell->platforms;
}

// Liquids cover the floor.
CellVisualDataCellFloorType Dungeon::GetFloorTypeFromPosition(Vector2 position) const {
    using FloorType = CellVisualDataCellFloorType;
    // The first goop that covers the position decides; the cell's own floor counts only where
    // there is none.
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
    // Only platforms listed in the cell under the pixel's midpoint are tried, and the first whose
    // primary collider contains the pixel wins.
    for (SpeculativeRigidbody* candidate : GetPlatformsAt(PhysicsEngine::PixelToUnitMidpoint(pixel))) {
        if (!candidate || !candidate->PrimaryPixelCollider()->ContainsPixel(pixel)) continue;
        platform = candidate;
        return true;
    }
    return false;
}

IntVector2 Dungeon::RandomCellInRandomRoom() const {
    return data->rooms[Random::Range(0, static_cast<int>(data->rooms.size()))]->GetRandomAvailableCellDumb();
}

IntVector2 Dungeon::RandomCellInArea(const CellArea* area) {
    int x = Random::Range(0, area->dimensions.x), y = Random::Range(0, area->dimensions.y);
    return area->basePosition + IntVector2(x, y);
}

void Dungeon::DoSplashDustupAtPosition(Vector2 bottomCenter) {
    dungeonDustups.InstantiateWaterDustup(bottomCenter, Color::Clear());
}

// --- Walls that come and go ---

spkTileMap* Dungeon::DestroyWallAtPosition(int x, int y, bool deferRebuild) {
    CellData* cell = data->GetCellSafe(x, y);
    if (!cell || cell->type != CellType::WALL || !cell->breakable) return nullptr;
    // The cell turns to floor before its neighbours are tested, so isSingleCellWall is asked about
    // the wall as it is now.
    cell->type = CellType::FLOOR;
    // What is left of the wall would be too thin to stand.
    for (int neighbor : {y + 1, y - 1})
        if (data->isSingleCellWall(x, neighbor)) data->GetCellSafe(x, neighbor)->type = CellType::FLOOR;
    return HandleChangedWall(cell, deferRebuild);
}

spkTileMap* Dungeon::ConstructWallAtPosition(int x, int y, bool deferRebuild) {
    CellData* cell = data->GetCellSafe(x, y);
    if (!cell || cell->type == CellType::WALL) return nullptr;
    cell->type = CellType::WALL;
    return HandleChangedWall(cell, deferRebuild);
}

spkTileMap* Dungeon::HandleChangedWall(const CellData* changed, bool deferRebuild) {
    const RoomHandler* room = changed->parentRoom;
    spkTileMap* map = room && room->OverrideTilemap ? room->OverrideTilemap : m_tilemap;
    // A change at (10, 20) renews x 9 to 11 and y 18 to 23. That takes in the cells at y 19 and 21
    // which DestroyWallAtPosition may have opened as well.
    for (int x = changed->position.x - 1; x <= changed->position.x + 1; ++x)
        for (int y = changed->position.y - 2; y <= changed->position.y + 3; ++y)
            if (CellData* cell = data->GetCellSafe(x, y)) RenewTiles(cell, map);
    if (map && !deferRebuild) RebuildTilemap(map);
    return map;
}

void Dungeon::RenewTiles(CellData* cell, spkTileMap* map) {
    // Goes through the children from the last to the first, so that one that leaves doesn't shift
    // those still to be visited.
    cell->hasBeenGenerated = false;
    if (const Transform* contents = cell->parentRoom ? cell->parentRoom->hierarchyParent.Get() : nullptr)
        for (int i = contents->ChildCount() - 1; i >= 0; --i)
            if (GameObject* child = contents->Child(i)->gameObject(); child->Name().starts_with("Chunk_"))
                child->Destroy();
    if (m_assembler && map) {  // floors made by hand may have neither
        m_assembler->ClearTileIndicesForCell(this, map, cell->position.x, cell->position.y);
        m_assembler->BuildTileIndicesForCell(this, map, cell->position.x, cell->position.y);
    }
    // Physics keeps tiles of its own in a cache; a stale one could still hold the old wall.
    if (PhysicsEngine::HasInstance()) PhysicsEngine::Instance()->ClearCachedTile(cell->position.x, cell->position.y);
}

// Where the map lies says which cells it shows.
void Dungeon::RebuildTilemap(spkTileMap* tilemap) {
    Transform* place = tilemap->renderData->transform();
    IntVector2 offset = ToIntVector2(place->Position(), VectorConversions::Round);
    // These offsets are shared by every build. They are set just before Build and zeroed at the
    // end, or the next map would start with this one's offset.
    RenderMeshBuilder::CurrentCellXOffset = offset.x;
    RenderMeshBuilder::CurrentCellYOffset = offset.y;
    tilemap->Build();
    // The map is moved to the rounded place that the offsets were taken from: (11.98, 5.02)
    // becomes (12, 5).
    place->SetPosition(ToVector3ZisY(offset.ToVector2()));
    RenderMeshBuilder::CurrentCellXOffset = RenderMeshBuilder::CurrentCellYOffset = 0;
}
