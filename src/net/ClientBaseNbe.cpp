#include "net/ClientBaseNbe.h"

#include "net/MidGameDataNbe.h"
#include "net/PlayerStateNbe.h"

CLASS(ClientBaseNbe, NetworkBehaviour);

ClientBaseNbe* ClientBaseNbe::GetClientBaseNbe(uint64_t clientId) {
    const Ref<ClientBaseNbe>* found = AllClientBaseNbes.Find(clientId);
    return found ? found->Get() : nullptr;
}

void ClientBaseNbe::LinkPlayerNgo2(::PlayerStateNbe* player) {
    if (ClientBaseNbe* hub = GetClientBaseNbe(player->OwnerClientId())) hub->PlayerStateNbe = player;
}

void ClientBaseNbe::GameSpeedSyncClientRpc(bool isTurboMode) { NotBuiltYet(); }
void ClientBaseNbe::ChallengeModeSyncClientRpc(int mode) { NotBuiltYet(); }
void ClientBaseNbe::RainbowModeSyncClientRpc(bool isRainbowMode) { NotBuiltYet(); }
void ClientBaseNbe::BlessingModeSyncClientRpc(bool isBlessingMode) { NotBuiltYet(); }
void ClientBaseNbe::BlessingModeSyncServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::SendWeekChallengeDiffLevelServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::GameOverSyncClientRpc() { NotBuiltYet(); }
void ClientBaseNbe::SendHostFocusStatusClientRpc(bool focusStatus) { NotBuiltYet(); }
void ClientBaseNbe::NeedVerifyRemotePlayerServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::RodIzaPlayerChangeServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::SendViceCurrencyServerRpc(int value) { NotBuiltYet(); }
void ClientBaseNbe::SendViceCurseServerRpc(int value) { NotBuiltYet(); }
void ClientBaseNbe::WishingServerRpc(int value) { NotBuiltYet(); }
void ClientBaseNbe::GameRoomUnsealServerRpc(const std::string& netGuid, uint64_t clientId) { NotBuiltYet(); }
void ClientBaseNbe::SendRoomMonsterClearClientRpc() { NotBuiltYet(); }
void ClientBaseNbe::OnHidden3DoorPosClientRpc(Vector3 pos, const ClientTargets& targets) { NotBuiltYet(); }
void ClientBaseNbe::SyncOn3DoorShowServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::SyncOn3DoorOpenServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::LightOpenSyncClientRpc(Vector2 pos, Vector2 direction) { NotBuiltYet(); }
void ClientBaseNbe::RequestDeathBridgeServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::RatDieOpenDoorSyncServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::RatDieMechaRoomSyncServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::ShortcutElevatorRotateSyncClientRpc(const std::string& rotateAnim,
                                                        const std::string& rotateAnimShells, int change,
                                                        int specificAvailableToUse) {
    NotBuiltYet();
}
void ClientBaseNbe::ShortcutElevatorTriggerSyncClientRpc() { NotBuiltYet(); }
void ClientBaseNbe::BossrushNoCurrencyTriggerSyncClientRpc() { NotBuiltYet(); }
void ClientBaseNbe::SendBaseShopPlayerShootingServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::SendBaseShopFireServerRpc(uint64_t clientId) { NotBuiltYet(); }
void ClientBaseNbe::ChallengeEnterRoomSyncClientRpc(int randomID, int numToAdd) { NotBuiltYet(); }
void ClientBaseNbe::CleanupChallengesSyncClientRpc() { NotBuiltYet(); }
void ClientBaseNbe::CreateMiniSlimeSyncServerRpc(const std::string& spawnTargetGuid, Vector2 cellPos) { NotBuiltYet(); }
void ClientBaseNbe::CreateCursedBucketSyncClientRpc(const std::string& roomNetID, Vector2 cellPos) { NotBuiltYet(); }
void ClientBaseNbe::CreateFlameTrapsSyncClientRpc(Vector2 targetPos, const std::string& roomNetID) { NotBuiltYet(); }
void ClientBaseNbe::CreateGhostBulletSyncServerRpc(Vector2 targetPos, const std::string& roomNetID) { NotBuiltYet(); }
void ClientBaseNbe::CreateFireCircleSyncServerRpc(Vector2 targetPos, float radius) { NotBuiltYet(); }
void ClientBaseNbe::CreateFireCircleSyncClientRpc(Vector2 targetPos, float radius) { NotBuiltYet(); }
void ClientBaseNbe::CreateChainLightningSyncClientRpc(Vector3 targetPos) { NotBuiltYet(); }
void ClientBaseNbe::CreateFireRocketSyncClientRpc(int flag) { NotBuiltYet(); }
void ClientBaseNbe::CreateLaunchWaveSyncClientRpc(Vector2 pos) { NotBuiltYet(); }
void ClientBaseNbe::CreateBoxSyncClientRpc(const std::string& roomNetID, Vector2 pos, int numBoxesToMake, int index) {
    NotBuiltYet();
}
void ClientBaseNbe::TryOpenArkChestServerRpc(bool isHostPlayer) { NotBuiltYet(); }
void ClientBaseNbe::OpenArkChestSucServerRpc(bool isHostPlayer) { NotBuiltYet(); }
void ClientBaseNbe::ServerSyncClockHairPositionServerRpc(Vector3 position) { NotBuiltYet(); }
void ClientBaseNbe::NotifyHostCoopPastSettingServerRpc(bool enterCoopPast) { NotBuiltYet(); }
void ClientBaseNbe::NotifyHostEnterCoopPastServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::NotifyHostCoopPastTalkCompletedServerRpc() { NotBuiltYet(); }
void ClientBaseNbe::NotifyHostCoopPastOutroCompletedServerRpc() { NotBuiltYet(); }
