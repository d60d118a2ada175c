#pragma once
#include "text/actions/NpcAction.h"

// Switches the turrets of the owner's room on or off.
class ToggleAllSimpleTurrets : public NpcAction {
public:
    ScriptBool toggle;

    void OnEnter() override;
};
