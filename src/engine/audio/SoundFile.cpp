/*
 * Gathers samples and a log of events in memory, and puts both on disk in Write. The number of
 * samples so far serves as the clock for Note, so Add and Note must be called in the order of
 * play.
 */
#include "engine/audio/SoundFile.h"

#include <fstream>

#include "engine/audio/AudioRecord.h"
#include "engine/audio/Mixer.h"

void SoundFile::Add(std::span<const float> stereo) {
    // Values must lie between -1 and 1 to fit into 16 bits; 0.5 becomes 16384.
    for (float value : stereo) m_values.push_back(static_cast<int16_t>(std::lround(value * 32767)));
}

void SoundFile::Note(std::span<const PostedSound> posts) {
    const double seconds = static_cast<double>(m_values.size()) / 2 / Mixer::kRate;
    for (const PostedSound& post : posts)
        m_events += Format("{0:.2f}\t{1}\t{2}\n", seconds, post.event, post.clip.empty() ? "-" : post.clip);
}

void SoundFile::Write(const std::string& path) const {
    std::ofstream file(path, std::ios::binary);
    // Writes the lowest bytes first, as the format wants and little-endian machines store them.
    auto write = [&file](uint32_t number, int size) { file.write(reinterpret_cast<const char*>(&number), size); };
    constexpr int kChannels = 2, kFrameSize = 4;
    auto size = static_cast<uint32_t>(m_values.size() * sizeof m_values[0]);
    file << "RIFF";
    // All that follows this number: 8 bytes of names, 20 of format, 8 before the samples, and the
    // samples.
    write(36 + size, 4);
    file << "WAVEfmt ";
    write(16, 4);  // of this part
    write(1, 2);   // plain numbers
    write(kChannels, 2);
    write(Mixer::kRate, 4);
    write(Mixer::kRate * kFrameSize, 4);
    write(kFrameSize, 2);
    write(16, 2);  // bits
    file << "data";
    write(size, 4);
    file.write(reinterpret_cast<const char*>(m_values.data()), size);
    std::ofstream(path + ".txt") << m_events;
    if (!file.flush()) Log::Error("{0}: the sound can't be written", path);
}
