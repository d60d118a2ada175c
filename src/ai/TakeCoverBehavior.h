#pragma once
#include "ai/MovementBehaviorBase.h"
#include "engine/core/Dictionary.h"

class FlippableCover;

// Flips a table over, hides behind it, and leaps out now and then.
class TakeCoverBehavior : public MovementBehaviorBase {
public:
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
};
