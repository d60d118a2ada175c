#pragma once
#include "playtest/PlaytestFinder.h"

class PlaytestPad;
class PlaytestWay;
class RoomHandler;
class WarpPointHandler;
class WarpWingPortalController;
struct PlaytestSight;

// Takes the hero through portals and doors in walls to wings of the floor where he hasn't been, and back again.
class PlaytestPortals {
public:
    void BeginFloor() { m_frames = 0; }
    // One frame on the way into one. False when none is worth it; who is shut up in a wing takes any.
    bool Enter(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, bool isShutUp);

    // Since it was asked last.
    bool HasArrived(const PlaytestSight& sight);

private:
    struct Portal {
        Vector2 place;
        const RoomHandler* roomBeyond;
        bool IsNew() const;
    };
    std::vector<Portal> FindPortals();

    PlaytestFinder<WarpWingPortalController, WarpPointHandler> m_found;
    Vector2 m_feet;
    int m_frames = 0;   // on such ways, of which there is an end
    int m_arrival = 0;  // the frame in which he is surely through
};
