/*
 * Plays the rat's reactions to blows and moves its match along from the intro to death or escape.
 * A series of hits ends in a block, a tail hit leads into a daze, and a knockdown strikes back
 * before it asks for the next phase. The transition refills the health and advances Phase only
 * when it stops, so until then Phase holds the old number. Several states also change the music or
 * drop keys on the way.
 */
#include "modes/PunchoutAIActorReactions.h"

#include "actors/AIAnimator.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/PickupObject.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutGameActorStates.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"

CLASS(PunchoutAIActorHitState, PunchoutGameActorState);
CLASS(PunchoutAIActorDazeState, PunchoutGameActorState);
CLASS(PunchoutAIActorTailDazeState, PunchoutGameActorState);
CLASS(PunchoutAIActorCheeseHitState, PunchoutGameActorState);
CLASS(PunchoutAIActorSuperHitState, PunchoutGameActorState);
CLASS(PunchoutAIActorInstantKnockdownState, PunchoutGameActorState);
CLASS(PunchoutAIActorPhaseTransitionState, PunchoutGameActorState);
CLASS(PunchoutAIActorIntroState, PunchoutGameActorState);
CLASS(PunchoutAIActorDeathState, PunchoutGameActorState);
CLASS(PunchoutAIActorWinState, PunchoutGameActorState);
CLASS(PunchoutAIActorEscapeState, PunchoutGameActorState);

static void PlayMusic(const PunchoutGameActor* rat, const std::string& event) {
    if (DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController())
        music->SwitchToBossMusic(event, rat->gameObject());
}

// --- Blows ---

void PunchoutAIActorHitState::HitAgain(bool newIsLeft) {
    ++m_hits;
    // Compares with the last side, so it must run before IsLeft is overwritten. One repeat ends
    // the doubled limit for good.
    if (newIsLeft == IsLeft) m_isAlternating = false;
    IsLeft = newIsLeft;
    Actor->Play("hit", IsLeft);
}

void PunchoutAIActorHitState::Update() {
    PunchoutGameActorState::Update();
    const auto* attack = As<PunchoutGameActorBasicAttackState>(Actor->Opponent->State());
    // The blow that landed last may still be running and mustn't count as a new one.
    if (!attack || attack == Actor->LastHitBy.Get()) return;
    const bool goesOn = m_isAlternating && attack->IsLeft != IsLeft;
    // With a limit of three, the fourth blow is blocked. While the sides alternate it is the
    // seventh, as 6 + 1 > 6. After five in turn, a sixth from the same side meets the block, as 5
    // + 1 > 3.
    if (m_hits + 1 > (goesOn ? 2 * m_maxHits : m_maxHits)) Actor->SetState(New<PunchoutGameActorBlockState>());
}

void PunchoutAIActorDazeState::Stop() {
    PunchoutGameActorState::Stop();
    // Ended by name, so that an animation already begun by something else goes on.
    Actor->aiAnimator()->EndAnimationIf("daze");
}

void PunchoutAIActorTailDazeState::OnAnimationCompleted() { Actor->SetState(New<PunchoutAIActorDazeState>()); }

// --- Between the phases ---

void PunchoutAIActorInstantKnockdownState::Start() {
    Actor->Play("knockdown", IsLeft);
    m_state = KnockdownState::Fall;
    // Shows the coming phase early; Phase itself changes later, when the transition stops.
    ActorEnemy()->UpdateUI(ActorEnemy()->Phase + 1);
    ActorEnemy()->DropKey(IsLeft);
    PunchoutGameActorState::Start();
}

void PunchoutAIActorInstantKnockdownState::OnFrame(int currentFrame) {
    // m_state keeps the two animations apart, since both have their own frame numbers: frame 10 of
    // the fall begins the strike, and only then does DamageFrame count.
    if (m_state == KnockdownState::Fall && currentFrame == 10) {
        m_state = KnockdownState::Attack;
        Actor->Play("knockdown_cheat", !IsLeft);
    } else if (m_state == KnockdownState::Attack && currentFrame == DamageFrame) {
        // A block or a duck saves the opponent. A dodge isn't asked for and gets hit like any
        // other state.
        PunchoutGameActorState* defence = Actor->Opponent->State();
        if (auto* block = As<PunchoutGameActorBlockState>(defence))
            block->Bonk();
        else if (!As<PunchoutGameActorDuckState>(defence))
            Actor->Opponent->Hit(!IsLeft, Damage, 0, false);
    }
}

void PunchoutAIActorInstantKnockdownState::OnAnimationCompleted() {
    if (m_state == KnockdownState::Attack) ActorEnemy()->GoToNextPhase();
}

void PunchoutAIActorPhaseTransitionState::Start() {
    PunchoutGameActorState::Start();
    ActorEnemy()->UpdateUI(ActorEnemy()->Phase + 1);
    // Phase is still the old one here: 0 means the way from the first to the second.
    PlayMusic(Actor, ActorEnemy()->Phase == 0 ? "Play_MUS_VazEreze_Transition_01" : "Play_MUS_VazEreze_Transition_02");
}

void PunchoutAIActorPhaseTransitionState::Update() {
    PunchoutGameActorState::Update();
    constexpr float kHealFrame = 16, kHealFrames = 8;
    // From health 20, frame 20 gives 0.5 and so 60; at frame 24 it is full.
    const float healed = (Actor->CurrentFrameFloat() - kHealFrame) / kHealFrames;
    if (healed >= 0) Actor->Health = Mathf::Lerp(m_startingHealth, 100, healed);
}

void PunchoutAIActorPhaseTransitionState::OnFrame(int currentFrame) {
    PunchoutAIActor* rat = ActorEnemy();
    if (currentFrame == 16) rat->DoHealSuck({IsLeft ? 1.0f : -1.0f, 3.625f, -4.3125f});
    if (currentFrame == 17 || currentFrame == 21) rat->PulseColor(rat->RedPulseColor, 3);
}

void PunchoutAIActorPhaseTransitionState::Stop() {
    PunchoutGameActorState::Stop();
    PunchoutAIActor* rat = ActorEnemy();
    rat->Health = 100;
    // Must precede the music, which picks its theme by the new phase: 0 becomes 1 and plays
    // Theme_02.
    rat->Phase = (rat->Phase + 1) % 3;
    rat->SuccessfulHeals = 0;
    PlayMusic(rat, rat->Phase == 1 ? "Play_MUS_VazEreze_Theme_02" : "Play_MUS_VazEreze_Theme_03");
}

// --- The match ---

void PunchoutAIActorIntroState::Start() {
    PunchoutGameActorState::Start();
    PlayMusic(Actor, "Play_MUS_VazEreze_Intro_01");
    Actor->Play("intro");
}

// Without a tutorial the intro from Start plays on. With one, the steps are tutorial, transition
// and intro, at most one per update, and the intro waits until the transition animation has run
// out.
void PunchoutAIActorIntroState::Update() {
    PunchoutGameActorState::Update();
    if (m_state == Step::MaybeIntro && PunchoutController::InTutorial) {
        Actor->Play("intro_tutorial");
        m_state = Step::Tutorial;
    } else if (m_state == Step::Tutorial && !PunchoutController::InTutorial) {
        Actor->Play("intro_transition");
        m_state = Step::Transition;
    } else if (m_state == Step::Transition && Actor->aiAnimator()->IsIdle()) {
        Actor->Play("intro");
        m_state = Step::Intro;
    }
}

void PunchoutAIActorIntroState::Stop() {
    PunchoutGameActorState::Stop();
    Audio::Post("Play_OBJ_time_bell_01", Actor->gameObject());
    PlayMusic(Actor, "Play_MUS_VazEreze_Theme_01");
}

bool PunchoutAIActorIntroState::IsFarAway() const {
    // CanBeHit is the opposite of this, so no punch counts before the match is active, nor during
    // the tutorial and its transition.
    return !PunchoutController::IsActive || m_state == Step::Tutorial || m_state == Step::Transition;
}

void PunchoutAIActorDeathState::Start() {
    PunchoutGameActorState::Start();
    PunchoutAIActor* rat = ActorEnemy();
    rat->aiAnimator()->SetFacingDirection(IsLeft ? 180 : 0);
    rat->aiAnimator()->PlayUntilCancelled(m_killedBySuper ? "die_super" : "die");
    // Up to three keys fall: one in any case, one for a super and one for more than two triple
    // stars.
    rat->DropKey(IsLeft);
    if (m_killedBySuper) rat->DropKey(IsLeft);
    if (rat->NumTimesTripleStarred > 2) rat->DropKey(IsLeft);
    rat->DropReward(IsLeft, {PickupObjectItemQuality::A, PickupObjectItemQuality::S});
}

void PunchoutAIActorDeathState::OnFrame(int currentFrame) {
    PunchoutPlayerController* boxer = ActorEnemy()->Boxer();
    // The state check keeps Win from being called on a boxer who is already in his win state.
    if (currentFrame == (m_killedBySuper ? 18 : 13) && !As<PunchoutPlayerControllerWinState>(boxer->State()))
        boxer->Win();
    if (!m_killedBySuper) return;
    if (currentFrame == 10) SpriteOutlineManager::RemoveOutlineFromSprite(Actor->sprite());
    if (currentFrame == 30) Actor->transform()->SetPosition(Actor->transform()->Position() - Vector3(0, 0.6875f, 0));
}

void PunchoutAIActorWinState::Start() {
    PunchoutGameActorState::Start();
    Actor->aiAnimator()->PlayUntilCancelled("win");
}

void PunchoutAIActorEscapeState::Start() {
    PunchoutGameActorState::Start();
    Actor->aiAnimator()->SetFacingDirection(-90);
    Actor->aiAnimator()->PlayUntilCancelled("escape");
}

void PunchoutAIActorEscapeState::OnFrame(int currentFrame) {
    if (currentFrame == 27) ActorEnemy()->DoFadeOut();
}
