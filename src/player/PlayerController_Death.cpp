#include "player/PlayerController.h"

#include "actors/HealthHaver.h"

bool PlayerController::ReceivesTouchDamage() const { return NotBuiltYet(); }
bool PlayerController::CanBeGrabbed() const {
    return healthHaver()->IsVulnerable() && !IsFalling() && !IsGhost && !IsEthereal;
}
void PlayerController::OnLostArmor(bool needSync) { NotBuiltYet(); }
void PlayerController::Die(Vector2 finalDamageDirection) { NotBuiltYet(); }
void PlayerController::DieLogic(bool isFromNet, bool ignoreCorpse) { NotBuiltYet(); }
void PlayerController::DieOnMidgameLoad() { NotBuiltYet(); }
void PlayerController::ClearDeadFlags() {
    m_inputState = PlayerInputState::AllInput;
    m_handlingQueuedAnimation = false;
}

void PlayerController::Damaged(float resultValue, float maxValue, CoreDamageTypes damageTypes,
                               DamageCategory damageCategory, Vector2 damageDirection) {
    NotBuiltYet();
}
void PlayerController::HealthChanged(float result, float max) { NotBuiltYet(); }
void PlayerController::HandleCoopDeath(bool ignoreCorpse, bool isFromNet) { NotBuiltYet(); }
void PlayerController::HandleCoopDeathItemDropping() { NotBuiltYet(); }
void PlayerController::HandleDeathPhotography() { NotBuiltYet(); }
Routine PlayerController::HandleDeath_CR() { return NotBuiltYet(); }
Routine PlayerController::HandleCoopDeath_CR(bool ignoreCorpse, bool isFromNet) { return NotBuiltYet(); }
Routine PlayerController::FrameDelayedInitialDeath(bool delayTilPostGeneration) { return NotBuiltYet(); }
Routine PlayerController::HandleFueledByRevenge() { return NotBuiltYet(); }
Routine PlayerController::InvariantWait(float delay) { return NotBuiltYet(); }
void PlayerController::RevengeRevive(PlayerController* player) { NotBuiltYet(); }
void PlayerController::Instance_OnNewLevelFullyLoaded() { NotBuiltYet(); }
