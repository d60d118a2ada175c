#pragma once
#include "net/NetThingsProcess.h"
#include "net/PlacedSpawnInfos.h"
#include "world/breakables/KickableObject.h"

// The barrels that both peers have, and the castle's fireplace, which one of them puts out.
class NetKickableSyncProcess : public NetThingsProcess<NetKickableSyncProcess, KickableObject, KickableSpawnInfo> {
public:
    // The floor's own barrels stand as they should: now the host tells of them.
    void SetAdjustPhysicsFlag() { needAdjustPhysics = true; }
    // To somebody who has joined, if the castle's fire is out.
    static void TellFireplace(uint64_t clientId);
    // As soon as this peer is on that floor.
    void PutFireOut(int sceneId) { m_putOut.push_back(sceneId); }

    void Update() override;
    void ClearLevelData() override;

protected:
    const Ref<GameObject>& NetworkTemplate() const override { return Templates().KickableNgo; }
    size_t Batch() override { return needAdjustPhysics ? SIZE_MAX : 0; }
    void WhenAllAreTold() override { needAdjustPhysics = false; }
    void Describe(KickableObject& barrel, KickableSpawnInfo& info, bool isForJoined) const override;
    const Messages& Session() const override;
    void CatchUp(KickableObject& barrel, const KickableSpawnInfo& info) override;
    KickableObject* Create(const KickableSpawnInfo& info, RoomHandler& room) override;

private:
    std::vector<int> m_putOut;  // floors where the fire is out
    bool needAdjustPhysics = false;
};
