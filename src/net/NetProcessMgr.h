#pragma once
#include "engine/Core.h"

class AIActor;
class FlippableCover;
class KickableObject;
class MidGameSaveData;
class MineCartController;
class MonsterStateNbe;
class NetProcess;
class PlayerController;
class RoomHandler;
enum class DungeonDataDirection : int;
enum class GlobalDungeonDataValidTilesets : int;
struct MonsterSpawnInfo;

// Keeps the worlds of both peers alike: the players, enemies and objects, the level, and what happens to them. Each
// topic is a NetProcess; the game finds all of them here. It lasts from the start of a session to its end, and is found
// through the GameNetPortal. Without the process that it needs, a method does nothing.
class NetProcessMgr : public Object {
public:
    // From Init to Dispose.
    bool IsMultiPlayerMode = false;

    void Init();
    // Starts what fits the peer's part and isn't running yet. Some wait for the start by hand, when a hub is there.
    void StartNetProcess(bool isServer, bool isClient, bool manualStart);
    void Update();
    void Dispose();
    void ClearData();
    void ClearLevelData();
    void ExpectLevel();

    // --- The level and the run ---

    void SendChangeLevel(const std::string& level, int seed, const std::string& flowPath, int bossrushLevel);
    // 0 before a change was sent or received.
    int GetLevelSeed() const;
    bool IsFloorRepeated();
    void RandomTimes(float r);
    void ClearRandomTimes();
    // Both peers number the rooms of a floor alike.
    RoomHandler* GetRoomByIndex(int index) const;
    void ClearNetRooms();

    // The saved run of both players: the host makes it and the other peer keeps what it received.
    void SaveMulitplayerMidGameData(GlobalDungeonDataValidTilesets tilesets, const std::string& guid);
    void SendMidGameDataToOther();
    MidGameSaveData* GetMidGameSaveData() const;

    // --- The players ---

    // The local one too; null before there are any.
    const std::vector<Ref<PlayerController>>* GetAllPlayers() const;
    int GetAllPlayerCount() const;
    void SendSpawnPlayer(PlayerController* player, int sceneId, Vector3 pos, const std::string& playerPrefabPath,
                         int randomSeed);
    void SendDespawnPlayer();
    // The next change of level keeps them.
    void MarkNotClearPlayerData();
    // Whoever returns after a lost connection gets the old character.
    void SetAutoSelectMyPlayer(const std::string& prefab);
    bool WillAutoSelect() const;
    bool IsUsedByRemotePlayer(std::string_view prefab) const;
    bool IsPartnerKnown() const;
    // The answer comes as an event.
    void TryToUseCharacterNpc(const std::string& currentCharacterPrefab, const std::string& tryCharacterPrefabPath);

    // --- Enemies, by their network ids ---

    void SendSpawnMonster(AIActor* monster, const MonsterSpawnInfo& monsterSpawnInfo);
    // False when the session doesn't know it.
    bool SendDeSpawnMonster(uint64_t netObjID, bool isDie, bool needDestory, Vector2 finalDamageDirection);
    bool TryGetMonsterNbeViaNetObjId(uint64_t netObjID, MonsterStateNbe*& nbe) const;
    // Whom it goes for on the host.
    PlayerController* GetMonsterTarget(uint64_t netObjID) const;
    void SendReinforcementFallIntoRoom(uint64_t netObjId, float delay);
    // 1 plays until cancelled, 2 until finished, 3 for the duration, 4 until either; 5 plays a clip, 6 from that time.
    void SendSyncMonsetrAniInfo(uint64_t netObjId, int flag, const std::string& name, float duration,
                                bool suppressHitStates, const std::string& overrideHitState, float warpClipDuration,
                                bool skipChildAnimators, float clipTimeSeconds);

    // --- Tables, barrels and mine carts; idx is that of the template in the NetResource ---

    void SendSpawnTable(int idx, int sceneId, FlippableCover* flipCover, float hitPoint, Vector2 pos);
    void SendFlipTable(uint64_t netObjId, int64_t clientId, DungeonDataDirection dir);
    void SendSpawnBlueDrum(int idx, int sceneId, KickableObject* ko, bool isBroken, Vector2 pos);
    void SendKickBlueDrum(uint64_t netObjId, Vector2 direction);
    void SendBlueDrumStopRoll(uint64_t netObjId, bool bounceBack, Vector2 pos);
    void SendAttachFirePlace(uint64_t netObjId);
    // The floor's own barrels stand as they should.
    void SetAdjustPhysicsFlag();
    void SendSpawnMineCart(int idx, int sceneId, MineCartController* mineCart, Vector2 localPosParam,
                           int assignedPathIDx, int assignedPathStartNode, bool forceSend);

private:
    static inline std::vector<Ref<NetProcess>> aliveProcesses;
    static void KillProcess(NetProcess* process);
};
