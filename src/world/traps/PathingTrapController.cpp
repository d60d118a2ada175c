/*
 * Hurts or breaks what the trap's body touches, and keeps sound, sparks and animation in step with
 * its movement. The movement is read from the body's velocity and from the PathMover, whose
 * targets and indices tell where the corners are. WhenStarted finds that mover, hooks the body's
 * events and remembers the first clips and the places of the sparks, all of which the three
 * updates in EachFrame build on. Damage sets m_isBloodied, which then sways the choice of clips.
 */
#include "world/traps/PathingTrapController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "core/OrvikUtility.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Mathf.h"
#include "items/loot/Chest.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/carts/PathMover.h"

CLASS(PathingTrapController, TrapController, damage, ignoreInvulnerabilityFrames, knockbackStrength, hitsEnemies,
      enemyDamage, enemyKnockbackStrength, usesBloodyAnimation, bloodyAnimation, usesDirectionalAnimations,
      northAnimation, eastAnimation, southAnimation, westAnimation, usesDirectionalShadowAnimations, shadowAnimator,
      northShadowAnimation, eastShadowAnimation, southShadowAnimation, westShadowAnimation, pauseAnimationOnRest,
      Sparks_A, Sparks_B);

GameObject* PathingTrapController::InstantiateObject(RoomHandler* targetRoom, IntVector2 location,
                                                     bool deferConfiguration, int assignedPathIDx,
                                                     int assignedPathStartNode) {
    // Cleared ahead of the base call, so that it already holds while the base sets the trap up.
    m_markCellOccupied = false;
    return TrapController::InstantiateObject(targetRoom, location, deferConfiguration, assignedPathIDx,
                                             assignedPathStartNode);
}

void PathingTrapController::WhenStarted() {
    TrapController::WhenStarted();
    m_pathMover = GetComponent<PathMover>();
    m_parentRoom = GetAbsoluteParentRoom();
    if (specRigidbody()) {
        specRigidbody()->OnTriggerCollision.Add<&PathingTrapController::HandleTriggerCollision>(this);
        specRigidbody()->OnPathTargetReached.Add<&PathingTrapController::HandlePathTargetReached>(this);
        BreakWhatLiesHere();
    }
    // Later plays replace currentClip, so the first one is kept here for UpdateAnimation to go
    // back to.
    m_startingAnimation = spriteAnimator()->currentClip;
    if (shadowAnimator) m_startingShadowAnimation = shadowAnimator->currentClip;
    if (GameManager::Instance()->PlayerIsNearRoom(m_parentRoom)) SetIsSoundPlaying(true);
    m_isAnimating = true;
    // Must be read before the first UpdateSparks, which shifts the sparks themselves; a later
    // reading would take a shifted place for the starting one.
    if (Sparks_A) m_sparksAStartPos = Sparks_A->LocalPosition();
    if (Sparks_B) m_sparksBStartPos = Sparks_B->LocalPosition();
}

// Deals with what the body already overlaps at the start. Only minor breakables are broken;
// anything else is passed over.
void PathingTrapController::BreakWhatLiesHere() {
    PhysicsEngine::Collisions collisions;
    PhysicsEngine::Instance()->OverlapCast(specRigidbody(), &collisions, false);
    for (const auto& collision : collisions)
        if (SpeculativeRigidbody* body = collision->OtherRigidbody; body && body->minorBreakable())
            body->minorBreakable()->Break();
}

// --- What it meets ---

void PathingTrapController::HandleTriggerCollision(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    // The branches exclude one another: an ethereal player is let through and not tried as
    // anything else. With hitsEnemies off, an enemy's body goes on to the chest test.
    if (const auto* player = As<PlayerController>(body->gameActor())) {
        if (!player->IsEthereal.Value()) Damage(body, damage, knockbackStrength);
    } else if (const AIActor* enemy = body->aiActor(); hitsEnemies && enemy) {
        // Nobody wins a fight before he has come to it.
        if (enemy->HasBeenEngaged()) Damage(body, enemyDamage, enemyKnockbackStrength);
    } else if (auto* chest = body->GetComponent<Chest>();
               chest && !chest->IsBroken && !chest->TemporarilyUnopenable()) {
        chest->majorBreakable()->Break(specRigidbody()->Velocity);
    }
}

void PathingTrapController::Damage(SpeculativeRigidbody* target, float amount, float knockback) {
    // An amount of 0 turns off the push as well, not just the wound.
    if (amount <= 0) return;
    // The push points from the trap's centre to the target's, whichever way the trap is running.
    // It comes before the tests of health, so a target that has none or is invulnerable is still
    // pushed.
    if (knockback > 0 && target->knockbackDoer())
        target->knockbackDoer()->ApplySourcedKnockback(target->UnitCenter() - specRigidbody()->UnitCenter(), knockback,
                                                       gameObject());
    HealthHaver* health = target->healthHaver();
    if (!health || (!health->IsVulnerable() && !ignoreInvulnerabilityFrames)) return;
    health->ApplyDamage(amount, Vector2::Zero(), SourceName(), CoreDamageTypes::None, DamageCategory::Normal,
                        ignoreInvulnerabilityFrames);
    // The exchange stands first so that the trap is marked even when no bloody clip is set. It
    // also limits this clip to the first time damage is applied.
    if (!std::exchange(m_isBloodied, true) && usesBloodyAnimation && !bloodyAnimation.empty())
        spriteAnimator()->Play(bloodyAnimation);
}

// --- Its way ---

static constexpr const char* kSound = "Play_ENV_trap_active";

// Compares squares and so needs no root: 1e-10 stands for a speed of 0.00001, below which the trap
// counts as resting.
bool PathingTrapController::IsMoving() const { return specRigidbody()->Velocity.SqrMagnitude() >= 1e-10f; }

void PathingTrapController::EachFrame() {
    UpdateSound();
    UpdateSparks();
    UpdateAnimation();
}

void PathingTrapController::HandlePathTargetReached() {
    // The turn is heard only while the running sound is held, so a trap far from the players turns
    // silently.
    if (HeldSound::IsOn(this, kSound)) Audio::Post("Play_ENV_trap_turn", gameObject());
}

void PathingTrapController::SetIsSoundPlaying(bool isPlaying) {
    HeldSound::Keep(this, isPlaying, kSound, "Stop_ENV_trap_active");
}

void PathingTrapController::UpdateSound() {
    // With pauseAnimationOnRest off, a standing trap goes on sounding as long as a player is near.
    SetIsSoundPlaying(GameManager::Instance()->PlayerIsNearRoom(m_parentRoom) && (!pauseAnimationOnRest || IsMoving()));
}

// One spark is at each side of the trap. Within a unit of a corner they slide to where the next stretch wants them.
void PathingTrapController::UpdateSparks() {
    const SerializedPath& path = *m_pathMover->Path;
    const Vector2 place = transform()->Position();
    float toNext = (m_pathMover->GetCurrentTargetPosition() - place).Magnitude();
    float toPrevious = (m_pathMover->GetPreviousTargetPosition() - place).Magnitude();
    if (path.wrapMode != SerializedPathWrapMode::Loop) {
        // An open path has no corner at its first and last node, with four nodes 0 and 3. A
        // distance of 1 makes placeSpark leave the spark wholly at its own side there.
        auto isEnd = [&](int node) { return node == 0 || node == static_cast<int>(path.nodes.size()) - 1; };
        if (isEnd(m_pathMover->CurrentIndex())) toNext = 1;
        if (isEnd(m_pathMover->PreviousIndex())) toPrevious = 1;
    }
    // At rest there is no direction to go by, so the sparks stay where they were last put.
    if (!IsMoving()) return;
    const Vector2 velocity = specRigidbody()->Velocity;
    const bool isHorizontal = std::abs(velocity.x) > std::abs(velocity.y);
    const bool isForward = isHorizontal ? velocity.x > 0 : velocity.y > 0;
    const Vector3 a = m_sparksAStartPos, b = m_sparksBStartPos;
    // Sparks_A trails and Sparks_B leads, so they trade starting places when the trap runs back.
    // With a.x at -1 and b.x at 1, Sparks_A sits at -1 going right and at 1 going left.
    auto placeSpark = [&](Transform* spark, Vector3 ahead, Vector3 behind, Vector2 corner, float distance) {
        if (!spark) return;
        spark->gameObject()->SetActive(true);
        const Vector3 side = isForward ? ahead : behind;
        // The starting places lie along x, so on a vertical stretch their x is used as the height.
        Vector3 here = isHorizontal ? side : Vector3(0, side.x, 0);
        Vector3 beyond = isHorizontal ? Vector3(0, corner.y > place.y ? b.x : a.x, 0) : Vector3();
        if (!isHorizontal) beyond = (spark == Sparks_A ? corner.x < place.x : corner.x <= place.x) ? a : b;
        // At distance 1 or more the spark is at its side, at 0 wholly round the corner. Going
        // right with b at (1, 0) and the next corner leading up, a distance of 0.25 puts Sparks_B
        // at (0.25, 0.75).
        spark->SetLocalPosition(beyond + (here - beyond) * Mathf::Clamp01(distance));
    };
    placeSpark(Sparks_A, a, b, m_pathMover->GetPreviousSourcePosition(), toPrevious);
    placeSpark(Sparks_B, b, a, m_pathMover->GetNextTargetPosition(), toNext);
}

void PathingTrapController::UpdateAnimation() {
    if (!IsMoving()) {
        // The exchange lets each halt stop the animators once. As m_isAnimating is set at the
        // start, a trap that begins at rest is stopped too.
        if (!pauseAnimationOnRest || !std::exchange(m_isAnimating, false)) return;
        spriteAnimator()->Stop();
        if (shadowAnimator) shadowAnimator->Stop();
        return;
    }
    m_isAnimating = true;
    sprite()->UpdateZDepth();
    // The starting clips play no part from here on; the shadow is then left to PlayForDirection,
    // which has a switch of its own for it.
    if (usesDirectionalAnimations) return PlayForDirection(OrvikUtility::GetIntMajorAxis(specRigidbody()->Velocity));
    if (m_startingAnimation) PlayStained(m_startingAnimation->name);
    if (shadowAnimator && m_startingShadowAnimation) shadowAnimator->Play(m_startingShadowAnimation);
}

// Blood stays on it: each clip may have another for that, as saw_west_bloody.
void PathingTrapController::PlayStained(const std::string& clip) {
    const std::string stained = clip + "_bloody";
    // A clip without a stained twin is played as it is, so no missing name is ever asked for.
    const bool isStained = m_isBloodied && usesBloodyAnimation && spriteAnimator()->GetClipByName(stained);
    spriteAnimator()->Play(isStained ? stained : clip);
}

void PathingTrapController::PlayForDirection(IntVector2 direction) {
    auto choose = [&](const auto& north, const auto& east, const auto& south, const auto& west) {
        // North is tested first and west is what remains, so a direction of (0, 0) would give
        // west.
        return direction.y > 0 ? north : direction.x > 0 ? east : direction.y < 0 ? south : west;
    };
    PlayStained(choose(northAnimation, eastAnimation, southAnimation, westAnimation));
    if (usesDirectionalShadowAnimations && shadowAnimator)
        shadowAnimator->Play(
            choose(northShadowAnimation, eastShadowAnimation, southShadowAnimation, westShadowAnimation));
}
