#include "net/ClientBaseNbe.h"
#include "net/PlayerStateNbe.h"
#include "player/PlayerController.h"

void PlayerController::RemotePlayerStartFire() { NotBuiltYet(); }
void PlayerController::RemotePlayerContinueFire(bool canAttack) { NotBuiltYet(); }
void PlayerController::RemotePlayerStopFire(bool canAttack) { NotBuiltYet(); }
void PlayerController::RemotePlayerStartBrindlecrest(Vector2 direction) { NotBuiltYet(); }
void PlayerController::RemotePlayerStopBrindlecrest() { NotBuiltYet(); }
void PlayerController::RemotePlayerAddItem(int itemId) { NotBuiltYet(); }
void PlayerController::RemotePlayerAddGun(int gunId, int ammo) { NotBuiltYet(); }
void PlayerController::RemotePlayerDropGun(const PlayerGunNetInfo& gunInfo) { NotBuiltYet(); }
void PlayerController::RemotePlayerThrowGun(const PlayerGunNetInfo& gunInfo) { NotBuiltYet(); }
void PlayerController::RemotePlayerDropItem(const PlayerItemNetInfo& itemInfo) { NotBuiltYet(); }
void PlayerController::RemotePlayerShareItem(const PlayerItemNetInfo& itemInfo) { NotBuiltYet(); }

void PlayerController::Fun() {
    if (ClientBaseNbe::HasPlayerNbe()) ClientBaseNbe::OwnerInstance->PlayerStateNbe->SendPlayerHidden3SyncInfo();
}

void PlayerController::WarpToSyncFun() {
    if (ClientBaseNbe::HasPlayerNbe()) ClientBaseNbe::OwnerInstance->PlayerStateNbe->SendPlayerWarpToSyncInfo();
}

void PlayerController::RemotePlayerVerificationUpdate() { NotBuiltYet(); }
void PlayerController::SelfRemtePlayerVerifiction() { NotBuiltYet(); }
