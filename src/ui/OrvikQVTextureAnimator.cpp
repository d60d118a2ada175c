/*
 * Turns passing time into changes of texture. EachFrame collects the time, Advance takes whole
 * periods off it and counts frames, and ShowFrame wraps the count and sets the texture, but only
 * when the count has moved. Enabling the component starts the count again from zero.
 */
#include "ui/OrvikQVTextureAnimator.h"

#include "core/OrvikTime.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Random.h"
#include "guikit/qvTextureSprite.h"
#include "run/GameManager.h"

CLASS(OrvikQVTextureAnimator, Component, textures, fps, IsOneShot, OneShotDelayTime, randomLoop, timeless,
      arbitraryLoopTarget);

void OrvikQVTextureAnimator::WhenStarted() {
    m_sprite = GetComponent<qvTextureSprite>();
    if (IsOneShot && OneShotDelayTime > 0) m_sprite->SetIsVisible(false);
}

void OrvikQVTextureAnimator::WhenEnabled() {
    m_elapsed = 0;
    m_currentFrame = 0;
}

void OrvikQVTextureAnimator::EachFrame() {
    if (textures.empty()) return;
    if (IsOneShot && OneShotDelayTime > 0) {
        OneShotDelayTime -= GameManager::INVARIANT_DELTA_TIME;
        if (OneShotDelayTime > 0) return;
        m_sprite->SetIsVisible(true);
    }
    m_elapsed += timeless ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
    const int before = m_currentFrame;
    Advance();
    if (m_currentFrame != before) ShowFrame();
}

void OrvikQVTextureAnimator::Advance() {
    const float period = 1 / fps;
    // The remainder is kept for later: at 10 fps, 0.25 seconds advance two frames and leave 0.05.
    while (m_elapsed > period) {
        m_elapsed -= period;
        m_currentFrame += randomLoop ? Random::Range(0, static_cast<int>(textures.size())) : 1;
    }
}

void OrvikQVTextureAnimator::ShowFrame() {
    const int count = static_cast<int>(textures.size());
    if (m_currentFrame >= count) {
        if (IsOneShot) return SetEnabled(false);
        m_currentFrame %= count;
        // With 5 textures and a target of 2, frame 5 wraps to 0 and is raised to 2. The target
        // must stay below the number of textures.
        if (arbitraryLoopTarget > 0) m_currentFrame = std::max(m_currentFrame, arbitraryLoopTarget);
    }
    m_sprite->SetTexture(textures[m_currentFrame]);
}
