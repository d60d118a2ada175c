/*
 * Declares the states in which the rat takes a blow, changes phase, or starts, ends or waits out a
 * match. Each names its animation in AnimName or plays it itself in Start, while CanBeHit and
 * IsFarAway tell whether it is open or out of reach. Some only pass the rat on to another state,
 * so the order of such a chain lies in what they do when their animation completes.
 */
#pragma once
#include "modes/PunchoutGameActorState.h"

// How the rat takes blows, and how its match begins and ends.

// After some blows in a row it blocks. It takes twice as many when they come from both sides in turn.
class PunchoutAIActorHitState : public PunchoutGameActorState {
public:
    // remainingHits is the limit for blows that repeat a side; alternating ones get twice that.
    explicit PunchoutAIActorHitState(bool isLeft = false, int remainingHits = 3)
        : PunchoutGameActorState(isLeft), m_maxHits(remainingHits) {}

    std::string AnimName() const override { return "hit"; }
    void Update() override;
    void HitAgain(bool newIsLeft);

private:
    int m_maxHits;
    // Starts at 1, so the first HitAgain already makes it the second blow.
    int m_hits = 1;
    // Once false, it stays so for the life of the state.
    bool m_isAlternating = true;
};

// Leaves CanBeHit to the base class, unlike the tail hit that leads here.
class PunchoutAIActorDazeState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "daze"; }
    void Stop() override;
};

// No punch gets in until the animation is over and the daze takes its place.
class PunchoutAIActorTailDazeState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "tail_whip_hit"; }
    bool CanBeHit(bool isLeft) override { return false; }
    void OnAnimationCompleted() override;
};

class PunchoutAIActorCheeseHitState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "cheese_taunt_hit"; }
    bool CanBeHit(bool isLeft) override { return false; }
};

class PunchoutAIActorSuperHitState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "hit_super"; }
    bool CanBeHit(bool isLeft) override { return false; }
};

// Falls, and strikes once more while the other one isn't looking.
class PunchoutAIActorInstantKnockdownState : public PunchoutGameActorState {
public:
    using PunchoutGameActorState::PunchoutGameActorState;

    // Counted in the animation of the strike, not in that of the fall.
    int DamageFrame = 11;
    float Damage = 10;

    void Start() override;
    void OnFrame(int currentFrame) override;
    void OnAnimationCompleted() override;
    bool CanBeHit(bool isLeft) override { return false; }
    bool IsFarAway() const override { return true; }

private:
    enum class KnockdownState { None, Fall, Attack };
    KnockdownState m_state = KnockdownState::None;
};

class PunchoutAIActorPhaseTransitionState : public PunchoutGameActorState {
public:
    // startingHealth is where the refill begins. It should be the health at the change, or the bar
    // jumps at frame 16.
    explicit PunchoutAIActorPhaseTransitionState(bool isLeft = false, float startingHealth = 0)
        : PunchoutGameActorState(isLeft), m_startingHealth(startingHealth) {}

    std::string AnimName() const override { return "transition"; }
    void Start() override;
    void Update() override;
    void Stop() override;
    void OnFrame(int currentFrame) override;
    bool CanBeHit(bool isLeft) override { return false; }
    bool IsFarAway() const override { return true; }

private:
    float m_startingHealth;
};

// Waits for the player to learn his punches. The first one that lands begins the fight.
class PunchoutAIActorIntroState : public PunchoutGameActorState {
public:
    void Start() override;
    void Update() override;
    void Stop() override;
    bool CanBeHit(bool isLeft) override { return !IsFarAway(); }
    bool IsFarAway() const override;

private:
    enum class Step { MaybeIntro, Tutorial, Transition, Intro };
    // Stays at MaybeIntro for the whole state when no tutorial runs.
    Step m_state = Step::MaybeIntro;
};

class PunchoutAIActorDeathState : public PunchoutGameActorState {
public:
    explicit PunchoutAIActorDeathState(bool isLeft = false, bool killedBySuper = false)
        : PunchoutGameActorState(isLeft), m_killedBySuper(killedBySuper) {}

    void Start() override;
    void OnFrame(int currentFrame) override;
    bool CanBeHit(bool isLeft) override { return false; }
    bool IsFarAway() const override { return true; }

private:
    // Picks the animation and with it the frame of the win, 18 instead of 13, and adds a key.
    bool m_killedBySuper;
};

class PunchoutAIActorWinState : public PunchoutGameActorState {
public:
    void Start() override;
    bool CanBeHit(bool isLeft) override { return false; }
};

// Time is over: it lights a bomb.
class PunchoutAIActorEscapeState : public PunchoutGameActorState {
public:
    void Start() override;
    void OnFrame(int currentFrame) override;
    bool CanBeHit(bool isLeft) override { return false; }
    bool IsFarAway() const override { return true; }
};

// Taunts while the other player steps into the ring.
class PunchoutAIActorWaitState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "rat_taunt"; }
    // More than the 0.3 that the uppercut or the tail whip gives.
    float PunishTime() const override { return 1; }
    void Stop() override;
};
