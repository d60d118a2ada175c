#pragma once
#include <string>

#include "engine/net/RelayProtocol.h"

// Where a relay program runs, as players and content name it. One address leads to its rooms, by UDP, and to its online
// service, by HTTP:
//
//     play.friends.test, play.friends.test:9000    both on the program's own port
//     https://play.friends.test                    the service by a proxy with TLS; the rooms past it, on the usual
//     port
struct ServerAddress {
    // Nothing is known of an empty one.
    explicit ServerAddress(const std::string& text);

    std::string host;
    int roomPort = kUsualRelayPort;
    std::string service;  // what the paths of its functions follow: without a slash at its end

    static inline std::string wanted;  // by the command line; goes before the configured one
};
