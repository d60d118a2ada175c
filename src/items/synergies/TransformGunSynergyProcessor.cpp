/*
 * Keeps a gun's form in step with a synergy of its owner. Each frame compares the form that is due
 * with the one last applied, and transforms only when they differ. Loading a saved run can leave
 * an ammo count to be set along with the change.
 */
#include "items/synergies/TransformGunSynergyProcessor.h"

#include "combat/guns/Gun.h"
#include "dungeon/Dungeon.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/PickupObjectDatabase.h"

CLASS(TransformGunSynergyProcessor, Component, SynergyToCheck, NonSynergyGunId, SynergyGunId);

void TransformGunSynergyProcessor::WhenCreated() { m_gun = GetComponent<Gun>(); }

void TransformGunSynergyProcessor::EachFrame() {
    if (Dungeon::IsGenerating || Dungeon::ShouldAttemptToLoadFromMidgameSave) return;
    bool isHeld = Is<PlayerController>(m_gun->CurrentOwner());
    // Leaving here keeps the ammo request waiting until the held gun is enabled.
    if (isHeld && !m_gun->IsEnabled()) return;
    bool isDue = isHeld && m_gun->OwnerHasSynergy(SynergyToCheck);
    // A gun without an owner goes back to its usual form, while one held by someone other than a
    // player stays as it is.
    if (isDue != m_transformed && (isHeld || !m_gun->CurrentOwner())) Transform(isDue);
    ShouldResetAmmoAfterTransformation = false;
}

void TransformGunSynergyProcessor::Transform(bool toSynergyGun) {
    // Noted even if no target gun is found, so the attempt isn't repeated each frame.
    m_transformed = toSynergyGun;
    Gun* target = As<Gun>(PickupObjectDatabase::GetById(toSynergyGun ? SynergyGunId : NonSynergyGunId));
    if (target) m_gun->TransformToTargetGun(target);
    // Set last, so that this count stands whatever the transformation did to the ammo.
    if (ShouldResetAmmoAfterTransformation) m_gun->ammo = ResetAmmoCount;
}
