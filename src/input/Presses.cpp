/*
 * Answers questions about this frame's input for one player or for everybody. Those about keys,
 * clicks and buttons pass two gates: m_isHeard, then the player's right to the keyboard or the pad
 * that Pad finds. Since m_isHeard is fixed when the object is made, an object kept for later
 * frames would go on with an old answer. Pad itself doesn't ask m_isHeard.
 */
#include "input/Presses.h"

#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/ScreenKeyboard.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "player/PlayerController.h"

Presses Presses::Of(const PlayerController& player) { return Of(*OrvikInput::GetInstanceForPlayer(player.PlayerIDX)); }

bool Presses::HasKeyboard() const { return m_isHeard && (!m_player || m_player->HasKeyboard()); }

// Stricter than HasKeyboard: while the screen keyboard takes the keys, clicks and touches still
// count.
bool Presses::HasKeys() const { return HasKeyboard() && !ScreenKeyboard::TookKeys(); }

bool Presses::Has(KeyCode key) const { return HasKeys() && Input::WasKeyPressed(key); }
bool Presses::HasAny(std::span<const KeyCode> keys) const {
    return HasKeys() && std::ranges::any_of(keys, Input::WasKeyPressed);
}
bool Presses::IsHeld(KeyCode key) const { return HasKeys() && Input::IsKeyHeld(key); }

bool Presses::Has(InputControlType button) const {
    const InputDevice* pad = Pad();
    return m_isHeard && pad && pad->Control(button).WasPressed();
}

bool Presses::IsHeld(InputControlType button) const {
    const InputDevice* pad = Pad();
    return m_isHeard && pad && pad->Control(button).IsPressed();
}

bool Presses::WasLetGo(InputControlType button) const {
    const InputDevice* pad = Pad();
    return m_isHeard && pad && pad->Control(button).WasReleased();
}

std::vector<Vector2> Presses::Clicks() const {
    std::vector<Vector2> places;
    if (!HasKeyboard()) return places;
    for (const Touch& touch : Input::Touches())
        if (touch.phase == TouchPhase::Began) places.push_back(touch.position);
    // The mouse is asked only without touches, so a finger that is also reported as the mouse
    // gives one place and not two.
    if (Input::Touches().empty() && Input::WasMouseButtonPressed(0)) places.push_back(Input::MousePosition());
    return places;
}

bool Presses::HasKeyOrClick() const { return (HasKeys() && Input::WasAnythingPressed()) || !Clicks().empty(); }

bool Presses::HasAnyButton() const {
    using enum InputControlType;
    // The loop needs the buttons to lie between these two in InputControlType, without a stick
    // among them.
    constexpr auto kFirst = static_cast<int>(DPadUp), kLast = static_cast<int>(TouchPadButton);
    bool isPressed = HasKeyOrClick();
    for (int control = kFirst; control <= kLast; ++control) isPressed |= Has(static_cast<InputControlType>(control));
    return isPressed;
}

bool Presses::HasAnything() const {
    const InputDevice* pad = Pad();
    return HasKeyOrClick() || (m_isHeard && pad && pad->PressedControl() != InputControlType::None);
}

bool Presses::HasCancel() const {
    return Has(KeyCode::Escape) || (m_isHeard && OrvikInput::WasCancelPressed(m_player ? Pad() : nullptr));
}

InputDevice* Presses::Pad() const {
    if (!m_player) return InputManager::ActiveDevice();
    return m_player->ActiveActions() ? m_player->ActiveActions()->Device() : nullptr;
}

// Asks HasKeyboard and not HasKeys, so keys held while writing a text count too.
bool Presses::IsAnythingHeld() const { return HasKeyboard() && (Input::IsAnythingHeld() || !Input::Touches().empty()); }
