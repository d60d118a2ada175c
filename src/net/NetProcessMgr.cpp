#include "net/NetProcessMgr.h"

#include "net/MonsterSpawnInfo.h"
#include "run/MidGameSaveData.h"

void NetProcessMgr::Init() { NotBuiltYet(); }
void NetProcessMgr::StartNetProcess(bool isServer, bool isClient, bool manualStart) { NotBuiltYet(); }
void NetProcessMgr::Update() { NotBuiltYet(); }
void NetProcessMgr::Dispose() { NotBuiltYet(); }
void NetProcessMgr::ClearData() { NotBuiltYet(); }
void NetProcessMgr::ClearLevelData() { NotBuiltYet(); }
void NetProcessMgr::SendChangeLevel(const std::string& level, int seed, const std::string& flowPath,
                                    int bossrushLevel) {
    NotBuiltYet();
}
int NetProcessMgr::GetLevelSeed() const { return NotBuiltYet(); }
void NetProcessMgr::RandomTimes(float r) { NotBuiltYet(); }
void NetProcessMgr::ClearRandomTimes() { NotBuiltYet(); }
RoomHandler* NetProcessMgr::GetRoomByIndex(int index) const { return NotBuiltYet(); }
void NetProcessMgr::ClearNetRooms() { NotBuiltYet(); }
void NetProcessMgr::SyncCreateRoomOver() { NotBuiltYet(); }
void NetProcessMgr::SaveMulitplayerMidGameData(GlobalDungeonDataValidTilesets tilesets, const std::string& guid) {
    NotBuiltYet();
}
void NetProcessMgr::SendMidGameDataToOther() { NotBuiltYet(); }
MidGameSaveData* NetProcessMgr::GetMidGameSaveData() const { return NotBuiltYet(); }
const std::vector<Ref<PlayerController>>* NetProcessMgr::GetAllPlayers() const { return NotBuiltYet(); }
int NetProcessMgr::GetAllPlayerCount() const { return NotBuiltYet(); }
void NetProcessMgr::SendSpawnPlayer(PlayerController* player, int sceneId, Vector3 pos,
                                    const std::string& playerPrefabPath, int randomSeed) {
    NotBuiltYet();
}
void NetProcessMgr::SendDespawnPlayer() { NotBuiltYet(); }
void NetProcessMgr::DespawnOtherPlayer(uint64_t clientId) { NotBuiltYet(); }
void NetProcessMgr::RequestPlayerSpawnedInfo(uint64_t clientId) { NotBuiltYet(); }
void NetProcessMgr::RecordPlayerPrefab(const LobbyPlayerData& data) { NotBuiltYet(); }
void NetProcessMgr::MarkNotClearPlayerData() { NotBuiltYet(); }
void NetProcessMgr::SetAutoSelectMyPlayer(const std::string& prefab) { NotBuiltYet(); }
bool NetProcessMgr::WillAutoSelect() const { return NotBuiltYet(); }
bool NetProcessMgr::IsUsedByRemotePlayer(std::string_view prefab) const { return NotBuiltYet(); }
void NetProcessMgr::TryToUseCharacterNpc(const std::string& currentCharacterPrefab,
                                         const std::string& tryCharacterPrefabPath) {
    NotBuiltYet();
}
void NetProcessMgr::SendSpawnMonster(const MonsterSpawnInfo& monsterSpawnInfo) { NotBuiltYet(); }
void NetProcessMgr::SendDeSpawnMonster(uint64_t netObjID, bool isDie, bool needDestory, Vector2 finalDamageDirection) {
    NotBuiltYet();
}
bool NetProcessMgr::TryGetMonsterNbeViaNetObjId(uint64_t netObjID, MonsterStateNbe*& nbe) const {
    return NotBuiltYet();
}
PlayerController* NetProcessMgr::GetMonsterTarget(uint64_t netObjID) const { return NotBuiltYet(); }
void NetProcessMgr::SendReinforcementFallIntoRoom(uint64_t netObjId, float delay) { NotBuiltYet(); }
void NetProcessMgr::SendSyncMonsetrAniInfo(uint64_t netObjId, int flag, const std::string& name, float duration,
                                           bool suppressHitStates, const std::string& overrideHitState,
                                           float warpClipDuration, bool skipChildAnimators, float clipTimeSeconds) {
    NotBuiltYet();
}
void NetProcessMgr::DestroyLocalUnHoldMonsters() { NotBuiltYet(); }
void NetProcessMgr::DestroyLocalUnHoldTables() { NotBuiltYet(); }
void NetProcessMgr::DestroyLocalUnHoldBlueDrum() { NotBuiltYet(); }
void NetProcessMgr::DestroyLocalUnHoldMineCarts() { NotBuiltYet(); }
void NetProcessMgr::SendSpawnTable(int idx, int sceneId, FlippableCover* flipCover, float hitPoint, Vector2 pos) {
    NotBuiltYet();
}
void NetProcessMgr::SendFlipTable(uint64_t netObjId, int64_t clientId, DungeonDataDirection dir) { NotBuiltYet(); }
void NetProcessMgr::SendSpawnBlueDrum(int idx, int sceneId, KickableObject* ko, bool isBroken, Vector2 pos) {
    NotBuiltYet();
}
void NetProcessMgr::SendKickBlueDrum(uint64_t netObjId, Vector2 direction) { NotBuiltYet(); }
void NetProcessMgr::SendBlueDrumStopRoll(uint64_t netObjId, bool bounceBack, Vector2 pos) { NotBuiltYet(); }
void NetProcessMgr::SendAttachFirePlace(uint64_t netObjId) { NotBuiltYet(); }
void NetProcessMgr::SetAdjustPhysicsFlag() { NotBuiltYet(); }
void NetProcessMgr::SendSpawnMineCart(int idx, int sceneId, MineCartController* mineCart, Vector2 localPosParam,
                                      int assignedPathIDx, int assignedPathStartNode, bool forceSend) {
    NotBuiltYet();
}
void NetProcessMgr::SyncPlayerStateInfo(PlayerController* player, const PlayerNetInfo& info) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerCurseAndLucky(PlayerController* remotePlayer, float curse, float coolness) {
    NotBuiltYet();
}
void NetProcessMgr::SyncPlayerStartFire(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerContinueFire(PlayerController* remotePlayer, bool canAttack) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerStopFire(PlayerController* remotePlayer, bool canAttack) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerChangeGun(PlayerController* remotePlayer, int changeIndex) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerReload(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerGunAni(PlayerController* remotePlayer, Vector3 aimPoint, bool limitAimSpeed,
                                     float aimTimeScale) {
    NotBuiltYet();
}
void NetProcessMgr::SyncPlayerUseBlank(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerGhostUseBlank(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerAddGun(PlayerController* remotePlayer, int gunId, int ammo) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerDropGun(PlayerController* remotePlayer, const PlayerGunNetInfo& info) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerThrowGun(PlayerController* remotePlayer, const PlayerGunNetInfo& info) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerDeSpawnGunItem(const std::string& gunObjectId) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerAddItem(PlayerController* remotePlayer, int itemId) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerDropItem(PlayerController* remotePlayer, const PlayerItemNetInfo& info) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerDeSpawnItem(const std::string& netCustomObjectId) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerUseItem(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerShareItem(PlayerController* remotePlayer, const PlayerItemNetInfo& info) {
    NotBuiltYet();
}
void NetProcessMgr::SyncVerificationDrop(PlayerController* player, const VerificationDropInfo& data) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerStartBrindlecrest(PlayerController* remotePlayer, Vector2 direction) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerStopBrindlecrest(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerFallDown(PlayerController* remotePlayer, const std::string& aniName) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerWarpTo(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerHidden3_WarpTo(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncOtherPlayerPosition(Vector3 targetPoint, bool needForceCamera) { NotBuiltYet(); }
void NetProcessMgr::SyncWarpPortal(int roomIndex, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerDie(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerRevive(PlayerController* player) { NotBuiltYet(); }
void NetProcessMgr::SyncChestRevive(PlayerController* player, Vector2 chestBottomCenter) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerSwapToCostume(int newCostumeId, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncFollowerTooglePlayer(bool isShow, PlayerController* player) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerArmorTriggerArmorTrigger(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerPetInteraction(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerOpenDoor(PlayerController* remotePlayer, Vector3 doorPos) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerOpenDoorStart(Vector3 doorPos, Vector3 targetPoint, bool northSouth) { NotBuiltYet(); }
void NetProcessMgr::SyncMiniDoorWarp(const std::string& doorName) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerBossDoorOpen(PlayerController* remotePlayer, Vector3 pos, bool haveBoss) {
    NotBuiltYet();
}
void NetProcessMgr::SyncPlayerBossStart(const std::string& name, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerBossEnd(const std::string& name, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerOpenLock(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerClimbStairs(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerHidden1_interaction(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerHidden2_OpenDoor(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerHidden4_OpenDoor(PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerMaze_WarpTo(PlayerController* remotePlayer, int newLivingRoomIndex, int funtype) {
    NotBuiltYet();
}
void NetProcessMgr::SyncPlayerBrazierUse(float rang, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncPlayerHangingObject(float rang, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncCreateBridge() { NotBuiltYet(); }
void NetProcessMgr::SyncSummonLock(Vector3 targetPoint, PlayerController* selfPlayer, bool isOpenChest) {
    NotBuiltYet();
}
void NetProcessMgr::SyncSummonResultLock(bool isAgree, PlayerController* selfPlayer) { NotBuiltYet(); }
void NetProcessMgr::StopSummon() { NotBuiltYet(); }
void NetProcessMgr::SyncRatGameTime(float timer) { NotBuiltYet(); }
void NetProcessMgr::SyncMousePlayer(int playerFlag, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncFailChangePlayer(int playerFlag, float enemyHPValue, PlayerController* remotePlayer) {
    NotBuiltYet();
}
void NetProcessMgr::SyncMouseFailAni(bool isStart, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncMouseFightAni(int flag, const std::string& aniName, float facingDirection,
                                      PlayerController* remotePlayer) {
    NotBuiltYet();
}
void NetProcessMgr::SyncMouseFightHP(int hp, int mouseHp, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncMouseFightOver(int flag, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncReturnHall(bool isStartReturn, PlayerController* remotePlayer) { NotBuiltYet(); }
void NetProcessMgr::SyncChallengeModeReturnHall(bool isStartReturn, PlayerController* remotePlayer) { NotBuiltYet(); }
