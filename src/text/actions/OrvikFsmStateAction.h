#pragma once
#include "text/actions/NpcAction.h"

// The base of actions that work together with others of their machine.
class OrvikFsmStateAction : public NpcAction {
protected:
    // For "%NPCREPLACEMENT" in the lines that follow.
    void SetReplacementString(const std::string& targetString) { SetVariable("npcReplacementString", targetString); }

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
