#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "core/Overlays.h"
#include "core/shown/FloorMap.h"
#include "engine/core/Dictionary.h"
#include "engine/math/Ray.h"
#include "run/MinimapMinimapDisplayMode.h"

class CellData;
class EventBase;
class Material;
class MinimapUIController;
class Renderer;
class TileIndexGrid;
class spkBaseSprite;
class spkTileMap;

// The map of the floor, drawn as the players see its rooms: small in a corner, or over the whole screen. It lies apart
// from the floor, before a camera of its own, and an eighth as large; its object is the corner of the floor's grid.
//
// Each section has its own source file, such as Minimap_Rooms.cpp.
class Minimap : public FloorMap {
public:
    using MinimapDisplayMode = MinimapMinimapDisplayMode;
    using IconsByRoom = Dictionary<Ref<RoomHandler>, Ref<GameObject>>;

    static constexpr float kCellSize = 0.125f;

    static Minimap* Instance() { return static_cast<Minimap*>(FloorMap::Instance()); }

    Ref<spkTileMap> tilemap;                        // floors and walls; exits lie on the second layer
    Ref<TileIndexGrid> indexGrid;                   // walls
    Ref<TileIndexGrid> darkIndexGrid;               // exits
    Ref<TileIndexGrid> redIndexGrid;                // locked ones
    Ref<TileIndexGrid> CurrentRoomBorderIndexGrid;  // walls of rooms that nobody has entered
    Ref<MinimapUIController> UIMinimap;

    // --- Whether it is shown ---

    bool PreventMinimap() const;
    MinimapDisplayMode MinimapMode() const;
    static bool DoMinimap();
    // The small one is out of sight, or on its way there.
    bool IsFaded() const { return m_isFaded; }
    bool CanBeOpened() const override;

    // --- Rooms ---

    void InitializeMinimap(DungeonData* data) override;
    void RevealMinimapRoom(RoomHandler* revealedRoom, bool force = false, bool doBuild = true,
                           bool isCurrentRoom = true) override;
    void DeflagPreviousRoom(RoomHandler* previousRoom) override;
    void RevealAllRooms(bool revealSecretRooms) override;
    // As if all had been visited.
    void ShowAllRoom();
    void RevealRoomsBySaveData(const std::vector<bool>& visitedData) override;
    // A square where a way leads that nobody has gone yet.
    void DrawUnknownRoomSquare(RoomHandler* current, RoomHandler* adjacent, bool doBuild = true,
                               int overrideCellIndex = -1, bool isLockedDoor = false);
    void AssignColorToTile(int ix, int iy, int layer, Color color, spkTileMap* map);
    // Whether a cell of a simplified map is filled. There is none yet.
    bool Item(int x, int y) const { return false; }

    // --- What stands on it ---

    GameObject* RegisterRoomIcon(RoomHandler* room, GameObject* iconPrefab, bool forceActive = false) override;
    void DeregisterRoomIcon(RoomHandler* room, GameObject* icon) override;
    void UpdatePlayerPositionExact(Vector3 worldPosition, PlayerController* player, bool isDying = false) override;
    void ClearPlayerMarker() override;

    void RegisterTeleportIcon(RoomHandler* room, GameObject* iconPrefab, Vector2 position) override;
    bool HasTeleporterIcon(RoomHandler* room) const override;
    void UpdateTeleporterIconForRoom(RoomHandler* targetRoom);
    const IconsByRoom& RoomToTeleportMap() const { return roomToTeleportIconMap; }
    // The room with a teleporter at a point of the screen, with its icon; null when there is none.
    RoomHandler* CheckIconsNearCursor(Vector3 screenPosition, GameObject*& icon) const;
    // Among those whose teleporters work.
    RoomHandler* GetNearestVisibleRoom(Vector2 screenPosition, float& dist) const;
    // The nearest above a place of the map (1) or below it (-1), as one sees them; null when none lies that way.
    RoomHandler* NextTeleporterTowards(Vector2 place, int dir) const;
    RoomHandler* NextSelectedTeleporter(int& selectedIndex, int dir) const;

    // --- The view: small or over the whole screen ---

    // The part of the screen that it takes.
    float currentXRectFactor = 1;
    float currentYRectFactor = 1;

    bool HasJustToggled() const override;
    bool IsPanning() const { return m_isAutoPanning; }
    void ToggleMinimap(bool fullscreen, bool holdOpen = false) override;
    void UpdateScale();
    void AttemptZoomMinimap(float zoom);
    void AttemptZoomCamera(float zoom);
    void TogglePresetZoomValue();
    Vector3 GetCameraBasePosition() const;
    void AttemptPanCamera(Vector3 delta);
    void PanToPosition(Vector3 position);

    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void HandleInitialization();
    void OnCloseUIEvent(Object* sender, EventBase* e);
    Vector3 PlaceOf(IntVector2 cell) const;
    Vector3 PlaceOf(Vector2 worldPosition) const;

    // --- Whether it is shown ---

    void UpdateFade();
    void CheckRoomSealState();
    void FadeTo(bool isFaded);
    Routine TransitionToNewFadeState(bool newFadeState);
    void SetFade(float value);

    Ref<Material> m_mapMaskMaterial;  // shows the map's picture
    float m_cachedFadeValue = 1;
    bool m_isInitialized = false;
    bool m_isFaded = false;
    bool m_isTransitioning = false;

    // --- Rooms ---

    // The cells that the reveal under way has dealt with.
    class ProcessedCells {
    public:
        void Begin(int width, int height);
        bool IsInside(IntVector2 cell) const;
        // False when it was there already, or lies outside.
        bool Add(IntVector2 cell);

    private:
        int m_width = 0, m_height = 0;
        std::vector<bool> m_isProcessed;
    };
    Routine RevealMinimapRoomInternal(Ref<RoomHandler> revealedRoom, bool force, bool doBuild, bool isCurrentRoom);
    void DrawFloor(const RoomHandler& room, int floorTile);
    void DrawExit(const CellData& cell);
    void DrawWalls(const RoomHandler& room);
    void DrawWall(const RoomHandler& room, const CellData& cell);
    void HintAtNeighbors(RoomHandler* room);
    void ShowIcons(RoomHandler* room);
    void ForgetUnknownIcon(RoomHandler* room);
    void RevealAsVisited(RoomHandler* room);
    Routine DelayedMarkDirty();

    static inline std::vector<IntVector2> cachedAllCells;
    ProcessedCells m_revealProcessedMap;
    bool m_shouldBuildTilemap = false;

    // --- What stands on it ---

    struct PlayerMarker {
        Ref<Transform> transform;
        Ref<Renderer> renderer;
    };
    void CreatePlayerMarkers();
    void AddUnknownIcon(RoomHandler* room, const char* iconName, IntVector2 cell);
    void AddUnknownIcon(RoomHandler* room, const GameObject* icon, IntVector2 cell);
    void OrganizeExtantIcons(RoomHandler* room, bool includeTeleIcon = false);
    bool IsNearTeleporterIcon(const std::vector<Ref<GameObject>>& icons, const GameObject* teleporterIcon) const;
    Ray RayAt(Vector2 viewport) const;

    std::vector<PlayerMarker> m_playerMarkers;  // the primary player's is the first
    IconsByRoom roomToUnknownIconMap;           // further icons of a room are children of the first
    Dictionary<Ref<RoomHandler>, std::vector<Ref<GameObject>>> roomToIconsMap;
    HashSet<Ref<RoomHandler>> roomHasMovedTeleportIcon;  // whose teleporter stands in a row with the other icons
    IconsByRoom roomToTeleportIconMap;
    Dictionary<Ref<RoomHandler>, Vector3> roomToInitialTeleportIconPositionMap;

    // --- The view ---

    void DimGame(bool isDimmed);
    void ToggleHud(bool fullscreen);
    static void ToggleOnlineWindows(bool areOpen);
    void CloseByPress();
    void PlaceCamera();
    Routine HandleAutoPan(Vector3 target);

    static inline float m_cameraOrthoOffset = 0;  // the zoom of the large map, for all floors
    Vector3 m_cameraBasePosition;
    Vector3 m_cameraPanOffset;
    float m_cameraOrthoBase = 0;
    float m_currentMinimapZoom = 0;
    bool m_isAutoPanning = false;
    Overlay m_overlay;
};
