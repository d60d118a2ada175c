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
    for (bool isBig : {false, true})
        for (int i = 0; self && i < (isBig ? self->bigExplosionCount : self->explosionCount); ++i) {
            if (i > 0) co_await Seconds(isBig ? self->bigExplosionMidDelay : self->explosionMidDelay);
            if (self)
                ExplodeSomewhereOnBoss(*self, isBig ? self->bigExplosionVfx : self->explosionVfx, isBig ? kBig : kSmall,
                                       height + Random::Range(0.0f, spread));
        }
}
