#pragma once
#include "playtest/PlaytestFinder.h"

class PlaytestPad;
class PlaytestWay;
class WarpWingPortalController;
struct PlaytestSight;

// Takes the hero through portals to wings of the floor where he hasn't been, and back again.
class PlaytestPortals {
public:
    void BeginFloor() { m_frames = 0; }
    // One frame on the way into one. False when none is worth it; who is shut up in a wing takes any.
    bool Enter(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, bool isShutUp);

private:
    PlaytestFinder<WarpWingPortalController> m_portals;
    int m_frames = 0;   // on such ways, of which there is an end
    int m_arrival = 0;  // the frame in which he is surely through
};
