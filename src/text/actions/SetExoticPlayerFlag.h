#pragma once
#include "engine/fsm/ScriptAction.h"

// Changes the rules of the run.
class SetExoticPlayerFlag : public ScriptAction {
public:
    ScriptBool SetGunGameTrue;
    ScriptBool SetChallengeModTrue;
    ScriptBool SetMegaChallengeModeTrue;
    ScriptBool ToggleTurboMode;
    ScriptBool ToggleRainbowRun;

    void OnEnter() override;
    // Random guns for every player.
    static void SetGunGame(bool doEffects);
};
