#include "input/InputFunctionInteractKeyController.h"

#include "engine/input/TouchButtonControl.h"

CLASS(InputFunctionInteractKeyController, Component, DefaultGo, TalkGo, Pickup, BuyGo, OpenLock, ReloadButtonControl,
      TouchButtonControl);

void InputFunctionInteractKeyController::RecordAndUpdateView(InputFunctionInteractKeyType type) {
    m_isRecord = true;
    m_recordKeyType = m_currentKeyType;
    UpdateView(type);
}

void InputFunctionInteractKeyController::UpdateToRecordView() {
    UpdateView(m_recordKeyType);
    m_isRecord = false;
}

void InputFunctionInteractKeyController::UpdateView(InputFunctionInteractKeyType type) { NotBuiltYet(); }
void InputFunctionInteractKeyController::OnNewLevelLoaded() { NotBuiltYet(); }
