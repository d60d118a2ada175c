/*
 * Plays screen effects and pauses only for a player who is at this peer. The constructors settle
 * m_isHere once, and the methods test it before they touch the camera, Pixelator or GameManager,
 * so callers need not ask whose action it was. Effects drawn by Pixelator are also dropped while
 * it has no instance.
 */
#include "player/PlayerScreen.h"

#include "combat/StickyFrictionManager.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

PlayerScreen::PlayerScreen(const PlayerController& player) : m_isHere(!player.IsRemotePlayer()) {}

PlayerScreen::PlayerScreen(const GameActor* actor) {
    // An actor that is no player leaves this null, which counts as here; only a remote player is
    // turned away.
    const auto* player = As<PlayerController>(actor);
    m_isHere = !player || !player->IsRemotePlayer();
}

CameraController* PlayerScreen::Camera() const {
    return m_isHere ? GameManager::Instance()->MainCameraController() : nullptr;
}

void PlayerScreen::FadeToBlack(float duration, bool isBack, float holdTime) const {
    if (m_isHere && Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(duration, isBack, holdTime);
}

void PlayerScreen::Flash(float duration, float holdTime) const { Flash(Color::White(), duration, holdTime); }

void PlayerScreen::Flash(Color color, float duration, float holdTime) const {
    if (m_isHere && Pixelator::HasInstance()) Pixelator::Instance()->FadeToColor(duration, color, true, holdTime);
}

void PlayerScreen::Freeze(float duration, float holdDuration) const {
    if (!m_isHere) return;
    // The friction is registered even while there is no Pixelator; then just the frozen frame is
    // left out.
    StickyFrictionManager::Instance()->RegisterCustomStickyFriction(holdDuration, 0, false);
    if (Pixelator::HasInstance()) Pixelator::Instance()->TimedFreezeFrame(duration, holdDuration);
}

void PlayerScreen::Shake(const ScreenShakeSettings& settings, std::optional<Vector2> origin) const {
    if (CameraController* camera = Camera()) camera->DoScreenShake(settings, origin);
}

void PlayerScreen::Letterbox(float targetFraction, float duration) const {
    if (m_isHere && Pixelator::HasInstance()) Pixelator::Instance()->LerpToLetterbox(targetFraction, duration);
}

void PlayerScreen::Hold() const {
    if (m_isHere) GameManager::Instance()->PauseRaw(true);
}

void PlayerScreen::Release() const {
    if (!m_isHere) return;
    GameManager::Instance()->ForceUnpause();
    GamePause::Allow(GameManager::Instance());
}
