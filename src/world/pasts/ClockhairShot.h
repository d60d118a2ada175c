#pragma once
#include "engine/Core.h"

class ClockhairController;
class OrvikInput;
class PlayerController;

// A player steers the clock that is a crosshair onto somebody, holds fire, and undoes him.
class ClockhairShot : public Object {
public:
    explicit ClockhairShot(PlayerController* aimer);

    std::function<bool(Vector2 place)> IsOnTarget;
    std::function<void(Vector2 place, bool isCharging)> WhenMoved;

    // Ends when the shot has been fired, or the player is gone.
    Routine Run();

    // For others who aim it in ways of their own. The hands are to be shown later than the clock.
    static ClockhairController* MakeClock(Vector2 start);
    static void ShowHands(const ClockhairController& clock, bool areShown);
    // One frame's way, within what is to be seen.
    static Vector3 Steer(const OrvikInput& input, Vector2 place);
    // The screen around it closes in, from 0 to 1.
    static void ShowCharge(ClockhairController& clock, float part);

private:
    const OrvikInput& Input() const;
    Routine FlyIn();
    Routine Aim();
    bool IsHeld() const;
    bool Charge(bool isHeld);
    void Tremble();
    void Calm();
    void Fire();
    void Place(Vector3 place) const;

    Ref<PlayerController> m_aimer;
    Ref<ClockhairController> m_clock;
    float m_charge = 0;  // seconds
    Vector3 m_jitter, m_shake;
};
