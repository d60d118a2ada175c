#pragma once
#include "playtest/PlaytestSight.h"

class PlaytestPad;
class PlaytestWay;

// Behind the veil there is nobody to fight: the playtester opens the chest and shoots himself into his past.
class PlaytestArk {
public:
    // False when something else is to be done.
    bool Open(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool Shoot(const PlaytestSight& sight, PlaytestPad& pad);
    bool HasOpened() const { return m_hasOpened; }

private:
    bool m_hasOpened = false;
};
