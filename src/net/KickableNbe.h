#pragma once
#include "net/NetThingBehaviour.h"
#include "world/breakables/KickableObject.h"

class NetKickableSyncProcess;

// How a barrel stands.
struct KickableNetInfo {
    Vector2 pos;
    bool isBroken = false;
    bool operator==(const KickableNetInfo& other) const;
};

// A barrel that can be kicked, in a session. The peer that last kicked or stopped it says where it rolls.
class KickableNbe : public NetThingBehaviour<KickableNbe, NetKickableSyncProcess, KickableObject> {
public:
    static bool GetBlueDrumNbe(uint64_t netObjId, KickableNbe*& nbe) { return Find(netObjId, nbe); }
    static void Move(KickableObject& barrel, Vector2 pos);

    uint64_t lastOperationClientId = 0;
    void SendKick(Vector2 direction);
    void SendStop(bool bounceBack, Vector2 pos);
    void SendAttachFirePlace();
    void Apply(const KickableNetInfo& info);

    void EachFrame() override;
    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override;
    void OnOwnerChanged() override { lastOperationClientId = OwnerClientId(); }

protected:
    void WhenLost() override;

private:
    void TellBroken();

    bool m_isBroken = false;
    KickableNetInfo prevInfo;  // the last that was sent or received
};
