/*
 * Finishes a floor whose rooms are already laid out. Apply is the main path: it sorts the rooms
 * into wings, restores the rooms visited in a resumed run, lets the rooms write their data, marks
 * trap cells, hangs lights and covers secret rooms, giving up the frame between steps. Results
 * pass on through the shared rooms and cells, so the order matters, and rooms, Entrance and Exit
 * must be set first. PostProcessFeatures is a separate entry that trades barrels for water drums
 * where a fireplace stands.
 */
#include "core/CoroutineComponent.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikRandom.h"
#include "core/shown/FloorMap.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/SecretRoomUtility.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "engine/net/Network.h"
#include "items/IPlayerInteractable.h"
#include "items/active/SenseOfDirectionItem.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/MidGameFloorData.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "world/ResizableCollider.h"
#include "world/breakables/FireplaceController.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MinorBreakable.h"
#include "world/carts/PathMover.h"
#include "world/traps/PathingTrapController.h"
#include "world/traps/ProjectileTrapController.h"

static GameManager& Game() { return *GameManager::Instance(); }

static void RegisterInteractables(GameObject* object, RoomHandler* room) {
    for (IPlayerInteractable* part : GameObjectExtensions::GetInterfacesInChildren<IPlayerInteractable>(object))
        room->RegisterInteractable(part);
}

// --- The steps, spread over frames ---

Routine DungeonData::Apply(TileIndices indices, TilemapDecoSettings decoSettings, Ref<spkTileMap> tilemapRef) {
    // The settings and the tile map are taken by value because the routine outlives the call that
    // started it; references could dangle after the first wait.
    tilemap = tilemapRef;
    PreprocessDungeonWings();
    co_await NextFrame();
    const DataCenterComponent* dataCenter = DataCenterComponent::Instance();
    if (dataCenter && dataCenter->NetGameMode() == NetGameModeEnum::SingleStory) {
        ResumeSavedRooms(indices.tilesetId);
        co_await NextFrame();
    }
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    if (isOnline)
        for (RoomHandler* room : rooms) room->NetGuid = OrvikRandom::GenerationRandomGUID();
    for (size_t i = 0; i < rooms.size(); ++i) {
        // Online, the generator restarts from the run's seed for each room, so what room 4 draws
        // does not depend on how many numbers room 3 used up or on what ran in the frames between.
        if (isOnline) GameManager::SetRandomSeed(Game().CurrentRunSeed());
        {
            // The braces end the life of this object before the wait below, so it spans the
            // writing of one room and not whatever else runs until the next frame.
            const ChanceOfPlace chance(Format("room {0}", i), ChanceOnline::Shared);
            rooms[i]->WriteRoomData(this);
        }
        co_await NextFrame();
    }

    HandleTrapAreas();
    if (Game().CurrentLevelOverrideState() == GameManager::LevelOverrideState::NONE) AddProceduralTeleporters();
    ComputeRoomDistanceData();
    FloodFillDungeonExterior();
    FloodFillDungeonInterior();
    co_await NextFrame();

    const bool hasFacades = RunFloor::Current().Has(FloorTrait::Facades);
    for (RoomHandler* room : rooms) {
        room->ProcessFeatures();
        if (!hasFacades) continue;
        for (const RoomHandler* connected : room->connectedRooms)
            if (RuntimeExitDefinition* exit = room->GetExitDefinitionForConnectedRoom(connected))
                exit->ProcessWestvrelData();
    }
    if (Game().CurrentGameMode() == GameManager::GameMode::SHORTCUT && Game().IsLoadingFirstShortcutFloor)
        PlaceShortcutMerchant();
    if (decoSettings.generateLights) co_await GenerateLights(decoSettings);

    GenerateInterestingVisuals(decoSettings);
    // Done even when the covers are switched off, since that setting ends the routine on the next
    // line. A new step must go above that line, or it is skipped whenever the setting is on.
    SecretRoomUtility::ClearPerLevelData();
    if (Game().Dungeon()->debugSettings.DISABLE_SECRET_ROOM_COVERS) co_return;
    for (RoomHandler* room : rooms)
        if (room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET) room->BuildSecretRoomCover();
}

void DungeonData::PlaceShortcutMerchant() {
    constexpr IntVector2 kPlace(1, 3);
    auto* merchant = OrvikResources::Load<DungeonPlaceable>("Global Prefabs/Merchant_Rat_Placeable");
    GameObject* made = merchant ? merchant->InstantiateObject(Entrance, kPlace, false, false) : nullptr;
    if (made) RegisterInteractables(made, Entrance);
}

// --- A run that goes on in the middle of this floor ---

void DungeonData::ResumeSavedRooms(GlobalDungeonDataValidTilesets tileset) {
    Ref<MidGameSaveData> save;
    // The exchange clears the request before anything else is tested, so a failed attempt is not
    // repeated later. The tests depend on their order: the save is loaded only when asked for, and
    // its floor is read only after loading succeeded. A save of another tileset is refused unless
    // IsZoruvezadePast is set.
    if (!std::exchange(DataCenterComponent::Instance()->IsNeedApplySingleContinueGameSave, false) ||
        !GameManager::VerifyAndLoadMidgameSave(save) || !save->floor ||
        (save->levelSaved != tileset && !GameManager::IsZoruvezadePast))
        return;
    if (CoroutineComponent* runner = CoroutineComponent::Instance()) runner->Run(this, ApplyMiniMapState(save));
    const std::vector<bool>& visited = save->curLayerRoomVisited;
    // Rooms are matched to the save by index alone, so they must stand in the same order as when
    // it was written. With 12 rooms and 10 saved entries, rooms 10 and 11 stay untouched.
    for (size_t i = 0; i < std::min(rooms.size(), visited.size()); ++i) {
        if (!visited[i]) continue;
        rooms[i]->SetVisibility(RoomHandler::VisibilityStatus::VISITED);
        rooms[i]->SetRevealedOnMap(true);
        rooms[i]->isReconnectAndvisited = true;
    }
}

Routine DungeonData::ApplyMiniMapState(Ref<MidGameSaveData> midgameSave) {
    while (!FloorMap::Instance()) co_await NextFrame();
    co_await Seconds(2);
    if (FloorMap* minimap = FloorMap::Instance()) minimap->RevealRoomsBySaveData(midgameSave->curLayerRoomVisited);
}

// --- Wings: the way to the exit, and what branches off it ---

void DungeonData::PreprocessDungeonWings() {
    if (!Exit || Exit->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::EXIT) return;
    const Dungeon& floor = *Game().Dungeon();
    std::vector<Ref<RoomHandler>> path = SenseOfDirectionItem::FindPathBetweenNodes(Entrance, Exit, rooms);
    if (path.empty()) return;
    auto select = [&floor](bool criticalPath) {
        return floor.dungeonWingDefinitions.empty() ? nullptr : floor.SelectWingDefinition(criticalPath);
    };
    auto assignMaterial = [](RoomHandler& room, const DungeonWingDefinition* wing) {
        if (wing) room.AssignRoomVisualType(wing->includedMaterialIndices.SelectByWeight(), true);
    };
    // The whole path shares one definition, but each room draws its own material from it by
    // weight. The path is marked completely before a branch is followed, so no branch can swallow
    // a path room further along.
    const DungeonWingDefinition* definition = select(true);
    for (RoomHandler* room : path) {
        room->IsOnCriticalPath = true;
        assignMaterial(*room, definition);
    }

    definition = select(false);
    int wing = 0;
    // Claims a room for the current wing and tells whether it was still free. -1 means no wing
    // yet; refusing rooms that already have one also ends the search when rooms are connected in a
    // circle.
    auto join = [&](RoomHandler& room) {
        if (room.IsOnCriticalPath || room.DungeonWingID != -1) return false;
        room.DungeonWingID = wing;
        assignMaterial(room, definition);
        return true;
    };
    for (const RoomHandler* room : path) {
        for (RoomHandler* branch : room->connectedRooms) {
            if (!join(*branch)) continue;
            std::vector<RoomHandler*> reached = {branch};
            // Goes by index because reached grows during the loop, which could invalidate the
            // iterators of a range-based one.
            for (size_t i = 0; i < reached.size(); ++i)
                for (RoomHandler* next : reached[i]->connectedRooms)
                    if (join(*next)) reached.push_back(next);
            // With a path A, B, C, where D hangs on A with E behind it and F hangs on C, D and E
            // get wing 0 and F gets wing 1. Were F also connected to E, it would already be in
            // wing 0.
            ++wing;
            definition = select(false);
        }
    }
}

// --- Traps ---

void DungeonData::HandleTrapAreas() {
    for (PathingTrapController* trap : FindAll<PathingTrapController>()) {
        SpeculativeRigidbody* body = trap->specRigidbody();
        if (!body) return;
        body->Initialize();
        const PathMover* mover = trap->GetComponent<PathMover>();
        const RoomHandler* room =
            GetAbsoluteRoomFromPosition(ToIntVector2(body->UnitCenter(), VectorConversions::Round));
        if (!mover || !mover->Path || mover->Path->nodes.empty() || !room) continue;
        Vector2 size = body->UnitDimensions();
        // For a resizable trap the length along its axis comes from NumTiles instead of the body:
        // a horizontal one of 4 tiles counts as 4 wide and keeps its height.
        if (const auto* log = trap->GetComponent<ResizableCollider>())
            (log->IsHorizontal ? size.x : size.y) = log->NumTiles;
        Vector2 low = Vector2Extensions::max, high = Vector2Extensions::min;
        for (const SerializedPathNode& node : mover->Path->nodes) {
            // Nodes are relative to the room and stand for the lower left corner of the trap,
            // hence the size added in high. In a room at (10, 20), nodes (2, 3) and (8, 3) with a
            // size of 2 by 1 give low (12, 23) and high (20, 24).
            Vector2 at = room->area->UnitBottomLeft() + node.RoomPosition();
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x + size.x), std::max(high.y, at.y + size.y)};
        }
        // Both ends are included, so that example marks columns 12 to 20 in rows 23 and 24, which
        // makes 18 cells.
        IntVector2 first = ToIntVector2(low), last = ToIntVector2(high);
        for (int x = first.x; x <= last.x; ++x)
            for (int y = first.y; y <= last.y; ++y)
                if (CellData* cell = GetCellSafe(x, y)) cell->IsTrapZone = true;
    }
    for (const ProjectileTrapController* trap : FindAll<ProjectileTrapController>()) {
        IntVector2 start = ToIntVector2(XY(trap->shootPoint->Position()));
        // Marks the line of fire up to the first wall or missing cell. A shot from (5, 5) to the
        // east with a wall at (9, 5) marks x from 5 to 8, pits included.
        IntVector2 step = GetIntVector2FromDirection(trap->shootDirection);
        // A zero step would keep the loop below on its start cell forever.
        if (step == IntVector2::Zero()) continue;
        // A trap may be set into a wall.
        for (IntVector2 at = start; at == start || (GetCellSafe(at) && !isWall(at)); at += step)
            if (CellData* cell = GetCellSafe(at); cell && !isWall(at)) cell->IsTrapZone = true;
    }
}

// --- After the tiles ---

void DungeonData::PostProcessFeatures() {
    for (RoomHandler* room : rooms) room->PostProcessFeatures();
    HandleFloorSpecificCustomization();
}

constexpr size_t kWaterDrumCount = 2;

// Those nearest to the fire, one in a room.
std::vector<MinorBreakable*> DungeonData::ChooseBarrelsToReplace(const FireplaceController& fireplace) const {
    Vector2 fire = XY(fireplace.transform()->Position());
    const RoomHandler* fireplaceRoom = GetAbsoluteRoom(fire);
    // Of two who meet online only one may have done it, but both clear away the same barrels.
    const bool mayTakeThere = !GameNetPortal::IsMultiplayerMode() &&
                              GameStatsManager::Instance()->GetFlag(TombrelFlags::FLAG_ROLLED_BARREL_INTO_FIREPLACE);
    auto placeOf = [](const MinorBreakable* barrel) { return XY(barrel->transform()->Position()); };
    std::vector<MinorBreakable*> chosen;
    for (MinorBreakable* barrel : StaticReferenceManager::AllMinorBreakables) {
        if (!barrel || !barrel->CastleReplacedWithWaterDrum) continue;
        Vector2 place = placeOf(barrel);
        const RoomHandler* room = GetAbsoluteRoom(place);
        const CellData* cell = GetCellSafe(ToIntVector2(place));
        if ((room == fireplaceRoom && !mayTakeThere) || !cell || cell->HasWallNeighbor(true, true)) continue;
        if (std::ranges::any_of(chosen, [&](auto* other) { return GetAbsoluteRoom(placeOf(other)) == room; })) continue;
        if (chosen.size() < kWaterDrumCount) {
            chosen.push_back(barrel);
            continue;
        }
        auto isFarther = [&](const MinorBreakable* other) {
            return Vector2::Distance(placeOf(other), fire) > Vector2::Distance(place, fire);
        };
        auto farther = std::find_if(chosen.rbegin(), chosen.rend(), isFarther);
        if (farther != chosen.rend()) *farther = barrel;
    }
    return chosen;
}

static void PlaceWaterDrum(DungeonPlaceable& drums, RoomHandler* room, IntVector2 cell) {
    GameObject* made = drums.InstantiateObject(room, cell - room->area->basePosition, false, false);
    auto* drum = made ? made->GetComponentInChildren<KickableObject>() : nullptr;
    if (!drum) return;
    if (SpeculativeRigidbody* body = drum->specRigidbody()) body->Reinitialize();
    drum->PrepareForFire();
    room->RegisterInteractable(drum);
}

// In place of barrels, and in shops when there are too few of those.
void DungeonData::PlaceWaterDrums(const FireplaceController& fireplace, bool isHost) {
    // Without the prefab this stops before a barrel is touched, so none is destroyed with nothing
    // to replace it.
    auto* drums = OrvikResources::Load<DungeonPlaceable>("Drum_Water_Castle");
    if (!drums) return;
    std::vector<MinorBreakable*> barrels = ChooseBarrelsToReplace(fireplace);
    for (MinorBreakable* barrel : barrels) {
        Vector2 place = XY(barrel->transform()->Position());
        // Online both sides clear away the barrels, but only the host makes the drums. The place
        // is read before the barrel is destroyed.
        if (isHost) PlaceWaterDrum(*drums, GetAbsoluteRoom(place), ToIntVector2(place));
        if (auto* kickable = barrel->gameObject()->GetComponentInChildren<KickableObject>())
            kickable->ForceDeregister();
        barrel->gameObject()->Destroy();
    }
    // Each shop is then offered one drum, however many barrels were missing: one barrel and two
    // shops make up to three drums.
    if (!isHost || barrels.size() == kWaterDrumCount) return;
    for (RoomHandler* room : rooms) {
        if (!room->IsShop) continue;
        auto style = RoomHandler::RewardLocationStyle::Original;
        PlaceWaterDrum(*drums, room, room->GetBestRewardLocation({2, 2}, style, false));
    }
}

void DungeonData::HandleFloorSpecificCustomization() {
    bool isOnline = GameNetPortal::IsMultiplayerMode(), isHost = !isOnline || Network::IsServer();
    if (const auto* fireplace = FindFirst<FireplaceController>()) PlaceWaterDrums(*fireplace, isHost);
    if (isOnline && isHost) GameNetPortal::Instance()->NetProcessMgr->SetAdjustPhysicsFlag();
}
