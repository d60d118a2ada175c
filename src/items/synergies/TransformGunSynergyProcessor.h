#pragma once
#include "engine/Core.h"

class Gun;
enum class CustomSynergyType : int;

// Turns the gun into another one while a synergy is active.
class TransformGunSynergyProcessor : public Component {
public:
    CustomSynergyType SynergyToCheck{};
    int NonSynergyGunId = -1;
    int SynergyGunId = -1;

    // After a saved run was loaded: the ammo to have then.
    bool ShouldResetAmmoAfterTransformation = false;
    int ResetAmmoCount = 0;

    void WhenCreated() override;
    void EachFrame() override;

private:
    void Transform(bool toSynergyGun);

    Ref<Gun> m_gun;
    bool m_transformed = false;
};
