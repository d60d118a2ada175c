/*
 * Turns a wanted trail length into the lifetime that trail renderers work with, by dividing it by
 * the speed. The update runs on spawn, on start and late in each frame, but writes only when the
 * speed has changed. Stop hands the lifetime to a fading routine.
 */
#include "combat/shots/ProjectileTrailRendererController.h"

#include "bulletscript/BulletScriptBehavior.h"
#include "combat/shots/CustomTrailRenderer.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"

CLASS(ProjectileTrailRendererController, OrvikBehaviour, trailRenderer, customTrailRenderer, desiredLength);

void ProjectileTrailRendererController::WhenCreated() {
    if (projectile()) projectile()->TrailRendererController = this;
}
void ProjectileTrailRendererController::OnSpawned() {
    if (customTrailRenderer) customTrailRenderer->Reenable();
    TryUpdateTrailLength();
}
void ProjectileTrailRendererController::OnDespawned() {
    // Forgotten, so that the next use sets the lifetime even at the same speed.
    m_previousTrailSpeed.reset();
    if (!customTrailRenderer) return;
    customTrailRenderer->Clear();
    isStopping = false;
    // A fade still running would go on shortening the trail of the next shot.
    StopAllRoutines();
}

std::optional<float> ProjectileTrailRendererController::Speed() const {
    const BulletScriptBehavior* script = projectile() ? projectile()->orvikBulletScript.Get() : nullptr;
    if (script && script->bullet && !script->bullet->ManualControl) return script->bullet->Speed;
    return specRigidbody() ? std::optional(specRigidbody()->Velocity.Magnitude()) : std::nullopt;
}

void ProjectileTrailRendererController::TryUpdateTrailLength() {
    // While the trail fades there is no speed, so the fading lifetime isn't overwritten.
    std::optional<float> speed = isStopping ? std::nullopt : Speed();
    if (!speed || speed == m_previousTrailSpeed) return;
    m_previousTrailSpeed = speed;
    // A length of 3 at speed 12 gives 0.25 s. At speed 0 the length itself serves as the time,
    // which avoids dividing by zero.
    float seconds = *speed == 0 ? desiredLength : desiredLength / *speed;
    if (trailRenderer) trailRenderer->time = seconds;
    if (customTrailRenderer) customTrailRenderer->lifeTime = seconds;
}

void ProjectileTrailRendererController::Stop() {
    if (customTrailRenderer) StartRoutine(StopGracefully());
}

Routine ProjectileTrailRendererController::StopGracefully() {
    isStopping = true;
    float start = customTrailRenderer->lifeTime;
    co_await During(1, [&](float part) { customTrailRenderer->lifeTime = Mathf::Lerp(start, 0, part); });
    customTrailRenderer->lifeTime = 0;
    customTrailRenderer->emit = false;
}
