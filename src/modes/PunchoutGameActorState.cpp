/*
 * Runs one action of a boxer alongside its animation. Start plays the animation and begins
 * listening for its end, Update reports the frames in order and sets IsDone, and Stop ends the
 * listening, so each Start needs its Stop.
 */
#include "modes/PunchoutGameActorState.h"

#include "actors/AIAnimator.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutPlayerController.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(PunchoutGameActorState, Object);

// Null when the actor is the other kind of boxer.
PunchoutPlayerController* PunchoutGameActorState::ActorPlayer() const {
    return dynamic_cast<PunchoutPlayerController*>(Actor.Get());
}
PunchoutAIActor* PunchoutGameActorState::ActorEnemy() const { return dynamic_cast<PunchoutAIActor*>(Actor.Get()); }

void PunchoutGameActorState::Start() {
    const std::string name = AnimName();
    if (!name.empty()) Actor->Play(name, IsLeft);
    Actor->spriteAnimator()->AnimationCompleted.Add<&PunchoutGameActorState::AnimationCompleted>(this);
}

void PunchoutGameActorState::Update() {
    // A state that names no animation is not ended here and has to set IsDone itself.
    if (!AnimName().empty() && Actor->aiAnimator()->IsIdle()) IsDone = true;
    const int frame = Actor->CurrentFrame();
    // A lower frame means the animation began again. If 9 was reported last and 2 comes now, a
    // looping section reports only 2, any other clip 0, 1 and 2.
    if (frame < m_lastReportedFrame) {
        const spkSpriteAnimationClip* clip = Actor->spriteAnimator()->currentClip;
        const bool jumpsBack = clip && clip->wrapMode == spkSpriteAnimationClip::WrapMode::LoopSection;
        m_lastReportedFrame = jumpsBack ? frame - 1 : -1;
    }
    while (m_lastReportedFrame < frame) OnFrame(++m_lastReportedFrame);
}

void PunchoutGameActorState::Stop() {
    Actor->spriteAnimator()->AnimationCompleted.Remove<&PunchoutGameActorState::AnimationCompleted>(this);
}

void PunchoutGameActorState::AnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    const Ref<PunchoutGameActorState> keep = this;  // another one may take its place
    OnAnimationCompleted();
}

void PunchoutGameActorState::VibrateLightly() { VibrateLightly(Vibration::ConvertTime(Vibration::Time::Quick)); }

void PunchoutGameActorState::VibrateLightly(float time) {
    // Without a primary player nothing vibrates.
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
        player->DoVibration(time, Vibration::Strength::Light);
}
