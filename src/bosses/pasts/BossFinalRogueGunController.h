/*
 * Declares what the guns of the great ship share: a countdown in the base class, and three methods
 * with which each kind of gun fires, reports its end and stops.
 */
#pragma once
#include "core/OrvikBehaviour.h"

class BossFinalRogueController;

ENUM(BossFinalRogueGunControllerFireType, Triggered = 10, Timed = 20);

// A gun of the great ship.
class BossFinalRogueGunController : public OrvikBehaviour {
public:
    using FireType = BossFinalRogueGunControllerFireType;

    Ref<BossFinalRogueController> ship;
    FireType fireType = FireType::Triggered;
    float initialDelay = 0;
    float delay = 0;

    virtual void Fire() = 0;
    // While this is false, a timed gun's countdown stands still.
    virtual bool IsFinished() const = 0;
    virtual void CeaseFire() = 0;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    virtual void HandleShipDeath(Vector2) { CeaseFire(); }

private:
    float m_shotTimer = 0;
};
