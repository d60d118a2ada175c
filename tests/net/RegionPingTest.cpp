/*
 * Feeds RegionPing answers of the form region#0#time sent, each with its time of arrival, and
 * checks which region it prefers; then runs its routine against a local UDP socket to see what is
 * sent.
 */
#include "net/RegionPing.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/net/UdpSocket.h"
#include "engine/scene/Routines.h"

TEST(RegionPingTest, TheBestRegionLosesLittleAndAnswersSoon) {
    RegionPing ping;
    for (int i = 0; i < 10; ++i) ping.Receive("near#0#1000", 1040);
    EXPECT_EQ(ping.Best(), "near");
    // At 20 these are quicker than near's 40, but there are nine, not ten.
    for (int i = 0; i < 9; ++i) ping.Receive("lossy#0#1000", 1020);
    EXPECT_EQ(ping.Best(), "near");
    for (int i = 0; i < 10; ++i) ping.Receive("fast#0#1000", 1010);
    EXPECT_EQ(ping.Best(), "fast");
}

TEST(RegionPingTest, OldAndDamagedAnswersDontCount) {
    RegionPing ping;
    // 999 is 1001 old, 2001 lies ahead; 1000, below, just counts.
    for (const char* text : {"a#0#999", "a#0#2001", "a", "a#0", "a#0#x"}) ping.Receive(text, 2000);
    EXPECT_EQ(ping.Best(), "");
    ping.Receive("a#0#1000", 2000);
    EXPECT_EQ(ping.Best(), "a");
}

TEST(RegionPingTest, RegionsAreAskedByDatagrams) {
    UdpSocket region;
    ASSERT_TRUE(region.Open(0));
    RegionPing ping;
    PingServiceInfo info;
    info.pingServiceEndpoints = {{"here", "", 0, "127.0.0.1", region.Port()}};
    Routines::Start(nullptr, nullptr, ping.CheckLowPing(info));
    RunFrames(100);
    EXPECT_TRUE(region.Receive(5).value_or("").starts_with("here#0#"));
}
