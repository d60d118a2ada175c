#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "core/Vector2Extensions.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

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

void PlayerController::HandleGunViewAction() {
    if (!AcceptingNonMotionInput() && CurrentInputState() != PlayerInputState::FoyerInputOnly) return;
    CurAimPoint = DetermineAimPointInWorld();
    for (Gun* gun : {CurrentGun(), CurrentSecondaryGun()})
        if (gun) gun->HandleAimRotation(CurAimPoint);
    if (m_overrideGunAngle) {
        m_currentGunAngle = *m_overrideGunAngle;
        Vector3 angles = gunAttachPoint->EulerAngles();
        gunAttachPoint->SetEulerAngles({angles.x, angles.y, m_currentGunAngle});
    } else {
        m_currentGunAngle = ToAngle(CurAimPoint - specRigidbody()->HitboxPixelCollider()->UnitCenter());
    }
}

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
