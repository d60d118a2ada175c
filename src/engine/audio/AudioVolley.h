#pragma once
#include "engine/scene/GameObject.h"

// What one shooter fires without a pause: one event for ears, however many shots it has.
struct AudioVolley {
    Ref<GameObject> shooter;
    double lastShot = 0;
    double heardUntil = 0;  // until then what one hears stands for all further shots
    int sounds = 0;
    int inRow = 0;  // of volleys that follow each other like strokes on a drum, counted from 0

    void NoteShot(double now);
    // Tells the how manieth it is.
    int NoteSound(double now, float seconds);
    // Whether he has paused, so that his next shot begins another one.
    bool IsOver(double now) const;
    // Whether that would be no part of a row any more.
    bool IsRowOver(double now) const;
    // Of a row one hears its beat, not the same stroke again and again.
    float Volume() const;
};
