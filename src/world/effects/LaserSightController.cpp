/*
 * Blinks and animates an aiming line by the time left before a shot. The clips are looked up once
 * at the start, and the countdown itself is kept by the caller.
 */
#include "world/effects/LaserSightController.h"

#include "engine/gfx/Renderer.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(LaserSightController, OrvikBehaviour, DoFlash, flashCurve, DoAnim, idleAnim, preFireAnim);

void LaserSightController::WhenStarted() {
    if (!spriteAnimator()) return;
    m_idleClip = spriteAnimator()->GetClipByName(idleAnim);
    m_preFireClip = spriteAnimator()->GetClipByName(preFireAnim);
    if (m_preFireClip) m_preFireLength = m_preFireClip->BaseClipLength();
}

void LaserSightController::UpdateCountdown(float prefireTimer, float preFireLaserTime) {
    // With 0.25 of 1 second left, the curve is read at 0.75. A flashing line needs a total time
    // above zero.
    renderer()->SetEnabled(!DoFlash || flashCurve.Evaluate(1 - prefireTimer / preFireLaserTime) > 0.5f);
    if (!DoAnim || !spriteAnimator()) return;
    // With a clip of 0.5 seconds and 0.2 left, it starts 0.3 in, so both end together. A missing
    // clip has length 0, which leaves the idle one playing.
    if (prefireTimer < m_preFireLength)
        spriteAnimator()->Play(m_preFireClip, m_preFireLength - prefireTimer, 0);
    else
        spriteAnimator()->Play(m_idleClip.Get());
}

void LaserSightController::ResetCountdown() {
    renderer()->SetEnabled(false);
    if (DoAnim && spriteAnimator()) spriteAnimator()->Play(m_idleClip.Get());
}
