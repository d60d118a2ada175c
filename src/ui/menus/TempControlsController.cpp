/*
 * Counts real time from its creation and, as soon as some has passed, waits for a press on the
 * primary player's active device to end the pause and destroy its own object.
 */
#include "ui/menus/TempControlsController.h"

#include "engine/input/InputDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "run/GameManager.h"

CLASS(TempControlsController, Component);

void TempControlsController::WhenCreated() { m_elapsed = 0; }

void TempControlsController::EachFrame() {
    m_elapsed += Time::UnscaledDeltaTime();
    if (!CanClose()) return;
    const OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    InputDevice* device = input && input->ActiveActions() ? input->ActiveActions()->Device() : nullptr;
    // Without a device it simply goes on waiting.
    if (!device || device->PressedControl() == InputControlType::None) return;
    GameManager::Instance()->Unpause();
    gameObject()->Destroy();
}
