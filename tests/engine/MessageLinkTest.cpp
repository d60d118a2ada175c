#include "engine/net/MessageLink.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/net/UdpSocket.h"

// A line that can be cut.
class MessageLinkTest : public testing::Test {
protected:
    MessageLink server, client;
    UdpSocket clientSide, serverSide;
    uint32_t toServer = 0;
    std::string heard;

    MessageLinkTest() {
        clientSide.Open(0);
        serverSide.Open(0);
        toServer = client.Connect("127.0.0.1", clientSide.Port());
    }

    // Until somebody hears something: the seconds that it took.
    double Run(double longest, bool isCut = false) {
        using Clock = std::chrono::steady_clock;
        const Clock::time_point begin = Clock::now();
        auto passed = [&] { return std::chrono::duration<double>(Clock::now() - begin).count(); };
        for (heard.clear(); heard.empty() && passed() < longest;) {
            while (auto data = clientSide.Receive())
                if (!isCut) serverSide.Send("127.0.0.1", server.Port(), *data);
            while (auto data = serverSide.Receive())
                if (!isCut) clientSide.Send("127.0.0.1", client.Port(), *data);
            while (auto event = server.Next()) heard = event->message;
            while (client.Next()) continue;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return passed();
    }
};

TEST_F(MessageLinkTest, GoesOnSoonAfterThePauseOfALine) {
    constexpr double kPause = 2.4, kSoon = 1.6;
    client.Send(toServer, "first");
    Run(5);
    client.Send(toServer, "second");
    Run(5);
    ASSERT_EQ(heard, "second");
    client.Send(toServer, "third");
    Run(kPause, true);
    ASSERT_EQ(heard, "");
    EXPECT_LT(Run(10), kSoon);
    EXPECT_EQ(heard, "third");
}

// A link that anybody may ask, and who does.
class OpenLinkTest : public testing::Test {
protected:
    MessageLink relay{0, 8, {.packets = {1000, 1000}}}, player;

    // How often the relay looked until the player heard from it.
    int LooksUntilHeard(const std::string& address) {
        constexpr int kMost = 5000;
        player.Connect(address, relay.Port());
        for (int i = 0; i < kMost; ++i) {
            if (player.Next()) return i;
            relay.Next();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return kMost;
    }
};

// As on a server with two: nobody takes an answer from the one that he hasn't asked.
TEST_F(OpenLinkTest, AnswersFromTheAddressThatWasAsked) { EXPECT_LT(LooksUntilHeard("127.0.0.2"), 1000); }

TEST_F(OpenLinkTest, WhatIsNoMessageKeepsNobodyWaiting) {
    constexpr int kEach = 15, kFew = 10;
    UdpSocket stranger;
    stranger.Open(0);
    for (int i = 0; i < kEach; ++i)
        for (const size_t size : {0, 5000}) stranger.Send("127.0.0.1", relay.Port(), std::string(size, 'x'));
    EXPECT_LT(LooksUntilHeard("127.0.0.1"), kFew);
}
