/*
 * Keeps a stack of focus holders and gives the focus to the last one. FocusUI takes it from the
 * previous top, and removing the top hands it back to the one below. EachFrame watches mouse, keys
 * and pads, and lets the top choose its control again when nothing is selected.
 */
#include "app/UIFocusManager.h"

#include "app/WidgetFocus.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/widgets/Selection.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"

CLASS(UIFocusManager, Component);

void UIFocusManager::WhenCreated() {
    s_instance = this;
    // Static, so it would otherwise keep its value from an earlier instance.
    s_usesKeys = false;
    gameObject()->KeepAcrossScenes();
}

bool UIFocusManager::HaveJoystickInput() { return OrvikInput::IsPadAttached(); }

static bool WasPadUsed() {
    using enum InputControlType;
    constexpr std::array kControls = {DPadUp,        DPadDown,      DPadLeft,       DPadRight, LeftStickUp,
                                      LeftStickDown, LeftStickLeft, LeftStickRight, Action1};
    return std::ranges::any_of(InputManager::Devices(), [&](const Ref<InputDevice>& device) {
        return device->Kind() == InputDeviceKind::Pad && std::ranges::any_of(kControls, [&](InputControlType control) {
                   return device->Control(control).WasPressed();
               });
    });
}

// Who goes on with keys or a pad after the mouse, or has just attached one, begins where the window begins.
void UIFocusManager::EachFrame() {
    using enum KeyCode;
    // Cleared before the keys are looked at, so a key in the same frame as a click wins.
    if (!Presses::OfAll(OverlayPlace::Cover).Clicks().empty()) s_usesKeys = false;
    const bool usesKeys = Presses::OfAll(OverlayPlace::Cover)
                              .HasAny(std::array{UpArrow, DownArrow, LeftArrow, RightArrow, Return, PadEnter, Space});
    if (!usesKeys && !WasPadUsed()) return;
    // Pad use isn't noted here, since IsFocusShown already counts an attached pad.
    s_usesKeys |= usesKeys;
    // Only without a selection, or each arrow press would throw the player back to the start.
    // Entries can be null, hence the check.
    if (!Selection::Current() && !m_focusUIStack.empty() && m_focusUIStack.back()) m_focusUIStack.back()->OnFocus();
}

void UIFocusManager::FocusUI(IUIFocus* focusUI) {
    if (!m_focusUIStack.empty() && m_focusUIStack.back()) m_focusUIStack.back()->OnUnfocus();
    m_focusUIStack.push_back(focusUI);
    focusUI->OnFocus();
}

void UIFocusManager::UnfocusUI(IUIFocus* unFocusUI) {
    if (m_focusUIStack.empty()) return;
    if (m_focusUIStack.back().Get() == unFocusUI) return UnfocusStackTopUI();
    auto above = std::ranges::find(m_focusUIStack.rbegin(), m_focusUIStack.rend(), unFocusUI,
                                   [](const InterfaceRef<IUIFocus>& focus) { return focus.Get(); });
    if (above != m_focusUIStack.rend()) {
        // The search runs from the top down, and base() points one past the match: in A, B, C it
        // gives C for B, so one less is B. OnUnfocus isn't called, as B had it when C came on top.
        m_focusUIStack.erase(above.base() - 1);
        return;
    }
    const auto* component = dynamic_cast<const Component*>(unFocusUI);
    Log::Message("UnfocusUI Error: {0}", component ? component->Name() : "null");
}

void UIFocusManager::UnfocusStackTopUI() {
    if (m_focusUIStack.empty()) return;
    if (m_focusUIStack.back()) m_focusUIStack.back()->OnUnfocus();
    m_focusUIStack.pop_back();
    if (!m_focusUIStack.empty() && m_focusUIStack.back()) m_focusUIStack.back()->OnFocus();
}
