/*
 * Ends the state first and then passes a success on, either as a mode stored in "currentMode" or
 * as an event sent at once.
 */
#include "text/actions/SuccessAction.h"

#include "text/actions/OrvikScriptrailUtility.h"

CLASS(SuccessAction, OrvikFsmStateAction, successType, Event, mode);

void SuccessAction::Succeed() {
    Finish();  // before the event, which may enter this state anew
    if (successType == SuccessType::SetMode)
        SetVariable("currentMode", mode.Value());
    else
        SendEvent(Event);
}

// The mode is only checked when Succeed would write it.
std::string SuccessAction::ErrorCheck() {
    return successType == SuccessType::SetMode ? OrvikScriptrailUtility::CheckMode(Fsm(), mode) : "";
}
