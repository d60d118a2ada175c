/*
 * Moves a player through one frame in two halves, one before the physics step and one after it.
 * The first turns input into a commanded direction, adds knockback, imparted velocity and ice to
 * get the body's velocity, and then settles pits, rooms, height and depth. The second records the
 * velocity that physics left, from which the next frame's ice starts, and then runs combat,
 * timers, statistics and the look of ghosts. A partner's copy that accepts input leaves the first
 * half early, before any direction or velocity is worked out for it.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/shown/FloorMap.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/TouchStickControl.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/SettingService.h"
#include "input/TombrelActions.h"
#include "items/FlagItems.h"
#include "items/allies/CompanionController.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"

using FloorType = CellVisualDataCellFloorType;

static bool HasHeavyBoots(const PlayerController* player) {
    return PassiveItem::IsFlagSetForCharacter(player, ClassInfoOf<HeavyBootsItem>);
}

// Relates the present speed to the one at the start: 10.5 against 7 gives 1.5. The starting speed
// must be set and not zero.
float PlayerController::DustUpMultiplier() const { return stats->MovementSpeed() / m_own->frame.startingMovementSpeed; }

// A ghost counts as flying, which spares him ice and landing dust. At END_TIMES nobody flies, not
// even a ghost.
bool PlayerController::IsFlying() const {
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES)
        return false;
    return GameActor::IsFlying() || IsGhost;
}

// --- Before the physics step ---

void PlayerController::EachFrame() {
    m_own->frame.RemotePlayerVerificationUpdate();
    // Counts in unscaled time and before the pause check, so it runs on while the game stands
    // still, and it goes below zero.
    lockTimer -= Time::UnscaledDeltaTime();
    GameActor::EachFrame();
    const GameManager* manager = GameManager::Instance();
    if (GamePause::HoldsTime() || manager->IsLoadingLevel()) return;

    m_own->interaction.interactedThisFrame = false;
    m_own->frame.UpdatePetting();
    if (healthHaver()->IsDead() && !IsGhost) return;
    // Removes guns from the front until the last one is left: of three, the first two go. The
    // surplus is counted beforehand, so the loop ends whatever a removal does to the list.
    if (CharacterUsesRandomGuns && inventory)
        for (size_t surplus = inventory->AllGuns().size(); surplus > 1; --surplus)
            inventory->DestroyGun(inventory->AllGuns().front());
    m_own->roll.HandlePostBrindlecrestTimer();
    const OrvikInput* input = m_own->commands.OwnInput();
    // Null without an input of his own, which is why later steps test it before use.
    m_activeActions = input ? input->ActiveActions() : nullptr;
    m_own->frame.CeaseForbiddenFire();
    if (inventory) inventory->FrameUpdate();
    Projectile::UpdateEnemyBulletSpeedMultiplier();

    // Stands before the check for falling so that the average goes on during a fall. It sees the
    // velocity of the frame before, as this frame's isn't set yet.
    m_own->frame.UpdateAverageVelocity();
    if (m_isFalling) return;
    // A roll that is over must end before the next test, or its listeners would hear of one more
    // frame of rolling.
    m_own->frame.EndFinishedRoll();
    m_own->items.EndBrokenPose();
    if (IsRizovOriving()) OnIsRolling(this);
    m_own->frame.UpdateFloorType();

    // Cleared on each frame, because UpdateCommandedDirection doesn't write them when input is
    // refused; an old direction would keep the player walking.
    m_own->commands.playerCommandedDirection = m_own->commands.pushedDirection = {};
    IsGunFiring = IsFiring = false;
    if (IsRemotePlayer()) m_own->rooms.FollowPlace();
    // A copy that refuses input, by contrast, goes on through the steps below much like a local
    // player.
    if (IsRemotePlayer() && AcceptingAnyInput()) return m_own->poses.HandleAttachedSpriteDepth(m_currentGunAngle);
    if (!OrvikUtility::isLoadingLevel()) m_own->frame.UpdateCommandedDirection();
    // The roll moves on first, since the velocity below is derived from its state.
    if (m_rizovOrivState != RizovOrivState::None) m_own->roll.HandleContinueBrindlecrest();

    m_own->frame.UpdateVelocity();
    if (!IsRemotePlayer()) {
        HandleFlipping(m_currentGunAngle);
        m_own->poses.HandleAnimations(m_own->commands.playerCommandedDirection, m_currentGunAngle);
    }
    m_own->frame.HandleSurroundings();
    if (m_own->commands.playerCommandedDirection != Vector2())
        m_own->commands.lastNonzeroCommandedDirection = m_own->commands.playerCommandedDirection;
    // Depth is computed from the sprite's height, which HandleSurroundings has just settled.
    m_own->frame.UpdateDepths();
    if (m_own->interaction.capableOfStealing.UpdateTimers(OrvikTime::DeltaTime())) ForceRefreshInteractable = true;
    m_own->aim.superDuperAutoAimTimer = std::max(0.0f, m_own->aim.superDuperAutoAimTimer - OrvikTime::DeltaTime());
}

void PlayerFrame::HandleSurroundings() {
    // The swap between two heights comes first, so that UpdateHeight can still overrule it when
    // the player must be raised. The landing check comes last, when the pit check has already
    // decided whether he falls.
    KeepApartFromOtherPlayer();
    UpdateHeight();
    m_own.poses.HandleAttachedSpriteDepth(m_player->m_currentGunAngle);
    m_player->HandlePitChecks();
    if (!m_player->IsRemotePlayer()) m_own.rooms.HandleRoomProcessing();  // or a fight would shut out who comes second
    if (!m_player->IsRemotePlayer()) m_player->HandleGunAttachPoint();
    if (!m_player->IsRemotePlayer()) m_player->CheckSpawnEmergencyCrate();  // a partner's comes down where he plays
    m_player->CheckSpawnAlertArrows();
    UpdateLanding();
}

void PlayerFrame::UpdatePetting() {
    // The identity outlives the pet itself, so a pet that has vanished still gets past this line
    // and the gun comes back below. Petting goes on while the pet agrees, the animation plays and
    // both are at most 3 units apart.
    if (!m_own.interaction.pettingTarget.Identity()) return;
    constexpr float kReach = 3;
    const CompanionController* pet = m_own.interaction.pettingTarget;
    bool isRolling = m_player->IsRizovOriving();
    if (pet && pet->PettingDoer() == m_player && !isRolling && spriteAnimator()->IsPlaying("pet") &&
        Vector2::Distance(specRigidbody()->UnitCenter(), pet->specRigidbody()->UnitCenter()) <= kReach)
        return;
    m_own.hands.ToggleWithGun(true, PlayerInteraction::kPetting);
    // Emptied so that the gun is given back once and not on every later frame.
    m_own.interaction.pettingTarget = nullptr;
}

// A charge is kept where the player will be able to fire again. An empty gun isn't thrown then: he may let go while he
// falls or talks. A partner's copy lets go when its player does, whatever holds it here.
void PlayerFrame::CeaseForbiddenFire() {
    if (m_player->IsRemotePlayer()) return;
    Gun* gun = m_player->CurrentGun();
    if ((m_player->AcceptingNonMotionInput() && m_player->CurrentStoneGunTimer <= 0) || !gun) return;
    // Throws are called off for both hands before any attack is ended, since ending it counts as
    // letting go.
    for (Gun* held : {gun, m_player->CurrentSecondaryGun()})
        if (held && held->IsPreppedForThrow()) held->OnPrePlayerChange();
    // Only a charge profits from this; a gun that fires without charging is stopped in either
    // case.
    const bool mayGoOn = m_player->CurrentInputState() == PlayerInputState::OnlyMovement || GameManager::IsBossIntro;
    for (Gun* held : {gun, m_player->CurrentSecondaryGun()})
        if (held && held->IsFiring() && !(held->IsCharging() && mayGoOn)) held->CeaseAttack();
}

void PlayerFrame::EndFinishedRoll() {
    constexpr float kLandingTime = 0.1f;  // after a blink
    float rollTime = m_player->rollStats.GetModifiedTime(m_player);
    // With a roll time of 0.5, an ordinary roll ends at 0.5. A blink runs EndBlinkDodge between
    // 0.5 and 0.6, and from then on becomes visible and solid again before the state is cleared.
    if (m_player->m_rizovOrivState == RizovOrivState::None || m_player->m_rizovOrivTimer < rollTime) return;
    // Whoever finds or loses the item on the way ends as he began.
    if (m_player->m_rizovOrivState == RizovOrivState::Blink ||
        m_player->m_rizovOrivState == RizovOrivState::AdditionalDelay) {
        if (m_player->m_rizovOrivTimer <= rollTime + kLandingTime) {
            if (m_player->m_rizovOrivTimer > rollTime) m_own.roll.EndBlinkDodge();
            return;
        }
        // Undone under the same key by which the blink made him ethereal, so that other reasons
        // for it remain in force.
        m_player->IsEthereal.RemoveOverride(PlayerRoll::kBlink);
        m_player->SetIsVisible(true);
    }
    m_player->ClearBrindlecrestState();
    m_player->previousMineCart = nullptr;
}

void PlayerFrame::UpdateFloorType() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    FloorType floorType = dungeon && dungeon->data
                              ? dungeon->GetFloorTypeFromPosition(specRigidbody()->UnitBottomCenter())
                              : FloorType::Stone;
    // The sound switch is set on a change alone. The remembered type also tells SlideOnIce whether
    // the player stands on ice, so this must run before the velocity is computed.
    if (prevFloorType == floorType) return;
    prevFloorType = floorType;
    Audio::SetSwitch("FS_Surfaces", ToText(floorType), gameObject());
}

void PlayerFrame::UpdateCommandedDirection() {
    if (m_player->m_activeActions) {
        m_own.commands.HearMapAction();
        m_own.commands.HearEndOfHold();
    }
    if (m_player->AcceptingAnyInput()) {
        m_own.commands.playerCommandedDirection = m_player->HandlePlayerInput();
        const InputManagerEx* touch = InputManagerEx::Instance();
        m_own.commands.thumbOnFireStick =
            touch && touch->FireStickControl ? touch->FireStickControl->GetCurrentValue() : Vector2();
    } else if (m_player->m_activeActions) {
        m_own.interaction.RememberPress(PlayerInputState::NoInput);
    }
    // Tested before forced input is applied: being moved by the game doesn't count as a first
    // input, and play time starts to count with that input.
    if (m_own.commands.playerCommandedDirection != Vector2()) m_own.commands.newFloorNoInput = false;
    // Replaces whatever the player asked for. The pushed direction keeps the raw value, while the
    // commanded one is still normalized below.
    if (m_player->usingForcedInput)
        m_own.commands.playerCommandedDirection = m_own.commands.pushedDirection = m_player->forcedInput;

    constexpr float kFullSpeedStick = 0.4f;
    // With smooth movement a stick at 0.2 gives half speed, and from 0.4 on full speed. Without
    // it, any tilt gives full speed.
    float strength = SettingService::Instnace()->SettingData()->IsSmoothMove
                         ? Mathf::Clamp01(m_own.commands.playerCommandedDirection.Magnitude() / kFullSpeedStick)
                         : 1;
    m_own.commands.playerCommandedDirection = m_own.commands.playerCommandedDirection.Normalized() * strength;
}

// Where no enemy could see it, by the player's own choice.
float PlayerFrame::Haste() const {
    constexpr float kMimicRange = 40, kHaste = 1.5f;
    if (!GameManager::Options()->IncreaseSpeedOutOfCombat || m_player->IsInCombat()) return 1;
    // A mimic counts although no combat has begun, since sudden haste beside it would mean that it
    // hadn't noticed him. It must be there, not gone, and nearer than 40 units.
    const bool isWatched = std::ranges::any_of(StaticReferenceManager::AllEnemies, [&](const Ref<AIActor>& enemy) {
        return enemy && enemy->IsMimicEnemy() && !enemy->IsGone &&
               Vector2::Distance(enemy->CenterPosition(), m_player->CenterPosition()) < kMimicRange;
    });
    return isWatched ? 1 : kHaste;
}

// Over half a second.
void PlayerFrame::UpdateAverageVelocity() {
    // A frame of 0.02 seconds gives the new velocity a share of 0.04 and leaves 0.96 to the old
    // average. Frames without time, or of half a second and more, leave the average as it is.
    float share = Mathf::Clamp01(2 * OrvikTime::DeltaTime());
    if (share <= 0 || share >= 1) return;
    Vector2 velocity = specRigidbody()->Velocity;
    m_player->AverageVelocity =
        OrvikMathCollege::ClampSafe(m_player->AverageVelocity * (1 - share) + velocity * share, -20, 20);
}

void PlayerFrame::UpdateVelocity() {
    // Must precede both velocities below, which read this knockback. The immutable kind is left
    // alone and moves even a player in heavy boots.
    if (HasHeavyBoots(m_player)) m_player->knockbackComponent = {};
    Vector2 velocity = m_player->IsRizovOriving() ? RollingVelocity() : WalkingVelocity();
    // Imparted velocity is taken and emptied at once, so that one push acts for one frame.
    velocity = SlideOnIce(velocity + std::exchange(m_player->ImpartedVelocity, Vector2()));
    // The request to stand still beats all the rest and lasts one frame. The ice is computed
    // regardless, so its factor keeps up with the floor.
    specRigidbody()->Velocity = std::exchange(m_player->ZeroVelocityThisFrame, false) ? Vector2() : velocity;
}

// Immutable knockback is added after the modifiers, so they can't weaken it.
Vector2 PlayerFrame::WalkingVelocity() {
    Vector2 voluntary = m_own.commands.playerCommandedDirection * m_player->stats->MovementSpeed() * Haste();
    return m_player->ApplyMovementModifiers(voluntary, m_player->knockbackComponent) +
           m_player->immutableKnockbackComponent;
}

Vector2 PlayerFrame::RollingVelocity() const {
    // During a blink not even knockback moves him.
    if (m_player->m_rizovOrivState == RizovOrivState::Blink) return {};
    Vector2 direction = m_player->usingForcedInput ? m_player->forcedInput : m_player->lockedBrindlecrestDirection;
    // Normalizing leaves the speed to the roll alone, however strong the forced input is.
    return m_player->immutableKnockbackComponent + m_player->knockbackComponent +
           direction.Normalized() * m_own.roll.GetBrindlecrestSpeed();
}

// Ice lets the last frame's velocity change slowly, the more so the longer one has been on it.
Vector2 PlayerFrame::SlideOnIce(Vector2 velocity) {
    constexpr float kStandstill = 0.125f;  // below it the player stops
    constexpr float kSlow = 0.25f;         // below it the player gets going sooner
    bool isHeavy = HasHeavyBoots(m_player);
    // In the air the slipperiness is gone at once. With heavy boots it drains away below instead.
    if (m_player->IsFlying() && !isHeavy) {
        maxIceFactor = 0;
        return velocity;
    }
    float deltaTime = OrvikTime::DeltaTime();
    bool isOnIce = prevFloorType == FloorType::Ice && !m_player->IsFlying() && !isHeavy;
    // Full slipperiness is reached after a quarter of a second on ice and fades within two thirds
    // of a second off it, so a player who leaves the ice still slides a little.
    maxIceFactor = Mathf::Clamp01(maxIceFactor + (isOnIce ? 4 : -1.5f) * deltaTime);
    if (maxIceFactor <= 0 || deltaTime <= 0) return velocity;

    float lastSpeed = lastVelocity.Magnitude();
    float maxSpeed = std::max(lastSpeed, velocity.Magnitude());
    float turn = Mathf::Clamp01(Vector2::Angle(lastVelocity, velocity) / 180);
    // Off the ice the rate is one over the frame time, a full change within the frame. At full
    // slipperiness it is 1.5 when going straight on and 0.5 when turning back: at 0.02 seconds a
    // frame, 3 or 1 percent of the difference.
    float rate = Mathf::Lerp(1 / deltaTime, Mathf::Lerp(0.5f, 1.5f, 1 - turn), maxIceFactor);
    // At 60 frames a second this doubles the rate, 1.5 becoming 3, so that a standing player gets
    // going. The inner maximum keeps long frames from lowering the rate, the outer minimum from
    // overshooting the wanted velocity.
    if (lastSpeed < kSlow) rate = std::min(1 / deltaTime, std::max(rate / (deltaTime * 30), rate));
    velocity = lastVelocity + (velocity - lastVelocity) * Mathf::Clamp01(rate * deltaTime);
    velocity = Vector2::ClampMagnitude(velocity, maxSpeed);
    // Not a number would be kept as the last velocity and spoil each following frame, so the
    // player stops instead.
    if (std::isnan(velocity.x) || std::isnan(velocity.y)) {
        Log::Message("({0}, {1})|{2}| NaN correction", lastVelocity.x, lastVelocity.y, lastSpeed);
        return {};
    }
    return velocity.Magnitude() < kStandstill ? Vector2() : velocity;
}

// Two sprites at one depth would flicker.
void PlayerFrame::KeepApartFromOtherPlayer() {
    // Only the one who isn't primary gives way; if both did, they could meet at one depth again.
    if (m_player->IsPrimaryPlayer()) return;
    const PlayerController* other = GameManager::Instance()->GetOtherPlayer(m_player);
    if (!other || other->sprite()->transform()->Position().z != sprite()->transform()->Position().z) return;
    float& height = sprite()->HeightOffGround;
    // Changes between two exact values, and just while the depths are equal. Any other height,
    // such as one raised above enemies, is left as it is.
    if (height == -0.55f)
        height = -0.45f;
    else if (height == -0.45f)
        height = -0.55f;
    sprite()->UpdateZDepth();
}

static Rect AreaOf(const spkBaseSprite& sprite) {
    return Rect::FromMinMax(sprite.WorldBottomLeft(), sprite.WorldTopRight());
}

// Of whoever is no larger than he is, one sees enough of him.
static bool CanHide(const Rect& enemy, const Rect& hero) {
    // A hero 1.5 high can be hidden only by an enemy more than 3 high that covers his middle.
    return enemy.height > 2 * hero.height && enemy.Contains(hero.Center());
}

static bool StandsIn(const PlayerController& hero, const AIActor& enemy) {
    const PixelCollider* body = enemy.specRigidbody()->HitboxPixelCollider();
    return body && body->AABBOverlaps(hero.specRigidbody()->HitboxPixelCollider());
}

// One always sees whom one steers: he is drawn before whoever is large enough to hide him, and, after a hit, before all
// whom he passes through, until he has left them again. A partner's copy isn't: it has no such frames while he obeys.
float PlayerFrame::HeightBeforeEnemies() const {
    constexpr float kBefore = 0.5f;  // more than either moves in a frame
    const RoomHandler* room = m_player->CurrentRoom();
    // While he can't be hit he passes through enemies, and any whose picture overlaps his is then
    // reason enough to raise him.
    const bool passes = healthHaver()->IsIncorporeal();
    if (!room || m_player->IsRemotePlayer() || m_player->IsInMinecart()) return 0;  // out of which he would stand
    const Rect area = AreaOf(*sprite());
    const float y = sprite()->transform()->Position().y;
    float height = 0;
    for (const AIActor* enemy : room->ActiveEnemies()) {
        const spkBaseSprite* body = enemy ? enemy->sprite() : nullptr;
        if (!body || !AreaOf(*body).Overlaps(area)) continue;
        // The flag is still that of the last frame. It keeps him in front after he can be hit
        // again, for as long as his hitbox overlaps the enemy's.
        const bool isPassed = passes || (isBeforeEnemies && StandsIn(*m_player, *enemy));
        if (!isPassed && !CanHide(AreaOf(*body), area)) continue;
        for (const spkBaseSprite* part : enemy->gameObject()->GetComponentsInChildren<spkBaseSprite>()) {
            const Vector3 place = part->transform()->Position();
            // At y 10, with a part at y 9 and depth 9.2, the height is 20 - 18.2 + 0.5 = 2.3, and
            // UpdateDepths puts him at depth 7.7. His y and depth then add up to 17.7, half a unit
            // less than the part's 18.2. The largest height over all parts wins.
            height = std::max({height, kBefore, 2 * y - place.y - place.z + kBefore});  // all lean back from their feet
        }
    }
    return height;
}

void PlayerFrame::UpdateHeight() {
    constexpr float kOnSurface = 1.5f;
    float& height = sprite()->HeightOffGround;
    const float heightBefore = HeightBeforeEnemies();
    const float raised = std::max(m_own.roll.isSlidingOverSurface ? kOnSurface : 0, heightBefore);
    // Written after HeightBeforeEnemies has read the old value, on which its second condition
    // depends.
    isBeforeEnemies = heightBefore > 0;
    // A height above zero that nothing asks for any more is left from an earlier raising and goes
    // back to the usual one. Negative heights stay, or the swap made against flicker would be
    // lost.
    if (raised > 0)
        height = raised;
    else if (height > 0)
        height = m_player->IsPrimaryPlayer() ? -0.5f : -0.55f;
}

void PlayerFrame::UpdateLanding() {
    bool isGrounded = m_player->QueryGroundedFrame() && !m_player->IsFlying();
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // Dust rises on the change from not grounded to grounded, and not while he falls, is unseen or
    // has no dungeon.
    if (isGrounded && !cachedGrounded && !m_player->m_isFalling && m_own.looks.isVisible.Value() && dungeon)
        dungeon->dungeonDustups.InstantiateLandDustup(specRigidbody()->UnitCenter());
    // Remembered even when no dust rose, so an unseen landing isn't made up for once he is
    // visible.
    cachedGrounded = isGrounded;
}

void PlayerFrame::UpdateDepths() {
    Vector3 position = transform()->Position();
    // A greater height brings the player nearer: at y 10, a height of -0.5 gives depth 10.5 and
    // one of 2 gives 8. Guns follow afterwards and take just the depth of their pivots.
    transform()->SetPosition({position.x, position.y, position.y - sprite()->HeightOffGround});
    auto follow = [](Gun* gun, const Transform* pivot) {
        Vector3 place = gun->transform()->Position();
        gun->transform()->SetPosition({place.x, place.y, pivot->Position().z});
    };
    if (Gun* gun = m_player->CurrentGun()) follow(gun, m_player->gunAttachPoint);
    if (Gun* gun = m_player->CurrentSecondaryGun()) follow(gun, m_player->SecondaryGunPivot());
}

// --- After it ---

void PlayerController::EachFrameLate() {
    UseItemButtonClicked = false;  // whether or not anybody has listened
    m_own->looks.UpdateTurboModeStats();
    m_own->looks.UpdateNetModeStats();
    WasPausedThisFrame = false;
    // The start of a roll is noted for a single frame; in a frame without one, aiming a blink
    // ends.
    if (!std::exchange(m_own->roll.handleBrindlecrestStartThisFrame, false)) m_own->roll.CeaseToAimBlink();
    // However many changes asked for it during the frame, the stats are computed once.
    if (DeferredStatRecalculationRequired) stats->RecalculateStatsInternal(this);
    m_own->interaction.wasTalkingThisFrame = IsTalking;
    // Taken after physics, so a wall that stopped the player has also stopped his slide.
    m_own->frame.lastVelocity = specRigidbody()->Velocity;
    m_own->frame.CountPlayTime();
    if (GameManager::Options()->RealtimeReflections())
        SelfRenderer()->values.SetFloat("_ReflectionYOffset", actorReflectionAdditionalOffset);

    GameManager* manager = GameManager::Instance();
    // What stands above goes on during a pause, and CountPlayTime makes its own check for one. The
    // timers below stand still.
    if (GamePause::HoldsTime() || manager->IsLoadingLevel()) return;
    m_own->frame.UpdateCombat();
    m_own->frame.UpdateRandomGuns();
    m_own->frame.CountDistance();
    m_own->frame.UpdateAnimationLibrary();
    m_own->frame.UpdateTimers();
    if (IsGhost)
        m_own->frame.UpdateGhost();
    else
        m_own->status.UpdateStatus();

    // Until the delay has run out, the map keeps the last position it was given.
    if (m_own->frame.minimapIconUpdateDelay > 0)
        m_own->frame.minimapIconUpdateDelay -= Time::DeltaTime();
    else if (FloorMap::HasInstance())
        FloorMap::Instance()->UpdatePlayerPositionExact(transform()->Position(), this);
    if (GameManager::IsLocalCoop()) m_own->death.HandleCoopSpecificTimers();
    if (manager->IsFoyer()) PlayerSignals::OnConsumablesChanged(&carriedConsumables);
}

// Scenes for tests have no statistics.
static void Count(TrackedStats stat, float amount) {
    if (GameStatsManager::HasInstance()) GameStatsManager::Instance()->RegisterStatChange(stat, amount);
}

void PlayerFrame::CountPlayTime() const {
    // One player counts for both, or a game for two would take twice its time.
    const GameManager* manager = GameManager::Instance();
    if (m_player->IsPrimaryPlayer() && !manager->IsFoyer() && !m_own.commands.newFloorNoInput && !manager->IsPaused() &&
        !Dungeon::IsGenerating && !manager->IsLoadingLevel())
        Count(TrackedStats::TIME_PLAYED, Time::UnscaledDeltaTime());
}

void PlayerFrame::CountDistance() const {
    // Distance is speed times frame time: 7 units a second over 0.02 seconds adds 0.14. A ghost's
    // way counts as flown.
    Count(m_player->IsFlying() ? TrackedStats::DISTANCE_FLOWN : TrackedStats::DISTANCE_WALKED,
          (specRigidbody()->Velocity * OrvikTime::DeltaTime()).Magnitude());
}

void PlayerFrame::UpdateCombat() {
    // The old state is swapped for the new one, so that entering combat is noticed in one frame
    // and not in each frame of the fight.
    bool wasInCombat = std::exchange(m_own.rooms.isInCombat, m_player->IsInCombat());
    if (!m_own.rooms.isInCombat || wasInCombat) return;
    if (!m_player->IsRemotePlayer()) GameManager::Instance()->LeaveMenus();
    m_player->OnEnteredCombat();
}

void PlayerFrame::UpdateRandomGuns() {
    constexpr float kBossFightTime = 20;  // with one gun
    GameManager* manager = GameManager::Instance();
    const PlayerController* other = m_player->IsPrimaryPlayer() ? nullptr : manager->GetOtherPlayer(m_player);
    // The second player takes the setting over from the first on each frame, so that both play by
    // the same rule.
    if (other) m_player->CharacterUsesRandomGuns = other->CharacterUsesRandomGuns;
    if (!m_player->CharacterUsesRandomGuns || (m_player->IsRemotePlayer() && GameNetPortal::IsMultiplayerMode()))
        return;

    m_own.guns.gunGameElapsed += OrvikTime::DeltaTime();
    const Gun* gun = m_player->CurrentGun();
    bool fightsBoss = m_player->m_currentRoom &&
                      m_player->m_currentRoom->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS &&
                      m_player->m_currentRoom->HasActiveEnemies(RoomHandler::ActiveEnemyType::All);
    // A gun is changed when its ammunition is at zero, or in a boss room with living enemies when
    // the time is over. Having no gun at all is handled apart, since some states are meant to be
    // without one.
    if ((gun && gun->CurrentAmmo() == 0) || (fightsBoss && m_own.guns.gunGameElapsed > kBossFightTime)) {
        m_player->ChangeToRandomGun();
    } else if (!gun && !m_player->IsGhost && !manager->IsFoyer() && !manager->IsLoadingLevel() &&
               manager->CurrentLevelOverrideState() != GameManager::LevelOverrideState::END_TIMES) {
        Log::Message("Changing to random gun because we don't have any gun at all!");
        m_player->ChangeToRandomGun();
    }
}

void PlayerFrame::UpdateAnimationLibrary() {
    if (m_player->characterIdentity == PlayableCharacters::Zodov) return;
    const Ref<spkSpriteAnimation>& library = spriteAnimator()->library;
    if (m_player->OverrideAnimationLibrary && m_player->OverrideAnimationLibrary != library) {
        // The original library is kept at the first override alone. When one override follows
        // another, the way back still leads to the original and not to the first override.
        if (!m_own.poses.baseAnimationLibrary) m_own.poses.baseAnimationLibrary = library;
        m_own.poses.ChangeAnimationLibrary(m_player->OverrideAnimationLibrary);
    } else if (!m_player->OverrideAnimationLibrary && m_own.poses.baseAnimationLibrary) {
        m_player->ResetOverrideAnimationLibrary();
    }
}

void PlayerFrame::UpdateTimers() {
    float deltaTime = OrvikTime::DeltaTime();
    m_player->CurrentFloorDamageCooldown = std::max(0.0f, m_player->CurrentFloorDamageCooldown - deltaTime);
    if (m_own.blanks.blankCooldownTimer > 0) {
        m_own.blanks.blankCooldownTimer = std::max(0.0f, m_own.blanks.blankCooldownTimer - deltaTime);
        // The timer is clamped to exactly zero, and the outer test keeps this from running again,
        // so a ghost feels one vibration when his blank is ready.
        if (m_own.blanks.blankCooldownTimer == 0 && m_player->IsGhost)
            m_player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
    }
    if (m_own.status.highStressTimer > 0) {
        m_own.status.highStressTimer -= deltaTime;
        // Cleared once, as the timer runs out; a mark set while no timer runs is left untouched
        // here.
        if (m_own.status.highStressTimer <= 0) healthHaver()->NextShotKills = false;
    }
}

void PlayerFrame::UpdateGhost() {
    constexpr Color kCharged(0.2f, 0.3f, 1, 1), kUncharged(0, 0, 0, 0);
    m_player->ToggleHandRenderers(false, PlayerDeath::kGhost);
    m_own.death.ClearMeters();
    m_own.death.OpenLostFight();
    // The tint shows how far the ghost's blank has recharged: none at the full cooldown, (0.1,
    // 0.15, 0.5, 0.5) halfway, and full blue at zero. The clamp holds it there if the timer
    // exceeds the cooldown.
    m_player->ChangeFlatColorOverride(Color::Lerp(
        kCharged, kUncharged, Mathf::Clamp01(m_own.blanks.blankCooldownTimer / PlayerBlanks::kCoopGhostBlankCooldown)));
}

void PlayerFrame::UpdateHud() const { PlayerSignals::OnFrame(m_player, m_own.guns.equippedGunShift); }
