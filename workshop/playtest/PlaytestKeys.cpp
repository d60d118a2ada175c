/*
 * Translates the controls that a playtester holds on a pad into keys, mouse buttons, wheel and
 * pointer. Play is given the whole state for a frame, gathers the keys and buttons that stand for
 * it, and hands them to HoldKeys and HoldButtons, which send the differences from the last frame.
 * The same control can mean another key in play, in a menu or in a fist fight, so the state of the
 * game is asked first.
 */
#include "playtest/PlaytestKeys.h"

#include "core/Overlays.h"
#include "engine/Core.h"
#include "engine/input/Input.h"
#include "input/OrvikInput.h"
#include "modes/PunchoutController.h"
#include "player/PlayerController.h"
#include "playtest/ScreenEnemies.h"
#include "run/GameManager.h"

// Null before there is a game, and also when no player has the keyboard.
static const PlayerController* HeroOfKeyboard() {
    if (!GameManager::HasInstance()) return nullptr;
    for (const PlayerController* hero : GameManager::Instance()->AllPlayers())
        if (hero && OrvikInput::GetInstanceForPlayer(hero->PlayerIDX)->HasKeyboard()) return hero;
    return nullptr;
}

// By something that one leaves with Escape.
static bool IsCovered() { return !Overlays::Hears(OverlayPlace::Game); }

static std::vector<KeyCode> KeysFor(InputControlType control, bool isPlaying) {
    switch (control) {
        case InputControlType::Action1: return {isPlaying ? KeyCode::E : KeyCode::Return};
        // With nothing over the game, Play presses mouse button 1 for this control instead.
        case InputControlType::Action2: return {IsCovered() ? KeyCode::Escape : KeyCode::None};
        case InputControlType::Action3: return {KeyCode::R};
        case InputControlType::Action4: return {KeyCode::LeftControl};
        case InputControlType::DPadUp: return {isPlaying ? KeyCode::LeftShift : KeyCode::UpArrow};
        case InputControlType::DPadDown: return {isPlaying ? KeyCode::F : KeyCode::DownArrow};
        case InputControlType::DPadLeft: return {KeyCode::LeftArrow};
        case InputControlType::DPadRight: return {KeyCode::RightArrow};
        case InputControlType::LeftTrigger: return {KeyCode::Tab};
        case InputControlType::RightTrigger: return {KeyCode::Space};
        case InputControlType::RightStickButton: return {KeyCode::Q};
        case InputControlType::RightCommand: return {KeyCode::Escape};
        default: return {};
    }
}

// In a fist fight.
static std::vector<KeyCode> KeysForBoxer(InputControlType control) {
    switch (control) {
        case InputControlType::Action1: return {KeyCode::Q};
        case InputControlType::Action2: return {KeyCode::E};
        case InputControlType::Action3: return {KeyCode::Space};
        case InputControlType::DPadUp: return {KeyCode::W};
        case InputControlType::DPadDown: return {KeyCode::S};
        case InputControlType::DPadLeft: return {KeyCode::A};
        case InputControlType::DPadRight: return {KeyCode::D};
        default: return {};
    }
}

void PlaytestKeys::Play(Vector2 walk, Vector2 aim, std::optional<Vector2> target,
                        const std::vector<InputControlType>& held) {
    constexpr float kReach = 4;
    const PlayerController* hero = HeroOfKeyboard();
    // A hero was found through the GameManager, so its instance is there when the last condition
    // is reached.
    const bool isPlaying = hero && hero->AcceptingAnyInput() && !GameManager::Instance()->IsPaused();
    std::set<KeyCode> keys;
    std::set<int> buttons;
    for (const InputControlType control : held) {
        const bool isBoxing = PunchoutController::IsActive;
        for (const KeyCode key : isBoxing ? KeysForBoxer(control) : KeysFor(control, isPlaying)) keys.insert(key);
        if (control == InputControlType::RightBumper) buttons.insert(0);
        if (control == InputControlType::Action2 && !IsCovered()) buttons.insert(1);
        // Compares with the keys of the frame before, so it must come before HoldKeys replaces
        // them. Without it the wheel would turn in every frame of a long press.
        const bool isNew = control == InputControlType::DPadRight && !m_keys.contains(KeyCode::RightArrow);
        if (isNew && isPlaying) InputFeed::MouseWheel(-1);
    }
    // Now the one key, now the other leads on between their directions.
    m_rest = walk == Vector2() ? Vector2() : m_rest + walk;
    // Walking (0.9, 0.4) gives step (1, 0) and leaves (-0.1, 0.4). The next frame adds up to (0.8,
    // 0.8), so both keys go down and about (0.09, 0.09) is left; the third is (1, 0) again.
    const Vector2 step(std::round(m_rest.x), std::round(m_rest.y));
    m_rest -= step.Normalized();
    if (step.x != 0) keys.insert(step.x > 0 ? KeyCode::D : KeyCode::A);
    if (step.y != 0) keys.insert(step.y > 0 ? KeyCode::W : KeyCode::S);
    HoldKeys(keys);
    HoldButtons(buttons);
    // A given target wins. Without target and aim the mouse stays where it is.
    if (!target && hero && aim != Vector2()) target = hero->CenterPosition() + aim * kReach;
    if (target) InputFeed::MoveMouse(ScreenEnemies::PlaceOnScreen(*target));
}

void PlaytestKeys::HoldKeys(const std::set<KeyCode>& keys) {
    // Keys that are no longer wanted go up before new ones go down, so A and D don't overlap when
    // he turns round.
    for (const KeyCode key : m_keys)
        if (!keys.contains(key)) InputFeed::Key(key, false);
    for (const KeyCode key : keys)
        if (!m_keys.contains(key)) InputFeed::Key(key, true);
    m_keys = keys;
}

void PlaytestKeys::HoldButtons(const std::set<int>& buttons) {
    // Sends an event just for a button whose state differs from the last frame.
    for (const int button : {0, 1})
        if (buttons.contains(button) != m_buttons.contains(button))
            InputFeed::MouseButton(button, buttons.contains(button));
    m_buttons = buttons;
}
