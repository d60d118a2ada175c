#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class MovingPlatform;
class VivOdiController;

// The dragon's hall, with its embers and the bridge behind it.
class VivOdiRoomPlaceable : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    static constexpr int HallHeight = 18;  // rows of cells

    // Its corner may lie nearer to the room next door. Null when the room isn't a dragon's.
    static VivOdiRoomPlaceable* Of(const RoomHandler* room);

    // Embers a second.
    float roomEmbers = 100;
    float pitEmbers = 300;
    float nearDeathPitEmbers = 600;
    float idlePitEmbers = 100;
    float transitioningEmbers = 500;
    bool UseInvariantTime = false;  // while the game stands still

    bool VivOdiKilled = false;
    bool deathBridgeExtended = false;
    void ExtendDeathBridge();
    void HideDeathBridge();
    void SyncDeathBridge(bool vivOdiKilled);

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override;

private:
    Routine Begin();
    VivOdiController* FindDragon() const;
    void FindPitBounds();
    void ZoomOut();
    void EmitEmbers() const;

    Ref<RoomHandler> m_room;
    Ref<VivOdiController> m_vivodiController;
    Ref<MovingPlatform> m_deathBridge;
    Vector2 m_pitMin, m_pitMax;
    Vector2 m_bodyMin, m_bodyMax;  // where the dragon stands
};
