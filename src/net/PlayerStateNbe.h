#pragma once
#include "engine/net/NetworkBehaviour.h"
#include "net/PlayerNetInfo.h"

class PlayerController;
struct VerificationDropInfo;

// How a player stands, for the panel of the other one.
struct PlayerCounters {
    float maxHp = 0;
    float hp = 0;
    int armor = 0;
    int blanks = 0;
    float curse = 0;
    float lucky = 0;
};

// What a player does in menus, for the sign over its head on the other peer.
ENUM(RemotePlayerHandleState, None = 0, OpenBag = 1, LookWiki = 2, Inputing = 3, OpenMap = 4, OpenSetting = 5);
ENUM(PlayerStateNbeHidden1SyncType, None = 0, Interaction = 1);

// A player of the session. On the peer that plays it, it tells the other peer what the player does; there it repeats
// that with the player's copy. Shots, effects and animations are never sent: each peer makes its own from these events.
// The local player's is found through ClientBaseNbe::OwnerInstance. The methods that begin with Send tell the other
// peer; most do nothing while no player is held.
class PlayerStateNbe : public NetworkBehaviour {
public:
    using Hidden1SyncType = PlayerStateNbeHidden1SyncType;

    // The character that it stands for on this peer, or null.
    PlayerController* HoldPlayer();
    // As its owner last told.
    PlayerCounters received;

    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override;
    void EachFrame() override;

    // --- Guns and blanks ---

    void SendPlayerStartFireSyncInfo();
    void SendPlayerContinueFireSyncInfo(bool canAttack);
    void SendPlayerStopFireSyncInfo(bool canAttack);
    void SendPlayerChangeGunSyncInfo(int changeIndex);
    void SendPlayerReloadSyncInfo();
    // At most twice a second.
    void SendPlayerGunAniSyncInfo(Vector3 ownerAimPoint, bool limitAimSpeed, float aimTimeScale);
    void SendPlayerUseBlankSyncInfo();
    void SendPlayerGhostUseBlankSyncInfo();
    void SendPlayerAddGunSyncInfo(int gunId, int ammo);
    // These give the id that the gun has on both peers from now on.
    std::string SendPlayerDropGunSyncInfo(int gunId, int ammo);
    std::string SendPlayerThrowGunSyncInfo(int gunId, int ammo);
    // Somebody took the gun with that id.
    void SendPlayerDeSpawnGunSyncInfo(const std::string& gunObjectId);

    // --- Items ---

    void SendPlayerAddItemSyncInfo(int itemId);
    void SyncPlayerAddItemServerRpc(int itemId);
    std::string SendPlayerDropItemSyncInfo(int itemId);
    void SendPlayerDeSpawnItemSyncInfo(const std::string& netCustomObjectId);
    void SyncPlayerDeSpawnItemServerRpc(const std::string& netCustomObjectId);
    void SendPlayerUseItemSyncInfo();
    // Keeps the id that the item has, or gives it one.
    std::string SendPlayerShareItem(int itemId, const std::string& existNetCustomObjectId);
    // Asks the player's own peer for all that the player has.
    void SendVerificationDropSyncInfo();
    void SendResponsesVerificationDrop();

    // --- Movement ---

    void SendPlayerStartBrindlecrestSyncInfo(Vector2 direction);
    void SendPlayerStopBrindlecrestSyncInfo();
    void SendPlayerFallDownSyncInfo(const std::string& aniName);
    // The other peer's player comes to this one.
    void SendPlayerWarpToSyncInfo();
    void SendPlayerHidden3SyncInfo();
    void SendOtherPlayerComeToPoint(Vector3 targetPoint, bool needForceCamera);
    // Asks the other player to come, by default to this one, or takes that back.
    void SendPlayerSummonSyncInfo(std::optional<Vector3> targetPoint, bool isOpenChest, bool isStopSummon);
    void SendPlayerSummonResultSyncInfo(bool isAgree);

    // --- Doors, bosses and fixtures ---

    void SendPlayerOpenDoorSyncInfo(Vector3 doorPos);
    void SendPlayerOpenDoorStart(Vector3 doorPos, Vector3 targetPoint, bool northSouth);
    void SendPlayerBossDoorOpenSyncInfo(Vector3 pos, bool haveBoss);
    void SendPlayerBossStartSyncInfo(const std::string& name);
    void SendPlayerBossEndSyncInfo(const std::string& name);
    void SendPlayerOpenLockSyncInfo();
    void SendPlayerClimbStairsSyncInfo();
    void SendMiniDoorWarp(const std::string& doorName);
    void SendWarpPortalSyncInfo(int roomIndex);
    void SendPlayerHidden1SyncInfo(Hidden1SyncType hidden1SyncType);  // the fireplace
    void SendPlayerHidden2SyncInfo();                                 // the crest door
    void SendPlayerHidden4SyncInfo();                                 // the sell pit
    // Of the rat's maze: 1 goes on into that room, 2 fails, 3 wins.
    void SendPlayerMazeSyncInfo(int newLivingRoomIndex, int funtype);
    // With the distance from which it was used.
    void SendPlayerBrazierSyncInfo(float rang);
    void SendPlayerHangingObjectSyncInfo(float rang);

    // --- Death and revival; the latter on the revived player's object ---

    void SendPlayerDieSync();
    void SendPlayerReviveSync();
    void SendPlayerRevive2Sync();  // to its own peer alone
    void SendChestReviveSync(Vector2 chestBottomCenter);

    // --- Looks and followers ---

    void SendPlayerSwapToCostumeSyncInfo(int newCostumeId);
    void SendFollowerToogleSync(bool isShow);
    void SendPlayerArmorTriggerSyncInfo();
    void SendPlayerPetInteractionSyncInfo();

    // --- The boxing match ---

    // Whose player boxes: 0 the host's, 1 the other one.
    static inline int playerFlag = 0;
    void SendMousePlayerSync();
    // The other player goes on.
    void SendFailChangePlayerSync(float enemyHPValue);
    void SendMouseFailAniSync(bool isStart);
    // 1 is the rat, 0 the player's boxer.
    void SendMouseFightAniSync(int flag, const std::string& aniName, float facingDirection);
    void SendMouseFightHPSync(int hp, int mouseHp);
    // 1 for a win, 2 when it fades out after the bomb.
    void SendMouseFightOverSync(int flag);
    // The controls are bright for the one who boxes.
    static void SetUIShow();

    // --- Back to the hub, and menus ---

    // Both are on their way to the hub.
    static inline bool isStartReturn = false;
    void SendReturnHallSync(bool _isStartReturn);
    void SendChallengeModeReturnHallSync(bool _isStartReturn);

    RemotePlayerHandleState remotePlayerHandleState = RemotePlayerHandleState::None;
    // Keeps the local player's state and sends it.
    void SetRemotePlayerHandleState(RemotePlayerHandleState state);

private:
    bool CheckSendRate();
    void SendStateSyncInfo();
    void SendPlayerInfoSync();
    std::string NewObjectId(const char* kind) const;
    VerificationDropInfo CreateVerficationInfo();

    float SendRate = 0.06f;  // seconds; 0 for never
    float mNextSendTime = 0;
    Ref<PlayerController> player;
    PlayerNetInfo oldPlayerNetInfo;
    PlayerCounters lastSent;
    float timer = 0;  // since the gun's aim was told
    float interval = 0.5f;
};
