/*
 * Drives a hammer that picks a player, follows them, slams down, rests and swings up again. The
 * states run from InitialDelay through PreSwing, Swing, Grounded and UpSwing to Gone, and from
 * there back to PreSwing. EachFrame counts the timer and UpdateState decides when a state ends;
 * SetState then leaves it, and BeginState starts the next. Being active is kept apart from the
 * state, so a hammer that is switched off still finishes its stroke. ConfigureOnPlacement must
 * come first, because it sets the room that the other methods use.
 */
#include "world/traps/ForgeHammerController.h"

#include "actors/HealthHaver.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "text/StringTableManager.h"
#include "view/camera/CameraController.h"
#include "world/explosions/Exploder.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/traps/CrushingBlow.h"

CLASS(ForgeHammerController, DungeonPlaceableBehaviour, TracksPlayer, DeactivateOnEnemiesCleared, ForceLeft, ForceRight,
      FlashDurationBeforeAttack, AdditionalTrackingTime, DamageToEnemies, KnockbackForcePlayers, KnockbackForceEnemies,
      InitialDelay, MinTimeBetweenAttacks, MaxTimeBetweenAttacks, MinTimeToRestOnGround, MaxTimeToRestOnGround,
      DoScreenShake, ScreenShake, Hammer_Anim_In_Left, Hammer_Anim_Out_Left, Hammer_Anim_In_Right,
      Hammer_Anim_Out_Right, HitEffectAnimator, TargetAnimator, ShadowAnimator, DoGoopOnImpact, GoopToDo,
      DoesBulletsOnImpact, BulletScript, ShootPoint);

// Parts are optional, so a missing one, or one without a renderer, is passed over.
static void SetIsShown(const OrvikBehaviour* part, bool isShown) {
    if (part && part->renderer()) part->renderer()->SetEnabled(isShown);
}

// --- When it works ---

void ForgeHammerController::SetLocalTimeScale(float timeScale) {
    // The timers and the animation take the same scale. If only one did, the clips and the waits
    // between them would drift apart.
    m_localTimeScale = spriteAnimator()->OverrideTimeScale = timeScale;
}

float ForgeHammerController::LocalDeltaTime() const { return OrvikTime::DeltaTime() * m_localTimeScale; }

void ForgeHammerController::ConfigureOnPlacement(RoomHandler* room) {
    // WhenDestroyed takes it out again, so the list keeps no hammer that is gone.
    StaticReferenceManager::AllForgeHammers.emplace_back(this);
    m_room = room;
    // In the room that is current now the hammer starts at once. In others it is set up a frame
    // later and waits for a player to enter.
    if (room->visibility() == RoomHandler::VisibilityStatus::CURRENT)
        DoRealConfigure(true);
    else
        StartRoutine(FrameDelayedConfigure());
}

Routine ForgeHammerController::FrameDelayedConfigure() {
    co_await NextFrame();
    DoRealConfigure(false);
}

void ForgeHammerController::DoRealConfigure(bool activateNow) {
    // A forced side shifts the hammer once, before its first stroke. With ForceRight, one placed
    // at (10, 5) moves to (6.4375, 4).
    if (ForceLeft || ForceRight)
        transform()->SetPosition(transform()->Position() + Vector3(ForceLeft ? -1 : -3.5625f, -1, 0));
    spriteAnimator()->AnimationEventTriggered.Add<&ForgeHammerController::HandleAnimationEvent>(this);
    m_room->Entered.Add<&ForgeHammerController::HandlePlayerEntered>(this);
    if (activateNow) Activate();
    if (DeactivateOnEnemiesCleared) m_room->OnEnemiesCleared.Add<&ForgeHammerController::Deactivate>(this);
}

// Follows after the bodies have moved, so it aims at where the player is in this frame and not in
// the last.
void ForgeHammerController::WhenStarted() {
    PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&ForgeHammerController::FollowTarget>(this);
}

void ForgeHammerController::WhenDestroyed() {
    // The engine may be gone first when everything is taken down, so it is asked for before it is
    // used. While it lives, the handler must go, or it would be called on a destroyed hammer.
    if (PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&ForgeHammerController::FollowTarget>(this);
    std::erase(StaticReferenceManager::AllForgeHammers, this);
    DungeonPlaceableBehaviour::WhenDestroyed();
}

void ForgeHammerController::Activate() {
    if (m_isActive) return;
    // A room that is already cleared gets no hammer, and one that is still to be seen is hidden.
    if (DeactivateOnEnemiesCleared && !m_room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        return ForceStop();
    m_isActive = true;
    // From Gone it begins with the initial delay. If an earlier stroke is still running, that one
    // simply goes on.
    if (m_state == HammerState::Gone) SetState(HammerState::InitialDelay);
}

// Only clears the flag, and EachFrame stops once the stroke has reached Gone. The encounter is
// counted only when the hammer was active.
void ForgeHammerController::Deactivate() {
    if (!std::exchange(m_isActive, false)) return;
    if (encounterTrackable()) GameStatsManager::Instance()->HandleEncounteredObject(encounterTrackable());
}

// Ends the stroke at once, unlike Deactivate. The parts are hidden here because SetState does
// nothing when the state is already Gone.
void ForgeHammerController::ForceStop() {
    for (const OrvikBehaviour* part :
         std::initializer_list<const OrvikBehaviour*>{TargetAnimator, HitEffectAnimator, this, ShadowAnimator})
        SetIsShown(part, false);
    specRigidbody()->SetEnabled(false);
    if (auto* bullets = ShootPoint ? ShootPoint->GetComponent<BulletScriptSource>() : nullptr) bullets->ForceStop();
    SetState(HammerState::Gone);
}

// --- Its target ---

std::vector<PlayerController*> ForgeHammerController::PlayersAround() const {
    std::vector<PlayerController*> players;
    // One cell more on each side than the room, so a player at its edge still counts. Dead players
    // do not.
    const Vector2 min = m_room->area->UnitBottomLeft() - Vector2::One();
    const Vector2 max = m_room->area->UnitTopRight() + Vector2::One();
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player && player->healthHaver()->IsAlive() && IsWithin(player->CenterPosition(), min, max))
            players.push_back(player);
    return players;
}

// As many cells from the target to the wall on each side.
bool ForgeHammerController::IsLeftWallNearer() const {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const IntVector2 cell = ToIntVector2(m_targetPlayer->CenterPosition());
    // The edge of the map ends the count just as a wall does.
    auto isOpen = [&](int x) { return data.CheckInBounds(x, cell.y) && !data.isWall(x, cell.y); };
    int left = 0, right = 0;
    while (isOpen(cell.x - left)) ++left;
    while (isOpen(cell.x + right)) ++right;
    // The target's own cell counts on both sides. In a room ten cells wide, a player in the third
    // has 3 to the left and 8 to the right, so the hammer comes from the left. A tie goes to the
    // right.
    return left < right;
}

void ForgeHammerController::ChooseTarget() {
    GameManager* game = GameManager::Instance();
    // Kept unless local coop finds living players around the room; then one of those is drawn, so
    // that nobody far away is aimed at.
    m_targetPlayer = game->GetRandomActivePlayer();
    if (GameManager::IsLocalCoop())
        if (std::vector<PlayerController*> near = PlayersAround(); !near.empty())
            m_targetPlayer = OrvikUtility::RandomElement(near);
    // ForceLeft wins if both are set, and the walls are looked at only if neither is.
    m_attackIsLeft = ForceLeft || (!ForceRight && IsLeftWallNearer());
    // From the hammer's position to the place where its head lands; FollowTarget subtracts it from
    // the target.
    m_targetOffset = {m_attackIsLeft ? 1.9375f : 4.625f, 1.9375f};
    // How long PreSwing lasts, while the marker shows where the blow will fall.
    m_timer = FlashDurationBeforeAttack;
    if (!TargetAnimator) return;
    TargetAnimator->StopAndResetFrame();
    SetIsShown(TargetAnimator, TracksPlayer);
    TargetAnimator->PlayAndDisableRenderer(m_attackIsLeft ? "hammer_left_target" : "hammer_right_target");
}

// Runs after each physics movement, but moves the hammer only in PreSwing and in the first part of
// Swing, as long as the additional tracking time lasts. After that the player can step aside.
void ForgeHammerController::FollowTarget() {
    const bool isFollowing =
        m_state == HammerState::PreSwing || (m_state == HammerState::Swing && m_additionalTrackTimer > 0);
    if (!TracksPlayer || !isFollowing || !m_targetPlayer) return;
    // Stays a cell away from the room's edges. A player 0.4 to the right of the left edge is aimed
    // at as if at 1, and a hammer from the left then stands at -0.9375.
    const Vector2 target = Clamp(m_targetPlayer->CenterPosition(), m_room->area->UnitBottomLeft() + Vector2::One(),
                                 m_room->area->UnitTopRight() - Vector2::One());
    transform()->SetPosition(OrvikUtility::QuantizeVector(target - m_targetOffset));
    if (TargetAnimator) TargetAnimator->Sprite()->UpdateZDepth();
    sprite()->UpdateZDepth();
}

// --- Its stroke ---

void ForgeHammerController::EachFrame() {
    // With nobody around, the hammer stops between two strokes. An inactive one is skipped only
    // when it is Gone, since a stroke under way still needs its updates.
    if (m_isActive && m_state == HammerState::Gone && PlayersAround().empty())
        Deactivate();
    else if (!m_isActive && m_state == HammerState::Gone)
        return;
    // Held at zero, and slowed or sped up with the local time scale. It is the clips, not this
    // timer, that end Swing and UpSwing.
    m_timer = std::max(0.0f, m_timer - LocalDeltaTime());
    UpdateState();
}

void ForgeHammerController::UpdateState() {
    auto isPlaying = [this](const std::string& left, const std::string& right) {
        return spriteAnimator()->IsPlaying(m_attackIsLeft ? left : right);
    };
    switch (m_state) {
        case HammerState::InitialDelay:
        case HammerState::Gone:
            // The first delay and the pause between strokes end alike, in a new choice of target.
            if (m_timer <= 0) SetState(HammerState::PreSwing);
            return;
        case HammerState::PreSwing:
            if (m_timer <= 0) SetState(HammerState::Swing);
            return;
        case HammerState::Swing:
            m_additionalTrackTimer -= LocalDeltaTime();
            // Lands the hammer even if the clip ends without an impact event. Usually the event
            // has changed the state before.
            if (!isPlaying(Hammer_Anim_In_Left, Hammer_Anim_In_Right)) SetState(HammerState::Grounded);
            return;
        case HammerState::Grounded:
            if (m_timer <= 0) SetState(HammerState::UpSwing);
            return;
        case HammerState::UpSwing:
            if (!isPlaying(Hammer_Anim_Out_Left, Hammer_Anim_Out_Right)) SetState(HammerState::Gone);
            return;
    }
}

void ForgeHammerController::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    // The check of the state keeps an event from another stage from causing a blow.
    if (m_state == HammerState::Swing && clip->GetFrame(frame).eventInfo == "impact") SetState(HammerState::Grounded);
}

void ForgeHammerController::SetState(HammerState newState) {
    // Asking for the present state does nothing, so a stroke has one impact even if both the event
    // and the end of the clip ask for it.
    if (m_state == newState) return;
    // The body is solid only while the hammer lies on the ground. This holds for each way out of
    // Grounded, the upward swing as well as ForceStop.
    if (m_state == HammerState::Grounded) specRigidbody()->SetEnabled(false);
    // Set before BeginState, which reads it to choose what to start.
    m_state = newState;
    BeginState();
}

void ForgeHammerController::BeginState() {
    switch (m_state) {
        case HammerState::InitialDelay:
            SetIsShown(TargetAnimator, false);
            SetIsShown(HitEffectAnimator, false);
            SetIsShown(this, false);
            m_timer = InitialDelay;
            return;
        case HammerState::PreSwing: return ChooseTarget();
        case HammerState::Swing: return BeginSwing();
        case HammerState::Grounded: return Impact();
        case HammerState::UpSwing:
            // Played on the side chosen for the stroke, which stays the same until the next
            // PreSwing.
            spriteAnimator()->Play(m_attackIsLeft ? Hammer_Anim_Out_Left : Hammer_Anim_Out_Right);
            if (ShadowAnimator)
                ShadowAnimator->PlayAndDisableRenderer(m_attackIsLeft ? "hammer_left_out_shadow"
                                                                      : "hammer_right_out_shadow");
            return;
        case HammerState::Gone:
            SetIsShown(this, false);
            // The pause before the next stroke, drawn anew each time.
            m_timer = Random::Range(MinTimeBetweenAttacks, MaxTimeBetweenAttacks);
            return;
    }
}

void ForgeHammerController::BeginSwing() {
    SetIsShown(this, true);
    spriteAnimator()->Play(m_attackIsLeft ? Hammer_Anim_In_Left : Hammer_Anim_In_Right);
    SetIsShown(ShadowAnimator, true);
    if (ShadowAnimator) ShadowAnimator->Play(m_attackIsLeft ? "hammer_left_slam_shadow" : "hammer_right_slam_shadow");
    // The height is set before the depth is updated, so that the update takes it in.
    sprite()->HeightOffGround = -2.5f;
    sprite()->UpdateZDepth();
    // Counted down in UpdateState during the swing, and read by FollowTarget.
    m_additionalTrackTimer = AdditionalTrackingTime;
}

static bool IsOutOfReach(const PlayerController& player) {
    // Two ways to be spared: a player who does not collide with others, or one for whom both of
    // the last two conditions hold.
    return !player.specRigidbody()->CollideWithOthers || (player.IsRizovOriving() && player.BrindlecrestIsBlink());
}

// Entered once per stroke through SetState. The body has to be on and its colliders moved under
// the head before Strike, the goop and the bullets use its place.
void ForgeHammerController::Impact() {
    constexpr float kBreakableRadius = 4;
    // In pixels. The two differ by 43, as do the offsets in ChooseTarget, where 4.625 - 1.9375 is
    // 2.6875 cells of 16 pixels. Change them together, or the blow lands beside the marker.
    constexpr int kLeftHead = 16, kRightHead = 59;  // where the head is in the picture
    SpeculativeRigidbody* body = specRigidbody();
    if (DoScreenShake) GameManager::Instance()->MainCameraController()->DoScreenShake(ScreenShake, body->UnitCenter());
    body->SetEnabled(true);
    // At most the first two colliders are moved, and a body with fewer is fine.
    for (size_t i = 0; i < std::min<size_t>(2, body->PixelColliders.size()); ++i) {
        body->PixelColliders[i]->ManualOffsetX = m_attackIsLeft ? kLeftHead : kRightHead;
        body->PixelColliders[i]->Regenerate(transform());
    }
    body->Reinitialize();
    // Breakables go around the marker, in a circle of 4, and only if there is a marker.
    if (TargetAnimator)
        Exploder::DoRadialMinorBreakableBreak(TargetAnimator->Sprite()->WorldCenter(), kBreakableRadius);
    SetIsShown(HitEffectAnimator, true);
    if (HitEffectAnimator)
        HitEffectAnimator->PlayAndDisableRenderer(m_attackIsLeft ? "hammer_left_slam_vfx" : "hammer_right_slam_vfx");
    CrushingBlow{DamageToEnemies, KnockbackForcePlayers, KnockbackForceEnemies,
                 StringTableManager::GetEnemiesString("#FORGE_HAMMER"), IsOutOfReach}
        .Strike(body);
    const Vector2 center = body->UnitCenter();
    // Two cells wide and two high, with its middle a quarter of a cell below the body's.
    if (DoGoopOnImpact)
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(GoopToDo)->AddGoopRect(center - Vector2(1, 1.25f),
                                                                                  center + Vector2(1, 0.75f));
    // A last stroke after the hammer was switched off still crushes, but shoots nothing.
    if (DoesBulletsOnImpact && m_isActive) ShootBullets();
    // How long Grounded lasts, and with it the time the body is in the way.
    m_timer = Random::Range(MinTimeToRestOnGround, MaxTimeToRestOnGround);
}

void ForgeHammerController::ShootBullets() {
    // The script starts where the head came down, so the point is moved there first. If that place
    // has no cell or lies in a wall, nothing is shot.
    ShootPoint->SetPosition(specRigidbody()->UnitCenter());
    const CellData* cell = GetCell(ShootPoint->Position());
    if (cell && cell->type != CellType::WALL)
        BulletScriptSource::Run(ShootPoint->gameObject(), bulletBank(), BulletScript);
}
