/*
 * Sends datagrams between two sockets on the loopback address. Port 0 lets the system choose a
 * port, and an empty datagram must differ from none at all.
 */
#include "engine/net/UdpSocket.h"

#include <gtest/gtest.h>

TEST(UdpSocketTest, DatagramsGoBothWays) {
    UdpSocket server, client, refused;
    ASSERT_TRUE(server.Open(0));
    ASSERT_TRUE(client.Open(0));
    EXPECT_FALSE(refused.Open(server.Port()));
    EXPECT_FALSE(server.Receive());
    EXPECT_FALSE(client.Send("nowhere", 1, "x"));
    EXPECT_TRUE(client.Send("127.0.0.1", server.Port(), "shanghai#0#1700000000000"));
    EXPECT_EQ(server.Receive(5), "shanghai#0#1700000000000");
    EXPECT_TRUE(server.Send("127.0.0.1", client.Port(), ""));
    EXPECT_EQ(client.Receive(5), "");
}
