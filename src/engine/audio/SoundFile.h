#pragma once
#include <span>
#include <string>
#include <vector>

struct PostedSound;

// Collects the sound of a run and writes it as a .wav file, and beside it, as text, when which event was posted.
class SoundFile {
public:
    void Add(std::span<const float> stereo);
    // At the end of what was added so far.
    void Note(std::span<const PostedSound> posts);
    // Logs an error when the file can't be written.
    void Write(const std::string& path) const;

private:
    std::vector<int16_t> m_values;
    std::string m_events;
};
