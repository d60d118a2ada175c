/*
 * Draws a charging beam: a main line, measured by a ray in all but one mode, and groups of guide
 * lines that close in on it. EachFrame runs the charge clock and starts a Converge routine for
 * each group, until the total time is used up. Each routine moves and colours its own lines, while
 * UpdateAngleAndLength, run late in the frame, aims the main line and resizes the lines. Both
 * sides share m_childLines, which grows until OnDespawned empties it; OnSpawned resets the clocks
 * for another use.
 */
#include "world/effects/RailgunChargeEffectController.h"

#include "combat/guns/Gun.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/RaycastResult.h"
#include "render/spkTiledSprite.h"
#include "world/SpawnManager.h"

CLASS(RailgunChargeEffectController, OrvikBehaviour, lineMode, childLinePrefab, Width, NewLineFrequency,
      LineTraversalTime, StopCreatingLinesTime, SequentialLinesReduceTraversalTime, DistanceStart, AngleStart,
      SolidAngleStart, SolidRotationSpeed, ScalingDistanceDepth, ScalingDistanceStart, ScalingPower, SmoothLerpIn,
      SmoothLerpOut, UseRaycast, DestroyedOnCompletion, TargetHeightOffGround, ColorGradient, ImpactParticles);

void RailgunChargeEffectController::WhenEnabled() { m_cachedParentTransform = transform()->Parent(); }

void RailgunChargeEffectController::WhenStarted() {
    m_sprite = GetComponent<spkTiledSprite>();
    m_modTraversalTime = LineTraversalTime;
    if (m_sprite) m_sprite->SetColor(ColorGradient.Evaluate(1));
    // WhenEnabled may have stored the parent already, and then UpdateAngleAndLength sees no change
    // and would not look for the gun.
    FindOwner();
    UpdateAngleAndLength();
    if (lineMode == LineChargeMode::VERTICAL_CONVERGE) Audio::Post("Play_WPN_zuvizuvori_charge_01", gameObject());
}

void RailgunChargeEffectController::OnSpawned() {
    m_lineTimer = m_totalTimer = 0;
    m_modTraversalTime = LineTraversalTime;
    UpdateAngleAndLength();
    m_hasConverged = false;
}

void RailgunChargeEffectController::OnDespawned() {
    // Converge reaches its lines by index in m_childLines, so its routines must end before the
    // list is emptied.
    StopAllRoutines();
    for (const ChildLine& line : m_childLines)
        if (line.sprite) line.sprite->gameObject()->Destroy();
    m_childLines.clear();
}

// --- Guide lines ---

void RailgunChargeEffectController::EachFrame() {
    m_lineTimer -= OrvikTime::DeltaTime();
    m_totalTimer += OrvikTime::DeltaTime();
    // Past this time no new group starts, but those on their way still finish unless the object is
    // despawned.
    if (m_totalTimer >= StopCreatingLinesTime) {
        m_hasConverged = true;
        if (DestroyedOnCompletion) SpawnManager::Despawn(gameObject());
    } else if (m_lineTimer <= 0) {
        StartRoutine(Converge(SequentialLinesReduceTraversalTime ? m_modTraversalTime : LineTraversalTime));
        // Adding keeps the overshoot: a timer at -0.02 with a frequency of 0.5 becomes 0.48, so
        // late frames do not slow the rhythm.
        m_lineTimer += NewLineFrequency;
        m_modTraversalTime -= NewLineFrequency;
    }
}

// Keeps the index of its first line instead of references, since other groups append to
// m_childLines while this one waits and the vector may move its elements.
Routine RailgunChargeEffectController::Converge(float traversalTime) {
    using enum RailgunChargeEffectControllerLineChargeMode;
    size_t first = m_childLines.size();
    bool isSolid = lineMode == PYRAMIDAL_CONVERGE || lineMode == VERTICAL_CONVERGE;
    int count = isSolid ? 3 : 2;
    for (int i = 0; i < count; ++i) CreateDuplicate(isSolid || lineMode == SCALING_PARALLEL);

    // By hand, they also draw apart again.
    float shown = 0;
    // In manual mode the step is the change in shown time since the last call: with a traversal of
    // 0.5 seconds, a fall from 0.4 to 0.3 gives 0.15 - 0.2 = -0.05.
    auto step = [&] {
        if (lineMode != VERTICAL_CONVERGE || !IsManuallyControlled) return OrvikTime::DeltaTime();
        const float now = Mathf::Clamp01(ManualCompletionPercentage) * traversalTime;
        return now - std::exchange(shown, now);
    };
    co_await Over(traversalTime, step, [&](float part, float elapsed) {
        float t = Ease(part);
        for (int i = 0; i < count; ++i) PlaceChildLine(m_childLines[first + i], i, elapsed, t);
    });
}

// Unless forced, a copy is visible only if the main line is at that moment. Its completion stays
// empty except in SCALING_PARALLEL, and SetDimensions draws a line without one at full length.
void RailgunChargeEffectController::CreateDuplicate(bool forceVisible) {
    GameObject* copy = GameObject::Instantiate(childLinePrefab, transform());
    copy->transform()->SetLocalPosition({});
    copy->transform()->SetLocalRotation({});
    copy->GetComponent<Renderer>()->SetEnabled(forceVisible || renderer()->IsEnabled());
    auto* line = copy->GetComponent<spkTiledSprite>();
    if (lineMode == LineChargeMode::PYRAMIDAL_CONVERGE) line->SetShouldDoTilt(false);
    m_childLines.push_back({line, {}});
}

// Relative to the main line, which runs along x.
void RailgunChargeEffectController::PlaceChildLine(ChildLine& line, int number, float elapsed, float t) const {
    using enum RailgunChargeEffectControllerLineChargeMode;
    if (!line.sprite) return;
    Transform* place = line.sprite->transform();
    // Pairs mirror each other through side, while groups of three stand 120 degrees apart: after
    // 0.5 seconds at a speed of 180 the turns are 90, 210 and 330.
    float side = number == 0 ? 1 : -1, turn = elapsed * SolidRotationSpeed + 120 * static_cast<float>(number);
    switch (lineMode) {
        case SEQUENTIAL_PARALLEL: place->SetLocalPosition(Vector3::Lerp({0, side * DistanceStart, 0}, {}, t)); break;
        case TRIANGULAR_CONVERGE:
            place->SetLocalRotation(Quaternion::AroundZ(side * Mathf::Lerp(AngleStart, 0, t)));
            break;
        case PYRAMIDAL_CONVERGE:
            place->SetLocalRotation(Quaternion::AngleAxis(turn, Vector3::Right()) *
                                    Quaternion::AroundZ(Mathf::Lerp(SolidAngleStart, 0, t)));
            line.sprite->UpdateZDepth();
            break;
        case VERTICAL_CONVERGE:
            place->SetLocalRotation(Quaternion::AroundZ(90));
            place->SetLocalPosition(Quaternion::AroundZ(turn) * Vector3((1 - t) * 2, 0, 0));
            line.sprite->UpdateZDepth();
            break;
        case SCALING_PARALLEL:
            place->SetLocalPosition(Vector3::Lerp({-ScalingDistanceDepth, side * ScalingDistanceStart, 0}, {}, t));
            line.completion = t;
            break;
    }
    line.sprite->SetColor(ColorGradient.Evaluate(t));
}

float RailgunChargeEffectController::Ease(float t) const {
    // Both flags have to be tested together first, or one of the single cases would catch them.
    if (SmoothLerpIn && SmoothLerpOut) return Mathf::SmoothStep(0, 1, t);
    if (SmoothLerpIn) return OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, t);
    return SmoothLerpOut ? OrvikMathCollege::LinearToSmoothStepInterpolate(0, 1, t) : t;
}

// --- Length and aim ---

void RailgunChargeEffectController::FindOwner() {
    m_ownerGun = gameObject()->GetComponentInParent<Gun>();
    m_cachedParentTransform = transform()->Parent();
}

void RailgunChargeEffectController::UpdateAngleAndLength() {
    if (m_cachedParentTransform != transform()->Parent()) FindOwner();
    if (lineMode == LineChargeMode::VERTICAL_CONVERGE) {
        SetImpactParticlesPlaying(false);
        SetDimensions({270, Width});
        return;
    }
    if (lineMode == LineChargeMode::SCALING_PARALLEL && m_ownerGun && !m_ownerGun->IsFiring()) {
        SpawnManager::Despawn(gameObject());
        return;
    }
    // The angle comes first, because the ray in FindLengthInPixels runs along the transform's
    // right.
    if (m_ownerGun) transform()->SetEulerAngles({0, 0, m_ownerGun->gunAngle});
    SetDimensions({FindLengthInPixels(), Width});
}

// The result is in pixels, 16 to a unit: a hit at 7.5 units gives 120, and no hit gives the full
// reach, 480.
float RailgunChargeEffectController::FindLengthInPixels() {
    constexpr float kReach = 30;
    constexpr int kMask = CollisionMask::LayerToMask(CollisionLayer::HighObstacle);
    PhysicsEngine* physics = PhysicsEngine::Instance();
    Vector2 origin = transform()->Position(), direction = transform()->Right();
    std::unique_ptr<RaycastResult> hit;
    if (physics) physics->Raycast(origin, direction, kReach, hit, true, false, kMask);
    if (physics && UseRaycast) {  // then only bodies end the line
        RaycastResult::Pool.Free(hit);
        physics->Raycast(origin, direction, kReach, hit, false, true, kMask);
    }
    float length = hit ? hit->Distance : kReach;
    if (hit && ImpactParticles)
        ImpactParticles->transform()->SetPosition(ToVector3ZisY(hit->Contact, -TargetHeightOffGround));
    // Even with a hit, they wait until the charge time has run out.
    SetImpactParticlesPlaying(hit && m_hasConverged);
    RaycastResult::Pool.Free(hit);
    return length * 16;
}

void RailgunChargeEffectController::SetImpactParticlesPlaying(bool isPlaying) {
    if (!ImpactParticles || ImpactParticles->IsEmitting() == isPlaying) return;
    isPlaying ? ImpactParticles->Play() : ImpactParticles->Stop();
}

void RailgunChargeEffectController::SetDimensions(Vector2 dimensions) {
    if (!m_sprite) return;
    m_sprite->SetDimensions(dimensions);
    LayFlat(m_sprite);
    const Vector2 dot(2 * Width, 2 * Width);
    for (const ChildLine& line : m_childLines) {
        if (!line.sprite) continue;
        // With a completion of 0.5 and a power of 3, grown is 0.125: a main line of 162 by 1 gives
        // a guide line of 2 + 160 * 0.125 = 22 by 1.875.
        float grown = line.completion ? Mathf::Clamp01(Mathf::Pow(*line.completion, ScalingPower)) : 1;
        line.sprite->SetDimensions(dot + (dimensions - dot) * grown);
        LayFlat(line.sprite);
    }
}

void RailgunChargeEffectController::LayFlat(spkTiledSprite* line) const {
    line->SetIsPerpendicular(false);
    line->HeightOffGround = TargetHeightOffGround;
    line->UpdateZDepth();
}
