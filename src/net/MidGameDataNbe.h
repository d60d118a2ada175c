#pragma once
#include "engine/session/NetworkBehaviour.h"

// Keeps the saved run of both players.
class MidGameDataNbe : public NetworkBehaviour {
public:
    // On the host: it saves, in the next frame.
    static void RequestSave();
    void SendMidGameDataToOtherClientRpc(const std::string& data, const ClientTargets& targets);
};
