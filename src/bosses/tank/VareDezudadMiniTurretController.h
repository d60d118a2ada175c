#pragma once
#include "bosses/common/BodyPartController.h"

ENUM(VareDezudadMiniTurretControllerAimMode, AtPlayer = 0, Away = 1);
ENUM(VareDezudadMiniTurretControllerState, Idle = 0, Firing = 1, Cooldown = 2);

// A small turret on the tank. It fires in salvos, and only within its field; all angles are degrees.
class VareDezudadMiniTurretController : public BodyPartController {
public:
    using AimMode = VareDezudadMiniTurretControllerAimMode;
    using State = VareDezudadMiniTurretControllerState;

    Ref<GameObject> ShootPoint;
    std::string BulletName;
    float FireTime = 0;  // of a salvo
    float ShotCooldown = 0;
    float MinCooldown = 0;  // between salvos
    float MaxCooldown = 0;
    float StartAngle = 0;  // of its field, from the tank's left side
    float SweepAngle = 0;

    AimMode aimMode = AimMode::AtPlayer;
    std::optional<float> OverrideAngle;

    void WhenStarted() override;
    void WhenEnabled() override { Rest(); }
    void EachFrame() override;

protected:
    bool TryGetAimAngle(float& angle) const override;

private:
    float FieldStart() const;
    bool MayFire() const;
    void Rest();
    void Fire() const;

    State m_state = State::Cooldown;
    float m_fireTimeRemaining = 0;
    float m_timeUntilNextShot = 0;
    float m_cooldown = 0;
};
