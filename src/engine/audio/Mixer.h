#pragma once
#include <mutex>
#include <span>

#include "engine/audio/AudioSource.h"
#include "engine/audio/RoomEcho.h"

// How one voice is to sound from now on.
struct Voice {
    uint32_t id = 0;
    std::shared_ptr<AudioSource> source;
    bool isLoop = false;
    float speed = 1;
    float left = 0, right = 0;
    int opening = 0;          // of music, with which it begins
    uint32_t inStepWith = 0;  // a voice from whose place this one begins
    bool isEnd = false;       // there, but in the piece's full end, in which it goes round
    float width = 0;          // of one channel: from a point, 0, to all around, 1
    bool isInRoom = false;
};

// Adds voices up to one stream of stereo sound. Knows nothing of the game, so that any thread can mix.
class Mixer {
public:
    static constexpr int kRate = 44100;

    // All voices that are to sound: new ones begin, others change smoothly, and those that are missing fade away. A
    // voice that isn't a loop is silent after its end until it is missing.
    void SetVoices(std::vector<Voice> voices);
    // From now on, for all voices that are in it.
    void SetRoom(const AudioRoom& room);
    // The next frames, each a left and a right value.
    void Mix(std::span<float> stereo);

private:
    struct Sounding {
        Voice voice;
        double position = 0;  // in frames of its source; loops count on
        float left = 0, right = 0;
        bool isMissing = false;
        bool HasFaded() const { return isMissing && left + right < 0.0001f; }
    };

    void TakeVoices();
    Sounding* Find(uint32_t id);
    void Begin(const Voice& voice);
    void Add(Sounding& sounding, std::span<float> stereo);
    void JoinBass(std::span<float> stereo);
    void Limit(std::span<float> stereo);

    std::mutex m_mutex;
    std::vector<Voice> m_wanted;
    bool m_isChanged = false;

    std::vector<Voice> m_taken;
    std::vector<Sounding> m_sounding;
    std::vector<int16_t> m_frames;  // that one voice needs
    AudioRoom m_wantedRoom;
    RoomEcho m_echo;
    std::vector<float> m_inRoom;        // what is to be heard there
    std::array<float, 2> m_lowSides{};  // by which its left and right differ where both are to be alike
    std::vector<float> m_limits;        // of the gain, for each frame
    float m_gain = 1;
};
