/*
 * Lets the elevator bring the players in at the start and sends the car off once they are far
 * enough from it. DoArrival hides and locks the players and starts HandleArrival, which drops the
 * car and gives control back, while the base class opens the doors through animation callbacks.
 * Meanwhile EachFrame measures distances and calls DoDeparture, and when the doors have closed,
 * WhenDoorsAreClosed sends the car away. The flag m_isArrived both blocks a second arrival and
 * switches the measuring on.
 */
#include "world/elevators/ElevatorArrivalController.h"

#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/cells/CellData.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/ResourceCache.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"

CLASS(ElevatorArrivalController, ElevatorController, elevatorCollider, poofObjects);

constexpr const char* kInputOverride = "elevator arrival";

static std::vector<Ref<PlayerController>> Players() { return GameManager::Instance()->GetAllPlayersByMode(); }

void ElevatorArrivalController::ConfigureOnPlacement(RoomHandler* room) {
    ElevatorController::ConfigureOnPlacement(room);
    // Covers ten rows, two more than the base class keeps free of tiles, and marks them as already
    // holding stamps of both kinds.
    ForShaftCells(10, [](CellData& cell) {
        cell.cellVisualData.containsWallSpaceStamp = cell.cellVisualData.containsObjectSpaceStamp = true;
    });
    PlaceMaintenanceSign();
}

// Somebody works on the shortcut to this floor.
void ElevatorArrivalController::PlaceMaintenanceSign() const {
    if (!RunFloor::Current().IsShortcutInWork()) return;
    // The prefab's own position serves as an offset: with the sign at (1, 2) and the elevator at
    // (20, 30), it appears at (21, 32).
    if (GameObject* sign = ResourceCache::Acquire("Global Prefabs/ElevatorMaintenanceSign"))
        GameObject::Instantiate(sign, transform()->Position() + sign->transform()->Position());
}

void ElevatorArrivalController::WhenStarted() {
    // The sprites are taken by fixed index, so there must be at least two prior and four post
    // sprites.
    UseCutoutShader(priorSprites[1]);
    UseCutoutShader(postSprites[3], postSprites[2]);
    constexpr float kPixel = 0.0625f;
    postSprites[1]->HeightOffGround -= kPixel;
    postSprites[3]->HeightOffGround -= kPixel;
    postSprites[1]->UpdateZDepth();
    ShowBeforeLanding(true);
}

// --- It arrives ---

void ElevatorArrivalController::DoArrival(PlayerController*, float initialDelay) {
    // Tests and sets the flag in one step, so a call for the next player does nothing. EachFrame
    // measures from now on, even before the car has dropped, so the players must already be near
    // spawnTransform.
    if (std::exchange(m_isArrived, true)) return;
    for (PlayerController* player : Players()) {
        player->ToggleGunRenderers(false, "initial spawn");
        player->ToggleHandRenderers(false, "initial spawn");
        player->ToggleShadowVisiblity(false);
        player->ToggleFollowerRenderers(false);
        player->SetInputOverride(kInputOverride);
    }
    Routines::Start(GameManager::Instance(), this, HandleArrival(initialDelay));
}

Routine ElevatorArrivalController::HandleArrival(float initialDelay) {
    constexpr float kDropTime = 0.2f;
    Ref self = this;
    for (PlayerController* player : Players()) player->ToggleFollowerRenderers(false);
    co_await Seconds(initialDelay);
    if (self) co_await Drop(kDropTime);
    co_await Seconds(0.1f);
    // Done without asking for self, so that the players get control back even if the elevator has
    // gone. The key must be the one used in DoArrival.
    for (PlayerController* player : Players()) player->ClearInputOverride(kInputOverride);
    if (self) ShowPoofs();
}

void ElevatorArrivalController::ShowPoofs() {
    for (GameObject* poof : poofObjects) {
        poof->SetActive(true);
        poof->GetComponent<spkBaseSprite>()->SetIsPerpendicular(true);
        auto* animator = poof->GetComponent<spkSpriteAnimator>();
        animator->PlayAndDestroyObject();
        // A clip of 10 frames per second runs at 8 to 11, so the poofs do not keep in step.
        animator->SetClipFps(animator->clipFps * Random::Range(0.8f, 1.1f));
    }
}

void ElevatorArrivalController::WhenDoorsAreOpen() {
    // Bodies that overlap the car or its collider at this moment are excepted from colliding with
    // it, so players inside can walk out.
    for (SpeculativeRigidbody* body : {elevatorAnimator->specRigidbody(), elevatorCollider.Get()})
        if (body) PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
}

// --- It leaves ---

void ElevatorArrivalController::EachFrame() {
    constexpr float kNear = 6;
    if (!m_isArrived) return;
    Vector2 spawn = XY(spawnTransform->Position());
    // One player within 6 units is enough to keep the car: distances of 7 and 5 hold it, 7 and 6
    // let it go. Empty references do not count.
    bool isAlone = std::ranges::none_of(Players(), [&](const Ref<PlayerController>& player) {
        return player && Vector2::Distance(spawn, player->CenterPosition()) < kNear;
    });
    if (isAlone) DoDeparture();
}

void ElevatorArrivalController::DoDeparture() {
    // Cleared first, or EachFrame would start the departure again in the next frame.
    m_isArrived = false;
    CloseDoors();
    OpenPit();
}

void ElevatorArrivalController::WhenDoorsAreClosed() {
    Shake(departureShake, kDepartureShakeDelay, elevatorAnimator->Sprite()->WorldCenter());
    SendCarAway();
    StartRoutine(HandleDebris());
    if (elevatorCollider) elevatorCollider->SetEnabled(false);
}

// All but the outer corners of the two lowest rows.
void ElevatorArrivalController::OpenPit() {
    IntVector2 corner = IntXY(transform()->Position()) - IntVector2(0, 2);
    ForShaftCells(6, [&](CellData& cell) {
        IntVector2 place = cell.position - corner;
        // In row 0 the margin is 2 and only columns 2 and 3 open, in row 1 it is 1 and columns 1
        // to 4 open, and from row 2 on all six do.
        int margin = std::max(0, 2 - place.y);
        if (place.x >= margin && place.x < 6 - margin) cell.fallingPrevented = false;
    });
}

Routine ElevatorArrivalController::HandleDebris() {
    constexpr float kDuration = 0.55f, kBeginning = 0.3f;
    co_await Over(kDuration, [&](float part, float elapsed) {
        GameObject* debris = crumblyBumblyAnimator->gameObject();
        // The active flag tells that the debris has started. It plays just once as long as its
        // clip outlasts the remaining 0.25 seconds.
        if (elapsed > kBeginning && !debris->IsActiveSelf()) {
            debris->SetActive(true);
            crumblyBumblyAnimator->PlayAndDisableObject();
        }
    });
}
