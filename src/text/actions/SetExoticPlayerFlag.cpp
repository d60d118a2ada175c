#include "text/actions/SetExoticPlayerFlag.h"

CLASS(SetExoticPlayerFlag, ScriptAction, SetGunGameTrue, SetChallengeModTrue, SetMegaChallengeModeTrue, ToggleTurboMode,
      ToggleRainbowRun);

void SetExoticPlayerFlag::OnEnter() { NotBuiltYet(); }
void SetExoticPlayerFlag::SetGunGame(bool doEffects) { NotBuiltYet(); }
