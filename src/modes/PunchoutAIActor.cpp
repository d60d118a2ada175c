/*
 * Runs the opponent of the boxing match: which state it enters, what a hit does to it and how it
 * passes through three phases. ManualUpdate advances the current state and, when that is done,
 * asks GetNextState, which answers the boxer's attack or rolls an action by the weights of the
 * phase. Hit lets the state judge the blow first, then handles drops, effects, reaction and
 * damage. Health that runs out leads to a phase change or, in the last phase, to death.
 */
#include "modes/PunchoutAIActor.h"

#include "actors/AIAnimator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "guikit/qvSprite.h"
#include "items/PickupObject.h"
#include "modes/PunchoutAIActorAttacks.h"
#include "modes/PunchoutAIActorReactions.h"
#include "modes/PunchoutAIActorThrowAmmoState.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/effects/ParticleKiller.h"

CLASS(PunchoutAIActor, PunchoutGameActor, RatUiSprite, BoxAnimator, HealParticleVfx, BoxShellVfx, BoxShellBackVfx,
      DroppedItemPrefab, TauntCooldown, MaxHeals, BoxStart, BoxEnd, BoxThrowTime, BoxCounterStartTime,
      BoxCounterReturnTime, RedPulseColor, p1AttackChance, p1TauntChance, p1PunchChance, p1UppercutChance,
      p2AttackChance, p2TauntChance, p2SneakChance, p2ComboChance, p2TailwhipChance, p2ThrowAmmoChance, p3AttackChance,
      p3TauntChance, p3SneakChance, p3ComboChance, p3TailwhipChance, p3ThrowAmmoChance, p3BrassKnucklesChance,
      p3TailTornadoChance);

using StateRef = Ref<PunchoutGameActorState>;
using OrvikUtility::RandomBool;
// Phases count from 0, so this is the third. It is also the last index of the pictures in
// UpdateUI.
static constexpr int kLastPhase = 2;

// Makes the weights add up to 1, as ChooseAction expects: 2, 1 and 1 become 0.5, 0.25 and 0.25. A
// sum of 0 or less is left alone, to avoid dividing by it. The attack chances stay out, as they
// decide whether to act, not which action it is.
static void Normalize(std::initializer_list<float*> weights) {
    float sum = 0;
    for (const float* weight : weights) sum += *weight;
    if (sum <= 0) return;
    for (float* weight : weights) *weight /= sum;
}

static void Vibrate(Vibration::Time time, Vibration::Strength strength) {
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer()) player->DoVibration(time, strength);
}

// The state decides, not Health, which Knockdown also sets to 0 in earlier phases.
bool PunchoutAIActor::IsDead() const { return As<PunchoutAIActorDeathState>(State()) != nullptr; }

PunchoutPlayerController* PunchoutAIActor::Boxer() const { return As<PunchoutPlayerController>(Opponent.Get()); }

void PunchoutAIActor::WhenStarted() {
    PunchoutGameActor::WhenStarted();
    m_punchoutController = FindFirst<PunchoutController>();
    SetState(New<PunchoutAIActorIntroState>());
    Normalize({&p1TauntChance, &p1PunchChance, &p1UppercutChance});
    Normalize({&p2TauntChance, &p2SneakChance, &p2ComboChance, &p2TailwhipChance, &p2ThrowAmmoChance});
    Normalize({&p3TauntChance, &p3SneakChance, &p3ComboChance, &p3TailwhipChance, &p3ThrowAmmoChance,
               &p3BrassKnucklesChance, &p3TailTornadoChance});
    // Reset brings it back here, so this must be read before any state moves it.
    m_startPosition = transform()->LocalPosition();
    m_hitUntilFirstDrop = Random::Range(5, 9);
}

// --- What it does next ---

void PunchoutAIActor::ManualUpdate() {
    PunchoutGameActor::ManualUpdate();
    m_punishTimer = std::max(0.0f, m_punishTimer - OrvikTime::DeltaTime());
    TauntCooldownTimer = std::max(0.0f, TauntCooldownTimer - OrvikTime::DeltaTime());
    bool finishedThisFrame = false;
    if (const StateRef current = State()) {
        current->Update();
        // The state is read again because Update may have replaced or cleared it. A new one that
        // isn't done goes on; a cleared one counts as finished, but without punish time.
        const StateRef last = State();
        if (last && !last->IsDone) return;
        if (last) {
            // After an attack that wasn't blocked it stands open for this long: until the timer is
            // at 0, GetNextState gives nothing, not even a block.
            if (last->PunishTime() > 0 && !last->WasBlocked) m_punishTimer = last->PunishTime();
            SetState(nullptr);
            // Leaving a state may already have set another, which must not be overwritten.
            if (State()) return;
        }
        // No action of its own starts in the frame in which a state ended, but it can still answer
        // the boxer.
        finishedThisFrame = true;
    }
    if (const StateRef next = GetNextState(finishedThisFrame)) SetState(next);
}

// On the other peer it does what it is told.
StateRef PunchoutAIActor::GetNextState(bool finishedThisFrame) {
    // The order matters: the punish time goes before everything, and a beaten boxer before his
    // attack. A normal attack is blocked, while one with the "super" animation is answered with a
    // punch.
    if (m_punishTimer > 0 || !IsBoxingHere()) return {};
    if (Boxer()->IsDead() && !State()) return New<PunchoutAIActorWinState>();
    if (As<PunchoutGameActorBasicAttackState>(Boxer()->State())) {
        if (Boxer()->aiAnimator()->IsPlaying("super")) return New<PunchoutAIActorPunchState>(RandomBool(), true);
        return New<PunchoutGameActorBlockState>();
    }
    return finishedThisFrame || !StartsAction() ? StateRef() : ChooseAction();
}

// The frame's length goes into the roll, so the chance of the phase isn't rolled in full on every
// frame.
bool PunchoutAIActor::StartsAction() const {
    const float chance = Phase == 0 ? p1AttackChance : Phase == 1 ? p2AttackChance : p3AttackChance;
    return Random::Value() < OrvikMathCollege::SliceProbability(chance, OrvikTime::DeltaTime());
}

// In the first phase only the cooldown counts. Later the taunt is tied to healing, so it also
// needs lost health and a heal that is left under MaxHeals.
bool PunchoutAIActor::CanTaunt() const {
    return TauntCooldownTimer <= 0 && (Phase == 0 || (Health < 100 && SuccessfulHeals < MaxHeals));
}

// Choices hold functions rather than states, so only the chosen state is made.
StateRef PunchoutAIActor::ChooseAction() {
    struct Choice {
        float weight;
        std::function<StateRef()> make;
    };
    const auto punch = [] { return StateRef(New<PunchoutAIActorPunchState>(RandomBool(), true)); };
    const auto uppercut = [] { return StateRef(New<PunchoutAIActorUppercutState>(RandomBool())); };
    const auto laugh = [] { return StateRef(New<PunchoutAIActorLaughTauntState>()); };
    const auto sneak = [] { return StateRef(New<PunchoutAIActorSuperAttackState>()); };
    const auto combo = [] { return StateRef(New<PunchoutAIActorPunchBasicComboState>(RandomBool())); };
    const auto tailWhip = [] { return StateRef(New<PunchoutAIActorTailWhipState>()); };
    const auto throwAmmo = [] { return StateRef(New<PunchoutAIActorThrowAmmoState>(RandomBool())); };
    const auto cheese = [] { return StateRef(New<PunchoutAIActorCheeseTauntState>()); };
    const auto brass = [] { return StateRef(New<PunchoutAIActorBrassKnucklesPunchState>(RandomBool())); };
    const auto tornado = [] { return StateRef(New<PunchoutAIActorSuperTailWhipState>()); };

    std::vector<Choice> choices;  // the taunt comes last: a smaller roll leaves it out
    if (Phase == 0)
        choices = {{p1PunchChance, punch}, {p1UppercutChance, uppercut}, {p1TauntChance, laugh}};
    else if (Phase == 1)
        choices = {{p2SneakChance, sneak},
                   {p2ComboChance, combo},
                   {p2TailwhipChance, tailWhip},
                   {p2ThrowAmmoChance, throwAmmo},
                   {p2TauntChance, cheese}};
    else
        choices = {{p3SneakChance, sneak},         {p3ComboChance, combo},         {p3TailwhipChance, tailWhip},
                   {p3ThrowAmmoChance, throwAmmo}, {p3BrassKnucklesChance, brass}, {p3TailTornadoChance, tornado},
                   {p3TauntChance, cheese}};
    // With weights 0.6, 0.3 and 0.1 and no taunt allowed, the roll is scaled to 0.9: a random 0.8
    // becomes 0.72, passes the first weight with 0.12 left and takes the second. With the taunt
    // allowed, 0.95 leaves 0.05 after two and takes the third.
    float roll = Random::Value() * (CanTaunt() ? 1 : 1 - choices.back().weight);
    for (const Choice& choice : choices) {
        if (roll < choice.weight) return choice.make();
        roll -= choice.weight;
    }
    // Reached when the weights add up to 0 or rounding leaves a rest. Nothing starts then, and a
    // later frame can roll again.
    return {};
}

// --- Hits ---

bool PunchoutAIActor::ShouldInstantKO(int starsUsed) const { return State() && State()->ShouldInstantKO(starsUsed); }

// skipProcessing passes over the state's say and the reaction to a plain hit, while drops, effects
// and damage still follow. The state from before is held, because OnHit may change it.
void PunchoutAIActor::Hit(bool isLeft, float damage, int starsUsed, bool skipProcessing) {
    const StateRef before = State();
    const bool isStarHit = starsUsed > 0;
    if (before && !skipProcessing) {
        // An instant knockout ends the hit here. Knockdown sets Health itself, so the damage isn't
        // counted.
        if (before->ShouldInstantKO(starsUsed)) {
            if (isStarHit) DropForFirstStarHit(isLeft);
            CountTripleStars(starsUsed);
            ShowHit(true);
            return Knockdown(isLeft, true);
        }
        bool isPrevented = false;
        // The state can refuse the hit through isPrevented. Then there is only a short vibration:
        // no star, no drop and no damage.
        before->OnHit(isPrevented, isLeft, starsUsed);
        if (isPrevented) return Vibrate(Vibration::Time::Quick, Vibration::Strength::Medium);
    }
    if (IsYellow) Boxer()->AddStar();
    DropForHit(isLeft);
    ShowHit(isStarHit);
    if (isStarHit) {
        DropForFirstStarHit(isLeft);
        // One already lying in an instant knockdown keeps that state and only takes the damage.
        if (!As<PunchoutAIActorInstantKnockdownState>(State())) {
            // Tested before the damage is taken: at Health 20, a star hit of 25 goes straight to
            // Knockdown and TakeDamage isn't reached. At 30 it enters the super hit state and
            // keeps 5.
            if (Health - damage <= 0) {
                CountTripleStars(starsUsed);
                return Knockdown(isLeft, true);
            }
            SetState(New<PunchoutAIActorSuperHitState>());
        }
    } else if (State() == before && !skipProcessing) {
        // Only when OnHit left the state as it was; a state it has just set is its own answer to
        // the hit.
        React(isLeft);
    }
    TakeDamage(isLeft, damage, starsUsed, skipProcessing);
}

void PunchoutAIActor::ShowHit(bool isHard) {
    aiAnimator()->PlayVfx(isHard ? "star_hit" : "normal_hit");
    Audio::Post("Play_BOSS_Punchout_Punch_Hit_01", gameObject());
    if (isHard) {
        Audio::Post("Play_BOSS_Punchout_Crowd_01", gameObject());
        Vibrate(Vibration::Time::Slow, Vibration::Strength::Hard);
    } else {
        Vibrate(Vibration::Time::Quick, Vibration::Strength::Medium);
    }
}

void PunchoutAIActor::React(bool isLeft) {
    constexpr int kHits = 3, kHitsWhenDazed = 5;
    // A hit state that is already running takes the new hit itself, so its limit of 3, or 5 after
    // a daze, isn't started over.
    if (auto* hit = As<PunchoutAIActorHitState>(State())) return hit->HitAgain(isLeft);
    const bool isDazed = As<PunchoutAIActorDazeState>(State()) != nullptr;
    SetState(New<PunchoutAIActorHitState>(isLeft, isDazed ? kHitsWhenDazed : kHits));
}

void PunchoutAIActor::TakeDamage(bool isLeft, float damage, int starsUsed, bool skipProcessing) {
    LastHitBy = Boxer()->State();
    Health -= damage;
    FlashDamage(0.04f);
    if (skipProcessing) {
        // This way of hitting can't end a phase: Health 3 less 10 would be -7 and is raised to 1.
        Health = std::max(Health, 1.0f);
        return;
    }
    if (Health > 0) return;
    Audio::Post("Play_BOSS_Punchout_Crowd_01", gameObject());
    DropForPhase(isLeft);
    GoToNextPhase(isLeft, starsUsed > 0);
}

void PunchoutAIActor::CountTripleStars(int starsUsed) {
    if (starsUsed > 2) Log::Warning("Hit by 3 stars {0} times", ++NumTimesTripleStarred);
}

// --- Phases ---

void PunchoutAIActor::Knockdown(bool isLeft, bool triggeredBySuper) {
    // Health is set outright, as callers come here before any damage is subtracted. The last phase
    // leaves at the next line for the death state; earlier ones drop their items and go down.
    Health = 0;
    if (Phase == kLastPhase) return SetState(New<PunchoutAIActorDeathState>(isLeft, triggeredBySuper));
    DropForPhase(isLeft);
    SetState(New<PunchoutAIActorInstantKnockdownState>(isLeft));
}

// The side is empty when no blow caused the change, and then counts as right. Health is handed on
// as it stands, which is 0 or less when TakeDamage calls this.
void PunchoutAIActor::GoToNextPhase(std::optional<bool> isLeft, bool triggeredBySuper) {
    const bool side = isLeft.value_or(false);
    if (Phase == kLastPhase)
        SetState(New<PunchoutAIActorDeathState>(side, triggeredBySuper));
    else
        SetState(New<PunchoutAIActorPhaseTransitionState>(side, Health));
}

void PunchoutAIActor::UpdateUI(int phase) {
    static constexpr const char* kBars[] = {"punch_health_bar_green_001", "punch_health_bar_yellow_001",
                                            "punch_health_bar_001"};
    static constexpr const char* kPortraits[] = {"punch_boss_health_rat_001", "punch_boss_health_rat_002",
                                                 "punch_boss_health_rat_003"};
    // A negative phase means the current one. The value is then capped, so that 3 or more still
    // shows the last pictures instead of reading past the arrays.
    if (phase < 0) phase = Phase;
    const int look = std::min(phase, kLastPhase);
    if (HealthBarUI) HealthBarUI->SetSpriteName(kBars[look]);
    if (RatUiSprite) RatUiSprite->SetSpriteName(kPortraits[look]);
}

void PunchoutAIActor::Reset() {
    Phase = 0;
    Health = 100;
    UpdateUI(0);
    ForgetDrops();
    SuccessfulHeals = 0;
    // A death state is marked as done before it is replaced, and its "die" animation is ended by
    // name. IsDead reads the state, so this must come before the intro state is set.
    if (IsDead()) {
        State()->IsDone = true;
        aiAnimator()->EndAnimationIf("die");
    }
    aiAnimator()->EndAnimation();
    SetState(New<PunchoutAIActorIntroState>());
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f);
    // Only x and y go back to the start; z stays as it is now.
    transform()->SetLocalPosition({m_startPosition.x, m_startPosition.y, transform()->LocalPosition().z});

    PunchoutPlayerController* boxer = Boxer();
    // The boxer is reset along with it, so that a new match doesn't begin in the middle of his old
    // action or with stars he had won.
    boxer->SetState(nullptr);
    boxer->Health = 0;  // and full with the next frame
    boxer->aiAnimator()->EndAnimation();
    boxer->CurrentExhaust = 0;
    boxer->Stars = 0;
}

// --- Effects ---

void PunchoutAIActor::SpawnParticles(GameObject* effect, Vector3 deltaPos, Vector3 angles) {
    // The offset is added to the world position, so turning or scaling this object doesn't change
    // it. A spawn that fails, or an effect without a ParticleKiller, is passed over.
    GameObject* spawned = SpawnManager::SpawnVFX(effect, transform()->Position() + deltaPos, Quaternion::Euler(angles));
    ParticleKiller* killer = spawned ? spawned->GetComponent<ParticleKiller>() : nullptr;
    if (killer) killer->ForceInit();
}

void PunchoutAIActor::DoHealSuck(Vector3 deltaPos) { SpawnParticles(HealParticleVfx, deltaPos, {-45, 0, 0}); }
void PunchoutAIActor::DoBoxShells(Vector3 deltaPos) { SpawnParticles(BoxShellVfx, deltaPos, {325, 0, 0}); }
void PunchoutAIActor::DoBoxShellsBack(Vector3 deltaPos, bool isLeft) {
    // The two sides mirror each other around 180 degrees, 45 to either side, and the shells start
    // 1.75 further along z than the given offset.
    SpawnParticles(BoxShellBackVfx, deltaPos + Vector3(0, 0, 1.75f), {340, isLeft ? 135.0f : 225.0f, 180});
}

void PunchoutAIActor::DoFadeOut() {
    aiAnimator()->PlayVfx("bomb_explosion");
    // The controller is looked up in WhenStarted, so this can't be called before that.
    m_punchoutController->DoBombFade();
    PunchoutController::TellEnd(2);
}
