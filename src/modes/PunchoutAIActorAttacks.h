/*
 * Sets what each attack and taunt is worth and when it can be answered. A blow is built from four
 * values, which the shared base hands on through its virtual methods, and the subclasses add their
 * own rules for evading and countering. Those rules are mostly windows of animation frames,
 * several of them right before the damage frame. The taunts do without such data and define their
 * animation and openings themselves.
 */
#pragma once
#include "modes/PunchoutGameActorStates.h"

// The rat's blows and taunts.

struct PunchoutAIActorBlow {
    // Only the pointer is kept, so the text must outlive the state; the literals used here do.
    const char* animation;
    int damageFrame;
    float damage;
    float punishTime;
};

class PunchoutAIActorBlowState : public PunchoutGameActorBasicAttackState {
public:
    using Blow = PunchoutAIActorBlow;
    explicit PunchoutAIActorBlowState(const Blow& blow, bool isLeft = false)
        : PunchoutGameActorBasicAttackState(isLeft), m_blow(blow) {}

    std::string AnimName() const override { return m_blow.animation; }
    int DamageFrame() const override { return m_blow.damageFrame; }
    float Damage() const override { return m_blow.damage; }
    float PunishTime() const override { return m_blow.punishTime; }

protected:
    // Ducked, blocked or dodged to the other side.
    bool IsEvaded(PunchoutGameActorState* state) const;
    int Frame() const;
    // Replaces the running state, so it comes last in the methods that use it.
    void Daze() const;

private:
    // A copy, since the constructors pass a temporary.
    const Blow m_blow;
};

class PunchoutAIActorPunchState : public PunchoutAIActorBlowState {
public:
    // canWhiff turns an evaded punch into a miss that leaves the rat open; the basic combo
    // switches it off.
    explicit PunchoutAIActorPunchState(bool isLeft = false, bool canWhiff = false)
        : PunchoutAIActorBlowState({"punch", 7, 10, 0}, isLeft), m_canWhiff(canWhiff) {}

    void OnFrame(int currentFrame) override;
    bool CanHitOpponent(PunchoutGameActorState* state) override;
    bool CanBeHit(bool isLeft) override;
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override;

private:
    bool m_missed = false;  // it struck the air and stands open
    bool m_canWhiff;
};

class PunchoutAIActorUppercutState : public PunchoutAIActorBlowState {
public:
    explicit PunchoutAIActorUppercutState(bool isLeft = false)
        : PunchoutAIActorBlowState({"uppercut", 8, 20, 0.3f}, isLeft) {}

    bool CanHitOpponent(PunchoutGameActorState* state) override { return !IsEvaded(state); }
    // Opens only after the damage at frame 8, so from 9 on, and not when WasBlocked is set.
    bool CanBeHit(bool isLeft) override { return !WasBlocked && Frame() > 8; }
};

// Sneaks away and comes back with a heavy blow. Only ducking helps.
class PunchoutAIActorSuperAttackState : public PunchoutAIActorBlowState {
public:
    PunchoutAIActorSuperAttackState() : PunchoutAIActorBlowState({"super", 16, 35, 0.3f}) {}

    void OnFrame(int currentFrame) override;
    bool CanHitOpponent(PunchoutGameActorState* state) override;
    // Open on frame 15 and again from 17; on 16, where the damage falls, no punch gets in.
    bool CanBeHit(bool isLeft) override { return !WasBlocked && (Frame() == 15 || Frame() > 16); }
    bool IsFarAway() const override { return Frame() >= 2 && Frame() <= 15; }
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override;
};

// Only blocking helps, and the rat stays open even then.
class PunchoutAIActorTailWhipState : public PunchoutAIActorBlowState {
public:
    PunchoutAIActorTailWhipState() : PunchoutAIActorBlowState({"tail_whip", 11, 20, 0.3f}) {}

    void Update() override;
    bool CanHitOpponent(PunchoutGameActorState* state) override;
    // Open from 8.5 until 11, where the damage falls, so the opening lies before the blow.
    bool CanBeHit(bool isLeft) override;
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override;
    // One star is enough here; the spin and the brass knuckles need three, the laughing two.
    bool ShouldInstantKO(int starsUsed) const override { return starsUsed > 0; }
};

// Spins until it is dizzy, unless it hit somebody.
class PunchoutAIActorSuperTailWhipState : public PunchoutAIActorBlowState {
public:
    PunchoutAIActorSuperTailWhipState() : PunchoutAIActorBlowState({"super_tail_whip", 18, 10, 0.3f}) {}

    void Update() override;
    void OnFrame(int currentFrame) override;
    bool CanHitOpponent(PunchoutGameActorState* state) override;
    // Only before the first spin has counted: frames 15, 16 and 17. Once frame 18 has raised
    // m_spins, the rat stays closed.
    bool CanBeHit(bool isLeft) override { return m_spins == 0 && Frame() >= 15 && Frame() <= 17; }
    bool IsFarAway() const override { return Frame() >= 6 && Frame() <= 14; }
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override { Daze(); }
    bool ShouldInstantKO(int starsUsed) const override { return starsUsed > 2; }

private:
    int m_spins = 0;
    // Set by any spin that isn't blocked; it decides between a plain end and a daze.
    bool m_hitPlayer = false;
};

// Nothing helps but a punch in time.
class PunchoutAIActorBrassKnucklesPunchState : public PunchoutAIActorBlowState {
public:
    explicit PunchoutAIActorBrassKnucklesPunchState(bool isLeft = false)
        : PunchoutAIActorBlowState({"brass_punch", 26, 20, 0.3f}, isLeft) {}

    void OnFrame(int currentFrame) override;
    bool CanHitOpponent(PunchoutGameActorState* state) override { return true; }
    // The last two frames before the damage at 26.
    bool CanBeHit(bool isLeft) override { return !WasBlocked && (Frame() == 24 || Frame() == 25); }
    bool IsFarAway() const override;
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override { Daze(); }
    bool ShouldInstantKO(int starsUsed) const override { return starsUsed > 2; }
};

class PunchoutAIActorPunchBasicComboState : public PunchoutGameActorBasicComboState {
public:
    explicit PunchoutAIActorPunchBasicComboState(bool firstIsLeft = false);

    float PunishTime() const override { return 0.3f; }
};

class PunchoutAIActorLaughTauntState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "laugh_taunt"; }
    void OnFrame(int currentFrame) override;
    void Stop() override;
    bool ShouldInstantKO(int starsUsed) const override { return starsUsed > 1; }
};

// Eats and heals. It strikes back who punches too early; a punch from the right while it bites takes the cheese away.
class PunchoutAIActorCheeseTauntState : public PunchoutGameActorState {
public:
    // Read in Start, so a change must come before the state begins.
    float HealAmount = 30;

    std::string AnimName() const override { return "cheese_taunt"; }
    void Start() override;
    void Update() override;
    void Stop() override;
    void OnFrame(int currentFrame) override;
    bool CanBeHit(bool isLeft) override;
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override;

private:
    // The counter animation bites later, so the heal, its effect and the pulses all move with it.
    int BiteFrame() const { return m_isCountering ? 17 : 10; }

    bool m_isCountering = false;
    float m_startingHealth = 0;
    // Empty once a hit has landed; then neither Update nor Stop touches the health.
    std::optional<float> m_targetHealth;
};
