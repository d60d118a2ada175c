#pragma once
#include "modes/ChallengeModifier.h"

class DungeonPlaceable;

// Scatters traps over the room. They are disarmed when the fight ends.
class FlameTrapChallengeModifier : public ChallengeModifier {
public:
    Ref<DungeonPlaceable> FlameTrap;
    float ChanceToTrap = 0.2f;  // for each cell
    float TrapChanceDecrementPerFloor = 0.005f;

    void CreateOneForNet(Vector2 targetPos, const std::string& roomNetID);
};
