/*
 * Plugs a boss's intro into SpecificIntroDoer: the overrides are the steps it can call, and the
 * private part declares a routine, helpers that work on debris and a shadow, and the state kept
 * between the calls.
 */
#pragma once
#include "bosses/common/SpecificIntroDoer.h"

class BulletLimbController;
class DebrisObject;
class EndTimesNebulaController;

// The shell casings that the second form left gather to the third.
class VadedurodoIntroDoer : public SpecificIntroDoer {
public:
    float radius = 15;
    float gravityForce = 200;
    float destroyRadius = 1;

    void WhenCreated() override;
    void PlayerWalkedIn(PlayerController* player, Animators& animators) override;
    void StartIntro(Animators& animators) override;
    // Stays false until m_isFinished is set, so an intro that never sets it is never reported as
    // finished.
    bool IsIntroFinished() override { return m_isFinished; }
    std::optional<Vector2> OverrideOutroPosition() override;
    void EndIntro() override;
    void WhenDestroyed() override;

    // Behind the room, the night turns.
    void ModifyWorld(bool value);

private:
    Routine DoIntro();
    void SetShadowAlpha(float alpha) const;
    void AdjustDebrisVelocity(DebrisObject* debris) const;
    Vector2 GetFrameAccelerationForRigidbody(Vector2 point, float distance, float force) const;

    bool m_isFinished = false;
    Ref<spkBaseSprite> m_shadowSprite;
    bool m_isWorldModified = false;
    Ref<EndTimesNebulaController> m_endTimesNebulaController;
    // Holds 0 until something fills it; the square of the default radius would be 225.
    float m_radiusSquared = 0;
    Ref<BulletLimbController> m_limb;
};
