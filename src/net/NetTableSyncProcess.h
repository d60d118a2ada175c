#pragma once
#include "net/NetThingsProcess.h"
#include "net/PlacedSpawnInfos.h"
#include "world/FlippableCover.h"

// The tables that both peers have.
class NetTableSyncProcess : public NetThingsProcess<NetTableSyncProcess, FlippableCover, TableSpawnInfo> {
public:
    void ClearLevelData() override;

protected:
    const Ref<GameObject>& NetworkTemplate() const override { return Templates().TableNgo; }
    void Describe(FlippableCover& table, TableSpawnInfo& info, bool isForJoined) const override;
    void Tell(const std::vector<TableSpawnInfo>& infos) const override;
    void AnnounceAll(uint64_t clientId) const override;
    void TellAll(const std::vector<TableSpawnInfo>& infos, uint64_t clientId) const override;
    FlippableCover* Create(const TableSpawnInfo& info, RoomHandler& room) override;
};
