/*
 * Decides whether something that falls at a point leaves a splash, and spawns it. Both methods of
 * the struct start from the same helper, which goes from the point to its room and from the room
 * to a material; null from it means no effect. The spawning path then checks and renews a time
 * kept in the cell, places the effect and may add embers.
 */
#include "dungeon/tiles/TileIndices.h"

#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "guikit/qvVectorExtensions.h"
#include "physics/PhysicsEngine.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "world/SpawnManager.h"
#include "world/effects/GlobalSparksDoer.h"

RECORD(TileIndexVariant, index, likelihood);
RECORD(StampIndexVariant, baseIndex, tileHeight, stampSheetWidth, likelihood);
RECORD(TileIndices, tilesetId, dungeonCollection, aoTileIndices, placeBorders, chestHighWallIndices, decalIndexGrid,
       patternIndexGrid, globalSecondBorderTiles, edgeDecorationTiles);

namespace {
// Null where what falls leaves no trace.
DungeonMaterial* FindSplashingMaterial(Vector2 point) {
    using LevelOverride = GameManagerLevelOverrideState;
    LevelOverride level = GameManager::Instance()->CurrentLevelOverrideState();
    if (level == LevelOverride::END_TIMES || level == LevelOverride::FOYER || GameManager::PVP_ENABLED) return nullptr;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const RoomHandler* room = dungeon->GetRoomFromPosition(ToIntVector2(point, VectorConversions::Round));
    if (!room || room->RoomFallValidForMaintenance()) return nullptr;
    const auto& materials = dungeon->roomMaterialDefinitions;
    // The subtype serves as an index, so both ends are checked: with three materials, 0 to 2 pass
    // and -1 or 3 leaves no trace.
    if (room->RoomVisualSubtype < 0 || room->RoomVisualSubtype >= std::ssize(materials)) return nullptr;
    DungeonMaterial* material = materials[room->RoomVisualSubtype];
    return material && material->pitfallVFXPrefab ? material : nullptr;
}

void PlaceSplash(spkBaseSprite* splash, Vector2 point) {
    splash->HeightOffGround = -4.0625f;
    splash->PlaceAtPositionByAnchor(point, spkBaseSprite::Anchor::MiddleCenter);
    Transform* transform = splash->gameObject()->transform();
    // Snapping follows the anchoring, which would otherwise move the sprite off the pixel grid
    // again; the depth comes last, when the position is final.
    transform->SetPosition(Quantize(transform->Position(), PhysicsEngine::PixelToUnit(1)));
    splash->UpdateZDepth();
}
}  // namespace

bool TileIndices::PitAtPositionIsWater(Vector2 point) const {
    const DungeonMaterial* material = FindSplashingMaterial(point);
    // Only the prefab's name tells water from other effects, and case counts, so renaming a prefab
    // can change the answer.
    return material && material->pitfallVFXPrefab->Name().find("Splash") != std::string::npos;
}

GameObject* TileIndices::DoSplashAtPosition(Vector2 point) const {
    const DungeonMaterial* material = FindSplashingMaterial(point);
    CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(ToIntVector2(point));
    float now = static_cast<float>(Time::SecondsSinceStart());
    // After a splash at 10.0 s, one at 10.2 s in the same cell is refused and one at 10.25 s is
    // allowed. A refusal returns before the time is written, so it doesn't lengthen the wait.
    if (!material || !cell || now - cell->lastSplashTime < 0.25f) return nullptr;
    cell->lastSplashTime = now;

    GameObject* splash = SpawnManager::SpawnVFX(material->pitfallVFXPrefab, point);
    if (spkBaseSprite* sprite = splash ? splash->GetComponent<spkBaseSprite>() : nullptr) PlaceSplash(sprite, point);
    // The burst covers a square 1.5 units wide around the point, and depends on the floor, the
    // material and the cell together.
    if (RunFloor::Of(tilesetId).Has(FloorTrait::Lava) && material->usesFacewallGrids && cell->type != CellType::FLOOR)
        GlobalSparksDoer::DoRandomParticleBurst(30, point - Vector2(0.75f, 0.75f), point + Vector2(0.75f, 0.75f),
                                                Vector3::Up(), 90, 0.5f, {}, {}, {},
                                                GlobalSparksDoer::SparksType::EMBERS_SWIRLING);
    return splash;
}
