#pragma once
#include "engine/core/Dictionary.h"
#include "engine/net/NetworkBehaviour.h"

class MidGameDataNbe;
class PlayerStateNbe;
struct LevelChange;
struct KickableSpawnInfo;
struct MineCartSpawnInfo;
struct MonsterSpawnInfo;
struct PlayerSpawnInfo;
struct TableSpawnInfo;

// A client's hub in a session: both peers hold one for each client. Whatever happens in the world and belongs to no
// enemy, object or player is told through the own one. What ends in ServerRpc goes to the host, which passes it on;
// what ends in ClientRpc is the host's word to the other peer.
class ClientBaseNbe : public NetworkBehaviour {
public:
    // This peer's own; null outside a session.
    static inline Ref<ClientBaseNbe> OwnerInstance;
    static ClientBaseNbe* GetClientBaseNbe(uint64_t clientId);
    // Whether the local player can tell the other peer anything.
    static bool HasPlayerNbe() { return OwnerInstance && OwnerInstance->PlayerStateNbe; }
    // When the own hub is ready.
    static inline Event<void()> onNetworkSpawned;

    Ref<::PlayerStateNbe> PlayerStateNbe;  // of the same client
    Ref<::MidGameDataNbe> MidGameDataNbe;
    // To the hub of the client that owns it.
    static void LinkPlayerNgo2(::PlayerStateNbe* player);

    // The host's answer to the one who has joined: all that there is.
    void AnswerNetDataRequest();

    void OnNetworkSpawn() override;
    void WhenDisabled() override;

    // --- The run ---

    void OnLevelChangeClientRpc(const LevelChange& change, const ClientTargets& targets);
    void GameSpeedSyncClientRpc(bool isTurboMode);
    void ChallengeModeSyncClientRpc(int mode);  // a ChallengeModeType
    void RainbowModeSyncClientRpc(bool isRainbowMode);
    void BlessingModeSyncClientRpc(bool isBlessingMode);
    // Asks the host whether its player has random guns.
    void BlessingModeSyncServerRpc();
    void SendWeekChallengeDiffLevelServerRpc();
    void GameOverSyncClientRpc();
    void SendHostFocusStatusClientRpc(bool focusStatus);

    // --- Players ---

    void OnCreatedPlayerServerRpc(int sceneId, Vector3 pos, const std::string& playerPrefabPath, int randomSeed);
    void OnCreatedPlayerClientRpc(const PlayerSpawnInfo& player, const ClientTargets& targets);
    void OnDestroyPlayerServerRpc();
    // Where somebody who comes back is to stand.
    void GetAutoSelectPositionServerRpc();
    void SendHeartBeatServerRpc();

    static inline bool NeedVerifyRemotePlayer = false;
    // After a lost connection.
    void NeedVerifyRemotePlayerServerRpc();
    void RodIzaPlayerChangeServerRpc();
    void SendViceCurrencyServerRpc(int value);
    void SendViceCurseServerRpc(int value);
    void WishingServerRpc(int value);

    // --- What the host has placed, for the other peer or for one who has joined ---

    void OnCreateMonstersServerRpc(const std::vector<MonsterSpawnInfo>& spawnInfos);
    void OnReplenishMonstersServerRpc(const std::vector<MonsterSpawnInfo>& spawnInfos, uint64_t clientId);
    void CreateTablesServerRpc(const std::vector<TableSpawnInfo>& spawnInfos);
    void OnReplenishTablesServerRpc(const std::vector<TableSpawnInfo>& spawnInfos, uint64_t clientId);
    void CreateBlueDrumsServerRpc(const std::vector<KickableSpawnInfo>& spawnInfos);
    void OnReplenishBlueDrumsServerRpc(const std::vector<KickableSpawnInfo>& spawnInfos, uint64_t clientId);
    void OnCreateMineCartsServerRpc(const std::vector<MineCartSpawnInfo>& spawnInfos);
    void OnReplenishMineCartsServerRpc(const std::vector<MineCartSpawnInfo>& spawnInfos, uint64_t clientId);

    // --- Rooms and fixtures ---

    // The room by its network id, and who says so.
    void GameRoomUnsealServerRpc(const std::string& netGuid, uint64_t clientId);
    void SendRoomMonsterClearClientRpc();
    void OnHidden3DoorPosClientRpc(Vector3 pos, const ClientTargets& targets);
    void SyncOn3DoorShowServerRpc();
    void SyncOn3DoorOpenServerRpc();
    void LightOpenSyncClientRpc(Vector2 pos, Vector2 direction);
    void RequestDeathBridgeServerRpc();
    void RatDieOpenDoorSyncServerRpc();
    void RatDieMechaRoomSyncServerRpc();

    void ShortcutElevatorRotateSyncClientRpc(const std::string& rotateAnim, const std::string& rotateAnimShells,
                                             int change, int specificAvailableToUse);
    void ShortcutElevatorTriggerSyncClientRpc();
    void BossrushNoCurrencyTriggerSyncClientRpc();

    void SendBaseShopPlayerShootingServerRpc();
    void SendBaseShopFireServerRpc(uint64_t clientId);

    // --- Challenges ---

    void ChallengeEnterRoomSyncClientRpc(int randomID, int numToAdd);
    void CleanupChallengesSyncClientRpc();
    void CreateMiniSlimeSyncServerRpc(const std::string& spawnTargetGuid, Vector2 cellPos);
    void CreateCursedBucketSyncClientRpc(const std::string& roomNetID, Vector2 cellPos);
    void CreateFlameTrapsSyncClientRpc(Vector2 targetPos, const std::string& roomNetID);
    void CreateGhostBulletSyncServerRpc(Vector2 targetPos, const std::string& roomNetID);
    void CreateFireCircleSyncServerRpc(Vector2 targetPos, float radius);
    void CreateFireCircleSyncClientRpc(Vector2 targetPos, float radius);
    void CreateChainLightningSyncClientRpc(Vector3 targetPos);
    void CreateFireRocketSyncClientRpc(int flag);  // 1 at the primary player, 2 at the other one
    void CreateLaunchWaveSyncClientRpc(Vector2 pos);
    void CreateBoxSyncClientRpc(const std::string& roomNetID, Vector2 pos, int numBoxesToMake, int index);

    // --- The ark and the past of two ---

    void TryOpenArkChestServerRpc(bool isHostPlayer);
    void OpenArkChestSucServerRpc(bool isHostPlayer);
    void ServerSyncClockHairPositionServerRpc(Vector3 position);
    void NotifyHostCoopPastSettingServerRpc(bool enterCoopPast);
    void NotifyHostEnterCoopPastServerRpc();
    void NotifyHostCoopPastTalkCompletedServerRpc();
    void NotifyHostCoopPastOutroCompletedServerRpc();

private:
    static void RefreshAllClientNbeDict();
    void TellModes();

    static inline Dictionary<uint64_t, Ref<ClientBaseNbe>> AllClientBaseNbes;
};
