#pragma once
#include <deque>

#include "net/NetProcess.h"

class RoomHandler;

// A change of level, as the host tells it.
struct LevelChange {
    std::string level;
    int seed = 0;
    std::string flowPath;    // empty for the level's own
    std::vector<int> flags;  // those that are set in the host's save, TombrelFlags
    int gameMode = 0;        // a GameManagerGameMode
    bool isFirstFloor = false;
    int bossrushLevel = 0;
    int challengeLevel = 0;  // of the weekly challenge, 0 elsewhere
    int nextLevel = 0;       // where the run leads on, which a side floor alone doesn't say
    int count = 0;           // which of the host's floors it is: he may lead back to the one on which both are
};

// Takes both peers to the same level: the host decides, the other peer follows and builds the floor from the same seed.
// So both number its rooms alike.
class NetLevelSyncProcess : public NetProcessOf<NetLevelSyncProcess> {
public:
    void SendChangeLevel(const std::string& level, int seed, const std::string& flowPath, int bossrushLevel);
    void RequestLevelSyncInfo(uint64_t clientId) { reqLevelList.push_back(clientId); }
    void FollowServerSwitchLevel(const LevelChange& change);
    // Of the host, to whoever has loaded the floor: the enemies and all else that the host alone makes are there too.
    static FreeRoutine TellThatAllIsThere(uint64_t clientId);
    // He has all those things: what else he must know of the floor comes now.
    static inline Event<void(uint64_t clientId)> OnFloorTold;
    void NoteThatAllIsThere(int count) { m_lacksThings = m_lacksThings && count != m_count; }
    // 0 before a change was sent or received.
    int GetLevelSeed() const { return targetSeed; }
    // Whether the next one is the same floor once more: asked when it begins.
    bool IsFloorRepeated() { return std::exchange(m_isFloorRepeated, false); }

    // How often the seeded generator was asked since its last seed.
    void ClearRandomTimes() { randomTimes = 0; }
    void RandomTimes(float) { ++randomTimes; }
    int GetRandomTimes() const { return randomTimes; }

    // -1 or null for a room that isn't there.
    int GetRoomIndex(std::string_view guid) const;
    RoomHandler* GetRoomByIndex(int index) const;
    void ClearNetRooms() { Rooms.clear(); }

    void Start() override;
    void Kill() override;
    void Update() override;

private:
    LevelChange CurrentLevel() const;
    void AnswerRequests();
    void Follow();
    bool HasHeroForFloor() const;
    void MakeUnfinishedFloorAnew();
    void OnLevelLoaded();

    std::vector<uint64_t> reqLevelList;
    std::string targetLevel;
    std::string targetFlowPath;
    int targetBossrushLevel = 0;
    int targetSeed = 0;
    int m_count = 0, m_targetCount = 0;
    bool m_lacksThings = false;  // that the host hasn't told yet
    bool m_isFloorRepeated = false;
    std::string m_level;          // that both play, or are led to, for whoever joins there
    std::string m_flowPath;       // its own
    bool m_isFirstFloor = false;  // of a run by the shortcut
    int randomTimes = 0;
    std::deque<bool> DungeonState;  // whether the room is in battle, not yet told
    std::vector<Ref<RoomHandler>> Rooms;
};
