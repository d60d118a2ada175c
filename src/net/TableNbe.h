#pragma once
#include "net/NetThingBehaviour.h"
#include "world/breakables/FlippableCover.h"

class NetTableSyncProcess;

// How a table stands.
struct TableNetInfo {
    Vector2 pos;
    float hitPoint = 0;
    bool operator==(const TableNetInfo& other) const {
        return pos == other.pos && std::abs(hitPoint - other.hitPoint) < 0.01f;
    }
};

// A table that can be flipped, in a session. Flips and breaks go through the host and come back to both peers.
class TableNbe : public NetThingBehaviour<TableNbe, NetTableSyncProcess, FlippableCover> {
public:
    static bool GetTableNbe(uint64_t netObjId, TableNbe*& nbe) { return Find(netObjId, nbe); }

    // -1 when no player flips it.
    void FlipTableServerRpc(int64_t clientId, DungeonDataDirection flipDirection);
    void BreakTableServerRpc(Vector2 sourceDirection);
    void Apply(const TableNetInfo& info);

    void EachFrame() override;
    void OnNetworkDespawn() override;

private:
    TableNetInfo prevInfo;  // the last that was sent or received
};
