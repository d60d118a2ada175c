/*
 * Tells the shared handling of network things what is particular to mine carts: their template,
 * their record, their room and how one is created.
 */
#pragma once
#include "net/NetThingsProcess.h"
#include "net/PlacedSpawnInfos.h"
#include "world/carts/MineCartController.h"

// The mine carts that both peers have.
class NetMineCartSyncProcess : public NetThingsProcess<NetMineCartSyncProcess, MineCartController, MineCartSpawnInfo> {
public:
    void ClearLevelData() override;

protected:
    const Ref<GameObject>& NetworkTemplate() const override { return Templates().MineCartNgo; }
    void Describe(MineCartController& cart, MineCartSpawnInfo& info, bool isForJoined) const override;
    const Messages& Session() const override;
    RoomHandler* RoomOf(const MineCartSpawnInfo& info) const override;
    // A record with forceSend may come without a known room, since RoomOf can look for the
    // trapdoor's room instead.
    bool NeedsRoom(const MineCartSpawnInfo& info) const override { return !info.forceSend; }
    MineCartController* Create(const MineCartSpawnInfo& info, RoomHandler& room) override;
};
