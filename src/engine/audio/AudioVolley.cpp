#include "engine/audio/AudioVolley.h"

int AudioVolley::NoteSound(double now, float seconds) {
    constexpr double kFirst = 0.25;         // a burst of three is over by then
    constexpr float kLeastSeconds = 0.45f;  // of a single shot that stands for others
    heardUntil = now + (sounds == 0 ? kFirst : std::max(seconds, kLeastSeconds));
    return ++sounds;
}

bool AudioVolley::IsOver(double now) const {
    constexpr double kPause = 0.24;
    return now - lastShot > kPause;
}
