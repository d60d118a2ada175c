/*
 * Times the rat's attacks and taunts by the frame of the running animation. OnFrame gives warnings
 * and one-time effects, CanHitOpponent decides whether a blow lands, CanBeHit whether a punch gets
 * through, and OnHit what follows from it, often a daze. Several of these checks also change
 * something, such as the miss flag or the start of a counter, so an extra call is not free.
 */
#include "modes/PunchoutAIActorAttacks.h"

#include "actors/AIAnimator.h"
#include "engine/math/Mathf.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutAIActorReactions.h"
#include "modes/PunchoutPlayerController.h"

CLASS(PunchoutAIActorBlowState, PunchoutGameActorBasicAttackState);
CLASS(PunchoutAIActorPunchState, PunchoutAIActorBlowState);
CLASS(PunchoutAIActorUppercutState, PunchoutAIActorBlowState);
CLASS(PunchoutAIActorSuperAttackState, PunchoutAIActorBlowState);
CLASS(PunchoutAIActorTailWhipState, PunchoutAIActorBlowState);
CLASS(PunchoutAIActorSuperTailWhipState, PunchoutAIActorBlowState);
CLASS(PunchoutAIActorBrassKnucklesPunchState, PunchoutAIActorBlowState);
CLASS(PunchoutAIActorPunchBasicComboState, PunchoutGameActorBasicComboState);
CLASS(PunchoutAIActorLaughTauntState, PunchoutGameActorState);
CLASS(PunchoutAIActorCheeseTauntState, PunchoutGameActorState);

// Not a pure test: a blocking opponent also gets Bonk, so ask only when a blow is being judged.
static bool IsBlocked(PunchoutGameActorState* state) {
    auto* block = As<PunchoutGameActorBlockState>(state);
    if (block) block->Bonk();
    return block != nullptr;
}

int PunchoutAIActorBlowState::Frame() const { return Actor->CurrentFrame(); }
void PunchoutAIActorBlowState::Daze() const { Actor->SetState(New<PunchoutAIActorDazeState>()); }

// A dodge helps only when its side flag differs from the blow's: IsLeft true is evaded by a dodge
// with IsLeft false.
bool PunchoutAIActorBlowState::IsEvaded(PunchoutGameActorState* state) const {
    if (IsBlocked(state) || As<PunchoutGameActorDuckState>(state)) return true;
    const auto* dodge = As<PunchoutGameActorDodgeState>(state);
    return dodge && dodge->IsLeft != IsLeft;
}

// --- Punch ---

void PunchoutAIActorPunchState::OnFrame(int currentFrame) {
    PunchoutAIActorBlowState::OnFrame(currentFrame);
    // 3 + 2.5 = 5.5, the point where CanBeHit closes again.
    if (currentFrame == 3 && !m_missed) Actor->FlashWarn(2.5f);
}
// A miss is remembered, so the same punch can't land later on. Without m_canWhiff an evaded punch
// does no harm but plays on as before.
bool PunchoutAIActorPunchState::CanHitOpponent(PunchoutGameActorState* state) {
    if (m_missed) return false;
    if (!IsEvaded(state)) return true;
    if (m_canWhiff) {
        Actor->Play("punch_miss", IsLeft);
        m_missed = true;
    }
    return false;
}
bool PunchoutAIActorPunchState::CanBeHit(bool isLeft) {
    // Open from frame 3 up to 5.5, before the damage at 7: at 5.4 a punch gets in, at 5.6 it
    // doesn't.
    return !WasBlocked && (m_missed || (Frame() > 2 && Actor->CurrentFrameFloat() < 5.5f));
}
void PunchoutAIActorPunchState::OnHit(bool& preventDamage, bool isLeft, int starsUsed) {
    // Frame 3 already lets a punch in but is too early to daze.
    if (!m_missed && (Frame() == 4 || Frame() == 5)) Daze();
}

// The sides alternate: true gives left, right, left and then an uppercut from the right.
PunchoutAIActorPunchBasicComboState::PunchoutAIActorPunchBasicComboState(bool firstIsLeft)
    : PunchoutGameActorBasicComboState(
          {New<PunchoutAIActorPunchState>(firstIsLeft, false), New<PunchoutAIActorPunchState>(!firstIsLeft, false),
           New<PunchoutAIActorPunchState>(firstIsLeft, false), New<PunchoutAIActorUppercutState>(!firstIsLeft)}) {}

// --- Sneak attack ---

void PunchoutAIActorSuperAttackState::OnFrame(int currentFrame) {
    PunchoutAIActorBlowState::OnFrame(currentFrame);
    if (currentFrame == 15) Actor->FlashWarn(1);
}
bool PunchoutAIActorSuperAttackState::CanHitOpponent(PunchoutGameActorState* state) {
    return !As<PunchoutGameActorDuckState>(state);
}
void PunchoutAIActorSuperAttackState::OnHit(bool& preventDamage, bool isLeft, int starsUsed) {
    if (Frame() == 15) Daze();
}

// --- The tail ---

void PunchoutAIActorTailWhipState::Update() {
    PunchoutAIActorBlowState::Update();
    WasBlocked = false;
}
bool PunchoutAIActorTailWhipState::CanHitOpponent(PunchoutGameActorState* state) { return !IsBlocked(state); }
bool PunchoutAIActorTailWhipState::CanBeHit(bool isLeft) { return Actor->CurrentFrameFloat() >= 8.5f && Frame() < 11; }
void PunchoutAIActorTailWhipState::OnHit(bool& preventDamage, bool isLeft, int starsUsed) {
    Actor->SetState(New<PunchoutAIActorTailDazeState>());
}

void PunchoutAIActorSuperTailWhipState::Update() {
    PunchoutAIActorBlowState::Update();
    WasBlocked = false;
}
void PunchoutAIActorSuperTailWhipState::OnFrame(int currentFrame) {
    PunchoutAIActorBlowState::OnFrame(currentFrame);
    constexpr int kWarnFrame = 15, kLastFrame = 22, kSpins = 3;
    if (currentFrame == 5 || currentFrame == 7 || currentFrame == 9 || currentFrame == 11) VibrateLightly();
    if (currentFrame == kWarnFrame && m_spins == 0) Actor->FlashWarn(static_cast<float>(DamageFrame() - kWarnFrame));
    // Counted before the test below. The first three passes leave 1 to 3, and the spin goes on at
    // frame 22; the fourth makes 4 and ends it there.
    if (currentFrame == DamageFrame()) ++m_spins;
    if (currentFrame != kLastFrame || m_spins <= kSpins) return;
    if (m_hitPlayer)
        Actor->aiAnimator()->EndAnimation();
    else
        Daze();
}
bool PunchoutAIActorSuperTailWhipState::CanHitOpponent(PunchoutGameActorState* state) {
    if (IsBlocked(state)) return false;
    m_hitPlayer = true;
    return true;
}

// --- Brass knuckles ---

void PunchoutAIActorBrassKnucklesPunchState::OnFrame(int currentFrame) {
    PunchoutAIActorBlowState::OnFrame(currentFrame);
    if (currentFrame == 4 || currentFrame == 14 || currentFrame == 19 || currentFrame == 24) VibrateLightly();
    if (currentFrame == 23) Actor->FlashWarn(2.5f);
}
bool PunchoutAIActorBrassKnucklesPunchState::IsFarAway() const {
    return Frame() < 23 || Actor->CurrentFrameFloat() > 25.5f;
}

// --- Taunts ---

void PunchoutAIActorLaughTauntState::OnFrame(int currentFrame) {
    if (currentFrame == 6)
        Actor->FlashWarn(1.5f);
    else if (currentFrame % 3 == 1)
        VibrateLightly();
}
void PunchoutAIActorLaughTauntState::Stop() {
    PunchoutGameActorState::Stop();
    ActorEnemy()->TauntCooldownTimer = ActorEnemy()->TauntCooldown;
}

void PunchoutAIActorCheeseTauntState::Start() {
    PunchoutGameActorState::Start();
    m_startingHealth = Actor->Health;
    // With the default of 30, health 50 aims at 80, while health 85 stops at 100.
    m_targetHealth = std::min(100.0f, Actor->Health + HealAmount);
}

void PunchoutAIActorCheeseTauntState::Update() {
    PunchoutGameActorState::Update();
    // With the bite at 10, frame 13.5 gives 0.5: from 50 towards 80 that is 65. Before the bite it
    // is negative and the health stays.
    const float eaten = (Actor->CurrentFrameFloat() - static_cast<float>(BiteFrame())) / 7;
    // Once another state has taken over, this one must not write the health any more.
    if (Actor->State() == this && m_targetHealth && eaten >= 0)
        Actor->Health = Mathf::Lerp(m_startingHealth, *m_targetHealth, eaten);
}

void PunchoutAIActorCheeseTauntState::OnFrame(int currentFrame) {
    PunchoutAIActor* rat = ActorEnemy();
    if (m_isCountering && currentFrame == 8) {
        rat->Boxer()->Hit(true, 3, 0, false);
        rat->Boxer()->Exhaust(1.45f);
    }
    if (currentFrame == BiteFrame() - 1) VibrateLightly(m_isCountering ? 0.72727275f : 0.54545456f);
    if (currentFrame == BiteFrame()) {
        rat->DoHealSuck({-0.125f, 2, -2.5f});
        ++rat->SuccessfulHeals;
    }
    if (currentFrame == BiteFrame() + 1 || currentFrame == BiteFrame() + 5) rat->PulseColor(rat->RedPulseColor, 3);
}

// The question itself starts the counter: a punch before frame 9 switches the animation and closes
// the rat for the rest of the taunt. At frame 9 only a punch from the right gets in, and one from
// the left is ignored without a counter.
bool PunchoutAIActorCheeseTauntState::CanBeHit(bool isLeft) {
    constexpr int kOpenFrame = 9;
    if (m_isCountering) return false;
    if (Actor->CurrentFrame() >= kOpenFrame) return !isLeft && Actor->CurrentFrame() == kOpenFrame;
    Actor->Play("cheese_taunt_counter");
    m_isCountering = true;
    return false;
}

void PunchoutAIActorCheeseTauntState::OnHit(bool& preventDamage, bool isLeft, int starsUsed) {
    // Must come before SetState: leaving with a target still set would give the whole heal in
    // Stop.
    m_targetHealth.reset();
    if (starsUsed > 0 || m_isCountering || Actor->CurrentFrame() != 9) return;
    preventDamage = true;
    PunchoutPlayerController* boxer = ActorEnemy()->Boxer();
    Actor->SetState(New<PunchoutAIActorCheeseHitState>());
    boxer->AddStar();
}

void PunchoutAIActorCheeseTauntState::Stop() {
    PunchoutGameActorState::Stop();
    ActorEnemy()->TauntCooldownTimer = ActorEnemy()->TauntCooldown;
    // Completes the heal when the state ends before Update has reached the target.
    if (m_targetHealth) Actor->Health = *m_targetHealth;
}
