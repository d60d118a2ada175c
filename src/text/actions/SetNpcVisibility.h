#pragma once
#include "engine/fsm/ScriptAction.h"

class TalkDoerLite;

// Shows or hides a character, with its shadow and its body.
class SetNpcVisibility : public ScriptAction {
public:
    ScriptBool visible = true;

    void OnEnter() override;
    static void SetVisible(TalkDoerLite* talkDoer, bool visible);
};
