#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioEvent.h"
#include "engine/content/Pack.h"

namespace {
// How far the sound jumps from one value to the next.
int Step(const std::vector<int16_t>& values, size_t to) {
    return std::abs(values[to % values.size()] - values[(to + values.size() - 1) % values.size()]);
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
                AudioClip::Samples samples = clip->GetSamples();
                const std::vector<int16_t>& values = samples->values;
                ASSERT_GT(values.size(), 500u);
                auto [lowest, highest] = std::ranges::minmax(values);
                EXPECT_LT(std::max(-lowest, +highest), 32767);
                if (!event->Loop) {
                    EXPECT_LT(std::abs(values.front()), 4000);
                    EXPECT_LT(std::abs(values.back()), 400);
                    continue;
                }
                int usual = 0;
                for (size_t i = 1; i < 200; ++i)
                    usual = std::max({usual, Step(values, i), Step(values, values.size() - i)});
                EXPECT_LE(Step(values, 0), usual);
            }
        }
    }
}
