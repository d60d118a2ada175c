#pragma once
#include <string>

#include "engine/net/RelayProtocol.h"

// Where a relay program runs, as players and content name it. One address leads to its rooms, by UDP, and to its online
// service, by HTTP.
//
// "den" or "192.168.1.5:9000", in one's own network, has both on the program's port. Elsewhere, as at
// "play.friends.test", passwords need TLS: a proxy has it and leads to the service, and the rooms lie past it.
// "https://friends.test/play" is for a proxy with a port or path of its own. "http://friends.test:7780" is without TLS,
// since somebody wants it so.
struct ServerAddress {
    // Nothing is known of an empty one.
    explicit ServerAddress(const std::string& text);

    std::string host;
    int roomPort = kUsualRelayPort;
    std::string service;  // what the paths of its functions follow: without a slash at its end

    static inline std::string wanted;  // by the command line; goes before the configured one
};
