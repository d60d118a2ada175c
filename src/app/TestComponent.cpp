#include "app/TestComponent.h"

CLASS(TestComponent, ComponentBase, itemId, testRoomId, testRoomPassword);

void TestComponent::AddTestPickupObject(int pickupId) { NotBuiltYet(); }
void TestComponent::MonitorReceiveInvite() { NotBuiltYet(); }
