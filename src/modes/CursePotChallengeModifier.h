#pragma once
#include "modes/ChallengeModifier.h"

class DungeonPlaceable;

// Scatters cursed pots over the room.
class CursePotChallengeModifier : public ChallengeModifier {
public:
    Ref<DungeonPlaceable> CursePot;
    int RoughAreaPerCursePot = 50;  // cells
};
