#pragma once
#include "engine/Core.h"

class PlayerController;

// How enemies flee from a player. Distances are in units.
class FleePlayerData : public Object {
public:
    float StartDistance = 6;
    float DeathDistance = 9;  // closer than this they run even over pits
    float StopDistance = 12;

    Ref<PlayerController> Player;
};
