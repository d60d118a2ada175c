#pragma once
#include "playtest/PlaytestSight.h"

class PlaytestPad;

// The last boss falls through three rooms, and only the clock ends it: the playtester waits in between, and aims
// at last.
class PlaytestEnding {
public:
    // False when something else is to be done.
    bool Play(const PlaytestSight& sight, PlaytestPad& pad);
    bool HasAimed() const { return m_hasAimed; }

private:
    static bool IsBetweenForms();

    bool m_hasAimed = false;
};
