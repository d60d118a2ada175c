#pragma once
#include "app/ComponentBase.h"

// Helps to try things out: test keys, pickups, invitations.
class TestComponent : public ComponentBase {
public:
    int itemId = 0;
    std::string testRoomId;
    std::string testRoomPassword;

    void AddTestPickupObject(int pickupId);
    void MonitorReceiveInvite();
};
