#pragma once
#include "net/NetThingBehaviour.h"
#include "world/carts/MineCartController.h"

class NetMineCartSyncProcess;

// What the vice client's player does while it rides, for the host's cart.
struct RiderInput {
    bool RecordWasPressed = false;
    Vector3 RecordMoveVector;
    bool IsUseRollBtnMode = false;
    bool IsBrindlecrestInputValid = false;
};

// A mine cart of a session: the host moves it, the other peer follows.
class MineCartNbe : public NetThingBehaviour<MineCartNbe, NetMineCartSyncProcess, MineCartController>,
                    public RiderInput {
public:
    static bool TryGetMineCartNbe(uint64_t netObjId, MineCartNbe*& nbe) { return Find(netObjId, nbe); }

    // 1 is the host's player, 2 the other one, 3 anybody or anything else, 0 nobody.
    bool havePlayer = false;
    int whoInMineCart = 0;
    void SetRider(int whoInMineCart);
    void TellRiderTo(uint64_t clientId);
    void RemoveRider();
    void ApplyRider(bool isRiding, int who);
    // The vice client's player gets in or out.
    void SendPlayerInteractMinecartServerRpc();
    void SendMineCartAniSync(const std::string& animationName, float clipFpsFraction);
    Vector2 target;  // where the host has it
    // From here to there; zero when it is as good as there.
    Vector2 Gap(const MineCartController& cart) const;

    void Hear(RiderInput input);
    // What he has pressed since the last call.
    RiderInput TakeInput();

    void EachFrame() override;
    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override;
    void OnOwnerChanged() override;

protected:
    void WhenFound(MineCartController& cart) override;

private:
    bool m_isSeatOpen = false;  // the host has named a rider whom this peer hasn't seated yet
    void TellRider();
    void SeatRider(MineCartController& cart);
    void SendInput(const MineCartController& cart);
    void Follow(MineCartController& cart) const;
};
