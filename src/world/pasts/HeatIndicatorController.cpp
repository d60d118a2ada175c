/*
 * Draws a ring on the ground by handing its radius, centre and colour to a material of its own
 * late in each frame. CurrentColor is the link between the parts: the fade routine writes it and
 * the late step reads it. The ring fades in from clear when it starts; EndEffect fades it out
 * again while a second routine waits and then destroys the object.
 */
#include "world/pasts/HeatIndicatorController.h"

#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"

CLASS(HeatIndicatorController, Component, CurrentRadius, CurrentColor, IsFire);

static constexpr float kFadeTime = 0.5f;

void HeatIndicatorController::WhenCreated() { m_materialInst = GetComponent<MeshRenderer>()->OwnMaterial(); }

void HeatIndicatorController::WhenStarted() {
    // The target is passed by value, so the fade can overwrite CurrentColor from its first step
    // without losing the colour it is heading for.
    StartRoutine(LerpColor(Color::Clear(), CurrentColor, kFadeTime));
    ParticleSystem* particles = IsFire ? nullptr : gameObject()->GetComponentInChildren<ParticleSystem>();
    if (!particles) return;
    OrvikUtility::EnableEmission(particles, false);
    particles->gameObject()->SetActive(false);
}

// Turned and stretched so that it looks like a circle on the tilted floor.
void HeatIndicatorController::EachFrameLate() {
    static const ShaderProperty kRadius = "_Radius", kCenter = "_WorldCenter", kColor = "_RingColor";
    // This is the square root of two. A 45 degree tilt shortens the height to about 0.707, so
    // radius 5 gives a quad 10 wide and 14.14 high, which covers 10 by 10 on screen.
    constexpr float kStretch = 1.4142135f;
    transform()->SetRotation(Quaternion::Euler(45, 0, 0));
    transform()->SetLocalScale({CurrentRadius * 2, CurrentRadius * 2 * kStretch, 1});
    if (!m_materialInst) return;
    Vector3 center = transform()->Position();
    m_materialInst->SetVector(kCenter, {center.x, center.y, center.z, 0});
    m_materialInst->SetFloat(kRadius, CurrentRadius);
    m_materialInst->SetColor(kColor, CurrentColor);
}

Routine HeatIndicatorController::LerpColor(Color startColor, Color targetColor, float lerpTime) {
    co_await Over(lerpTime, [&](float part) { CurrentColor = Color::Lerp(startColor, targetColor, part); });
}

void HeatIndicatorController::EndEffect() {
    StartRoutine(LerpColor(CurrentColor, Color::Clear(), kFadeTime));
    StartRoutine(HandleDeathDelay());
}

Routine HeatIndicatorController::HandleDeathDelay() {
    Ref<ParticleSystem> particles = gameObject()->GetComponentInChildren<ParticleSystem>();
    if (particles) OrvikUtility::EnableEmission(particles, false);
    // Lasts at least as long as the fade, and longer while old particles are still alive. The
    // reference is tested on each pass because the particle system may go first.
    for (float elapsed = 0; elapsed < kFadeTime || (particles && particles->ParticleCount() > 0);) {
        co_await NextFrame();
        elapsed += OrvikTime::DeltaTime();
    }
    gameObject()->Destroy();
}
