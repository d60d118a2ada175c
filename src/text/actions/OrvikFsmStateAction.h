#pragma once
#include "engine/fsm/ScriptAction.h"
#include "engine/fsm/ScriptrailFsm.h"

// The base of actions that work together with others of their machine.
class OrvikFsmStateAction : public ScriptAction {
protected:
    // For "%NPCREPLACEMENT" in the lines that follow.
    void SetReplacementString(const std::string& targetString);

    // Null when there is none.
    template <class T>
    T* FindActionOfType() const {
        for (const ScriptState* state : Fsm()->states)
            if (T* found = state->FindAction<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* GetActionInPreviousNode() const {
        const ScriptState* previous = Fsm()->PreviousActiveState();
        return previous ? previous->FindAction<T>() : nullptr;
    }
};
