#pragma once
#include "engine/net/NetworkBehaviour.h"

// A mine cart of a session: the host moves it, the other peer follows.
class MineCartNbe : public NetworkBehaviour {
public:
    // By its network id.
    static bool TryGetMineCartNbe(uint64_t netObjId, MineCartNbe*& nbe);

    // 1 is the host's player, 2 the other one, 3 anybody or anything else, 0 nobody.
    bool havePlayer = false;
    int whoInMineCart = 0;
    void SetRider(int whoInMineCart);
    void RemoveRider();
    // The vice client's player gets in or out.
    void SendPlayerInteractMinecartServerRpc();
    void SendMineCartAniSync(const std::string& animationName, float clipFpsFraction);

    // What the vice client's player does while it rides, for the host's cart.
    bool RecordWasPressed = false;
    Vector3 RecordMoveVector;
    bool IsUseRollBtnMode = false;
    bool IsBrindlecrestInputValid = false;
};
