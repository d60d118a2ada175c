#pragma once
#include "core/OrvikBehaviour.h"

// Where a part aims from.
ENUM(BodyPartControllerAimFromType, Transform = 10, ActorHitBoxCenter = 20);

// A part of a boss that is drawn and turns for itself.
class BodyPartController : public OrvikBehaviour {
public:
    using AimFromType = BodyPartControllerAimFromType;

    Ref<AIActor> specifyActor;  // whose part it is, when that isn't plain from where it hangs
    bool hasOutlines = false;
    bool faceTarget = false;
    float faceTargetTurnSpeed = -1;  // at once when not above 0
    AimFromType aimFrom = AimFromType::Transform;
    bool autoDepth = true;
    bool redirectHealthHaver = false;  // hits on it hurt the body
    bool independentFlashOnDamage = false;
    int myPixelCollider = -1;  // of the body

    bool OverrideFacingDirection = false;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    virtual bool TryGetAimAngle(float& angle) const;

    Ref<AIActor> m_body;
};
