#include "actors/GameActorFreezeEffect.h"

CLASS(GameActorFreezeEffect, GameActorEffect, FreezeAmount, UnfreezeDamagePercent, FreezeCrystals, crystalNum,
      crystalRot, crystalVariation, debrisMinForce, debrisMaxForce, debrisAngleVariance, vfxExplosion);

void GameActorFreezeEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                            float partialAmount) {
    NotBuiltYet();
}
void GameActorFreezeEffect::OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                                  float partialAmount, Projectile* sourceProjectile) {
    NotBuiltYet();
}
void GameActorFreezeEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
void GameActorFreezeEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) { NotBuiltYet(); }
bool GameActorFreezeEffect::IsFinished(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                       float elapsedTime) const {
    return NotBuiltYet();
}
void GameActorFreezeEffect::DestroyCrystals(RuntimeGameActorEffectData* effectData, bool playVfxExplosion) {
    NotBuiltYet();
}
bool GameActorFreezeEffect::ShouldVanishOnDeath(GameActor* actor) { return NotBuiltYet(); }
