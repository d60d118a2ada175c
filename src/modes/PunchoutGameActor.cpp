/*
 * Holds what both boxers share: the change from one state to the next, the health bar and stars,
 * the camera offset, and animations that the other player's game shows too. A state acts through
 * its actor, and SetState is the one way in and out of it. Play runs an animation here and, if
 * this game has the turn, tells the other one, which repeats it through PlayAniForNet.
 */
#include "modes/PunchoutGameActor.h"

#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "guikit/qvSprite.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutGameActorState.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(PunchoutGameActor, OrvikBehaviour, HealthBarUI, StarsUI, Opponent, Health);

void PunchoutGameActor::WhenStarted() { SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f); }

bool PunchoutGameActor::IsFarAway() const { return m_state && m_state->IsFarAway(); }

// The old state stops before the new one starts, so only one listens to the animator. Null leaves
// the boxer idle.
void PunchoutGameActor::SetState(PunchoutGameActorState* value) {
    // Both are held to the end, because a state may call this from its own code and would
    // otherwise be released while still running.
    const Ref<PunchoutGameActorState> next = value, previous = m_state;
    if (previous) previous->Stop();
    m_state = next;
    if (!next) return;
    // Start plays its animation through Actor, so this has to be set first.
    next->Actor = this;
    next->Start();
}

void PunchoutGameActor::ManualUpdate() {
    auto* player = As<PunchoutPlayerController>(this);
    const bool liesDown = player && (IsDead() || As<PunchoutPlayerControllerFakeDeathState>(State()));
    const bool isAlone = !GameNetPortal::IsMultiplayerMode() || GameNetPortal::IsNet_1_Player_Game();
    // Without a partner to take over, a player's boxer at zero health who is not lying down gets
    // full health again. This comes before the bar is filled, so the bar never shows the empty
    // value.
    if (player && Health <= 0 && !liesDown && isAlone) {
        Health = 100;
        player->UpdateUI();
    }
    // 35 health fills 0.35 of the bar, and less than zero counts as empty. While the boxer lies
    // down the bar keeps its last value.
    if (HealthBarUI && !liesDown) HealthBarUI->SetFillAmount(std::max(0.0f, Health / 100));
    // With 2 stars, the pictures at 0 and 1 show and the rest are hidden.
    for (size_t i = 0; i < StarsUI.size(); ++i) StarsUI[i]->SetIsVisible(static_cast<int>(i) < Stars);

    constexpr float kMaxSpeed = 100;
    // The velocity is kept between frames, so a new target bends the movement instead of jerking
    // it.
    CameraOffset = Mathf::SmoothDamp(CameraOffset, m_cameraTarget, m_cameraVelocity, m_cameraTime, kMaxSpeed,
                                     OrvikTime::DeltaTime());
}

// Only sets the goal; ManualUpdate moves the offset there over the next frames.
void PunchoutGameActor::MoveCamera(Vector2 offset, float time) {
    m_cameraTarget = offset;
    m_cameraTime = time;
}

// --- Animations ---

void PunchoutGameActor::Play(const std::string& name) { PlayTowards(name, 90); }
// Directions are in degrees: 180 is left, 0 right and 90 the front.
void PunchoutGameActor::Play(const std::string& name, bool isLeft) { PlayTowards(name, isLeft ? 180 : 0); }

// Sends nothing itself, so an animation that was told from outside is not sent back again.
void PunchoutGameActor::PlayAniForNet(const std::string& name, float facingDirection) {
    aiAnimator()->SetFacingDirection(facingDirection);
    aiAnimator()->PlayUntilFinished(name);
}

// 1 is the rat, 0 the player's boxer.
static const PlayerEvent<int, std::string, float> s_animation({16132129, 974169887},
                                                              [](int who, const std::string& name,
                                                                 float facingDirection) {
                                                                  // Any other number, such as the -1 from PlayTowards,
                                                                  // finds no boxer and is ignored.
                                                                  PunchoutGameActor* boxer = nullptr;
                                                                  if (who == 1)
                                                                      boxer = FindFirst<PunchoutAIActor>(true);
                                                                  if (who == 0)
                                                                      boxer = FindFirst<PunchoutPlayerController>(true);
                                                                  if (boxer)
                                                                      boxer->PlayAniForNet(name, facingDirection);
                                                              });

void PunchoutGameActor::PlayTowards(const std::string& name, float facingDirection) {
    PlayAniForNet(name, facingDirection);
    const int who = As<PunchoutPlayerController>(this) ? 0 : As<PunchoutAIActor>(this) ? 1 : -1;
    // Only the game that has the turn sends; the watching one would otherwise disturb the real
    // fight with its own copies.
    if (IsBoxingHere()) s_animation.Tell(who, name, aiAnimator()->FacingDirection());
}

bool PunchoutGameActor::IsBoxingHere() {
    return !GameNetPortal::IsMultiplayerMode() || PunchoutController::Turn == (GameNetPortal::IsViceClient() ? 1 : 0);
}

int PunchoutGameActor::CurrentFrame() const { return spriteAnimator()->CurrentFrame(); }

// Adds the passed part of the current frame: 0.25 seconds at 10 frames a second is 2.5, so frame 2
// gives 2.5.
float PunchoutGameActor::CurrentFrameFloat() const {
    const float clipTime = spriteAnimator()->ClipTimeSeconds() * FramesPerSecond();
    return static_cast<float>(CurrentFrame()) + std::fmod(clipTime, 1.0f);
}

float PunchoutGameActor::FramesPerSecond() const {
    const spkSpriteAnimator* animator = spriteAnimator();
    // A positive rate on the animator overrides the clip's own, which is used only when there is a
    // clip.
    return animator->clipFps > 0 || !animator->currentClip ? animator->clipFps : animator->currentClip->fps;
}
