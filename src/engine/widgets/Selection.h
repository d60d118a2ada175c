#pragma once
#include "engine/math/Vector.h"

class Control;
class InputDevice;

// The one control that pads and keys act on. Arrows, W, A, S and D, d-pad and left stick move it to the next control
// that a finger could reach too, Return and the pad's Action1 press it. Windows select their first control when they
// open for a player with a pad; without a selection all of this does nothing, so that pad and keys are free for the
// game.
class Selection {
public:
    static Control* Current();
    // Null for none. Where only one of several players is meant, only his pad acts on it from now on, and no keys.
    static void Select(Control* control, const InputDevice* pad = nullptr);
    // To the next control in a direction; stays where it is when there is none.
    static void Move(Vector2 direction);

    // The engine's: acts on the input of the frame.
    static void EachFrame();
};
