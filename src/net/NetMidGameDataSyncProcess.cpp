/*
 * Builds the saved run from both players, sends it to chosen clients as JSON and takes in the one
 * that arrives. SaveData is what the three methods share: the first and the last set it, and Send
 * does nothing while it is null.
 */
#include "net/NetMidGameDataSyncProcess.h"

#include "engine/core/JsonRecords.h"
#include "net/ClientBaseNbe.h"
#include "net/MidGameDataNbe.h"
#include "net/NetCreateDestroyPlayerProcess.h"
#include "player/PlayerController.h"

void NetMidGameDataSyncProcess::SaveMulitplayerMidGameData(GlobalDungeonDataValidTilesets tilesets,
                                                           const std::string& guid) {
    const auto* players = NetCreateDestroyPlayerProcess::DirectInstance.Get();
    PlayerController *own = nullptr, *other = nullptr;
    if (players)
        for (const Ref<PlayerController>& player : players->AllPlayers)
            if (player) (player->IsRemotePlayer() ? other : own) = player.Get();
    // With only one of the two players present, the earlier SaveData stays.
    if (own && other) SaveData = MidGameSaveData::NewMidGameSaveData_Net(own, other, tilesets, guid);
}

void NetMidGameDataSyncProcess::Send(const ClientTargets& targets) const {
    const ClientBaseNbe* hub = ClientBaseNbe::OwnerInstance.Get();
    if (SaveData && hub && hub->MidGameDataNbe)
        hub->MidGameDataNbe->SendMidGameDataToOtherClientRpc(WriteJson(SaveData), targets);
}

void NetMidGameDataSyncProcess::ApplyRemoteMidGameData(const std::string& data) {
    // Read into an empty reference first, so nothing of the former run mixes with the new one.
    Ref<MidGameSaveData> received;
    ReadJson(data, received);
    SaveData = received;
}
