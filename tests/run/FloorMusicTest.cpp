/*
 * Drives the music through rooms, fights and bosses and checks the state it reports or the sound
 * that comes out. The first test reads CurrentState() after a given number of frames, because
 * changes between rooms are delayed. The other two add events of their own to Audio before asking
 * for music; these hold constant values, so the sound of a frame tells what is playing.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "../combat/Arena.h"
#include "../engine/SteadySound.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossExplosions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioEvent.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/RunData.h"

using State = DungeonFloorMusicController::DungeonMusicState;

TEST(FloorMusicTest, FollowsTheRooms) {
    Audio::LoadBank("SFX.bnk");
    GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
    RunFrames();
    GameManager* manager = GameManager::Instance();
    DungeonFloorMusicController* music = manager->DungeonMusicController();
    RoomHandler* room = manager->Dungeon()->data->rooms.front();
    music->ResetForNewFloor(manager->Dungeon());
    EXPECT_EQ(music->CurrentState(), State::FLOOR_INTRO);
    const auto enter = [&](bool isShop, int frames) {
        room->IsShop = isShop;
        music->NotifyEnteredNewRoom(room);
        RunFrames(frames);
        return music->CurrentState();
    };
    // Shop music needs a stay of more than 110 and at most 130 frames. Leaving cancels the pending
    // change, which would otherwise come during the 60 frames of the second check.
    EXPECT_EQ(enter(true, 110), State::FLOOR_INTRO);  // somebody only passes through
    EXPECT_EQ(enter(false, 60), State::FLOOR_INTRO);
    EXPECT_EQ(enter(true, 130), State::SHOP);
    // Leaving a shop takes effect after more than 230 and at most 250 frames, and coming back in
    // time cancels it.
    EXPECT_EQ(enter(false, 230), State::SHOP);  // and is back soon
    EXPECT_EQ(enter(true, 60), State::SHOP);
    manager->Dungeon()->tileIndices.tilesetId = GlobalDungeonDataValidTilesets::FORGEVREL;
    EXPECT_EQ(enter(true, 250), State::CALM);  // no shop music there, but the old one ends

    music->SwitchToActiveMusic(State::ACTIVE_SIDE_A);
    EXPECT_EQ(music->CurrentState(), State::ACTIVE_SIDE_B);
    music->NotifyRoomEnemiesCleared(*room);
    // Once the enemies are gone, the active music goes on for at least 22 * 60 = 1320 frames and
    // has given way to CALM by 1380.
    RunFrames(22 * 60);
    EXPECT_EQ(music->CurrentState(), State::ACTIVE_SIDE_B);
    RunFrames(60);
    EXPECT_EQ(music->CurrentState(), State::CALM);

    music->SwitchToArcadeMusic();
    music->NotifyEnteredNewRoom(room);
    RunFrames(130);
    music->SwitchToArcadeMusic();
    // Directly after a call for arcade music another switch is ignored; eight frames later the
    // same call works.
    music->SwitchToState(State::CALM);
    EXPECT_EQ(music->CurrentState(), State::ARCADE);
    RunFrames(8);
    music->SwitchToState(State::CALM);
    EXPECT_EQ(music->CurrentState(), State::CALM);

    music->SwitchToBossMusic("Play_MUS_Boss_Theme_01", manager->gameObject());
    // While boss music overrides the floor's, this changes nothing, and the state stays CALM.
    music->SwitchToState(State::SECRET);
    EXPECT_EQ(music->CurrentState(), State::CALM);
    EXPECT_TRUE(music->ShouldPulseLightFX());
    music->EndBossMusic();
    EXPECT_FALSE(music->MusicOverridden());
}

class BossMusicTest : public Arena {};

TEST_F(BossMusicTest, BeginsWithItsFirstBarsOnceInARunAndGoesToItsEndWhenHeIsHalfBeaten) {
    constexpr int kPhrase = 10 * kRate;
    std::vector<int16_t> values;
    // Each stretch is twice as loud as the one before, so the ratio of two measurements tells
    // which phrases were heard.
    for (int16_t loudness : {2000, 4000, 8000}) values.insert(values.end(), kPhrase, loudness);
    auto theme = New<AudioEvent>();
    theme->Name = "Play_MUS_Boss_Test";
    theme->Loop = true;
    theme->Bus = AudioBus::MUS;
    theme->Sounds = {AudioClip::FromWave(Wave(values), "boss.wav")};
    // Phrases 0 and 1 are the usual course, and phrase 2 is the end that EndParameter calls for.
    theme->Sounds.front()->NewSource()->phrases = {kPhrase, {0, 1}, {2, 2, 2}};
    theme->EndParameter = "BOSS_Wounded";
    auto events = New<AudioEventList>();
    events->Events = {theme};
    Audio::AddEvents(*events);

    HealthHaver* boss = MakeEnemy({3, 0})->healthHaver();
    boss->bossHealthBar = HealthHaver::BossBarType::MainBar;
    auto loudness = [] {
        RunFrames(60);
        return Audio::FrameSound().back();
    };
    std::vector<float> heard;
    for (int fight = 0; fight < 3; ++fight) {
        if (fight == 2) GameManager::Instance()->RunData = New<RunData>();
        boss->FullHeal();
        // The second request must not pass for another fight, or the first fight would already
        // begin with phrase 1 and be as loud as the second.
        for (int ask = 0; ask < 2; ++ask)  // as when his entrance is skipped
            GameManager::Instance()->DungeonMusicController()->SwitchToBossMusic("Play_MUS_Boss_Test",
                                                                                 boss->gameObject());
        heard.push_back(loudness());
        boss->ForceSetCurrentHealth(boss->GetMaxHealth() * 0.4f);
        const float end = loudness();
        // The end has 8000, against 2000 in the first fight and 4000 in the second. The smallest
        // ratio is 2, hence the limit of 1.9.
        EXPECT_GT(end, 1.9f * heard.back());
        // At 60 frames a second these are 11 seconds, longer than a phrase of ten, so the end has
        // to repeat itself.
        RunFrames(11 * 60);  // however long he fights on
        EXPECT_NEAR(loudness(), end, 0.001f);
        Audio::StopAll();
        RunFrames(60);
    }
    EXPECT_NEAR(heard[1], 2 * heard[0], 0.001f);
    EXPECT_NEAR(heard[2], heard[0], 0.001f);
}

TEST_F(BossMusicTest, VictoryWaitsUntilNothingMoreComesOfHim) {
    auto tune = New<AudioEvent>();
    tune->Name = "Play_MUS_Victory_Theme_01";
    tune->Loop = true;
    tune->Bus = AudioBus::MUS;
    tune->Sounds = {Steady(1)};
    auto dying = New<AudioEvent>();
    dying->Name = "State_BOSS_Dying_on";
    dying->Mix = {{.Bus = AudioBus::MUS, .Holds = true}};
    auto events = New<AudioEventList>();
    events->Events = {tune, dying};
    Audio::AddEvents(*events);
    // It holds one value, around which the blast swings.
    auto isTuneHeard = [](int frames) {
        constexpr int kLast = 12;
        float sum = 0;
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            const auto& sound = Audio::FrameSound();
            // Only the last twelve frames count, so a tune that starts during the wait is still
            // found, and the swings of a blast even out.
            if (i >= frames - kLast) sum += std::accumulate(sound.begin(), sound.end(), 0.0f) / std::ssize(sound);
        }
        return sum / kLast > 0.02f;
    };

    for (const bool hasLastBlast : {true, false}) {
        HealthHaver* boss = MakeEnemy({3, 0})->healthHaver();
        // No frame runs between these two calls, so nothing of the tune gets out before it is
        // held.
        GameManager::Instance()->DungeonMusicController()->EndBossMusic();
        HoldVictoryTune(*boss);
        EXPECT_FALSE(isTuneHeard(120));
        // The wait ends with the last blast or with the boss being destroyed; without the second
        // way a boss who vanishes would keep the tune held.
        hasLastBlast ? SoundLastBlast(*boss) : boss->gameObject()->Destroy();
        EXPECT_TRUE(isTuneHeard(30));
        Audio::StopAll();
        RunFrames(60);
    }
}
