#pragma once
#include "engine/fsm/ScriptAction.h"

// Switches the turrets of the owner's room on or off.
class ToggleAllSimpleTurrets : public ScriptAction {
public:
    ScriptBool toggle;

    void OnEnter() override;
};
