#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/AnimationCurve.h"

class RobotechProjectile;

// A homing rocket that turns badly for a while after it has bounced. Where it ends, it sets off those around.
class ZeziduravBounceRocket : public OrvikBehaviour {
public:
    float modifiedAccelertionFactor = 0.5f;
    float modifiedAccelerationTime = 1;
    AnimationCurve modifiedAccelerationCurve;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void HandleBounce();
    void HandleDestruction(Projectile* projectile);
    float Reach() const;
    void SetOff(ZeziduravBounceRocket& other) const;

    Ref<RobotechProjectile> m_projectile;
    bool m_modifyingAcceleration = false;
    float m_modifiedAccelerationTimer = 0;
    float m_startAcceleration = 0;
    float m_endAcceleration = 0;
    bool m_destroyed = false;
};
