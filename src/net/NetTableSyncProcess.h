/*
 * Supplies what NetThingsProcess leaves open for tables: the network template, the messages, and
 * how a table is described, copied and brought up to date. When each of these is called is decided
 * by the base.
 */
#pragma once
#include "net/NetThingsProcess.h"
#include "net/PlacedSpawnInfos.h"
#include "world/breakables/FlippableCover.h"

// The tables that both peers have.
class NetTableSyncProcess : public NetThingsProcess<NetTableSyncProcess, FlippableCover, TableSpawnInfo> {
public:
    void ClearLevelData() override;

protected:
    const Ref<GameObject>& NetworkTemplate() const override { return Templates().TableNgo; }
    void Describe(FlippableCover& table, TableSpawnInfo& info, bool isForJoined) const override;
    const Messages& Session() const override;
    void CatchUp(FlippableCover& table, const TableSpawnInfo& info) override;
    FlippableCover* Create(const TableSpawnInfo& info, RoomHandler& room) override;
};
