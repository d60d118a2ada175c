#include "world/VivOdiRoomPlaceable.h"

CLASS(VivOdiRoomPlaceable, DungeonPlaceableBehaviour, roomEmbers, pitEmbers, nearDeathPitEmbers, idlePitEmbers,
      transitioningEmbers);

void VivOdiRoomPlaceable::ExtendDeathBridge() { NotBuiltYet(); }
void VivOdiRoomPlaceable::SyncDeathBridge(bool vivOdiKilled) { NotBuiltYet(); }
void VivOdiRoomPlaceable::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
