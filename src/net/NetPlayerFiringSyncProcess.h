#pragma once
#include "net/NetProcess.h"

class PlayerController;
class RunningRoutine;
struct VerificationDropInfo;

// Repeats here what the other player does. Things of the world aren't named: they are found again by their kind and
// place, for both peers have built the same floor.
class NetPlayerFiringSyncProcess : public NetProcessOf<NetPlayerFiringSyncProcess> {
public:
    // --- The other player itself ---

    static void SyncPlayerFallDown(PlayerController* remotePlayer);
    static void SyncPlayerGunAni(PlayerController* remotePlayer, Vector3 aimPoint, bool limitAimSpeed,
                                 float aimTimeScale);
    static void SyncPlayerCurseAndLucky(PlayerController* remotePlayer, float curse, float coolness);
    static void SyncPlayerDie(PlayerController* remotePlayer);
    // Of a ghost, also the own one.
    static void SyncPlayerRevive(PlayerController* player);
    static void SyncChestRevive(PlayerController* player, Vector2 chestBottomCenter);
    // Gives the copy all that its owner has.
    static void SyncVerificationDrop(PlayerController* player, const VerificationDropInfo& data);

    // --- What it does to the world ---

    static void SyncPlayerBossDoorOpen(Vector3 pos, bool haveBoss);
    static void SyncPlayerBossStart(const std::string& name);
    static void SyncPlayerBossEnd(const std::string& name);
    static void SyncPlayerOpenLock(PlayerController* remotePlayer);
    static void SyncPlayerClimbStairs(PlayerController* remotePlayer);
    static void SyncPlayerFireplace(PlayerController* remotePlayer);
    static void SyncPlayerCrestDoor();
    static void SyncPlayerSellPit();
    static void SyncPlayerMaze_WarpTo(int newLivingRoomIndex, int funtype);
    static void SyncPlayerBrazierUse(PlayerController* remotePlayer, float rang);
    static void SyncPlayerHangingObject(PlayerController* remotePlayer, float rang);
    static void SyncPlayerOpenDoorStart(Vector3 doorPos, Vector3 targetPoint, bool northSouth);
    static void SyncPlayerOpenDoor(Vector3 doorPos);
    static void SyncMiniDoorWarp(const std::string& doorName);
    static void SyncWarpPortal(int roomIndex);
    static void SyncReturnHall();
    static void SyncChallengeModeReturnHall();

    // --- This peer's player goes to the other one, or is asked to ---

    static void SyncPlayerWarpTo(PlayerController* remotePlayer);
    static void SyncOtherPlayerPosition(Vector3 targetPoint, bool needForceCamera);
    void SyncSummon(Vector3 targetPoint, bool isOpenChest);
    static void SyncSummonResult(bool isAgree);
    void StopSummonCoroutine();

    // --- The boxing match ---

    void SyncMousePlayer() { needSyncMousePlayer = true; }
    static void SyncMouseFailAni(bool isStart);
    static void SyncFailChangePlayer(int flag, float enemyHPValue);
    static void SyncMouseFightOver(int flag);
    static void SyncMouseFightAni(int flag, const std::string& aniName, float facingDirection);
    static void SyncMouseFightHP(int hp, int mouseHp);

    void Update() override;

private:
    void AcceptSummon(Vector3 targetPoint);
    static Routine CheckMoveTopoint(Vector3 targetPoint, Ref<PlayerController> mainPlayer);

    bool needSyncMousePlayer = false;  // as soon as there is a match
    Ref<RunningRoutine> coroutine;     // sees whether a called player comes by himself
};
