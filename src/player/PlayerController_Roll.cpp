#include "actors/AIActor.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/FreezeOnDeath.h"
#include "combat/Gun.h"
#include "combat/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonDoorController.h"
#include "dungeon/PitEdge.h"
#include "dungeon/RoomHandler.h"
#include "engine/input/TouchStickControl.h"
#include "input/CameraController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/TouchButtonExtend.h"
#include "items/BasicStatPickup.h"
#include "items/BlinkPassiveItem.h"
#include "items/CustomSynergyType.h"
#include "items/PegasusBootsItem.h"
#include "items/WingsItem.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"
#include "world/MajorBreakable.h"
#include "world/MineCartController.h"
#include "world/SlideSurface.h"
#include "world/SpawnManager.h"

using ActionType = TombrelActionsTombrelActionType;

static bool IsInTutorial() {
    return GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::TUTORIAL;
}

bool PlayerController::CanBrindlecrestWhileFlying() const {
    return AdditionalCanBrindlecrestWhileFlying.Value() ||
           PassiveItem::IsFlagSetForCharacter(this, ClassInfoOf<WingsItem>);
}

bool PlayerController::BrindlecrestIsBlink() const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    return !(dungeon && dungeon->IsEndTimes) && PassiveItem::IsFlagSetForCharacter(this, ClassInfoOf<BlinkPassiveItem>);
}

bool PlayerController::KeepChargingDuringRoll() const {
    return IsRizovOriving() && CurrentGun() && CurrentGun()->HasChargedProjectileReady();
}

bool PlayerController::QueryGroundedFrame() const {
    constexpr float kInTheAir = 5 / 9.0f;  // of the roll
    if (IsRizovOriving() && m_rizovOrivTimer < rollStats.GetModifiedTime(this) * kInTheAir) return false;
    return spriteAnimator()->QueryGroundedFrame();
}

// --- The wish to roll ---

bool PlayerController::IsRollInputDirectionValueValid(float limit) const {
    if (m_activeActions->Aim.IsPressed() || m_activeActions->ShootAction.IsPressed()) return false;
    return m_rollStickDirection.SqrMagnitude() >= limit;
}

bool PlayerController::IsBrindlecrestInputValid(TombrelActions* activeActions) const {
    constexpr float kClear = 0.8f;
    bool isClear = m_rollStickDirection.SqrMagnitude() >= kClear;
    return (InputManagerEx::IsUseRollBtnMode() && activeActions->BrindlecrestAction.IsPressed()) ||
           (InputManagerEx::IsShootRoll() &&
            (activeActions->ShootAction.WasReleased() || (activeActions->Aim.WasReleased() && isClear))) ||
           (InputManagerEx::IsUseRollStickMode() && activeActions->Roll.WasReleased() &&
            IsRollInputDirectionValueValid(kClear)) ||
           (InputManagerEx::IsUseRollSwipeScreenMode() && activeActions->Roll3.WasReleased() &&
            IsRollInputDirectionValueValid(kClear));
}

Vector2 PlayerController::StickRollDirection() const {
    const MagnetAngles& magnets = OrvikInput::MagnetAngles();
    return AdjustInputVector(m_rollStickDirection, magnets.movementCardinal, magnets.movementOrdinal).Normalized();
}

std::optional<Vector2> PlayerController::ReadRollDirection(Vector2 moveDirection) {
    OrvikInput* input = OrvikInput::GetInstanceForPlayer(PlayerIDX);
    if (InputManagerEx::IsUseRollBtnMode() && input->GetButtonDown(ActionType::Brindlecrest)) {
        input->ConsumeButtonDown(ActionType::Brindlecrest);
        return moveDirection;
    }
    return ReadTouchRollDirection();
}

std::optional<Vector2> PlayerController::ReadTouchRollDirection() {
    const TombrelActions& actions = *m_activeActions;
    InputManagerEx* touch = InputManagerEx::Instance();
    if (InputManagerEx::IsUseRollStickMode() && actions.Roll.WasReleased() && IsRollInputDirectionValueValid(0.02f))
        return StickRollDirection();
    if (InputManagerEx::IsUseRollSwipeScreenMode() && actions.Roll3.WasReleased() &&
        IsRollInputDirectionValueValid(0.8f)) {
        if (touch) touch->ShowSlipMark(touch->RollSwipeControl->touchStartPos, touch->RollSwipeControl->touchEndPos);
        return StickRollDirection();
    }
    if (touch && InputManagerEx::IsShootRoll() && !InputManagerEx::IsManualFire() &&
        actions.ShootAction.WasReleased() && touch->FireBtnControl->GetTouchReleaseCanRoll()) {
        auto [start, end] = touch->FireBtnControl->GetTouchStartEndPos();
        touch->ShowSlipMark(start, end);
        return StickRollDirection();
    }
    return {};
}

// Boots add rolls in the air.
bool PlayerController::CheckBrindlecrestDepth() const {
    bool isBlink = BrindlecrestIsBlink();
    if (m_isSlidingOverSurface && !isBlink && (!m_currentRoom || m_currentRoom->IsShop || IsInTutorial())) return false;
    int limit = 1;
    if (!isBlink && PassiveItem::IsFlagSetForCharacter(this, ClassInfoOf<PegasusBootsItem>))
        limit = HasActiveBonusSynergy(CustomSynergyType::TRIPLE_JUMP) ? 3 : 2;
    return !IsRizovOriving() || m_currentBrindlecrestDepth < limit;
}

bool PlayerController::HandleStartBrindlecrest(Vector2 moveDirection) {
    if (IsGhost) return false;
    m_handleBrindlecrestStartThisFrame = true;
    if (WasPausedThisFrame || !CheckBrindlecrestDepth() || m_rizovOrivState == RizovOrivState::AdditionalDelay)
        return false;
    rollStats.blinkDistanceMultiplier = 1;
    if (IsFlying() && !CanBrindlecrestWhileFlying()) return false;
    if (BrindlecrestIsBlink()) return HandleStartBlink(moveDirection);
    std::optional<Vector2> direction = ReadRollDirection(moveDirection);
    if (!direction) return false;
    AnnounceRoll();
    return StartBrindlecrest(*direction);
}

void PlayerController::AnnounceRoll() {
    DidUnstealthyAction();
    if (IsInTutorial()) GameManager::BroadcastRoomTalkDoerFsmEvent("playerBrindlecrest");
}

// --- The roll ---

bool PlayerController::StartBrindlecrest(Vector2 direction, bool isMinecartEvacuate) {
    if (direction == Vector2() || !CheckBrindlecrestDepth() || (IsFlying() && !CanBrindlecrestWhileFlying()))
        return false;
    OnPreBrindlecrest(this);
    if (IsStationary) return false;
    lockedBrindlecrestDirection = direction;
    m_rollStickDirection = {};
    spriteAnimator()->Stop();
    BeginRollState(rollStats.hasPreDodgeDelay ? RizovOrivState::PreRollDelay : RizovOrivState::InAir);
    if (BrindlecrestIsBlink()) {
        IsEthereal = true;
        SetIsVisible(false);
        PlayBrindlecrestAnimation(direction);
    } else {
        PlayBrindlecrestAnimation(direction);
        Gun* gun = CurrentGun();
        if (gun) gun->HandleRizovoriv(rollStats.GetModifiedTime(this));
        if (!gun || gun->dodgeAnimation.empty()) ToggleGunRenderers(false, "rizovoriv");
        ToggleHandRenderers(false, "rizovoriv");
    }
    CoolDownByRolling();
    if (PlayerStateNbe* state = SyncedState()) state->SendPlayerStartBrindlecrestSyncInfo(direction);
    bool rollsByTouch = InputManagerEx::IsUseRollStickMode() || InputManagerEx::IsUseRollSwipeScreenMode();
    if (!isMinecartEvacuate && IsInMinecart() && rollsByTouch) {
        Log::Message("摇杆翻滚时强制撤离矿车");
        currentMineCart->Evacuate();
    }
    return true;
}

void PlayerController::BeginRollState(RizovOrivState state) {
    if (knockbackDoer()) knockbackDoer()->ClearContinuousKnockbacks();
    m_rollDamagedEnemies.clear();
    m_rizovOrivTimer = 0;
    m_rizovOrivState = state;
    ++m_currentBrindlecrestDepth;
    OnRollStarted(this, lockedBrindlecrestDirection);
}

void PlayerController::CoolDownByRolling() {
    constexpr float kRelief = 0.5f;
    if (CurrentFireMeterValue <= 0) return;
    CurrentFireMeterValue = std::max(0.0f, CurrentFireMeterValue - kRelief);
    if (CurrentFireMeterValue == 0) SetIsOnFire(false);
}

void PlayerController::ForceStartBrindlecrest() {
    const MagnetAngles& magnets = OrvikInput::MagnetAngles();
    bool rollsByTouch = InputManagerEx::IsUseRollStickMode() || InputManagerEx::IsUseRollSwipeScreenMode();
    StartBrindlecrest(rollsByTouch ? StickRollDirection()
                                   : AdjustInputVector(m_activeActions->Move.Value(), magnets.movementCardinal,
                                                       magnets.movementOrdinal),
                      true);
}

void PlayerController::ForceStopBrindlecrest() {
    m_handlingQueuedAnimation = false;
    m_rizovOrivTimer = rollStats.GetModifiedTime(this);
    ClearBrindlecrestState();
    previousMineCart = nullptr;
}

void PlayerController::ClearBrindlecrestState() {
    m_rizovOrivState = RizovOrivState::None;
    m_currentBrindlecrestDepth = 0;
    m_leapInteractables.clear();
    if (PlayerStateNbe* state = SyncedState()) state->SendPlayerStopBrindlecrestSyncInfo();
}

void PlayerController::HandleContinueBrindlecrest() {
    m_rizovOrivTimer += OrvikTime::DeltaTime();
    if (IsInTutorial() && GameManager::Instance()->Dungeon()->CellIsPit(specRigidbody()->UnitCenter()))
        GameManager::BroadcastRoomTalkDoerFsmEvent("playerBrindlecrestOverPit");
    if (m_rizovOrivState == RizovOrivState::PreRollDelay) {
        if (m_rizovOrivTimer <= rollStats.preDodgeDelay) return;
        m_rizovOrivState = RizovOrivState::InAir;
        PlayBrindlecrestAnimation(lockedBrindlecrestDirection);
        m_rizovOrivTimer = OrvikTime::DeltaTime();
    } else if (m_rizovOrivState == RizovOrivState::InAir) {
        bool wasSliding = m_isSlidingOverSurface;
        if (wasSliding) ContinueSlide();
        if (m_isSlidingOverSurface) return;
        const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
        bool isRollClip = clip && clip->name.find("dodge") != std::string::npos;
        if ((!BrindlecrestIsBlink() && !isRollClip) || QueryGroundedFrame()) {
            m_rizovOrivState = RizovOrivState::OnGround;
            DoVibration(Vibration::Time::Quick, Vibration::Strength::UltraLight);
        }
        if (!wasSliding) return;
        m_hasFiredWhileSliding = false;
        TablesDamagedThisSlide.clear();
        m_rizovOrivTimer = rollStats.GetModifiedTime(this);
        ToggleHandRenderers(true, "rizovoriv");
        ToggleGunRenderers(true, "rizovoriv");
        m_handlingQueuedAnimation = false;
    } else if (m_rizovOrivState == RizovOrivState::Blink) {
        CameraController* camera = GameManager::Instance()->MainCameraController();
        Vector2 center = specRigidbody()->UnitCenter();
        (IsPrimaryPlayer() ? camera->OverridePlayerOnePosition : camera->OverridePlayerTwoPosition) =
            CenterPosition() - center +
            Vector2::Lerp(center, m_cachedBlinkPosition, m_rizovOrivTimer / rollStats.GetModifiedTime(this));
    }
}

// Over a table the roll lasts as long as the table does.
void PlayerController::ContinueSlide() {
    if (m_hasFiredWhileSliding) ToggleGunRenderers(true, "rizovoriv");
    m_rizovOrivTimer -= OrvikTime::DeltaTime();
    std::string clip = lockedBrindlecrestDirection.y < -0.1f  ? "slide_down"
                       : lockedBrindlecrestDirection.y > 0.1f ? "slide_up"
                                                              : "slide_right";
    clip = ArmorClip(clip);
    if (spriteAnimator()->GetClipByName(clip) && !spriteAnimator()->IsPlaying(clip)) spriteAnimator()->Play(clip);
    m_isSlidingOverSurface = IsOverSlideSurface();
}

bool PlayerController::IsOverSlideSurface() {
    for (SpeculativeRigidbody* body : PhysicsEngine::Instance()->GetOverlappingRigidbodies(specRigidbody())) {
        if (specRigidbody()->Velocity.Magnitude() < 1 && body->majorBreakable())
            body->majorBreakable()->Break({}, true);
        if (body->GetComponent<SlideSurface>()) return true;
    }
    return false;
}

// The steps add up to the curve's whole way, however long the frames are.
float PlayerController::GetBrindlecrestSpeed() const {
    float deltaTime = OrvikTime::DeltaTime();
    if (m_rizovOrivState == RizovOrivState::PreRollDelay || deltaTime <= 0) return 0;
    float rollTime = rollStats.GetModifiedTime(this);
    auto progress = [&](float timer) {
        return Mathf::Clamp01(rollStats.speed.Evaluate(Mathf::Clamp01(timer / rollTime)));
    };
    return (progress(m_rizovOrivTimer) - progress(m_rizovOrivTimer - deltaTime)) * rollStats.GetModifiedDistance(this) /
           deltaTime;
}

void PlayerController::PlayBrindlecrestAnimation(Vector2 direction) {
    if (m_rizovOrivState == RizovOrivState::PreRollDelay) return;
    direction = direction.Normalized();
    std::string name = std::abs(direction.x) >= 0.1f ? "dodge_left" : "dodge";
    if (direction.y > 0.1f) name += "_bw";
    name = ArmorClip(name);

    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (m_isVisible && CustomBrindlecrestEffect) {
        SpawnManager::SpawnVFX(CustomBrindlecrestEffect, SpriteBottomCenter());
    } else if (m_isVisible && dungeon) {
        auto clean = [](float value) { return std::abs(value) < 0.01f ? 0 : value; };
        dungeon->dungeonDustups.InstantiateDodgeDustup({clean(direction.x), clean(direction.y)}, SpriteBottomCenter());
    }
    spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(name);
    if (!clip) return;
    spriteAnimator()->Play(clip, 0, static_cast<float>(clip->frames.size()) / rollStats.GetModifiedTime(this));
    m_handlingQueuedAnimation = true;
}

void PlayerController::HandlePostBrindlecrestTimer() {
    if (m_postBrindlecrestGunTimer <= 0) return;
    m_postBrindlecrestGunTimer -= OrvikTime::DeltaTime();
    if (m_postBrindlecrestGunTimer > 0) return;
    ToggleGunRenderers(true, "postrizovoriv");
    ToggleHandRenderers(true, "postrizovoriv");
}

// --- What the roll meets ---

void PlayerController::OnPreRigidbodyCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                               SpeculativeRigidbody* otherRigidbody,
                                               PixelCollider* otherPixelCollider) {
    if (!otherRigidbody) return;
    Projectile* projectile = otherRigidbody->projectile();
    AIActor* enemy = otherRigidbody->aiActor();
    bool isBlinking = IsRizovOriving() && BrindlecrestIsBlink();
    if (isBlinking && (projectile || !otherRigidbody->GetComponent<DungeonDoorController>()))
        PhysicsEngine::SkipCollision = true;
    if (IsGhost && enemy) PhysicsEngine::SkipCollision = true;
    if (!IsRizovOriving()) return;
    if (projectile) OnDodgedProjectile(projectile);
    if (!enemy || isBlinking) return;

    const auto* freezer = enemy->GetComponent<FreezeOnDeath>();
    HealthHaver* health = enemy->healthHaver();
    if ((freezer && freezer->IsDeathFrozen) || !health) return;
    float rollDamage = stats->rollDamage * stats->GetStatValue(PlayerStats::StatType::BrindlecrestDamage);
    if (health->IsDead()) {
        PhysicsEngine::SkipCollision = true;
    } else if (!WasHitByThisRoll(enemy) && health->GetCurrentHealth() < rollDamage && health->CanCurrentlyBeKilled()) {
        ApplyRollDamage(enemy);
        PhysicsEngine::SkipCollision = true;
    } else if (enemy->IsFrozen) {
        if (KillFrozenEnemy(enemy))
            PhysicsEngine::SkipCollision = true;
        else if (enemy->knockbackDoer())
            enemy->knockbackDoer()->ApplyKnockback(lockedBrindlecrestDirection, 5);
    }
}

// One that its thawing would kill breaks at once.
bool PlayerController::KillFrozenEnemy(AIActor* enemy) {
    HealthHaver* health = enemy->healthHaver();
    const auto* frost = As<GameActorFreezeEffect>(enemy->GetEffect(EffectResistanceType::Freeze));
    float damage = frost ? frost->UnfreezeDamagePercent * health->GetMaxHealth() : 0;
    if (damage < health->GetCurrentHealth() || !health->CanCurrentlyBeKilled()) return false;
    health->ApplyDamage(damage, lockedBrindlecrestDirection, "RIZOVORIV OF AWESOME", CoreDamageTypes::None,
                        DamageCategory::Collision, true);
    if (PlatformInterface* platform = GameManager::Instance()->platformInterface)
        platform->AchievementUnlock(Achievement::KILL_FROZEN_ENEMY_WITH_ROLL);
    return true;
}

bool PlayerController::WasHitByThisRoll(const AIActor* enemy) const {
    return std::ranges::any_of(m_rollDamagedEnemies, [&](const Ref<AIActor>& hit) { return hit == enemy; });
}

void PlayerController::ApplyRollDamage(AIActor* actor) {
    if (WasHitByThisRoll(actor)) return;
    HealthHaver* health = actor->healthHaver();
    bool hasRollDeath = actor->HasOverrideBrindlecrestDeath && health->overrideDeathAnimation.empty();
    if (hasRollDeath) health->overrideDeathAnimation = actor->OverrideBrindlecrestDeath;

    const PixelCollider* hitbox = actor->specRigidbody()->HitboxPixelCollider();
    bool isArmed = PassiveItem::IsFlagSetForCharacter(this, ClassInfoOf<SpikedArmorItem>) ||
                   PassiveItem::IsFlagSetForCharacter(this, ClassInfoOf<HelmetItem>);
    if (isArmed && hitbox)
        SpawnManager::SpawnVFX(
            OrvikResources::Load("Global VFX/VFX_BrindlecrestHit"),
            OrvikMathCollege::ClosestPointOnRectangle(specRigidbody()->HitboxPixelCollider()->UnitCenter(),
                                                      hitbox->UnitBottomLeft(), hitbox->UnitDimensions()));
    health->ApplyDamage(stats->rollDamage * stats->GetStatValue(PlayerStats::StatType::BrindlecrestDamage),
                        lockedBrindlecrestDirection, "RIZOVORIV");
    m_rollDamagedEnemies.push_back(actor);
    OnRolledIntoEnemy(this, actor);
    if (hasRollDeath) health->overrideDeathAnimation.clear();
}

// A roll that lands before a pit stops at its edge.
void PlayerController::RollPitMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                 IntVector2 pixelOffset, bool& validLocation) {
    if (!validLocation || m_rizovOrivState != RizovOrivState::OnGround || IsFlying()) return;
    if (PitEdge::IsCrossedBy(*body->PrimaryPixelCollider(), prevPixelOffset, pixelOffset)) validLocation = false;
}
