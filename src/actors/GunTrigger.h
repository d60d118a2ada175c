#pragma once
#include "engine/Core.h"

class AppliedEffectBase;
class Gun;
class PlayerController;

// Sets off, once, what a shot has left somewhere, by what the player does with the gun that fired it. It belongs to
// what it sets off: nothing happens once that is gone.
class GunTrigger : public Object {
public:
    // When the gun is reloaded or changed for another.
    void WaitForReload(const AppliedEffectBase* shot, Component* owner, std::function<void()> setOff);
    // When it ceases to fire.
    void WaitForRelease(const AppliedEffectBase* shot, Component* owner, std::function<void()> setOff);
    void Disconnect();

private:
    static Gun* FindGun(const AppliedEffectBase* shot);
    void HandleReload(PlayerController* player, Gun* gun, bool isManual) { GoOff(); }
    void HandleGunChanged(Gun* previous, Gun* current, bool isNew) { GoOff(); }
    void HandleFinishAttack(PlayerController* player, Gun* gun) { GoOff(); }
    void GoOff();

    Ref<Gun> m_attachedGun;  // null when the shot came from none
    Ref<PlayerController> m_player;
    Ref<Component> m_owner;
    std::function<void()> m_setOff;
};
