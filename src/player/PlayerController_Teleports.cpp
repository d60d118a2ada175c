/*
 * Moves players to other places, either at once or through a timed routine that hides them, moves
 * them behind a black fade and shows them again. Both ways pass through LeaveFor first, so that no
 * cart or fall pulls the player back, and reinitialize the body after the transform has moved. The
 * search methods turn free two-by-two blocks of cells into transform positions, tested by
 * IsValidPlayerPosition. A map teleport remembers the spot it left and the teleporter it reached,
 * and the return teleport uses up that pair.
 */
#include "actors/HealthHaver.h"
#include "core/OrvikUtility.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/active/GrapplingHookItem.h"
#include "items/loot/LootEngine.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/WallCorrection.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerScreen.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/carts/MineCartController.h"
#include "world/elevators/TeleporterController.h"

// --- At once ---

void PlayerController::WarpToPoint(Vector2 targetPoint, bool useDefaultPoof, bool doFollowers, bool extraEffect) {
    // The poof has to come before the move, since it marks the place being left.
    if (useDefaultPoof) LootEngine::DoDefaultItemPoof(CenterPosition());
    m_own->teleports.LeaveFor(targetPoint);
    transform()->SetPosition(targetPoint);
    // The body is brought to the new transform position before anything else asks for its place,
    // and its triggers are then checked afresh.
    specRigidbody()->Reinitialize();
    specRigidbody()->RecheckTriggers = true;
    if (const auto* hook = As<GrapplingHookItem>(CurrentItem()); hook && hook->IsActive()) UseItem();
    if (extraEffect) LootEngine::DoDefaultItemPoof(targetPoint);
    if (doFollowers) WarpFollowersToPlayer();
}

// What would bring him back: a cart keeps its rider, and whoever falls returns to where he did.
void PlayerTeleports::LeaveFor(Vector2 target) const {
    // A remote player isn't taken out of his cart here.
    if (m_player->IsInMinecart() && !m_player->IsRemotePlayer())
        m_player->currentMineCart->EvacuateSpecificPlayer(m_player, true);
    if (m_player->m_isFalling) m_player->m_cachedPosition = target;
}

// Lines up the lower left corners of both bodies, not their transforms, which may lie differently
// to the bodies. With this player's transform at (10, 10) and corner at (10.25, 10.5), a target of
// (20, 20) puts the shared corner at (20.25, 20.5). A partner whose offset is (-0.5, -0.5) then
// goes to (19.75, 20).
void PlayerController::WarpToPointAndBringCoopPartner(Vector2 targetPoint, bool useDefaultPoof, bool doFollowers) {
    auto offset = [](const PlayerController* player) {
        return Vector2(player->transform()->Position()) - player->specRigidbody()->UnitBottomLeft();
    };
    Vector2 feet = targetPoint - offset(this);
    WarpToPoint(targetPoint, useDefaultPoof, doFollowers);
    if (PlayerController* other = GameManager::Instance()->GetOtherPlayer(this))
        other->WarpToPoint(feet + offset(other), useDefaultPoof, doFollowers);
}

void PlayerController::ReuniteWithOtherPlayer(PlayerController* other, bool useDefaultVFX) {
    constexpr float kBeside = 2.5f;  // farther away lies another bank of a pit, or the other side of a wall
    if (!other) return;
    const RoomHandler* room = GetAbsoluteRoom(other->CenterPosition());  // where he may have come in this frame
    const Vector2 place = other->transform()->Position(), beside = other->FindPlaceBeside(room);
    // A free place 2 units away is taken, but for one 4 units away the player is put right on top
    // of the other. If no place was found, FindPlaceBeside gives the other's own position, which
    // leads to the same result.
    WarpToPoint(Vector2::Distance(place, beside) <= kBeside ? beside : place, useDefaultVFX);
}

void PlayerController::Reinitialize() {
    specRigidbody()->Reinitialize();
    WarpFollowersToPlayer();
}

// --- With a beam: vanish, move behind a short fade, appear ---

static constexpr float kTeleportFade = 0.1f;

// Does nothing without an effect or without a sprite on it, so callers may pass null for no beam.
static void PlaceBeam(GameObject* effect, Vector2 point) {
    GameObject* beam = effect ? SpawnManager::SpawnVFX(effect) : nullptr;
    auto* picture = beam ? beam->GetComponent<spkBaseSprite>() : nullptr;
    if (!picture) return;
    picture->PlaceAtPositionByAnchor(point, spkBaseSprite::Anchor::LowerCenter);
    // Snapping comes after the anchoring, which sets the position, and the depth is updated last
    // because it has to match the final place.
    beam->transform()->SetPosition(OrvikUtility::QuantizeVector(beam->transform()->Position()));
    picture->UpdateZDepth();
}

void PlayerTeleports::PlaceBeamAtFeet(GameObject* effect) const {
    PlaceBeam(effect, specRigidbody()->UnitBottomCenter() - Vector2(0, 0.5f));
}

void PlayerTeleports::ToggleAllRenderers(bool isShown, const std::string& reason) {
    m_player->ToggleRenderer(isShown, reason);
    m_own.hands.ToggleWithGun(isShown, reason);
}

// With his feet in the middle: further to one side he would stick in a wall.
Vector2 PlayerTeleports::PlaceOn(IntVector2 twoByTwo) const {
    // The distance from the transform to the body's centre. For corner (4, 7) the block's middle
    // is (5, 8), so with a distance of (0.5, 0.25) the transform goes to (4.5, 7.75).
    const Vector2 feet = specRigidbody()->UnitCenter() - Vector2(transform()->Position());
    return (twoByTwo + IntVector2(1, 1)).ToVector2() - feet;
}

bool PlayerTeleports::IsFree(IntVector2 twoByTwo) const { return m_player->IsValidPlayerPosition(PlaceOn(twoByTwo)); }

// Gives nothing if the room has no free block, so the caller needs a fallback.
std::optional<Vector2> PlayerTeleports::FindPlace(const RoomHandler& room) const {
    const auto isFree = [this](IntVector2 corner) { return IsFree(corner); };
    const std::optional<IntVector2> cell = room.GetRandomAvailableCell({2, 2}, CellTypes::FLOOR, false, isFree);
    return cell ? std::optional(PlaceOn(*cell)) : std::nullopt;
}

// Looks for the nearest free block to the side of this player and out of doorways. Without a room
// or a fitting block it returns the player's own position, so the result can always be used.
Vector2 PlayerController::FindPlaceBeside(const RoomHandler* room) const {
    const Vector2 feet = specRigidbody()->UnitCenter();
    const auto isInDoorway = [](IntVector2 place) {
        const CellData* cell = GetCell(place.ToVector2());
        // A place without a cell counts as a doorway too, which rules out blocks reaching beyond
        // the map.
        return !cell || cell->isDoorFrameCell || cell->isExitCell;
    };
    const auto isGood = [&](IntVector2 corner) {
        // The block's middle must be at least one unit to the left or right. With the player at x
        // 10.5, corners 9 and 10 fail at a distance of 0.5, while 8 and 11 pass at 1.5. The
        // physics test stands last, so it runs only for blocks that pass the others.
        return std::abs(static_cast<float>(corner.x + 1) - feet.x) >= 1 &&
               std::ranges::none_of(
                   std::array{corner, corner + IntVector2(1, 0), corner + IntVector2(0, 1), corner + IntVector2::One()},
                   isInDoorway) &&
               m_own->teleports.IsFree(corner);
    };
    const std::optional<IntVector2> corner =
        room ? room->GetNearestAvailableCell(feet, {2, 2}, CellTypes::FLOOR, false, isGood) : std::nullopt;
    return corner ? m_own->teleports.PlaceOn(*corner) : Vector2(transform()->Position());
}

// Keeps the point if the player can stand there, otherwise takes the nearest free block in the
// same room. If there is none, the point comes back unchanged, even over a pit.
Vector2 PlayerController::FindPlaceAt(Vector2 point) const {
    // The point is a transform position, while the pit test needs the spot where the body's centre
    // would be.
    const Vector2 feet = point + specRigidbody()->UnitCenter() - Vector2(transform()->Position());
    const bool isOverPit = GameManager::Instance()->Dungeon()->CellSupportsFalling(feet);  // a ferry may leave
    if (!isOverPit && IsValidPlayerPosition(point)) return point;
    const auto isFree = [this](IntVector2 corner) { return m_own->teleports.IsFree(corner); };
    const RoomHandler* room = GetAbsoluteRoom(point);
    const std::optional<IntVector2> corner =
        room ? room->GetNearestAvailableCell(point, {2, 2}, CellTypes::FLOOR, false, isFree) : std::nullopt;
    return corner ? m_own->teleports.PlaceOn(*corner) : point;
}

// Gives the camera's place relative to the player, without its lean.
Vector2 PlayerTeleports::BeginTeleport() {
    CameraController* camera = PlayerScreen(*m_player).Camera();
    if (!camera) return {};
    if (FloorMap::HasInstance()) FloorMap::Instance()->ToggleMinimap(false);
    camera->SetManualControl(m_player, true, false);
    camera->OverridePosition = camera->transform()->Position();
    return Vector2(camera->transform()->Position() - transform()->Position()) - camera->GetAimContribution();
}

// To be called while the screen is black. The body must be reinitialized at the target before
// MoveOutOfWalls can correct it there. A lone player gets the camera back at its old offset, while
// with a partner the camera chooses its own ideal place.
void PlayerTeleports::MoveBehindFade(Vector2 target, Vector2 cameraOffset) {
    LeaveFor(target);
    transform()->SetPosition(target);
    specRigidbody()->Reinitialize();
    MoveOutOfWalls(*specRigidbody());
    if (CameraController* camera = PlayerScreen(*m_player).Camera())
        camera->OverridePosition = m_player->Partner() ? camera->GetIdealCameraPosition() : target + cameraOffset;
    if (Pixelator::HasInstance()) Pixelator::Instance()->MarkOcclusionDirty();
}

void PlayerTeleports::ReleaseCamera() const {
    if (CameraController* camera = PlayerScreen(*m_player).Camera()) camera->SetManualControl(m_player, false);
}

// Takes the partner along. The flag stops the mutual calls: A sets its flag and calls B, B calls
// A, which returns at once, then B starts its routine and A follows. It covers only this start,
// not the routine itself.
void PlayerController::TeleportToPoint(Vector2 targetPoint, bool useDefaultTeleportVFX) {
    if (m_own->teleports.isStartingTeleport) return;
    m_own->teleports.isStartingTeleport = true;
    if (PlayerController* partner = Partner()) partner->TeleportToPoint(targetPoint, useDefaultTeleportVFX);
    m_own->teleports.isStartingTeleport = false;
    GameObject* beam = useDefaultTeleportVFX ? OrvikResources::Load("Global VFX/VFX_Teleport_Beam") : nullptr;
    DoVibration(Vibration::Time::Normal, Vibration::Strength::Medium);
    StartRoutine(m_own->teleports.HandleTeleportToPoint(targetPoint, beam, nullptr, beam));
}

// Runs for about 1.6 seconds: 0.5 until the fade, 0.1 of fading, the move, then a second until the
// player is seen again. The guard is a local of the coroutine, so it holds across the waits and
// ends with the routine.
Routine PlayerTeleports::HandleTeleportToPoint(Vector2 targetPoint, Ref<GameObject> departureVFX,
                                               Ref<GameObject> arrivalVFX1, Ref<GameObject> arrivalVFX2) {
    const std::string reason = "arbitrary teleporter";
    const HelplessWhile isAway(m_player, reason);
    // Vulnerability and the renderers are switched by reason, so the same string has to be used to
    // switch them back at the end.
    healthHaver()->SetIsVulnerable(false, reason);
    const Vector2 offset = BeginTeleport();
    co_await Seconds(0.1f);
    ToggleAllRenderers(false, reason);
    PlaceBeamAtFeet(departureVFX);
    co_await Seconds(0.4f);
    PlayerScreen(*m_player).FadeToBlack(kTeleportFade);
    // Waits as long as the fade lasts, so the jump happens behind black.
    co_await Seconds(kTeleportFade);
    MoveBehindFade(targetPoint, offset);
    PlaceBeam(arrivalVFX1, targetPoint);
    PlayerScreen(*m_player).FadeToBlack(kTeleportFade, true);
    // The camera is held at the new place for one more frame before it follows the player again.
    co_await NextFrame();
    ReleaseCamera();
    co_await Seconds(0.75f);
    PlaceBeamAtFeet(arrivalVFX2);
    m_player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Medium);
    co_await Seconds(0.25f);
    ToggleAllRenderers(true, reason);
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    healthHaver()->SetIsVulnerable(true, reason);
}

// --- Through the map's teleporters, and back ---

static TeleporterController* FindTeleporter(const RoomHandler& room) {
    auto* teleporter = room.hierarchyParent
                           ? room.hierarchyParent->gameObject()->GetComponentInChildren<TeleporterController>(true)
                           : nullptr;
    if (teleporter) return teleporter;
    std::vector<TeleporterController*> registered = room.GetComponentsInRoom<TeleporterController>();
    return registered.empty() ? nullptr : registered.front();
}

static Vector2 PlaceIn(const RoomHandler& room, const TeleporterController* teleporter) {
    if (teleporter) return teleporter->sprite()->WorldCenter();
    std::optional<IntVector2> cell = room.GetRandomAvailableCell({2, 2}, CellTypes::FLOOR);
    // If no random block is available, the room's centre cell serves.
    return cell.value_or(room.GetCenterCell()).ToVector2();
}

// Force overrides the rules of both rooms, but not a minecart, whether this player's or the
// partner's. The target room must not be null.
void PlayerController::AttemptTeleportToRoom(RoomHandler* targetRoom, bool force, bool noFX) {
    const PlayerController* partner = Partner();
    if (IsInMinecart() || (partner && partner->IsInMinecart())) return;
    bool isAllowed = m_currentRoom && m_currentRoom->CanTeleportFromRoom() && targetRoom->CanTeleportToRoom();
    if (!isAllowed && !force) return;
    OnDidUnstealthyAction(this);
    Audio::Post("Play_OBJ_teleport_depart_01", gameObject());
    // The way back leads here. A forced departure stores the middle of a clear block in the room
    // instead of the player's position: a block at (30, 12) gives (31, 13).
    m_own->teleports.cachedTeleportSpot =
        force && m_currentRoom ? m_currentRoom->GetCenteredVisibleClearSpot(2, 2).ToVector2() + Vector2(1, 1)
                               : Vector2(transform()->Position());
    targetRoom->SetRoomActive(true);
    TeleporterController* teleporter = FindTeleporter(*targetRoom);
    // Shifts left by half the sprite's width to centre the picture on the target: for a width of
    // 1.5, x 20 becomes 19.25.
    Vector2 target = PlaceIn(*targetRoom, teleporter) - Vector2(m_own->setUp.spriteDimensions.x / 2, 0);
    StartRoutine(m_own->teleports.HandleTeleport(teleporter, target, false, noFX));
}

// Works only at the teleporter marked by the last arrival. CanReturnTeleport rules out an empty
// mark, so a null teleporter can't match it.
void PlayerController::AttemptReturnTeleport(TeleporterController* teleporter) {
    if (!m_currentRoom || !m_currentRoom->CanTeleportFromRoom() || !CanReturnTeleport() ||
        teleporter != m_own->teleports.returnTeleporter.Get())
        return;
    Audio::Post("Play_OBJ_teleport_depart_01", gameObject());
    // The stored spot is checked again, since it may have become blocked or lie over a pit by now.
    const Vector2 spot = FindPlaceAt(m_own->teleports.cachedTeleportSpot);
    StartRoutine(m_own->teleports.HandleTeleport(teleporter, spot, true, false));
}

Routine PlayerTeleports::HandleTeleport(Ref<TeleporterController> teleporter, Vector2 targetSpot, bool isReturnTeleport,
                                        bool noFX) {
    constexpr float kMostOffset = 15;
    const std::string reason = "minimap teleporter";
    const HelplessWhile isAway(m_player, reason);
    const Ref<GameObject> departure = teleporter ? teleporter->teleportDepartureVFX : nullptr;
    // An offset longer than 15 units is shortened in its direction: (18, 24) has length 30 and
    // becomes (9, 12).
    const Vector2 offset = Vector2::ClampMagnitude(BeginTeleport(), kMostOffset);
    co_await Seconds(0.1f);
    ToggleAllRenderers(false, reason);
    if (!noFX) PlaceBeamAtFeet(departure);
    m_player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Medium);
    co_await Seconds(0.4f);
    PlayerScreen(*m_player).FadeToBlack(kTeleportFade);
    co_await Seconds(kTeleportFade);
    MoveBehindFade(targetSpot, offset);
    specRigidbody()->RecheckTriggers = true;
    if (teleporter) PlaceBeam(teleporter->teleportArrivalVFX, teleporter->sprite()->WorldCenter());
    // On a return the room is entered explicitly, and only if it is visible.
    if (RoomHandler* room = isReturnTeleport ? GetAbsoluteRoom(targetSpot) : nullptr; room && room->IsVisible())
        m_own.rooms.MoveIntoRoom(room);
    PlayerScreen(*m_player).FadeToBlack(kTeleportFade, true);
    co_await NextFrame();
    ReleaseCamera();
    co_await Seconds(0.75f);
    PlaceBeamAtFeet(departure);
    Audio::Post("Play_OBJ_teleport_arrive_01", gameObject());
    m_player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Medium);
    co_await Seconds(0.25f);
    ToggleAllRenderers(true, reason);
    // A return uses up the mark, while an outward trip marks the teleporter it reached. Arriving
    // in a room without one also clears the old mark.
    MarkWayBack(isReturnTeleport ? nullptr : teleporter.Get());
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    m_player->WarpFollowersToPlayer();
}

// The old mark is cleared before the new one is set, so one teleporter at most stays marked by
// this player. In this order, marking the same teleporter again leaves it active.
void PlayerTeleports::MarkWayBack(TeleporterController* teleporter) {
    if (returnTeleporter) returnTeleporter->ClearReturnActive();
    returnTeleporter = teleporter;
    if (teleporter) teleporter->SetReturnActive();
}

// --- Where a player may be ---

// The cell of a position and those above and beside it, over which a player's picture reaches.
static std::array<IntVector2, 4> CellsUnder(Vector2 position) {
    IntVector2 cell(Mathf::FloorToInt(position.x), Mathf::FloorToInt(position.y));
    return {cell, cell + IntVector2(0, 1), cell + IntVector2(1, 0), cell + IntVector2(1, 1)};
}

// Tests the body as if it stood at the new position, without moving it. Without dungeon data, or
// if one of the four cells is invalid, the answer is no before physics is asked. Minor breakables
// are passed to the cast through isBreakable.
bool PlayerController::IsValidPlayerPosition(Vector2 newPosition) const {
    using enum CollisionLayer;
    const DungeonData* cells = DungeonData::Current();
    if (!cells) return false;
    for (IntVector2 cell : CellsUnder(newPosition))
        if (!cells->CheckInBoundsAndValid(cell.x, cell.y)) return false;
    auto isBreakable = [](SpeculativeRigidbody* body) { return body->minorBreakable() != nullptr; };
    return !PhysicsEngine::Instance()->OverlapCast(specRigidbody(), nullptr, true, true, {},
                                                   CollisionMask::LayerToMask(EnemyCollider, EnemyHitBox, Projectile),
                                                   false, newPosition, isBreakable);
}

// One wall or top wall among the four cells is enough. Cells out of bounds don't count, and
// without dungeon data nothing is obscured.
bool PlayerController::IsPositionObscuredByTopWall(Vector2 newPosition) const {
    const DungeonData* cells = DungeonData::Current();
    return cells && std::ranges::any_of(CellsUnder(newPosition), [&](IntVector2 cell) {
               return cells->CheckInBounds(cell) && (cells->isTopWall(cell.x, cell.y) || cells->isWall(cell));
           });
}

// --- What others ask ---

bool PlayerController::CanReturnTeleport() const { return m_own->teleports.returnTeleporter != nullptr; }
