#pragma once
#include "ai/Footprint.h"
#include "ai/MovementBehaviorBase.h"

class RoomHandler;
class SpeculativeRigidbody;

// Goes from one place to the next without a plan.
class MoveErraticallyBehavior : public MovementBehaviorBase {
public:
    float PathInterval = 0.25f;
    float PointReachedPauseTime = 0;
    bool PreventFiringWhileMoving = false;
    float InitialDelay = 0;
    bool StayOnScreen = true;
    bool AvoidTarget = true;  // never goes past it
    bool UseTargetsRoom = false;

    void ResetPauseTimer() { m_pauseTimer = 0; }

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    bool AllowFearRunState() const override { return true; }

private:
    // Somebody from whom it keeps to its own side.
    struct Threat {
        Vector2 position;
        float angle;  // of the way from there to the creature
    };

    Threat ThreatOf(const SpeculativeRigidbody& body) const;
    bool IsPlaceGood(IntVector2 cell) const;
    bool IsOnOwnSide(IntVector2 cell) const;
    RoomHandler* Room() const;

    float m_repathTimer = 0;
    float m_pauseTimer = 0;
    std::optional<IntVector2> m_targetPos;
    Footprint::ScreenCells m_screen;
    std::optional<Threat> m_target;
    std::optional<Threat> m_otherTarget;
};
