#pragma once
#include "modes/PunchoutGameActorState.h"
#include "modes/PunchoutGameActorStates.h"

// What the player's boxer does. He can be hit meanwhile, unless he won.

class PunchoutPlayerControllerDodgeState : public PunchoutGameActorDodgeState {
public:
    using PunchoutGameActorDodgeState::PunchoutGameActorDodgeState;

    void Start() override;
    void Stop() override;
    void OnFrame(int currentFrame) override;
};

class PunchoutPlayerControllerBlockState : public PunchoutGameActorBlockState {
public:
    void Bonk() override;
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override;
};

class PunchoutPlayerControllerDuckState : public PunchoutGameActorDuckState {
public:
    void Start() override;
    void Stop() override;
};

class PunchoutPlayerControllerPunchState : public PunchoutGameActorBasicAttackState {
public:
    using PunchoutGameActorBasicAttackState::PunchoutGameActorBasicAttackState;

    std::string AnimName() const override { return "punch"; }
    int DamageFrame() const override { return 1; }
    float Damage() const override { return 5; }
    int RealFrame() const;  // one more after a miss

    void Start() override;
    void Stop() override;
    void OnFrame(int currentFrame) override;
    bool CanHitOpponent(PunchoutGameActorState* state) override;

private:
    void Land();
    bool Miss();

    bool m_missed = false;
};

class PunchoutPlayerControllerSuperState : public PunchoutGameActorBasicAttackState {
public:
    explicit PunchoutPlayerControllerSuperState(int starsUsed = 1) : m_starsUsed(starsUsed) {}

    std::string AnimName() const override { return "super"; }
    int DamageFrame() const override { return 6; }
    float Damage() const override { return 15.0f * static_cast<float>(m_starsUsed); }

    void Start() override;
    void Stop() override;
    void OnFrame(int currentFrame) override;
    bool CanHitOpponent(PunchoutGameActorState* state) override;

private:
    bool WillEndTheMatch();
    void HoldRat(bool isHeld) const;

    int m_starsUsed;
    bool m_isFinal = false;
};

// Gets his breath back: for a time, or for three rounds of the animation.
class PunchoutPlayerControllerExhaustState : public PunchoutGameActorState {
public:
    explicit PunchoutPlayerControllerExhaustState(std::optional<float> overrideExhaustTime = {})
        : m_overrideExhaustTime(overrideExhaustTime) {}

    std::string AnimName() const override { return "exhaust"; }
    void Start() override;
    void Stop() override;
    void OnFrame(int currentFrame) override;

private:
    int m_cycles = 0;
    std::optional<float> m_overrideExhaustTime;
};

class PunchoutPlayerControllerWinState : public PunchoutGameActorState {
public:
    void Start() override;
    bool CanBeHit(bool isLeft) override { return false; }
};

// Knocked out. With two players it's the other one's turn after a while, else the match is lost.
class PunchoutPlayerControllerDeathState : public PunchoutGameActorState {
public:
    using PunchoutGameActorState::PunchoutGameActorState;

    void Start() override;
    void Update() override;
    void Stop() override;
    bool CanBeHit(bool isLeft) override { return false; }

private:
    void End();

    float m_timer = 0;
    bool m_hasEnded = false;
};

// The boxer changes: the beaten one lies for a moment, then the next stands there behind his guard.
class PunchoutPlayerControllerFakeDeathState : public PunchoutGameActorState {
public:
    void Start() override;
    void Update() override;
    void Stop() override;
    bool CanBeHit(bool isLeft) override { return false; }

private:
    float m_timer = 0;
};

enum class PunchoutPlayerControllerAction : int {
    DodgeLeft = 0,
    DodgeRight = 1,
    Block = 2,
    Duck = 3,
    PunchLeft = 4,
    PunchRight = 5,
    Super = 6
};
