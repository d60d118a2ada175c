#pragma once
#include <string>

class PlaytestPad;
class PlaytestWay;
struct PlaytestSight;

// Takes the hub's elevator, which two players find built: to a later floor, or to the boss rush where that is the first
// one.
class PlaytestLift {
public:
    // One frame. The host turns it until it goes there, and then both step in.
    static void Ride(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, const std::string& floor);
};
