/*
 * Serves frames from any place, even before the start or past the end, by cutting each request
 * into stretches: ReadWithin fetches those inside the source, and the others are silent or wrapped
 * round. The Place methods only compute positions in frames, for music that takes over in step
 * with its phrases or goes round in its full end.
 */
#include "engine/audio/AudioSource.h"

// In frames: a twentieth of a second.
static constexpr ptrdiff_t kLongestFade = 2048;

void AudioSource::Read(ptrdiff_t start, bool isLoop, std::span<int16_t> to) {
    while (!to.empty()) {
        // The second % is for places before the start: with a length of 100, -3 becomes 97. A loop
        // therefore mustn't have a length of 0.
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

void AudioSource::ReadEnd(ptrdiff_t start, std::span<int16_t> to) {
    if (m_beforeEnd.empty()) {
        const ptrdiff_t first = StartOfEnd();
        // Made once and then kept, so length and phrases mustn't change afterwards. It is never
        // longer than the end itself, so the fade stays within it.
        m_beforeEnd.resize(std::min(kLongestFade, length - first) * channels);
        Read(first - std::ssize(m_beforeEnd) / channels, true, m_beforeEnd);
    }
    while (!to.empty()) {
        start = static_cast<ptrdiff_t>(PlaceRoundEnd(static_cast<double>(start)));
        std::span<int16_t> part = to.first(std::min(std::ssize(to), (length - start) * channels));
        Read(start, true, part);
        FadeOver(part, start, m_beforeEnd);
        start += std::ssize(part) / channels;
        to = to.subspan(part.size());
    }
}

void AudioSource::FadeOver(std::span<int16_t> values, ptrdiff_t start, std::span<const int16_t> leadIn) const {
    const ptrdiff_t fadeLength = std::ssize(leadIn) / channels, fadeStart = length - fadeLength;
    for (ptrdiff_t i = std::max<ptrdiff_t>(fadeStart - start, 0) * channels; i < std::ssize(values); ++i) {
        const ptrdiff_t frame = start + i / channels - fadeStart;
        const int ending = leadIn[frame * channels + i % channels];
        // The last frame is wholly the one that leads in to the start of the end, so going round
        // continues without a step.
        values[i] = static_cast<int16_t>(values[i] + (ending - values[i]) * (frame + 1) / fadeLength);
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
    // With phrases of 100 frames, a length of 800 and ends {6, 7}, 130 lies 30 into phrase 1 and
    // becomes 730.
    return phrases.ends[phrase] * phrases.length + std::fmod(place, phrases.length);
}

ptrdiff_t AudioSource::StartOfEnd() const {
    if (phrases.ends.empty()) return 0;
    const ptrdiff_t start = std::lround(std::ranges::min(phrases.ends) * phrases.length);
    return start < length ? start : 0;
}

double AudioSource::PlaceRoundEnd(double position) const {
    if (position < static_cast<double>(length)) return position;
    const auto first = static_cast<double>(StartOfEnd());
    // With a length of 800 and an end that starts at 600, 850 becomes 650.
    return first + std::fmod(position - first, static_cast<double>(length) - first);
}

double AudioSource::PlaceAfter(const AudioSource& other, double position, int turn) const {
    const double place = std::fmod(position, static_cast<double>(length));
    if (phrases.length == 0) return place;
    // Phrases of different lengths can't run in step, so the opening starts afresh.
    if (phrases.length != other.phrases.length) return PlaceToBegin(turn);
    // With phrases of 100 frames, 230 and opening 4 become 430.
    return phrases.openings.empty() ? place : PlaceToBegin(turn) + std::fmod(place, phrases.length);
}

AudioSamples::AudioSamples(int rateHere, std::vector<int16_t> valuesHere, int channelsHere)
    : values(std::move(valuesHere)) {
    rate = rateHere;
    channels = channelsHere;
    length = std::ssize(values) / channels;
}

void AudioSamples::ReadWithin(ptrdiff_t start, std::span<int16_t> to) {
    // Checks no range itself: Read only passes stretches that lie inside.
    std::copy_n(values.begin() + start * channels, to.size(), to.begin());
}
