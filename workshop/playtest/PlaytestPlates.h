#pragma once
#include "playtest/PlaytestFinder.h"
#include "playtest/PlaytestSight.h"

class PlaytestPad;
class PlaytestWay;
class PressurePlate;

// Steps once on each plate of the rooms that he comes to.
class PlaytestPlates {
public:
    // One frame. False when the room has no more.
    bool Press(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);

private:
    PressurePlate* FindNext(const PlaytestSight& sight, const PlaytestWay& way);

    PlaytestFinder<PressurePlate> m_plates;
    std::vector<Ref<PressurePlate>> m_done;
    Ref<PressurePlate> m_goal;
    int m_frames = 0;  // on the way to it
};
