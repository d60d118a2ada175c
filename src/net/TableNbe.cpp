/*
 * Keeps a flippable table alike on the peers of a session. Each peer compares its own table with
 * prevInfo and tells the others of a difference; they take it over in Apply. Since prevInfo holds
 * what was last sent or received, a state taken from another peer isn't reported back as news.
 * Flips and breaks travel as events of their own.
 */
#include "net/TableNbe.h"

#include "net/NetTableSyncProcess.h"
#include "net/SharedEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/breakables/MajorBreakable.h"

CLASS(TableNbe, NetworkBehaviour);
RECORD(TableNetInfo, pos, hitPoint);

// Whoever tells it has it already.
static const SharedEvent<TableNbe, uint64_t, TableNetInfo> s_state(
    "TableNbe.SyncTableState", EventPath::ToAll,
    [](TableNbe* nbe, uint64_t sender, const TableNetInfo& info) {
        if (sender != Network::LocalClientId()) nbe->Apply(info);
    },
    CallRight::Anybody, Delivery::Unreliable);
static const SharedEvent<TableNbe, int64_t, DungeonDataDirection> s_flip(
    "TableNbe.FlipTable", EventPath::ToAll,
    [](TableNbe* nbe, int64_t clientId, DungeonDataDirection direction) {
        if (FlippableCover* table = nbe->Hold()) table->Flip_Net(clientId, direction);
    },
    CallRight::Anybody);
static const SharedEvent<TableNbe, Vector2> s_break(
    "TableNbe.BreakTable", EventPath::ToAll,
    [](TableNbe* nbe, Vector2 sourceDirection) {
        FlippableCover* table = nbe->Hold();
        if (table && table->Breakable()) table->Breakable()->Break(sourceDirection, false);
        auto* process = NetTableSyncProcess::DirectInstance.Get();
        // Without a table held here there is nothing to break, so the process is told by the
        // object's number instead.
        if (!table && process) process->Drop(nbe->NetworkObjectId());
    },
    CallRight::Anybody);

void TableNbe::FlipTableServerRpc(int64_t clientId, DungeonDataDirection flipDirection) {
    s_flip.Tell(this, clientId, flipDirection);
}
void TableNbe::BreakTableServerRpc(Vector2 sourceDirection) { s_break.Tell(this, sourceDirection); }

void TableNbe::EachFrame() {
    const FlippableCover* table = Hold();
    const MajorBreakable* breakable = table ? table->Breakable() : nullptr;
    if (!breakable) return;
    if (IsTimeToSend()) {
        // Of the body, which stays at the pit's edge while the table falls.
        const TableNetInfo info{table->specRigidbody()->Position().GetPixelVector2(), breakable->HitPoints};
        // Hit points less than 0.01 apart count as equal, so tiny differences cause no message.
        // The new state is remembered in the same step as it is sent.
        if (info != prevInfo) s_state.Tell(this, Network::LocalClientId(), prevInfo = info);
    }
    // Stands after the sending, so that the last hit points can still go out in this frame. Only
    // the host removes the object.
    if (Network::IsServer() && breakable->IsBroken()) gameObject()->Destroy();
}

// Hit points only fall.
void TableNbe::Apply(const TableNetInfo& info) {
    if (info == prevInfo) return;
    // The state is remembered even if no table is held here. With 20 known, a late message of 25
    // leaves 20, while one of 12 lowers it to 12.
    prevInfo = {info.pos, std::min(info.hitPoint, prevInfo.hitPoint)};
    FlippableCover* table = Hold();
    MajorBreakable* breakable = table ? table->Breakable() : nullptr;
    if (!breakable) return;
    table->MoveTo(info.pos);
    // The difference is dealt as damage: 40 here and 25 told make 15. A higher number from the
    // other peer heals nothing.
    if (info.hitPoint < breakable->HitPoints)
        breakable->ApplyDamage(breakable->HitPoints - info.hitPoint, {}, false, false, true);
}

void TableNbe::OnNetworkDespawn() {
    NetThingBehaviour::OnNetworkDespawn();
    if (auto* process = NetTableSyncProcess::DirectInstance.Get()) process->Release(NetworkObjectId());
}
