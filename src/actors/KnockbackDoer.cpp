/*
 * Turns the pushes on an actor into a velocity each frame and writes it to the player, reaper or
 * enemy on the same object. The Apply overloads all end in one list of fading pushes, the
 * continuous calls in a second list addressed by number; EachFrame ages the first, sums both and
 * passes the result on. Immutable pushes are summed apart, so neither immobility nor
 * knockbackMultiplier weakens them once they run. Immobility also refuses new fading pushes, and a
 * collision rewrites the running ones of a dead body.
 */
#include "actors/KnockbackDoer.h"

#include "actors/AIActor.h"
#include "actors/ActiveKnockbackData.h"
#include "actors/HealthHaver.h"
#include "bosses/enemies/SuperReaperController.h"
#include "core/OrvikTime.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

CLASS(KnockbackDoer, OrvikBehaviour, weight, deathMultiplier, knockbackWhileReflecting, shouldBounce, collisionDecay,
      knockbackMultiplier, timeScalar);
KnockbackDoer* OrvikBehaviour::knockbackDoer() const { return Sibling(&OrvikCache::knockbackDoer); }

void KnockbackDoer::WhenCreated() {
    m_player = GetComponent<PlayerController>();
    m_reaper = GetComponent<SuperReaperController>();
}

void KnockbackDoer::WhenStarted() {
    if (specRigidbody()) specRigidbody()->OnCollision.Add<&KnockbackDoer::HandleCollision>(this);
}

void KnockbackDoer::EachFrame() {
    Vector2 immutableVelocity;
    // Both lists are worked through even while the actor is immobile, so pushes fade meanwhile and
    // don't resume at their old strength.
    Vector2 velocity = AgeKnockbacks(immutableVelocity) + SumContinuousKnockbacks();
    velocity = m_isImmobile.Value() ? Vector2() : velocity * knockbackMultiplier;
    if (m_reaper) m_reaper->knockbackComponent = velocity + immutableVelocity;
    if (m_player) {
        m_player->knockbackComponent = velocity;
        m_player->immutableKnockbackComponent = immutableVelocity;
    }
    // Enemies get both kinds in one vector, cut by its length: (24, 32), which is 40 long, becomes
    // (18, 24).
    if (aiActor())
        aiActor()->KnockbackVelocity =
            Vector2::ClampMagnitude(velocity + immutableVelocity, MAX_ENEMY_KNOCKBACK_MAGNITUDE);
}

// Gives the sum of those that can be weakened.
Vector2 KnockbackDoer::AgeKnockbacks(Vector2& immutableSum) {
    Vector2 sum;
    // From the back, since erasing an entry then shifts only those already visited.
    for (size_t i = m_activeKnockbacks.size(); i-- > 0;) {
        ActiveKnockbackData& push = *m_activeKnockbacks[i];
        push.elapsedTime += OrvikTime::DeltaTime() * timeScalar;
        // Avoids a division by zero: at age 1 the push gives no velocity, and it is dropped in
        // this same pass.
        float age = push.curveTime > 0 ? push.elapsedTime / push.curveTime : 1;
        Vector2 velocity;
        // Without a curve the push fades by the square of its age: 10 over 0.5 seconds is 7.5
        // after 0.25. It is derived from initialKnockback each time, so the frame rate doesn't
        // compound the fading.
        if (!push.curveFalloff)
            velocity = push.knockback = push.initialKnockback * (1 - age * age);
        else if (age < 1)
            velocity = push.initialKnockback * push.curveFalloff->Evaluate(age);
        (push.immutable ? immutableSum : sum) += velocity;
        if (push.elapsedTime >= push.curveTime) m_activeKnockbacks.erase(m_activeKnockbacks.begin() + i);
    }
    return sum;
}

Vector2 KnockbackDoer::SumContinuousKnockbacks() {
    Vector2 sum;
    bool isOver = true;
    for (Vector2 push : m_activeContinuousKnockbacks) {
        sum += push;
        isOver &= push == Vector2();
    }
    // Ended pushes stay as zeros so that the numbers of the others remain valid. Once all are zero
    // the list is emptied and numbering starts at 0 again, so a number must not be used after its
    // push has ended.
    if (isOver) m_activeContinuousKnockbacks.clear();
    return sum;
}

// The dead bounce off what stands still.
void KnockbackDoer::HandleCollision(CollisionData* collision) {
    // A collision without another body counts as one with something at rest.
    if (collision->OtherRigidbody && collision->OtherRigidbody->Velocity != Vector2()) return;
    if (!healthHaver() || healthHaver()->IsAlive()) return;
    // Works on one axis, and only where the push runs against the surface: -4 on a normal of 1
    // with a decay of 0.5 becomes 2, or -2 without shouldBounce.
    auto bounce = [this](float& push, float normal) {
        if (normal == 0 || (normal > 0) == (push > 0)) return;
        push *= (shouldBounce ? -1 : 1) * (1 - collisionDecay);
    };
    // Changes the initial value because AgeKnockbacks derives the velocity from it, so the bounce
    // holds for the rest of the fade.
    for (ActiveKnockbackData* push : m_activeKnockbacks) {
        bounce(push->initialKnockback.x, collision->Normal.x);
        bounce(push->initialKnockback.y, collision->Normal.y);
    }
}

// A weight of 10 leaves the force as it is: 50 stays 50, while a weight of 20 makes it 25.
Vector2 KnockbackDoer::PushOf(Vector2 direction, float force) const {
    return direction.Normalized() * (force / (weight / 10));
}

// Each fading push enters here, and callers must expect null. A null source matches nothing, so
// pushes without a source add up, while a named source has one running at a time.
ActiveKnockbackData* KnockbackDoer::Apply(Ref<ActiveKnockbackData> push, GameObject* source) {
    if (m_isImmobile.Value() || CheckSourceInKnockbacks(source)) return nullptr;
    push->sourceObject = source;
    return m_activeKnockbacks.emplace_back(std::move(push));
}

ActiveKnockbackData* KnockbackDoer::ApplyKnockback(Vector2 direction, float force, bool immutable) {
    return ApplySourcedKnockback(direction, force, nullptr, DEFAULT_KNOCKBACK_TIME, immutable);
}
ActiveKnockbackData* KnockbackDoer::ApplyKnockback(Vector2 direction, float force, float time, bool immutable) {
    return ApplySourcedKnockback(direction, force, nullptr, time, immutable);
}
ActiveKnockbackData* KnockbackDoer::ApplyKnockback(Vector2 direction, float force, const AnimationCurve& customFalloff,
                                                   float time, bool immutable) {
    return ApplySourcedKnockback(direction, force, nullptr, customFalloff, time, immutable);
}
ActiveKnockbackData* KnockbackDoer::ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                                          bool immutable) {
    return ApplySourcedKnockback(direction, force, source, DEFAULT_KNOCKBACK_TIME, immutable);
}
ActiveKnockbackData* KnockbackDoer::ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                                          float time, bool immutable) {
    return Apply(New<ActiveKnockbackData>(PushOf(direction, force), time, immutable), source);
}
ActiveKnockbackData* KnockbackDoer::ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                                          const AnimationCurve& customFalloff, float time,
                                                          bool immutable) {
    return Apply(New<ActiveKnockbackData>(PushOf(direction, force), customFalloff, time, immutable), source);
}

bool KnockbackDoer::CheckSourceInKnockbacks(const GameObject* source) const {
    return source && std::ranges::any_of(m_activeKnockbacks, [source](const Ref<ActiveKnockbackData>& push) {
               return push->sourceObject == source;
           });
}

int KnockbackDoer::ApplyContinuousKnockback(Vector2 direction, float force) {
    m_activeContinuousKnockbacks.push_back(PushOf(direction, force));
    return static_cast<int>(m_activeContinuousKnockbacks.size()) - 1;
}
void KnockbackDoer::UpdateContinuousKnockback(Vector2 direction, float force, int id) {
    // Numbers outside the list are ignored, such as one kept from before the list was cleared.
    if (id >= 0 && id < std::ssize(m_activeContinuousKnockbacks))
        m_activeContinuousKnockbacks[id] = PushOf(direction, force);
}
void KnockbackDoer::EndContinuousKnockback(int id) {
    if (id >= 0 && id < std::ssize(m_activeContinuousKnockbacks)) m_activeContinuousKnockbacks[id] = {};
}
void KnockbackDoer::ClearContinuousKnockbacks() { m_activeContinuousKnockbacks.clear(); }

void KnockbackDoer::SetImmobile(bool value, const std::string& reason) {
    if (reason.empty()) {
        m_isImmobile.BaseValue = value;
        if (!value) m_isImmobile.ClearOverrides();
    } else {
        m_isImmobile.SetOverride(reason, value);
    }
    // Stops the motion the body already has; EachFrame then holds back the pushes.
    if (value && specRigidbody()) specRigidbody()->Velocity = {};
}

void KnockbackDoer::TriggerTemporaryKnockbackInvulnerability(float duration) { StartRoutine(StayImmobile(duration)); }
Routine KnockbackDoer::StayImmobile(float seconds) {
    // Set and lifted under the same reason, so that immobility for other reasons outlasts this
    // one.
    SetImmobile(true, "HandleKnockbackInvulnerabilityPeriod");
    co_await Seconds(seconds);
    SetImmobile(false, "HandleKnockbackInvulnerabilityPeriod");
}
