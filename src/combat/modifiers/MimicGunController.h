#pragma once
#include "engine/Core.h"

class Gun;
class PlayerController;

// A mimic in the place of a gun. It lets go once the player has dealt enough damage, or when somebody else fills it up.
class MimicGunController : public Component {
public:
    float DamageRequired = 300;
    Ref<GameObject> BecomeMimicVFX;
    Ref<GameObject> UnbecomeMimicVfx;
    std::string AcquisitionAudioEvent;
    std::string RefillingAmmoAudioEvent;

    void Initialize(PlayerController* p, Gun* sourceGun);
    // Gives the gun back, at once or after its last laugh.
    void ForceClearMimic(bool instant = false);
    // So that he can drop them: neither a mimic nor anything else holds them back. What was lent is gone.
    static void FreeGunsOf(PlayerController& player);

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void HandleDealtDamage(PlayerController* source, float dmg);
    void HandleAmmoChanged(PlayerController* sourcePlayer, Gun* sourceGun);
    // In place of what the gun itself wants to show.
    void PlayFor(const std::string& clip, float seconds);
    Routine HandleDeferredAnimationOverride(float seconds);
    Routine HandleClearMimic();
    void GiveGunBack();
    void LetGo();
    void ShowEffect(GameObject* effect) const;

    Ref<Gun> m_gun;
    Ref<PlayerController> m_player;
    float m_damageDealt = 0;
    Ref<Gun> m_sourceGun;  // which the player took
    bool m_selfRefilling = false;
    bool m_isClearing = false;
};

// Turns the gun into a mimic when a player takes it.
class MimicGunMimicModifier : public Component {
public:
    void EachFrame() override;

private:
    static void BecomeMimic(PlayerController* player, Gun* gun);
};
