#pragma once
#include "core/OverridableBool.h"
#include "engine/Core.h"

class Camera;
class DungeonData;
class PlayerController;
class RoomHandler;

// The map of the floor, as the game knows it: what it tells the map of rooms and players, and whether it lies over the
// screen. Without one nobody is shown the way, and the game goes on.
class FloorMap : public Component {
public:
    // Searched in the scene when none is known.
    static FloorMap* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }
    static bool IsOpen() { return HasInstance() && Instance()->IsFullscreen(); }  // over the whole screen

    // --- Rooms ---

    virtual void InitializeMinimap(DungeonData* data) = 0;
    virtual void RevealMinimapRoom(RoomHandler* revealedRoom, bool force = false, bool doBuild = true,
                                   bool isCurrentRoom = true) = 0;
    // The players have left it.
    virtual void DeflagPreviousRoom(RoomHandler* previousRoom) = 0;
    virtual void RevealAllRooms(bool revealSecretRooms) = 0;
    // One flag for each room of the floor.
    virtual void RevealRoomsBySaveData(const std::vector<bool>& visitedData) = 0;

    // --- What stands on it ---

    // Gives the icon that it made from the template; null without one.
    virtual GameObject* RegisterRoomIcon(RoomHandler* room, GameObject* iconPrefab, bool forceActive = false) = 0;
    virtual void DeregisterRoomIcon(RoomHandler* room, GameObject* icon) = 0;
    virtual void UpdatePlayerPositionExact(Vector3 worldPosition, PlayerController* player, bool isDying = false) = 0;
    // They come back with the next update.
    virtual void ClearPlayerMarker() = 0;

    bool PreventAllTeleports = false;
    std::vector<Ref<RoomHandler>> roomsContainingTeleporters;  // from south to north, then from west to east
    virtual void RegisterTeleportIcon(RoomHandler* room, GameObject* iconPrefab, Vector2 position) = 0;
    virtual bool HasTeleporterIcon(RoomHandler* room) const = 0;

    // --- The view: small or over the whole screen ---

    Ref<Camera> cameraRef;
    OverridableBool TemporarilyPreventMinimap{false};
    bool HeldOpen = false;  // stays large without a button

    bool IsFullscreen() const { return m_isFullscreen; }
    virtual void ToggleMinimap(bool fullscreen, bool holdOpen = false) = 0;
    virtual bool HasJustToggled() const = 0;  // in this frame
    // The large one. The small one also makes way for what somebody says.
    virtual bool CanBeOpened() const = 0;

protected:
    static inline Ref<FloorMap> s_instance;
    bool m_isFullscreen = false;
};
