#pragma once
#include "ai/CellValidator.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellType.h"
#include "engine/Core.h"
#include "engine/math/Rect.h"
#include "engine/scene/Scene.h"

// An outline by its corners.
struct RoomHandlerBoundingPolygon {
    std::vector<Vector2> m_points;

    RoomHandlerBoundingPolygon() = default;
    // The corners go clockwise; each moves inwards by the inset, along the middle between its two sides.
    explicit RoomHandlerBoundingPolygon(std::vector<Vector2> points, float inset = 0);

    // A point on an upper edge is inside, one on a lower edge isn't.
    bool ContainsPoint(Vector2 point) const;
};

class AIActor;
class BossTriggerZone;
class CellData;
class Chest;
class DeadlyDeadlyGoopManager;
class Dungeon;
class DungeonData;
class DungeonDoorController;
class DungeonDoorSubsidiaryBlocker;
class DungeonMaterial;
class GenericLootTable;
class PlayerController;
class PrototypePlacedObjectData;
class PrototypeRoomObjectLayer;
class RewardPedestal;
class RoomEventTriggerArea;
class RoomMotionHandler;
class RuntimeExitDefinition;
class SecretRoomManager;
class SpeculativeRigidbody;
class spkTileMap;
enum class Opulence : int;
enum class RoomEventTriggerAction : int;
enum class RoomEventTriggerCondition : int;
struct IAutoAimTarget;
struct IEventTriggerable;
struct IPlayerInteractable;
struct PrototypeDungeonRoomCellData;
struct PrototypeRectangularFeature;
struct RoomEventDefinition;
struct SPKInteriorDecoratorWallExpanse;
struct TilemapDecoSettings;
struct WeightedGameObjectCollection;

// What the players know of a room. INVALID stands for no override.
ENUM(RoomHandlerVisibilityStatus, OBSCURED = 0, VISITED = 1, CURRENT = 2, REOBSCURED = 3, INVALID = 99);
// All enemies of a room, or those that must die before it counts as cleared.
ENUM(RoomHandlerActiveEnemyType, All = 0, RoomClear = 1);
// Which doors a scripted event holds shut: all, those back towards the entrance, or those that lead on.
ENUM(RoomHandlerNPCSealState, SealNone = 0, SealAll = 1, SealPrior = 2, SealNext = 3);
ENUM(RoomHandlerRewardLocationStyle, CameraCenter = 0, PlayerCenter = 1, Original = 2);
ENUM(RoomHandlerProceduralLockType, NONE = 0, BASE_SHOP = 1);
ENUM(RoomHandlerCustomRoomState, NONE = 0, DIZE_PHASE_THREE = 100);

// One room of a floor while the game is played. The first player to enter wakes it: it shows itself, shuts its doors
// and sends its enemies in waves; when the last one is dead it opens again and gives its reward.
//
// The layout generator makes rooms and joins them, each room writes itself into the floor's cells, and the floor keeps
// them until it ends. Positions are cells of the floor unless they are said to be relative to the room's corner,
// `area->basePosition`.
//
// Each section has its own source file, such as RoomHandler_Enemies.cpp; what the sections keep to themselves stands at
// the end, in the same order.
class RoomHandler : public Object {
public:
    using VisibilityStatus = RoomHandlerVisibilityStatus;
    using ActiveEnemyType = RoomHandlerActiveEnemyType;
    using NPCSealState = RoomHandlerNPCSealState;
    using RewardLocationStyle = RoomHandlerRewardLocationStyle;
    using ProceduralLockType = RoomHandlerProceduralLockType;
    using CustomRoomState = RoomHandlerCustomRoomState;
    using EnemyList = std::vector<Ref<AIActor>>;

    explicit RoomHandler(CellArea* a);

    // --- What it is ---

    Ref<CellArea> area;
    std::string NetGuid;             // the same on both peers
    Ref<Transform> hierarchyParent;  // of all objects in the room
    bool IsShop = false;
    bool IsDezezoroDeroChallengeRoom = false;  // of the quest to fight with a given gun
    bool IsRevaderiziArcadeRoom = false;       // the shooting gallery
    CustomRoomState AdditionalRoomState = CustomRoomState::NONE;
    Ref<SecretRoomManager> secretRoomManager;  // only of rooms that began as secret ones

    std::string GetRoomName() const;  // that of its prototype
    bool IsStandardRoom() const;      // for combat or passing through
    bool IsSecretRoom() const;        // and not found yet
    bool WasEverSecretRoom() const { return static_cast<bool>(secretRoomManager); }
    bool IsMaintenanceRoom() const;
    // Whether a fall in this room may lead to the maintenance room.
    bool RoomFallValidForMaintenance() const;

    // --- Layout: how it is joined to other rooms ---

    int distanceFromEntrance = 0;  // in rooms; the way back to the entrance leads through smaller distances
    std::vector<Ref<RoomHandler>> connectedRooms;
    Dictionary<Ref<PrototypeRoomExit>, Ref<RoomHandler>> connectedRoomsByExit;
    Dictionary<Ref<RuntimeRoomExitData>, Ref<RuntimeExitDefinition>> exitDefinitionsByExit;
    std::vector<Ref<DungeonDoorController>> connectedDoors;
    std::vector<Ref<DungeonDoorSubsidiaryBlocker>> standaloneBlockers;  // shut with the room, but belong to no door
    Ref<RoomHandler> parentRoom;                                        // to which the floor's flow attached this one
    std::vector<Ref<RoomHandler>> childRooms;
    Ref<RoomHandler> injectionTarget;                  // for which this room was added to the flow
    std::vector<Ref<RoomHandler>> injectionFrameData;  // all rooms that were added together with it
    bool CanReceiveCaps = false;
    bool IsLoopMember = false;
    bool LoopIsUnidirectional = false;
    std::string LoopGuid;
    bool IsOnCriticalPath = false;  // on the way from the floor's entrance to its exit
    int DungeonWingID = -1;
    Opulence opulence;

    void RegisterConnectedRoom(RoomHandler* other, RuntimeRoomExitData* usedExit);
    void DeregisterConnectedRoom(RoomHandler* other, RuntimeRoomExitData* usedExit);
    void CalculateOpulence();
    // Null when the rooms aren't joined.
    PrototypeRoomExit* GetExitConnectedToRoom(const RoomHandler* other) const;
    RuntimeExitDefinition* GetExitDefinitionForConnectedRoom(const RoomHandler* other) const;
    DungeonDataDirection GetDirectionToConnectedRoom(const RoomHandler* other) const;
    bool IsStartOfWarpWing() const;
    RoomHandler* GetRandomDownstreamRoom() const;
    IntVector2 GetDoorPositionForExit(RuntimeRoomExitData* exit) const;

    // --- Cells: where things are, and where there is room for more ---

    HashSet<IntVector2> rawRoomCells;
    std::vector<IntVector2> roomCells;  // with those of its exits
    std::vector<IntVector2> roomCellsWithoutExits;
    std::vector<IntVector2> featureCells;  // of ponds, bridges and the like
    IntVector2 Epicenter;                  // the cell farthest from the room's edge

    bool ContainsPosition(IntVector2 pos) const { return rawRoomCells.Contains(pos); }
    bool ContainsCell(const CellData* cell) const;
    IntVector2 GetCenterCell() const { return area->basePosition + area->dimensions / 2; }
    // Adds the cells of the room and of all its exits; some may come twice.
    void GetCellsAndAllConnectedExitsSlow(std::vector<IntVector2>& allCells, bool includeSecret) const;
    std::optional<IntVector2> GetNearestCellToPosition(Vector2 position) const;
    std::optional<IntVector2> GetNearestFloorFacewall(IntVector2 start) const;
    std::optional<IntVector2> GetNearestFaceOrSidewall(IntVector2 start) const;
    // (0, 0) when there is none.
    IntVector2 GetCellAdjacentToExit(const RuntimeExitDefinition* exitDef) const;

    // The lower left cell of a free place as large as the footprint. The validator is asked about that cell only.
    std::optional<IntVector2> GetRandomAvailableCell(IntVector2 footprint = IntVector2::One(),
                                                     CellTypes passableCellTypes = kAllCellTypes,
                                                     bool canPassOccupied = false,
                                                     const CellValidator& cellValidator = {}) const;
    std::optional<IntVector2> GetNearestAvailableCell(Vector2 nearbyPoint, IntVector2 footprint = IntVector2::One(),
                                                      CellTypes passableCellTypes = kAllCellTypes,
                                                      bool canPassOccupied = false,
                                                      const CellValidator& cellValidator = {}) const;
    // One of the lightest places: the part of them that may be chosen goes from 0 to 1.
    std::optional<IntVector2> GetRandomWeightedAvailableCell(IntVector2 footprint, CellTypes passableCellTypes,
                                                             bool canPassOccupied, const CellValidator& cellValidator,
                                                             const std::function<float(IntVector2)>& cellWeightFinder,
                                                             float percentageBounds) const;
    // Out of the camera's sight.
    std::optional<IntVector2> GetOffscreenCell(IntVector2 footprint = IntVector2::One(),
                                               CellTypes passableCellTypes = kAllCellTypes,
                                               bool canPassOccupied = false,
                                               std::optional<Vector2> idealPosition = {}) const;
    // Bare floor that isn't hidden behind a wall. Where there is none, (0, 0) and the epicentre.
    IntVector2 GetRandomVisibleClearSpot(int dx, int dy) const;
    IntVector2 GetCenteredVisibleClearSpot(int dx, int dy) const;
    IntVector2 GetCenteredVisibleClearSpot(int dx, int dy, bool& success, bool restrictive) const;
    // Up to 1000 tries; then it says so in the log and gives (0, 0).
    IntVector2 GetRandomAvailableCellDumb() const;

    // --- Contents: what players can use, aim at and stand on ---

    static inline std::vector<InterfaceRef<IPlayerInteractable>> unassignedInteractableObjects;  // of no room
    std::vector<InterfaceRef<IAutoAimTarget>> autoAimTargets;
    std::vector<Ref<SpeculativeRigidbody>> RoomMovingPlatforms;
    std::vector<Ref<RoomEventTriggerArea>> eventTriggerAreas;
    Dictionary<int, Ref<RoomEventTriggerArea>> eventTriggerMap;  // by the numbers of the prototype

    const std::vector<InterfaceRef<IPlayerInteractable>>& GetRoomInteractables() const { return m_interactableObjects; }
    void RegisterInteractable(IPlayerInteractable* ixable);
    void DeregisterInteractable(IPlayerInteractable* ixable);
    bool IsRegistered(const IPlayerInteractable* ixable) const;
    void TransferInteractableOwnershipToDungeon(IPlayerInteractable* ixable);
    // Among those of the room and of no room; null when none is within its own distance, or else the given one.
    IPlayerInteractable* GetNearestInteractable(Vector2 position, float maxDistance, PlayerController* player) const;
    std::vector<IPlayerInteractable*> GetNearbyInteractables(Vector2 position, float maxDistance) const;

    void RegisterAutoAimTarget(IAutoAimTarget* target);
    void DeregisterAutoAimTarget(IAutoAimTarget* target);

    const std::vector<Ref<DeadlyDeadlyGoopManager>>& RoomGoops() const { return m_goops; }
    void RegisterGoopManagerInRoom(DeadlyDeadlyGoopManager* manager);

    // The area that sets the object off when a player steps into it.
    RoomEventTriggerArea* GetEventTriggerAreaFromObject(const IEventTriggerable* triggerable) const;

    // All active components of a kind that stand in the room, or nearer to it than to any other.
    template <class T>
    std::vector<T*> GetComponentsInRoom() const {
        std::vector<T*> components = FindAll<T>();
        std::erase_if(components, [this](T* component) { return !IsNearestRoomOf(component->transform()); });
        return components;
    }
    template <class T>
    std::vector<T*> GetComponentsAbsoluteInRoom() const {
        return GetComponentsInRoom<T>();
    }

    // Something of the room's contents that will move about leaves its hierarchy, with what it is a part of.
    void ReleaseContent(Transform* content) const;

    // --- Visits: players come, look around and leave ---

    Event<void(PlayerController* player)> Entered;
    Event<void()> Exited;
    Event<void(float delay)> BecameVisible;
    Event<void()> BecameInvisible;
    Event<void()> OnRevealedOnMap;

    VisibilityStatus OverrideVisibility = VisibilityStatus::INVALID;
    bool hasEverBeenVisited = false;
    bool isReconnectAndvisited = false;  // before the run was saved and resumed
    bool PreventRevealEver = false;
    bool PreventMinimapUpdates = false;
    bool forceTeleportersActive = false;
    std::optional<bool> ForcedActiveState;
    Rect cameraBoundingRect;
    RoomHandlerBoundingPolygon cameraBoundingPolygon;  // inside which the camera stays
    bool PlayerHasTakenDamageInThisRoom = false;
    Ref<GameObject> ExtantEmergencyCrate;  // goes when the players leave

    VisibilityStatus visibility() const {
        return OverrideVisibility != VisibilityStatus::INVALID ? OverrideVisibility : m_visibility;
    }
    void SetVisibility(VisibilityStatus value);
    bool IsVisible() const {
        return visibility() != VisibilityStatus::OBSCURED && visibility() != VisibilityStatus::REOBSCURED;
    }
    bool RevealedOnMap() const { return visibility() != VisibilityStatus::OBSCURED || m_forceRevealedOnMap; }
    void SetRevealedOnMap(bool value);
    bool TeleportersActive() const { return IsVisible() || forceTeleportersActive; }
    bool CanTeleportFromRoom() const;
    bool CanTeleportToRoom() const;

    void PlayerEnter(PlayerController* playerEntering);
    // Once a frame for each corner of a player.
    void PlayerInCell(PlayerController* p, IntVector2 playerCellPosition);
    void PlayerExit(PlayerController* playerExiting);
    void OnBecameVisible(PlayerController* p);
    void OnBecameInvisible(PlayerController* p);
    // Switches all objects of the room on or off; true when that changed anything.
    bool SetRoomActive(bool active);

    // --- Seals: when the doors are shut ---

    Event<void(bool isSealed)> OnSealChanged;
    NPCSealState npcSealState = NPCSealState::SealNone;
    bool CompletelyPreventLeaving = false;

    bool IsSealed() const { return m_isSealed; }
    void SealRoom();
    // Opens the doors as far as npcSealState allows; in co-op also those of the other peer when asked to.
    void UnsealRoom(bool isSnyc);
    // Says that the room is sealed, but leaves the doors as they are.
    void SetIsSealed() { m_isSealed = true; }
    bool WillSealOnEntry() const;
    bool UnsealConditionsMet() const;
    // Runs what the room's prototype wants done on that condition.
    void ProcessRoomEvents(RoomEventTriggerCondition eventCondition);
    void HandleRoomAction(RoomEventTriggerAction action);

    // --- Enemies ---

    Event<void(AIActor* enemy)> OnEnemyRegistered;
    // Asked when the last enemy that counts is gone; true means that more are coming.
    Event<bool()> PreEnemiesCleared;
    Event<void()> OnEnemiesCleared;
    std::vector<Ref<BossTriggerZone>> bossTriggerZones;
    bool EverHadEnemies = false;

    void RegisterEnemy(AIActor* enemy);
    void DeregisterEnemy(AIActor* enemy, bool suppressClearChecks);

    // In the order in which they came. Entries may be dead or gone.
    const EnemyList& ActiveEnemies() const { return m_activeEnemies; }
    EnemyList GetActiveEnemies(ActiveEnemyType type) const;
    void GetActiveEnemies(ActiveEnemyType type, EnemyList& outList) const;
    int GetActiveEnemiesCount(ActiveEnemyType type) const;
    bool HasActiveEnemies(ActiveEnemyType type) const;
    bool HaveBoss() const;
    bool HasOtherBoss(const AIActor* boss) const;
    AIActor* GetToughestEnemy() const;
    AIActor* GetRandomActiveEnemy(bool allowHarmless) const;
    AIActor* GetNearestEnemy(Vector2 position, float& nearestDistance, bool includeBosses, bool excludeDying) const;
    // Within so many degrees to either side of the direction.
    AIActor* GetNearestEnemyInDirection(Vector2 position, Vector2 direction, float angleTolerance,
                                        float& nearestDistance, bool includeBosses,
                                        const AIActor* excludeActor = nullptr) const;
    // A negative radius reaches everywhere.
    void ApplyActionToNearbyEnemies(Vector2 position, float radius,
                                    const std::function<void(AIActor* enemy, float distance)>& action) const;

    void AddSpecificEnemyToRoomProcedurally(const std::string& enemyGuid, bool reinforcementSpawn,
                                            std::optional<Vector2> goalPosition);
    bool AddMysteriousBulletManToRoom();
    // Counts the health that is left from now on as the whole, for events at half of it and the like.
    void ResetEnemyHPPercentage();
    // The fight is over: everybody hears of it, and the reward comes. Guests are told by the host.
    void CheckHaveEnemy();

    // --- Waves: reinforcements that come later ---

    std::vector<Ref<PrototypeRoomObjectLayer>> remainingReinforcementLayers;

    // True when enemies came. Of the layer's objects, the first to come and their number may be given.
    bool TriggerReinforcementLayer(int index, bool removeLayer, bool disableDrops, int specifyObjectIndex,
                                   int specifyObjectCount, bool instant);
    bool TriggerReinforcementLayersOnEvent(RoomEventTriggerCondition condition, bool instant);
    void TriggerNextReinforcementLayer();
    int GetEnemiesInReinforcementLayer(int index) const;
    void ClearReinforcementLayers() { remainingReinforcementLayers.clear(); }
    // Its fight was won before the run was saved: whoever comes later, such as a mimic, is followed by nobody.
    void GoOnAsWon();

    // --- Rewards ---

    static inline bool HasGivenRoomChestRewardThisRun = false;
    bool PreventStandardRoomReward = false;
    std::optional<IntVector2> OverrideBossPedestalLocation;
    Ref<GenericLootTable> OverrideBossRewardTable;

    // The lower left cell of a good place for a reward.
    IntVector2 GetBestRewardLocation(IntVector2 rewardSize, RewardLocationStyle style, bool giveChestBuffer) const;
    IntVector2 GetBestRewardLocation(IntVector2 rewardSize, Vector2 idealPoint, bool giveChestBuffer) const;
    void HandleRoomClearReward();
    void HandleBossClearReward();
    // Without a collection, the floor's usual chest.
    Chest* SpawnRoomRewardChest(WeightedGameObjectCollection* chestCollection, IntVector2 pos);
    void HandleSaveMidGameData();
    // For the peer that doesn't run the enemies: tells the host how much money lies about and is carried.
    static void CheckRoomClear();

    // --- Pits: where players land who fall in this room ---

    Ref<RoomHandler> TargetPitfallRoom;
    bool ForcePitfallForFliers = false;
    Event<void()> OnTargetPitfallRoom;
    Event<void(PlayerController* player)> OnPlayerReturnedFromPit;

    // --- Darkness ---

    Event<void(bool isDark)> OnChangedTerrifyingDarkState;
    bool IsDarkAndTerrifying = false;

    void BecomeTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                                  const std::string& soundEvent);
    void EndTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity,
                               const std::string& soundEvent);

    // --- Reset: the room begins anew after players have died in it ---

    Event<void()> OnDarkSoulsReset;
    std::vector<Ref<RoomHandler>> DarkSoulsRoomResetDependencies;  // reset right after this one; never in a circle

    void ResetPredefinedRoomLikeDarkSouls();
    void AddDarkSoulsRoomResetDependency(RoomHandler* room);
    bool CanBeEscaped() const { return true; }

    // --- Building: how a generated room gets into the floor's cells, and what it looks like ---

    int RoomVisualSubtype = 0;  // which of the floor's materials
    bool PrecludeTilemapDrawing = false;
    bool DrawPrecludedCeilingTiles = false;
    bool ForcePreventChannels = false;
    Ref<spkTileMap> OverrideTilemap;           // of rooms that were added while the floor is played
    Ref<GameObject> OptionalDoorTopDecorable;  // placed over its doors
    ProceduralLockType ProceduralLockingType = ProceduralLockType::NONE;
    bool ShouldAttemptProceduralLock = false;
    float AttemptProceduralLockChance = 0;

    DungeonMaterial* RoomMaterial() const;
    void AssignRoomVisualType(int type, bool respectPrototypeRooms);
    void WriteRoomData(DungeonData* data);
    void PostGenerationCleanup();
    void BuildSecretRoomCover();
    // Sets up an object, and what is below it, as if it had been placed with the room.
    void ForceConfigure(GameObject* instantiated);
    void ForceConfigureForNet(GameObject* instantiated) { ForceConfigure(instantiated); }

    void StampCell(CellData* cell, bool isSecretConnection);
    void StampCellAsExit(int ix, int iy, DungeonDataDirection exitDirection, RoomHandler* connectedRoom,
                         bool isSecretConnection);
    bool RuntimeStampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal);
    // Gives the cells around one the room's material.
    void UpdateCellVisualData(int ix, int iy);

    void ProcessFeatures();
    void PostProcessFeatures();
    void AddProceduralTeleporterToRoom();
    // Unlocks the way back to the entrance.
    void EnsureUpstreamLocksUnlocked();
    void AttachDoorControllerToAllConnectedExitCells(DungeonDoorController* controller, IntVector2 exitCellPosition);
    void RegisterExternalReinforcementLayer(PrototypeDungeonRoom* source, int layerIndex);

    // Straight pieces of wall on one side, and where lights go on them. Cells are relative to the room's corner.
    std::vector<SPKInteriorDecoratorWallExpanse> GatherExpanses(DungeonDataDirection dir, bool breakAfterFirst,
                                                                bool debugMe, bool disallowPits) const;
    std::vector<IntVector2> GatherOptimalLightPositions(const TilemapDecoSettings& decoSettings) const;
    std::vector<IntVector2> GatherPitLighting(const TilemapDecoSettings& decoSettings,
                                              const std::vector<IntVector2>& existingLights) const;
    std::vector<IntVector2> GatherManualLightPositions() const;

private:
    // --- Cells ---

    struct GoodSpot {
        IntVector2 cell;
        float score;
    };
    std::vector<GoodSpot> GetGoodSpotsInternal(int dx, int dy, bool restrictive) const;
    std::optional<float> ScoreSpot(IntVector2 corner, IntVector2 size, bool restrictive) const;
    std::vector<IntVector2> FindAvailableCells(IntVector2 footprint, CellTypes passableCellTypes, bool canPassOccupied,
                                               const CellValidator& cellValidator) const;
    std::optional<IntVector2> AuthoredRewardCell() const;
    bool CheckCellArea(IntVector2 basePosition, IntVector2 objDimensions) const;

    // --- Contents ---

    bool IsNearestRoomOf(const Transform* object) const;
    bool IsAnyDoorBarred() const;

    std::vector<InterfaceRef<IPlayerInteractable>> m_interactableObjects;
    std::vector<Ref<DeadlyDeadlyGoopManager>> m_goops;

    // --- Visits ---

    void OnEntered(PlayerController* p);
    void OnExited(PlayerController* p);
    float UpdateOcclusionData(PlayerController* p, float visibility, bool useFloodFill);
    Routine DeferredMarkVisibleRoomsActive(Ref<PlayerController> p);
    bool IsNear(const RoomHandler* other) const;
    void ChooseTilesToCollideWith() const;

    VisibilityStatus m_visibility = VisibilityStatus::OBSCURED;
    bool m_forceRevealedOnMap = false;
    bool m_currentlyVisible = false;
    bool m_hasBeenEncountered = false;
    bool m_allRoomsActive = false;  // for the first frames of a floor
    Ref<RoomMotionHandler> m_roomMotionHandler;
    Ref<GameObject> m_secretRoomCoverObject;

    // --- Seals ---

    std::span<const RoomEventDefinition> RoomEvents() const;
    bool LeadsBack(const DungeonDoorController& door) const;
    void UnsealDoor(DungeonDoorController& door);

    bool m_isSealed = false;

    // --- Enemies ---

    void SayEnemiesCleared();
    void NotifyPlayerRoomCleared();
    void HandleLastEnemyGone();
    void CheckEnemyHPPercentageEvents();
    float CurrentEnemyHP() const;
    bool HasLivingEnemies() const;  // that count for the clear
    AIActor* FindNearestEnemy(Vector2 position, float& nearestDistance,
                              const std::function<bool(const AIActor*)>& isCandidate) const;

    EnemyList m_activeEnemies;
    float m_totalSpawnedEnemyHP = 0;
    float m_lastTotalSpawnedEnemyHP = 0;

    // --- Waves ---

    using ObjectsByPlacement = Dictionary<Ref<PrototypePlacedObjectData>, Ref<GameObject>>;

    bool TriggerWholeLayer(int index, bool instant);
    bool SpawnSequentialReinforcementWaves();
    bool BringTimedWaveNow();
    Routine HandleTimedReinforcementLayer(Ref<PrototypeRoomObjectLayer> layer);
    void PreLoadReinforcements();
    GameObject* PreloadReinforcementObject(const PrototypePlacedObjectData* objectData, IntVector2 pos,
                                           bool suppressPlayerChecks);
    // In online co-op one level leaves out half of some enemies.
    static bool IsNetRatRoom();
    static bool IsRatRoomEnemy(std::string_view enemyGuid);
    static bool IsLeftOut(const PrototypeRoomObjectLayer& layer, size_t index);

    int m_numberOfTimedWavesOnDeck = 0;
    Dictionary<Ref<PrototypeRoomObjectLayer>, ObjectsByPlacement> m_preloadedReinforcementLayerData;

    // --- Rewards ---

    void SpawnChestReward();
    IntVector2 BossRewardCell() const;
    RewardPedestal* SpawnPedestal(RewardPedestal* prefab, IntVector2 cell);
    RewardPedestal* SpawnBossPedestal(RewardPedestal* prefab, IntVector2 cell);
    void SpawnMasteryPedestal(RewardPedestal* prefab, IntVector2 cell);
    void SpawnBossPedestals(RewardPedestal* prefab, IntVector2 cell);
    void SpawnSynergyChest();

    bool m_hasGivenReward = false;

    // --- Darkness ---

    Routine HandleBecomeTerrifyingDarkRoom(float duration, float goalIntensity, float lightIntensity, bool reverse);

    // --- Reset ---

    void BeginAnew();
    void RemoveEnemies();
    void ResetTalkers();
    void RestoreReinforcementLayer(const Ref<PrototypeRoomObjectLayer>& layer);
    void PlaceAgain(std::span<const Ref<PrototypePlacedObjectData>> objects, std::span<const Vector2> positions);
    GameObject* MakeActor(const PrototypePlacedObjectData& data, IntVector2 cell);
    void SetUpAgain(const PrototypePlacedObjectData& data, GameObject* made);

    // --- Building ---

    void ChooseVisualType(const Dungeon& floor);
    void MakePredefinedRoom();
    bool DependsOnUnusedExit(const PrototypeDungeonRoomCellData& source) const;
    void StampPrototypeCell(IntVector2 local, std::vector<IntVector2>& grass);
    void StampDetails(CellData& cell, const PrototypeDungeonRoomCellData& source);
    void AddCell(IntVector2 position);
    void PlaceLayers();
    void PlaceLayer(std::span<const Ref<PrototypePlacedObjectData>> objects, std::span<const Vector2> positions);
    bool IsLayerChosen(const PrototypeRoomObjectLayer& layer) const;
    void StampExit(PrototypeRoomExit* exit, Transform* doorParent);
    void StampExitCells(const RuntimeExitDefinition& definition, DungeonDataDirection exitDirection,
                        RoomHandler* connectedRoom, bool isSecretConnection);
    void StampAdditionalAppearanceData();
    void MakeCustomProceduralRoom();
    bool StampCellComplex(int ix, int iy, CellType type, DiagonalWallType diagonal, bool breakable);
    void HandleStampedCellVisualData(int ix, int iy);
    void HandleCellDungeonMaterialOverride(int ix, int iy, int overrideMaterialIndex);
    void CleanupPrototypeRoomLayers();
    void DefineRoomBorderCells(DungeonData& data);
    void DefineEpicenter(const DungeonData& data, HashSet<IntVector2> frontier);
    void HandleProceduralLocking();
    std::vector<CellData*> CellsOf(const PrototypeRectangularFeature& feature) const;
    void BuildBridge(const PrototypeRectangularFeature& feature);
    void BuildFacade(const PrototypeRectangularFeature& feature);
    void PavePathsFromExits();
    static IntVector2 GetFirstCellOfSpecificQuality(int xStart, int yStart, int xDim, int yDim,
                                                    const std::function<bool(const CellData*)>& validator);
    void ProcessTeleporterTiles(const std::function<bool(const CellData*)>& canContainTeleporter);
    std::vector<IntVector2> GatherLightPositionForDirection(const TilemapDecoSettings& decoSettings,
                                                            DungeonDataDirection dir) const;

    // What a layer of the prototype places in the room. Positions are relative to the room's corner.
    struct LayerPlacement {
        std::span<const Ref<PrototypePlacedObjectData>> objects;
        std::span<const Vector2> positions;  // one for each object
        const PrototypeRoomObjectLayer* sourceLayer = nullptr;
        bool spawnPoofs = false;  // enemies arrive as reinforcements do
        bool shuffleSpawns = false;
        int randomizeSpawns = 0;  // by how many cells objects may be moved
        bool suppressPlayerChecks = false;
        bool disableDrops = false;
        int specifyObjectIndex = -1;  // the first object to place, and how many; -1 for all
        int specifyObjectCount = -1;
    };
    std::vector<GameObject*> PlaceObjectsFromLayer(const LayerPlacement& placement);
    struct PlacedObject {
        GameObject* object = nullptr;
        IntVector2 cell;  // the lower left one
        IntVector2 size = IntVector2::One();
        bool isPassable = true;
    };
    PlacedObject WakeObject(const PrototypePlacedObjectData& data, GameObject* object);
    PlacedObject MakeObject(const PrototypePlacedObjectData& data, IntVector2 cell);
    void SetUpObject(PlacedObject& placed, const PrototypePlacedObjectData& data, const LayerPlacement& placement,
                     int index);
    void SetUpEnemy(AIActor& enemy, PlacedObject& placed, const LayerPlacement& placement);
    void MoveToRandomCell(const PlacedObject& placed, int reach);
    void LinkObject(const PrototypePlacedObjectData& data, GameObject* object);
    void HandleFields(const PrototypePlacedObjectData* objectData, GameObject* instantiated);
};
