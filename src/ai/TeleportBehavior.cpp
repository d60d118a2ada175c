/*
 * Runs a teleport attack as a chain of states: leaving, being gone, an optional attack meanwhile,
 * and arriving. Update starts the chain, ContinuousUpdate moves it on when an animation, the timer
 * or the nested attack ends, and SetState runs the closing step of the old state and the opening
 * step of the new one. These steps change sprite, shadow, gun, outlines and collision, and
 * EndContinuousUpdate puts them back wherever the chain stopped. The new place is chosen as the
 * arrival begins, by testing cells of a room.
 */
#include "ai/TeleportBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Footprint.h"
#include "ai/Path.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

CLASS(TeleportBehavior, BasicAttackBehavior, AttackableDuringAnimation, AvoidWalls, StayOnScreen, MinDistanceFromPlayer,
      MaxDistanceFromPlayer, GoneTime, OnlyTeleportIfPlayerUnreachable, teleportOutBulletScript, teleportInBulletScript,
      goneAttackBehavior, AllowCrossRoomTeleportation, teleportOutAnim, teleportInAnim, teleportRequiresTransparency,
      hasOutlinesDuringAnim, shadowSupport, shadowOutAnim, shadowInAnim, ManuallyDefineRoom, roomMin, roomMax);

void TeleportBehavior::Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) {
    BasicAttackBehavior::Init(gameObject, aiActor, aiShooter);
    if (goneAttackBehavior) goneAttackBehavior->Init(gameObject, aiActor, aiShooter);
}

void TeleportBehavior::SetDeltaTime(float deltaTime) {
    BasicAttackBehavior::SetDeltaTime(deltaTime);
    if (goneAttackBehavior) goneAttackBehavior->SetDeltaTime(deltaTime);
}

void TeleportBehavior::Start() {
    BasicAttackBehavior::Start();
    // Events come from whatever clip the animator plays, so the handler checks the state before it
    // acts on one.
    m_aiActor->spriteAnimator()->AnimationEventTriggered.Add<&TeleportBehavior::HandleAnimationEvent>(this);
}

void TeleportBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    DecrementTimer(m_timer);
    if (goneAttackBehavior) goneAttackBehavior->Upkeep();
}

bool TeleportBehavior::UpdateEveryFrame() const {
    // While the nested attack runs, it decides how often it needs updates; in the other states the
    // base class answers.
    bool isGoneAttacks = m_state == TeleportState::GoneBehavior && goneAttackBehavior;
    return isGoneAttacks ? goneAttackBehavior->UpdateEveryFrame() : BasicAttackBehavior::UpdateEveryFrame();
}

// Nobody's, while the last one who plays on has just left.
static const RoomHandler* RoomOfPlayers() {
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    return player ? player->CurrentRoom() : nullptr;
}

bool TeleportBehavior::IsReady() {
    // All three conditions must hold to block the attack: a path exists, it gets to its goal, and
    // the creature shares the players' room. Without a path it may teleport.
    if (OnlyTeleportIfPlayerUnreachable && m_aiActor->Path() && m_aiActor->Path()->WillReachFinalGoal &&
        m_aiActor->GetAbsoluteParentRoom() == RoomOfPlayers())
        return false;
    return BasicAttackBehavior::IsReady();
}

// --- The course of an attack ---

BehaviorResult TeleportBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    // Comes before the first state begins, since its steps already play or fade the shadow.
    UseSkill6();
    if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
    SetState(TeleportState::TeleportOut);
    m_updateEveryFrame = true;
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult TeleportBehavior::ContinuousUpdate() {
    switch (m_state) {
        case TeleportState::None: break;
        case TeleportState::TeleportOut:
            if (shadowSupport == ShadowSupport::Fade) WithAlpha();
            if (!m_aiAnimator->IsPlaying(teleportOutAnim)) SetState(TeleportState::Gone);
            break;
        case TeleportState::Gone:
            if (m_timer <= 0) SetState(TeleportState::GoneBehavior);
            break;
        case TeleportState::GoneBehavior:
            // The nested attack can't be null here: BeginState stays in GoneBehavior only if that
            // attack exists and asked to run on.
            if (goneAttackBehavior->ContinuousUpdate() != ContinuousBehaviorResult::Finished) break;
            // Ended before the state changes. EndContinuousUpdate ends the nested attack only in
            // GoneBehavior, so it isn't ended twice.
            goneAttackBehavior->EndContinuousUpdate();
            SetState(TeleportState::TeleportIn);
            break;
        case TeleportState::TeleportIn:
            if (shadowSupport == ShadowSupport::Fade) WithAlpha();
            UseSkill7();
            if (m_aiAnimator->IsPlaying(teleportInAnim)) break;
            // Entering None has no opening step, but leaving TeleportIn runs UseSkill16, which
            // makes the creature solid again and fires a script still pending.
            SetState(TeleportState::None);
            return ContinuousBehaviorResult::Finished;
    }
    return ContinuousBehaviorResult::Continue;
}

// The closing step runs while m_state is still the old state, the opening step after the change.
// BeginState may call SetState again, so it has to stay the last statement. With a GoneTime of 0
// and no nested attack, one call with Gone passes through GoneBehavior and returns in TeleportIn.
void TeleportBehavior::SetState(TeleportState state) {
    if (m_state == state) return;
    if (m_state == TeleportState::TeleportOut) UseSkill15();
    if (m_state == TeleportState::TeleportIn) UseSkill16();
    m_state = state;
    BeginState();
}

void TeleportBehavior::BeginState() {
    if (m_state == TeleportState::TeleportOut) {
        UseSkill11();
    } else if (m_state == TeleportState::TeleportIn) {
        UseSkill14();
    } else if (m_state == TeleportState::Gone) {
        // Without a waiting time UseSkill12 is skipped too, so the sprite isn't switched off
        // between leaving and arriving.
        if (GoneTime <= 0) return SetState(TeleportState::GoneBehavior);
        m_timer = GoneTime;
        UseSkill12();
    } else if (m_state == TeleportState::GoneBehavior) {
        // Started once, on entering the state. If there is no nested attack, or it has nothing to
        // continue, the arrival begins at once.
        BehaviorResult result = goneAttackBehavior ? goneAttackBehavior->Update() : BehaviorResult::Continue;
        if (result != BehaviorResult::RunContinuous && result != BehaviorResult::RunContinuousInClass)
            SetState(TeleportState::TeleportIn);
    }
}

// Can come in the middle of the chain, so it undoes the effects of all steps without asking which
// of them ran. It sets m_state directly, because SetState would run a closing step and could still
// fire a script.
void TeleportBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_blendShader.Restore(*m_aiActor);
    m_aiActor->sprite()->renderer()->SetEnabled(true);
    m_aiActor->knockbackDoer()->SetImmobile(false, "teleport");
    SetIsGone(false);
    ToggleGun(true);
    ToggleOutlines(true);
    m_shadow.SetVisible(true);
    // Has to come before m_state is reset below, as the state tells whether the nested attack is
    // still running.
    if (m_state == TeleportState::GoneBehavior && goneAttackBehavior) goneAttackBehavior->EndContinuousUpdate();
    m_aiAnimator->EndAnimationIf(teleportOutAnim);
    m_aiAnimator->EndAnimationIf(teleportInAnim);
    if (shadowSupport == ShadowSupport::Animate) m_shadow.ShowEndOf(shadowInAnim);
    if (shadowSupport == ShadowSupport::Fade) m_shadow.SetAlpha(1);
    m_state = TeleportState::None;
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void TeleportBehavior::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    const std::string& event = clip->GetFrame(frame).eventInfo;
    // m_shouldFire lets each animation fire once. A clip without a "fire" frame leaves it set, and
    // the closing step fires instead.
    if (m_shouldFire && event == "fire") {
        if (m_state == TeleportState::TeleportOut) UseSkill9();
        if (m_state == TeleportState::TeleportIn) UseSkill8();
        m_shouldFire = false;
    } else if (m_state == TeleportState::TeleportOut && event == "teleport_collider_off") {
        UseSkill10();
    }
}

// --- Steps ---

void TeleportBehavior::UseSkill6() {
    // Each step names itself to TellPeer before it acts, so a new step needs a line of its own
    // like this.
    TellPeer<&TeleportBehavior::UseSkill6>();
    m_shadow.Find(*m_aiActor);
}

void TeleportBehavior::WithAlpha() {
    TellPeer<&TeleportBehavior::WithAlpha>();
    if (!m_aiAnimator) return;
    const float progress = m_aiAnimator->CurrentClipProgress();
    // At a progress of 0.25 the shadow has an alpha of 0.75 while leaving and 0.25 while arriving.
    m_shadow.SetAlpha(m_aiAnimator->IsPlaying(teleportInAnim) ? progress : 1 - progress);
}

void TeleportBehavior::UseSkill7() {
    TellPeer<&TeleportBehavior::UseSkill7>();
    ToggleGun(false);
}

void TeleportBehavior::UseSkill8() {
    TellPeer<&TeleportBehavior::UseSkill8>();
    Fire(teleportInBulletScript);
}

void TeleportBehavior::UseSkill9() {
    TellPeer<&TeleportBehavior::UseSkill9>();
    Fire(teleportOutBulletScript);
}

void TeleportBehavior::UseSkill10() {
    TellPeer<&TeleportBehavior::UseSkill10>();
    // Matters when AttackableDuringAnimation is set; otherwise UseSkill11 has already done this.
    SetIsGone(true);
}

void TeleportBehavior::UseSkill11() {
    TellPeer<&TeleportBehavior::UseSkill11>();
    // Arms the shot for this animation; the event handler or UseSkill15 uses it up.
    m_shouldFire = !teleportOutBulletScript.IsNull();
    if (teleportRequiresTransparency) m_blendShader.Apply(*m_aiActor);
    m_aiAnimator->PlayUntilCancelled(teleportOutAnim, true);
    // Reads the length of the clip that the body has just started, so it must follow the call
    // above.
    if (shadowSupport == ShadowSupport::Animate) m_shadow.Play(shadowOutAnim, m_aiAnimator->CurrentClipLength());
    m_aiActor->knockbackDoer()->SetImmobile(true, "teleport");
    m_aiActor->ClearPath();
    if (!AttackableDuringAnimation) SetIsGone(true);
    ToggleGun(false);
    // Outlines either vanish here and return in UseSkill16, or stay during both animations and are
    // off only from UseSkill15 to UseSkill14.
    if (!hasOutlinesDuringAnim) ToggleOutlines(false);
}

void TeleportBehavior::UseSkill12() {
    TellPeer<&TeleportBehavior::UseSkill12>();
    SetIsGone(true);
    m_aiActor->sprite()->renderer()->SetEnabled(false);
}

void TeleportBehavior::UseSkill14() {
    TellPeer<&TeleportBehavior::UseSkill14>();
    m_shouldFire = !teleportInBulletScript.IsNull();
    // Moves the creature before its sprite is switched on again, so that it shows up at the new
    // place. If no cell was found, it arrives where it left.
    DoTeleport();
    m_aiAnimator->PlayUntilFinished(teleportInAnim, true);
    if (shadowSupport == ShadowSupport::Animate) m_shadow.Play(shadowInAnim, m_aiAnimator->CurrentClipLength());
    m_shadow.SetVisible(true);
    // If it can't be attacked during the animation, it stays gone until UseSkill16.
    if (AttackableDuringAnimation) SetIsGone(false);
    m_aiActor->sprite()->renderer()->SetEnabled(true);
    ToggleGun(false);
    if (hasOutlinesDuringAnim) ToggleOutlines(true);
}

void TeleportBehavior::UseSkill15() {
    TellPeer<&TeleportBehavior::UseSkill15>();
    m_shadow.SetVisible(false);
    if (hasOutlinesDuringAnim) ToggleOutlines(false);
    // Reads and clears the flag in one go, so a shot already fired by the animation isn't
    // repeated.
    if (std::exchange(m_shouldFire, false)) Fire(teleportOutBulletScript);
}

void TeleportBehavior::UseSkill16() {
    TellPeer<&TeleportBehavior::UseSkill16>();
    m_blendShader.Restore(*m_aiActor);
    if (shadowSupport == ShadowSupport::Fade) m_shadow.SetAlpha(1);
    m_aiActor->knockbackDoer()->SetImmobile(false, "teleport");
    SetIsGone(false);
    ToggleGun(true);
    if (std::exchange(m_shouldFire, false)) Fire(teleportInBulletScript);
    if (!hasOutlinesDuringAnim) ToggleOutlines(true);
}

// --- The body meanwhile ---

void TeleportBehavior::SetIsGone(bool value) const {
    m_aiActor->specRigidbody()->CollideWithOthers = !value;
    // While this is set, TargetPlayerBehavior::FindEnemy passes the creature over as well.
    m_aiActor->IsGone = value;
}

void TeleportBehavior::ToggleGun(bool value) const {
    if (m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, "TeleportBehavior");
}

void TeleportBehavior::ToggleOutlines(bool value) const {
    SpriteOutlineManager::ToggleOutlineRenderers(m_aiActor->sprite(), value);
}

void TeleportBehavior::Fire(const BulletScriptSelector& script) const {
    const AIBulletBank* bank = m_aiActor->bulletBank();
    SpawnManager::SpawnBulletScript(m_aiActor, script, {}, {}, false, bank ? bank->ActorName : std::string());
}

// --- Where to ---

void TeleportBehavior::DoTeleport() const {
    // The room may be null in either case; then no cell is found and the creature isn't moved.
    const RoomHandler* room = AllowCrossRoomTeleportation ? RoomOfPlayers() : m_aiActor->parentRoom.Get();
    IntVector2 size = m_aiActor->Clearance();
    Footprint::ScreenCells screen = Footprint::ScreenCells::Of(*m_aiActor);
    std::optional<IntVector2> cell =
        room ? room->GetRandomAvailableCell(size, m_aiActor->PathableTiles, false,
                                            [&](IntVector2 place) {
                                                return (!StayOnScreen || screen.Contain(place, size)) &&
                                                       IsPlaceGood(place);
                                            })
             : std::nullopt;
    if (!cell) return Log::Warning("TELEPORT FAILED!");
    SpeculativeRigidbody* body = m_aiActor->specRigidbody();
    // The middle of the footprint's lower edge: cell (10, 4) with a clearance of 2 by 2 gives (11,
    // 4).
    Vector2 feet(static_cast<float>(cell->x) + static_cast<float>(size.x) / 2, static_cast<float>(cell->y));
    // The position and the bottom center of the body differ, so the position is shifted by the way
    // the feet have to go. From position (5, 5) with the bottom center at (5.5, 5), feet at (11,
    // 4) give (10.5, 4).
    m_aiActor->WarpTargetPos(Vector2(m_aiActor->transform()->Position()) + feet - body->UnitBottomCenter());
}

bool TeleportBehavior::IsPlaceGood(IntVector2 cell) const {
    IntVector2 size = m_aiActor->Clearance();
    // The bounds are compared with the cell's own coordinates, so they aren't relative to the
    // room's corner. One cell of the footprint outside them rules the place out.
    auto isOutside = [this](int x, int y) { return !IsWithin(IntVector2(x, y).ToVector2(), roomMin, roomMax); };
    return !Footprint::HasTopWall(cell, size) && !(ManuallyDefineRoom && Footprint::IsAny(cell, size, isOutside)) &&
           IsDistanceGood(cell) && !(AvoidWalls && IsAtWall(cell));
}

bool TeleportBehavior::IsDistanceGood(IntVector2 cell) const {
    const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
    if (!target || (MinDistanceFromPlayer <= 0 && MaxDistanceFromPlayer <= 0)) return true;
    Vector2 size = m_aiActor->specRigidbody()->HitboxPixelCollider()->UnitDimensions();
    // Centers the hitbox across the clearance: at cell x 10, with a clearance of 2 and a hitbox
    // 1.5 wide, its left edge is at 10.25.
    Vector2 corner(static_cast<float>(cell.x) + (static_cast<float>(m_aiActor->Clearance().x) - size.x) / 2,
                   static_cast<float>(cell.y));
    auto isGood = [&](const SpeculativeRigidbody* body) {
        const PixelCollider& hitbox = *body->HitboxPixelCollider();
        float distance =
            OrvikMathCollege::AABBDistance(corner, corner + size, hitbox.UnitBottomLeft(), hitbox.UnitTopRight());
        // Distances run from box to box and both limits are inclusive. With the defaults 4 and -1,
        // a distance of 4 passes, 3.9 fails, and there is no upper limit.
        return (MinDistanceFromPlayer <= 0 || distance >= MinDistanceFromPlayer) &&
               (MaxDistanceFromPlayer <= 0 || distance <= MaxDistanceFromPlayer);
    };
    if (!isGood(target)) return false;
    GameManager* game = GameManager::Instance();
    const auto* player = As<PlayerController>(m_behaviorSpeculator->PlayerTarget());
    // The second check is only for a two-player game in which the target is a player; then the
    // other player, if alive, must be at a good distance too.
    if (!player || !game->Is2PlayerMode()) return true;
    const PlayerController* other = game->GetOtherPlayer(player);
    return !other || other->healthHaver()->IsDead() || isGood(other->specRigidbody());
}

bool TeleportBehavior::IsAtWall(IntVector2 cell) const {
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    // Widens the footprint by one cell on each side, corners included: cell (10, 4) with a
    // clearance of 2 by 2 tests x 9 to 12 and y 3 to 6.
    return Footprint::IsAny(cell - IntVector2::One(), m_aiActor->Clearance() + IntVector2(2, 2),
                            [&](int x, int y) { return floor.isWall(x, y); });
}
