#pragma once
#include <string>
#include <vector>

#include "engine/input/KeyCode.h"
#include "engine/input/Touch.h"

// What keyboard, mouse and touch screen say in this frame. Pressed and released are true for one frame; a key that went
// down and up between two frames is both. Positions are pixels from the bottom left of the screen.
class Input {
public:
    static bool IsKeyHeld(KeyCode key);
    static bool WasKeyPressed(KeyCode key);
    static bool WasKeyReleased(KeyCode key);
    // Pressed, or held so long that it counts as pressed once more, as in a text. For what has been open for so many
    // seconds, only if it went down since.
    static bool WasKeyPressedRepeating(KeyCode key, float openSeconds = INFINITY);

    // 0 left, 1 right, 2 middle, 3 and 4 at the side.
    static bool IsMouseButtonHeld(int button);
    static bool WasMouseButtonPressed(int button);
    static bool WasMouseButtonReleased(int button);
    static Vector2 MousePosition();
    static Vector2 MouseMovement();
    // Steps in this frame; positive away from the hand.
    static float MouseWheel();

    static bool IsAnythingHeld();
    // Any key or mouse button.
    static bool WasAnythingPressed();
    // The characters typed in this frame, as UTF-8. Backspace is 8 and Return is 10.
    static const std::string& TypedText();
    // What an input method is putting together, as for Chinese; it isn't written yet and may still become something
    // else.
    static const std::string& ComposedText();

    static const std::vector<Touch>& Touches();
    // Whether the first finger also moves the mouse and holds its left button.
    static bool IsMouseFromTouches();
    static void SetMouseFromTouches(bool isOn);

    // The names of the pads that are connected.
    static std::vector<std::string> PadNames();
};

// How the system, an input script or a test tells the program of input. It counts from the next frame on.
class InputFeed {
public:
    // Down again while it is down: the system repeats it, which counts for what is written.
    static void Key(KeyCode key, bool isDown);
    static void Text(std::string_view text);
    // Until something else is composed, or written.
    static void Compose(std::string_view text);
    static void MoveMouse(Vector2 position);
    static void MouseButton(int button, bool isDown);
    static void MouseWheel(float steps);
    static void TouchDown(int finger, Vector2 position, float pressure = 1);
    static void TouchMove(int finger, Vector2 position, float pressure = 1);
    static void TouchUp(int finger, bool isCanceled = false);
    // Lets go of everything that is held, as when the window loses the keyboard.
    static void ReleaseAll();

    // The engine's: the frame begins; the world is emptied.
    static void BeginFrame();
    static void Reset();
};
