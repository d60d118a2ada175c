/*
 * Listens to the sounds in the bank as numbers and checks them against limits for clicks,
 * clipping, echo and loudness rules. Loops are judged at the place where they go round, other
 * sounds over their whole length. For the echo a made-up shot is sent through the room of each
 * floor and its loudness measured afterwards. The remaining test compares settings of the events
 * without reading any sound.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioEvent.h"
#include "engine/audio/AudioEventIndex.h"
#include "engine/audio/Mixer.h"
#include "engine/content/Pack.h"

namespace {
constexpr ptrdiff_t kEnd = 4000;  // frames that are looked at on each side of where a sound goes round

// Samples of the channels alternate, so the one before in the same channel lies channels places
// back. That is why from must be at least 1.
int LargestStep(const std::vector<int16_t>& values, ptrdiff_t from, ptrdiff_t to, int channels) {
    int largest = 0;
    for (ptrdiff_t i = from * channels; i < to * channels; ++i)
        largest = std::max(largest, std::abs(values[i] - values[i - channels]));
    return largest;
}

void ExpectGoesRound(AudioSource& source, bool isEnd) {
    // Reading starts kEnd frames before the end, which puts the seam exactly in the middle,
    // between frames kEnd - 1 and kEnd.
    std::vector<int16_t> values(2 * kEnd * source.channels);
    isEnd ? source.ReadEnd(source.length - kEnd, values) : source.Read(source.length - kEnd, true, values);
    // The usual step is taken from about 200 frames on both sides, leaving out the seam itself. A
    // seam is heard as a click when it jumps further than the sound does around it.
    const int usual = std::max(LargestStep(values, kEnd - 200, kEnd, source.channels),
                               LargestStep(values, kEnd + 1, kEnd + 200, source.channels));
    EXPECT_LE(LargestStep(values, kEnd, kEnd + 1, source.channels), usual);
}

void ExpectBeginsAndEnds(AudioSource& source) {
    std::vector<int16_t> values(source.length * source.channels);
    source.Read(0, false, values);
    auto [lowest, highest] = std::ranges::minmax(values);
    // The plus and minus turn both values into int, so that negating -32768 doesn't overflow and
    // max gets two equal types.
    EXPECT_LT(std::max(-lowest, +highest), 32767);
    EXPECT_LT(std::abs(values.front()), 4000);
    // A sound may begin with some force, up to about 12 percent of full scale, but has to end near
    // silence, within about 1 percent.
    EXPECT_LT(std::abs(values.back()), 400);
}

// The echo of a shot between two moments after it, in decibels against the shot itself.
float EchoOf(const AudioRoom& room, float from, float to) {
    constexpr float kShot = 0.12f, kDarkness = 0.87f;
    constexpr auto framesIn = [](float seconds) { return static_cast<size_t>(seconds * Mixer::kRate); };
    std::vector<float> heard(framesIn(1) * 2), echo(heard.size());
    // Mean square over a stretch of time. The factor 2 is for the two interleaved channels.
    const auto powerOf = [&](const std::vector<float>& sound, float begin, float end) {
        const auto part = std::span(sound).subspan(framesIn(begin) * 2, framesIn(end - begin) * 2);
        return std::inner_product(part.begin(), part.end(), part.begin(), 0.0f) / static_cast<float>(part.size());
    };
    // A fixed start makes the noise the same in each run, and unsigned arithmetic wraps round
    // without harm.
    uint32_t noise = 1;
    float value = 0;
    for (size_t i = 0; i < framesIn(kShot); ++i) {
        noise = noise * 1664525 + 1013904223;
        // Smoothing dulls the noise. Each input is at most about 0.107, and the sum can't pass
        // 0.107 / 0.13, about 0.83, so the shot stays below 1.
        value = value * kDarkness + static_cast<float>(static_cast<int32_t>(noise)) / 2e10f;
        heard[2 * i] = heard[2 * i + 1] = value;
    }
    RoomEcho walls;
    walls.SetRoom(room);
    std::vector<float> before(framesIn(3) * 2);  // until it is the room's
    walls.Add(before, before);
    walls.Add(heard, echo);
    // The small addend keeps the logarithm finite for a silent echo, which then counts as -120
    // decibels.
    return 10 * std::log10(powerOf(echo, from, to) / powerOf(heard, 0, kShot) + 1e-12f);
}
}  // namespace

// On the way down each floor sounds unlike the one before, and none as loud as the music.
TEST(SoundBankTest, AShotEndsDifferentlyOnEachFloor) {
    constexpr float kDifference = 6, kMusic = -7;  // decibels
    std::map<std::string, AudioRoom> rooms;
    for (const AudioEventList* list : Pack::Open("SFX.bnk")->LoadEach<AudioEventList>())
        for (const Ref<AudioEvent>& event : list->Events)
            if (event->Name == "Play_AMB_sewer_loop_01")
                rooms[event->Values.empty() ? "" : event->Values.front()] = event->Room;
    // Starting at 0 means that the first floor's echo must differ from the shot itself by more
    // than 6 decibels. After that each floor is compared with the one before, so the order of the
    // list matters.
    float last = 0;
    for (const char* floor : {"", "TOMBREL", "MINEVREL", "CATACOMBVREL", "FORGEVREL", "HELLVREL"}) {
        SCOPED_TRACE(floor);
        // Must come before the lookup, since rooms[floor] would add an empty room for a missing
        // name.
        ASSERT_TRUE(rooms.contains(floor));
        const float echo = EchoOf(rooms[floor], 0.3f, 0.5f);
        EXPECT_GT(std::abs(echo - last), kDifference) << echo;
        last = echo;
    }
    for (const auto& [floor, room] : rooms) EXPECT_LT(EchoOf(room, 0.12f, 0.3f), kMusic) << floor;
}

// What he fires is softer while something is fired at him, as all effects are that aren't urgent.
TEST(SoundBankTest, ShotsHushOthersOrYield) {
    // One of the three is enough. A shot that has priority 80 or more, hushes nothing and doesn't
    // yield fails.
    for (const AudioEventList* list : Pack::Open("SFX.bnk")->LoadEach<AudioEventList>())
        for (const Ref<AudioEvent>& event : list->Events)
            if (const std::string name = AudioEventIndex::Lower(event->Name);
                name.starts_with("play_wpn_") && name.find("_shot_") != std::string::npos)
                EXPECT_TRUE(event->Hushes < 1 || event->Yields > 0 || event->Priority < 80) << name;
}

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
                event->Loop ? ExpectGoesRound(*source, false) : ExpectBeginsAndEnds(*source);
                // An event has an end parameter exactly when its sound has endings to go with it;
                // the way into the ending is then checked like a loop.
                EXPECT_EQ(!event->EndParameter.empty(), !source->phrases.ends.empty());
                if (!event->EndParameter.empty()) ExpectGoesRound(*source, true);
            }
        }
    }
}
