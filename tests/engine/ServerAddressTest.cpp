#include "engine/session/ServerAddress.h"

#include <gtest/gtest.h>

TEST(ServerAddressTest, OneAddressLeadsToRoomsAndService) {
    const struct {
        const char *text, *host;
        int roomPort;
        const char* service;
    } cases[] = {
        {"play.friends.test", "play.friends.test", 7780, "http://play.friends.test:7780"},
        {"play.friends.test/", "play.friends.test", 7780, "http://play.friends.test:7780"},
        {"127.0.0.1:9000", "127.0.0.1", 9000, "http://127.0.0.1:9000"},
        {"http://10.0.0.1:9000/", "10.0.0.1", 9000, "http://10.0.0.1:9000"},
        {"http://play.friends.test", "play.friends.test", 7780, "http://play.friends.test"},
        {"https://play.friends.test", "play.friends.test", 7780, "https://play.friends.test"},
        {"https://play.friends.test//", "play.friends.test", 7780, "https://play.friends.test"},
        {"https://play.friends.test:8443/game/", "play.friends.test", 7780, "https://play.friends.test:8443/game"},
        {"play friends", "play friends", 7780, "play friends"},
        {"", "", 7780, ""},
    };
    for (const auto& [text, host, roomPort, service] : cases) {
        const ServerAddress address(text);
        EXPECT_EQ(address.host, host) << text;
        EXPECT_EQ(address.roomPort, roomPort) << text;
        EXPECT_EQ(address.service, service) << text;
    }
}
