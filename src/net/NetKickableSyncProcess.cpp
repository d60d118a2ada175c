/*
 * Keeps the kickable barrels alike on both peers and passes on that a fireplace is out. Describe
 * fills the record of a barrel, CatchUp brings an existing barrel to the state in such a record,
 * and Create builds one from its template index. The fire takes its own path: TellFireplace sends
 * the scene id to one client, the event's handler queues it, and Update applies it once this peer
 * is in that scene.
 */
#include "net/NetKickableSyncProcess.h"

#include "dungeon/DungeonPlaceableUtility.h"
#include "engine/scene/Scene.h"
#include "net/KickableNbe.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "world/breakables/FireplaceController.h"
#include "world/breakables/MinorBreakable.h"

RECORD(KickableSpawnInfo, netObjId, idx, sceneId, roomIdx, pos, isBroken, isForFire);

void NetKickableSyncProcess::Describe(KickableObject& barrel, KickableSpawnInfo& info, bool isForJoined) const {
    info.pos = barrel.specRigidbody()->Position().UnitPosition();
    info.isForFire = barrel.AllowTopWallTraversal;
    // The index and the broken state are filled in for a joined peer only; otherwise they keep the
    // defaults of the record.
    if (!isForJoined) return;
    info.idx = Templates().GetIndexByName(barrel.Name());
    const auto* breakable = barrel.GetComponent<MinorBreakable>();
    // A barrel without a MinorBreakable counts as broken.
    info.isBroken = !breakable || breakable->IsBroken();
}

static const NetKickableSyncProcess::Messages s_messages("水桶", "水桶", "CreateBlueDrums", {0, 1702530653});
const NetKickableSyncProcess::Messages& NetKickableSyncProcess::Session() const { return s_messages; }

void NetKickableSyncProcess::CatchUp(KickableObject& barrel, const KickableSpawnInfo& info) {
    auto* breakable = barrel.GetComponent<MinorBreakable>();
    // A barrel that is already broken here stays as it is, so a record can break a barrel but
    // never mend one.
    if (!breakable || breakable->IsBroken()) return;
    KickableNbe::Move(barrel, info.pos);
    if (info.isBroken) breakable->NetSetBroken();
}

KickableObject* NetKickableSyncProcess::Create(const KickableSpawnInfo& info, RoomHandler& room) {
    GameObject* prefab = Templates().GetBlueDrumByIndex(info.idx);
    GameObject* object = prefab ? DungeonPlaceableUtility::InstantiateForNet(prefab, room, info.pos) : nullptr;
    auto* barrel = object ? object->GetComponent<KickableObject>() : nullptr;
    auto* breakable = object ? object->GetComponent<MinorBreakable>() : nullptr;
    if (!barrel || !breakable) return nullptr;
    barrel->specRigidbody()->Initialize();
    barrel->specRigidbody()->Reinitialize();
    KickableNbe::Move(*barrel, info.pos);
    if (info.isForFire) barrel->PrepareForFire();
    room.RegisterInteractable(barrel);
    if (info.isBroken) breakable->NetSetBroken();
    return barrel;
}

static const WorldEvent<int> s_fireplace("PushGameFlag", EventPath::FromHost, [](int sceneId) {
    if (auto* process = NetKickableSyncProcess::DirectInstance.Get()) process->PutFireOut(sceneId);
});

void NetKickableSyncProcess::TellFireplace(uint64_t clientId) {
    const auto* fireplace = FindFirst<FireplaceController>(true);
    if (fireplace && fireplace->IsOut()) s_fireplace.TellOnly(clientId, GameManager::Instance()->GetCurrentSceneId());
}

void NetKickableSyncProcess::Update() {
    NetThingsProcess::Update();
    if (m_putOut.empty() || !GameManager::HasInstance()) return;
    // This takes out every entry for the current scene at once: with 3, 5, 3 queued in scene 3,
    // only 5 is left waiting. The entry is used up even if no fireplace is found.
    if (std::erase(m_putOut, GameManager::Instance()->GetCurrentSceneId()) == 0) return;
    auto* fireplace = FindFirst<FireplaceController>(true);
    if (fireplace && !fireplace->IsOut()) fireplace->OnFireExtinguished_Net();
}

void NetKickableSyncProcess::ClearLevelData() {
    if (Network::IsServer()) KickableNbe::CleanAll();
    NetThingsProcess::ClearLevelData();
    needAdjustPhysics = false;
}
