#pragma once

// Whether the press of the mouse that is under way belongs to a widget, and so to no action of the players.
struct MousePress {
    static inline bool isOnWidget = false;
};
