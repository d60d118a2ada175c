#include "world/VivOdiRoomPlaceable.h"
#include "net/WorldEvent.h"

CLASS(VivOdiRoomPlaceable, DungeonPlaceableBehaviour, roomEmbers, pitEmbers, nearDeathPitEmbers, idlePitEmbers,
      transitioningEmbers);

// The vice client asks when its hall is made.
static const WorldEvent<bool> s_bridge("SendDeathBridgeToOther", EventPath::FromHost, [](bool isKilled) {
    Log::Message("[龙桥]副机收到 龙桥状态:{0}", isKilled ? "True" : "False");
    if (auto* hall = FindFirst<VivOdiRoomPlaceable>(true)) hall->SyncDeathBridge(isKilled);
});
static const WorldEvent<> s_askBridge("RequestDeathBridge", EventPath::ToHost, [] {
    const auto* hall = FindFirst<VivOdiRoomPlaceable>(true);
    if (!hall) return;
    Log::Message("[龙桥]主机发送 龙桥状态:{0}", hall->VivOdiKilled ? "True" : "False");
    s_bridge.Tell(hall->VivOdiKilled);
});

void VivOdiRoomPlaceable::ExtendDeathBridge() { NotBuiltYet(); }
void VivOdiRoomPlaceable::SyncDeathBridge(bool vivOdiKilled) { NotBuiltYet(); }
void VivOdiRoomPlaceable::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
