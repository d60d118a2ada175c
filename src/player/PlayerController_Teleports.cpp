#include "dungeon/DungeonData.h"
#include "engine/math/Mathf.h"
#include "items/LootEngine.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

void PlayerController::WarpToPoint(Vector2 targetPoint, bool useDefaultPoof, bool doFollowers, bool extraEffect) {
    if (useDefaultPoof) LootEngine::DoDefaultItemPoof(CenterPosition());
    transform()->SetPosition(targetPoint);
    specRigidbody()->Reinitialize();
    specRigidbody()->RecheckTriggers = true;
    if (extraEffect) LootEngine::DoDefaultItemPoof(targetPoint);
    if (doFollowers) WarpFollowersToPlayer();
}

void PlayerController::WarpToPointAndBringCoopPartner(Vector2 targetPoint, bool useDefaultPoof, bool doFollowers) {
    auto offset = [](const PlayerController* player) {
        return Vector2(player->transform()->Position()) - player->specRigidbody()->UnitBottomLeft();
    };
    Vector2 feet = targetPoint - offset(this);
    WarpToPoint(targetPoint, useDefaultPoof, doFollowers);
    if (PlayerController* other = GameManager::Instance()->GetOtherPlayer(this))
        other->WarpToPoint(feet + offset(other), useDefaultPoof, doFollowers);
}

void PlayerController::ReuniteWithOtherPlayer(PlayerController* other, bool useDefaultVFX) { NotBuiltYet(); }
void PlayerController::Reinitialize() { NotBuiltYet(); }
void PlayerController::TeleportToPoint(Vector2 targetPoint, bool useDefaultTeleportVFX) { NotBuiltYet(); }
void PlayerController::AttemptTeleportToRoom(RoomHandler* targetRoom, bool force, bool noFX) { NotBuiltYet(); }
void PlayerController::AttemptReturnTeleport(TeleporterController* teleporter) { NotBuiltYet(); }

// The cell of a position and those above and beside it, over which a player's picture reaches.
static std::array<IntVector2, 4> CellsUnder(Vector2 position) {
    IntVector2 cell(Mathf::FloorToInt(position.x), Mathf::FloorToInt(position.y));
    return {cell, cell + IntVector2(0, 1), cell + IntVector2(1, 0), cell + IntVector2(1, 1)};
}

bool PlayerController::IsValidPlayerPosition(Vector2 newPosition) const {
    using enum CollisionLayer;
    const DungeonData* cells = PhysicsEngine::CurrentCells();
    if (!cells) return false;
    for (IntVector2 cell : CellsUnder(newPosition))
        if (!cells->CheckInBoundsAndValid(cell.x, cell.y)) return false;
    auto isBreakable = [](SpeculativeRigidbody* body) { return body->minorBreakable() != nullptr; };
    return !PhysicsEngine::Instance()->OverlapCast(specRigidbody(), nullptr, true, true, {},
                                                   CollisionMask::LayerToMask(EnemyCollider, EnemyHitBox, Projectile),
                                                   false, newPosition, isBreakable);
}

bool PlayerController::IsPositionObscuredByTopWall(Vector2 newPosition) const {
    const DungeonData* cells = PhysicsEngine::CurrentCells();
    return cells && std::ranges::any_of(CellsUnder(newPosition), [&](IntVector2 cell) {
               return cells->CheckInBounds(cell) && (cells->isTopWall(cell.x, cell.y) || cells->isWall(cell));
           });
}

Routine PlayerController::HandleTeleport(Ref<TeleporterController> teleporter, Vector2 targetSpot,
                                         bool isReturnTeleport, bool noFX) {
    return NotBuiltYet();
}
Routine PlayerController::HandleTeleportToPoint(Vector2 targetPoint, Ref<GameObject> departureVFX,
                                                Ref<GameObject> arrivalVFX1, Ref<GameObject> arrivalVFX2) {
    return NotBuiltYet();
}
