/*
 * Feeds menu input to the focused control as key events. EachFrame goes through the sources in a
 * fixed order: the first player's actions, the Return key, the second player's actions and, if
 * wanted, all devices. Each goes through Deliver except the Return key, and m_hasDelivered, set
 * anew every frame, makes the first source that has something win.
 */
#include "input/CtrlwiseInputAdapter.h"

#include "core/Overlays.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/input/KeyCode.h"
#include "guikit/qvGUIManager.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "run/GameManager.h"

CLASS(CtrlwiseInputAdapter, Component);

bool CtrlwiseInputAdapter::HasFocus() const {
    const Ref<qvControl> focused = qvGUIManager::ActiveControl();
    return focused && focused->transform()->IsChildOf(transform());
}

void CtrlwiseInputAdapter::EachFrame() {
    // Moves along while the focus is elsewhere, so that Deliver can tell repeating presses how
    // long the focus has been here.
    if (!HasFocus()) m_lastWithoutFocus = Time::UnscaledTime();
    const GameManager* manager = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    if ((manager && manager->IsLoadingLevel()) || !Overlays::Hears(OverlayPlace::Menu)) return;
    // Starting as true while input is skipped makes every Deliver of this frame return early.
    m_hasDelivered = SkipInputForRestOfFrame();
    DeliverActions(0);
    // The focus is asked for again, because the key delivered just before may have moved it or
    // closed the menu.
    if (HasFocus() && Input::WasKeyReleased(KeyCode::Return)) {
        const Ref<qvControl> focused = qvGUIManager::ActiveControl();
        focused->OnKeyUp(New<qvKeyEventArgs>(focused, KeyCode::Return, false, false, false));
        m_hasDelivered = true;
    }
    if (manager && manager->IsPaused() && GameManager::IsLocalCoop()) DeliverActions(1);
    if (CurrentlyUsingAllDevices) DeliverDevices();
}

void CtrlwiseInputAdapter::DeliverActions(int playerId) {
    const OrvikInput* input =
        OrvikInput::HasInstanceForPlayer(playerId) ? OrvikInput::GetInstanceForPlayer(playerId) : nullptr;
    const TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    if (!actions || (playerId > 0 && actions->IsForceDisabled())) return;
    // The order is a priority: with up and left pressed in the same frame, only up is delivered.
    Deliver(actions->SelectUp.AsDpad(), true, KeyCode::UpArrow);
    Deliver(actions->SelectDown.AsDpad(), true, KeyCode::DownArrow);
    Deliver(actions->SelectLeft.AsDpad(), true, KeyCode::LeftArrow);
    Deliver(actions->SelectRight.AsDpad(), true, KeyCode::RightArrow);
    Deliver(actions->MenuSelectAction, false, KeyCode::Return);
    Deliver(actions->CancelAction, false, KeyCode::Escape);
}

void CtrlwiseInputAdapter::DeliverDevices() {
    using enum InputControlType;
    struct {
        InputControlType dpad, stick;
        KeyCode key;
    } const directions[] = {{DPadUp, LeftStickUp, KeyCode::UpArrow},
                            {DPadRight, LeftStickRight, KeyCode::RightArrow},
                            {DPadDown, LeftStickDown, KeyCode::DownArrow},
                            {DPadLeft, LeftStickLeft, KeyCode::LeftArrow}};
    // The loop walks a copy, so a handler that changes the list of devices can't break it.
    for (const InputDevice* device : std::vector(InputManager::Devices())) {
        // A direction of the pad is silent while the stick holds the same one, and the other way
        // round, so that one direction doesn't come from both.
        for (const auto& at : directions)
            if (!device->Control(at.stick).IsPressed()) Deliver(device->Control(at.dpad), true, at.key);
        for (const auto& at : directions)
            if (!device->Control(at.dpad).IsPressed()) Deliver(device->Control(at.stick).AsDpad(), true, at.key);
        Deliver(device->Control(TombrelActions::LocalizedMenuSelectAction()), false, KeyCode::Return);
        Deliver(device->Control(TombrelActions::LocalizedMenuCancelAction()), false, KeyCode::Escape);
    }
}

void CtrlwiseInputAdapter::Deliver(const Pressable& control, bool repeats, KeyCode key) {
    const bool isDown =
        repeats ? control.WasPressedRepeatingSince(Time::UnscaledTime() - m_lastWithoutFocus) : control.WasPressed();
    // A release passes too and becomes a key up below; a control that is merely held doesn't.
    if (m_hasDelivered || (!isDown && !control.WasReleased()) || !HasFocus()) return;
    m_hasDelivered = true;
    const Ref<qvControl> focused = qvGUIManager::ActiveControl();
    auto event = New<qvKeyEventArgs>(focused, key, false, false, false);
    isDown ? focused->OnKeyDown(event) : focused->OnKeyUp(event);
}
