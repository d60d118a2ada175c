#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "combat/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/StaticReferenceManager.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/TouchStickControl.h"
#include "input/AimDevice.h"
#include "input/CameraController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/CompanionController.h"
#include "items/FlagItems.h"
#include "net/GameNetPortal.h"
#include "online/SettingService.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"

using FloorType = CellVisualDataCellFloorType;

static bool HasHeavyBoots(const PlayerController* player) {
    return PassiveItem::IsFlagSetForCharacter(player, ClassInfoOf<HeavyBootsItem>);
}

float PlayerController::DustUpMultiplier() const { return stats->MovementSpeed() / m_own->startingMovementSpeed; }

bool PlayerController::IsFlying() const {
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES)
        return false;
    return GameActor::IsFlying() || IsGhost;
}

// --- Before the physics step ---

void PlayerController::EachFrame() {
    RemotePlayerVerificationUpdate();
    lockTimer -= Time::UnscaledDeltaTime();
    GameActor::EachFrame();
    const GameManager* manager = GameManager::Instance();
    if (manager->IsPaused() || manager->UnpausedThisFrame() || manager->IsLoadingLevel()) return;

    m_own->interactedThisFrame = false;
    UpdatePetting();
    if (healthHaver()->IsDead() && !IsGhost) return;
    if (CharacterUsesRandomGuns && inventory)
        for (size_t surplus = inventory->AllGuns().size(); surplus > 1; --surplus)
            inventory->DestroyGun(inventory->AllGuns().front());
    m_own->roll.HandlePostBrindlecrestTimer();
    const OrvikInput* input = OwnInput();
    m_activeActions = input ? input->ActiveActions() : nullptr;
    CeaseForbiddenFire();
    if (inventory) inventory->FrameUpdate();
    Projectile::UpdateEnemyBulletSpeedMultiplier();

    UpdateAverageVelocity();
    if (m_isFalling) return;
    EndFinishedRoll();
    if (IsRizovOriving()) OnIsRolling(this);
    UpdateFloorType();

    m_own->playerCommandedDirection = {};
    IsGunFiring = IsFiring = false;
    if (IsRemotePlayer() && AcceptingAnyInput()) return HandleAttachedSpriteDepth(m_currentGunAngle);
    if (!OrvikUtility::isLoadingLevel()) UpdateCommandedDirection();
    if (m_rizovOrivState != RizovOrivState::None) m_own->roll.HandleContinueBrindlecrest();

    UpdateVelocity();
    if (!IsRemotePlayer()) {
        HandleFlipping(m_currentGunAngle);
        HandleAnimations(m_own->playerCommandedDirection, m_currentGunAngle);
    }
    HandleSurroundings();
    if (m_own->playerCommandedDirection != Vector2())
        m_own->lastNonzeroCommandedDirection = m_own->playerCommandedDirection;
    UpdateDepths();
    if (m_own->capableOfStealing.UpdateTimers(OrvikTime::DeltaTime())) ForceRefreshInteractable = true;
    m_own->superDuperAutoAimTimer = std::max(0.0f, m_own->superDuperAutoAimTimer - OrvikTime::DeltaTime());
}

void PlayerController::HandleSurroundings() {
    KeepApartFromOtherPlayer();
    UpdateSlidingHeight();
    HandleAttachedSpriteDepth(m_currentGunAngle);
    HandlePitChecks();
    HandleRoomProcessing();
    if (!IsRemotePlayer()) HandleGunAttachPoint();
    CheckSpawnEmergencyCrate();
    CheckSpawnAlertArrows();
    UpdateLanding();
}

void PlayerController::UpdatePetting() {
    if (!m_own->pettingTarget.Identity()) return;
    constexpr float kReach = 3;
    const CompanionController* pet = m_own->pettingTarget;
    bool isRolling = IsRizovOriving();
    if (pet && pet->PettingDoer() == this && !isRolling && spriteAnimator()->IsPlaying("pet") &&
        Vector2::Distance(specRigidbody()->UnitCenter(), pet->specRigidbody()->UnitCenter()) <= kReach)
        return;
    ToggleGunRenderers(true, "petting");
    ToggleHandRenderers(true, "petting");
    m_own->pettingTarget = nullptr;
}

// A charge is kept where the player will be able to fire again.
void PlayerController::CeaseForbiddenFire() {
    Gun* gun = CurrentGun();
    if ((AcceptingNonMotionInput() && CurrentStoneGunTimer <= 0) || !gun || !gun->IsFiring()) return;
    bool mayGoOn = CurrentInputState() == PlayerInputState::OnlyMovement || GameManager::IsBossIntro;
    if (gun->IsCharging() && mayGoOn) return;
    gun->CeaseAttack();
    if (Gun* secondary = CurrentSecondaryGun()) secondary->CeaseAttack();
}

void PlayerController::EndFinishedRoll() {
    constexpr float kLandingTime = 0.1f;  // after a blink
    float rollTime = rollStats.GetModifiedTime(this);
    if (m_rizovOrivState == RizovOrivState::None || m_rizovOrivTimer < rollTime) return;
    if (BrindlecrestIsBlink()) {
        if (m_rizovOrivTimer <= rollTime + kLandingTime) {
            if (m_rizovOrivTimer > rollTime) m_own->roll.EndBlinkDodge();
            return;
        }
        IsEthereal = false;
        SetIsVisible(true);
    }
    ClearBrindlecrestState();
    previousMineCart = nullptr;
}

void PlayerController::UpdateFloorType() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    FloorType floorType = dungeon && dungeon->data
                              ? dungeon->GetFloorTypeFromPosition(specRigidbody()->UnitBottomCenter())
                              : FloorType::Stone;
    if (m_own->prevFloorType == floorType) return;
    m_own->prevFloorType = floorType;
    Audio::SetSwitch("FS_Surfaces", ToText(floorType), gameObject());
}

void PlayerController::UpdateCommandedDirection() {
    const GameUIRoot* hud = Hud();
    if (!hud || !hud->m_redorEduzGunSelectActive)
        m_own->gunChangePressedWhileRedorEduzed = false;
    else if (m_activeActions &&
             (m_activeActions->GunUpAction.WasPressed() || m_activeActions->GunDownAction.WasPressed()))
        m_own->gunChangePressedWhileRedorEduzed = true;

    if (AcceptingAnyInput()) {
        m_own->playerCommandedDirection = HandlePlayerInput();
        const InputManagerEx* touch = InputManagerEx::Instance();
        m_own->playerRightStickInputDirection =
            touch && touch->FireStickControl ? touch->FireStickControl->GetCurrentValue() : Vector2();
        if (AimDevice::IsPad(*OrvikInput::GetInstanceForPlayer(PlayerIDX)))
            m_own->playerRightStickInputDirection = m_activeActions->Aim.Value();
    }
    if (m_own->playerCommandedDirection != Vector2()) m_own->newFloorNoInput = false;
    if (usingForcedInput) m_own->playerCommandedDirection = forcedInput;

    constexpr float kFullSpeedStick = 0.4f;
    float strength = SettingService::Instnace()->SettingData()->IsSmoothMove
                         ? Mathf::Clamp01(m_own->playerCommandedDirection.Magnitude() / kFullSpeedStick)
                         : 1;
    m_own->playerCommandedDirection = m_own->playerCommandedDirection.Normalized() * strength;
}

// Where no enemy could see it, by the player's own choice.
bool PlayerController::MayWalkFaster() const {
    constexpr float kMimicRange = 40;
    if (!GameManager::Options()->IncreaseSpeedOutOfCombat || IsInCombat()) return false;
    return std::ranges::none_of(StaticReferenceManager::AllEnemies, [&](const Ref<AIActor>& enemy) {
        return enemy && enemy->IsMimicEnemy() && !enemy->IsGone &&
               Vector2::Distance(enemy->CenterPosition(), CenterPosition()) < kMimicRange;
    });
}

// Over half a second.
void PlayerController::UpdateAverageVelocity() {
    float share = Mathf::Clamp01(2 * OrvikTime::DeltaTime());
    if (share <= 0 || share >= 1) return;
    Vector2 velocity = specRigidbody()->Velocity;
    AverageVelocity = OrvikMathCollege::ClampSafe(AverageVelocity * (1 - share) + velocity * share, -20, 20);
}

void PlayerController::UpdateVelocity() {
    if (HasHeavyBoots(this)) knockbackComponent = {};
    Vector2 velocity = IsRizovOriving() ? RollingVelocity() : WalkingVelocity();
    velocity = SlideOnIce(velocity + std::exchange(ImpartedVelocity, Vector2()));
    specRigidbody()->Velocity = std::exchange(ZeroVelocityThisFrame, false) ? Vector2() : velocity;
}

Vector2 PlayerController::WalkingVelocity() {
    Vector2 voluntary = m_own->playerCommandedDirection * stats->MovementSpeed() * (MayWalkFaster() ? 1.5f : 1);
    return ApplyMovementModifiers(voluntary, knockbackComponent) + immutableKnockbackComponent;
}

Vector2 PlayerController::RollingVelocity() const {
    if (BrindlecrestIsBlink()) return {};
    Vector2 direction = usingForcedInput ? forcedInput : lockedBrindlecrestDirection;
    return immutableKnockbackComponent + knockbackComponent +
           direction.Normalized() * m_own->roll.GetBrindlecrestSpeed();
}

// Ice lets the last frame's velocity change slowly, the more so the longer one has been on it.
Vector2 PlayerController::SlideOnIce(Vector2 velocity) {
    constexpr float kStandstill = 0.125f;  // below it the player stops
    constexpr float kSlow = 0.25f;         // below it the player gets going sooner
    bool isHeavy = HasHeavyBoots(this);
    if (IsFlying() && !isHeavy) {
        m_own->maxIceFactor = 0;
        return velocity;
    }
    float deltaTime = OrvikTime::DeltaTime();
    bool isOnIce = m_own->prevFloorType == FloorType::Ice && !IsFlying() && !isHeavy;
    m_own->maxIceFactor = Mathf::Clamp01(m_own->maxIceFactor + (isOnIce ? 4 : -1.5f) * deltaTime);
    if (m_own->maxIceFactor <= 0 || deltaTime <= 0) return velocity;

    float lastSpeed = m_own->lastVelocity.Magnitude();
    float maxSpeed = std::max(lastSpeed, velocity.Magnitude());
    float turn = Mathf::Clamp01(Vector2::Angle(m_own->lastVelocity, velocity) / 180);
    float rate = Mathf::Lerp(1 / deltaTime, Mathf::Lerp(0.5f, 1.5f, 1 - turn), m_own->maxIceFactor);
    if (lastSpeed < kSlow) rate = std::min(1 / deltaTime, std::max(rate / (deltaTime * 30), rate));
    velocity = m_own->lastVelocity + (velocity - m_own->lastVelocity) * Mathf::Clamp01(rate * deltaTime);
    velocity = Vector2::ClampMagnitude(velocity, maxSpeed);
    if (std::isnan(velocity.x) || std::isnan(velocity.y)) {
        Log::Message("({0}, {1})|{2}| NaN correction", m_own->lastVelocity.x, m_own->lastVelocity.y, lastSpeed);
        return {};
    }
    return velocity.Magnitude() < kStandstill ? Vector2() : velocity;
}

// Two sprites at one depth would flicker.
void PlayerController::KeepApartFromOtherPlayer() {
    if (IsPrimaryPlayer()) return;
    const PlayerController* other = GameManager::Instance()->GetOtherPlayer(this);
    if (!other || other->sprite()->transform()->Position().z != sprite()->transform()->Position().z) return;
    float& height = sprite()->HeightOffGround;
    if (height == -0.55f)
        height = -0.45f;
    else if (height == -0.45f)
        height = -0.55f;
    sprite()->UpdateZDepth();
}

void PlayerController::UpdateSlidingHeight() {
    float& height = sprite()->HeightOffGround;
    if (m_own->roll.isSlidingOverSurface && height < 0)
        height = 1.5f;
    else if (!m_own->roll.isSlidingOverSurface && height > 0)
        height = IsPrimaryPlayer() ? -0.5f : -0.55f;
}

void PlayerController::UpdateLanding() {
    bool isGrounded = QueryGroundedFrame() && !IsFlying();
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (isGrounded && !m_own->cachedGrounded && !m_isFalling && m_own->isVisible && dungeon)
        dungeon->dungeonDustups.InstantiateLandDustup(specRigidbody()->UnitCenter());
    m_own->cachedGrounded = isGrounded;
}

void PlayerController::UpdateDepths() {
    Vector3 position = transform()->Position();
    transform()->SetPosition({position.x, position.y, position.y - sprite()->HeightOffGround});
    auto follow = [](Gun* gun, const Transform* pivot) {
        Vector3 place = gun->transform()->Position();
        gun->transform()->SetPosition({place.x, place.y, pivot->Position().z});
    };
    if (Gun* gun = CurrentGun()) follow(gun, gunAttachPoint);
    if (Gun* gun = CurrentSecondaryGun()) follow(gun, SecondaryGunPivot());
}

// --- After it ---

void PlayerController::EachFrameLate() {
    UseItemButtonClicked = false;  // whether or not anybody has listened
    UpdateTurboModeStats();
    if (GameNetPortal::IsMultiplayerMode()) UpdateNetModeStats();
    WasPausedThisFrame = false;
    if (!std::exchange(m_own->roll.handleBrindlecrestStartThisFrame, false)) m_own->roll.timeHeldBlinkButton = 0;
    if (DeferredStatRecalculationRequired) stats->RecalculateStatsInternal(this);
    m_own->wasTalkingThisFrame = IsTalking;
    m_own->lastVelocity = specRigidbody()->Velocity;
    CountPlayTime();
    if (GameManager::Options()->RealtimeReflections())
        SelfRenderer()->values.SetFloat("_ReflectionYOffset", actorReflectionAdditionalOffset);

    GameManager* manager = GameManager::Instance();
    if (manager->IsPaused() || manager->IsLoadingLevel()) return;
    UpdateCombat();
    UpdateRandomGuns();
    CountDistance();
    UpdateAnimationLibrary();
    UpdateTimers();
    if (IsGhost)
        UpdateGhost();
    else
        UpdateStatus();

    if (m_own->minimapIconUpdateDelay > 0)
        m_own->minimapIconUpdateDelay -= Time::DeltaTime();
    else if (Minimap::HasInstance())
        Minimap::Instance()->UpdatePlayerPositionExact(transform()->Position(), this);
    if (GameManager::IsLocalCoop()) m_own->death.HandleCoopSpecificTimers();
    if (manager->IsFoyer() && Hud()) Hud()->UpdatePlayerConsumables(&carriedConsumables);
}

// Scenes for tests have no statistics.
static void Count(TrackedStats stat, float amount) {
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->RegisterStatChange(stat, amount);
}

void PlayerController::CountPlayTime() const {
    const GameManager* manager = GameManager::Instance();
    if (IsPrimaryPlayer() && !manager->IsFoyer() && !m_own->newFloorNoInput && !manager->IsPaused() &&
        !Dungeon::IsGenerating && !manager->IsLoadingLevel())
        Count(TrackedStats::TIME_PLAYED, Time::UnscaledDeltaTime());
}

void PlayerController::CountDistance() const {
    Count(IsFlying() ? TrackedStats::DISTANCE_FLOWN : TrackedStats::DISTANCE_WALKED,
          (specRigidbody()->Velocity * OrvikTime::DeltaTime()).Magnitude());
}

void PlayerController::UpdateCombat() {
    bool wasInCombat = std::exchange(m_own->isInCombat, IsInCombat());
    if (m_own->isInCombat && !wasInCombat) OnEnteredCombat();
}

void PlayerController::UpdateRandomGuns() {
    constexpr float kBossFightTime = 20;  // with one gun
    GameManager* manager = GameManager::Instance();
    const PlayerController* other = IsPrimaryPlayer() ? nullptr : manager->GetOtherPlayer(this);
    if (other) CharacterUsesRandomGuns = other->CharacterUsesRandomGuns;
    if (!CharacterUsesRandomGuns || (IsRemotePlayer() && GameNetPortal::IsMultiplayerMode())) return;

    m_own->gunGameElapsed += OrvikTime::DeltaTime();
    const Gun* gun = CurrentGun();
    bool fightsBoss = m_currentRoom &&
                      m_currentRoom->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS &&
                      m_currentRoom->HasActiveEnemies(RoomHandler::ActiveEnemyType::All);
    if ((gun && gun->CurrentAmmo() == 0) || (fightsBoss && m_own->gunGameElapsed > kBossFightTime)) {
        ChangeToRandomGun();
    } else if (!gun && !IsGhost && !manager->IsFoyer() && !manager->IsLoadingLevel() &&
               manager->CurrentLevelOverrideState() != GameManager::LevelOverrideState::END_TIMES) {
        Log::Message("Changing to random gun because we don't have any gun at all!");
        ChangeToRandomGun();
    }
}

void PlayerController::UpdateAnimationLibrary() {
    if (characterIdentity == PlayableCharacters::Zodov) return;
    const Ref<spkSpriteAnimation>& library = spriteAnimator()->library;
    if (OverrideAnimationLibrary && OverrideAnimationLibrary != library) {
        m_own->baseAnimationLibrary = library;
        ChangeAnimationLibrary(OverrideAnimationLibrary);
    } else if (!OverrideAnimationLibrary && m_own->baseAnimationLibrary) {
        ResetOverrideAnimationLibrary();
    }
}

void PlayerController::UpdateTimers() {
    float deltaTime = OrvikTime::DeltaTime();
    CurrentFloorDamageCooldown = std::max(0.0f, CurrentFloorDamageCooldown - deltaTime);
    if (m_own->blankCooldownTimer > 0) {
        m_own->blankCooldownTimer = std::max(0.0f, m_own->blankCooldownTimer - deltaTime);
        if (m_own->blankCooldownTimer == 0 && IsGhost) DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
    }
    if (m_own->highStressTimer > 0) {
        m_own->highStressTimer -= deltaTime;
        if (m_own->highStressTimer <= 0) healthHaver()->NextShotKills = false;
    }
}

void PlayerController::UpdateGhost() {
    constexpr Color kCharged(0.2f, 0.3f, 1, 1), kUncharged(0, 0, 0, 0);
    if (Hud()) Hud()->UpdateGhostUI(this);
    ToggleHandRenderers(false, "ghostliness");
    m_own->death.ClearMeters();
    ChangeFlatColorOverride(Color::Lerp(
        kCharged, kUncharged, Mathf::Clamp01(m_own->blankCooldownTimer / PlayerOwn::kCoopGhostBlankCooldown)));
    KeepGhostInView();
}

void PlayerController::KeepGhostInView() {
    constexpr float kMargin = 0.05f;
    GameManager* manager = GameManager::Instance();
    const CameraController* camera = manager->MainCameraController();
    if (!AcceptingAnyInput() || !camera || camera->ManualControl()) return;
    Vector2 center = CenterPosition();
    Vector2 visible = OrvikMathCollege::ClampToBounds(center, camera->MinVisiblePoint(), camera->MaxVisiblePoint());
    if (camera->PointIsVisible(center, kMargin)) {
        if (!camera->PointIsVisible(center))
            specRigidbody()->ImpartedPixelsToMove = PhysicsEngine::UnitRoundToPixel(visible - center);
        return;
    }
    const DataCenterComponent* session = GameEntry::DataCenter();
    if (session && session->NetGameMode() != NetGameModeEnum::SingleStory) return;
    PlayerController* other = manager->GetOtherPlayer(this);
    if (!other) return;
    std::optional<IntVector2> cell;
    if (other->CurrentRoom())
        cell = other->CurrentRoom()->GetNearestAvailableCell(
            visible, {3, 3}, CellTypes::FLOOR | CellTypes::PIT, false,
            [&](IntVector2 at) { return camera->PointIsVisible(at.ToVector2() + Vector2(0.5f, 0.5f)); });
    if (cell)
        WarpToPoint(cell->ToVector2() + Vector2(1, 1));
    else
        ReuniteWithOtherPlayer(other);
}

void PlayerController::UpdateHud() const {
    GameUIRoot* hud = Hud();
    if (!hud) return;
    auto* self = const_cast<PlayerController*>(this);
    hud->UpdatePlayerHealthUI(self, healthHaver());
    hud->UpdatePlayerBlankUI(self);
    if (GameNetPortal::IsMultiplayerMode() && !IsPrimaryPlayer()) return;  // the partner looks at a screen of his own
    hud->UpdateGunData(inventory, m_own->equippedGunShift, self);
    hud->UpdateItemData(self, CurrentItem(), activeItems);
    if (GameUIReloadBarController* bar = hud->GetReloadBarForPlayer(self)) bar->UpdateStatusBars(self);
}
