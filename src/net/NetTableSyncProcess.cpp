/*
 * Turns tables into records on the host and records into tables on the other peer; the base class
 * keeps the queues and calls in here. The meaning of pos depends on isMoved: a place within the
 * room for a newly placed table, a position in the world for one described to a client that joined
 * later.
 */
#include "net/NetTableSyncProcess.h"

#include "dungeon/DungeonPlaceableUtility.h"
#include "net/TableNbe.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/SurfaceDecorator.h"

RECORD(TableSpawnInfo, netObjId, idx, sceneId, roomIdx, pos, isMoved, isFlipped, fdir, hitPoint);

void NetTableSyncProcess::Describe(FlippableCover& table, TableSpawnInfo& info, bool isForJoined) const {
    info.isFlipped = table.IsFlipped();
    info.fdir = table.DirectionFlipped();
    // For a new table SendSpawnTable has already filled in the rest.
    if (!isForJoined) return;
    info.idx = Templates().GetIndexByName(table.Name());
    info.isMoved = true;
    info.pos = table.specRigidbody()->Position().UnitPosition();
    info.hitPoint = table.Breakable() ? table.Breakable()->HitPoints : 0;
}

static const NetTableSyncProcess::Messages s_messages("桌子", "桌子", "CreateTables", {0, 3021061014});
const NetTableSyncProcess::Messages& NetTableSyncProcess::Session() const { return s_messages; }

FlippableCover* NetTableSyncProcess::Create(const TableSpawnInfo& info, RoomHandler& room) {
    GameObject* prefab = Templates().GetTableByIndex(info.idx);
    // InstantiateForNet takes a place within the room: with the room's base at (40, 12), a world
    // position of (43, 15) becomes (3, 3).
    const Vector2 cell = info.isMoved ? info.pos - room.area->basePosition.ToVector2() : info.pos;
    GameObject* object = prefab ? DungeonPlaceableUtility::InstantiateForNet(prefab, room, cell) : nullptr;
    auto* table = object ? object->GetComponentInChildren<FlippableCover>(true) : nullptr;
    auto* breakable = object ? object->GetComponentInChildren<MajorBreakable>(true) : nullptr;
    if (!table || !breakable) return nullptr;
    if (auto* surface = info.isMoved ? nullptr : object->GetComponent<SurfaceDecorator>()) surface->Decorate(&room);
    if (info.isMoved) table->MoveTo(info.pos);
    if (info.isFlipped) table->Flip_Net({}, info.fdir);
    breakable->HitPoints = info.hitPoint;
    // A table without hit points is broken at once, and only one that is neither broken nor
    // flipped can be used.
    if (info.hitPoint <= 0)
        breakable->ApplyDamage(std::numeric_limits<float>::infinity(), {}, false, false, true);
    else if (!info.isFlipped)
        room.RegisterInteractable(table);
    return table;
}

void NetTableSyncProcess::CatchUp(FlippableCover& table, const TableSpawnInfo& info) {
    // Records may come twice, so a table already flipped here stays as it is.
    if (!info.isFlipped || table.IsFlipped()) return;
    table.Flip_Net({}, info.fdir);
    if (info.isMoved) table.MoveTo(info.pos);
}

void NetTableSyncProcess::ClearLevelData() {
    // Only the host destroys the session's objects. The base then empties its lists except
    // m_expected, which may already hold tables of the next level.
    if (Network::IsServer()) TableNbe::CleanAll();
    NetThingsProcess::ClearLevelData();
}
