/*
 * Declares a script action whose switches tune how a talk is closed, and a static way in without
 * one.
 */
#pragma once
#include "engine/fsm/ScriptAction.h"

class TalkDoerLite;

// Lets the player go.
class EndConversation : public ScriptAction {
public:
    ScriptBool killZombieTextBoxes;
    ScriptBool doNotLerpCamera;
    ScriptBool suppressReinteractDelay;
    ScriptBool suppressFurtherInteraction;

    void OnEnter() override;
    static void ForceEndConversation(TalkDoerLite* talkDoer);
};
