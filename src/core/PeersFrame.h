#pragma once
#include <optional>

// What a peer tells in one of his frames stands for the time of that frame, however long those of this program are:
// while this lives, the game's clock, OrvikTime, gives it. Time::DeltaTime() stays that of this program's frame.
class PeersFrame {
public:
    explicit PeersFrame(float seconds) { Set(seconds); }
    ~PeersFrame() { Set({}); }
    PeersFrame(const PeersFrame&) = delete;

    static std::optional<float> Length() { return s_length; }

private:
    static void Set(std::optional<float> seconds);

    static inline std::optional<float> s_length;
};
