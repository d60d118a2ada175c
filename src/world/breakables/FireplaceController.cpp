/*
 * Puts out a fire when something wet reaches it and, when the fireplace is used, opens the secret
 * rooms tied to it. Prepare waits for the finished floor, then marks the cells and listens to the
 * hearth and the grate. Goop, shots and beams each have a handler, and all of them end in
 * OnFireExtinguished, which works once. Interact is guarded in the same way by m_flipped; its
 * effect on the rooms runs through OnInteract, which ConnectSecretRooms has filled.
 */
#include "world/breakables/FireplaceController.h"

#include "ai/Pathfinder.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"
#include "items/ItemState.h"
#include "net/PlayerEvent.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/ScreenShakeSettings.h"
#include "view/camera/CameraController.h"
#include "world/OccupiedCells.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"
#include "world/secrets/SecretRoomManager.h"

CLASS(FireplaceController, OrvikBehaviour, FireObject, GrateRigidbody, InteractPoint);
SHARED_STATE(FireplaceController, m_isOut, m_flipped);

constexpr int kWidth = 8;

static DungeonData& Floor() { return *GameManager::Instance()->Dungeon()->data; }

// --- Its place ---

void FireplaceController::WhenStarted() { StartRoutine(Prepare()); }

Routine FireplaceController::Prepare() {
    // Rooms and cells are looked up below, so this has to wait until the dungeon is generated.
    co_await NextFrame();
    while (Dungeon::IsGenerating) co_await NextFrame();
    m_corner = IntXY(transform()->Position());
    ConnectSecretRooms();
    MarkCells();
    for (CellData* cell : HearthCells())
        if (cell) cell->OnCellGooped.Add<&FireplaceController::HandleGooped>(this);
    GrateRigidbody->OnRigidbodyCollision.Add<&FireplaceController::HandleHit>(this);
    GrateRigidbody->OnHitByBeam.Add<&FireplaceController::HandleBeam>(this);

    co_await Seconds(0.25f);
    RoomHandler* room = Floor().GetAbsoluteRoomFromPosition(m_corner);
    // Rows 3 to 6 over the full width, the same cells that MarkCells sets as occupied. The
    // pathfinder has to be told afterwards, or it would go by the old state of the room.
    New<OccupiedCells>(m_corner + IntVector2(0, 3), IntVector2(kWidth, 4), room)->FlagCells();
    if (room) Pathfinder::Instance()->FlagRoomAsDirty(room);
}

void FireplaceController::ConnectSecretRooms() {
    // Goes through the whole floor, so each secret room with this reveal style is opened by the
    // one interaction.
    for (const Ref<RoomHandler>& room : Floor().rooms) {
        SecretRoomManager* manager = room->IsSecretRoom() ? room->secretRoomManager.Get() : nullptr;
        if (manager && manager->revealStyle == SecretRoomManager::SecretRoomRevealStyle::FireplacePuzzle)
            OnInteract.Add<&SecretRoomManager::OpenDoor>(manager);
    }
}

void FireplaceController::MarkCells() {
    for (int x = 0; x < kWidth; ++x)
        for (int y = 0; y <= 6; ++y) {
            // The ranges overlap on purpose of the rows: row 3 is occupied, without goop and a
            // trap at once, while row 6 is only occupied. Row 2 stays open to goop, because
            // HearthCells listens there. Cells outside the floor are null and skipped.
            CellData* cell = Floor().GetCellSafe(m_corner + IntVector2(x, y));
            if (!cell) continue;
            if (y >= 3) cell->isOccupied = true;
            if (y >= 3 && y <= 5) cell->forceDisallowGoop = true;
            if (y <= 4) cell->containsTrap = true;
            if (x >= 2 && x <= 5 && (y == 2 || y == 3)) cell->IsFireplaceCell = true;
        }
}

std::array<CellData*, 2> FireplaceController::HearthCells() const {
    // The middle two of the eight columns, in the row before the occupied ones. With the corner at
    // (10, 20) they are (13, 22) and (14, 22). Either can be null.
    return {Floor().GetCellSafe(m_corner + IntVector2(3, 2)), Floor().GetCellSafe(m_corner + IntVector2(4, 2))};
}

// --- The fire ---

static bool IsWet(const GoopDefinition* goop) { return goop && !goop->CanBeIgnited; }

static bool CarriesWater(const Component& carrier) {
    const auto* modifier = carrier.GetComponent<GoopModifier>();
    return modifier && IsWet(modifier->goopDefinition);
}

void FireplaceController::HandleGooped(CellData* cell) {
    // Goop is kept on a grid of its own, so the cell's centre is converted into that grid's
    // coordinates before the lookup.
    const IntVector2 place = ToIntVector2(cell->position.ToCenterVector2() / DeadlyDeadlyGoopManager::GOOP_GRID_SIZE);
    const Ref<DeadlyDeadlyGoopManager>* goop = DeadlyDeadlyGoopManager::allGoopPositionMap.Find(place);
    // The event comes for any goop, so its kind has to be checked here; goop that burns leaves the
    // fire alone.
    if (goop && *goop && IsWet((*goop)->goopDefinition)) OnFireExtinguished();
}

void FireplaceController::HandleHit(CollisionData* collision) {
    const SpeculativeRigidbody* other = collision->OtherRigidbody;
    if (other && other->projectile() && CarriesWater(*other)) OnFireExtinguished();
}

void FireplaceController::HandleBeam(BasicBeamController* beam) {
    if (CarriesWater(*beam)) OnFireExtinguished();
}

void FireplaceController::OnFireExtinguished() {
    // Lets only the first call through, whichever handler or partner it comes from.
    if (std::exchange(m_isOut, true)) return;
    // The counterpart of what Prepare has added; handlers added there must be removed here as
    // well.
    for (CellData* cell : HearthCells())
        if (cell) cell->OnCellGooped.Remove<&FireplaceController::HandleGooped>(this);
    GrateRigidbody->OnRigidbodyCollision.Remove<&FireplaceController::HandleHit>(this);
    GrateRigidbody->OnHitByBeam.Remove<&FireplaceController::HandleBeam>(this);
    GrateRigidbody->SetEnabled(false);
    GrateRigidbody->spriteAnimator()->Play();

    const auto* fire = FireObject->GetComponent<spkBaseSprite>();
    // Four bursts of 25 sparks over the fire's area, 100 in all. Their different lifetimes let
    // them vanish in steps, the last after 3 seconds.
    for (float lifetime : {0.75f, 1.5f, 2.25f, 3.0f})
        GlobalSparksDoer::DoRandomParticleBurst(25, fire->WorldBottomLeft(), fire->WorldTopRight(), Vector3::Up(), 70,
                                                0.5f, {}, lifetime, Color(4, 0.3f, 0),
                                                GlobalSparksDoer::SparksType::SOLID_SPARKLES);
    FireObject->SetActive(false);
}

void FireplaceController::GoOnAsRemembered() {
    // The remembered flag would stop OnFireExtinguished at its first line, so it is cleared for
    // the call, which sets it again. A fire that was still burning is left as it is.
    if (std::exchange(m_isOut, false)) OnFireExtinguished();
}

// --- For players ---

float FireplaceController::GetDistanceToPoint(Vector2 point) {
    return Vector2::Distance(point, XY(InteractPoint->Position()));
}

void FireplaceController::OnEnteredRange(PlayerController*) { Log::Message("ENTERED RANGE"); }
void FireplaceController::OnExitRange(PlayerController*) { Log::Message("EXITED RANGE"); }

ENUM(FireplaceSyncType, None = 0, Interaction = 1);

// The message names no fireplace, so the receiver takes the first one it finds and turns it as if
// the player had done so there.
static const PlayerEvent<FireplaceSyncType> s_interaction({1917251044, 424242531}, [](PlayerController* player,
                                                                                      FireplaceSyncType type) {
    auto* fireplace = type == FireplaceSyncType::Interaction ? FindFirst<FireplaceController>(true) : nullptr;
    if (fireplace) fireplace->Interact(player);
});

void FireplaceController::Interact(PlayerController* interactor) {
    // Also stops a message from the partner if the fireplace has already been turned here, so
    // rooms aren't opened twice.
    if (m_flipped) return;
    s_interaction.Tell(interactor, FireplaceSyncType::Interaction);
    m_flipped = true;
    Audio::Post("Play_OBJ_secret_switch_01", gameObject());
    Audio::Post("Play_OBJ_wall_reveal_01", gameObject());
    GameManager::Instance()->MainCameraController()->DoScreenShake(
        {.magnitude = 0.2f, .speed = 7, .time = 1, .falloff = 0, .direction = Vector2::Left()}, {});
    // Runs the OpenDoor calls that ConnectSecretRooms has added; with none added, only the sounds
    // and the shake remain.
    OnInteract();
}
