#include "net/PlayerStateNbe.h"

CLASS(PlayerStateNbe, NetworkBehaviour);

PlayerController* PlayerStateNbe::HoldPlayer() { return NotBuiltYet(); }
void PlayerStateNbe::SendPlayerStartFireSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerContinueFireSyncInfo(bool canAttack) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerStopFireSyncInfo(bool canAttack) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerChangeGunSyncInfo(int changeIndex) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerReloadSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerGunAniSyncInfo(Vector3 ownerAimPoint, bool limitAimSpeed, float aimTimeScale) {
    NotBuiltYet();
}
void PlayerStateNbe::SendPlayerUseBlankSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerGhostUseBlankSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerAddGunSyncInfo(int gunId, int ammo) { NotBuiltYet(); }
std::string PlayerStateNbe::SendPlayerDropGunSyncInfo(int gunId, int ammo) { return NotBuiltYet(); }
std::string PlayerStateNbe::SendPlayerThrowGunSyncInfo(int gunId, int ammo) { return NotBuiltYet(); }
void PlayerStateNbe::SendPlayerDeSpawnGunSyncInfo(const std::string& gunObjectId) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerAddItemSyncInfo(int itemId) { NotBuiltYet(); }
void PlayerStateNbe::SyncPlayerAddItemServerRpc(int itemId) { NotBuiltYet(); }
std::string PlayerStateNbe::SendPlayerDropItemSyncInfo(int itemId) { return NotBuiltYet(); }
void PlayerStateNbe::SendPlayerDeSpawnItemSyncInfo(const std::string& netCustomObjectId) { NotBuiltYet(); }
void PlayerStateNbe::SyncPlayerDeSpawnItemServerRpc(const std::string& netCustomObjectId) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerUseItemSyncInfo() { NotBuiltYet(); }
std::string PlayerStateNbe::SendPlayerShareItem(int itemId, const std::string& existNetCustomObjectId) {
    return NotBuiltYet();
}
void PlayerStateNbe::SendVerificationDropSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerStartBrindlecrestSyncInfo(Vector2 direction) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerStopBrindlecrestSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerFallDownSyncInfo(const std::string& aniName) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerWarpToSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerHidden3SyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendOtherPlayerComeToPoint(Vector3 targetPoint, bool needForceCamera) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerSummonSyncInfo(std::optional<Vector3> targetPoint, bool isOpenChest, bool isStopSummon) {
    NotBuiltYet();
}
void PlayerStateNbe::SendPlayerSummonResultSyncInfo(bool isAgree) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerOpenDoorSyncInfo(Vector3 doorPos) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerOpenDoorStart(Vector3 doorPos, Vector3 targetPoint, bool northSouth) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerBossDoorOpenSyncInfo(Vector3 pos, bool haveBoss) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerBossStartSyncInfo(const std::string& name) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerBossEndSyncInfo(const std::string& name) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerOpenLockSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerClimbStairsSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendMiniDoorWarp(const std::string& doorName) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerHidden1SyncInfo(Hidden1SyncType hidden1SyncType) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerHidden2SyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerHidden4SyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerMazeSyncInfo(int newLivingRoomIndex, int funtype) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerBrazierSyncInfo(float rang) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerHangingObjectSyncInfo(float rang) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerDieSync() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerReviveSync() { NotBuiltYet(); }
void PlayerStateNbe::SendChestReviveSync(Vector2 chestBottomCenter) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerSwapToCostumeSyncInfo(int newCostumeId) { NotBuiltYet(); }
void PlayerStateNbe::SendFollowerToogleSync(bool isShow) { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerArmorTriggerSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendPlayerPetInteractionSyncInfo() { NotBuiltYet(); }
void PlayerStateNbe::SendMousePlayerSync() { NotBuiltYet(); }
void PlayerStateNbe::SendFailChangePlayerSync(float enemyHPValue) { NotBuiltYet(); }
void PlayerStateNbe::SendMouseFailAniSync(bool isStart) { NotBuiltYet(); }
void PlayerStateNbe::SendMouseFightAniSync(int flag, const std::string& aniName, float facingDirection) {
    NotBuiltYet();
}
void PlayerStateNbe::SendMouseFightHPSync(int hp, int mouseHp) { NotBuiltYet(); }
void PlayerStateNbe::SendMouseFightOverSync(int flag) { NotBuiltYet(); }
void PlayerStateNbe::SetUIShow() { NotBuiltYet(); }
void PlayerStateNbe::SendReturnHallSync(bool _isStartReturn) { NotBuiltYet(); }
void PlayerStateNbe::SendChallengeModeReturnHallSync(bool _isStartReturn) { NotBuiltYet(); }
void PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState state) { NotBuiltYet(); }
