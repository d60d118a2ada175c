#pragma once

union SDL_Event;

// What the system tells the program: input goes to InputFeed and the devices, the rest to the program.
class SystemEvents {
public:
    static void Open();
    static void Close();
    // Handles all that has come since the last call. While a script plays, only the window's size and its closing
    // count.
    static void Handle(bool isInputHeard);
};

// The pads that are plugged in, as devices of the InputManager.
class SystemPads {
public:
    static void Open();
    static void Close();
    // Also for events that have nothing to do with pads.
    static void Handle(const SDL_Event& event);
};
