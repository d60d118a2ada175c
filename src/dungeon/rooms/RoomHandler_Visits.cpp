/*
 * Follows players through a room, from coming in to leaving. PlayerEnter calls OnEntered, which
 * switches the room on, shows it, runs its entry events and starts timed reinforcements;
 * PlayerInCell then deals with the cell underfoot and opens the doors once nothing holds them;
 * PlayerExit hides the room and may open a fight that was left behind. m_currentlyVisible keeps
 * showing and hiding to one change however many players share the room. A coroutine switches the
 * other rooms on or off a few at a time.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/Pathfinder.h"
#include "bosses/king/ZivudaZivaWallOpenDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/rooms/RoomEventTriggerArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RoomMotionHandler.h"
#include "dungeon/rooms/RoomVisits.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/gfx/Camera.h"
#include "items/loot/EmergencyCrateController.h"
#include "net/GameNetPortal.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/BagelCollider.h"
#include "render/spkSpriteCollectionData.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

static Dungeon* Floor() { return GameManager::Instance()->Dungeon(); }

// The first rooms stay on until everything on the floor has been set up.
static bool IsFloorSettled() {
    constexpr int kSettlingFrames = 100;
    // Zero or less means generation has not finished. If it finished at frame 500, the floor
    // counts as settled from frame 601.
    int finished = Floor()->FrameDungeonGenerationFinished;
    return finished > 0 && Time::FrameCount() - finished > kSettlingFrames;
}

// --- What players know of it ---

void RoomHandler::SetVisibility(VisibilityStatus value) {
    // CURRENT leaves hasEverBeenVisited alone: a first visit is recorded when the room turns
    // VISITED, and obscuring the room forgets it.
    m_visibility = value;
    if (value == VisibilityStatus::OBSCURED || value == VisibilityStatus::REOBSCURED) hasEverBeenVisited = false;
    if (value == VisibilityStatus::VISITED) hasEverBeenVisited = true;
}

void RoomHandler::SetRevealedOnMap(bool value) {
    // The old flag is tested before it is overwritten, so revealing a room twice is announced
    // once.
    if (!m_forceRevealedOnMap) OnRevealedOnMap();
    m_forceRevealedOnMap = value;
}

// The cell is that of the player, or of the camera without one.
float RoomHandler::UpdateOcclusionData(PlayerController* p, float visibility, bool useFloodFill) {
    Vector3 position =
        p ? p->transform()->Position() : GameManager::Instance()->MainCameraController()->transform()->Position();
    Pixelator* pixelator = Pixelator::Instance();
    return pixelator ? pixelator->ProcessOcclusionChange(ToIntVector2(position), visibility, this, useFloodFill) : 0;
}

void RoomHandler::OnBecameVisible(PlayerController* p) {
    // A second player who comes into a visible room changes nothing here.
    if (m_currentlyVisible) return;
    m_currentlyVisible = true;
    SetVisibility(VisibilityStatus::CURRENT);
    BecameVisible(UpdateOcclusionData(p, 1, true));
}

void RoomHandler::OnBecameInvisible(PlayerController* p) {
    constexpr float kVisitedVisibility = 0.3f;
    if (!m_currentlyVisible) return;
    // Anyone alive whose CurrentRoom is still this one keeps it visible. That goes for the one
    // leaving too, so CurrentRoom must have moved on before this is called. The dead don't hold
    // it.
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player->healthHaver()->IsAlive() && player->CurrentRoom() == this) return;
    m_currentlyVisible = false;
    SetVisibility(VisibilityStatus::VISITED);
    UpdateOcclusionData(p, kVisitedVisibility, true);
    HandleRoomAction(RoomEventTriggerAction::END_TERRIFYING_AND_DARK);  // elsewhere there is light
    BecameInvisible();
}

// --- Which rooms are switched on ---

// Somebody still thanks for what players have done, and gives them something in the end.
static bool IsAnybodyBusy(const GameObject& contents) {
    return std::ranges::any_of(contents.GetComponentsInChildren<ScriptrailFsm>(), &ScriptrailFsm::IsInSequence);
}

bool RoomHandler::SetRoomActive(bool active) {
    // Without a forced state the request is compared with itself and passes. With one, only a
    // request that agrees with it gets through.
    if (ForcedActiveState.value_or(active) != active || !m_roomMotionHandler) return false;
    GameObject* root = m_roomMotionHandler->gameObject();
    // True is returned only for a real change, since the coroutine below counts changes. Busy
    // contents delay switching off, never switching on.
    if (root->IsActiveSelf() == active || (!active && IsAnybodyBusy(*root))) return false;
    root->SetActive(active);
    return true;
}

// Whether the room may be seen from this one soon.
bool RoomHandler::IsNear(const RoomHandler* other) const {
    const Camera* camera = GameManager::Instance()->MainCameraController()->Camera();
    float distance =
        OrvikMathCollege::DistBetweenRectangles(other->cameraBoundingRect.Min(), other->cameraBoundingRect.Size(),
                                                cameraBoundingRect.Min(), cameraBoundingRect.Size());
    // Size 10 with aspect 1.6 reaches 16 units from edge to edge of the two rectangles.
    return distance <= camera->orthographicSize * camera->Aspect();
}

Routine RoomHandler::DeferredMarkVisibleRoomsActive(Ref<PlayerController> p) {
    constexpr int kChangesInFrame = 3;
    // The routine goes on after waits and its lambdas use this, so the reference has to live as
    // long as the coroutine.
    const Ref<RoomHandler> heldRoom = this;
    GameManager* game = GameManager::Instance();
    const bool isEntrance = Floor()->data->Entrance == this;
    auto isObscured = [](const RoomHandler* room) { return room->visibility() == VisibilityStatus::OBSCURED; };
    const bool isPastBeginning = !game->IsFoyer() && IsFloorSettled();
    // At the start, with every neighbour of the entrance still unseen, everything stays on. The
    // result is stored so that PlayerInCell can run this again once the floor has settled.
    const bool isAllOn = isEntrance && !isPastBeginning && std::ranges::all_of(connectedRooms, isObscured);
    m_allRoomsActive = isAllOn;

    const PlayerController* partner = game->GetOtherPlayer(p);
    // Null when there is no partner or both are in this room, and then this room alone decides.
    const RoomHandler* otherRoom = partner && partner->CurrentRoom() != this ? partner->CurrentRoom() : nullptr;
    auto isConnected = [](const RoomHandler* room, const RoomHandler* other) {
        return std::ranges::find(room->connectedRooms, other) != room->connectedRooms.end();
    };
    auto isKnownOrConnected = [&](const RoomHandler* room, const RoomHandler* other) {
        return isConnected(room, other) || other->visibility() == VisibilityStatus::VISITED ||
               other->visibility() == VisibilityStatus::CURRENT;
    };
    auto staysOn = [&](RoomHandler* room) {
        if (isAllOn || room == otherRoom || (isEntrance && room->IsMaintenanceRoom())) return true;
        // A connected room always stays on; one that is merely near must be visited or current.
        // The answer is final here, and the partner's room is asked only about rooms that are
        // neither.
        if (isConnected(this, room) || IsNear(room)) return isKnownOrConnected(this, room);
        if (otherRoom && (otherRoom->IsNear(room) || GameNetPortal::IsMultiplayerMode()))
            return isKnownOrConnected(otherRoom, room);
        return false;
    };

    int changeCount = 0;
    // Copied because the loop waits between frames, and a room added meanwhile could invalidate
    // its iterators.
    const std::vector<Ref<RoomHandler>> rooms = Floor()->data->rooms;
    for (const Ref<RoomHandler>& room : rooms) {
        // The call to SetRoomActive does the work inside the condition, so its place before the
        // count matters. Seven changes wait after the third and the sixth; unchanged rooms cost no
        // wait.
        if (room == this || !room->SetRoomActive(staysOn(room)) || ++changeCount < kChangesInFrame) continue;
        changeCount = 0;
        co_await NextFrame();
    }
}

// --- Coming in ---

void RoomHandler::PlayerEnter(PlayerController* playerEntering) {
    if (Pathfinder::HasInstance()) Pathfinder::Instance()->TryRecalculateRoomClearances(this);
    OnEntered(playerEntering);
    // The music is told after OnEntered, when the doors may already have shut.
    if (DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController())
        music->NotifyEnteredNewRoom(this);
    if (Pixelator* pixelator = Pixelator::Instance())
        pixelator->ProcessRoomAdditionalExits(ToIntVector2(playerEntering->transform()->Position()), this, false);
}

bool IsBlackMarket(const RoomHandler* room) {
    // Part of the name is enough, so names with something before or after it match as well.
    return room && room->GetRoomName().find("Black Market") != std::string::npos;
}

// One who doesn't play on still counts as taking part while a partner who does is in the room.
bool OnlyLooksOn(const PlayerController& player, const RoomHandler& room) {
    return !PlaysOn(&player) &&
           std::ranges::none_of(GameManager::Instance()->AllPlayers(), [&room](const PlayerController* partner) {
               return PlaysOn(partner) && partner->CurrentRoom() == &room;
           });
}

void RoomHandler::OnEntered(PlayerController* p) {
    GameManager* game = GameManager::Instance();
    // Comes first, so that the room's objects are on before events and enemies are dealt with.
    SetRoomActive(true);
    ChooseTilesToCollideWith();
    if (!game->InTutorial) Floor()->StartRoutine(this, DeferredMarkVisibleRoomsActive(p));
    // An encounter is counted once per room, and procedural rooms are not counted.
    if (!area->IsProceduralRoom && !m_hasBeenEncountered) {
        m_hasBeenEncountered = true;
        GameStatsManager::Instance()->HandleEncounteredRoom(area->runtimePrototypeData);
    }
    OnBecameVisible(p);
    // The map follows the primary player, or whoever is the only one left alive.
    bool isLastAlive = game->NumberOfLivingPlayers() == 1 && !p->IsGhost;
    if (FloorMap* map = FloorMap::Instance(); map && (isLastAlive || p->IsPrimaryPlayer()))
        map->RevealMinimapRoom(this, false, true, true);
    if (m_secretRoomCoverObject) m_secretRoomCoverObject->SetActive(false);

    // Onlookers have the room shown and revealed, but from here on they would shut doors and start
    // waves.
    if (OnlyLooksOn(*p, *this)) return;
    ProcessRoomEvents(RoomEventTriggerCondition::ON_ENTER);
    // Asked after the ON_ENTER actions have run, so it sees the enemies as those left them.
    if (HasLivingEnemies()) {
        ProcessRoomEvents(RoomEventTriggerCondition::ON_ENTER_WITH_ENEMIES);
        // Goes through a copy, so a routine that changes the remaining layers can't upset the
        // loop.
        for (const Ref<PrototypeRoomObjectLayer>& layer : std::vector(remainingReinforcementLayers))
            if (layer->reinforcementTriggerCondition == RoomEventTriggerCondition::TIMER)
                game->StartRoutine(this, HandleTimedReinforcementLayer(layer));
    }
    Entered(p);

    // With no enemies left to fight, the wall gets the same call as after the boss's death, or it
    // would bar the way on a later visit.
    if (!HasActiveEnemies(ActiveEnemyType::RoomClear) && m_roomMotionHandler)
        if (auto* wall = m_roomMotionHandler->gameObject()->GetComponentInChildren<ZivudaZivaWallOpenDoer>(true))
            wall->OnBossKill();
    // Worked out before OnAnyRoomVisited, so listeners can't change the answer. This room is
    // CURRENT by now and doesn't count as obscured. The notice is repeated at later entries for as
    // long as no room is obscured.
    bool isAllVisited = std::ranges::none_of(
        Floor()->data->rooms, [](const RoomHandler* room) { return room->visibility() == VisibilityStatus::OBSCURED; });
    Floor()->OnAnyRoomVisited();
    if (isAllVisited) Floor()->NotifyAllRoomsVisited();
}

// Rooms that were added while the floor is played have tiles of their own.
void RoomHandler::ChooseTilesToCollideWith() const {
    PhysicsEngine* physics = PhysicsEngine::Instance();
    spkTileMap* tiles = OverrideTilemap ? OverrideTilemap.Get() : Floor()->data->tilemap.Get();
    if (!physics || physics->TileMap == tiles) return;
    // Cached tiles come from the old map and must go before the new one is set. When the map stays
    // the same, the return above keeps the cache.
    physics->ClearAllCachedTiles();
    physics->TileMap = tiles;
}

// --- Staying ---

// Flying over a pit that pulls them down, with the whole body.
static bool IsPulledIntoPit(const PlayerController& player, const CellData& cell) {
    if (player.IsFalling() || player.IsGhost || !player.IsFlying() || cell.type != CellType::PIT ||
        cell.fallingPrevented)
        return false;
    const PixelCollider* body = player.specRigidbody()->PrimaryPixelCollider();
    Vector2 min = PhysicsEngine::PixelToUnitMidpoint(body->LowerLeft());
    Vector2 max = PhysicsEngine::PixelToUnitMidpoint(body->UpperRight());
    // The four corners and the centre must all be over the pit. For a body from (2, 3) to (3, 4)
    // the centre is (2.5, 3.5), and one corner above firm ground is enough to hold the player up.
    return std::ranges::all_of(std::array{min, Vector2(max.x, min.y), Vector2(min.x, max.y), max, (min + max) / 2},
                               [](Vector2 point) { return Floor()->ShouldReallyFall(point); });
}

// Some tiles are dangerous in parts only.
static bool IsOnDangerousPixel(const PlayerController& player, IntVector2 cell) {
    constexpr int kPixelsInCell = 16;
    const spkTileMap* tiles = Floor()->data->tilemap;
    const spkSpriteCollectionData* collection = tiles ? tiles->SpriteCollectionInst() : nullptr;
    int tile = tiles ? tiles->GetTile(cell.x, cell.y, GlobalDungeonData::floorLayerIndex) : -1;
    const std::vector<BagelCollider>* masks = collection && tile >= 0 ? collection->GetBagelColliders(tile) : nullptr;
    // A tile without a mask is dangerous all over.
    if (!masks || masks->empty()) return true;
    // A centre at (5.25, 8.5) in cell (5, 8) is pixel (4, 8), counted from the bottom left. The
    // centre may lie outside the given cell, and then nothing hurts.
    Vector2 place = (player.specRigidbody()->UnitCenter() - cell.ToVector2()) * kPixelsInCell;
    int x = Mathf::FloorToInt(place.x), y = Mathf::FloorToInt(place.y);
    bool isInCell = x >= 0 && y >= 0 && x < kPixelsInCell && y < kPixelsInCell;
    return isInCell && masks->front().GetFromBottom(x, y);
}

static void HurtByFloor(PlayerController& player, const CellData& cell) {
    const CellDamageDefinition& damage = cell.damageDefinition;
    // Poison passes even with zero damage, since it has to fill the meter. The tile's pixels are
    // looked up last, after the cheaper tests.
    if (!cell.doesDamage || (damage.damageToPlayersPerTick <= 0 && !damage.isPoison) || !player.IsGrounded() ||
        player.CurrentFloorDamageCooldown > 0 || !player.healthHaver()->IsVulnerable() ||
        !IsOnDangerousPixel(player, cell.position))
        return;
    auto hurt = [&] {
        player.healthHaver()->ApplyDamage(damage.damageToPlayersPerTick, {},
                                          StringTableManager::GetEnemiesString("#THEFLOOR"), damage.damageTypes,
                                          DamageCategory::Environment);
    };
    const RunFloor& floor = RunFloor::Current();
    if (damage.isPoison || floor.Has(FloorTrait::PoisonousFloor)) {
        // With a tick of 0.5 seconds, a frame of 0.1 hands over 0.2. Taking 1 off after a hit
        // instead of clearing the meter keeps the rest: 1.1 leaves 0.1.
        player.IncreasePoison(OrvikTime::DeltaTime() / damage.tickFrequency);
        if (player.CurrentPoisonMeterValue < 1) return;
        hurt();
        player.CurrentPoisonMeterValue -= 1;
    } else if (floor.Has(FloorTrait::Lava)) {
        // Lava only sets the player alight: it deals no damage of its own here and starts no
        // cooldown.
        player.SetIsOnFire(true);
    } else {
        hurt();
        player.CurrentFloorDamageCooldown = damage.tickFrequency;
    }
}

// Who decides then when its doors open: some enemies bring forth others, which the guest hears of late.
static bool IsPartnersFight(const RoomHandler* room) {
    // Only a guest can get true here; on his machine the host is the secondary player.
    const PlayerController* host = GameNetPortal::IsViceClient() ? GameManager::Instance()->SecondaryPlayer() : nullptr;
    return host && host->CurrentRoom() == room;
}

void RoomHandler::PlayerInCell(PlayerController* p, IntVector2 playerCellPosition) {
    bool wasOff = m_roomMotionHandler && !m_roomMotionHandler->gameObject()->IsActiveSelf();
    // The room may have been switched off while its player was elsewhere. This sets the object
    // directly, so neither ForcedActiveState nor busy contents can leave somebody standing in a
    // room that is off.
    if (wasOff) {
        m_roomMotionHandler->gameObject()->SetActive(true);
        Floor()->StartRoutine(this, DeferredMarkVisibleRoomsActive(p));
    }
    // Everything was left on while the floor was being set up; now the routine can choose which
    // rooms stay on.
    if (m_allRoomsActive && Floor()->data->Entrance == this && IsFloorSettled())
        Floor()->StartRoutine(this, DeferredMarkVisibleRoomsActive(p));

    if (const CellData* cell = Floor()->data->GetCellSafe(playerCellPosition)) {
        // The cell's room may be another than this one. Exit cells belong to a passage, so they
        // reveal nothing.
        RoomHandler* room = cell->isExitCell ? nullptr : cell->parentRoom.Get();
        if (room && room->visibility() == VisibilityStatus::OBSCURED && !room->m_forceRevealedOnMap)
            if (FloorMap* map = FloorMap::Instance()) map->RevealMinimapRoom(room, true, true, true);
        if (ForcePitfallForFliers && p && IsPulledIntoPit(*p, *cell)) p->ForceFall();
        if (p) HurtByFloor(*p, *cell);
    }
    for (size_t i = 0; i < eventTriggerAreas.size(); ++i)
        if (eventTriggerAreas[i]->triggerCells.Contains(playerCellPosition))
            eventTriggerAreas[i]->Trigger(static_cast<int>(i));

    // Entries that have become null are removed before the enemies are counted below.
    std::erase_if(m_activeEnemies, [](const AIActor* enemy) { return !enemy; });
    // A timed wave still to come keeps the doors shut even while the room is empty.
    if (HasActiveEnemies(ActiveEnemyType::RoomClear) || m_numberOfTimedWavesOnDeck > 0 || IsPartnersFight(this)) return;
    const RuntimePrototypeRoomData* prototype = area->runtimePrototypeData;
    // Rooms whose prototype doesn't open them on clearing are left to their other events.
    if (!area->IsProceduralRoom && !(prototype && prototype->DoesUnsealOnClear())) return;
    // Enemies don't only die: a hand lets go, others are charmed. Bosses end as their stories want it.
    const bool isWonUnheard = m_isSealed && npcSealState == NPCSealState::SealNone && EverHadEnemies &&
                              !m_hasGivenReward && !GameNetPortal::IsViceClient() &&
                              area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::BOSS;
    if (isWonUnheard) HandleLastEnemyGone();
    // Counted again, in case HandleLastEnemyGone has brought new enemies in. This runs on later
    // steps too, but UnsealRoom returns at once when the room is already open and no npcSealState
    // is set.
    if (!HasActiveEnemies(ActiveEnemyType::RoomClear)) UnsealRoom(true);
}

// --- Leaving ---

// All may find themselves before the door of a fight: pushed back in the doorway, or called away by the partner.
void RoomHandler::PlayerExit(PlayerController* playerExiting) {
    // Must come before the test, because it clears m_currentlyVisible once no living player is
    // left inside.
    OnExited(playerExiting);
    // Enemies are alive but nobody is there to fight them, so the doors open to let players back
    // in. A guest opens his own side without telling the others.
    if (m_isSealed && !m_currentlyVisible && HasLivingEnemies() && !IsPartnersFight(this))
        UnsealRoom(!GameNetPortal::IsViceClient());
}

void RoomHandler::OnExited(PlayerController* p) {
    OnBecameInvisible(p);
    GameManager* game = GameManager::Instance();
    // Only a partner in local co-op can keep the crate and the map mark here.
    const PlayerController* partner = GameManager::IsLocalCoop() ? game->GetOtherPlayer(p) : nullptr;
    const bool isPartnerInside = partner && partner->CurrentRoom() == this;
    if (ExtantEmergencyCrate && !isPartnerInside) {
        // The landing target is cleared while the crate still exists; after Destroy there would be
        // no controller to ask.
        if (auto* crate = ExtantEmergencyCrate->GetComponent<EmergencyCrateController>()) crate->ClearLandingTarget();
        ExtantEmergencyCrate->Destroy();
        ExtantEmergencyCrate = nullptr;
    }
    // Runs at each exit, even while a partner stays inside.
    ProcessRoomEvents(RoomEventTriggerCondition::ON_EXIT);
    if (FloorMap* map = FloorMap::Instance(); map && !isPartnerInside) map->DeflagPreviousRoom(this);
    Exited();
}
