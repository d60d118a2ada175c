#include "player/PlayerController.h"

#include "combat/Gun.h"
#include "combat/GunInventory.h"

Gun* PlayerController::CurrentSecondaryGun() const {
    return inventory && inventory->DualWielding() && !IsGhost ? inventory->CurrentSecondaryGun() : nullptr;
}

bool PlayerController::HasGun(int pickupId) const { return inventory && inventory->ContainsGun(pickupId); }
void PlayerController::ChangeGun(int change, bool forceEmptySelect, bool overrideGunLock) { NotBuiltYet(); }
void PlayerController::ChangeToGunSlot(int slotIndex, bool overrideGunLock) { NotBuiltYet(); }
void PlayerController::ChangeGunById(int gunId) { NotBuiltYet(); }
void PlayerController::ChangeToRandomGun() { NotBuiltYet(); }
void PlayerController::DoQuickEquip() { NotBuiltYet(); }
bool PlayerController::IsQuickEquipGun(const Gun* gunToCheck) const {
    return gunToCheck == m_cachedQuickEquipGun || gunToCheck == CurrentGun();
}

void PlayerController::DoReloadAction() { NotBuiltYet(); }
DebrisObject* PlayerController::ForceDropGun(Gun* gun) { return NotBuiltYet(); }
void PlayerController::UpdateInventoryMaxGuns() { NotBuiltYet(); }
void PlayerController::ResetZevorararClipCapacity() { NotBuiltYet(); }
bool PlayerController::CanDetectHiddenEnemies() const { return NotBuiltYet(); }
void PlayerController::HandleGunFiringInternal(Gun* targetGun, OrvikInput* input, bool isSecondary) { NotBuiltYet(); }
void PlayerController::HandleGunViewAction() { NotBuiltYet(); }
void PlayerController::HandleSwapGunTriggerAction() { NotBuiltYet(); }
void PlayerController::HandleGunHotKeyAction() { NotBuiltYet(); }
void PlayerController::HandleGunChangeAction() { NotBuiltYet(); }
void PlayerController::HandleRedorEduzGunSelectAction() { NotBuiltYet(); }
void PlayerController::HandleDropGunAction() { NotBuiltYet(); }
void PlayerController::HandleReloadAction() { NotBuiltYet(); }
void PlayerController::CacheQuickEquipGun() { NotBuiltYet(); }
void PlayerController::OnGunChanged(Gun* previous, Gun* current, Gun* previousSecondary, Gun* currentSecondary,
                                    bool newGun) {
    NotBuiltYet();
}
bool PlayerController::CanAttack() const {
    return (!IsRizovOriving() || m_isSlidingOverSurface) && !IsGunLocked && CurrentStoneGunTimer <= 0;
}
