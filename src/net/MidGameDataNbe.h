#pragma once
#include "engine/net/NetworkBehaviour.h"

// Keeps the saved run of both players.
class MidGameDataNbe : public NetworkBehaviour {
public:
    // Whoever asks, the host saves.
    void RequestSaveMidGameDataClientRpc();
    void SendMidGameDataToOtherClientRpc(const std::string& data, const ClientTargets& targets);
};
