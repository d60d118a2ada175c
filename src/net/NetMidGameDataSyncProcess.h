#pragma once
#include "engine/net/Network.h"
#include "net/NetProcess.h"
#include "run/MidGameSaveData.h"

// The saved run of both players. The host makes it, and both keep it in memory.
class NetMidGameDataSyncProcess : public NetProcessOf<NetMidGameDataSyncProcess> {
public:
    Ref<MidGameSaveData> SaveData;  // null before there is one

    void SaveMulitplayerMidGameData(GlobalDungeonDataValidTilesets tilesets, const std::string& guid);
    void Send(const ClientTargets& targets) const;
    void ApplyRemoteMidGameData(const std::string& data);

    void ClearCacheData() override { SaveData = nullptr; }
};
