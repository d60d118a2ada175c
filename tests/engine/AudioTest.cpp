#include "engine/audio/Audio.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/audio/AudioEvent.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/Mixer.h"

namespace {
constexpr int kRate = 22050;

std::string Wave(const std::vector<int16_t>& values) {
    auto number = [](uint32_t value, int size) { return std::string(reinterpret_cast<const char*>(&value), size); };
    auto size = static_cast<uint32_t>(values.size() * 2);
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(kRate, 4) +
           number(kRate * 2, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) +
           std::string(reinterpret_cast<const char*>(values.data()), size);
}

// A value held for so many seconds, so that what comes out is the gain.
Ref<AudioClip> Steady(float seconds, int16_t value = 16384) {
    std::vector<int16_t> values(static_cast<size_t>(seconds * kRate), value);
    return AudioClip::FromWave(Wave(values), "steady.wav");
}

// Makes the clips "brief" and "long".
class ClipReader : public FieldReader {
public:
    ClipReader() : FieldReader("events") {}
    Ref<Object> FindReference(const ClassInfo&, const Value& value) override {
        return Steady(value.AsText() == "brief" ? 0.1f : 1.0f);
    }
};

void AddEvents(std::string_view text) {
    auto list = New<AudioEventList>();
    ClipReader reader;
    ClassInfoOf<AudioEventList>.ReadFields(list.Get(), ParseYaml(text, "events"), reader);
    Audio::AddEvents(*list);
}

// How loud the end of the latest frame is on each side; one sound at full volume gives 1 in the middle.
Vector2 Loudness(int frames = 1) {
    RunFrames(frames);
    std::span<const float> sound = Audio::FrameSound();
    return Vector2(sound[sound.size() - 2], sound[sound.size() - 1]) * 2 * std::sqrt(2.0f);
}

#define EXPECT_LOUDNESS(expected, actual) EXPECT_NEAR((actual).x, expected, 0.01f)
}  // namespace

TEST(AudioTest, TellsWhenAnEventHasEnded) {
    AddEvents("Events: [{Name: Play_Shot, Sounds: [brief]}, {Name: Play_Empty_Event_01}]");
    std::vector<uint32_t> ended;
    auto note = [&](uint32_t id) { ended.push_back(id); };
    uint32_t shot = Audio::Post("play_SHOT", nullptr, note), empty = Audio::Post("Play_Empty_Event_01", nullptr, note);
    EXPECT_TRUE(shot != 0 && empty != 0 && shot != empty);
    EXPECT_EQ(Audio::Post("Play_Nothing", nullptr, note), 0u);
    EXPECT_FALSE(Audio::IsPlaying(0));
    EXPECT_LOUDNESS(1, Loudness());
    EXPECT_EQ(ended, std::vector{empty});
    EXPECT_TRUE(Audio::IsPlaying(shot));
    EXPECT_LOUDNESS(0, Loudness(10));
    RunFrames(5);
    EXPECT_EQ(ended, (std::vector{empty, shot}));
    EXPECT_FALSE(Audio::IsPlaying(shot));
}

TEST(AudioTest, SwitchesChooseTheSound) {
    AddEvents(R"(
Events:
  - {Name: Play_Shot, Volume: 0.1, Sounds: [brief]}
  - {Name: Play_Shot, Volume: 0.2, Sounds: [brief], Switch: WPN_Guns, Values: [Sack, Bow]}
  - {Name: Play_Shot, Volume: 0.4, Sounds: [brief], Switch: WPN_Guns, Values: [Rifle]}
)");
    GameObject* gun = GameObject::Create("Gun");
    struct {
        const char* ownValue;
        const char* generalValue;
        float loudness;
    } cases[] = {
        {"", "", 0.1f}, {"bow", "", 0.2f}, {"Rifle", "Bow", 0.4f}, {"", "Bow", 0.2f}, {"Unknown", "Bow", 0.1f}};
    for (const auto& [ownValue, generalValue, loudness] : cases) {
        Audio::SetSwitch("WPN_Guns", ownValue, gun);
        Audio::SetSwitch("WPN_Guns", generalValue, nullptr);
        Audio::Post("Play_Shot", gun);
        // Only what was set when it was posted counts.
        Audio::SetSwitch("WPN_Guns", "Rifle", gun);
        EXPECT_LOUDNESS(loudness, Loudness()) << ownValue << generalValue;
        Audio::StopAll();
        RunFrames(5);
    }
}

TEST(AudioTest, EventsStopOthers) {
    AddEvents(R"(
Events:
  - {Name: Play_Gun_Loop, Volume: 0.1, Loop: true, Sounds: [long]}
  - {Name: Play_Gun_Shot, Volume: 0.2, Sounds: [long]}
  - {Name: Play_Rain, Volume: 0.4, Loop: true, Sounds: [long]}
  - {Name: Stop_Loops, Stops: [Play_Gun_*], OnlyLoops: true}
  - {Name: Stop_Guns, Stops: [Play_Gun_*]}
  - {Name: Stop_All, Stops: ["*"], Everywhere: true}
)");
    GameObject* gun = GameObject::Create("Gun");
    for (const char* name : {"Play_Gun_Loop", "Play_Gun_Shot", "Play_Rain"}) Audio::Post(name, gun);
    EXPECT_LOUDNESS(0.7f, Loudness());
    Audio::Post("Stop_Guns", GameObject::Create("Other"));
    EXPECT_LOUDNESS(0.7f, Loudness(8));
    Audio::Post("Stop_Loops", gun);
    EXPECT_LOUDNESS(0.6f, Loudness(8));
    Audio::Post("Stop_Guns", gun);
    EXPECT_LOUDNESS(0.4f, Loudness(8));
    Audio::Post("Stop_All", nullptr);
    EXPECT_LOUDNESS(0, Loudness(8));
}

TEST(AudioTest, HearsWhereThingsAre) {
    AddEvents(R"(
Events:
  - {Name: Play_World, Loop: true, Range: 40, Sounds: [long]}
  - {Name: Play_Button, Bus: UI, Sounds: [brief]}
)");
    GameObject* ear = GameObject::Create("Ear");
    GameObject* bell = GameObject::Create("Bell");
    Audio::Post("Play_World", bell);
    bell->transform()->SetPosition({100, 0});
    EXPECT_LOUDNESS(1, Loudness());  // nobody listens yet
    ear->AddComponent<AudioListener>();
    EXPECT_LOUDNESS(0, Loudness(5));
    bell->transform()->SetPosition({8, 0});
    Vector2 right = Loudness(5);
    EXPECT_GT(right.y, 1.1f);
    EXPECT_LT(right.x, 0.8f);
    Audio::SetPanningRule(AudioPanningRule::HEADPHONES);
    EXPECT_LT(Loudness(5).y, right.y);
    bell->transform()->SetPosition({0, 20, 20});
    Vector2 far = Loudness(5);
    EXPECT_NEAR(far.x, far.y, 0.001f);
    EXPECT_LT(far.x, 0.3f);
    EXPECT_GT(far.x, 0.05f);
    ear->Destroy();
    EXPECT_LOUDNESS(1, Loudness(5));
    Audio::StopAll();
    RunFrames(5);
    Audio::Post("Play_Button", bell);
    EXPECT_LOUDNESS(1, Loudness());
}

TEST(AudioTest, LoopsEndWithTheirObjects) {
    AddEvents(R"(
Events:
  - {Name: Play_Flight, Volume: 0.1, Loop: true, Sounds: [long]}
  - {Name: Play_Impact, Volume: 0.2, Sounds: [long]}
  - {Name: Play_Boss_Theme, Volume: 0.4, Bus: MUS, Loop: true, Sounds: [long]}
)");
    for (bool isPooled : {true, false}) {
        GameObject* projectile = GameObject::Create("Projectile");
        for (const char* name : {"Play_Flight", "Play_Impact", "Play_Boss_Theme"}) Audio::Post(name, projectile);
        EXPECT_LOUDNESS(0.7f, Loudness());
        isPooled ? projectile->SetActive(false) : projectile->Destroy();
        EXPECT_LOUDNESS(0.6f, Loudness(20));
        EXPECT_LOUDNESS(0.4f, Loudness(60));
        Audio::StopAll();
        RunFrames(5);
    }
}

TEST(AudioTest, MusicGoesOverToItsNewState) {
    AddEvents(R"(
Events:
  - {Name: Play_Theme, Bus: MUS, Volume: 0.1, Loop: true, Sounds: [long]}
  - {Name: Play_Theme, Bus: MUS, Volume: 0.5, Loop: true, Sounds: [long], Switch: Music, Values: [Fight], FadeIn: 0.5}
  - {Name: Play_State_Calm, SetSwitch: Music, SetValue: Calm}
  - {Name: Play_State_Fight, SetSwitch: Music, SetValue: Fight}
)");
    bool hasEnded = false;
    uint32_t theme = Audio::Post("Play_Theme", nullptr, [&](uint32_t) { hasEnded = true; });
    Audio::Post("Play_State_Calm", nullptr);
    EXPECT_LOUDNESS(0.1f, Loudness(10));
    Audio::Post("Play_State_Fight", nullptr);
    float before = 0.1f;
    for (int i = 0; i < 30; ++i) {
        float now = Loudness().x;
        EXPECT_NEAR(now, before, 0.03f) << i;
        before = now;
    }
    EXPECT_LOUDNESS(0.5f, Loudness(5));
    EXPECT_TRUE(Audio::IsPlaying(theme));
    EXPECT_FALSE(hasEnded);
    Audio::StopAll();
    RunFrames(5);
    EXPECT_TRUE(hasEnded);
}

TEST(AudioTest, VolumesAndTheMixApplyToWholeBuses) {
    AddEvents(R"(
Events:
  - {Name: Play_Rain, Loop: true, Sounds: [long]}
  - {Name: Play_State_Volume_Lower_01, Mix: [{Bus: SFX, Volume: 0.5, Seconds: 0.1}]}
  - {Name: Stop_State_Volume_Lower_01, Mix: [{Bus: SFX, Seconds: 0.1}]}
)");
    Audio::Post("Play_Rain", nullptr);
    Audio::SetParameter("VOL_MUS", 0);
    EXPECT_LOUDNESS(1, Loudness(5));
    Audio::SetParameter("VOL_SFX", 50);
    EXPECT_LOUDNESS(0.25f, Loudness(5));
    Audio::Post("Play_State_Volume_Lower_01", nullptr);
    EXPECT_LOUDNESS(0.125f, Loudness(15));
    Audio::Post("Stop_State_Volume_Lower_01", nullptr);
    EXPECT_LOUDNESS(0.25f, Loudness(15));
}

TEST(AudioTest, TooManySoundsEndTheOldest) {
    AddEvents("Events: [{Name: Play_Shot, Limit: 3, Volume: 0.1, Sounds: [long]}]");
    uint32_t first = Audio::Post("Play_Shot", nullptr);
    for (int i = 0; i < 3; ++i) Audio::Post("Play_Shot", nullptr);
    EXPECT_LOUDNESS(0.3f, Loudness(5));
    EXPECT_FALSE(Audio::IsPlaying(first));
}

TEST(AudioTest, MixesWithoutClicksOrClipping) {
    // Ten whole waves, so that the end joins the start.
    std::vector<int16_t> wave(1000);
    for (size_t i = 0; i < wave.size(); ++i)
        wave[i] = static_cast<int16_t>(30000 * std::sin(static_cast<double>(i) * 2 * 3.14159265358979 / 100));
    auto samples = std::make_shared<AudioSamples>(AudioSamples{kRate, wave});
    Mixer mixer;
    std::vector<float> sound(2 * Mixer::kRate);
    mixer.SetVoices({{.id = 1, .samples = samples, .isLoop = true, .left = 0.5f, .right = 0.5f}});
    mixer.Mix(sound);
    for (size_t frame = 0; frame < sound.size() / 2; ++frame) {
        // Half the rate of the device: each wave lasts 200 frames.
        double expected = 0.5 * 30000 / 32768 * std::sin(static_cast<double>(frame) * 2 * 3.14159265358979 / 200);
        ASSERT_NEAR(sound[2 * frame], expected, 0.001) << frame;
    }
    std::vector<Voice> many;
    for (uint32_t id = 1; id <= 8; ++id)
        many.push_back({.id = id, .samples = samples, .isLoop = true, .left = 1, .right = 1});
    mixer.SetVoices(many);
    mixer.Mix(sound);
    EXPECT_LE(*std::ranges::max_element(sound), 1.0f);
    EXPECT_GT(*std::ranges::max_element(sound), 0.9f);
}

TEST(AudioTest, DamagedFilesAreRefused) {
    EXPECT_THROW(AudioClip::FromWave("RIFF????", "bad.wav"), DataError);
    EXPECT_THROW(AudioClip::FromVorbis("OggS????", "bad.ogg"), DataError);
}
