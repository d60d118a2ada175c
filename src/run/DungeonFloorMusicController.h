#pragma once
#include "engine/Core.h"
#include "run/DungeonFloorMusicControllerDungeonMusicState.h"

class Dungeon;
class RoomHandler;

// The music of a floor. It follows the rooms and their fights, until a boss or a scene takes over.
class DungeonFloorMusicController : public Component {
public:
    using DungeonMusicState = DungeonFloorMusicControllerDungeonMusicState;

    DungeonMusicState CurrentState() const { return m_currentState; }
    bool MusicOverridden() const { return m_overrideMusic; }
    // Not once the boss is beaten.
    bool ShouldPulseLightFX() const { return m_overrideMusic && !m_isVictoryState; }

    void EachFrameLate() override;
    void ResetForNewFloor(Dungeon* dungeon);
    void UpdateCoreMusicEvent();
    void ClearCoreMusicEventID();
    void NotifyEnteredNewRoom(RoomHandler* room);
    void NotifyRoomSuddenlyHasEnemies(RoomHandler* room);
    void NotifyRoomEnemiesCleared(const RoomHandler& room);

    void SwitchToState(DungeonMusicState targetState);
    void SwitchToActiveMusic(std::optional<DungeonMusicState> excludedState);
    void SwitchToBossMusic(const std::string& bossMusicString, GameObject* source);
    void EndBossMusic();  // with the victory's theme
    void EndBossMusicNoVictory();
    void SwitchToVictoryMusic();
    void EndVictoryMusic();
    void SwitchToVivodiTwo();
    void SwitchToEndTimesMusic();
    void SwitchToArcadeMusic();
    void StartArcadeGame();
    void SwitchToCustomMusic(const std::string& customMusicEvent, GameObject* source, bool useSwitch,
                             const std::string& switchEvent);

private:
    void PlayCoreMusic();
    void RestartCoreMusic();
    void PlayOfficeMusic(const RoomHandler& room);
    // False when the room has none of its own.
    bool PlayMusicOfRoom(const RoomHandler& room);
    void EnterFight();
    // Soon, unless whoever has come or gone only passed through.
    void SwitchToPlace(DungeonMusicState place);
    uint32_t Override(const std::string& musicEvent, GameObject* source);
    // What plays is right for now.
    void StopWaiting() { m_cooldownTimerRemaining = m_placeTimer = -1; }
    void FollowBoss();

    DungeonMusicState m_currentState = DungeonMusicState::FLOOR_INTRO;
    float m_cooldownTimerRemaining = -1;  // until the music calms down after a fight; negative when there was none
    DungeonMusicState m_place = DungeonMusicState::CALM;
    float m_placeTimer = -1;  // until its music begins; negative when that is decided
    float m_lastMusicChangeTime = 0;
    std::string m_cachedMusicEventCore;
    uint32_t m_coreMusicEventID = 0;  // what plays; 0 for nothing
    bool m_overrideMusic = false;
    std::string m_bossMusic;
    uint32_t m_bossMusicId = 0;
    bool m_isVictoryState = false;
    float m_changedToArcadeTimer = -1;
    float m_mostBossHealth = 0;  // of all bosses of the fight together
};
