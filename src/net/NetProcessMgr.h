#pragma once
#include "engine/Core.h"

class AIActor;
class FlippableCover;
class KickableObject;
class MidGameSaveData;
class MineCartController;
class MonsterStateNbe;
class PlayerController;
class RoomHandler;
enum class DungeonDataDirection : int;
enum class GlobalDungeonDataValidTilesets : int;
struct LobbyPlayerData;
struct MonsterSpawnInfo;
struct PlayerGunNetInfo;
struct PlayerItemNetInfo;
struct PlayerNetInfo;
struct VerificationDropInfo;

// Keeps the worlds of both peers alike: the players, enemies and objects, the level, and what happens to them. It lasts
// from the start of a session to its end, and is found through the GameNetPortal. The methods that begin with Send tell
// the other peer; those that begin with Sync do here what happened there.
class NetProcessMgr : public Object {
public:
    // From Init to Dispose.
    bool IsMultiPlayerMode = false;

    void Init();
    void StartNetProcess(bool isServer, bool isClient, bool manualStart);
    void Update();
    void Dispose();
    void ClearData();
    void ClearLevelData();

    // --- The level and the run ---

    void SendChangeLevel(const std::string& level, int seed, const std::string& flowPath, int bossrushLevel);
    // 0 before a change was sent or received.
    int GetLevelSeed() const;
    void RandomTimes(float r);
    void ClearRandomTimes();
    // Both peers number the rooms of a floor alike.
    RoomHandler* GetRoomByIndex(int index) const;
    void ClearNetRooms();
    void SyncCreateRoomOver();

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
    void DespawnOtherPlayer(uint64_t clientId);
    void RequestPlayerSpawnedInfo(uint64_t clientId);
    void RecordPlayerPrefab(const LobbyPlayerData& data);
    // The next change of level keeps them.
    void MarkNotClearPlayerData();
    // Whoever returns after a lost connection gets the old character.
    void SetAutoSelectMyPlayer(const std::string& prefab);
    bool WillAutoSelect() const;
    bool IsUsedByRemotePlayer(std::string_view prefab) const;
    // The answer comes as an event.
    void TryToUseCharacterNpc(const std::string& currentCharacterPrefab, const std::string& tryCharacterPrefabPath);

    // --- Enemies, by their network ids ---

    void SendSpawnMonster(const MonsterSpawnInfo& monsterSpawnInfo);
    void SendDeSpawnMonster(uint64_t netObjID, bool isDie, bool needDestory, Vector2 finalDamageDirection);
    bool TryGetMonsterNbeViaNetObjId(uint64_t netObjID, MonsterStateNbe*& nbe) const;
    // Whom it goes for on the host.
    PlayerController* GetMonsterTarget(uint64_t netObjID) const;
    void SendReinforcementFallIntoRoom(uint64_t netObjId, float delay);
    // 1 plays until cancelled, 2 until finished, 3 for the duration, 4 until either; 5 plays a clip, 6 from that time.
    void SendSyncMonsetrAniInfo(uint64_t netObjId, int flag, const std::string& name, float duration,
                                bool suppressHitStates, const std::string& overrideHitState, float warpClipDuration,
                                bool skipChildAnimators, float clipTimeSeconds);
    // A client drops what the host doesn't know before the host sends all again.
    void DestroyLocalUnHoldMonsters();
    void DestroyLocalUnHoldTables();
    void DestroyLocalUnHoldBlueDrum();
    void DestroyLocalUnHoldMineCarts();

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

    // --- What the other player does with guns and items ---

    void SyncPlayerStateInfo(PlayerController* player, const PlayerNetInfo& info);
    void SyncPlayerCurseAndLucky(PlayerController* remotePlayer, float curse, float coolness);
    void SyncPlayerStartFire(PlayerController* remotePlayer);
    void SyncPlayerContinueFire(PlayerController* remotePlayer, bool canAttack);
    void SyncPlayerStopFire(PlayerController* remotePlayer, bool canAttack);
    void SyncPlayerChangeGun(PlayerController* remotePlayer, int changeIndex);
    void SyncPlayerReload(PlayerController* remotePlayer);
    void SyncPlayerGunAni(PlayerController* remotePlayer, Vector3 aimPoint, bool limitAimSpeed, float aimTimeScale);
    void SyncPlayerUseBlank(PlayerController* remotePlayer);
    void SyncPlayerGhostUseBlank(PlayerController* remotePlayer);
    void SyncPlayerAddGun(PlayerController* remotePlayer, int gunId, int ammo);
    void SyncPlayerDropGun(PlayerController* remotePlayer, const PlayerGunNetInfo& info);
    void SyncPlayerThrowGun(PlayerController* remotePlayer, const PlayerGunNetInfo& info);
    void SyncPlayerDeSpawnGunItem(const std::string& gunObjectId);
    void SyncPlayerAddItem(PlayerController* remotePlayer, int itemId);
    void SyncPlayerDropItem(PlayerController* remotePlayer, const PlayerItemNetInfo& info);
    void SyncPlayerDeSpawnItem(const std::string& netCustomObjectId);
    void SyncPlayerUseItem(PlayerController* remotePlayer);
    void SyncPlayerShareItem(PlayerController* remotePlayer, const PlayerItemNetInfo& info);
    void SyncVerificationDrop(PlayerController* player, const VerificationDropInfo& data);

    // --- How it moves, dies and looks ---

    void SyncPlayerStartBrindlecrest(PlayerController* remotePlayer, Vector2 direction);
    void SyncPlayerStopBrindlecrest(PlayerController* remotePlayer);
    void SyncPlayerFallDown(PlayerController* remotePlayer, const std::string& aniName);
    void SyncPlayerWarpTo(PlayerController* remotePlayer);
    void SyncPlayerHidden3_WarpTo(PlayerController* remotePlayer);
    void SyncOtherPlayerPosition(Vector3 targetPoint, bool needForceCamera);
    void SyncWarpPortal(int roomIndex, PlayerController* remotePlayer);
    void SyncPlayerDie(PlayerController* remotePlayer);
    void SyncPlayerRevive(PlayerController* player);
    void SyncChestRevive(PlayerController* player, Vector2 chestBottomCenter);
    void SyncPlayerSwapToCostume(int newCostumeId, PlayerController* remotePlayer);
    void SyncFollowerTooglePlayer(bool isShow, PlayerController* player);
    void SyncPlayerArmorTriggerArmorTrigger(PlayerController* remotePlayer);
    void SyncPlayerPetInteraction(PlayerController* remotePlayer);

    // --- What it does to the world ---

    void SyncPlayerOpenDoor(PlayerController* remotePlayer, Vector3 doorPos);
    void SyncPlayerOpenDoorStart(Vector3 doorPos, Vector3 targetPoint, bool northSouth);
    void SyncMiniDoorWarp(const std::string& doorName);
    void SyncPlayerBossDoorOpen(PlayerController* remotePlayer, Vector3 pos, bool haveBoss);
    void SyncPlayerBossStart(const std::string& name, PlayerController* remotePlayer);
    void SyncPlayerBossEnd(const std::string& name, PlayerController* remotePlayer);
    void SyncPlayerOpenLock(PlayerController* remotePlayer);
    void SyncPlayerClimbStairs(PlayerController* remotePlayer);
    void SyncPlayerHidden1_interaction(PlayerController* remotePlayer);
    void SyncPlayerHidden2_OpenDoor(PlayerController* remotePlayer);
    void SyncPlayerHidden4_OpenDoor(PlayerController* remotePlayer);
    void SyncPlayerMaze_WarpTo(PlayerController* remotePlayer, int newLivingRoomIndex, int funtype);
    void SyncPlayerBrazierUse(float rang, PlayerController* remotePlayer);
    void SyncPlayerHangingObject(float rang, PlayerController* remotePlayer);
    void SyncCreateBridge();

    // --- Calls for the other player ---

    void SyncSummonLock(Vector3 targetPoint, PlayerController* selfPlayer, bool isOpenChest);
    void SyncSummonResultLock(bool isAgree, PlayerController* selfPlayer);
    void StopSummon();

    // --- The boxing match, and the way back to the hub ---

    void SyncRatGameTime(float timer);
    void SyncMousePlayer(int playerFlag, PlayerController* remotePlayer);
    void SyncFailChangePlayer(int playerFlag, float enemyHPValue, PlayerController* remotePlayer);
    void SyncMouseFailAni(bool isStart, PlayerController* remotePlayer);
    void SyncMouseFightAni(int flag, const std::string& aniName, float facingDirection, PlayerController* remotePlayer);
    void SyncMouseFightHP(int hp, int mouseHp, PlayerController* remotePlayer);
    void SyncMouseFightOver(int flag, PlayerController* remotePlayer);
    void SyncReturnHall(bool isStartReturn, PlayerController* remotePlayer);
    void SyncChallengeModeReturnHall(bool isStartReturn, PlayerController* remotePlayer);
};
