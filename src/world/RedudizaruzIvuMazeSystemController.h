#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class PlayerController;

// The rat's maze: only one way through its rooms leads out. The player is the one whom this peer moves.
class RedudizaruzIvuMazeSystemController : public DungeonPlaceableBehaviour {
public:
    void HandleContinuance(PlayerController* cp, int newLivingRoomIndex);
    void HandleFailure(PlayerController* cp);
    void HandleVictory(PlayerController* cp);
};
