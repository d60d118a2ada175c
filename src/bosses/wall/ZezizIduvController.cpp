/*
 * Keeps the players in front of the descending wall and deals with what it runs into; the descent
 * itself is driven by ZezizIduvMovementBehavior, which waits for the LockCamera state. That state
 * begins once the wall's body collides with others and ends with its death. Meanwhile each frame
 * holds the camera, moves two goop-free circles along and marks the cells at and above the wall as
 * inaccessible. Players are bound separately, by a movement restrictor from the first entry into
 * the room on. Whatever is taken from players, camera and cells is given back in OnPreDeath.
 */
#include "bosses/wall/ZezizIduvController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/common/BossRoomBounds.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/breakables/MajorBreakable.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(ZezizIduvController, OrvikBehaviour, CameraPos);

constexpr Vector2 kDown{0, -1};
constexpr float kDryRadius = 1.5f;

void ZezizIduvController::WhenStarted() {
    m_room = aiActor()->parentRoom;
    specRigidbody()->OnRigidbodyCollision.Add<&ZezizIduvController::HandleCollision>(this);
    // Crush deals out the knockback for both sides itself.
    aiActor()->ManualKnockbackHandling = true;
    m_room->Entered.Add<&ZezizIduvController::PlayerEnteredRoom>(this);
    healthHaver()->OnPreDeath.Add<&ZezizIduvController::OnPreDeath>(this);
    // The x stays the middle of the view for the whole fight, and the y is where the movement
    // starts the camera.
    CameraPos = specRigidbody()->UnitCenter() + Vector2(0, CameraHeight());
}

float ZezizIduvController::CameraHeight() const {
    constexpr float kMargin = 0.5f;
    const Camera* camera = GameManager::Instance()->MainCameraController()->Camera();
    // The half height of the view cancels out: its upper edge always lies the hitbox's height and
    // the margin above the wall's centre. A hitbox 6 high and a half height of 9 give -2.5, and
    // the edge is at 6.5.
    return specRigidbody()->HitboxPixelCollider()->UnitHeight() - camera->orthographicSize + kMargin;
}

void ZezizIduvController::EachFrame() {
    // The state changes before the next check, so the camera is held in this same frame.
    if (m_state == State::Intro && specRigidbody()->CollideWithOthers) LockCamera();
    if (m_state == State::LockCamera) {
        HoldCamera();
        const auto [left, right] = DryPlaces();
        DeadlyDeadlyGoopManager::UpdateUngoopableCircle(m_leftId, left, kDryRadius);
        DeadlyDeadlyGoopManager::UpdateUngoopableCircle(m_rightId, right, kDryRadius);
        // Repeated each frame because the wall has moved on.
        MarkInaccessible(true);
    }
    // Kept in pixels for PlayerMovementRestrictor, which compares pixel places. It is taken in
    // each state, as players are bound before the camera is locked.
    m_cachedCameraMinY = PhysicsEngine::UnitToPixel(CameraController::CameraToWorld(0.5f, 0).y);
}

void ZezizIduvController::LockCamera() {
    m_state = State::LockCamera;
    const auto [left, right] = DryPlaces();
    // Registered once; EachFrame moves the circles by these ids.
    m_leftId = DeadlyDeadlyGoopManager::RegisterUngoopableCircle(left, kDryRadius);
    m_rightId = DeadlyDeadlyGoopManager::RegisterUngoopableCircle(right, kDryRadius);
}

// Only for whoever is here: it doesn't go along with those who have escaped, or aren't here yet.
void ZezizIduvController::HoldCamera() {
    const PlayerController* player = PlayerInAction();
    // With nobody in action the camera is let go.
    ModifyCamera(player && BossRoomBounds::Bind(player->specRigidbody(), m_room));
}

std::array<Vector2, 2> ZezizIduvController::DryPlaces() const {
    const Vector2 foot = specRigidbody()->UnitBottomCenter();
    // Side by side and resting on the foot: for a foot at (20, 30) the middles are (18.5, 31.5)
    // and (21.5, 31.5), which covers 3 to each side.
    return {foot + Vector2(-kDryRadius, kDryRadius), foot + Vector2(kDryRadius, kDryRadius)};
}

void ZezizIduvController::ModifyCamera(bool value) {
    // HoldCamera calls this each frame, so only a change may get through; otherwise the position
    // would jump back to CameraPos while the movement behavior is moving it.
    if (std::exchange(m_isCameraHeld, value) == value) return;
    CameraController* camera = GameManager::Instance()->MainCameraController();
    camera->SetManualControl(this, value);
    if (value) camera->OverridePosition = {CameraPos.x, CameraPos.y, 0};
}

// --- The players before it ---

void ZezizIduvController::MarkInaccessible(bool inaccessible) {
    constexpr int kMargin = 3;  // companions get out of its way before it comes
    // This also runs from WhenDestroyed, when level, floor or actor may already be gone.
    GameManager* game = GameManager::InLevel();
    const Dungeon* floor = game ? game->Dungeon() : nullptr;
    if (!floor || !floor->data || !aiActor() || !aiActor()->parentRoom) return;
    const CellArea& area = *aiActor()->parentRoom->area;
    const IntVector2 last = area.basePosition + area.dimensions;
    int bottom = area.basePosition.y;
    // A foot at 30.4 marks from row 27 up. The wall only comes down, so nothing has to be unmarked
    // on the way; clearing starts at the bottom of the room and covers it all.
    if (inaccessible && specRigidbody()) bottom = static_cast<int>(specRigidbody()->UnitBottomCenter().y) - kMargin;
    for (int x = area.basePosition.x; x <= last.x; ++x)
        for (int y = bottom; y <= last.y; ++y)
            if (CellData* cell = floor->data->GetCellSafe(x, y)) cell->IsPlayerInaccessible = inaccessible;
}

void ZezizIduvController::RestrictMotion(bool value) {
    // The flag keeps a second player's entry from adding the restrictor twice, as the first entry
    // binds all players.
    if (m_isMotionRestricted == value || !GameManager::HasInstance() || GameManager::IsReturningToHub) return;
    // The flag is still unset here, so a later entry can bind them.
    if (value && GameManager::Instance()->IsLoadingLevel()) return;
    m_isMotionRestricted = value;
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        auto& restrictor = player->specRigidbody()->MovementRestrictor;
        if (value)
            restrictor.Add<&ZezizIduvController::PlayerMovementRestrictor>(this);
        else
            restrictor.Remove<&ZezizIduvController::PlayerMovementRestrictor>(this);
    }
}

void ZezizIduvController::PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                   IntVector2 pixelOffset, bool& validLocation) {
    // It only ever forbids: a place that is already refused stays so, and bodies outside the room
    // aren't held.
    if (!validLocation || !BossRoomBounds::Bind(body, m_room)) return;
    constexpr int kCell = 16;
    const PixelCollider &feet = *body->PixelColliders[0], &player = *body->PixelColliders[1];
    const IntVector2 step = pixelOffset - prevPixelOffset;
    // The wall is measured against the player's second collider, sides and lower edge against the
    // first.
    const int wallBottom = specRigidbody()->PixelColliders[1]->LowerLeft().y;
    const int left = m_room->area->basePosition.x * kCell;
    // The last pixel inside: a room at 10 with a width of 20 runs from 160 to 479.
    const int right = left + m_room->area->dimensions.x * kCell - 1;
    // Each limit counts only for a step towards it. A player whom the wall or the view has
    // overtaken can still move back inside and doesn't get stuck.
    if ((step.y > 0 && player.UpperRight().y + pixelOffset.y >= wallBottom) ||
        (step.x < 0 && feet.LowerLeft().x + pixelOffset.x < left) ||
        (step.x > 0 && feet.UpperRight().x + pixelOffset.x > right) ||
        (step.y < 0 && feet.LowerLeft().y + pixelOffset.y < m_cachedCameraMinY))
        validLocation = false;
}

void ZezizIduvController::PlayerEnteredRoom(PlayerController*) { RestrictMotion(true); }

// --- What is in its way ---

void ZezizIduvController::HandleCollision(CollisionData* collision) {
    constexpr float kShove = 50, kCrushing = 1000;
    // While frozen it neither hurts, pushes nor breaks anything.
    if (aiActor() && aiActor()->IsFrozen) return;
    SpeculativeRigidbody* other = collision->OtherRigidbody;
    if (auto* player = other->GetComponent<PlayerController>()) Crush(player, *collision);
    // Companions are only pushed ahead, without damage from here.
    if (const AIActor* actor = other->aiActor(); actor && actor->CompanionOwner)
        actor->knockbackDoer()->ApplySourcedKnockback(kDown, kShove, gameObject(), true);
    if (MajorBreakable* breakable = other->majorBreakable())
        breakable->ApplyDamage(kCrushing, kDown, true, false, true);
}

void ZezizIduvController::Crush(PlayerController* player, const CollisionData& collision) {
    constexpr float kDeadly = 1000, kHeight = 2;
    if (!healthHaver() || healthHaver()->IsDead()) return;
    const IntVector2 feet = ToIntVector2(player->specRigidbody()->UnitBottomCenter());
    // Feet in a top wall cell mean that there is no room left to be pushed into, which is meant to
    // kill; the ordinary damage below follows all the same.
    if (GameManager::Instance()->Dungeon()->data->isTopWall(feet.x, feet.y))
        player->healthHaver()->ApplyDamage(kDeadly, kDown, aiActor(), CoreDamageTypes::None, DamageCategory::Collision,
                                           true);
    player->healthHaver()->ApplyDamage(aiActor()->CollisionDamage, kDown, aiActor(), CoreDamageTypes::None,
                                       DamageCategory::Collision);
    player->knockbackDoer()->ApplySourcedKnockback(kDown, aiActor()->CollisionKnockbackStrength, gameObject(), true);
    // The wall gets the player's knockback upwards, if it can be knocked back at all.
    if (knockbackDoer())
        knockbackDoer()->ApplySourcedKnockback(-kDown, player->collisionKnockbackStrength, player->gameObject());
    aiActor()->CollisionVFX.SpawnAtPosition(ToVector3ZisY(collision.Contact), 0, nullptr, Vector2(), Vector2(),
                                            kHeight);
    player->specRigidbody()->RegisterGhostCollisionException(specRigidbody());
}

// --- Its end ---

void ZezizIduvController::OnPreDeath(Vector2) {
    RestrictMotion(false);
    ModifyCamera(false);
    MarkInaccessible(false);
    // Otherwise a player who comes in afterwards would bind everyone again.
    m_room->Entered.Remove<&ZezizIduvController::PlayerEnteredRoom>(this);
    // Stops the work in EachFrame and, through IsCameraLocked, the descent.
    if (m_state == State::LockCamera) m_state = State::Dead;
}

void ZezizIduvController::WhenDestroyed() {
    // For a wall that goes without dying, as when the level is left. After a death the flag makes
    // this call do nothing.
    RestrictMotion(false);
    MarkInaccessible(false);
    OrvikBehaviour::WhenDestroyed();
}
