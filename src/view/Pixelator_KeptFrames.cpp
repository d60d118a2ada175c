/*
 * Keeps one frame of the picture on request, and where the player and the killer stood in it. The
 * request is a flag that lives in the gamma effect: while it is set, HideHandsForCachedFrame and
 * KeepFrame act, and KeepFrame clears it once it has its copy. Without a gamma effect the flag
 * reads false, so a request is lost and KeepFrame does nothing.
 */
#include "engine/gfx/Device.h"
#include "engine/gfx/Graphics.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/GenericFullscreenEffect.h"
#include "view/Pixelator.h"

// The full path leaves it to the gamma effect to keep frames; the others keep the core themselves.

bool Pixelator::CacheCurrentFrameToBuffer() const { return m_gammaEffect && m_gammaEffect->CacheCurrentFrameToBuffer; }

void Pixelator::SetCacheCurrentFrameToBuffer(bool cacheCurrentFrame) {
    if (m_gammaEffect) m_gammaEffect->CacheCurrentFrameToBuffer = cacheCurrentFrame;
}

void Pixelator::HideHandsForCachedFrame() {
    if (!CacheCurrentFrameToBuffer()) return;
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->ToggleHandRenderers(false, "death");
}

void Pixelator::KeepFrame(RenderTarget* core) {
    if (!CacheCurrentFrameToBuffer()) return;
    RenderTarget::GiveBack(m_cachedFrame_VeryLowSettings);
    // The core may be larger than the part to keep, which is cut from its middle: 484 by 274
    // against 480 by 270 gives the corner (2, 2).
    IntVector2 size = CoreSize(), corner = (m_view.coreSize - size) / 2;
    m_cachedFrame_VeryLowSettings = RenderTarget::Take(size.x, size.y, 0, core->Format());
    Graphics::CopyPart(core, {corner.x, corner.y, size.x, size.y}, m_cachedFrame_VeryLowSettings,
                       {0, 0, size.x, size.y});
    SetCacheCurrentFrameToBuffer(false);
}

RenderTarget* Pixelator::GetCachedFrame() const {
    const GameOptions* options = GameManager::Options();
    // Has to agree with the path that kept the frame. The intro counts as the full path whatever
    // the options say.
    bool isFullPath = IsInIntro() || (options->m_shaderQuality != GameOptions::GenericHighMedLowOption::VERY_LOW &&
                                      options->CurrentPreferredScalingMode() !=
                                          GameOptions::PreferredScalingMode::UNIFORM_SCALING_FAST);
    if (!isFullPath) return m_cachedFrame_VeryLowSettings;
    return m_gammaEffect ? m_gammaEffect->GetCachedFrame() : nullptr;
}

void Pixelator::ClearCachedFrame() {
    RenderTarget::GiveBack(m_cachedFrame_VeryLowSettings);
    if (m_gammaEffect) m_gammaEffect->ClearCachedFrame();
}

void Pixelator::CacheScreenSpacePositionsForDeathFrame(Vector2 playerPosition, Vector2 enemyPosition) {
    CachedPlayerViewportPoint = m_camera->WorldToViewport(playerPosition);
    // A zero position stands for no killer; (-1, -1) then lies outside the viewport's range of 0
    // to 1.
    bool hasKiller = enemyPosition != Vector2();
    CachedEnemyViewportPoint = hasKiller ? m_camera->WorldToViewport(enemyPosition) : Vector3(-1, -1, 0);
}
