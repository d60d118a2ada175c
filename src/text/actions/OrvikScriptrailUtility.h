#pragma once
#include "engine/Core.h"

class PlayerController;
class ScriptAction;
class ScriptState;
class ScriptrailFsm;

ENUM(OrvikScriptrailUtilityConsumableType, Currency = 0, Keys = 1, Hearts = 2, HeartContainers = 3, MetaCurrency = 4,
     Blanks = 5, Armor = 6);

// Marks actions for which a state doesn't wait.
struct INonFinishingState {
    virtual ~INonFinishingState() = default;
};

// What the actions of characters and rooms have in common.
struct OrvikScriptrailUtility {
    using ConsumableType = OrvikScriptrailUtilityConsumableType;

    static float GetConsumableValue(PlayerController* player, ConsumableType consumableType);
    static void SetConsumableValue(PlayerController* player, ConsumableType consumableType, float value);

    // For the checks of actions: what is wrong, or nothing. The first one sees to it that the machine has the variable
    // for its mode.
    static std::string CheckCurrentModeVariable(ScriptrailFsm* fsm);
    static std::string CheckEventExists(const ScriptrailFsm* fsm, const std::string& eventName);
    static std::string CheckGlobalTransitionExists(const ScriptrailFsm* fsm, const std::string& eventName);
    // All of that for a mode that an action sets.
    static std::string CheckMode(ScriptrailFsm* fsm, const std::string& mode);
    static bool ModeIsSetSomewhere(const ScriptrailFsm* fsm, std::string_view mode);

    static bool AllOthersAreFinished(const ScriptAction* action);
    // It is never entered again.
    static void DisconnectState(const ScriptState* fsmState, ScriptrailFsm* fsm);
};
