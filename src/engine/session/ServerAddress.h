#pragma once
#include <string>

#include "engine/net/RelayProtocol.h"

// Where a relay program runs, as players and content name it. One address leads to its rooms, by UDP, and to its online
// service, by HTTP:
//
//     192.168.1.5, den:9000        in one's own network: both on the program's port
//     play.friends.test            elsewhere passwords need TLS: the service by a proxy, which has it; the rooms past
//     it https://friends.test/play    the same, where the proxy has another port or a path http://friends.test:7780
//     both on the program's port, without TLS, since somebody wants it so
struct ServerAddress {
    // Nothing is known of an empty one.
    explicit ServerAddress(const std::string& text);

    std::string host;
    int roomPort = kUsualRelayPort;
    std::string service;  // what the paths of its functions follow: without a slash at its end

    static inline std::string wanted;  // by the command line; goes before the configured one
};
