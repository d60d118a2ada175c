#pragma once
#include "engine/core/Event.h"

class GameObject;

// What players do to widgets, whichever it is, for games that answer with sounds.
struct WidgetUse {
    // By finger, mouse, pad or keys; before the widget acts on it.
    static inline Event<void(GameObject* widget)> OnPressed;
    // Pad or keys have gone on to it, or have pushed it.
    static inline Event<void(GameObject* widget)> OnMoved;
};
