#include "modes/PunchoutGameActor.h"

#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "guikit/qvSprite.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutGameActorState.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerFakeDeathState.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(PunchoutGameActor, OrvikBehaviour, HealthBarUI, StarsUI, Opponent, Health);

void PunchoutGameActor::WhenStarted() { SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f); }

bool PunchoutGameActor::IsFarAway() const { return m_state && m_state->IsFarAway(); }

void PunchoutGameActor::SetState(PunchoutGameActorState* value) {
    const Ref<PunchoutGameActorState> next = value, previous = m_state;
    if (previous) previous->Stop();
    m_state = next;
    if (!next) return;
    next->Actor = this;
    next->Start();
}

void PunchoutGameActor::ManualUpdate() {
    auto* player = As<PunchoutPlayerController>(this);
    const bool liesDown = player && (IsDead() || As<PunchoutPlayerControllerFakeDeathState>(State()));
    const bool isAlone = !GameNetPortal::IsMultiplayerMode() || GameNetPortal::IsNet_1_Player_Game();
    if (player && Health <= 0 && !liesDown && isAlone) {
        Health = 100;
        player->UpdateUI();
    }
    if (HealthBarUI && !liesDown) HealthBarUI->SetFillAmount(std::max(0.0f, Health / 100));
    for (size_t i = 0; i < StarsUI.size(); ++i) StarsUI[i]->SetIsVisible(static_cast<int>(i) < Stars);

    constexpr float kMaxSpeed = 100;
    CameraOffset = Mathf::SmoothDamp(CameraOffset, m_cameraTarget, m_cameraVelocity, m_cameraTime, kMaxSpeed,
                                     OrvikTime::DeltaTime());
}

void PunchoutGameActor::MoveCamera(Vector2 offset, float time) {
    m_cameraTarget = offset;
    m_cameraTime = time;
}

// --- Animations ---

void PunchoutGameActor::Play(const std::string& name) { PlayTowards(name, 90); }
void PunchoutGameActor::Play(const std::string& name, bool isLeft) { PlayTowards(name, isLeft ? 180 : 0); }

void PunchoutGameActor::PlayAniForNet(const std::string& name, float facingDirection) {
    aiAnimator()->SetFacingDirection(facingDirection);
    aiAnimator()->PlayUntilFinished(name);
}

void PunchoutGameActor::PlayTowards(const std::string& name, float facingDirection) {
    PlayAniForNet(name, facingDirection);
    PlayerStateNbe* state = IsBoxingHere() ? NetState() : nullptr;
    if (!state) return;
    const int who = As<PunchoutPlayerController>(this) ? 0 : As<PunchoutAIActor>(this) ? 1 : -1;
    state->SendMouseFightAniSync(who, name, aiAnimator()->FacingDirection());
}

bool PunchoutGameActor::IsBoxingHere() {
    return !GameNetPortal::IsMultiplayerMode() || PlayerStateNbe::playerFlag == (GameNetPortal::IsViceClient() ? 1 : 0);
}

PlayerStateNbe* PunchoutGameActor::NetState() {
    const bool isOnline = GameNetPortal::IsMultiplayerMode() && ClientBaseNbe::HasPlayerNbe();
    return isOnline ? ClientBaseNbe::OwnerInstance->PlayerStateNbe.Get() : nullptr;
}

int PunchoutGameActor::CurrentFrame() const { return spriteAnimator()->CurrentFrame(); }

float PunchoutGameActor::CurrentFrameFloat() const {
    const float clipTime = spriteAnimator()->ClipTimeSeconds() * FramesPerSecond();
    return static_cast<float>(CurrentFrame()) + std::fmod(clipTime, 1.0f);
}

float PunchoutGameActor::FramesPerSecond() const {
    const spkSpriteAnimator* animator = spriteAnimator();
    return animator->clipFps > 0 || !animator->currentClip ? animator->clipFps : animator->currentClip->fps;
}
