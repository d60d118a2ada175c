#pragma once
#include "playtest/PlaytestFinder.h"

class BulletVeilController;
class ElevatorDepartureController;
class FoyerTombrelDoor;
class PlaytestWay;

// Something that leads off the floor, and is entered from the south.
struct PlaytestExit {
    Vector2 before, inside;
    bool isGate = false;  // counts who steps in, not who stands there
};

// Knows the ways off a floor.
class PlaytestExits {
public:
    // The first one that can be reached.
    std::optional<PlaytestExit> Find(const PlaytestWay& way);

private:
    std::vector<PlaytestExit> All();

    PlaytestFinder<ElevatorDepartureController> m_elevators;
    PlaytestFinder<BulletVeilController> m_veils;
    PlaytestFinder<FoyerTombrelDoor> m_doors;
};
