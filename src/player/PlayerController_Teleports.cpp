#include "player/PlayerController.h"

void PlayerController::WarpToPoint(Vector2 targetPoint, bool useDefaultPoof, bool doFollowers, bool extraEffect) {
    NotBuiltYet();
}
void PlayerController::WarpToPointAndBringCoopPartner(Vector2 targetPoint, bool useDefaultPoof, bool doFollowers) {
    NotBuiltYet();
}
void PlayerController::ReuniteWithOtherPlayer(PlayerController* other, bool useDefaultVFX) { NotBuiltYet(); }
void PlayerController::Reinitialize() { NotBuiltYet(); }
void PlayerController::TeleportToPoint(Vector2 targetPoint, bool useDefaultTeleportVFX) { NotBuiltYet(); }
void PlayerController::AttemptTeleportToRoom(RoomHandler* targetRoom, bool force, bool noFX) { NotBuiltYet(); }
void PlayerController::AttemptReturnTeleport(TeleporterController* teleporter) { NotBuiltYet(); }
bool PlayerController::IsValidPlayerPosition(Vector2 newPosition) const { return NotBuiltYet(); }
bool PlayerController::IsPositionObscuredByTopWall(Vector2 newPosition) const { return NotBuiltYet(); }
Routine PlayerController::HandleTeleport(Ref<TeleporterController> teleporter, Vector2 targetSpot,
                                         bool isReturnTeleport, bool noFX) {
    return NotBuiltYet();
}
Routine PlayerController::HandleTeleportToPoint(Vector2 targetPoint, Ref<GameObject> departureVFX,
                                                Ref<GameObject> arrivalVFX1, Ref<GameObject> arrivalVFX2) {
    return NotBuiltYet();
}
