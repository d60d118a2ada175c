/*
 * Declares the throw as a small state machine: m_state says which step runs, and the box fields at
 * the end describe the flight under way.
 */
#pragma once
#include "modes/PunchoutGameActorState.h"

// Throws a box of ammunition from afar. A punch at the right moment sends it back.
class PunchoutAIActorThrowAmmoState : public PunchoutGameActorState {
public:
    using PunchoutGameActorState::PunchoutGameActorState;

    float SwitchChance = 0.33f;  // for the other hand
    // Damage goes to a player whom the box hits, ReturnDamage to the rat when it comes back.
    float Damage = 20, ReturnDamage = 20;

    void Start() override;
    void Update() override;
    void Stop() override;
    void OnFrame(int currentFrame) override;
    void OnAnimationCompleted() override;
    bool CanBeHit(bool isLeft) override;
    void OnHit(bool& preventDamage, bool isLeft, int starsUsed) override;
    bool IsFarAway() const override { return true; }

private:
    enum class ThrowState { None, Intro, Switch, Throw, ThrowMiss, ThrowLaugh, Outro, Return, Hit };

    void Enter(ThrowState state, const std::string& animation);
    void LaunchBox();
    void FlyToPlayer();
    void FallPast();
    void FlyBack();
    void Arrive();
    void SendBack();
    bool IsEvaded() const;
    void PlaceBox(Vector2 position, float depth, float heightOffGround);
    void PlayBox(const std::string& suffix);

    ThrowState m_state = ThrowState::None;
    // Nothing sets it back, so one object throws a single box.
    bool m_hasThrown = false;
    Vector2 m_boxStartPos, m_boxEndPos;
    // In seconds; the timer starts at 0 again for each flight.
    float m_boxThrowTime = 0, m_boxThrowTimer = 0;
};
