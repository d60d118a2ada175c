#pragma once
#include "net/NetProcess.h"

enum class ChallengeModeType : int;

// Single events of the world and the run that have happened on the other peer: modes, challenges, doors, shops, the
// ark. Whatever an event concerns is the only one of its kind here; without it, nothing happens.
class GameSceneSyncProcess : public NetProcessOf<GameSceneSyncProcess> {
public:
    // --- The run ---

    static void SyncGameSpeed(bool isTurboMode);
    static void SyncRainbowMode(bool isRainbowMode);
    // On the vice client: its player may have a single gun only.
    static void SyncBlessingMode(bool isBlessingMode);
    static void SyncChallengeMode(ChallengeModeType mode);
    static void SyncRodIzaPlayerChange();

    // --- The other player's purse and curse ---

    static void SyncViceCurrency(int value);
    static void SyncViceCurse(int value);
    static void SyncWishing(int value);

    // --- Rooms and fixtures ---

    void SyncHidden3DoorPos(Vector3 pos) { hidden3DoorPos = pos; }
    static void Sync3DoorShow();
    static void Sync3DoorOpen();
    static void SyncRoomUnseal(const std::string& netGuid);
    static void SyncRoomMonsterClear();
    static void SyncCreateRoomOver();
    static void SyncLightOpen(Vector2 pos, Vector2 direction);
    static void SyncBaseShopControllerCheckPlayerShooting();
    static void SyncBaseShopFire();

    // --- Challenges ---

    static void SyncCreateMiniSlime(const std::string& enemyGuid, Vector2 cellPos);
    static void SyncCreateCursedBucket(const std::string& roomNetID, Vector2 cellPos);

    void Update() override;

private:
    Vector3 hidden3DoorPos;  // of the mines' trapdoor
    Vector3 usedPos;
};
