#pragma once
#include "engine/scene/GameObject.h"

// What one shooter fires without a pause: one event for ears, however many shots it has.
struct AudioVolley {
    Ref<GameObject> shooter;
    double lastShot = 0;
    double heardUntil = 0;  // until then what one hears stands for all further shots
    int sounds = 0;

    // Tells the how manieth it is.
    int NoteSound(double now, float seconds);
    // Whether he has paused, so that his next shot begins another one.
    bool IsOver(double now) const;
};
