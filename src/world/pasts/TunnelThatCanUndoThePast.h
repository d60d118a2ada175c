/*
 * Declares a tunnel whose bending follows a phase or an amount set from outside, and whose bullet
 * is told separately to leave.
 */
#pragma once
#include "engine/Core.h"
#include "engine/math/AnimationCurve.h"

class Material;
class MeshRenderer;
class spkSprite;

ENUM(CurrentTunnelPhase, STANDARD = 0, PULSED = 1, SHATTER = 2);

// The tunnel through time, and the bullet that floats in it.
class TunnelThatCanUndoThePast : public Component {
public:
    Ref<Material> targetMaterial;
    Ref<MeshRenderer> ShellRenderer;
    float MinPulse = -1;
    float MaxPulse = 1;
    float PulsePeriod = 0.5f;
    float ShatterTime = 1;
    // Turns the part of ShatterTime that has passed into the part of the way to the broken shape.
    AnimationCurve ShatterCurve;
    Ref<spkSprite> BulletSprite;  // only in the deepest floor
    float BulletX = 1.3f, BulletY = -1.5f, BulletZ = 10;

    bool shattering = false;  // the bullet leaves

    void ChangeToPulsed();
    void ManuallySetShatterAmount(float amount) { m_standardDisplacement = amount; }
    void Shatter();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    void ChangeTo(CurrentTunnelPhase phase);
    Routine FloatBullet();

    CurrentTunnelPhase m_currentPhase = CurrentTunnelPhase::STANDARD;
    float m_timeSincePhaseTransition = 0;
    // The displacement in the standard phase, and the one from which shattering starts.
    float m_standardDisplacement = 0;
};
