#include "modes/ZoneControlChallengeModifier.h"

CLASS(ZoneControlChallengeModifier, ChallengeModifier, BoxPlaceable, AuraRadius, WinTimer, DecayScale, MinBoxes,
      ExtraBoxAboveArea, ExtraBoxEveryArea);

void ZoneControlChallengeModifier::CreateBoxForNet(const std::string& roomNetID, Vector2 pos, int numBoxesToMake,
                                                   int index) {
    NotBuiltYet();
}
