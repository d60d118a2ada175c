/*
 * Moves its object along x and z while the arrow keys or W, A, S and D are held. Each frame turns
 * the keys into two axis values and scales them by speed and OrvikTime's delta, so the pace does
 * not depend on the frame rate.
 */
#include "render/Move.h"

#include "core/OrvikTime.h"
#include "engine/input/Input.h"

CLASS(Move, Component);

static float Axis(KeyCode back, KeyCode otherBack, KeyCode forth, KeyCode otherForth) {
    bool isBack = Input::IsKeyHeld(back) || Input::IsKeyHeld(otherBack);
    bool isForth = Input::IsKeyHeld(forth) || Input::IsKeyHeld(otherForth);
    // Opposite keys cancel out, 1 - 1 = 0, and two keys for the same direction count once.
    return static_cast<float>(isForth) - static_cast<float>(isBack);
}

void Move::EachFrame() {
    float sideways = Axis(KeyCode::LeftArrow, KeyCode::A, KeyCode::RightArrow, KeyCode::D);
    float ahead = Axis(KeyCode::DownArrow, KeyCode::S, KeyCode::UpArrow, KeyCode::W);
    constexpr float kSpeed = 5;
    // The axes are not normalised: both at 1 make a vector of length 1.41, or about 7.07 units a
    // second.
    transform()->Translate(Vector3(sideways, 0, ahead) * (kSpeed * OrvikTime::DeltaTime()));
}
