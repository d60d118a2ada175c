#include "engine/audio/AudioSource.h"

void AudioSource::Read(ptrdiff_t start, bool isLoop, std::span<int16_t> to) {
    while (!to.empty()) {
        if (isLoop) start = ((start % length) + length) % length;
        const bool isWithin = start >= 0 && start < length;
        ptrdiff_t count = std::ssize(to) / channels;
        if (isWithin)
            count = std::min(count, length - start);
        else if (start < 0)
            count = std::min(count, -start);
        std::span<int16_t> part = to.first(count * channels);
        if (isWithin)
            ReadWithin(start, part);
        else
            std::ranges::fill(part, int16_t{0});
        start += count;
        to = to.subspan(part.size());
    }
}

double AudioSource::PlaceToBegin(int turn) const {
    if (phrases.openings.empty()) return 0;
    return phrases.openings[turn % std::ssize(phrases.openings)] * phrases.length;
}

double AudioSource::PlaceInEnd(double position) const {
    const double place = std::fmod(position, static_cast<double>(length));
    const auto phrase = phrases.length > 0 ? static_cast<size_t>(place / phrases.length) : 0;
    if (phrase >= phrases.ends.size()) return place;
    return phrases.ends[phrase] * phrases.length + std::fmod(place, phrases.length);
}

double AudioSource::PlaceAfter(const AudioSource& other, double position) const {
    const double place = std::fmod(position, static_cast<double>(length));
    if (phrases.length == 0) return place;
    if (phrases.length != other.phrases.length) return 0;
    if (phrases.openings.empty()) return place;
    const int phrase = static_cast<int>(place / phrases.length);
    int opening = phrases.openings.front();
    for (int candidate : phrases.openings)
        if (candidate <= phrase) opening = candidate;
    return opening * phrases.length + std::fmod(place, phrases.length);
}

AudioSamples::AudioSamples(int rateHere, std::vector<int16_t> valuesHere, int channelsHere)
    : values(std::move(valuesHere)) {
    rate = rateHere;
    channels = channelsHere;
    length = std::ssize(values) / channels;
}

void AudioSamples::ReadWithin(ptrdiff_t start, std::span<int16_t> to) {
    std::copy_n(values.begin() + start * channels, to.size(), to.begin());
}
