#pragma once
#include "engine/math/Random.h"
#include "playtest/PlaytestSight.h"

class PlaytestPad;
class PlaytestWay;

// In a hero's past there is nothing to explore: he goes about until the story goes on, and to whatever takes him away.
class PlaytestStroll {
public:
    explicit PlaytestStroll(int seed) : m_random(seed) {}

    static bool IsInPast();
    // Whoever stays beside it keeps the other one waiting.
    static std::optional<Vector2> PlaceToLeaveFrom();
    // One frame. True when he has got where he wanted to go.
    bool Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);

private:
    static std::optional<Vector2> PlaceToJumpInto(const PlaytestSight& sight);
    // Behind the gate, which gives way to whoever walks up to it.
    static std::optional<Vector2> OpenArchway(const PlaytestSight& sight);
    std::optional<Vector2> ChoosePlace(const PlaytestSight& sight, const PlaytestWay& way);

    RandomGenerator m_random;
    std::optional<Vector2> m_goal;
    int m_frames = 0;
};
