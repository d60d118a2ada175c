#pragma once
#include "text/actions/NpcAction.h"

enum class ChallengeModeType : int;

// Changes the rules of the run, as the talking player wishes: random guns, and one of the others.
class SetExoticPlayerFlag : public NpcAction {
public:
    ScriptBool SetGunGameTrue;
    ScriptBool SetChallengeModTrue;
    ScriptBool SetMegaChallengeModeTrue;
    ScriptBool ToggleTurboMode;
    ScriptBool ToggleRainbowRun;

    void OnEnter() override;
    // Random guns for every player.
    static void SetGunGame(bool doEffects);
    // For one player.
    static void LeaveOneRandomGun(PlayerController* player);

    // To somebody who has joined.
    static void TellRules();
    // The vice client wants to know whether the host's player has random guns.
    static void AskForGunGame();

private:
    static void SetChallengeMode(ChallengeModeType mode, int number);
    void SwitchRainbowRun() const;
    void SwitchTurboMode() const;
};
