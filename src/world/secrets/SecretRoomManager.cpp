/*
 * Keeps a secret room hidden until its reveal style is satisfied, then opens it on screen, on the
 * map and for the other player. InitializeForStyle prepares the doors and whatever triggers them.
 * Later the room opens in one of two ways: OpenDoor slides the walls away with one coroutine per
 * door, while HandleDoorBrokenOpen removes a single broken wall at once. Both go through Uncover,
 * RevealOnMap and OnFinishedOpeningDoors. m_isOpen ties it together: it decides whether a find is
 * counted, whether the partner is told and whether a remembered room is opened again.
 */
#include "world/secrets/SecretRoomManager.h"

#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/ItemState.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "view/lights/ShadowSystem.h"
#include "world/SpawnManager.h"
#include "world/secrets/ComplexSecretRoomTrigger.h"
#include "world/secrets/SecretRoomDoorBeer.h"
#include "world/secrets/SimpleSecretRoomTrigger.h"

CLASS(SecretRoomManager, Component);
SHARED_STATE(SecretRoomManager, m_isOpen);

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }

void SecretRoomManager::SetIsOpen(bool isOpen) {
    // Only the change from closed to open counts, so the old value must be read before it is
    // overwritten. A second call with true adds nothing.
    if (isOpen && !m_isOpen) GameStatsManager::Instance()->RegisterStatChange(TrackedStats::SECRET_ROOMS_FOUND, 1);
    m_isOpen = isOpen;
}

// --- What opens it ---

void SecretRoomManager::InitializeForStyle() {
    // Doors learn their manager first, before any of the steps below run on them.
    for (SecretRoomDoorBeer* door : doorObjects) door->manager = this;
    // FireplacePuzzle matches no branch, so such a room gets no trigger here, but its doors still
    // get their shards and blockers.
    if (revealStyle == SecretRoomRevealStyle::ShootToBreak)
        for (SecretRoomDoorBeer* door : doorObjects) door->InitializeShootToBreak();
    else if (revealStyle == SecretRoomRevealStyle::ComplexPuzzle)
        InitializeSecretRoomPuzzle();
    else if (revealStyle == SecretRoomRevealStyle::Simple)
        InitializeSimple();
    for (SecretRoomDoorBeer* door : doorObjects) door->GeneratePotentiallyNecessaryShards();
    for (SecretRoomDoorBeer* door : doorObjects)
        door->exitDef->GenerateSecretRoomBlocker(Floor().data, this, door, nullptr);
}

// The offset moves only the object, not the cells that are marked: floor cell (5, 8) with offset
// (1, 1) marks (5, 8) and (5, 9) and puts the trigger at (6, 9).
GameObject* SecretRoomManager::PlaceTrigger(const GameObject* original, RoomHandler* outside, IntVector2 floorCell,
                                            IntVector2 offset) {
    for (IntVector2 cell : {floorCell, floorCell + IntVector2::Up()}) {
        CellVisualData& look = (*Floor().data)[cell]->cellVisualData;
        look.containsWallSpaceStamp = look.containsObjectSpaceStamp = true;
    }
    GameObject* made =
        GameObject::Instantiate(original, (floorCell + offset).ToVector3(), {}, outside->hierarchyParent);
    PlacedThing::Name(made, outside);
    return made;
}

namespace {
struct Surroundings {
    RoomHandler* room;
    IntVector2 door;  // just outside the wall
};
// The cell under the door's collider may belong to no room, and then the nearest room counts as
// the outside one. The returned cell lies one step further along the exit direction, where the
// search for a wall to hang the trigger on begins.
Surroundings OutsideOf(const SecretRoomDoorBeer& door) {
    const IntVector2 cell = ToIntVector2(door.collider.colliderObject->transform()->Position());
    const CellData* data = (*Floor().data)[cell];
    return {data->parentRoom ? data->parentRoom.Get() : data->nearestRoom.Get(),
            cell + DungeonData::GetIntVector2FromDirection(door.collider.exitDirection)};
}
}  // namespace

// Each door gets a trigger of its own. A door with no suitable wall nearby, or no template for
// that kind of wall, is passed over without an error.
void SecretRoomManager::InitializeSimple() {
    for (const SecretRoomDoorBeer* door : doorObjects) {
        const auto [outside, start] = OutsideOf(*door);
        const std::optional<IntVector2> cell = outside->GetNearestFaceOrSidewall(start);
        if (!cell) continue;
        const bool isAtSide = (*Floor().data)[*cell]->IsSideWallAdjacent();
        // Used twice: as a number it shifts the trigger one cell right, and below it flips the
        // sprite. A side wall cell (5, 8) with wall at (6, 8) gets its trigger at (6, 9), flipped;
        // with the wall on its left, at (5, 9), not flipped.
        const bool isAtRight = isAtSide && Floor().data->isWall(cell->x + 1, cell->y);
        const auto& templates =
            isAtSide ? Floor().SecretRoomSimpleTriggersSidewall : Floor().SecretRoomSimpleTriggersFacewall;
        if (templates.empty()) continue;
        GameObject* object = PlaceTrigger(OrvikUtility::RandomElement(templates), outside, *cell, {isAtRight, 1});
        auto* trigger = object->AddComponent<SimpleSecretRoomTrigger>();
        trigger->referencedSecretRoom = this;
        trigger->parentRoom = outside;
        trigger->renderer()->sortingLayer = SortingLayer::Background;
        GameObjectExtensions::SetLayerRecursively(object, Layers::FG_Critical);
        if (isAtRight) trigger->sprite()->SetFlipX(true);
        trigger->sprite()->UpdateZDepth();
        // Registers the trigger with parentRoom, so that field must be set by now.
        trigger->Initialize();
        m_simpleTrigger = trigger;
    }
}

// The puzzle is placed from the first door alone, hence exactly one door is required. No doors
// ends quietly; several doors, or no floor cell below a facing wall, log an error and leave the
// room without a puzzle.
void SecretRoomManager::InitializeSecretRoomPuzzle() {
    if (doorObjects.empty()) return;
    if (doorObjects.size() > 1)
        return Log::Error(
            "Attempting to render a complex secret puzzle onto a multi-exit secret room. This is unsupported...");
    const auto [outside, start] = OutsideOf(*doorObjects[0]);
    const std::optional<IntVector2> cell = outside->GetNearestFloorFacewall(start);
    if (!cell) return Log::Error("failed complex puzzle generation due to lack of floor facewall.");
    GameObject* object = PlaceTrigger(OrvikUtility::RandomElement(Floor().SecretRoomComplexTriggers)->gameObject(),
                                      outside, *cell, IntVector2::Up());
    // The template already carries this component, unlike the simple trigger, which has its
    // component added after placing.
    auto* trigger = object->GetComponent<ComplexSecretRoomTrigger>();
    trigger->referencedSecretRoom = this;
    trigger->Initialize(outside);
}

// --- How it opens ---

void SecretRoomManager::Uncover() {
    // The ceiling is required, the border is optional.
    ceilingRenderer->SetEnabled(false);
    if (borderRenderer) borderRenderer->SetEnabled(false);
    // Cells that keep this flag would still count as part of a hidden room, so it goes from
    // everything the ceiling covered. Positions without a cell are skipped.
    for (IntVector2 position : ceilingCells)
        if (CellData* cell = Floor().data->GetCellSafe(position)) cell->isSecretRoomCell = false;
    for (SecretRoomDoorBeer* door : doorObjects) {
        door->RemoveHints();
        if (door->subsidiaryBlocker) door->subsidiaryBlocker->ToggleRenderers(true);
    }
}

void SecretRoomManager::RevealOnMap() {
    room->SetVisibility(RoomHandler::VisibilityStatus::VISITED);
    if (FloorMap::HasInstance()) FloorMap::Instance()->RevealMinimapRoom(room, true, true, false);
}

void SecretRoomManager::ShowOutside(const SecretRoomDoorBeer& door) {
    Pixelator::Instance()->ProcessRoomAdditionalExits(door.exitDef->GetUpstreamBasePosition(), door.linkedRoom, false);
}

// Opens the room without animation. It leaves m_isOpen alone and so neither counts the find nor
// tells the partner; that is up to the caller.
void SecretRoomManager::HandleDoorBrokenOpen(SecretRoomDoorBeer* doorBroken) {
    constexpr float kVisibility = 0.3f;
    Uncover();
    // Uncover clears only ceilingCells, so the exit cells on both sides of each door are cleared
    // here. Either list may be absent.
    for (const SecretRoomDoorBeer* door : doorObjects)
        for (const auto* cells : {door->exitDef->GetCellsForRoom(room), door->exitDef->GetCellsForOtherRoom(room)})
            if (cells)
                for (IntVector2 position : *cells)
                    if (CellData* cell = Floor().data->GetCellSafe(position)) cell->isSecretRoomCell = false;
    RevealOnMap();
    if (Pixelator::HasInstance()) {
        const IntVector2 start = ToIntVector2(doorBroken->transform()->Position(), VectorConversions::Round);
        Pixelator::Instance()->ProcessOcclusionChange(start, kVisibility, room);
        for (const SecretRoomDoorBeer* door : doorObjects) ShowOutside(*door);
    }
    // Only the broken wall disappears. The others stay standing, but OnFinishedOpeningDoors makes
    // them breakable.
    doorBroken->gameObject()->SetActive(false);
    OnFinishedOpeningDoors();
    if (m_simpleTrigger) m_simpleTrigger->Disable();
}

// Treats every door as broken, since only the open state is known here and not which wall gave
// way. SetIsOpen is not called, so the room isn't counted as found a second time.
void SecretRoomManager::GoOnAsRemembered() {
    if (!m_isOpen) return;
    for (SecretRoomDoorBeer* door : doorObjects) {
        HandleDoorBrokenOpen(door);
        door->ColliderBody()->SetEnabled(false);
    }
}

// The receiver looks the room up by its net ID and drops the message if there is no such room or
// it has no manager.
static const WorldEvent<std::string, int> s_opened("SecretRoomOpened", EventPath::ToOthers,
                                                   [](const std::string& netGuid, int brokenDoor) {
                                                       const RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
                                                       if (room && room->secretRoomManager)
                                                           room->secretRoomManager->OpenForPartner(brokenDoor);
                                                   });

// Sends the door's index, so both sides must hold doorObjects in the same order. With three doors,
// breaking the second sends 1. The default null is not found, which gives 3, one past the end, and
// OpenForPartner reads that as the whole room.
void SecretRoomManager::TellOpened(const SecretRoomDoorBeer* brokenDoor) const {
    s_opened.Tell(room->NetGuid, static_cast<int>(std::ranges::find(doorObjects, brokenDoor) - doorObjects.begin()));
}

void SecretRoomManager::OpenForPartner(int brokenDoor) {
    if (brokenDoor < 0 || brokenDoor >= std::ssize(doorObjects)) {
        // An answering message finds the room open and ends here, so the two sides don't keep
        // opening it for each other.
        if (!m_isOpen) OpenDoor();
    } else if (doorObjects[brokenDoor]->ColliderBody()->IsEnabled()) {
        // Reached only while the collider is on, so a wall that is already gone is not broken
        // twice.
        doorObjects[brokenDoor]->BreakOpen();
    }
}

void SecretRoomManager::OpenDoor() {
    // Must come before SetIsOpen, or the partner would never be told. The check guards only this
    // message: sounds and coroutines start on every call, which is why the callers here ask for
    // the open state first.
    if (!m_isOpen) TellOpened();
    Audio::Post("Play_UI_secret_reveal_01", gameObject());
    Audio::Post("Play_OBJ_secret_door_01", gameObject());
    SetIsOpen(true);
    Uncover();
    RevealOnMap();
    for (SecretRoomDoorBeer* door : doorObjects) StartRoutine(HandleDoorOpening(m_isOpen, door));
}

static bool IsNorthOrSouth(DungeonDataDirection direction) {
    return direction == DungeonDataDirection::NORTH || direction == DungeonDataDirection::SOUTH;
}

// The wall sinks into the floor, or comes back.
Routine SecretRoomManager::HandleDoorOpening(bool openState, Ref<SecretRoomDoorBeer> doorObject) {
    constexpr float kDuration = 3, kEndOfDust = 2;
    constexpr ScreenShakeSettings kShake{.magnitude = 0.1f, .speed = 7, .time = 0.1f, .falloff = 0};
    if (!openState) doorObject->gameObject()->SetActive(true);
    if (IsNorthOrSouth(doorObject->exitDef->GetDirectionFromRoom(room)))
        doorObject->gameObject()->SetLayer(Layers::BG_Nonsense);
    // Opening moves the wall 2 down and 2 back in depth, after a first step of 1 in depth. From
    // (10, 20, 5) it goes from (10, 20, 6) to (10, 18, 8); closing from the same place would end
    // at (10, 22, 3).
    Vector3 start = doorObject->transform()->Position() + Vector3(0, 0, openState ? 1 : 0);
    Vector3 end = start + (openState ? Vector3(0, -2, 2) : Vector3(0, 2, -2));
    if (!IsNorthOrSouth(doorObjects[0]->collider.exitDirection)) {
        start += Vector3(0, -0.5f, -0.5f);
        end += Vector3(0, -1, -1);
    }
    CameraController* camera = GameManager::Instance()->MainCameraController();
    camera->DoContinuousScreenShake(kShake, this);
    // Pieces in moving follow the wall and are hidden when the dust is over; those in passing stay
    // where they were spawned. Both are destroyed at the end.
    Parts moving, passing;
    for (const SecretRoomDoorBeer* door : doorObjects) SpawnDust(*door, moving, passing);
    if (aoRenderer) moving.emplace_back(aoRenderer->gameObject());
    if (Pixelator::HasInstance()) ShowOutside(*doorObject);

    bool isDustOver = false;
    co_await Over(kDuration, [&](float part, float elapsed) {
        // The time is tested first, so the flag flips only in the first step at or after 2 seconds
        // and the block runs once. Colliders switch here too, which lets players through during
        // the wall's last second.
        if (elapsed >= kEndOfDust && !std::exchange(isDustOver, true)) {
            if (aoRenderer) aoRenderer->SetEnabled(false);
            camera->StopContinuousScreenShake(this);
            for (GameObject* piece : moving)
                if (auto* renderer = piece ? piece->GetComponent<Renderer>() : nullptr) renderer->SetEnabled(false);
            for (const SecretRoomDoorBeer* door : doorObjects) door->ColliderBody()->SetEnabled(!openState);
        }
        // Pieces are moved by the wall's own step, so they keep their distance to it wherever they
        // began. At 0.75 of 3 seconds SmoothStep turns 0.25 into about 0.16, and the wall has sunk
        // about 0.31 of its 2 units.
        const Vector3 before = doorObject->transform()->Position();
        doorObject->transform()->SetPosition(Vector3::Lerp(start, end, Mathf::SmoothStep(0, 1, part)));
        const Vector3 way = doorObject->transform()->Position() - before;
        for (GameObject* object : moving)
            if (object) object->transform()->SetPosition(object->transform()->Position() + way);
    });
    // A piece may be gone before the wall has finished, hence the test.
    for (const Parts& parts : {moving, passing})
        for (GameObject* part : parts)
            if (part) part->Destroy();
    // Waits until the movement is done, because the wall must stay visible while it sinks.
    if (openState) doorObject->gameObject()->SetActive(false);
    OnFinishedOpeningDoors();
}

// Sparks appear only at north and south exits, at both ends of the wall: a corner at (10, 20) puts
// them at (10, 21.9) and (12, 21.9). The poof is moved one cell down for north, one left for east
// and west, and not at all for south.
void SecretRoomManager::SpawnDust(const SecretRoomDoorBeer& door, Parts& moving, Parts& passing) const {
    const Vector3 corner(door.ColliderBody()->UnitBottomLeft());
    const bool isNorthOrSouth = IsNorthOrSouth(door.collider.exitDirection);
    if (isNorthOrSouth && Floor().SecretRoomDoorSparkVFX)
        for (float x : {0.0f, 2.0f}) DoSparkAtPoint(corner + Vector3(x, 1.9f, -0.25f), moving);
    GameObject* dust = isNorthOrSouth ? Floor().SecretRoomHorizontalPoofVFX : Floor().SecretRoomVerticalPoofVFX;
    if (!dust) return;
    Vector3 offset = isNorthOrSouth ? Vector3() : Vector3(-1, 0, 0);
    if (door.collider.exitDirection == DungeonDataDirection::NORTH) offset = {0, -1, 0};
    GameObject* made = SpawnVFXAtPoint(dust, corner + offset);
    made->GetComponent<spkSpriteAnimator>()->Play();
    passing.emplace_back(made);
}

GameObject* SecretRoomManager::SpawnVFXAtPoint(GameObject* effect, Vector3 position) {
    GameObject* made = SpawnManager::SpawnVFX(effect, position);
    auto* sprite = made->GetComponent<spkBaseSprite>();
    sprite->HeightOffGround = 0.25f;
    // Spawning uses the effect's own origin; this puts its middle on the point instead. Depth is
    // updated last, once height and position are final.
    sprite->PlaceAtPositionByAnchor(position, spkBaseSprite::Anchor::MiddleCenter);
    sprite->SetIsPerpendicular(false);
    sprite->UpdateZDepth();
    return made;
}

void SecretRoomManager::DoSparkAtPoint(Vector3 position, Parts& moving) const {
    GameObject* made = SpawnManager::SpawnVFX(Floor().SecretRoomDoorSparkVFX);
    auto* sprite = made->GetComponent<spkBaseSprite>();
    sprite->HeightOffGround = 3.5f;
    sprite->PlaceAtPositionByAnchor(position, spkBaseSprite::Anchor::MiddleCenter);
    sprite->UpdateZDepth();
    moving.emplace_back(made);
}

void SecretRoomManager::OnFinishedOpeningDoors() {
    constexpr float kSeconds = 0.1f;
    // Applies to all doors, also those that did not take part, and can be reached several times:
    // each door's coroutine ends here.
    for (SecretRoomDoorBeer* door : doorObjects) door->SetBreakable();
    // Both sides of each door need new light, as the wall between them has changed.
    ShadowSystem::ForceRoomLightsUpdate(room, kSeconds);
    for (const SecretRoomDoorBeer* door : doorObjects) ShadowSystem::ForceRoomLightsUpdate(door->linkedRoom, kSeconds);
}

void SecretRoomManager::DoSeal() {
    // A door may have no blocker, so each one is tested, here and when unsealing.
    for (const SecretRoomDoorBeer* door : doorObjects)
        if (door->subsidiaryBlocker) door->subsidiaryBlocker->Seal();
}

void SecretRoomManager::DoUnseal() {
    for (const SecretRoomDoorBeer* door : doorObjects)
        if (door->subsidiaryBlocker) door->subsidiaryBlocker->Unseal();
}
