#pragma once
#include <span>
#include <string>
#include <vector>

// Collects the sound of a run and writes it as a .wav file.
class SoundFile {
public:
    void Add(std::span<const float> stereo);
    // Logs an error when the file can't be written.
    void Write(const std::string& path) const;

private:
    std::vector<int16_t> m_values;
};
