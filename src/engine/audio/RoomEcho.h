#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/audio/AudioRoom.h"

// Throws back what sounds in a room: eight ways of different lengths, between which every echo is shared out anew. What
// comes from the left is heard there first. Costs as little as two more voices, whatever their number.
class RoomEcho {
public:
    RoomEcho();
    void SetRoom(const AudioRoom& room);
    // Adds the echoes of what is heard in the room, each frame a left and a right value.
    void Add(std::span<const float> heard, std::span<float> stereo);

private:
    static constexpr int kWays = 8;
    struct Way {
        std::vector<float> line;
        size_t length = 1, place = 0;
        float kept = 0;    // of each echo
        float damped = 0;  // its last value, without the highest tones
    };
    // Makes one beat a flutter of many.
    struct Scatter {
        std::vector<float> line;
        size_t place = 0;
        float Pass(float value);
    };

    AudioRoom m_room;
    std::array<Way, kWays> m_ways;
    std::array<std::array<Scatter, 2>, 2> m_scatters;  // of each side
    float m_aim = 0, m_volume = 0;                     // of the echoes, which goes over to that of the room
    size_t m_silence = 0;                              // frames since something was heard
};
