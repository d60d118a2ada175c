#include "actors/KnockbackDoer.h"

#include "actors/ActiveKnockbackData.h"

CLASS(KnockbackDoer, OrvikBehaviour, weight, deathMultiplier, knockbackWhileReflecting, shouldBounce, collisionDecay,
      knockbackMultiplier, timeScalar);

ActiveKnockbackData* KnockbackDoer::ApplyKnockback(Vector2 direction, float force, bool immutable) {
    return NotBuiltYet();
}
ActiveKnockbackData* KnockbackDoer::ApplyKnockback(Vector2 direction, float force, float time, bool immutable) {
    return NotBuiltYet();
}
ActiveKnockbackData* KnockbackDoer::ApplyKnockback(Vector2 direction, float force, const AnimationCurve& customFalloff,
                                                   float time, bool immutable) {
    return NotBuiltYet();
}
ActiveKnockbackData* KnockbackDoer::ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                                          bool immutable) {
    return NotBuiltYet();
}
ActiveKnockbackData* KnockbackDoer::ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                                          float time, bool immutable) {
    return NotBuiltYet();
}
ActiveKnockbackData* KnockbackDoer::ApplySourcedKnockback(Vector2 direction, float force, GameObject* source,
                                                          const AnimationCurve& customFalloff, float time,
                                                          bool immutable) {
    return NotBuiltYet();
}
bool KnockbackDoer::CheckSourceInKnockbacks(const GameObject* source) const { return NotBuiltYet(); }
int KnockbackDoer::ApplyContinuousKnockback(Vector2 direction, float force) { return NotBuiltYet(); }
void KnockbackDoer::UpdateContinuousKnockback(Vector2 direction, float force, int id) { NotBuiltYet(); }
void KnockbackDoer::EndContinuousKnockback(int id) { NotBuiltYet(); }
void KnockbackDoer::ClearContinuousKnockbacks() { NotBuiltYet(); }
void KnockbackDoer::SetImmobile(bool value, const std::string& reason) { NotBuiltYet(); }
void KnockbackDoer::TriggerTemporaryKnockbackInvulnerability(float duration) { NotBuiltYet(); }
void KnockbackDoer::WhenCreated() { NotBuiltYet(); }
void KnockbackDoer::WhenStarted() { NotBuiltYet(); }
void KnockbackDoer::EachFrame() { NotBuiltYet(); }
