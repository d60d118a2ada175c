/*
 * Fits touch input to the overlays: CheckTouch passes their wishes on to the touch manager and
 * ends running touches when the controls are hidden or locked.
 */
#include "core/Overlays.h"
#include "engine/gfx/Camera.h"
#include "engine/input/TouchButtonControl.h"
#include "engine/input/TouchManager.h"
#include "engine/input/TouchStickControl.h"
#include "input/AimDevice.h"
#include "run/GameManager.h"

void GameManager::CheckTouch() {
    m_isTouchHidden = Overlays::HideThumbs();
    m_isTouchDisabled = Overlays::LockThumbs();
    if (TouchManager* touchManager = TouchManager::Instance()) {
        touchManager->enableTouch = !IsTouchDisabled();
        touchManager->leavesPresses = Overlays::Hears(OverlayPlace::Game);
        if (touchManager->touchCamera)
            touchManager->touchCamera->SetEnabled(!IsTouchHidden() && AimDevice::UsesFingers());
    }
    // Otherwise a stick or button held at that moment could stay pressed.
    if (IsTouchHidden() || IsTouchDisabled()) ForceSetControlsTouchEnd();
}

void GameManager::ForceSetControlsTouchEnd() {
    if (!TouchManager::Instance()) return;
    // Only buttons and sticks are ended; other controls keep their touches.
    for (const Ref<TouchControl>& control : TouchManager::TouchControls())
        if (control && (As<TouchButtonControl>(control) || As<TouchStickControl>(control))) control->ForceTouchEnded();
}
