#include "text/actions/OrvikFsmStateAction.h"

CLASS(OrvikFsmStateAction, ScriptAction);

void OrvikFsmStateAction::SetReplacementString(const std::string& targetString) {
    if (auto* variable = Fsm()->FindVariable<std::string>("npcReplacementString")) *variable = targetString;
}
