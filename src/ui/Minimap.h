#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "ui/MinimapMinimapDisplayMode.h"

class Camera;
class DungeonData;
class MinimapUIController;
class PlayerController;
class RoomHandler;
class TileIndexGrid;
class spkTileMap;

// The map of the floor, drawn as the players see its rooms: small in a corner, or over the whole screen.
class Minimap : public Component {
public:
    using MinimapDisplayMode = MinimapMinimapDisplayMode;

    // Searched in the scene when none is known.
    static Minimap* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }

    Ref<spkTileMap> tilemap;
    Ref<TileIndexGrid> indexGrid;                   // walls
    Ref<TileIndexGrid> CurrentRoomBorderIndexGrid;  // walls of rooms that nobody has entered
    Ref<TileIndexGrid> darkIndexGrid;               // exits
    Ref<TileIndexGrid> redIndexGrid;                // locked ones
    Ref<Camera> cameraRef;
    Ref<MinimapUIController> UIMinimap;

    // --- Showing it ---

    bool TemporarilyPreventMinimap = false;
    bool m_isFullscreen = false;
    bool HeldOpen = false;  // stays large without a button
    // The part of the screen that it takes.
    float currentXRectFactor = 1;
    float currentYRectFactor = 1;

    bool PreventMinimap() const;
    MinimapDisplayMode MinimapMode() const;
    static bool DoMinimap();
    bool IsFullscreen() const { return m_isFullscreen; }
    bool IsFaded() const { return m_isFaded; }
    bool IsPanning() const { return m_isAutoPanning; }
    void ToggleMinimap(bool fullscreen, bool holdOpen = false);
    void UpdateScale();
    void AttemptZoomMinimap(float zoom);
    void AttemptZoomCamera(float zoom);
    void TogglePresetZoomValue();
    Vector3 GetCameraBasePosition() const;
    void AttemptPanCamera(Vector3 delta);
    void PanToPosition(Vector3 position);
    // Whether a cell of the simplified map is filled.
    bool Item(int x, int y) const;

    // --- Rooms ---

    void InitializeMinimap(DungeonData* data);
    void RevealMinimapRoom(RoomHandler* revealedRoom, bool force = false, bool doBuild = true,
                           bool isCurrentRoom = true);
    // The players have left it.
    void DeflagPreviousRoom(RoomHandler* previousRoom);
    void RevealAllRooms(bool revealSecretRooms);
    // As if all had been visited.
    void ShowAllRoom();
    // One flag for each room of the floor.
    void RevealRoomsBySaveData(const std::vector<bool>& visitedData);

    // --- What stands on it ---

    // Gives the icon that it made from the template; null without one.
    GameObject* RegisterRoomIcon(RoomHandler* room, GameObject* iconPrefab, bool forceActive = false);
    void DeregisterRoomIcon(RoomHandler* room, GameObject* icon);
    void UpdatePlayerPositionExact(Vector3 worldPosition, PlayerController* player, bool isDying = false);
    void ClearPlayerMarker();

    bool PreventAllTeleports = false;
    std::vector<Ref<RoomHandler>> roomsContainingTeleporters;  // from south to north, then from west to east
    void RegisterTeleportIcon(RoomHandler* room, GameObject* iconPrefab, Vector2 position);
    bool HasTeleporterIcon(RoomHandler* room) const;
    void UpdateTeleporterIconForRoom(RoomHandler* targetRoom);
    const Dictionary<Ref<RoomHandler>, Ref<GameObject>>& RoomToTeleportMap() const { return m_roomToTeleportIconMap; }
    // Null when there is none near.
    RoomHandler* CheckIconsNearCursor(Vector3 screenPosition, GameObject*& icon) const;
    RoomHandler* GetNearestVisibleRoom(Vector2 screenPosition, float& dist) const;
    RoomHandler* NextSelectedTeleporter(int& selectedIndex, int dir) const;

private:
    static inline Ref<Minimap> s_instance;

    bool m_isFaded = false;
    bool m_isAutoPanning = false;
    Dictionary<Ref<RoomHandler>, Ref<GameObject>> m_roomToTeleportIconMap;
};
