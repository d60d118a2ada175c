/*
 * Slows or halts game time for short moments through a multiplier on OrvikTime. The Register
 * methods turn an event into a StickyFrictionModifier, which InternalRegisterFrict stores in
 * m_fricts. InvariantUpdate ages the stored ones in real time, drops those that have run out and
 * sets the product of the rest as the time scale. Unless told not to, a registration also starts
 * ReduceNextFriction, which raises m_currentMinFriction for a while so that hits in quick
 * succession slow time less.
 */
#include "combat/StickyFrictionManager.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/camera/CameraController.h"

RECORD(StickyFrictionManagerDamageFriction, enabled, minFriction, maxFriction, minDamage, maxDamage);
CLASS(StickyFrictionManager, TimeInvariantBehaviour, FrictionEnabled, enemyDamage, playerDamage, swordDamage,
      enemyDeathFriction, explosionFriction);

StickyFrictionManager* StickyFrictionManager::Instance() {
    static Ref<StickyFrictionManager> instance;
    if (!instance) instance = FindFirst<StickyFrictionManager>();
    if (!instance) instance = GameObject::Create("_Pemberly")->AddComponent<StickyFrictionManager>();
    return instance;
}

StickyFrictionModifier::StickyFrictionModifier(float length, float magnitude, bool falloff)
    : length(length * GameManager::Options()->m_stickyFrictionMultiplier),
      magnitude(Mathf::Clamp01(magnitude)),
      usesFalloff(falloff) {}

float StickyFrictionModifier::GetCurrentMagnitude() const {
    if (!usesFalloff) return magnitude;
    // InvariantUpdate has already dropped what reached its length, so the length is above 0 here.
    // The cube holds time back for long and lets go near the end: from magnitude 0.2, half the
    // length gives 0.2 + 0.8 * 0.125 = 0.3.
    float share = elapsed / length;
    return Mathf::Lerp(magnitude, 1, share * share * share);
}

void StickyFrictionManager::RegisterDamageStickyFriction(float damage, const DamageFriction& friction) {
    if (!friction.enabled) return;
    // With damage from 10 to 30 and friction from 0.05 to 0.15, a damage of 20 has the share 0.5
    // and halts time for 0.1 seconds, before the player's option scales it.
    float share = Mathf::InverseLerp(friction.minDamage, friction.maxDamage, damage);
    InternalRegisterFrict({Mathf::Lerp(friction.minFriction, friction.maxFriction, share), 0, false}, false);
}
void StickyFrictionManager::RegisterDeathStickyFriction() {
    InternalRegisterFrict({enemyDeathFriction, 0, false}, false);
}
void StickyFrictionManager::RegisterExplosionStickyFriction() {
    InternalRegisterFrict({explosionFriction, 0, false}, false);
}
void StickyFrictionManager::RegisterCustomStickyFriction(float length, float magnitude, bool falloff,
                                                         bool ignoreFrictReduction) {
    // Empties just the list. m_currentMinFriction stays, so a custom moment soon after another one
    // can still run faster than asked.
    m_fricts.clear();
    InternalRegisterFrict({length, magnitude, falloff}, ignoreFrictReduction);
}

void StickyFrictionManager::InternalRegisterFrict(StickyFrictionModifier modifier, bool ignoreFrictReduction) {
    // The minimum raises slower moments and leaves faster ones alone. A magnitude of 0 passes
    // unchanged while the minimum is 0, and becomes 1, no slowdown at all, while it is 1. The
    // reduction starts after this clamp, so a moment doesn't weaken itself.
    modifier.magnitude = Mathf::Clamp01(std::max(modifier.magnitude, m_currentMinFriction));
    m_fricts.push_back(modifier);
    if (!ignoreFrictReduction) StartRoutine(ReduceNextFriction());
}

Routine StickyFrictionManager::ReduceNextFriction() {
    // Added, not set, because several of these routines can overlap and each has to take back just
    // its own 1. The sum may pass 1; InternalRegisterFrict clamps the result.
    m_currentMinFriction += 1;
    co_await InvariantSeconds(FRICTION_REDUCTION_TIME);
    float contribution = 1;
    co_await Over(FRICTION_REDUCTION_FALLOFF, InvariantTime, [&](float part) {
        float next = 1 - part;
        // Applies the change since the last step, so contribution is what this routine still has
        // in the sum. Going from 0.75 to 0.5 takes off 0.25 and leaves the shares of other
        // routines untouched.
        m_currentMinFriction += next - contribution;
        contribution = next;
    });
    m_currentMinFriction -= contribution;
    if (m_currentMinFriction < 0.001f) m_currentMinFriction = 0;  // what rounding left
}

void StickyFrictionManager::InvariantUpdate(float realDeltaTime) {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    if (CameraController* camera = game ? game->MainCameraController() : nullptr) camera->CurrentStickyFriction = 1;
    if (!FrictionEnabled && !m_fricts.empty()) {  // else time would stay as slow as it is
        m_fricts.clear();
        OrvikTime::ClearMultiplier(gameObject());
    }
    // A pause leaves the moments and the multiplier as they are, so a slowdown goes on afterwards
    // with the time it had left.
    if (m_fricts.empty() || (game && game->IsPaused())) return;
    for (StickyFrictionModifier& modifier : m_fricts) modifier.elapsed += realDeltaTime;
    std::erase_if(m_fricts, [](const StickyFrictionModifier& modifier) { return modifier.elapsed >= modifier.length; });
    // If the last moment was erased just now, the product stays 1 and is still set below, which
    // brings time back to normal. The next update then returns early.
    float speed = 1;
    for (const StickyFrictionModifier& modifier : m_fricts) speed *= modifier.GetCurrentMagnitude();
    OrvikTime::SetTimeScaleMultiplier(speed, gameObject());
}

void StickyFrictionManager::WhenDestroyed() {
    OrvikTime::ClearMultiplier(gameObject());
    TimeInvariantBehaviour::WhenDestroyed();
}
