#include "net/NetKickableSyncProcess.h"

#include "dungeon/DungeonPlaceableUtility.h"
#include "engine/scene/Scene.h"
#include "net/KickableNbe.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameStatsManager.h"
#include "world/FireplaceController.h"
#include "world/MinorBreakable.h"

RECORD(KickableSpawnInfo, netObjId, idx, sceneId, roomIdx, pos, isBroken);

void NetKickableSyncProcess::Describe(KickableObject& barrel, KickableSpawnInfo& info, bool isForJoined) const {
    info.pos = barrel.specRigidbody()->Position().UnitPosition();
    if (!isForJoined) return;
    info.idx = Templates().GetIndexByName(barrel.Name());
    const auto* breakable = barrel.GetComponent<MinorBreakable>();
    info.isBroken = !breakable || breakable->IsBroken();
}

void NetKickableSyncProcess::Tell(const std::vector<KickableSpawnInfo>& infos) const {
    ClientBaseNbe::OwnerInstance->CreateBlueDrumsServerRpc(infos);
}
void NetKickableSyncProcess::AnnounceAll(uint64_t clientId) const {
    ServerBaseNbe::Instance()->OnStartReplenishBlueDrumServerRpc(clientId);
}
void NetKickableSyncProcess::TellAll(const std::vector<KickableSpawnInfo>& infos, uint64_t clientId) const {
    ClientBaseNbe::OwnerInstance->OnReplenishBlueDrumsServerRpc(infos, clientId);
}

KickableObject* NetKickableSyncProcess::Create(const KickableSpawnInfo& info, RoomHandler& room) {
    static constexpr float kRollSpeed = 3;
    GameObject* prefab = Templates().GetBlueDrumByIndex(info.idx);
    GameObject* object = prefab ? DungeonPlaceableUtility::InstantiateForNet(prefab, room, info.pos) : nullptr;
    auto* barrel = object ? object->GetComponent<KickableObject>() : nullptr;
    auto* breakable = object ? object->GetComponent<MinorBreakable>() : nullptr;
    if (!barrel || !breakable) return nullptr;
    barrel->specRigidbody()->Initialize();
    barrel->specRigidbody()->Reinitialize();
    KickableNbe::Move(*barrel, info.pos);
    barrel->rollSpeed = kRollSpeed;
    barrel->AllowTopWallTraversal = true;
    room.RegisterInteractable(barrel);
    if (info.isBroken) breakable->NetSetBroken();
    return barrel;
}

void NetKickableSyncProcess::Update() {
    NetThingsProcess::Update();
    if (m_fireplaces.empty() || !GameManager::HasInstance() || !GameStatsManager::HasInstance()) return;
    const int sceneId = GameManager::Instance()->GetCurrentSceneId();
    auto here = std::find_if(m_fireplaces.begin(), m_fireplaces.end(),
                             [&](const Fireplace& fireplace) { return fireplace.sceneId == sceneId; });
    if (here == m_fireplaces.end()) return;
    const bool isOut = here->isOut;
    m_fireplaces.erase(here);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::FLAG_ROLLED_BARREL_INTO_FIREPLACE, isOut);
    auto* fireplace = isOut ? FindFirst<FireplaceController>(true) : nullptr;
    if (fireplace) fireplace->OnFireExtinguished_Net();
}

void NetKickableSyncProcess::ClearLevelData() {
    if (Network::IsServer()) KickableNbe::CleanAll();
    NetThingsProcess::ClearLevelData();
    needAdjustPhysics = false;
}
