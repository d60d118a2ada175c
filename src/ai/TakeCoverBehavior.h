#pragma once
#include "ai/MovementBehaviorBase.h"
#include "engine/core/Dictionary.h"

class FlippableCover;

ENUM(TakeCoverBehaviorCoverState, Disinterested = 0, MovingToCover = 1, InCover = 2, PopOut = 3);

// Flips a table over, hides behind it, and leaps out now and then.
class TakeCoverBehavior : public MovementBehaviorBase {
public:
    using CoverState = TakeCoverBehaviorCoverState;

    // The tables of the floor, and those that one creature or another has chosen.
    static inline std::vector<Ref<FlippableCover>> allCover;
    static inline HashSet<Ref<FlippableCover>> ClaimedCover;
    static void ClearPerLevelData();

    float PathInterval = 0.25f;
    bool LineOfSightToLeaveCover = true;
    float MaxCoverDistance = 10;
    float MaxCoverDistanceToTarget = 10;
    float FlipCoverDistance = 1;
    float InsideCoverTime = 2;
    float OutsideCoverTime = 1;
    float PopOutSpeedMultiplier = 1;
    float PopInSpeedMultiplier = 1;
    float InitialCoverChance = 0.33f;
    float RepeatingCoverChance = 0.05f;
    float RepeatingCoverInterval = 1;
    // By the side on which it hides: above the table, to its right, below, to its left.
    std::vector<std::string> coverAnimations = {"cover_idle_right", "cover_idle_right", "cover_idle_left",
                                                "cover_idle_left"};
    std::vector<std::string> emergeAnimations = {"cover_leap_right", "cover_leap_right", "cover_leap_left",
                                                 "cover_leap_left"};

    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    void Destroy() override;

private:
    bool LastEnemyAndCantSeePlayer() const;
    bool HuntsOnlyEnemies() const;
    void SearchForCover();
    void ReleaseCover();
    Vector2 CalculateCoverPosition(Vector2 targetPosition);
    Vector2 CalculatePopOutPosition(Vector2 targetPosition) const;
    void FlipCover() const;
    // These answer whether it goes on to hide.
    bool UpdateCover(Vector2 target);
    bool UpdatePopOut();
    bool UpdateInCover(Vector2 target, int previousTableQuadrant);
    bool UpdateMovingToCover();
    void EnterCover();
    void LeaveCover();
    bool WalkTo(Vector2 position);
    void SetPace(float pace);
    void BecomeDisinterested(int previousTableQuadrant);

    static constexpr float kTolerance = 0.125f;  // in its place, two pixels

    CoverState m_state = CoverState::Disinterested;
    int m_tableQuadrant = 0;  // the index of its animations
    float m_repathTimer = 0;
    float m_coverTimer = 0;
    float m_seekTimer = 0;
    float m_failedLineOfSightTimer = 0;  // counts up while it can't leave
    float m_pace = 1;
    Ref<FlippableCover> m_claimedCover;
    Vector2 m_coverPosition;
    Vector2 m_popOutPosition;
};
