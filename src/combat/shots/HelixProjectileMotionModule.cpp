/*
 * Steers projectiles and bends beams into a sine wave. A projectile follows a stored path that
 * starts at its first move or when it is sent in a new direction, and bounces turn that path. A
 * beam needs no path: each bone's offset is worked out from its place on the beam and the time.
 */
#include "combat/shots/HelixProjectileMotionModule.h"

#include <numbers>

#include "combat/beams/BasicBeamControllerBeamBone.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"

CLASS(HelixProjectileMotionModule, ProjectileAndBeamMotionModule, helixWavelength, helixAmplitude,
      helixBeamOffsetPerSecond, ForceInvert);

static Vector2 CenterOf(const Transform* place, const spkBaseSprite* sprite) {
    return sprite ? sprite->WorldCenter() : Vector2(place->Position());
}

void HelixProjectileMotionModule::Begin(const Transform* place, const spkBaseSprite* sprite, Vector2 direction,
                                        bool shouldRotate) {
    // A rotating projectile takes its axes from its transform. One that doesn't rotate may face
    // elsewhere than it flies, so its flight direction and the perpendicular to it serve instead.
    Vector2 forward = shouldRotate ? Vector2(place->Right()) : direction;
    m_path.Begin(CenterOf(place, sprite), forward, shouldRotate ? Vector2(place->Up()) : Rotate(direction, 90));
}

void HelixProjectileMotionModule::Move(Projectile* source, Transform* projectileTransform,
                                       spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                       float& timeElapsed, Vector2& currentDirection, bool inverted,
                                       bool shouldRotate) {
    constexpr float kLookAhead = 0.01f;
    float dt = OrvikTime::DeltaTime(), speed = source->baseData.speed;
    // The velocity below is divided by dt, so a paused frame must end here.
    if (dt <= 0) return;
    if (!m_path.HasBegun()) Begin(projectileTransform, projectileSprite, currentDirection, shouldRotate);
    timeElapsed += dt;
    // Two inversions cancel each other out. GetBoneOffset follows the same rule, so both must
    // change together.
    float amplitude = inverted != ForceInvert ? -helixAmplitude : helixAmplitude;
    Vector2 target = m_path.Advance(timeElapsed, speed, helixWavelength, amplitude);
    if (shouldRotate) {
        // The slope is measured over a short stretch ahead. With speed 6, wavelength 3 and
        // amplitude 1 at time 0, the run is 0.06 and the rise about 0.063, so the sprite tilts
        // about 46 degrees from the line.
        float rise = HelixPath::WaveAt(timeElapsed + kLookAhead, speed, helixWavelength, amplitude) -
                     HelixPath::WaveAt(timeElapsed, speed, helixWavelength, amplitude);
        projectileTransform->SetLocalEulerAngles({0, 0, ToAngle({kLookAhead * speed, rise}) + m_path.Angle()});
    }
    specRigidbody->Velocity = (target - CenterOf(projectileTransform, projectileSprite)) / dt;
    // A standstill keeps the last direction, as a zero vector has none.
    if (specRigidbody->Velocity != Vector2()) currentDirection = specRigidbody->Velocity.Normalized();
}

void HelixProjectileMotionModule::SentInDirection(const ProjectileData& baseData, Transform* projectileTransform,
                                                  spkBaseSprite* projectileSprite, SpeculativeRigidbody* specRigidbody,
                                                  float& timeElapsed, Vector2& currentDirection, bool shouldRotate,
                                                  Vector2 dirVec, bool resetDistance, bool updateRotation) {
    Begin(projectileTransform, projectileSprite, currentDirection, shouldRotate);
    // Begin has zeroed the path's displacement, so the time must restart with it, or the next step
    // would leap ahead.
    timeElapsed = 0;
}

Vector2 HelixProjectileMotionModule::GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam,
                                                   bool inverted) {
    // The wave runs outwards along the beam as time passes. With the defaults, 6 units a second
    // and a full wave of 6 units, it repeats once a second.
    float phase = bone.PosX - helixBeamOffsetPerSecond * std::fmod(Time::TimeSinceLevelLoad(), 600000.0f);
    float wave = Mathf::Sin(phase * std::numbers::pi_v<float> / helixWavelength);
    float side = ForceInvert == inverted ? helixAmplitude : -helixAmplitude;
    // The swing fades in over the first unit, so the beam stays fixed at its origin: none at PosX
    // 0, half at 0.5, all from 1 on.
    return OrvikMathCollege::DegreesToVector(bone.RotationAngle + 90, Mathf::SmoothStep(0, side * wave, bone.PosX));
}
