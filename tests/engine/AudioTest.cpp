/*
 * Checks the sound engine mostly from the outside: events written as YAML are registered, posted
 * or held on objects, frames are run, and the level of the mixed output is compared with the sum
 * of the volumes that should be audible. Most expected numbers are therefore sums, chosen so that
 * each event that is missing or sounds too long shows up in the total. Measuring runs frames
 * itself, so every expectation also moves time on, and the order of the lines is part of the
 * timing; sixty frames make a second. The remaining tests skip events and drive the mixer, the
 * samples and the clips directly, where exact values and places can be computed.
 */
#include "engine/audio/Audio.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "SteadySound.h"
#include "engine/audio/AudioEvent.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/audio/AudioRecord.h"
#include "engine/audio/HeldSound.h"
#include "engine/audio/Mixer.h"
#include "engine/content/Pack.h"
#include "engine/content/Yaml.h"
#include "engine/math/Mathf.h"

namespace {
// Of 1000 Hz, since bass is heard in the middle wherever it is.
std::vector<int16_t> Whistle(int rate, float seconds) {
    // The length is rounded down to whole samples, so a second at the given rate has exactly that
    // many values.
    std::vector<int16_t> values(static_cast<size_t>(static_cast<float>(rate) * seconds));
    // The sine runs through 1000 waves in as many samples as the rate has, and its peak of 16384
    // is half of the 16-bit range, which the mixer hears as 0.5.
    for (size_t i = 0; i < values.size(); ++i)
        values[i] =
            static_cast<int16_t>(16384 * std::sin(2000 * Mathf::PI * static_cast<float>(i) / static_cast<float>(rate)));
    return values;
}

// Makes the clips "brief", "long" and "whistle".
class ClipReader : public FieldReader {
public:
    ClipReader() : FieldReader("events") {}
    // Stands in for looking up a clip in the game's content. Only "whistle" and "brief" are told
    // apart; whatever else is named becomes a steady clip of one second, so a misspelt name in a
    // test's YAML doesn't fail here but gives a long sound.
    Ref<Object> FindReference(const ClassInfo&, const Value& value) override {
        if (value.AsText() == "whistle") return AudioClip::FromWave(Wave(Whistle(kRate, 1)), "whistle.wav");
        Ref<AudioClip> clip = Steady(value.AsText() == "brief" ? 0.1f : 1.0f);
        // The name is what AudioRecord reports later, and tests that compare the recorded clip
        // with "long" or "brief" rely on it.
        clip->SetName(std::string(value.AsText()));
        return clip;
    }
};

// Registers the events of a YAML text, with the clip names in it resolved by ClipReader. Has to
// come before the first measured frame of a test, because it also asks for the sound once.
void AddEvents(std::string_view text) {
    Audio::FrameSound();  // is mixed from now on
    auto list = New<AudioEventList>();
    ClipReader reader;
    ClassInfoOf<AudioEventList>.ReadFields(list.Get(), ParseYaml(text, "events"), reader);
    Audio::AddEvents(*list);
}

// How loud the end of the latest frame is on each side; one sound at full volume gives 1 in the middle.
Vector2 Loudness(int frames = 1) {
    RunFrames(frames);
    // The values alternate between left and right, so the last two are the final moment of the
    // frame. One moment is enough for steady clips, whose level doesn't swing as that of a wave
    // does.
    std::span<const float> sound = Audio::FrameSound();
    return Vector2(sound[sound.size() - 2], sound[sound.size() - 1]) * 2 * std::sqrt(2.0f);
}

// Likewise of a whistle: its peaks.
Vector2 LoudnessOfWhistle(int frames = 1) {
    // As a wave passes through zero, a single moment would tell nothing; the largest absolute
    // value on each side is taken instead. A frame holds many waves of 1000 Hz, so a peak is among
    // them.
    RunFrames(frames);
    std::span<const float> sound = Audio::FrameSound();
    Vector2 loudest;
    for (size_t i = 0; i < sound.size(); i += 2)
        loudest = {std::max(loudest.x, std::abs(sound[i])), std::max(loudest.y, std::abs(sound[i + 1]))};
    // The whistle's peak is 0.5, and a sound in the middle gets 1/√2 of it on each side: 0.5 ×
    // 0.707 × 2 × √2 = 1.
    return loudest * 2 * std::sqrt(2.0f);
}

// Has no behaviour of its own. HeldSound ties what it begins to a component, and this is the
// plainest one that can be disabled or destroyed along with its object.
class Puddle : public Component {};
CLASS(Puddle, Component);

// What lasts belongs to somebody.
void Hold(GameObject* object, const char* event) { HeldSound::Begin(object->AddComponent<Puddle>(), event); }

// Compares the left side only, so it suits sounds in the middle; where the sides may differ, tests
// look at x and y themselves. Being a macro, it reports the line of the test and lets a message be
// appended with <<.
#define EXPECT_LOUDNESS(expected, actual) EXPECT_NEAR((actual).x, expected, 0.01f)
}  // namespace

// Event names are matched without regard to case. An unknown event gives 0, which never counts as
// playing, while an event without sounds gets an id of its own and still reports its end.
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
    // The brief clip lasts 0.1 s, or 6 frames, so after 11 frames it is silent. Its end is only
    // expected to be reported after five more.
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
    // A value set on the object goes before the general one: with Rifle on the gun and Bow in
    // general, 0.4 is heard. This holds even if no event knows the object's value: Unknown isn't
    // replaced by the general Bow, but leads to the event without a switch, 0.1.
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
        // Each case has to start from silence, or the shot of the previous one would add to its
        // level.
        Audio::StopAll();
        RunFrames(5);
    }
}

// The volumes 0.1, 0.2 and 0.4 give a different sum for each combination, so the total tells which
// sounds are left. All is over within 33 frames, and up to the last stop the one-second shot can't
// have ended by itself.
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
    Audio::Post("Play_Gun_Shot", gun);
    for (const char* name : {"Play_Gun_Loop", "Play_Rain"}) Hold(gun, name);
    EXPECT_LOUDNESS(0.7f, Loudness());
    // A stop reaches only the sounds of the object it is posted on, so one posted on another
    // object changes nothing.
    Audio::Post("Stop_Guns", GameObject::Create("Other"));
    EXPECT_LOUDNESS(0.7f, Loudness(8));
    // OnlyLoops spares the shot although its name matches the pattern as well: 0.7 loses the
    // loop's 0.1 and no more.
    Audio::Post("Stop_Loops", gun);
    EXPECT_LOUDNESS(0.6f, Loudness(8));
    Audio::Post("Stop_Guns", gun);
    EXPECT_LOUDNESS(0.4f, Loudness(8));
    // Posted without an object, this still ends the rain on the gun, since Everywhere lifts the
    // restriction to one object.
    Audio::Post("Stop_All", nullptr);
    EXPECT_LOUDNESS(0, Loudness(8));
}

TEST(AudioTest, HearsWhereThingsAre) {
    AddEvents(R"(
Events:
  - {Name: Play_World, Loop: true, Range: 40, Sounds: [whistle]}
  - {Name: Play_Button, Bus: UI, Sounds: [brief]}
)");
    GameObject* ear = GameObject::Create("Ear");
    GameObject* bell = GameObject::Create("Bell");
    Hold(bell, "Play_World");
    bell->transform()->SetPosition({100, 0});
    EXPECT_LOUDNESS(1, LoudnessOfWhistle());  // nobody listens yet
    ear->AddComponent<AudioListener>();
    // The listener is at the origin and the bell 100 away, far beyond the range of 40.
    EXPECT_LOUDNESS(0, LoudnessOfWhistle(5));
    bell->transform()->SetPosition({8, 0});
    Vector2 right = LoudnessOfWhistle(5);
    EXPECT_GT(right.y, 1.1f);
    EXPECT_LT(right.x, 0.8f);
    Audio::SetPanningRule(AudioPanningRule::HEADPHONES);
    // With headphones the sides are kept less far apart, so the louder side gets quieter than
    // before.
    EXPECT_LT(LoudnessOfWhistle(5).y, right.y);
    // The offset is added to the object's position: 8 - 8 = 0, which puts the sound right where
    // the listener is.
    AudioEmitter::Of(*bell).Middle = {-8, 0};  // its place is its corner
    const Vector2 middle = LoudnessOfWhistle(5);
    EXPECT_NEAR(middle.x, middle.y, 0.001f);
    AudioEmitter::Of(*bell).Middle = {};
    // Only 24 counts, which is within the range of 40. With the depth of 70 the distance would be
    // 74, and nothing would be heard.
    bell->transform()->SetPosition({0, 24, 70});  // depth is no distance
    Vector2 far = LoudnessOfWhistle(5);
    EXPECT_NEAR(far.x, far.y, 0.001f);
    EXPECT_LT(far.x, 0.3f);
    EXPECT_GT(far.x, 0.05f);
    // Another one has the ears as long as he is there.
    GameObject* ring = GameObject::Create("Ring");
    ring->transform()->SetPosition({0, 20});
    ring->AddComponent<AudioListener>();
    // The newer listener is 4 away from the bell instead of 24. When he is destroyed, the former
    // one takes over again with the same level as before.
    EXPECT_GT(LoudnessOfWhistle(5).x, 0.6f);
    ring->Destroy();
    EXPECT_NEAR(LoudnessOfWhistle(5).x, far.x, 0.001f);
    ear->Destroy();
    EXPECT_LOUDNESS(1, LoudnessOfWhistle(5));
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
    // Switching an object off, as pools do, has to end its loops just as destroying it does.
    for (bool isPooled : {true, false}) {
        GameObject* projectile = GameObject::Create("Projectile");
        Hold(projectile, "Play_Flight");
        for (const char* name : {"Play_Impact", "Play_Boss_Theme"}) Audio::Post(name, projectile);
        EXPECT_LOUDNESS(0.7f, Loudness());
        isPooled ? projectile->SetActive(false) : projectile->Destroy();
        // Only the held loop of 0.1 stops with the object. The impact plays to its end, and 60
        // frames later just the music is left, which doesn't depend on the object it was posted
        // on.
        EXPECT_LOUDNESS(0.6f, Loudness(20));
        EXPECT_LOUDNESS(0.4f, Loudness(60));
        Audio::StopAll();
        RunFrames(40);
    }
}

// However a loop's cause ends, the loop does, too, and gives back what it has lowered. One cause sounds once.
TEST(AudioTest, WhatLastsEndsWithItsHolder) {
    AddEvents(R"(
Events:
  - {Name: Play_Acid, Volume: 0.2, Loop: true, Limit: 1, Sounds: [long]}
  - {Name: Stop_Acid, FadeOut: 0.1}
  - {Name: Play_Theme, Volume: 0.4, Bus: MUS, Loop: true, Sounds: [long]}
  - {Name: State_Quiet, Mix: [{Bus: MUS, Volume: 0.5, Seconds: 0.1}]}
)");
    Audio::Post("Play_Theme", nullptr);
    GameObject* hero = GameObject::Create("Hero");  // who lives on
    // Each entry is one way for a cause to end: properly, by its component, by its object's
    // deactivation or destruction, or by stopping everything. The last one stops the theme too and
    // has to post it again, so that the same level is expected for all.
    const std::function<void(Puddle&)> ways[] = {
        [](Puddle& puddle) {
            HeldSound::End(&puddle, "Play_Acid", "Stop_Acid");
            HeldSound::End(&puddle, "State_Quiet");
        },
        [](Puddle& puddle) { puddle.SetEnabled(false); },
        [](Puddle& puddle) { puddle.gameObject()->SetActive(false); },
        [](Puddle& puddle) { puddle.gameObject()->Destroy(); },
        [](Puddle&) { Audio::StopAll(), Audio::Post("Play_Theme", nullptr); },
    };
    for (const auto& end : ways) {
        auto* puddle = GameObject::Create("Acid")->AddComponent<Puddle>();
        auto* other = GameObject::Create("Acid")->AddComponent<Puddle>();
        // The sound is heard at the hero but belongs to the puddle, so the hero living on must not
        // keep it going. The first puddle begins twice, and Limit lets only one loop sound for all
        // of them.
        for (Puddle* each : {puddle, puddle, other}) HeldSound::Begin(each, "Play_Acid", hero);
        for (Puddle* each : {puddle, other}) HeldSound::Begin(each, "State_Quiet");
        // The acid's 0.2 and the theme at half of 0.4. Two puddles hold State_Quiet, but it lowers
        // the music once; lowering it twice would give 0.3.
        EXPECT_LOUDNESS(0.4f, Loudness(15));
        end(*puddle);
        end(*other);
        // The same number in another way: the acid is gone and the theme is back at its full 0.4.
        // Had either stayed behind, the sum would be 0.2 or 0.6.
        EXPECT_LOUDNESS(0.4f, Loudness(40));
        EXPECT_FALSE(HeldSound::IsOn(other, "Play_Acid"));
    }
    // An effect that loops is refused when posted without a holder, since nothing would ever end
    // it; music loops such as the theme may be posted directly.
    ExpectError("Nobody holds the sound 'Play_Acid'");
    EXPECT_EQ(Audio::Post("Play_Acid", hero), 0u);
}

TEST(AudioTest, EffectsHoldWithTheGame) {
    AddEvents(R"(
Events:
  - {Name: Play_Beam, Volume: 0.1, Loop: true, Sounds: [long]}
  - {Name: Play_Blast, Volume: 0.2, Sounds: [long]}
  - {Name: Play_Sample, Volume: 0.4, Sounds: [long]}
  - {Name: State_Held, Mix: [{Bus: SFX, Holds: true}]}
)");
    GameObject* gun = GameObject::Create("Gun");
    auto* menu = GameObject::Create("Menu")->AddComponent<Puddle>();
    Hold(gun, "Play_Beam");
    Audio::Post("Play_Blast", gun);
    EXPECT_LOUDNESS(0.3f, Loudness(10));
    HeldSound::Begin(menu, "State_Held");
    // The hold lasts 100 frames, longer than the whole blast. If the blast ran on silently, it
    // would be missing from the sum of 0.7 after the release.
    EXPECT_LOUDNESS(0, Loudness(100));
    Audio::Post("Play_Sample", menu->gameObject());  // what the menu itself lets one hear
    EXPECT_LOUDNESS(0.4f, Loudness(10));
    HeldSound::End(menu, "State_Held");
    EXPECT_LOUDNESS(0.7f, Loudness(10));  // the blast goes on from where it was
    // The blast has now had 10 frames before the hold and 70 after it, more than its 60, and the
    // sample is over as well. The beam is still held.
    EXPECT_LOUDNESS(0.1f, Loudness(60));
}

TEST(AudioTest, RoomsAnswerAndLargeThingsAreWide) {
    // One chirp at the left, in a room that is heard for 0.4 s.
    auto samples = std::make_shared<AudioSamples>(Mixer::kRate, Whistle(Mixer::kRate, 0.01f));
    // Sums the squares of one side between two times in seconds; side is 0 for left and 1 for
    // right, as the values alternate.
    auto energy = [](std::span<const float> sound, float from, float to, int side) {
        float sum = 0;
        for (auto i = static_cast<size_t>(from * Mixer::kRate); i < static_cast<size_t>(to * Mixer::kRate); ++i)
            sum += sound[2 * i + side] * sound[2 * i + side];
        return sum;
    };
    std::vector<float> sound(2 * Mixer::kRate);
    auto hear = [&](const AudioRoom& room, Voice voice) {
        Mixer mixer;
        mixer.SetRoom(room);
        // Half a second is mixed in the room before the voice comes, so that the chirp starts in a
        // mixer that already has its room. The second call to Mix overwrites this part.
        mixer.Mix(std::span(sound).first(2 * Mixer::kRate / 2));
        voice.id = 1;
        voice.source = samples;
        mixer.SetVoices({voice});
        mixer.Mix(sound);
    };
    hear({.Volume = 0.3f, .Seconds = 0.4f}, {.left = 0.5f, .right = 0.1f, .isInRoom = true});
    // The chirp itself is over after 0.01 s, so all that is measured here is the room. Its first
    // answers come from the side of the sound, while later ones reach the other side too.
    EXPECT_GT(energy(sound, 0.02f, 0.05f, 0), energy(sound, 0.02f, 0.05f, 1));
    EXPECT_GT(energy(sound, 0.1f, 0.2f, 1), 0.001f);
    EXPECT_LT(energy(sound, 0.6f, 1, 0), 1e-4f * energy(sound, 0.02f, 0.2f, 0));
    hear({.Volume = 0.3f, .Seconds = 0.4f}, {.left = 0.5f, .right = 0.1f});  // a menu's
    // Exactly zero, since a voice that isn't in the room must not feed it at all.
    EXPECT_EQ(energy(sound, 0.05f, 1, 0), 0);
    hear({}, {.left = 0.5f, .right = 0.5f, .width = 1});
    // Width has to make the sides differ without changing their sum, so that it cancels out when
    // both are played as one: 0.5 × (0.5 + 0.5) = 0.5, the same as without it.
    float apart = 0, joined = 0;
    for (size_t i = 0; i < sound.size(); i += 2) {
        apart += std::abs(sound[i] - sound[i + 1]);
        joined = std::max(joined, sound[i] + sound[i + 1]);
    }
    EXPECT_GT(apart, 100);
    EXPECT_NEAR(joined, 0.5f, 0.01f);
}

TEST(AudioTest, OnlyTheBassOfEffectsIsInTheMiddle) {
    // The quieter side against the louder one, of a tone at the left.
    auto shareOfRight = [](float hz) {
        std::vector<int16_t> tone(Mixer::kRate);
        for (size_t i = 0; i < tone.size(); ++i)
            tone[i] = static_cast<int16_t>(16000 * std::sin(2 * Mathf::PI * hz * static_cast<float>(i) / Mixer::kRate));
        Mixer mixer;
        // The right side gets no gain, so whatever is heard there has been moved by the mixer.
        mixer.SetVoices(
            {{.id = 1, .source = std::make_shared<AudioSamples>(Mixer::kRate, tone), .left = 0.5f, .isInRoom = true}});
        std::vector<float> sound(Mixer::kRate);
        mixer.Mix(sound);
        float left = 0, right = 0;
        // Only the second half is measured, after the onset of the tone. The index has to start at
        // an even value, or left and right would be swapped.
        for (size_t i = sound.size() / 2; i < sound.size(); i += 2) {
            left = std::max(left, std::abs(sound[i]));
            right = std::max(right, std::abs(sound[i + 1]));
        }
        return right / left;
    };
    EXPECT_GT(shareOfRight(60), 0.8f);
    EXPECT_LT(shareOfRight(2000), 0.2f);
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
    // The id stands for the event, not for the sound that plays: it survives the change from one
    // state's loop to the other's, and its end is reported only once, when the theme is really
    // stopped.
    uint32_t theme = Audio::Post("Play_Theme", nullptr, [&](uint32_t) { hasEnded = true; });
    Audio::Post("Play_State_Calm", nullptr);
    EXPECT_LOUDNESS(0.1f, Loudness(10));
    Audio::Post("Play_State_Fight", nullptr);
    float before = 0.1f;
    for (int i = 0; i < 30; ++i) {
        float now = Loudness().x;
        // From 0.1 to 0.5 in 30 frames is about 0.013 for each one. A gap between the two loops,
        // or a sudden start of the new one, would exceed 0.03.
        EXPECT_NEAR(now, before, 0.03f) << i;
        before = now;
    }
    EXPECT_LOUDNESS(0.5f, Loudness(5));
    EXPECT_TRUE(Audio::IsPlaying(theme));
    EXPECT_FALSE(hasEnded);
    Audio::StopAll();
    RunFrames(40);
    EXPECT_TRUE(hasEnded);
}

// Two fights running don't sound alike, whichever of its states the floor chooses for them.
TEST(AudioTest, PiecesTakeTurnsInAllStates) {
    const Ref<AudioClip> soft = Steady(1, 4096), loud = Steady(1);
    auto events = New<AudioEventList>();
    // Built directly instead of through YAML, because the clips here need levels of their own that
    // ClipReader doesn't offer.
    auto add = [&](const char* state, std::vector<Ref<AudioClip>> sounds) {
        auto event = New<AudioEvent>();
        event->Name = "Play_Floor";
        event->Bus = AudioBus::MUS;
        event->Loop = true;
        event->Switch = "Floor";
        event->Values = {state};
        event->Sounds = std::move(sounds);
        events->Events.push_back(event);
    };
    add("Calm", {Steady(1, 0)});
    // The soft clip is a quarter as loud as the other. B has them in reverse, so going by the
    // place in the list isn't enough: after soft and loud in A, the first of B would be loud
    // again.
    add("A", {soft, loud});
    add("B", {loud, soft});
    Audio::AddEvents(*events);

    Audio::SetSwitch("Floor", "Calm", nullptr);
    Audio::Post("Play_Floor", nullptr);
    float last = 0;
    for (const char* state : {"A", "A", "B", "B", "A"}) {
        // Each round goes through the silent Calm first, so that even A after A is a new entry
        // into that state and has to choose again.
        Audio::SetSwitch("Floor", "Calm", nullptr);
        RunFrames(5);
        Audio::SetSwitch("Floor", state, nullptr);
        const float now = Loudness(5).x;
        EXPECT_GT(std::abs(now - last), 0.2f) << state;
        last = now;
    }
}

TEST(AudioTest, VolumesAndTheMixApplyToWholeBuses) {
    AddEvents(R"(
Events:
  - {Name: Play_Rain, Loop: true, Sounds: [long]}
)");
    Hold(GameObject::Create("Cloud"), "Play_Rain");
    // The rain is an effect, so the volume of the music must not touch it. For effects, 50 gives
    // 0.25, the square of one half.
    Audio::SetParameter("VOL_MUS", 0);
    EXPECT_LOUDNESS(1, Loudness(5));
    Audio::SetParameter("VOL_SFX", 50);
    EXPECT_LOUDNESS(0.25f, Loudness(5));
}

TEST(AudioTest, TooManySoundsEndTheOldest) {
    AddEvents("Events: [{Name: Play_Shot, Limit: 3, Gap: 0, Volume: 0.1, Sounds: [long]}]");
    uint32_t first = Audio::Post("Play_Shot", nullptr);
    // Together with the first one this makes four posts for three places. Gap is 0, so that none
    // of them is dropped for coming at the same moment.
    for (int i = 0; i < 3; ++i) Audio::Post("Play_Shot", nullptr);
    EXPECT_LOUDNESS(0.3f, Loudness(5));
    EXPECT_FALSE(Audio::IsPlaying(first));
}

TEST(AudioTest, RingsOfBulletsAreOneSound) {
    AddEvents("Events: [{Name: Play_Shot, Gap: 0.07, Limit: 9, Volume: 0.1, Sounds: [long]}]");
    int ended = 0;
    for (int i = 0; i < 6; ++i) {
        Audio::Post("Play_Shot", nullptr, [&](uint32_t) { ++ended; });
        RunFrames();
    }
    // The posts come one frame apart. Those 1 to 4 frames after the first are within 0.07 s and
    // are dropped; the sixth, after 5 frames or 0.083 s, is heard. That makes two sounds, and four
    // ends reported at once.
    EXPECT_LOUDNESS(0.2f, Loudness());
    EXPECT_EQ(ended, 4);
    // Another one who fires is heard.
    GameObject* one = GameObject::Create("One");
    GameObject* other = GameObject::Create("Other");
    RunFrames(5);
    for (GameObject* shooter : {one, one, other, other}) {
        Audio::Post("Play_Shot", shooter);
        RunFrames(2);
    }
    // One and Other each add a sound, and the second post of each, 2 frames later, is dropped. The
    // two sounds from before are still playing: 0.2 + 0.2.
    EXPECT_LOUDNESS(0.4f, Loudness());
}

// Who is hit all the time doesn't cry each time, also when others are hit between.
TEST(AudioTest, EachHasAGapOfHisOwn) {
    AddEvents("Events: [{Name: Play_Cry, Gap: 0.3, Limit: 9, Volume: 0.1, Sounds: [long]}]");
    GameObject* one = GameObject::Create("One");
    GameObject* other = GameObject::Create("Other");
    for (int i = 0; i < 3; ++i)
        for (GameObject* crying : {one, other}) {
            Audio::Post("Play_Cry", crying);
            RunFrames(2);
        }
    // Each cries at intervals of 4 frames, well within 0.3 s, so only the first cry of each
    // counts. By the next post, 20 frames or 0.33 s have passed since the first one, and it is
    // heard again.
    EXPECT_LOUDNESS(0.2f, Loudness(8));
    Audio::Post("Play_Cry", one);
    EXPECT_LOUDNESS(0.3f, Loudness(5));
}

// However many shots it has; it goes on for as long as they do, and no longer.
TEST(AudioTest, AVolleySoundsAsOne) {
    AddEvents("Events: [{Name: Play_Shot, Hushes: 0.5, Sounds: [brief], Volley: [long]}]");
    GameObject* one = GameObject::Create("One");
    // Counts the posts that led to a clip. The record is read right after the frame of the shot,
    // because it covers only the latest frame.
    auto fire = [&](GameObject* shooter, int shots, int framesBetween) {
        int heard = 0;
        for (int i = 0; i < shots; ++i) {
            Audio::Post("Play_Shot", shooter);
            RunFrames();
            for (const PostedSound& sound : AudioRecord::LastFrame()) heard += !sound.clip.empty();
            RunFrames(framesBetween - 1);
        }
        return heard;
    };
    struct {
        int shots, framesBetween, heard;
    } volleys[] = {{1, 1, 1}, {3, 4, 1}, {40, 4, 4}, {3, 25, 3}};
    for (const auto& [shots, framesBetween, heard] : volleys) {
        SCOPED_TRACE(Format("{0} shots, every {1} frames", shots, framesBetween));
        EXPECT_EQ(fire(one, shots, framesBetween), heard);
        // Forty shots take 160 frames, longer than any one clip here, so the sound must have been
        // renewed on the way to be still there at the end.
        if (framesBetween == 4 && shots > 3) EXPECT_GT(Loudness().x, 0.5f);
        RunFrames(30);
        EXPECT_LOUDNESS(0, Loudness());
    }
    // Whoever begins is heard, though another one fires on.
    fire(one, 20, 4);
    EXPECT_EQ(fire(GameObject::Create("Other"), 1, 1), 1);
}

// Sixteen strokes, one soon after the other, have a beat.
TEST(AudioTest, ARowOfVolleysHasABeat) {
    AddEvents("Events: [{Name: Play_Stomp, Hushes: 0.5, Volume: 0.1, Gap: 0.3, Sounds: [brief]}]");
    GameObject* one = GameObject::Create("One");
    // The strokes are 23 frames or 0.38 s apart, just more than the Gap of 0.3, so none is dropped
    // and only their levels differ. The brief clip is measured in its third frame.
    const auto stomp = [&](int framesSince) {
        RunFrames(framesSince);
        Audio::Post("Play_Stomp", one);
        RunFrames(2);
        return Loudness(1).x;
    };
    const float first = stomp(1), second = stomp(20), third = stomp(20);
    EXPECT_LT(second, 0.8f * first);
    EXPECT_GT(third, 1.1f * second);
    EXPECT_NEAR(stomp(60), first, 0.1f * first);  // after a pause it is news again
}

// Blasts don't add up, and what leads to an end grows.
TEST(AudioTest, FurtherOnesAreSofterOrLouder) {
    AddEvents(R"(
Events:
  - {Name: Play_Blast, Further: -6, Volume: 0.4, Sounds: [brief]}
  - {Name: Play_Burst, Further: 6, Volume: 0.05, Sounds: [brief]}
)");
    const auto hear = [](const char* event, int framesSince) {
        RunFrames(framesSince);
        Audio::Post(event, nullptr);
        return Loudness();
    };
    constexpr int kSoon = 15, kPause = 70;
    // -6 dB is about half. The level halves three times, from 0.4 to 0.05, and then stays there
    // instead of fading away altogether.
    for (float volume : {0.4f, 0.2f, 0.1f, 0.05f, 0.05f}) EXPECT_LOUDNESS(volume, hear("Play_Blast", kSoon));
    // After a pause of 70 frames the count starts anew, so the next one has its full level.
    EXPECT_LOUDNESS(0.4f, hear("Play_Blast", kPause));
    for (float volume : {0.05f, 0.1f, 0.2f}) EXPECT_LOUDNESS(volume, hear("Play_Burst", kSoon));
    EXPECT_LOUDNESS(0.05f, hear("Play_Burst", kPause));
}

TEST(AudioTest, WhoHasJustHeardItIsOnlyReminded) {
    AddEvents("Events: [{Name: Play_Warning, Hushes: 0.5, Sounds: [long], Again: [brief]}]");
    GameObject* one = GameObject::Create("One");
    GameObject* other = GameObject::Create("Other");
    // Returns the clip that was chosen for the warning, so it relies on the post having left an
    // entry in the record.
    const auto warn = [](GameObject* boss, int framesSince) {
        RunFrames(framesSince);
        Audio::Post("Play_Warning", boss);
        RunFrames();
        return AudioRecord::LastFrame().front().clip;
    };
    EXPECT_EQ(warn(one, 1), "long");
    EXPECT_EQ(warn(one, 100), "brief");
    // It is the players who have heard the warning, so it counts for another boss, too. Only after
    // 200 frames without one is the whole of it played again.
    EXPECT_EQ(warn(other, 100), "brief");
    EXPECT_EQ(warn(one, 200), "long");
}

TEST(AudioTest, WhatSaysLittleYieldsToWhatPlayersMustHear) {
    AddEvents(R"(
Events:
  - {Name: Play_Clatter, Yields: 1, Volume: 0.4, Loop: true, Sounds: [long]}
  - {Name: Play_Shot, Yields: 0.5, Volume: 0.2, Loop: true, Sounds: [long]}
  - {Name: Play_Warning, Hushes: 0.25, Volume: 0.1, Range: 40, Sounds: [brief]}
)");
    GameObject* guard = GameObject::Create("Guard");
    for (const char* name : {"Play_Clatter", "Play_Shot"}) Hold(GameObject::Create(name), name);
    EXPECT_LOUDNESS(0.6f, Loudness(5));
    Audio::Post("Play_Warning", guard);
    // What yields is lowered by Hushes to the power of Yields: the clatter to 0.4 × 0.25 = 0.1 and
    // the shot to 0.2 × √0.25 = 0.1. With the warning's own 0.1 that makes 0.3.
    EXPECT_LOUDNESS(0.3f, Loudness(5));
    EXPECT_LOUDNESS(0.6f, Loudness(40));
    GameObject::Create("Ear")->AddComponent<AudioListener>();
    guard->transform()->SetPosition({60, 0});  // too far away to matter
    Audio::Post("Play_Warning", guard);
    EXPECT_LOUDNESS(0.6f, Loudness(5));
}

TEST(AudioTest, MusicOpensLoudAndStepsBackFromNews) {
    // The volley has volume 0, so the music alone is measured while the volley still makes it step
    // back.
    AddEvents(R"(
Events:
  - {Name: Play_Band, Bus: MUS, Loop: true, Fanfare: 2, Sounds: [long]}
  - {Name: Play_Volley, Hushes: 0.5, Volume: 0, Sounds: [long]}
  - {Name: Play_Blast, Mix: [{Bus: MUS, Volume: 0.6, Seconds: 0.03, Back: 9}]}
  - {Name: State_Held, Mix: [{Bus: SFX, Holds: true}]}
)");
    Audio::Post("Play_Band", nullptr);
    EXPECT_LOUDNESS(2, Loudness(6 * 60));
    EXPECT_LOUDNESS(1, Loudness(6 * 60));
    Audio::Post("Play_Volley", nullptr);
    for (int i = 0; i < 2; ++i) EXPECT_LOUDNESS(0.68f, Loudness(20));
    EXPECT_LOUDNESS(1, Loudness(22));  // while it still sounds
    RunFrames(20);
    Audio::Post("Play_Volley", nullptr);
    EXPECT_LOUDNESS(0.68f, Loudness(20));
    Hold(GameObject::Create("Menu"), "State_Held");
    // The volley is held together with the effects, and what can't be heard must not keep the
    // music down.
    EXPECT_LOUDNESS(1, Loudness(30));
    Audio::Post("Play_Blast", nullptr);
    Audio::Post("Play_Volley", nullptr);
    // Both together would give 0.6 × 0.68 = 0.41; the blast alone leaves about 0.6.
    EXPECT_GT(Loudness(20).x, 0.55f) << "what has stepped back makes no room besides";
}

TEST(AudioTest, ALoopSettlesWhenItIsNoNewsAnyMore) {
    AddEvents("Events: [{Name: Play_Hiss, Loop: true, Volume: 0.4, Settles: 0.5, Sounds: [long]}]");
    Hold(GameObject::Create("Pool"), "Play_Hiss");
    EXPECT_LOUDNESS(0.4f, Loudness(60));
    EXPECT_LOUDNESS(0.2f, Loudness(240));
}

// The hits of a ray, but not those of a gun.
TEST(AudioTest, WhatComesTenTimesASecondSettles) {
    AddEvents("Events: [{Name: Play_Hit, Volume: 0.4, Settles: 0.5, Sounds: [brief]}]");
    // Posts 10 frames apart keep their level, while those 6 frames apart, ten in a second, sink to
    // half of it.
    for (const auto& [pause, loudness] : {std::pair(10, 0.4f), {6, 0.2f}}) {
        for (int i = 0; i < 30; ++i) {
            Audio::Post("Play_Hit", nullptr);
            RunFrames(pause);
        }
        Audio::Post("Play_Hit", nullptr);
        EXPECT_LOUDNESS(loudness, Loudness()) << pause;
    }
}

TEST(AudioTest, WhatIsNearSurroundsTheListener) {
    AddEvents("Events: [{Name: Play_Call, Sounds: [whistle]}]");
    GameObject::Create("Ear")->AddComponent<AudioListener>();
    GameObject* caller = GameObject::Create("Caller");
    // What the sides add to the middle.
    for (const auto& [way, sides] : {std::pair(0.0f, 0.16f), std::pair(4.0f, 0.04f), std::pair(9.0f, 0.0f)}) {
        caller->transform()->SetPosition({0, way});
        Audio::Post("Play_Call", caller);
        // The squares of both sides are added and halved, which gives 1 for a plain sound in the
        // middle. What comes on top shrinks from 0.16 right at the listener to 0.04 at a distance
        // of 4 and is gone at 9.
        EXPECT_NEAR(LoudnessOfWhistle(4).SqrMagnitude() / 2, 1 + sides, 0.025f) << way;
        Audio::StopAll();
        RunFrames(5);
    }
}

TEST(AudioTest, MakesRoomForAMoment) {
    AddEvents(R"(
Events:
  - {Name: Play_Theme, Loop: true, Sounds: [long]}
  - {Name: Play_Hurt, Mix: [{Bus: SFX, Volume: 0.5, Seconds: 0.03, Back: 0.5}]}
  - {Name: State_Pause, Mix: [{Bus: SFX, Volume: 0.4, Seconds: 0.03}]}
)");
    GameObject* band = GameObject::Create("Band");
    Hold(band, "Play_Theme");
    Audio::Post("Play_Hurt", nullptr);
    // The dip is reached within 0.03 s, about 2 frames, and goes back over 0.5 s, so after 40
    // frames in all nothing of it is left.
    EXPECT_LT(Loudness(4).x, 0.6f);
    EXPECT_LOUDNESS(1, Loudness(36));
    Audio::Post("Play_Hurt", nullptr);
    Hold(band, "State_Pause");
    // The hurt's way back to 1 must not lift the level that the pause still holds at 0.4.
    EXPECT_LOUDNESS(0.4f, Loudness(40));
}

TEST(AudioTest, AnOpeningWaitsForRoom) {
    AddEvents(R"(
Events:
  - {Name: Play_Victory, Bus: MUS, WaitsForRoom: true, Sounds: [long]}
  - {Name: Play_Blow, Mix: [{Bus: MUS, Volume: 0.5, Seconds: 0.03, Back: 0.5}]}
  - {Name: State_Dying, Mix: [{Bus: MUS, Holds: true}]}
)");
    auto* boss = GameObject::Create("Boss")->AddComponent<Puddle>();
    Audio::Post("Play_Blow", nullptr);
    Audio::Post("Play_Victory", nullptr);
    HeldSound::Begin(boss, "State_Dying");
    // The blow would have been over by now; it is the hold that keeps the victory waiting.
    EXPECT_LOUDNESS(0, Loudness(60));
    HeldSound::End(boss, "State_Dying");
    Audio::Post("Play_Blow", nullptr);
    // The second blow comes before the piece could start, so it waits on, silent rather than at
    // half level. It begins when the blow's 0.5 s are over, and then at full level.
    EXPECT_LOUDNESS(0, Loudness(20));
    EXPECT_LOUDNESS(1, Loudness(20));
    Audio::Post("Play_Blow", nullptr);  // goes on, as any other
    EXPECT_NEAR(Loudness(3).x, 0.5f, 0.05f);
}

TEST(AudioTest, APieceThatPlaysAlreadyGoesOn) {
    AddEvents(R"(
Events:
  - {Name: Play_Title, Bus: MUS, Loop: true, Sounds: [long], Stops: ["*"], Everywhere: true, FadeOut: 0.8}
)");
    Audio::Post("Play_Title", nullptr);
    float before = Loudness(5).x;
    Audio::Post("Play_Title", nullptr);
    // The event stops everything, itself included, so posting it again could end or restart the
    // piece. An unchanged level in each frame shows that it did neither.
    for (int i = 0; i < 10; ++i) EXPECT_NEAR(Loudness().x, before, 0.01f) << i;
    // Also when all was stopped for a change of scenes: a new one would begin at its full level.
    Audio::StopAll();
    RunFrames(4);
    Audio::Post("Play_Title", nullptr);
    // Four frames into the fade the level has begun to sink. The post has to pick up the piece
    // from there and bring it back, so just after it the level is still below the full one.
    EXPECT_LT(Loudness().x, before * 0.95f);
    EXPECT_NEAR(Loudness(30).x, before, 0.01f);
}

TEST(AudioTest, MixesWithoutClicksOrClipping) {
    // Ten whole waves, so that the end joins the start.
    std::vector<int16_t> wave(1000);
    for (size_t i = 0; i < wave.size(); ++i)
        wave[i] = static_cast<int16_t>(30000 * std::sin(static_cast<double>(i) * 2 * 3.14159265358979 / 100));
    auto samples = std::make_shared<AudioSamples>(kRate, wave);
    Mixer mixer;
    std::vector<float> sound(2 * Mixer::kRate);
    mixer.SetVoices({{.id = 1, .source = samples, .isLoop = true, .left = 0.5f, .right = 0.5f}});
    mixer.Mix(sound);
    for (size_t frame = 0; frame < sound.size() / 2; ++frame) {
        // Half the rate of the device: each wave lasts 200 frames.
        double expected = 0.5 * 30000 / 32768 * std::sin(static_cast<double>(frame) * 2 * 3.14159265358979 / 200);
        ASSERT_NEAR(sound[2 * frame], expected, 0.001) << frame;
    }
    std::vector<Voice> many;
    for (uint32_t id = 1; id <= 8; ++id)
        many.push_back({.id = id, .source = samples, .isLoop = true, .left = 1, .right = 1});
    mixer.SetVoices(many);
    mixer.Mix(sound);
    // Eight voices with peaks of 0.92 would add up to more than 7. The limit lies near 0.89, which
    // is 1 dB below 1, and the second bound makes sure that no more is taken away than needed.
    EXPECT_LE(*std::ranges::max_element(sound), 0.9f);  // leaves 1 dB for what lies between two values
    EXPECT_GT(*std::ranges::max_element(sound), 0.85f);

    // Its peaks lie between two values, and are 3 dB louder than both.
    for (size_t i = 0; i < wave.size(); ++i) wave[i] = i % 4 < 2 ? 30000 : -30000;
    mixer.SetVoices({{.id = 9,
                      .source = std::make_shared<AudioSamples>(Mixer::kRate, wave),
                      .isLoop = true,
                      .left = 1,
                      .right = 1}});
    mixer.Mix(sound);
    // Mixed twice, so that only the second after the change of voices is measured.
    mixer.Mix(sound);
    EXPECT_LT(*std::ranges::max_element(sound) * std::sqrt(2.0f), 0.89f);
}

TEST(AudioTest, StereoKeepsItsSides) {
    // Two channels, one value of each in turn. Each gain applies to its own channel: 0.25 × 1 on
    // the left and -0.5 × 0.5 on the right.
    auto samples = std::make_shared<AudioSamples>(Mixer::kRate, std::vector<int16_t>{8192, -16384, 8192, -16384}, 2);
    Mixer mixer;
    std::vector<float> sound(200);
    mixer.SetVoices({{.id = 1, .source = samples, .isLoop = true, .left = 1, .right = 0.5f}});
    mixer.Mix(sound);
    for (size_t i = 0; i < sound.size(); i += 2) {
        EXPECT_NEAR(sound[i], 0.25f, 0.001f);
        EXPECT_NEAR(sound[i + 1], -0.25f, 0.001f);
    }
}

TEST(AudioTest, MusicTakesOverWhereThePhraseIs) {
    // The first number is the length of a phrase in samples; the list names the phrases where the
    // piece may open. With turn 1, fight opens at phrase 2, sample 200, and the 30 samples already
    // played of the current phrase are added: 230.
    const AudioSource::Phrases calm{100, {}}, fight{100, {0, 2, 5}}, shop{80, {}};
    struct {
        AudioSource::Phrases from, to;
        double position, expected;
    } cases[] = {
        {calm, fight, 30, 230},    // with its opening, wherever the other one is
        {calm, fight, 2130, 230},  //
        {fight, calm, 730, 330},   // shorter, but in step
        {calm, shop, 130, 0},      // another tempo
        {shop, fight, 130, 200},   //
        {{}, {}, 930, 130},        // sounds without phrases
    };
    for (const auto& [from, to, position, expected] : cases) {
        AudioSamples one(100, std::vector<int16_t>(400)), other(100, std::vector<int16_t>(800));
        one.phrases = from;
        other.phrases = to;
        if (to == calm) other.length = 400;
        EXPECT_EQ(other.PlaceAfter(one, position, 1), expected) << position;
    }
}

TEST(AudioTest, MusicBeginsWithItsOpeningsAndHasAFullEnd) {
    AudioSamples music(100, std::vector<int16_t>(600));
    EXPECT_EQ(music.PlaceToBegin(1), 0);
    EXPECT_EQ(music.PlaceInEnd(730), 130);
    // The third list names for each of the six phrases the one in the ending that fits it. Place
    // 230 is 30 into phrase 2, whose entry is 5: 530.
    music.phrases = {100, {0, 3}, {4, 4, 5, 4, 4, 5}};
    const double begins[] = {0, 300, 0};
    for (int turn = 0; turn < 3; ++turn) EXPECT_EQ(music.PlaceToBegin(turn), begins[turn]);
    EXPECT_EQ(music.PlaceInEnd(230), 530);
    // A position that counts on over several rounds is first taken back into the piece: 930 - 600
    // = 330, phrase 3, entry 4, so 430.
    EXPECT_EQ(music.PlaceInEnd(930), 430);  // loops count on
    EXPECT_EQ(music.PlaceRoundEnd(599), 599);
    // Places before the end stay as they are. Past it the piece doesn't start over but goes on in
    // its ending: 610 is 10 into phrase 0, entry 4, so 410.
    EXPECT_EQ(music.PlaceRoundEnd(610), 410);
}

// Whoever reads a long sound here and there gets what he would have got in one go, also where it goes round.
TEST(AudioTest, LongSoundsAreUnpackedAnywhere) {
    auto* title = Pack::Open("SFX.bnk")->Load<AudioClip>("title");
    ASSERT_TRUE(title);
    // Each source keeps its own state of unpacking, so reading here and there in one must not
    // disturb the other.
    std::shared_ptr<AudioSource> source = title->NewSource(), other = title->NewSource();
    ASSERT_NE(source, other);
    ASSERT_EQ(source->channels, 2);
    std::vector<int16_t> whole(source->length * 2);
    source->Read(0, false, whole);
    std::vector<int16_t> part(2 * 900);
    // The order matters: the second start lies 5 frames before the end of the first read, the
    // third goes round after 400 of its 900 frames, and the last two jump back.
    for (ptrdiff_t start :
         {ptrdiff_t{100'000}, ptrdiff_t{100'895}, source->length - 400, ptrdiff_t{497}, ptrdiff_t{7}}) {
        other->Read(start, true, part);
        for (size_t i = 0; i < part.size(); ++i)
            ASSERT_EQ(part[i], whole[(2 * start + i) % whole.size()]) << start << " " << i;
    }
    // Without looping, what lies past the end is filled with silence; the buffer still holds
    // values from before, so it has to be written.
    source->Read(source->length - 400, false, part);
    EXPECT_EQ(part.back(), 0);
}

// Both have the first letters of their format but nothing valid after them, and have to throw
// instead of giving an empty clip.
TEST(AudioTest, DamagedFilesAreRefused) {
    EXPECT_THROW(AudioClip::FromWave("RIFF????", "bad.wav"), DataError);
    EXPECT_THROW(AudioClip::FromVorbis("OggS????", "bad.ogg"), DataError);
}
