/*
 * Carries a player's roll from the wish to its end. HandleStartBrindlecrest turns a button, stick
 * or swipe into a direction, and StartBrindlecrest locks that direction and sets m_rizovOrivState.
 * HandleContinueBrindlecrest takes the state from PreRollDelay through InAir to OnGround, while
 * GetBrindlecrestSpeed makes a speed out of m_rizovOrivTimer. The collision methods let the player
 * pass through or hurt what he rolls into, once per enemy and roll. ClearBrindlecrestState resets
 * state, depth and slide, and the other peer is told of start and stop. Where BrindlecrestIsBlink
 * holds, a blink takes the place of the roll.
 */
#include "actors/AIActor.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "bosses/enemies/FreezeOnDeath.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/PitEdge.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/input/TouchStickControl.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/TouchButtonExtend.h"
#include "items/BasicStatPickup.h"
#include "items/passive/BlinkPassiveItem.h"
#include "items/passive/RollChangingItem.h"
#include "items/passive/WingsItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/PlayerEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerScreen.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/carts/MineCartController.h"
#include "world/traps/SlideSurface.h"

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
    // In a dungeon with IsEndTimes the item has no say and the player rolls as usual. Without a
    // dungeon the item alone decides.
    return !(dungeon && dungeon->IsEndTimes) && PassiveItem::IsFlagSetForCharacter(this, ClassInfoOf<BlinkPassiveItem>);
}

bool PlayerRoll::KeepChargingDuringRoll() const {
    return m_player->IsRizovOriving() && m_player->CurrentGun() && m_player->CurrentGun()->HasChargedProjectileReady();
}

float PlayerRoll::RememberUntil() const {
    constexpr float kMemory = 0.3f;
    // A wish made during a roll outlasts it. With 0.2 seconds of the roll left it is kept for 0.2
    // + 0.3 = 0.5 seconds, and without a roll for 0.3.
    const float rest =
        m_player->IsRizovOriving() ? m_player->rollStats.GetModifiedTime(m_player) - m_player->m_rizovOrivTimer : 0;
    return Time::UnscaledTime() + rest + kMemory;
}

bool PlayerController::QueryGroundedFrame() const {
    constexpr float kInTheAir = 5 / 9.0f;  // of the roll
    // In a roll of 0.9 seconds the first 0.5 count as in the air, whatever the clip's frame says.
    // After that the frame decides.
    if (IsRizovOriving() && m_rizovOrivTimer < rollStats.GetModifiedTime(this) * kInTheAir) return false;
    return spriteAnimator()->QueryGroundedFrame();
}

// --- The wish to roll ---

bool PlayerRoll::IsRollInputDirectionValueValid(float limit) const {
    // Aiming and shooting come first: while either is held, the stick's direction doesn't count as
    // a roll.
    if (m_player->m_activeActions->Aim.IsPressed() || m_player->m_activeActions->ShootAction.IsPressed()) return false;
    // The limit is held against the squared length. A limit of 0.8 thus asks for a push of about
    // 0.89, and 0.02 for one of about 0.14.
    return rollStickDirection.SqrMagnitude() >= limit;
}

// Whoever only lets go of the button doesn't roll.
static bool IsSwipedOffFire(const PlayerController& player, const TombrelActions& actions) {
    const InputManagerEx* touch = InputManagerEx::UsedBy(player);
    return touch && InputManagerEx::IsShootRoll() && !InputManagerEx::IsManualFire() &&
           actions.ShootAction.WasReleased() && touch->FireBtnControl->GetTouchReleaseCanRoll();
}

// Only asks and uses up nothing; the press is consumed in ReadRollDirection. A button counts for
// as long as it is held, a touch only in the frame in which it is released.
bool PlayerController::IsBrindlecrestInputValid(TombrelActions* activeActions) const {
    constexpr float kClear = 0.8f;
    if (InputManagerEx::RollsByButton(*this) && activeActions->BrindlecrestAction.IsPressed()) return true;
    if (!InputManagerEx::UsedBy(*this)) return false;
    return IsSwipedOffFire(*this, *activeActions) ||
           (InputManagerEx::IsUseRollStickMode() && activeActions->Roll.WasReleased() &&
            m_own->roll.IsRollInputDirectionValueValid(kClear)) ||
           (InputManagerEx::IsUseRollSwipeScreenMode() && activeActions->Roll3.WasReleased() &&
            m_own->roll.IsRollInputDirectionValueValid(kClear));
}

Vector2 PlayerRoll::StickRollDirection() const {
    const MagnetAngles& magnets = OrvikInput::MagnetAngles();
    return m_player->AdjustInputVector(rollStickDirection, magnets.movementCardinal, magnets.movementOrdinal)
        .Normalized();
}

// Whoever lets go of his direction in the moment in which he rolls still means it, unless another one follows at once.
// So does whoever presses again while he rolls, and lets go before the next roll begins, but not if he falls meanwhile.
Vector2 PlayerRoll::DirectionMeant(Vector2 moveDirection) {
    // An example: he lets go of right at 10.00 and presses at 10.05. That is less than kJustNow
    // ago, so rollsOnAt becomes 10.085. If no direction has come by then, right is returned and he
    // rolls that way; if one comes sooner, it clears rollsOnAt and is returned itself.
    constexpr float kJustNow = 0.1f, kAtOnce = 0.035f, kLongAgo = 0.3f;
    constexpr float kWalk = 0.5f;  // less is a stick that swings back
    const float now = Time::UnscaledTime();
    const bool isRolling = m_player->IsRizovOriving(), isWalking = moveDirection.Magnitude() > kWalk;
    if (isWalking) lastWalkDirection = moveDirection;
    // A roll keeps the time fresh as well. So a press in the middle of a roll counts as just now,
    // and its rollsOnAt stays valid for up to 0.3 seconds after the roll.
    if (isWalking || isRolling) lastWalkTime = now;
    const bool mayWalk = m_player->CurrentInputState() != PlayerInputState::NoMovement;
    const bool isPressed = mayWalk && m_player->m_activeActions->BrindlecrestAction.WasPressed();
    // A direction held during the roll doesn't end the wait, only one held after it, which then is
    // the direction used.
    const bool isOver = (moveDirection != Vector2() && !isRolling) || now - lastWalkTime > kLongAgo;
    if (isOver || !mayWalk || isPressed) rollsOnAt.reset();
    // A press with a direction, outside a roll, needs no memory, as moveDirection is returned as
    // it is.
    if (isPressed && (moveDirection == Vector2() || isRolling)) {
        if (now - lastWalkTime < kJustNow)
            rollsOnAt = now + kAtOnce;
        else
            ScuffFeet();
    }
    return rollsOnAt && now >= *rollsOnAt ? lastWalkDirection : moveDirection;
}

// The button and the direction are pressed at once, which is never the same frame: the press waits for its direction.
std::optional<Vector2> PlayerRoll::ReadRollDirection(Vector2 moveDirection) {
    OrvikInput* input = OrvikInput::GetInstanceForPlayer(m_player->PlayerIDX);
    const Vector2 direction = DirectionMeant(moveDirection);
    // Without a direction the press is left unconsumed, so a later frame can still join the two.
    // It is consumed only when it is used, which keeps one press from starting two rolls.
    if (InputManagerEx::RollsByButton(*m_player) && direction != Vector2() &&
        input->GetButtonDown(ActionType::Brindlecrest)) {
        input->ConsumeButtonDown(ActionType::Brindlecrest);
        return direction;
    }
    if (std::optional<Vector2> flicked = ReadTouchRollDirection()) return flicked;
    // The exchange spends the remembered flick whether or not it is still in time, so it can start
    // one roll at most. At 0, the resting value, nothing is remembered.
    if (Time::UnscaledTime() >= std::exchange(flickCountsUntil, 0.0f)) return {};
    return flickedDirection;
}

// It waits for the end of the roll as long as the press of a button does.
void PlayerRoll::RememberFlick() {
    constexpr float kMemory = 0.3f;
    const std::optional<Vector2> flicked = ReadTouchRollDirection();
    if (!flicked) return;
    flickedDirection = *flicked;
    flickCountsUntil = Time::UnscaledTime() + kMemory;
}

// Whoever stands still sees and hears that his feet wait for a direction, and that his gun isn't empty.
void PlayerRoll::ScuffFeet() {
    m_own.poses.ShakeHead();
    Audio::Post("Play_CHR_roll_wait_01", m_player->gameObject());
    if (const Dungeon* dungeon = GameManager::Instance()->Dungeon())
        dungeon->dungeonDustups.InstantiateLandDustup(m_player->SpriteBottomCenter());
}

// Each way of touch counts only in the frame of its release. A result that isn't used at once is
// gone, which is why RememberFlick stores it while a roll can't start.
std::optional<Vector2> PlayerRoll::ReadTouchRollDirection() {
    const TombrelActions& actions = *m_player->m_activeActions;
    InputManagerEx* touch = InputManagerEx::UsedBy(*m_player);
    if (!touch) return {};
    // A light push is enough here, while IsBrindlecrestInputValid asks for 0.8 of the same stick.
    if (InputManagerEx::IsUseRollStickMode() && actions.Roll.WasReleased() && IsRollInputDirectionValueValid(0.02f))
        return StickRollDirection();
    if (InputManagerEx::IsUseRollSwipeScreenMode() && actions.Roll3.WasReleased() &&
        IsRollInputDirectionValueValid(0.8f)) {
        touch->ShowSlipMark(touch->RollSwipeControl->touchStartPos, touch->RollSwipeControl->touchEndPos);
        return StickRollDirection();
    }
    if (IsSwipedOffFire(*m_player, actions)) {
        auto [start, end] = touch->FireBtnControl->GetTouchStartEndPos();
        touch->ShowSlipMark(start, end);
        return StickRollDirection();
    }
    return {};
}

// Boots add rolls in the air.
bool PlayerRoll::CheckBrindlecrestDepth() const {
    bool isBlink = m_player->BrindlecrestIsBlink();
    // From a slide he may roll whatever the depth, but not in a shop, in the tutorial or without a
    // room.
    if (isSlidingOverSurface && !isBlink)
        return m_player->m_currentRoom && !m_player->m_currentRoom->IsShop && !IsInTutorial();
    int limit = 1;
    if (!isBlink && PassiveItem::IsFlagSetForCharacter(m_player, ClassInfoOf<PegasusBootsItem>))
        limit = m_player->HasActiveBonusSynergy(CustomSynergyType::TRIPLE_JUMP) ? 3 : 2;
    // Outside a roll the depth doesn't matter. With boots the limit is 2: the first roll makes the
    // depth 1, a second may start in the air and makes it 2, and a third is refused.
    return !m_player->IsRizovOriving() || currentBrindlecrestDepth < limit;
}

bool PlayerRoll::HandleStartBrindlecrest(Vector2 moveDirection) {
    if (m_player->IsGhost) return false;
    handleBrindlecrestStartThisFrame = true;
    if (m_player->WasPausedThisFrame) return false;
    // No roll can start now, but the input is still read so that a press or flick made during this
    // one counts for the next. The direction that comes back isn't needed; what matters is what
    // the call remembers.
    if (!CheckBrindlecrestDepth() || m_player->m_rizovOrivState == RizovOrivState::AdditionalDelay) {
        DirectionMeant(moveDirection);  // by a press for the next roll
        RememberFlick();
        return false;
    }
    // Has to come before HandleStartBlink, so that a new blink starts from the plain distance.
    m_player->rollStats.blinkDistanceMultiplier = 1;
    if (m_player->IsFlying() && !m_player->CanBrindlecrestWhileFlying()) return false;
    if (m_player->BrindlecrestIsBlink()) return HandleStartBlink(moveDirection);
    std::optional<Vector2> direction = ReadRollDirection(moveDirection);
    if (!direction) return false;
    AnnounceRoll();
    return m_player->StartBrindlecrest(*direction);
}

void PlayerRoll::AnnounceRoll() {
    m_player->DidUnstealthyAction();
    if (IsInTutorial()) GameManager::BroadcastRoomTalkDoerFsmEvent("playerBrindlecrest");
}

// --- The roll ---

static const PlayerEvent<Vector2> s_startRoll({2718872102, 1363799383},
                                              &PlayerController::RemotePlayerStartBrindlecrest);
static const PlayerEvent<> s_stopRoll({2930747751, 3107448345}, &PlayerController::RemotePlayerStopBrindlecrest);

// Returns whether a roll or blink has begun. A zero direction, a used-up depth or flying without
// leave to roll refuse it before anything has changed.
bool PlayerController::StartBrindlecrest(Vector2 direction, bool isMinecartEvacuate) {
    if (direction == Vector2() || !m_own->roll.CheckBrindlecrestDepth() ||
        (IsFlying() && !CanBrindlecrestWhileFlying()))
        return false;
    if (BrindlecrestIsBlink()) {
        // Only the way counts, not the length of the direction: (0, 2) with a distance of 5 leads
        // 5 units up.
        BlinkToPoint(specRigidbody()->UnitCenter() + direction.Normalized() * rollStats.GetModifiedDistance(this));
        return IsRizovOriving();
    }
    OnPreBrindlecrest(this);
    // Asked after OnPreBrindlecrest, because whoever listens there may have made the player
    // stationary.
    if (IsStationary.Value()) return false;
    // Must be set before BeginRollState, which hands this direction to the listeners of
    // OnRollStarted.
    lockedBrindlecrestDirection = direction;
    m_own->roll.rollStickDirection = {};
    m_own->roll.lastWalkDirection = direction;
    // A wish still waiting from before would otherwise start one more roll after this one.
    m_own->roll.rollsOnAt.reset();
    spriteAnimator()->Stop();
    // The state has to stand before the animation is asked for: with a delay ahead,
    // PlayBrindlecrestAnimation does nothing, and HandleContinueBrindlecrest calls it again when
    // the delay is over.
    m_own->roll.BeginRollState(rollStats.hasPreDodgeDelay ? RizovOrivState::PreRollDelay : RizovOrivState::InAir);
    PlayBrindlecrestAnimation(direction);
    Gun* gun = CurrentGun();
    if (gun) gun->HandleRizovoriv(rollStats.GetModifiedTime(this));
    // A gun with a dodge animation of its own stays visible and plays it.
    if (!gun || gun->dodgeAnimation.empty()) ToggleGunRenderers(false, PlayerRoll::kRoll);
    ToggleHandRenderers(false, PlayerRoll::kRoll);
    m_own->roll.CoolDownByRolling();
    s_startRoll.Tell(this, direction);
    bool rollsByTouch = InputManagerEx::UsedBy(*this) &&
                        (InputManagerEx::IsUseRollStickMode() || InputManagerEx::IsUseRollSwipeScreenMode());
    // ForceStartBrindlecrest passes true for isMinecartEvacuate, and then the cart isn't left from
    // here.
    if (!isMinecartEvacuate && IsInMinecart() && rollsByTouch) {
        Log::Message("摇杆翻滚时强制撤离矿车");
        currentMineCart->Evacuate();
    }
    return true;
}

// A roll begun in the air comes through here too: the timer starts again, the depth grows by one,
// and enemies hit by the roll before can be hit again.
void PlayerRoll::BeginRollState(RizovOrivState state) {
    if (knockbackDoer()) knockbackDoer()->ClearContinuousKnockbacks();
    rollDamagedEnemies.clear();
    m_player->m_rizovOrivTimer = 0;
    m_player->m_rizovOrivState = state;
    ++currentBrindlecrestDepth;
    if (!m_player->BrindlecrestIsBlink()) Audio::Post("Play_CHR_dodge_roll_01", gameObject());
    m_player->OnRollStarted(m_player, m_player->lockedBrindlecrestDirection);
}

void PlayerRoll::CoolDownByRolling() {
    constexpr float kRelief = 0.5f;
    if (m_player->CurrentFireMeterValue <= 0) return;
    // A meter of 0.8 falls to 0.3 with one roll and to 0 with the next, which puts the fire out.
    // As max gives exactly 0, the comparison below is exact.
    m_player->CurrentFireMeterValue = std::max(0.0f, m_player->CurrentFireMeterValue - kRelief);
    if (m_player->CurrentFireMeterValue == 0) m_player->SetIsOnFire(false);
}

void PlayerController::ForceStartBrindlecrest() {
    if (IsRemotePlayer()) return;  // his own peer tells of his rolls
    const MagnetAngles& magnets = OrvikInput::MagnetAngles();
    bool rollsByTouch = InputManagerEx::UsedBy(*this) &&
                        (InputManagerEx::IsUseRollStickMode() || InputManagerEx::IsUseRollSwipeScreenMode());
    // The stick must be read before the call, as StartBrindlecrest empties rollStickDirection.
    StartBrindlecrest(rollsByTouch ? m_own->roll.StickRollDirection()
                                   : AdjustInputVector(m_activeActions->Move.Value(), magnets.movementCardinal,
                                                       magnets.movementOrdinal),
                      true);
}

void PlayerController::ForceStopBrindlecrest() {
    m_handlingQueuedAnimation = false;
    // The timer is put at the full roll time, where a finished roll would have it.
    m_rizovOrivTimer = rollStats.GetModifiedTime(this);
    ClearBrindlecrestState();
    previousMineCart = nullptr;
    m_own->roll.ShowHands();
}

void PlayerRoll::ShowHands() { m_own.hands.ToggleWithGun(true, kRoll); }

void PlayerController::ClearBrindlecrestState() {
    // This has to be asked before the state is reset below. A blink cut short must give back what
    // it took, or he would stay ethereal and unseen, with the camera held.
    if (m_rizovOrivState == RizovOrivState::Blink) {  // it doesn't arrive
        IsEthereal.RemoveOverride(PlayerRoll::kBlink);
        SetIsVisible(true);
        m_own->roll.HoldCamera(false);
        m_own->roll.ClearBlinkShadow();
    }
    m_rizovOrivState = RizovOrivState::None;
    m_own->roll.currentBrindlecrestDepth = 0;
    m_own->roll.isSlidingOverSurface = m_own->roll.hasFiredWhileSliding = false;
    TablesDamagedThisSlide.clear();
    m_own->interaction.leapInteractables.clear();
    // The end of its clip shows his hands, unless a death or a rope has cut that off.
    const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
    if (!clip || clip->name.find("dodge") == std::string::npos) m_own->roll.ShowHands();
    // Told at the end of every roll cleared here, so that the partner's copy stops too.
    s_stopRoll.Tell(this);
}

void PlayerRoll::HandleContinueBrindlecrest() {
    m_player->m_rizovOrivTimer += OrvikTime::DeltaTime();
    if (IsInTutorial() && GameManager::Instance()->Dungeon()->CellIsPit(specRigidbody()->UnitCenter()))
        GameManager::BroadcastRoomTalkDoerFsmEvent("playerBrindlecrestOverPit");
    if (m_player->m_rizovOrivState == RizovOrivState::PreRollDelay) {
        if (m_player->m_rizovOrivTimer <= m_player->rollStats.preDodgeDelay) return;
        m_player->m_rizovOrivState = RizovOrivState::InAir;
        m_player->PlayBrindlecrestAnimation(m_player->lockedBrindlecrestDirection);
        // The delay doesn't count as part of the roll. Starting at one frame's time instead of 0
        // makes GetBrindlecrestSpeed, which looks one frame back, begin at the very start of the
        // curve.
        m_player->m_rizovOrivTimer = OrvikTime::DeltaTime();
    } else if (m_player->m_rizovOrivState == RizovOrivState::InAir) {
        bool wasSliding = isSlidingOverSurface;
        if (wasSliding) ContinueSlide();
        if (isSlidingOverSurface) return;
        const spkSpriteAnimationClip* clip = spriteAnimator()->currentClip;
        bool isRollClip = clip && clip->name.find("dodge") != std::string::npos;
        // A roll whose clip isn't a dodge clip has no frame to wait for and lands at once. That is
        // also how it goes after a slide, whose clips are named slide.
        if ((!m_player->BrindlecrestIsBlink() && !isRollClip) || m_player->QueryGroundedFrame()) {
            m_player->m_rizovOrivState = RizovOrivState::OnGround;
            m_player->DoVibration(Vibration::Time::Quick, Vibration::Strength::UltraLight);
        }
        // What follows is only for the frame in which a slide ends. The timer jumps to the full
        // time, so that he doesn't roll on behind the table.
        if (!wasSliding) return;
        hasFiredWhileSliding = false;
        m_player->TablesDamagedThisSlide.clear();
        m_player->m_rizovOrivTimer = m_player->rollStats.GetModifiedTime(m_player);
        ShowHands();
        m_player->m_handlingQueuedAnimation = false;
    } else if (m_player->m_rizovOrivState == RizovOrivState::Blink) {
        if (!shownElsewhere) return;
        Vector2 center = specRigidbody()->UnitCenter();
        // The shadow goes in a straight line from where he stands to the goal; at half the time it
        // is halfway. The difference of the two centers is added so that it is placed by the same
        // point as the player.
        shownElsewhere->place =
            m_player->CenterPosition() - center +
            Vector2::Lerp(center, cachedBlinkPosition,
                          m_player->m_rizovOrivTimer / m_player->rollStats.GetModifiedTime(m_player));
    }
}

// Over a table the roll lasts as long as the table does.
void PlayerRoll::ContinueSlide() {
    if (hasFiredWhileSliding) m_player->ToggleGunRenderers(true, kRoll);
    // Takes back what HandleContinueBrindlecrest has just added, so the timer stands still for as
    // long as he slides.
    m_player->m_rizovOrivTimer -= OrvikTime::DeltaTime();
    // Up or down goes before sideways: (1, 0.2) already gives slide_up, and only a y from -0.1 to
    // 0.1 gives slide_right.
    std::string clip = m_player->lockedBrindlecrestDirection.y < -0.1f  ? "slide_down"
                       : m_player->lockedBrindlecrestDirection.y > 0.1f ? "slide_up"
                                                                        : "slide_right";
    clip = m_player->ArmorClip(clip);
    if (spriteAnimator()->GetClipByName(clip) && !spriteAnimator()->IsPlaying(clip)) spriteAnimator()->Play(clip);
    isSlidingOverSurface = IsOverSlideSurface();
}

bool PlayerRoll::IsOverSlideSurface() {
    for (SpeculativeRigidbody* body : PhysicsEngine::Instance()->GetOverlappingRigidbodies(specRigidbody())) {
        // A player who has almost stopped on something breakable breaks it, so he can't come to
        // rest on top of it.
        if (specRigidbody()->Velocity.Magnitude() < 1 && body->majorBreakable())
            body->majorBreakable()->Break({}, true);
        if (body->GetComponent<SlideSurface>()) return true;
    }
    return false;
}

// The steps add up to the curve's whole way, however long the frames are.
float PlayerRoll::GetBrindlecrestSpeed() const {
    float deltaTime = OrvikTime::DeltaTime();
    // A frame without time would divide by zero below, and during the delay he doesn't move yet.
    if (m_player->m_rizovOrivState == RizovOrivState::PreRollDelay || deltaTime <= 0) return 0;
    float rollTime = m_player->rollStats.GetModifiedTime(m_player);
    auto progress = [&](float timer) {
        return Mathf::Clamp01(m_player->rollStats.speed.Evaluate(Mathf::Clamp01(timer / rollTime)));
    };
    // The share of the curve passed in this frame, times the distance, over the frame's time. From
    // 0.4 to 0.5 of a distance of 6 in 0.05 seconds makes 0.6 / 0.05 = 12 units per second.
    // Clamping the timer keeps the last step from going past the end.
    return (progress(m_player->m_rizovOrivTimer) - progress(m_player->m_rizovOrivTimer - deltaTime)) *
           m_player->rollStats.GetModifiedDistance(m_player) / deltaTime;
}

void PlayerController::PlayBrindlecrestAnimation(Vector2 direction) {
    if (m_rizovOrivState == RizovOrivState::PreRollDelay) return;
    direction = direction.Normalized();
    // Straight down gives dodge and straight up dodge_bw; anything with a sideways part of 0.1 or
    // more gives dodge_left, and with _bw if it also goes up.
    std::string name = std::abs(direction.x) >= 0.1f ? "dodge_left" : "dodge";
    if (direction.y > 0.1f) name += "_bw";
    name = ArmorClip(name);

    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (m_own->looks.isVisible.Value() && CustomBrindlecrestEffect) {
        SpawnManager::SpawnVFX(CustomBrindlecrestEffect, SpriteBottomCenter());
    } else if (m_own->looks.isVisible.Value() && dungeon) {
        // Tiny leftovers of normalizing become a true 0, so that a straight roll gives the dust a
        // straight direction.
        auto clean = [](float value) { return std::abs(value) < 0.01f ? 0 : value; };
        dungeon->dungeonDustups.InstantiateDodgeDustup({clean(direction.x), clean(direction.y)}, SpriteBottomCenter());
    }
    spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(name);
    if (!clip) return;
    // The clip is stretched to the length of the roll: 9 frames in 0.45 seconds play at 20 frames
    // per second.
    spriteAnimator()->Play(clip, 0, static_cast<float>(clip->frames.size()) / rollStats.GetModifiedTime(this));
    m_handlingQueuedAnimation = true;
}

void PlayerRoll::HandlePostBrindlecrestTimer() {
    if (postBrindlecrestGunTimer <= 0) return;
    postBrindlecrestGunTimer -= OrvikTime::DeltaTime();
    // Passed only in the frame in which the timer runs out; from the next one on, the check at the
    // top returns. The hands and gun thus come back once.
    if (postBrindlecrestGunTimer > 0) return;
    m_own.hands.ToggleWithGun(true, kAfterRoll);
}

// --- What the roll meets ---

void PlayerController::OnPreRigidbodyCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                               SpeculativeRigidbody* otherRigidbody,
                                               PixelCollider* otherPixelCollider) {
    if (!otherRigidbody) return;
    Projectile* projectile = otherRigidbody->projectile();
    AIActor* enemy = otherRigidbody->aiActor();
    bool isBlinking = IsRizovOriving() && BrindlecrestIsBlink();
    // A blinking player passes through everything but doors.
    if (isBlinking && (projectile || !otherRigidbody->GetComponent<DungeonDoorController>()))
        PhysicsEngine::SkipCollision = true;
    if (IsGhost && enemy) PhysicsEngine::SkipCollision = true;
    if (!IsRizovOriving()) return;
    // Told for each shot he meets while rolling, a blink included, before the enemy is looked at.
    if (projectile) OnDodgedProjectile(projectile);
    if (!enemy || isBlinking) return;

    const auto* freezer = enemy->GetComponent<FreezeOnDeath>();
    HealthHaver* health = enemy->healthHaver();
    if ((freezer && freezer->IsDeathFrozen) || !health) return;
    float rollDamage = stats->rollDamage * stats->GetStatValue(PlayerStats::StatType::BrindlecrestDamage);
    if (health->IsDead()) {
        // The body of a dead enemy doesn't stop the roll.
        PhysicsEngine::SkipCollision = true;
    } else if (!m_own->roll.WasHitByThisRoll(enemy) && health->GetCurrentHealth() < rollDamage &&
               health->CanCurrentlyBeKilled()) {
        ApplyRollDamage(enemy);
        PhysicsEngine::SkipCollision = true;
    } else if (enemy->IsFrozen) {
        if (m_own->roll.KillFrozenEnemy(enemy))
            PhysicsEngine::SkipCollision = true;
        else if (enemy->knockbackDoer())
            enemy->knockbackDoer()->ApplyKnockback(lockedBrindlecrestDirection, 5);
    }
}

// One that its thawing would kill breaks at once.
bool PlayerRoll::KillFrozenEnemy(AIActor* enemy) {
    HealthHaver* health = enemy->healthHaver();
    const auto* frost = As<GameActorFreezeEffect>(enemy->GetEffect(EffectResistanceType::Freeze));
    // With a share of 0.25 and a maximum health of 40 the thawing costs 10, so he breaks at 10
    // health or less. Without a freeze effect the damage is 0, and whoever has health left stays
    // whole.
    float damage = frost ? frost->UnfreezeDamagePercent * health->GetMaxHealth() : 0;
    if (damage < health->GetCurrentHealth() || !health->CanCurrentlyBeKilled()) return false;
    health->ApplyDamage(damage, m_player->lockedBrindlecrestDirection, "RIZOVORIV OF AWESOME", CoreDamageTypes::None,
                        DamageCategory::Collision, true);
    if (PlatformInterface* platform = GameManager::Instance()->platformInterface)
        platform->AchievementUnlock(Achievement::KILL_FROZEN_ENEMY_WITH_ROLL);
    return true;
}

bool PlayerRoll::WasHitByThisRoll(const AIActor* enemy) const {
    // The list is emptied by BeginRollState, so it speaks only of the roll that began last.
    return std::ranges::any_of(rollDamagedEnemies, [&](const Ref<AIActor>& hit) { return hit == enemy; });
}

void PlayerController::ApplyRollDamage(AIActor* actor) {
    if (m_own->roll.WasHitByThisRoll(actor)) return;
    HealthHaver* health = actor->healthHaver();
    // The roll's own way of dying is lent only if no other is set, as the end of this method
    // clears the field and would wipe out a foreign one.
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
    // From here on WasHitByThisRoll is true for him, and a second touch in the same roll does no
    // more damage.
    m_own->roll.rollDamagedEnemies.push_back(actor);
    OnRolledIntoEnemy(this, actor);
    // If he survived the hit, a later death from something else shows his usual animation again.
    if (hasRollDeath) health->overrideDeathAnimation.clear();
}

// A roll that lands before a pit stops at its edge.
void PlayerController::RollPitMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                 IntVector2 pixelOffset, bool& validLocation) {
    // In the air he may cross the edge. A step that something else has already forbidden stays
    // forbidden, as this only ever turns validLocation to false.
    if (!validLocation || m_rizovOrivState != RizovOrivState::OnGround || IsFlying()) return;
    if (PitEdge::IsCrossedBy(*body->PrimaryPixelCollider(), prevPixelOffset, pixelOffset)) validLocation = false;
}

// --- What others ask ---

bool PlayerController::IsSlidingOverSurface() const { return m_own->roll.isSlidingOverSurface; }
void PlayerController::SetIsSlidingOverSurface(bool value) {
    // The exchange gives the old value, so the sound is heard only when a slide begins and not
    // when true is set again.
    if (!std::exchange(m_own->roll.isSlidingOverSurface, value) && value)
        Audio::Post("Play_CHR_slide_01", gameObject());
}
