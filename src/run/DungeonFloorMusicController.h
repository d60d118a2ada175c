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

    void ResetForNewFloor(Dungeon* dungeon);
    void UpdateCoreMusicEvent();
    void ClearCoreMusicEventID();
    void NotifyEnteredNewRoom(RoomHandler* room);
    void NotifyRoomSuddenlyHasEnemies(RoomHandler* room);
    void NotifyCurrentRoomEnemiesCleared();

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
    DungeonMusicState m_currentState = DungeonMusicState::FLOOR_INTRO;
    bool m_overrideMusic = false;
    bool m_isVictoryState = false;
};
