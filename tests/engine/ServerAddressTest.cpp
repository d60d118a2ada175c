/*
 * Checks how one typed address is split into a host, a port for the rooms and the base address of
 * the service. A table runs through the forms a user may type, and a second test looks at which
 * names count as local.
 */
#include "engine/session/ServerAddress.h"

#include <gtest/gtest.h>

TEST(ServerAddressTest, OneAddressLeadsToRoomsAndService) {
    // Without a scheme, local hosts get plain http with the room port, others https without it. A
    // scheme that is given stays: after http a port serves both, but 8443 after https belongs to
    // the service alone, and rooms keep 7780. Text that is no address passes through unchanged.
    const struct {
        const char *text, *host;
        int roomPort;
        const char* service;
    } cases[] = {
        {"192.168.1.5", "192.168.1.5", 7780, "http://192.168.1.5:7780"},
        {"127.0.0.1:9000/", "127.0.0.1", 9000, "http://127.0.0.1:9000"},
        {"Den", "den", 7780, "http://den:7780"},
        {"den.local:9000", "den.local", 9000, "http://den.local:9000"},
        {" Play.Friends.Test/ ", "play.friends.test", 7780, "https://play.friends.test"},
        {"play.friends.test:9000", "play.friends.test", 9000, "https://play.friends.test"},
        {"192.169.1.5", "192.169.1.5", 7780, "https://192.169.1.5"},
        {"http://play.friends.test:9000/", "play.friends.test", 9000, "http://play.friends.test:9000"},
        {"http://play.friends.test", "play.friends.test", 7780, "http://play.friends.test"},
        {"HTTPS://Play.Friends.Test//", "play.friends.test", 7780, "https://play.friends.test"},
        {"https://play.friends.test:8443/Game/", "play.friends.test", 7780, "https://play.friends.test:8443/Game"},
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

TEST(ServerAddressTest, OnlyNamesOutThereNeedTls) {
    for (const char* name :
         {"pc.router.box", "pc.home", "pc.home.arpa", "pc.internal", "pc.lan", "pc.local", "PC.LocalDomain"})
        EXPECT_TRUE(ServerAddress(name).service.starts_with("http://")) << name;
    // Local endings count as whole last parts of the name: "home" in front, inside a longer word
    // or as "homes" isn't enough.
    for (const char* name : {"home.friends.test", "friendshome.test", "pc.homes"})
        EXPECT_TRUE(ServerAddress(name).service.starts_with("https://")) << name;
}
