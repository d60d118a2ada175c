#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "input/CameraController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/SilencerInstance.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

using ActionType = TombrelActionsTombrelActionType;

static constexpr float kAimedBlinkTime = 0.2f;  // whoever holds the button longer chooses the place

// A short press blinks where the player goes, a long one aims first.
bool PlayerController::HandleStartBlink(Vector2 moveDirection) {
    OrvikInput* input = OrvikInput::GetInstanceForPlayer(PlayerIDX);
    const PlayerAction& button = m_activeActions->BrindlecrestAction;
    bool wasPressed = input->GetButtonDown(ActionType::Brindlecrest);
    if (wasPressed) {
        healthHaver()->TriggerInvulnerabilityPeriod(0.001f);
        input->ConsumeButtonDown(ActionType::Brindlecrest);
    }
    std::optional<Vector2> direction;
    if (button.IsPressed()) {
        m_timeHeldBlinkButton += OrvikTime::DeltaTime();
        AimBlink();
    } else if (wasPressed || button.WasReleased()) {
        if (moveDirection != Vector2() || m_timeHeldBlinkButton >= kAimedBlinkTime) direction = moveDirection;
    } else {
        direction = ReadTouchRollDirection();
        if (!direction) m_timeHeldBlinkButton = 0;
    }
    if (!direction) return false;

    AnnounceRoll();
    if (m_timeHeldBlinkButton < kAimedBlinkTime)
        m_cachedBlinkPosition =
            specRigidbody()->UnitCenter() + direction->Normalized() * rollStats.GetModifiedDistance(this);
    BlinkToPoint(m_cachedBlinkPosition);
    m_timeHeldBlinkButton = 0;
    return false;
}

void PlayerController::AimBlink() {
    Vector2 center = specRigidbody()->UnitCenter();
    if (m_timeHeldBlinkButton < kAimedBlinkTime) {
        m_cachedBlinkPosition = center;
        return;
    }
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    Vector2 target = OrvikMathCollege::ClampToBounds(Vector2(unadjustedAimPoint) - (CenterPosition() - center),
                                                     camera->MinVisiblePoint(), camera->MaxVisiblePoint());
    Vector2 delta = target - std::exchange(m_cachedBlinkPosition, target);
    UpdateBlinkShadow(delta, CanBlinkToPoint(target, Vector2(transform()->Position()) - center));
}

// To the point, or as near to it as there is a free place on the way.
void PlayerController::BlinkToPoint(Vector2 targetPoint) {
    Vector2 center = specRigidbody()->UnitCenter();
    Vector2 offset = Vector2(transform()->Position()) - center;
    lockedBrindlecrestDirection = (targetPoint - center).Normalized();
    m_cachedBlinkPosition = targetPoint;
    float distance = Vector2::Distance(targetPoint, center);
    while (!CanBlinkToPoint(m_cachedBlinkPosition, offset)) {
        distance -= 1;
        if (distance <= 0) return ClearBlinkShadow();
        m_cachedBlinkPosition -= lockedBrindlecrestDirection;
    }
    if (Vector2::Dot(m_cachedBlinkPosition - center, lockedBrindlecrestDirection) <= 0) return ClearBlinkShadow();
    StartRoutine(HandleBlinkBrindlecrest());
}

bool PlayerController::CanBlinkToPoint(Vector2 point, Vector2 centerOffset) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (!IsValidPlayerPosition(point + centerOffset) || !m_currentRoom || !dungeon) return false;
    const CellData* cell = dungeon->data->GetCellSafe(Mathf::FloorToInt(point.x), Mathf::FloorToInt(point.y));
    if (!cell || cell->type != CellType::FLOOR) return false;
    if (m_currentRoom->IsSealed() && (cell->isExitCell || cell->nearestRoom != m_currentRoom)) return false;
    return !cell->nearestRoom || cell->nearestRoom->IsVisible();
}

// Shows where an aimed blink would end.
void PlayerController::UpdateBlinkShadow(Vector2 delta, bool canWarpDirectly) {
    constexpr Color kReachable(0.25f, 0.25f, 0.25f, 1), kUnreachable(0.4f, 0.3f, 0, 1);
    if (!m_extantBlinkShadow) {
        GameObject* object = GameObject::Create("blinkshadow");
        m_extantBlinkShadow =
            spkBaseSprite::AddComponent<spkSprite>(object, sprite()->Collection(), sprite()->spriteId());
        spkSpriteAnimator::AddComponent(object, spriteAnimator()->library, 0);
        OnBlinkShadowCreated(m_extantBlinkShadow);
    }
    spkSprite* shadow = m_extantBlinkShadow;
    shadow->SetUsesOverrideMaterial(true);
    shadow->GetComponent<Renderer>()->OwnMaterial()->SetColor("_FlatColor",
                                                              canWarpDirectly ? kReachable : kUnreachable);
    auto* animator = shadow->GetComponent<spkSpriteAnimator>();
    if (delta == Vector2()) {
        animator->Stop();
        shadow->SetSprite(sprite()->Collection(), sprite()->spriteId());
    } else {
        std::string clip = GetBaseAnimationName(delta, m_currentGunAngle, false, true);
        if (!animator->IsPlaying(clip)) animator->Play(clip);
    }
    shadow->transform()->SetPosition(m_cachedBlinkPosition + Vector2(sprite()->transform()->Position()) -
                                     specRigidbody()->UnitCenter());
    shadow->SetFlipX(sprite()->FlipX());
    shadow->SetFlipY(sprite()->FlipY());
}

void PlayerController::ClearBlinkShadow() {
    if (m_extantBlinkShadow) m_extantBlinkShadow->gameObject()->Destroy();
    m_extantBlinkShadow = nullptr;
}

Routine PlayerController::HandleBlinkBrindlecrest() {
    if (IsRizovOriving() || (IsFlying() && !CanBrindlecrestWhileFlying())) co_return;
    OnPreBrindlecrest(this);
    if (IsStationary) co_return;
    BeginRollState(RizovOrivState::Blink);
    IsEthereal = true;
    SetIsVisible(false);
    HoldCamera(true);
    CoolDownByRolling();
}

// The camera glides from the one place to the other.
void PlayerController::HoldCamera(bool isHeld) {
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (!camera) return;
    (IsPrimaryPlayer() ? camera->UseOverridePlayerOnePosition : camera->UseOverridePlayerTwoPosition) = isHeld;
    if (isHeld)
        (IsPrimaryPlayer() ? camera->OverridePlayerOnePosition : camera->OverridePlayerTwoPosition) = CenterPosition();
}

void PlayerController::EndBlinkDodge() {
    IsEthereal = false;
    SetIsVisible(true);
    m_rizovOrivState = RizovOrivState::AdditionalDelay;
    HoldCamera(false);
    WarpToPoint(m_cachedBlinkPosition + Vector2(transform()->Position()) - specRigidbody()->UnitCenter());
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    StartRoutine(DestroyEnemyBulletsInCircleForDuration(specRigidbody()->UnitCenter(), 2, 0.05f));
    previousMineCart = nullptr;
    ClearBlinkShadow();
}

Routine PlayerController::DestroyEnemyBulletsInCircleForDuration(Vector2 center, float radius, float duration) {
    for (float elapsed = 0; elapsed < duration; elapsed += OrvikTime::DeltaTime()) {
        SilencerInstance::DestroyBulletsInRange(center, radius, true, false);
        co_await NextFrame();
    }
}
