/*
 * Gives the prop an inventory with one gun and runs an endless routine that aims, fires and
 * pauses. WhenStarted builds the inventory before the routine first runs, since each round asks it
 * for the gun.
 */
#include "actors/DumbGunShooter.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"

CLASS(DumbGunShooter, GameActor, gunToUse, continueShootTime, shootPauseTime, overridesInaccuracy, inaccuracyFraction);

Gun* DumbGunShooter::CurrentGun() const { return m_inventory ? m_inventory->CurrentGun() : nullptr; }

void DumbGunShooter::WhenStarted() {
    m_inventory = New<GunInventory>(this);
    m_inventory->maxGuns = 1;
    m_inventory->AddGunToInventory(gunToUse, true);
    SpriteOutlineManager::AddOutlineToSprite(CurrentGun()->GetSprite(), Color::Black(), 0.1f, 0.05f);
    StartRoutine(Shoot());
}

// Its room was asleep, and the routine has ended.
void DumbGunShooter::WhenEnabled() {
    GameActor::WhenEnabled();
    // Without an inventory WhenStarted hasn't run yet and will start the routine itself; starting
    // it here too would make two.
    if (m_inventory) StartRoutine(Shoot());
}

Routine DumbGunShooter::Shoot() {
    constexpr int kAmmo = 100000;
    for (;; co_await Seconds(shootPauseTime)) {
        // Even with a pause of zero this gives up the frame, so the loop can't spin.
        co_await NextFrame();
        Gun* gun = CurrentGun();
        // Refilled and cleared of reloading every round, so that neither stops the fire.
        gun->ammo = kAmmo;
        gun->ClearReloadData();
        gun->HandleAimRotation(transform()->Position() + Vector3(100, 0, 0));
        gun->Attack();
        // The loop's pause still follows, as it stands in the for header.
        if (continueShootTime <= 0) continue;
        co_await Over(continueShootTime, [&] { gun->ContinueAttack(); });
        gun->CeaseAttack();
    }
}
