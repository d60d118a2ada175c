#pragma once
#include "engine/fsm/ScriptAction.h"

// Finds the next thing that the guide may take from the player.
class PrepareTakeSherpaPickup : public ScriptAction {
public:
    std::string OnOutOfItems;
    int CurrentPickupTargetIndex = -1;

    // The guide waits for money, so that floors hold more of it.
    static bool IsOnSherpaMoneyStep();

    void OnEnter() override;
};
