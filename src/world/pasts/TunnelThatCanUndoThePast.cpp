/*
 * Bends the tunnel by writing one displacement into its material each frame, chosen by the current
 * phase: set by hand, pulsing, or running away to -100 as it shatters. Changing the phase restarts
 * the clock that the last two read. The bullet has its own routine, apart from the phases, and
 * leaves when the public flag shattering is set.
 */
#include "world/pasts/TunnelThatCanUndoThePast.h"

#include "core/OrvikMathCollege.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/RunFloor.h"

CLASS(TunnelThatCanUndoThePast, Component, targetMaterial, ShellRenderer, MinPulse, MaxPulse, PulsePeriod, ShatterTime,
      ShatterCurve, BulletSprite, BulletX, BulletY, BulletZ);

static constexpr float kGain = 0.1f, kBrightness = 0.005f;
static const ShaderProperty kShellGain = "_Gain", kShellBrightness = "_Brightness";

void TunnelThatCanUndoThePast::WhenCreated() {
    if (!BulletSprite) return;
    if (GameManager::HasInstance() && RunFloor::Current().Has(FloorTrait::LastBoss)) {
        BulletSprite->ignoresTiltworldDepth = true;
        return;
    }
    // Elsewhere the bullet is hidden and the reference dropped, which also keeps WhenStarted from
    // starting FloatBullet.
    BulletSprite->gameObject()->SetActive(false);
    BulletSprite = nullptr;
}

void TunnelThatCanUndoThePast::WhenStarted() {
    using Quality = GameOptions::GenericHighMedLowOption;
    if (ShellRenderer) {
        const GameOptions& options = *GameManager::Options();
        ShellRenderer->OwnMaterial()->SetFloat(kShellGain, kGain);
        ShellRenderer->OwnMaterial()->SetFloat(kShellBrightness, kBrightness);
        // The shell is shown only with high shader quality and a lighting quality above low.
        ShellRenderer->SetEnabled(options.m_shaderQuality == Quality::HIGH &&
                                  options.m_lightingQuality != Quality::LOW);
    }
    if (BulletSprite) StartRoutine(FloatBullet());
}

Routine TunnelThatCanUndoThePast::FloatBullet() {
    constexpr float kPeriod = 6, kWay = 2, kLeavingTime = 4, kFarAway = 100;
    for (float leaving = 0; leaving < kLeavingTime; co_await NextFrame()) {
        // Swings from -2 to 2 in six seconds and back in the next six.
        float z = OrvikMathCollege::SmoothLerp(
            -kWay, kWay, Mathf::PingPong(static_cast<float>(Time::SecondsSinceStart()) / kPeriod, 1));
        if (shattering) leaving += GameManager::INVARIANT_DELTA_TIME;
        // Of the four seconds of leaving, the last one carries the bullet off: at 3.5 it is
        // halfway between its swing and 100. The swing goes on until then.
        z = Mathf::Lerp(z, kFarAway, leaving - (kLeavingTime - 1));
        BulletSprite->transform()->SetLocalPosition({BulletX, BulletY, BulletZ + z});
    }
}

void TunnelThatCanUndoThePast::ChangeTo(CurrentTunnelPhase phase) {
    m_currentPhase = phase;
    m_timeSincePhaseTransition = 0;
}

void TunnelThatCanUndoThePast::ChangeToPulsed() { ChangeTo(CurrentTunnelPhase::PULSED); }

void TunnelThatCanUndoThePast::Shatter() {
    for (ParticleSystem* particles : gameObject()->GetComponentsInChildren<ParticleSystem>()) particles->Stop();
    ChangeTo(CurrentTunnelPhase::SHATTER);
}

void TunnelThatCanUndoThePast::EachFrame() {
    constexpr float kBroken = -100;
    static const ShaderProperty kDisplacement = "_Displacement";
    m_timeSincePhaseTransition += GameManager::INVARIANT_DELTA_TIME;
    float displacement = m_standardDisplacement;
    if (m_currentPhase == CurrentTunnelPhase::PULSED) {
        // Rises for one period and falls for the next. With a period of 0.5 and pulses from -1 to
        // 1, the displacement is 0 after 0.25 seconds.
        float part = Mathf::PingPong(m_timeSincePhaseTransition, PulsePeriod) / PulsePeriod;
        displacement = Mathf::Lerp(MinPulse, MaxPulse, Mathf::SmoothStep(0, 1, part));
    } else if (m_currentPhase == CurrentTunnelPhase::SHATTER) {
        float part = m_timeSincePhaseTransition / ShatterTime;
        // Starts from the amount set by hand, so a tunnel that is already bent doesn't jump back
        // first.
        displacement = Mathf::Lerp(m_standardDisplacement, kBroken, ShatterCurve.Evaluate(part));
        if (ShellRenderer) {
            ShellRenderer->OwnMaterial()->SetFloat(kShellGain, Mathf::Lerp(kGain, 0, part));
            ShellRenderer->OwnMaterial()->SetFloat(kShellBrightness, Mathf::Lerp(kBrightness, 0, part));
        }
    }
    if (targetMaterial) targetMaterial->SetFloat(kDisplacement, displacement);
}
