#pragma once
#include <span>
#include <string>
#include <vector>

struct PostedSound {
    std::string event;
    std::string clip;  // none when nothing is heard of it
};

struct LastingSound {
    std::string event;
    float seconds;  // since it has begun
    Ref<Component> holder;
};

// What the game has asked to hear, for tests and for those who look into a run.
struct AudioRecord {
    // All that was posted since the frame before.
    static std::span<const PostedSound> LastFrame();
    // The loops that go on now, but for music.
    static std::vector<LastingSound> Loops();
};
