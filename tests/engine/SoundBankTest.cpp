#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioEvent.h"
#include "engine/content/Pack.h"

namespace {
constexpr ptrdiff_t kEnd = 4000;  // frames that are looked at on each side of where a sound goes round

int LargestStep(const std::vector<int16_t>& values, ptrdiff_t from, ptrdiff_t to, int channels) {
    int largest = 0;
    for (ptrdiff_t i = from * channels; i < to * channels; ++i)
        largest = std::max(largest, std::abs(values[i] - values[i - channels]));
    return largest;
}

void ExpectGoesRound(AudioSource& source) {
    std::vector<int16_t> values(2 * kEnd * source.channels);
    source.Read(source.length - kEnd, true, values);
    const int usual = std::max(LargestStep(values, kEnd - 200, kEnd, source.channels),
                               LargestStep(values, kEnd + 1, kEnd + 200, source.channels));
    EXPECT_LE(LargestStep(values, kEnd, kEnd + 1, source.channels), usual);
}

void ExpectBeginsAndEnds(AudioSource& source) {
    std::vector<int16_t> values(source.length * source.channels);
    source.Read(0, false, values);
    auto [lowest, highest] = std::ranges::minmax(values);
    EXPECT_LT(std::max(-lowest, +highest), 32767);
    EXPECT_LT(std::abs(values.front()), 4000);
    EXPECT_LT(std::abs(values.back()), 400);
}
}  // namespace

TEST(SoundBankTest, NothingClicksOrClips) {
    Pack* bank = Pack::Open("SFX.bnk");
    ASSERT_TRUE(bank);
    for (const AudioEventList* list : bank->LoadEach<AudioEventList>()) {
        for (const Ref<AudioEvent>& event : list->Events) {
            for (const Ref<AudioClip>& clip : event->Sounds) {
                ASSERT_TRUE(clip) << event->Name;
                SCOPED_TRACE(event->Name + ": " + clip->Name());
                std::shared_ptr<AudioSource> source = clip->NewSource();
                ASSERT_GT(source->length, 500);
                event->Loop ? ExpectGoesRound(*source) : ExpectBeginsAndEnds(*source);
                if (event->Layer) EXPECT_FLOAT_EQ(event->Layer->Length(), clip->Length());
            }
        }
    }
}
