#pragma once
#include "core/ComponentBase.h"

// Helps to try things out: test keys, pickups, invitations.
class TestComponent : public ComponentBase {
public:
    int itemId = 0;
    std::string testRoomId;
    std::string testRoomPassword;

    // Throws one into the air above the player.
    void AddTestPickupObject(int pickupId);
    void MonitorReceiveInvite();

    // F2 refuses a character, F3 reads the test table, F4 logs some of it.
    void EachFrame() override;
};
