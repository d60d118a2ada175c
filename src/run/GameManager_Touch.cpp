#include "engine/gfx/Camera.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/input/TouchManager.h"
#include "engine/input/TouchStickControl.h"
#include "input/AimDevice.h"
#include "run/GameManager.h"

void GameManager::SetIsTouchHidden(bool isHidden) {
    m_isTouchHidden = isHidden;
    CheckTouch();
}

void GameManager::SetIsTouchDisabled(bool isDisabled) {
    m_isTouchDisabled = isDisabled;
    CheckTouch();
}

void GameManager::CheckTouch() {
    if (TouchManager* touchManager = TouchManager::Instance()) {
        touchManager->enableTouch = !IsTouchDisabled();
        if (touchManager->touchCamera)
            touchManager->touchCamera->SetEnabled(!IsTouchHidden() && AimDevice::UsesFingers());
    }
    if (IsTouchHidden() || IsTouchDisabled()) ForceSetControlsTouchEnd();
}

void GameManager::ForceSetControlsTouchEnd() {
    if (!TouchManager::Instance()) return;
    for (const Ref<TouchControl>& control : TouchManager::TouchControls())
        if (control && (As<TouchButtonControl>(control) || As<TouchStickControl>(control))) control->ForceTouchEnded();
}
