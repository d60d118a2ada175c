#pragma once
#include <span>
#include <string>

struct PostedSound {
    std::string event;
    std::string clip;  // none when nothing is heard of it
};

// What the game has asked to hear, for tests and for those who look into a run.
struct AudioRecord {
    // All that was posted since the frame before.
    static std::span<const PostedSound> LastFrame();
};
