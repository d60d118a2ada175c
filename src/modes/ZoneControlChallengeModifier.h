#pragma once
#include "modes/ChallengeModifier.h"

class DungeonPlaceable;

// Players can fire only near some boxes, until they have stood there for long enough.
class ZoneControlChallengeModifier : public ChallengeModifier {
public:
    Ref<DungeonPlaceable> BoxPlaceable;
    float AuraRadius = 5;
    float WinTimer = 10;
    float DecayScale = 0.1875f;  // how fast the time runs back while nobody stands there
    int MinBoxes = 2;
    int ExtraBoxAboveArea = 60;  // cells
    int ExtraBoxEveryArea = 30;

    void CreateBoxForNet(const std::string& roomNetID, Vector2 pos, int numBoxesToMake, int index);
};
