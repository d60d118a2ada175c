/*
 * Stages a boss's death as a timed row of explosions. The pre-death event stops the boss's
 * behavior and movement and then calls BeginDeath, where a derived class takes over and can run
 * Burst. Manual death handling is switched on at start.
 */
#include "bosses/common/BurstingDeath.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossExplosions.h"
#include "engine/math/Random.h"

CLASS(BurstingDeath, OrvikBehaviour, explosionVfx, explosionMidDelay, explosionCount, bigExplosionVfx,
      bigExplosionMidDelay, bigExplosionCount);

void BurstingDeath::WhenStarted() {
    healthHaver()->ManualDeathHandling = true;
    healthHaver()->OnPreDeath.Add<&BurstingDeath::HandlePreDeath>(this);
}

void BurstingDeath::HandlePreDeath(Vector2) {
    StandStill();
    BeginDeath();
}

void BurstingDeath::StandStill() {
    behaviorSpeculator()->SetEnabled(false);
    aiActor()->BehaviorOverridesVelocity = true;
    aiActor()->BehaviorVelocity = {};
}

FreeRoutine BurstingDeath::Burst(Ref<BurstingDeath> self, float height, float spread) {
    constexpr float kSmall = 0.5f, kBig = 1;  // margins
    const auto lasts = [](int count, float delay) { return delay * static_cast<float>(std::max(0, count - 1)); };
    // Seconds until the last explosion, handed to each one as what is left. A row of n has n - 1
    // waits: with the defaults 9 * 0.3 = 2.7 for each size, 5.4 together. The max keeps a count of
    // 0 from giving a negative time.
    float left = lasts(self->explosionCount, self->explosionMidDelay) +
                 lasts(self->bigExplosionCount, self->bigExplosionMidDelay);
    for (bool isBig : {false, true})
        for (int i = 0; self && i < (isBig ? self->bigExplosionCount : self->explosionCount); ++i) {
            // The first of each row doesn't wait, so the first big explosion comes together with
            // the last small one.
            if (i > 0) {
                const float delay = isBig ? self->bigExplosionMidDelay : self->explosionMidDelay;
                left -= delay;
                co_await Seconds(delay);
            }
            // The boss may have gone during the wait, so self is checked again before it is used.
            if (self)
                ExplodeSomewhereOnBoss(*self, isBig ? self->bigExplosionVfx : self->explosionVfx, isBig ? kBig : kSmall,
                                       left, height + Random::Range(0.0f, spread));
        }
}
