#pragma once
#include "engine/core/Dictionary.h"
#include "playtest/PlaytestSight.h"

class KickableObject;
class PlaytestPad;
class PlaytestWay;
class SpeculativeRigidbody;

// Brings a barrel somewhere by kicks: he walks ahead of it through all doors, kicks it, overtakes it, and lets it roll
// against him where it has to turn.
class PlaytestRoller {
public:
    void Forget();
    // One frame on the barrel's way to the cell, into which it is to roll northward. False when none leads there.
    bool Roll(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, const KickableObject& barrel,
              IntVector2 goal);

private:
    struct Leg {
        IntVector2 direction;
        IntVector2 end;
    };

    bool IsFree(const DungeonData& floor, IntVector2 cell) const;
    // In all straight legs.
    std::vector<Leg> Plan(const DungeonData& floor, Vector2 place, IntVector2 goal) const;
    bool FitsBeside(const DungeonData& floor, IntVector2 from, IntVector2 direction, Vector2 offset) const;
    void NoteObstacle(const PlaytestSight& sight);
    bool OpenDoors(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    void Kick(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, const SpeculativeRigidbody& barrel);
    static std::optional<Vector2> StepAround(const PlaytestSight& sight, const SpeculativeRigidbody& barrel,
                                             Vector2 place);
    static std::optional<Vector2> StepPast(const PlaytestSight& sight, const SpeculativeRigidbody& barrel,
                                           Vector2 direction);
    void Overtake(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, const SpeculativeRigidbody& barrel);

    static constexpr int kFairLength = 4;

    std::vector<Leg> m_legs;
    IntVector2 m_start;               // of the first leg
    IntVector2 m_farthest;            // that it came
    HashSet<IntVector2> m_obstacles;  // in its way, though the floor doesn't say so
    bool m_isRolling = false;
    int m_fairLength = kFairLength;  // in which he overtakes it
    int m_framesAtRest = 0;
    int m_framesBeside = 0;  // without a kick
};
