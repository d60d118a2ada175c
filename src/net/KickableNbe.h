#pragma once
#include "engine/net/NetworkBehaviour.h"

// A barrel that can be kicked, in a session. The peer that last kicked or stopped it says where it rolls.
class KickableNbe : public NetworkBehaviour {
public:
    // By its network id.
    static bool GetBlueDrumNbe(uint64_t netObjId, KickableNbe*& nbe);

    uint64_t lastOperationClientId = 0;
};
