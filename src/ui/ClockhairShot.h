#pragma once
#include "engine/Core.h"

class ClockhairController;
class PlayerController;
class spkSpriteAnimator;

// A player steers the clock that is a crosshair onto somebody, holds fire, and undoes him.
class ClockhairShot : public Object {
public:
    explicit ClockhairShot(PlayerController* aimer) : m_aimer(aimer) {}

    std::function<bool(Vector2 place)> IsOnTarget;
    std::function<void(Vector2 place, bool isCharging)> WhenMoved;

    // Ends when the shot has been fired, or the player is gone.
    Routine Run();

private:
    std::array<spkSpriteAnimator*, 3> Hands() const;
    void Make();
    Routine FlyIn();
    Routine Aim();
    Vector3 Steer(Vector3 place) const;
    bool IsHeld() const;
    bool Charge(bool isHeld);
    void ShowCharge();
    void Calm();
    void Fire();
    void Place(Vector3 place) const;

    Ref<PlayerController> m_aimer;
    Ref<ClockhairController> m_clock;
    float m_charge = 0;  // seconds
    Vector3 m_jitter, m_shake;
};
