#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "dungeon/DungeonPlaceableBehaviour.h"

class DungeonData;
class PlayerController;

// The rat's maze. It stands in the first of eight rooms that look the same: whoever leaves one finds himself in the
// next, as if he had walked there, as long as he goes the way that the rat's letters tell. The first two mistakes lead
// to rooms from which the way begins anew, the third one into the trap. The host decides for both peers.
class RedudizaruzIvuMazeSystemController : public DungeonPlaceableBehaviour {
public:
    void ResetMaze();
    // The player is the one whom this peer moves.
    void HandleContinuance(PlayerController* cp, int newLivingRoomIndex);
    void HandleTemporaryFailure(PlayerController* cp);
    void HandleFailure(PlayerController* cp);
    void HandleVictory(PlayerController* cp);
    // The passage through which he seems to have come.
    void HandleNearestExitOcclusion(PlayerController* cp);

    bool IsActive() const { return m_mazeIsActive; }
    // Where it goes on from the room in which the player is; none before he is in the maze, and after it.
    std::optional<DungeonDataDirection> RightWay() const;

    void WhenStarted() override { StartRoutine(Begin()); }
    void EachFrame() override;

private:
    Routine Begin();
    void Initialize();
    void AddLivingRoom(RoomHandler* room);
    void JudgeExit(PlayerController* player);
    int NextRoom() const;
    static PlayerController* TrackedPlayer();
    // With the place that he has in his room.
    static void MoveTo(PlayerController* player, RoomHandler* target, IntVector2 offset = {});
    static void ProcessCell(const DungeonData& data, IntVector2 pos);

    std::vector<Ref<RoomHandler>> m_centralRoomSeries;  // the first one, five more on the way, and two wrong ones
    bool m_playerHasLeftEntrance = false;
    std::array<DungeonDataDirection, 6> m_currentSolution{};
    int m_currentTargetDirectionIndex = 0;
    int m_currentLivingRoomIndex = 0;
    int m_errors = 0;
    float m_lastJudgement = -1;
    bool m_mazeIsActive = false;
    bool m_isInitialized = false;
};
