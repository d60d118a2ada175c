/*
 * Plays a list of cookies on a light over a set time, then destroys the object. A single clock,
 * m_elapsed, drives the pictures, the one screen shake with its sound, and the effects that appear
 * at their own times.
 */
#include "view/lights/LightCookieAnimator.h"

#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Light.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"

CLASS(LightCookieAnimator, Component, frames, duration, initialDelay, additionalScreenShakeDelay, doScreenShake,
      screenShake, doVFX, vfxs, vfxTimes);

void LightCookieAnimator::WhenStarted() {
    m_light = GetComponent<Light>();
    if (m_light && GameManager::Options()->m_lightingQuality == GameOptions::GenericHighMedLowOption::LOW)
        m_light->SetEnabled(false);
    // The clock starts below zero, so the first picture stays until the delay has passed.
    m_elapsed = -initialDelay;
}

void LightCookieAnimator::EachFrame() {
    m_elapsed += OrvikTime::DeltaTime();
    if (doScreenShake && m_elapsed >= additionalScreenShakeDelay && !std::exchange(m_hasShaken, true)) Shake();
    if (doVFX) ShowVFX();
    float progress = Mathf::SmoothStep(0, 1, Mathf::Clamp01(m_elapsed / duration));
    // At progress 1 the index below would be one past the last picture, so this case must come
    // first. With 8 frames, 0.5 picks index 4 and 0.99 picks 7.
    if (progress >= 1)
        gameObject()->Destroy();
    else if (m_light && !frames.empty())
        m_light->cookie = frames[static_cast<size_t>(progress * static_cast<float>(frames.size()))];
}

void LightCookieAnimator::Shake() {
    GameManager::Instance()->MainCameraController()->DoScreenShake(screenShake, std::nullopt);
    if (PlayerController* player = LeadingPlayer()) Audio::Post("Play_OBJ_moondoor_close_01", player->gameObject());
}

void LightCookieAnimator::ShowVFX() {
    for (size_t i = 0; i < std::min(vfxs.size(), vfxTimes.size()); ++i) {
        // Lists of unequal length are used up to the shorter one, and an effect that was shown has
        // its entry cleared, so it is not switched on again.
        if (!vfxs[i] || vfxs[i]->IsActiveSelf() || m_elapsed <= vfxTimes[i]) continue;
        vfxs[i]->SetActive(true);
        vfxs[i] = nullptr;
    }
}
