/*
 * Drives debris through two phases: a burst upward that slows to a stop, then a sway from side to
 * side while it sinks. UpdateVelocity takes the launch velocity on its first call and hands each
 * step to Rise until the peak, then to Sway, which also picks the sprite frame. Rise draws the
 * sway's values at the peak, so Sway must not run before it.
 */
#include "world/debris/WaftingDebrisObject.h"

#include "core/OrvikMathCollege.h"
#include "core/Vector3Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(WaftingDebrisObject, DebrisObject, waftAnimationName, initialBurstDuration, waftDuration, waftDistance);

static float DrawBetween(Vector2 range) { return Mathf::Lerp(range.x, range.y, Random::Value()); }

// A pooled one rises again in its next life.
void WaftingDebrisObject::OnDespawned() {
    // Without this a reused object would keep its old launch velocity and start out swaying. The
    // sway's clock needs no reset, as Rise sets it at the peak.
    m_initialized = m_hasHitPeak = false;
    m_peakElapsed = 0;
    DebrisObject::OnDespawned();
}

void WaftingDebrisObject::UpdateVelocity(float adjustedDeltaTime) {
    if (!m_initialized) {
        m_initialized = true;
        m_cachedInitialVelocity = m_velocity;
        m_peakDuration = DrawBetween(initialBurstDuration);
    }
    if (m_currentPosition.z <= 0) return;
    if (m_hasHitPeak)
        Sway(adjustedDeltaTime);
    else
        Rise(adjustedDeltaTime);
}

void WaftingDebrisObject::Rise(float dt) {
    m_peakElapsed += dt;
    float t = Mathf::Clamp01(OrvikMathCollege::LinearToSmoothStepInterpolate(0, 1, m_peakElapsed / m_peakDuration));
    Vector2 along = XY(m_cachedInitialVelocity);
    m_velocity =
        ToVector3ZUp(Vector2::Lerp(along * 2.5f, along * 0.5f, t), Mathf::Lerp(m_cachedInitialVelocity.z * 4, 0, t));
    if (m_velocity.z > 0) return;
    m_hasHitPeak = true;
    m_waftPeriod = DrawBetween(waftDuration);
    m_waftDistance = DrawBetween(waftDistance);
    m_coplanarSign = Random::Value() > 0.5f ? 1 : -1;
    m_waftElapsed = Random::Value() > 0.5f ? m_waftPeriod / 2 : 0;
}

void WaftingDebrisObject::Sway(float dt) {
    m_waftElapsed += dt;
    float phase = 2 * Mathf::PI * std::fmod(m_waftElapsed, m_waftPeriod) / m_waftPeriod;
    // Over a full cycle the absolute cosine averages about 0.64, so the 4 lifts by some 2.55
    // against a pull of 3: this line speeds the fall by about 0.45 a second, with a brief lift at
    // mid-swing.
    m_velocity.z += 4 * dt * std::abs(Mathf::Cos(phase)) - 3 * dt;
    m_velocity.x = Mathf::Cos(phase) * m_waftDistance;
    m_velocity.y = Mathf::Sin(phase) * m_waftDistance / 5 * static_cast<float>(m_coplanarSign);
    ShowSwayFrame();
}

void WaftingDebrisObject::ShowSwayFrame() {
    spkSpriteAnimator* animator = waftAnimationName.empty() ? nullptr : spriteAnimator();
    spkSpriteAnimationClip* clip = animator ? animator->GetClipByName(waftAnimationName) : nullptr;
    if (!clip) return;
    if (animator->currentClip != clip) {
        animator->Play(clip);
        animator->Stop();
    }
    float turns = std::fmod(m_waftElapsed + m_waftPeriod / 2, m_waftPeriod) / m_waftPeriod * 2;
    int count = static_cast<int>(clip->frames.size());
    // PingPong can reach 1, which would give the frame one past the last.
    animator->SetFrame(Mathf::Clamp(Mathf::FloorToInt(Mathf::PingPong(turns, 1) * count), 0, count - 1));
}
