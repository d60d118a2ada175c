#pragma once
#include "modes/PunchoutGameActorState.h"

// What both boxers do.

// A blow that lands in one frame of its animation, if the other one lets it.
class PunchoutGameActorBasicAttackState : public PunchoutGameActorState {
public:
    using PunchoutGameActorState::PunchoutGameActorState;

    void OnFrame(int currentFrame) override;
    virtual int DamageFrame() const = 0;
    virtual float Damage() const = 0;
    // Asks what the other one does, null for nothing, and shows a blow that misses or is blocked.
    virtual bool CanHitOpponent(PunchoutGameActorState* state) = 0;
};

// Several actions, one after the other. Ends early when the other boxer is beaten.
class PunchoutGameActorBasicComboState : public PunchoutGameActorState {
public:
    PunchoutGameActorBasicComboState() = default;
    explicit PunchoutGameActorBasicComboState(std::vector<Ref<PunchoutGameActorState>> states)
        : States(std::move(states)) {}

    std::vector<Ref<PunchoutGameActorState>> States;

    void Start() override;
    void Update() override;
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override;
    bool CanBeHit(bool isLeft) override;

private:
    PunchoutGameActorState* CurrentState() const { return States[m_index]; }
    bool HasState() const { return m_index < States.size(); }

    size_t m_index = 0;
};

class PunchoutGameActorBlockState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "block"; }
    virtual void Bonk() {}  // a blow strikes the guard
};

class PunchoutGameActorDodgeState : public PunchoutGameActorState {
public:
    using PunchoutGameActorState::PunchoutGameActorState;

    std::string AnimName() const override { return "dodge"; }
    void Start() override;
    void Stop() override;
};

class PunchoutGameActorDuckState : public PunchoutGameActorState {
public:
    std::string AnimName() const override { return "duck"; }
    void Start() override;
    void Stop() override;
};

class PunchoutGameActorHitState : public PunchoutGameActorState {
public:
    using PunchoutGameActorState::PunchoutGameActorState;

    std::string AnimName() const override { return "hit"; }
};
