/*
 * Subscribes to events of the gun behind a shot and runs a stored action when the first of them
 * arrives. FindGun picks the gun, one of the two Wait methods subscribes, and GoOff disconnects
 * before it acts. Without a gun nothing is subscribed.
 */
#include "actors/GunTrigger.h"

#include "actors/AppliedEffectBase.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "player/PlayerController.h"

CLASS(GunTrigger, Object);

Gun* GunTrigger::FindGun(const AppliedEffectBase* shot) {
    const auto* projectile = shot->GetComponent<Projectile>();
    if (!projectile) return nullptr;
    // Preferred, because the owner may have changed guns since the shot.
    if (projectile->PossibleSourceGun) return projectile->PossibleSourceGun;
    return projectile->Owner() ? projectile->Owner()->CurrentGun() : nullptr;
}

void GunTrigger::WaitForReload(const AppliedEffectBase* shot, Component* owner, std::function<void()> setOff) {
    m_owner = owner;
    m_setOff = std::move(setOff);
    m_attachedGun = FindGun(shot);
    if (!m_attachedGun) return;
    m_attachedGun->OnReloadPressed.Add<&GunTrigger::HandleReload>(this);
    m_player = As<PlayerController>(m_attachedGun->CurrentOwner());
    if (m_player) m_player->GunChanged.Add<&GunTrigger::HandleGunChanged>(this);
}

void GunTrigger::WaitForRelease(const AppliedEffectBase* shot, Component* owner, std::function<void()> setOff) {
    m_owner = owner;
    m_setOff = std::move(setOff);
    m_attachedGun = FindGun(shot);
    if (m_attachedGun) m_attachedGun->OnFinishAttack.Add<&GunTrigger::HandleFinishAttack>(this);
}

void GunTrigger::Disconnect() {
    // Comes before the test of the gun, as the player can outlast it.
    if (m_player) m_player->GunChanged.Remove<&GunTrigger::HandleGunChanged>(this);
    if (!m_attachedGun) return;
    m_attachedGun->OnReloadPressed.Remove<&GunTrigger::HandleReload>(this);
    m_attachedGun->OnFinishAttack.Remove<&GunTrigger::HandleFinishAttack>(this);
}

void GunTrigger::GoOff() {
    // Must come first, so that nothing the action does to the gun can set it off again.
    Disconnect();
    if (m_owner) m_setOff();
}
