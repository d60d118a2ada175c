/*
 * Runs a floor trap through the states Ready, Triggered, Active and Resetting. A collision, a
 * player on the footprint, the timer or a call of Trigger ends in TriggerTrap, which lets only a
 * ready and enabled trap begin. From there SetState and BeginState start each state with its
 * animation, duration and sound, and EachFrame counts the time down and moves on. Damage is dealt
 * by touch, by footprint or at the moment of triggering, and all three ways pass through Damage.
 */
#include "world/traps/BasicTrapController.h"

#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/effects/SpriteAnimatorKiller.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

RECORD(PlaceableFootprintBuffer, left, bottom, right, top);
CLASS(BasicTrapController, TrapController, triggerMethod, triggerTimerDelay, triggerTimerDelay1, triggerTimerOffset,
      footprintBuffer, damagesFlyingPlayers, triggerOnBlank, triggerOnExplosion, animateChildren, triggerAnimName,
      triggerDelay, activeAnimName, activeVfx, activeTime, resetAnimName, resetDelay, damageMethod, damage, damageTypes,
      IgnitesGoop, LocalTimeScale);

// --- Its place and its life ---

void BasicTrapController::ConfigureOnPlacement(RoomHandler* room) {
    for (CellData* cell : CellsFrom(ToIntVector2(transform()->Position())))
        cell->cellVisualData.containsObjectSpaceStamp = cell->cellVisualData.containsWallSpaceStamp = true;
    room->ForcePreventChannels = true;
}

void BasicTrapController::WhenCreated() {
    if (specRigidbody()) specRigidbody()->OnTriggerCollision.Add<&BasicTrapController::HandleTriggerCollision>(this);
    // Its own animator is left out, since with animateChildren only the children are to move.
    if (animateChildren)
        for (spkSpriteAnimator* animator : gameObject()->GetComponentsInChildren<spkSpriteAnimator>(true))
            if (animator != spriteAnimator()) m_childrenAnimators.emplace_back(animator);
    if (triggerOnBlank || triggerOnExplosion) StaticReferenceManager::AllTriggeredTraps.emplace_back(this);
}

void BasicTrapController::WhenDestroyed() {
    // The list is shared by all traps, so this one must leave it before it is gone. If it was
    // never entered, nothing happens.
    std::erase(StaticReferenceManager::AllTriggeredTraps, this);
    TrapController::WhenDestroyed();
}

void BasicTrapController::WhenStarted() {
    m_parentRoom = GetAbsoluteParentRoom();
    FindFootprint();
    if (triggerMethod == TriggerMethod::Timer) PrepareTimer();
    for (SpriteAnimatorKiller* effect : activeVfx) {
        if (!effect) continue;
        effect->onlyDisable = true;  // it is shown again each time
        effect->Disable();
    }
    TrapController::WhenStarted();
}

// Turns cells into pixels, with both corners belonging to the box. At 16 pixels per unit, a trap
// of one cell at (2, 3) with a buffer of 2 on each side reaches from (34, 50) to (45, 61). This is
// done once at the start, so the box doesn't follow a trap that moves later.
void BasicTrapController::FindFootprint() {
    const int pixels = PhysicsEngine::Instance()->PixelsPerUnit;
    m_cachedPosition = ToIntVector2(transform()->Position());
    m_footprint.min = m_cachedPosition * pixels + IntVector2(footprintBuffer.left, footprintBuffer.bottom);
    m_footprint.max = (m_cachedPosition + IntVector2(placeableWidth, placeableHeight)) * pixels - IntVector2::One() -
                      IntVector2(footprintBuffer.right, footprintBuffer.top);
}

void BasicTrapController::PrepareTimer() {
    for (float delay : {triggerTimerDelay, triggerTimerDelay1})
        if (delay != 0) m_triggerTimerDelays.push_back(delay);
    // At least one entry is needed, because BeginState takes an element and divides by the size.
    // With a delay of 0 the trap goes off again as soon as it is ready.
    if (m_triggerTimerDelays.empty()) m_triggerTimerDelays.push_back(0);
    m_triggerTimer = triggerTimerOffset;
}

Vector2 BasicTrapController::CenterPoint() const {
    if (specRigidbody()) return specRigidbody()->UnitCenter();
    // The sum of both corners times half a pixel's width is their middle in units.
    if (triggerMethod == TriggerMethod::PlaceableFootprint)
        return Vector2(m_footprint.min + m_footprint.max) * PhysicsEngine::Instance()->HalfPixelUnitWidth();
    return transform()->Position();
}

// --- What sets it off ---

void BasicTrapController::TemporarilyDisableTrap(float disableTime) {
    // The longer time wins and they don't add up: with 3 seconds left, a call with 5 gives 5 and
    // one with 1 leaves 3. A cycle that has already begun still runs to its end.
    m_disabledTimer = std::max(m_disabledTimer, disableTime);
}

// A body without an animator counts as grounded, and one without an actor as not flying.
static bool IsOnFloor(const SpeculativeRigidbody& body) {
    return (!body.spriteAnimator() || body.spriteAnimator()->QueryGroundedFrame()) &&
           (!body.gameActor() || !body.gameActor()->IsFlying());
}

void BasicTrapController::HandleTriggerCollision(SpeculativeRigidbody* body, SpeculativeRigidbody*, CollisionData*) {
    if (!body->GetComponent<PlayerController>()) return;
    // This comes before the test for damage: with a triggerDelay of 0 the trap may be active
    // already when the next condition is read, and the same touch hurts.
    if (triggerMethod == TriggerMethod::SpecRigidbody && m_state == State::Ready && IsOnFloor(*body)) TriggerTrap(body);
    if (damageMethod == DamageMethod::SpecRigidbody && m_state == State::Active &&
        (damagesFlyingPlayers || IsOnFloor(*body)))
        Damage(body);
}

std::vector<SpeculativeRigidbody*> BasicTrapController::PlayersInFootprint() const {
    std::vector<SpeculativeRigidbody*> bodies;
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        const PixelCollider* collider =
            player && player->specRigidbody() ? player->specRigidbody()->PrimaryPixelCollider() : nullptr;
        if (collider && collider->Box().Overlaps(m_footprint)) bodies.push_back(player->specRigidbody());
    }
    return bodies;
}

// The target matters only for DamageMethod::OnTrigger. When time or Trigger sets the trap off
// there is none, and Damage then does nothing.
void BasicTrapController::TriggerTrap(SpeculativeRigidbody* target) {
    if (!CanBeTriggered()) return;
    SetState(State::Triggered);
    if (damageMethod == DamageMethod::OnTrigger) Damage(target);
}

void BasicTrapController::Damage(SpeculativeRigidbody* target) {
    HealthHaver* health = damage > 0 && target ? target->healthHaver() : nullptr;
    // While a player stays on an active trap this is reached again and again, so it is
    // IsVulnerable that decides whether another hit counts.
    if (!health || !health->IsVulnerable() || (target->gameActor() && target->gameActor()->IsFalling())) return;
    health->ApplyDamage(damage, Vector2::Zero(), SourceName(), damageTypes);
}

// --- Its states ---

void BasicTrapController::SetState(State newState) {
    if (m_state == newState) return;
    // Must be set before BeginState, which may call SetState again for a state without a duration.
    // Set afterwards, it would overwrite the later state with the earlier one.
    m_state = newState;
    BeginState(newState);
}

void BasicTrapController::PlayAnimation(const std::string& animationName) {
    if (animationName.empty()) return;
    if (!animateChildren) return spriteAnimator()->Play(animationName);
    for (spkSpriteAnimator* animator : m_childrenAnimators)
        if (animator) animator->Play(animationName);
}

void BasicTrapController::PostStateSound(const char* eventName) const {
    // Sounds need a player in the room itself, while the effects and the timers are content with
    // one near it.
    if (GameManager::Instance()->PlayerIsInRoom(m_parentRoom)) Audio::Post(eventName, gameObject());
}

// A state without a duration is over at once, so that its sound follows that of the next one.
void BasicTrapController::BeginState(State newState) {
    switch (newState) {
        case State::Ready: return;
        case State::Triggered:
            PlayAnimation(triggerAnimName);
            // Set before a possible jump to the next state, which sets its own time. With a
            // triggerDelay of 0 and an activeTime of 2 the timer thus ends at 2.
            m_stateTimer = triggerDelay;
            if (triggerMethod == TriggerMethod::Timer) {
                // Added and not assigned, so the time by which the last frame overshot isn't lost.
                // With an offset of 1 and delays of 2 and 3 the trap goes off after about 1, 3, 6
                // and 8 seconds, provided it is ready each time.
                m_triggerTimer += m_triggerTimerDelays[m_triggerTimerDelayIndex];
                m_triggerTimerDelayIndex = (m_triggerTimerDelayIndex + 1) % m_triggerTimerDelays.size();
            }
            if (triggerDelay == 0) SetState(State::Active);
            return PostStateSound("Play_ENV_trap_trigger");
        case State::Active:
            PlayAnimation(activeAnimName);
            if (GameManager::Instance()->PlayerIsNearRoom(m_parentRoom))
                for (SpriteAnimatorKiller* effect : activeVfx)
                    if (effect) effect->Restart();
            m_stateTimer = activeTime;
            if (activeTime == 0) SetState(State::Resetting);
            return PostStateSound("Play_ENV_trap_active");
        case State::Resetting:
            PlayAnimation(resetAnimName);
            m_stateTimer = resetDelay;
            if (resetDelay == 0) SetState(State::Ready);
            return PostStateSound("Play_ENV_trap_reset");
    }
}

void BasicTrapController::EachFrame() {
    // When the game is paused or nobody is near, all three timers stand still, the one that
    // disables the trap included.
    if (Time::TimeScale() == 0 || !GameManager::Instance()->PlayerIsNearRoom(m_parentRoom)) return;
    const float deltaTime = OrvikTime::DeltaTime() * LocalTimeScale;
    m_stateTimer = std::max(0.0f, m_stateTimer - deltaTime);
    // Unlike the others it may fall below 0: that is the signal to go off, and the rest is carried
    // into the next delay.
    m_triggerTimer -= deltaTime;
    m_disabledTimer = std::max(0.0f, m_disabledTimer - deltaTime);
    if (triggerMethod == TriggerMethod::Timer && m_triggerTimer < 0) TriggerTrap(nullptr);
    UpdateState();
}

void BasicTrapController::UpdateState() {
    if (m_state == State::Ready) {
        if (triggerMethod != TriggerMethod::PlaceableFootprint) return;
        const auto isTouched = [](const SpeculativeRigidbody* body) { return IsOnFloor(*body); };
        if (std::ranges::any_of(PlayersInFootprint(), isTouched)) TriggerTrap(nullptr);
        return;
    }
    if (m_state == State::Active) {
        // Happens in each frame of the active state, also in the last one, as the timer is looked
        // at only afterwards. With an activeTime of 0 the state is over before this can see it.
        if (damageMethod == DamageMethod::PlaceableFootprint)
            for (SpeculativeRigidbody* body : PlayersInFootprint())
                if (damagesFlyingPlayers || IsOnFloor(*body)) Damage(body);
        if (IgnitesGoop) DeadlyDeadlyGoopManager::IgniteGoopsCircle(sprite()->WorldCenter(), 1);
    }
    if (m_stateTimer > 0) return;
    // One step per call. States of no duration don't wait for it, because BeginState passes
    // through them itself.
    SetState(m_state == State::Triggered ? State::Active : m_state == State::Active ? State::Resetting : State::Ready);
}
