#pragma once

// Much is tuned by what happens in each of sixty frames a second. What is done in each frame asks here for how many of
// those the present one stands, so that a second brings as much whatever its frames are.
class UsualFrames {
public:
    static float Passed() { return std::min(Time::UnscaledDeltaTime(), kLongest) * 60; }
    // What one of them lasts, by the game's own time.
    static float Length() { return Time::TimeScale() / 60; }
    // What this frame leaves of something of which each of them leaves a part.
    static float Left(float ofEach) { return Mathf::Pow(ofEach, Passed()); }

private:
    static constexpr float kLongest = 0.1f;  // seconds, as for the game's own time
};
