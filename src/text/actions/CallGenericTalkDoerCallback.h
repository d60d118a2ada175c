#pragma once
#include "engine/fsm/ScriptAction.h"

// Calls what somebody has hooked up to the character.
class CallGenericTalkDoerCallback : public ScriptAction {
public:
    ScriptBool CallCallbackA, CallCallbackB, CallCallbackC, CallCallbackD;
    bool everyFrame = false;  // holds the state and calls nothing

    void OnEnter() override;
};
