#include "text/actions/SuccessAction.h"

#include "text/actions/OrvikScriptrailUtility.h"

CLASS(SuccessAction, OrvikFsmStateAction, successType, Event, mode);

void SuccessAction::Succeed() {
    if (successType == SuccessType::SetMode)
        SetVariable("currentMode", mode.Value());
    else
        SendEvent(Event);
    Finish();
}

std::string SuccessAction::ErrorCheck() {
    return successType == SuccessType::SetMode ? OrvikScriptrailUtility::CheckMode(Fsm(), mode) : "";
}
