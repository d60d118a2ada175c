#pragma once

union SDL_Event;

// The pads that are plugged in, as devices of the InputManager.
class SystemPads {
public:
    static void Open();
    static void Close();
    // Also for events that have nothing to do with pads.
    static void Handle(const SDL_Event& event);
};
