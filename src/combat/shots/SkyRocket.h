#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/math/AnimationCurve.h"
#include "world/effects/VFXPool.h"

class ExplosionData;

// A rocket that climbs out of sight and comes down on its target. Times are seconds.
class SkyRocket : public OrvikBehaviour {
public:
    float AscentTime = 1;
    AnimationCurve AscentCurve;
    float HangTime = 1;
    float DescentTime = 1;
    AnimationCurve DescentCurve;
    float MaxHeight = 30;
    std::string DownSprite = "rocket_white_red_down_001";
    float Variance = 0.25f;
    float LeadPercentage = 0.66f;
    Ref<GameObject> LandingTargetSprite;
    bool DoExplosion = true;
    Ref<::ExplosionData> ExplosionData;
    bool IgnoreExplosionQueues = false;
    VFXPool SpawnVfx;
    Ref<GameObject> SpawnObject;

    Ref<SpeculativeRigidbody> Target;
    Vector2 TargetVector2;  // a place to land at, in place of the target

    // Shows where it comes down, once that is decided.
    const GameObject* LandingMark() const { return m_landingTarget.Get(); }
    // Ends it without an explosion, unless it is about to land.
    void DieInAir();

    void WhenStarted() override;
    void EachFrame() override;

private:
    enum class SkyRocketState { Ascend, Hang, Descend };

    void Ascend();
    void Hang();
    void Descend();
    void Land();
    void ChooseLandingPlace();
    void PlaceAbove(Vector2 ground, float height);
    void Remove();

    SkyRocketState m_state = SkyRocketState::Ascend;
    float m_timer = 0;  // until the next one
    Vector2 m_startPosition;
    Vector2 m_targetLandPosition;
    Ref<spkBaseSprite> m_rocket;
    Ref<GameObject> m_landingTarget;
};
