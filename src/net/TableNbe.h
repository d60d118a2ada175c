#pragma once
#include "engine/net/NetworkBehaviour.h"

// A table that can be flipped, in a session.
class TableNbe : public NetworkBehaviour {
public:
    // By its network id.
    static bool GetTableNbe(uint64_t netObjId, TableNbe*& nbe);

    void BreakTableServerRpc(Vector2 sourceDirection);
};
