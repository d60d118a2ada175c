/*
 * Stores the role and local client id for all.
 */
#include "engine/net/Network.h"

void Network::SetRole(bool isServer, bool isClient, uint64_t localClientId) {
    s_isServer = isServer;
    s_isClient = isClient;
    s_localClientId = localClientId;
}
