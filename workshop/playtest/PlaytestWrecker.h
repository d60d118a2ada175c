#pragma once
#include "playtest/PlaytestSight.h"

class MinorBreakable;
class PlaytestPad;

// Shoots at what can be broken near his way, at each thing with another gun.
class PlaytestWrecker {
public:
    // One frame. False when nothing is near.
    bool Wreck(const PlaytestSight& sight, PlaytestPad& pad);

private:
    MinorBreakable* FindNearest(const PlaytestSight& sight) const;

    Ref<MinorBreakable> m_target;
    int m_frames = 0;                           // for which he has shot at it
    std::vector<Ref<MinorBreakable>> m_spared;  // that didn't break
};
