/*
 * Gathers shots into volleys by the pauses between them, and sets how loud a volley is by its
 * place in the row.
 */
#include "engine/audio/AudioVolley.h"

void AudioVolley::NoteShot(double now) {
    // Asked before lastShot moves, or no pause would ever show. A volley that made no sound
    // doesn't count in the row.
    if (sounds > 0 && IsOver(now)) *this = {shooter, now, 0, 0, inRow + 1};
    lastShot = now;
}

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

bool AudioVolley::IsRowOver(double now) const {
    constexpr double kPause = 0.6;
    return now - lastShot > kPause;
}

float AudioVolley::Volume() const {
    constexpr std::array kBeats = {1.0f, 0.65f, 0.8f, 0.6f};
    constexpr float kLater = 0.9f;
    // An inRow of 4 gives 0.9, and 5 about 0.59.
    return kBeats[inRow % kBeats.size()] * (inRow < static_cast<int>(kBeats.size()) ? 1 : kLater);
}
