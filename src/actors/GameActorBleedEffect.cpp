#include "actors/GameActorBleedEffect.h"

CLASS(GameActorBleedEffect, GameActorEffect, ChargeAmount, ChargeDispelFactor, vfxChargingReticle, vfxExplosion);

void GameActorBleedEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                           float partialAmount) {
    NotBuiltYet();
}
void GameActorBleedEffect::OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                                 float partialAmount, Projectile* sourceProjectile) {
    NotBuiltYet();
}
void GameActorBleedEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
void GameActorBleedEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
bool GameActorBleedEffect::IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                      float elapsedTime) const {
    return NotBuiltYet();
}
