#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

// The dragon's hall, with its embers and the bridge behind it.
class VivOdiRoomPlaceable : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    static constexpr int HallHeight = 18;  // rows of cells

    // Embers a second.
    float roomEmbers = 100;
    float pitEmbers = 300;
    float nearDeathPitEmbers = 600;
    float idlePitEmbers = 100;
    float transitioningEmbers = 500;
    bool UseInvariantTime = false;  // while the game stands still

    bool VivOdiKilled = false;
    void ExtendDeathBridge();
    void SyncDeathBridge(bool vivOdiKilled);

    void ConfigureOnPlacement(RoomHandler* room) override;
};
