#pragma once
#include "engine/Core.h"

class Gun;
class PlayerController;

// A mimic in the place of a gun. It lets go once the player has dealt enough damage.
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
};
