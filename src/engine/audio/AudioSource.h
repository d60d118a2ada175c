#pragma once
#include <cstdint>
#include <span>
#include <vector>

// What a voice plays: frames, each of one value or of a left and a right one.
class AudioSource {
public:
    // Music begins with a part that suits it: these are the numbers of the phrases that do. Without any, each does.
    // When it takes over from another piece, it begins at the same place of the phrase.
    struct Phrases {
        double length = 0;  // in frames; 0 when there are none
        std::vector<int> openings;
        std::vector<int> ends;  // for each phrase the one of the full end that takes over from it
        bool operator==(const Phrases&) const = default;
    };

    int rate = 0;
    int channels = 1;
    ptrdiff_t length = 0;  // in frames
    Phrases phrases;

    virtual ~AudioSource() = default;
    // Fills it with the frames from `start` on. Beyond its ends a loop goes round, and others are silent.
    void Read(ptrdiff_t start, bool isLoop, std::span<int16_t> to);
    // The same for a loop that has come to its full end, and goes round within it.
    void ReadEnd(ptrdiff_t start, std::span<int16_t> to);
    // Where to begin: with each opening in turn.
    double PlaceToBegin(int turn) const;
    // Where to begin when another sound, which has come to `position`, hands over: in step with it, and what has
    // openings with one of them.
    double PlaceAfter(const AudioSource& other, double position, int turn) const;
    // Where its full end is as far as it itself at `position`.
    double PlaceInEnd(double position) const;
    // Where it is by now when it has gone round within its full end.
    double PlaceRoundEnd(double position) const;

protected:
    // Frames that all lie between the ends.
    virtual void ReadWithin(ptrdiff_t start, std::span<int16_t> to) = 0;
    // The last frames fade over to what leads in to where it goes on, so that going round doesn't click.
    void FadeOver(std::span<int16_t> values, ptrdiff_t start, std::span<const int16_t> leadIn) const;

private:
    ptrdiff_t StartOfEnd() const;

    std::vector<int16_t> m_beforeEnd;  // from when it is first needed
};

// A sound that lies unpacked in memory. Any number of voices can play it.
class AudioSamples : public AudioSource {
public:
    AudioSamples(int rateHere, std::vector<int16_t> valuesHere, int channelsHere = 1);
    std::vector<int16_t> values;

protected:
    void ReadWithin(ptrdiff_t start, std::span<int16_t> to) override;
};
