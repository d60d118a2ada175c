#pragma once
#include "core/OrvikBehaviour.h"
#include "input/IAutoAimTarget.h"

class RoomHandler;

// Draws the players' aim to an object that is no actor.
class AutoAimTarget : public OrvikBehaviour, public IAutoAimTarget {
public:
    bool ForceUseTransform = false;  // where the object is, not its body
    bool IgnoreForSuperAutoAim = false;
    float MinDistForSuperAutoAim = 0;

    bool IsValid() const override;
    Vector2 AimCenter() const override;
    Vector2 Velocity() const override;
    bool IgnoreForSuperDuperAutoAim() const override { return IgnoreForSuperAutoAim; }
    float MinDistForSuperDuperAutoAim() const override { return MinDistForSuperAutoAim; }

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    Ref<RoomHandler> m_parentRoom;
};
