#pragma once
#include "core/OrvikBehaviour.h"

// Where a part aims from.
ENUM(BodyPartControllerAimFromType, Transform = 10, ActorHitBoxCenter = 20);

// A part of an enemy that is drawn, and may turn, for itself.
class BodyPartController : public OrvikBehaviour {
public:
    using AimFromType = BodyPartControllerAimFromType;

    Ref<AIActor> specifyActor;  // whose part it is, when that isn't plain from where it hangs
    bool hasOutlines = false;
    bool faceTarget = false;
    float faceTargetTurnSpeed = -1;  // degrees a second; at once when not above 0
    AimFromType aimFrom = AimFromType::Transform;
    bool autoDepth = true;             // behind the body when both show their backs
    bool redirectHealthHaver = false;  // hits on it hurt the body
    bool independentFlashOnDamage = false;
    int myPixelCollider = -1;  // of the body

    bool OverrideFacingDirection = false;  // somebody else turns it

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

protected:
    // False when there is nowhere to look.
    virtual bool TryGetAimAngle(float& angle) const;

    Ref<AIActor> m_body;

private:
    void FindBody();
    void TurnTo(float angle);
    void SortAgainstBody() const;

    float m_heightOffBody = 0;
};
