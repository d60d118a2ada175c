#pragma once
#include <set>

#include "engine/core/Object.h"
#include "engine/input/InputControlType.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Vector.h"

// Does with keys and the mouse what the playtester would do with a pad.
class PlaytestKeys {
public:
    // The mouse goes to the target, or else before the hero.
    void Play(Vector2 walk, Vector2 aim, std::optional<Vector2> target, const std::vector<InputControlType>& held);

private:
    void HoldKeys(const std::set<KeyCode>& keys);
    void HoldButtons(const std::set<int>& buttons);

    std::set<KeyCode> m_keys;
    std::set<int> m_buttons;  // of the mouse
    Vector2 m_rest;           // of the way that eight directions have left out
};
