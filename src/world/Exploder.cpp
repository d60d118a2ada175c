/*
 * Groups explosions, radial damage and pushes in one component that registers no fields, so what a
 * call needs comes in through its arguments.
 */
#include "world/Exploder.h"

CLASS(Exploder, Component);

void Exploder::Explode(Vector3 position, ExplosionData* data, Vector2 sourceNormal,
                       std::function<void()> onExplosionBegin, bool ignoreQueues, CoreDamageTypes damageTypes,
                       bool ignoreDamageCaps) {
    NotBuiltYet();
}
// Takes the same arguments as Explode except for the explosion data, so callers need none of their
// own.
void Exploder::DoDefaultExplosion(Vector3 position, Vector2 sourceNormal, std::function<void()> onExplosionBegin,
                                  bool ignoreQueues, CoreDamageTypes damageTypes, bool ignoreDamageCaps) {
    NotBuiltYet();
}
bool Exploder::IsExplosionOccurring() { return NotBuiltYet(); }
void Exploder::DoRadialDamage(float damage, Vector3 position, float radius, bool damagePlayers, bool damageEnemies,
                              bool ignoreDamageCaps, VFXPool* hitVFX) {
    NotBuiltYet();
}
void Exploder::DoRadialIgnite(GameActorFireEffect* fire, Vector3 position, float radius, VFXPool* hitVFX) {
    NotBuiltYet();
}
void Exploder::DoRadialMajorBreakableDamage(float damage, Vector3 position, float radius) { NotBuiltYet(); }
void Exploder::DoRadialMinorBreakableBreak(Vector3 position, float radius) { NotBuiltYet(); }
void Exploder::DoRadialPush(Vector3 position, float force, float radius) { NotBuiltYet(); }
// Described by two points and a radius, where the radial calls around it take a single position.
void Exploder::DoLinearPush(Vector2 p1, Vector2 p2, float force, float radius) { NotBuiltYet(); }
void Exploder::DoRadialKnockback(Vector3 position, float force, float radius) { NotBuiltYet(); }
void Exploder::DoDistortionWave(Vector2 center, float distortionIntensity, float distortionRadius, float maxRadius,
                                float duration) {
    NotBuiltYet();
}
