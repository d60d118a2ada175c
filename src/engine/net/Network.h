#pragma once
#include <cstdint>
#include <optional>
#include <vector>

// Whom a call from the host goes to; without a value, all clients, the host's own included.
using ClientTargets = std::optional<std::vector<uint64_t>>;

// The part that this program plays in a network session. The host is server and client at once; without a session a
// program is neither.
class Network {
public:
    static bool IsServer() { return s_isServer; }
    static bool IsClient() { return s_isClient; }
    static bool IsHost() { return s_isServer && s_isClient; }
    static uint64_t LocalClientId() { return s_localClientId; }
    static uint64_t ServerClientId() { return s_serverClientId; }

    static void SetRole(bool isServer, bool isClient, uint64_t localClientId = 0);
    // Another peer's id once the first host has left.
    static void SetServerClientId(uint64_t clientId) { s_serverClientId = clientId; }

private:
    static inline bool s_isServer = false;
    static inline bool s_isClient = false;
    static inline uint64_t s_localClientId = 0;
    static inline uint64_t s_serverClientId = 0;
};
