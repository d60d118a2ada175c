/*
 * Moves the player at once to another place instead of rolling there. HandleStartBlink times the
 * button: a short press takes the direction of movement, a long one the place that AimBlink has
 * kept in cachedBlinkPosition. BlinkToPoint draws that place back until CanBlinkToPoint accepts
 * it, then starts HandleBlinkBrindlecrest, which hides the player. EndBlinkDodge reads the same
 * field, shows him again and warps him there, so the field has to stay unchanged in between.
 */
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/active/SilencerInstance.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerScreen.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

using ActionType = TombrelActionsTombrelActionType;

static constexpr float kAimedBlinkTime = 0.2f;  // whoever holds the button longer chooses the place

// A short press blinks where the player goes, a long one aims first.
bool PlayerRoll::HandleStartBlink(Vector2 moveDirection) {
    OrvikInput* input = OrvikInput::GetInstanceForPlayer(m_player->PlayerIDX);
    const PlayerAction& button = m_player->m_activeActions->BrindlecrestAction;
    bool wasPressed = input->GetButtonDown(ActionType::Brindlecrest);
    if (wasPressed) {
        healthHaver()->TriggerInvulnerabilityPeriod(0.001f);
        // Taken away here so that the same press isn't read a second time.
        input->ConsumeButtonDown(ActionType::Brindlecrest);
    }
    std::optional<Vector2> direction;
    if (button.IsPressed()) {
        timeHeldBlinkButton += OrvikTime::DeltaTime();
        AimBlink();
    } else if (wasPressed || button.WasReleased()) {
        // A short press while standing still gives no direction and so no blink. After a long one
        // even a zero direction counts, since the place is already chosen and the direction isn't
        // used.
        if (moveDirection != Vector2() || timeHeldBlinkButton >= kAimedBlinkTime) direction = moveDirection;
    } else {
        direction = ReadTouchRollDirection();
        if (!direction) CeaseToAimBlink();
    }
    if (!direction) return false;

    AnnounceRoll();
    // Held for 0.1 seconds, the blink goes the roll's distance in the given direction. Held for
    // 0.3, the place from AimBlink stands.
    if (timeHeldBlinkButton < kAimedBlinkTime)
        cachedBlinkPosition =
            specRigidbody()->UnitCenter() + direction->Normalized() * m_player->rollStats.GetModifiedDistance(m_player);
    m_player->BlinkToPoint(cachedBlinkPosition);
    // Without this, the next short press would count as a long one and blink to the old place.
    timeHeldBlinkButton = 0;
    return false;
}

void PlayerRoll::AimBlink() {
    Vector2 center = specRigidbody()->UnitCenter();
    if (timeHeldBlinkButton < kAimedBlinkTime) {
        // Until the aiming starts, the place is the player's own, so the shadow's first movement
        // is measured from there.
        cachedBlinkPosition = center;
        return;
    }
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // The place stands for the middle of the physical body, so its distance from CenterPosition is
    // taken off. The clamp then keeps it on the screen.
    Vector2 target =
        OrvikMathCollege::ClampToBounds(Vector2(m_player->unadjustedAimPoint) - (m_player->CenterPosition() - center),
                                        camera->MinVisiblePoint(), camera->MaxVisiblePoint());
    // The exchange stores the new target and yields the old one. The difference tells
    // UpdateBlinkShadow whether the shadow runs or stands.
    Vector2 delta = target - std::exchange(cachedBlinkPosition, target);
    UpdateBlinkShadow(delta, CanBlinkToPoint(target, Vector2(transform()->Position()) - center));
}

void PlayerRoll::CeaseToAimBlink() {
    timeHeldBlinkButton = 0;
    ClearBlinkShadow();
}

// To the point, or as near to it as there is a free place on the way.
void PlayerController::BlinkToPoint(Vector2 targetPoint) {
    Vector2 center = specRigidbody()->UnitCenter();
    Vector2 offset = Vector2(transform()->Position()) - center;
    lockedBrindlecrestDirection = (targetPoint - center).Normalized();
    m_own->roll.cachedBlinkPosition = targetPoint;
    float distance = Vector2::Distance(targetPoint, center);
    while (!m_own->roll.CanBlinkToPoint(m_own->roll.cachedBlinkPosition, offset)) {
        // Goes back one unit at a time: for a point 5 units away it tries 5, 4, 3, 2 and 1, then
        // gives up. Places between the steps aren't tried.
        distance -= 1;
        if (distance <= 0) return m_own->roll.ClearBlinkShadow();
        m_own->roll.cachedBlinkPosition -= lockedBrindlecrestDirection;
    }
    // A point on the player himself has no direction, which makes this product 0, so he doesn't
    // blink on the spot.
    if (Vector2::Dot(m_own->roll.cachedBlinkPosition - center, lockedBrindlecrestDirection) <= 0)
        return m_own->roll.ClearBlinkShadow();
    StartRoutine(m_own->roll.HandleBlinkBrindlecrest());
}

// Behind a wall that nobody has opened yet.
static bool IsSecret(Vector2 place) {
    const CellData* cell =
        GameManager::Instance()->Dungeon()->data->GetCellSafe(Mathf::FloorToInt(place.x), Mathf::FloorToInt(place.y));
    // No cell at all counts as not secret; CanBlinkToPoint has refused that case before it asks.
    return cell && cell->isSecretRoomCell;
}

bool PlayerRoll::CanBlinkToPoint(Vector2 point, Vector2 centerOffset) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // The point is for the middle of the body, but the check wants the place of the transform,
    // hence the offset.
    if (!m_player->IsValidPlayerPosition(point + centerOffset) || !m_player->m_currentRoom || !dungeon) return false;
    const CellData* cell = dungeon->data->GetCellSafe(Mathf::FloorToInt(point.x), Mathf::FloorToInt(point.y));
    if (!cell || cell->type != CellType::FLOOR) return false;
    if (cell->exitDoor && cell->exitDoor->isLocked) return false;  // the far side of the passage would be a trap
    // Someone who already stands in a secret place may blink within it.
    if (IsSecret(point) && !IsSecret(specRigidbody()->UnitCenter())) return false;  // and so would be a hidden one
    // In a sealed room both its exits and the cells of other rooms are refused, else a blink would
    // lead out of a locked fight.
    if (m_player->m_currentRoom->IsSealed() && (cell->isExitCell || cell->nearestRoom != m_player->m_currentRoom))
        return false;
    return !cell->nearestRoom || cell->nearestRoom->IsVisible();
}

// Shows where an aimed blink would end.
void PlayerRoll::UpdateBlinkShadow(Vector2 delta, bool canWarpDirectly) {
    constexpr Color kReachable(0.25f, 0.25f, 0.25f, 1), kUnreachable(0.4f, 0.3f, 0, 1);
    // Made at the first call and then used again until ClearBlinkShadow.
    if (!extantBlinkShadow) {
        GameObject* object = GameObject::Create("blinkshadow");
        extantBlinkShadow =
            spkBaseSprite::AddComponent<spkSprite>(object, sprite()->Collection(), sprite()->spriteId());
        spkSpriteAnimator::AddComponent(object, spriteAnimator()->library, 0);
        m_player->OnBlinkShadowCreated(extantBlinkShadow);
    }
    spkSprite* shadow = extantBlinkShadow;
    shadow->SetUsesOverrideMaterial(true);
    shadow->GetComponent<Renderer>()->OwnMaterial()->SetColor("_FlatColor",
                                                              canWarpDirectly ? kReachable : kUnreachable);
    auto* animator = shadow->GetComponent<spkSpriteAnimator>();
    if (delta == Vector2()) {
        animator->Stop();
        shadow->SetSprite(sprite()->Collection(), sprite()->spriteId());
    } else {
        // The shadow carries no gun, so two hands are asked for whatever the player holds.
        std::string clip = m_player->GetBaseAnimationName(delta, m_player->m_currentGunAngle, false, true);
        if (!animator->IsPlaying(clip)) animator->Play(clip);
    }
    // Keeps the sprite's distance from the middle of the body, so the shadow stands just where the
    // player's sprite would.
    shadow->transform()->SetPosition(cachedBlinkPosition + Vector2(sprite()->transform()->Position()) -
                                     specRigidbody()->UnitCenter());
    shadow->SetFlipX(sprite()->FlipX());
    shadow->SetFlipY(sprite()->FlipY());
}

void PlayerRoll::ClearBlinkShadow() {
    if (extantBlinkShadow) extantBlinkShadow->gameObject()->Destroy();
    // Set to null so that the next aimed blink makes a new shadow.
    extantBlinkShadow = nullptr;
}

Routine PlayerRoll::HandleBlinkBrindlecrest() {
    if (m_player->IsRizovOriving() || (m_player->IsFlying() && !m_player->CanBrindlecrestWhileFlying())) co_return;
    m_player->OnPreBrindlecrest(m_player);
    // Asked only after the event, so a listener that makes the player stationary there still
    // prevents the blink. Nothing has been changed yet that would need undoing.
    if (m_player->IsStationary.Value()) co_return;
    BeginRollState(RizovOrivState::Blink);
    // EndBlinkDodge has to remove this under the same key, and to make the player visible again.
    m_player->IsEthereal.AddOverride(kBlink);
    m_player->SetIsVisible(false);
    HoldCamera(true);
    CoolDownByRolling();
}

// The camera glides from the one place to the other.
void PlayerRoll::HoldCamera(bool isHeld) {
    // The hold lasts as long as this object exists; an earlier one ends before a new one begins.
    shownElsewhere.reset();
    if (isHeld) shownElsewhere.emplace(*m_player);
}

void PlayerRoll::EndBlinkDodge() {
    m_player->IsEthereal.RemoveOverride(kBlink);
    m_player->SetIsVisible(true);
    m_player->m_rizovOrivState = RizovOrivState::AdditionalDelay;
    HoldCamera(false);
    // WarpToPoint is given the place of the transform. With the transform at (10, 10), the body's
    // middle at (10.5, 10.25) and the chosen place (14, 10.25), he goes to (13.5, 10).
    m_player->WarpToPoint(cachedBlinkPosition + Vector2(transform()->Position()) - specRigidbody()->UnitCenter());
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    // Comes after the warp, so the circle lies round the place of arrival.
    StartRoutine(DestroyEnemyBulletsInCircleForDuration(specRigidbody()->UnitCenter(), 2, 0.05f));
    m_player->previousMineCart = nullptr;
    ClearBlinkShadow();
}

Routine PlayerRoll::DestroyEnemyBulletsInCircleForDuration(Vector2 center, float radius, float duration) {
    // The centre is a copy, so the circle stays there even if the player walks on. The lambda
    // refers to the parameters, which live in the routine until the wait is over.
    co_await During(duration, [&] { SilencerInstance::DestroyBulletsInRange(center, radius, true, false); });
}
