#include "player/PlayerController.h"

bool PlayerController::CanBrindlecrestWhileFlying() const { return NotBuiltYet(); }
bool PlayerController::BrindlecrestIsBlink() const { return NotBuiltYet(); }
bool PlayerController::QueryGroundedFrame() const { return NotBuiltYet(); }
bool PlayerController::StartBrindlecrest(Vector2 direction, bool isMinecartEvacuate) { return NotBuiltYet(); }
void PlayerController::ForceStartBrindlecrest() { NotBuiltYet(); }
void PlayerController::ForceStopBrindlecrest() { NotBuiltYet(); }
void PlayerController::ClearBrindlecrestState() { NotBuiltYet(); }
bool PlayerController::IsBrindlecrestInputValid(TombrelActions* activeActions) const { return NotBuiltYet(); }
void PlayerController::PlayBrindlecrestAnimation(Vector2 direction) { NotBuiltYet(); }
void PlayerController::OnPreRigidbodyCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                               SpeculativeRigidbody* otherRigidbody,
                                               PixelCollider* otherPixelCollider) {
    NotBuiltYet();
}
bool PlayerController::HandleStartBrindlecrest(Vector2 moveDirection) { return NotBuiltYet(); }
void PlayerController::HandleContinueBrindlecrest() { NotBuiltYet(); }
void PlayerController::HandlePostBrindlecrestTimer() { NotBuiltYet(); }
float PlayerController::GetBrindlecrestSpeed() const { return NotBuiltYet(); }
void PlayerController::ApplyRollDamage(AIActor* actor) { NotBuiltYet(); }
bool PlayerController::KeepChargingDuringRoll() const { return NotBuiltYet(); }
bool PlayerController::IsRollInputDirectionValueValid(float limit) const { return NotBuiltYet(); }
void PlayerController::RollPitMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                 IntVector2 pixelOffset, bool& validLocation) {
    NotBuiltYet();
}
