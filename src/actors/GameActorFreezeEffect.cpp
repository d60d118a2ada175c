#include "actors/GameActorFreezeEffect.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "ai/BehaviorSpeculator.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/DebrisObject.h"
#include "world/MinorBreakable.h"
#include "world/SpawnManager.h"

CLASS(GameActorFreezeEffect, GameActorEffect, FreezeAmount, UnfreezeDamagePercent, FreezeCrystals, crystalNum,
      crystalRot, crystalVariation, debrisMinForce, debrisMaxForce, debrisAngleVariance, vfxExplosion);

constexpr float kFrozen = 100;

static bool IsBoss(const GameActor* actor) { return actor->healthHaver() && actor->healthHaver()->IsBoss(); }
static const PixelCollider* HitboxOf(const GameActor* actor) {
    return actor->specRigidbody() ? actor->specRigidbody()->HitboxPixelCollider() : nullptr;
}

bool GameActorFreezeEffect::ShouldVanishOnDeath(GameActor* actor) {
    const AIActor* enemy = As<AIActor>(actor);
    return !IsBoss(actor) && !(enemy && enemy->IsSignatureEnemy);
}

void GameActorFreezeEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                            float partialAmount) {
    effectData->MovementModifier = [actor](Vector2& voluntaryVelocity, Vector2&) {
        voluntaryVelocity = voluntaryVelocity * Mathf::Clamp01((kFrozen - actor->FreezeAmount) / kFrozen);
    };
    actor->MovementModifiers.Add<&RuntimeGameActorEffectData::ModifyMovement>(effectData);
    effectData->OnActorPreDeath = [this, actor, effectData](Vector2) { Shatter(actor, effectData); };
    actor->healthHaver()->OnPreDeath.Add<&RuntimeGameActorEffectData::HandleActorPreDeath>(effectData);
    actor->FreezeAmount += FreezeAmount * partialAmount;
}

void GameActorFreezeEffect::OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData*, float partialAmount,
                                                  Projectile*) {
    if (actor->IsFrozen) return;
    actor->FreezeAmount += FreezeAmount * partialAmount;
    if (IsBoss(actor)) actor->FreezeAmount = std::min(actor->FreezeAmount, BossMaxFreezeAmount);
}

// Sets the pace of everything that the actor does.
static void SetPace(GameActor* actor, float animation, float timeScale) {
    if (actor->aiAnimator()) actor->aiAnimator()->SetFpsScale(animation);
    if (actor->aiShooter()) actor->aiShooter()->SetAimTimeScale(timeScale);
    if (actor->behaviorSpeculator()) actor->behaviorSpeculator()->SetCooldownScale(timeScale);
    if (actor->bulletBank()) actor->bulletBank()->SetTimeScale(timeScale);
}

void GameActorFreezeEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    if (actor->FreezeAmount > 0) {
        actor->FreezeAmount = std::max(0.0f, actor->FreezeAmount - OrvikTime::DeltaTime() * actor->FreezeDispelFactor);
        if (actor->IsFrozen) {
            if (actor->FreezeAmount == 0) return;
            if (actor->IsFalling()) {
                DestroyCrystals(effectData, false);
                if (actor->aiAnimator()) actor->aiAnimator()->SetFpsScale(1);
            }
        } else if (actor->FreezeAmount > kFrozen && actor->healthHaver()->IsAlive()) {
            FreezeSolid(actor, effectData);
        }
    }
    if (actor->healthHaver()->IsDead()) return;
    float timeScale = actor->IsFrozen ? 0 : Mathf::Clamp01((kFrozen - actor->FreezeAmount) / kFrozen);
    SetPace(actor, actor->IsFalling() ? 1 : timeScale, timeScale);
    if (AppliesTint) actor->RegisterOverrideColor(TintOf(actor), effectIdentifier);
}

// The end of a thaw flashes white and then black.
Color GameActorFreezeEffect::TintOf(const GameActor* actor) const {
    float secondsLeft = actor->FreezeAmount / actor->FreezeDispelFactor;
    Color tint = secondsLeft < 0.1f ? Color::Black() : secondsLeft < 0.2f ? Color::White() : TintColor;
    float full = IsBoss(actor) ? BossMaxFreezeAmount : kFrozen;
    tint.a *= actor->IsFrozen ? 1 : Mathf::Clamp01(actor->FreezeAmount / full);
    return tint;
}

void GameActorFreezeEffect::FreezeSolid(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    actor->FreezeAmount = kFrozen;
    if (!FreezeCrystals.empty()) CreateCrystals(actor, effectData);
    if (ShouldVanishOnDeath(actor)) actor->StealthDeath = true;
    if (BehaviorSpeculator* speculator = actor->behaviorSpeculator()) {
        if (speculator->IsInterruptable())
            speculator->InterruptAndDisable();
        else
            speculator->SetEnabled(false);
    }
    if (AIActor* enemy = As<AIActor>(actor)) {
        enemy->ClearPath();
        enemy->BehaviorOverridesVelocity = false;
    }
    actor->IsFrozen = true;
}

void GameActorFreezeEffect::CreateCrystals(GameActor* actor, RuntimeGameActorEffectData* effectData) const {
    const PixelCollider* hitbox = HitboxOf(actor);
    Vector2 size = hitbox ? hitbox->UnitDimensions() : Vector2();
    Vector2 center = hitbox ? hitbox->UnitCenter() : actor->CenterPosition();
    int count = std::max(crystalNum, static_cast<int>((size.x * size.y / 4 + 0.5f) * static_cast<float>(crystalNum)));
    if (!hitbox) count = crystalNum;
    for (int i = 0; i < count; ++i) {
        GameObject* prefab = FreezeCrystals[Random::Range(0, static_cast<int>(FreezeCrystals.size()))];
        Vector2 offset(Random::Range(-crystalVariation.x, crystalVariation.x),
                       Random::Range(-crystalVariation.y, crystalVariation.y));
        float step = 360 / static_cast<float>(crystalRot);
        float angle = Mathf::Round(ToAngle(offset) / step) * step;
        GameObject* crystal = SpawnManager::SpawnVFX(prefab, center + offset, Quaternion::Euler(0, 0, angle), true);
        crystal->transform()->SetParent(actor->transform());
        spkBaseSprite* sprite = crystal->GetComponent<spkBaseSprite>();
        actor->sprite()->AttachRenderer(sprite);
        sprite->HeightOffGround = 0.1f;
        if (hitbox) {
            float turn = 360 / static_cast<float>(count) * static_cast<float>(i);
            Vector2 direction = OrvikMathCollege::DegreesToVector(turn);
            Vector2 rim(direction.x * size.x / 2, direction.y * size.y / 2);
            crystal->transform()->SetPositionAndRotation(center + rim * (1 - Random::Range(0.15f, 0.85f)),
                                                         Quaternion::Euler(0, 0, turn));
        }
        effectData->vfxObjects.push_back({crystal, angle});
    }
}

void GameActorFreezeEffect::DestroyCrystals(RuntimeGameActorEffectData* effectData, bool playVfxExplosion) {
    auto crystals = std::exchange(effectData->vfxObjects, {});
    std::erase_if(crystals, [](const auto& crystal) { return !crystal.First; });
    if (crystals.empty()) return;
    GameActor* actor = effectData->actor;
    Vector2 center;
    if (actor)
        center = actor->CenterPosition();
    else
        for (auto& [crystal, angle] : crystals)
            center = center + Vector2(crystal->transform()->Position()) * (1 / static_cast<float>(crystals.size()));
    if (playVfxExplosion && vfxExplosion) {
        GameObject* explosion = SpawnManager::SpawnVFX(vfxExplosion, center);
        spkBaseSprite* sprite = explosion ? explosion->GetComponent<spkBaseSprite>() : nullptr;
        if (sprite && actor && actor->sprite()) {
            actor->sprite()->AttachRenderer(sprite);
            sprite->HeightOffGround = 0.1f;
            sprite->UpdateZDepth();
        }
    }
    for (auto& [crystal, angle] : crystals) LaunchCrystal(actor, crystal, angle);
}

void GameActorFreezeEffect::LaunchCrystal(GameActor* actor, GameObject* crystal, float angle) const {
    crystal->transform()->SetParent(SpawnManager::Instance()->VFX);
    DebrisObject* debris = crystal->GetComponent<DebrisObject>();
    if (!debris) debris = crystal->AddComponent<DebrisObject>();
    if (actor && actor->sprite()) actor->sprite()->AttachRenderer(debris->sprite());
    debris->sprite()->SetIsPerpendicular(true);
    debris->DontSetLayer = true;
    SetLayerRecursively(crystal, Layers::FG_Critical);
    debris->angularVelocity = Random::Value() > 0.5f ? 125 : -125;
    debris->angularVelocityVariance = 60;
    debris->decayOnBounce = 0.5f;
    debris->bounceCount = 1;
    debris->canRotate = true;
    auto isSameLetter = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    bool isTilted = !std::ranges::search(crystal->Name(), std::string_view("tilt"), isSameLetter).empty();
    Vector2 force = OrvikMathCollege::DegreesToVector(angle + Random::Range(-debrisAngleVariance, debrisAngleVariance) +
                                                      (isTilted ? 45 : 0)) *
                    static_cast<float>(Random::Range(debrisMinForce, debrisMaxForce));
    const PixelCollider* hitbox = actor ? HitboxOf(actor) : nullptr;
    float height = hitbox ? crystal->transform()->Position().y - hitbox->UnitBottom() : 0.75f;
    if (MinorBreakable* breakable = crystal->GetComponent<MinorBreakable>()) breakable->SetEnabled(true);
    debris->Trigger({force.x, std::min(force.y, 0.0f), std::max(force.y, 0.0f)}, height);
}

void GameActorFreezeEffect::Shatter(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    if (!actor->IsFrozen) return;
    DestroyCrystals(effectData, !actor->IsFalling());
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
        Audio::Post("Play_OBJ_crystal_shatter_01", player->gameObject());
    actor->FreezeAmount = 0;
    if (!ShouldVanishOnDeath(actor)) return;
    if (AIActor* enemy = As<AIActor>(actor)) enemy->ForceDeath({}, false, true);
    actor->gameObject()->Destroy();
}

bool GameActorFreezeEffect::IsFinished(GameActor* actor, RuntimeGameActorEffectData*, float) const {
    return actor->FreezeAmount <= 0;
}

void GameActorFreezeEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    if (actor->IsFrozen) Thaw(actor, effectData);
    actor->MovementModifiers.Remove<&RuntimeGameActorEffectData::ModifyMovement>(effectData);
    actor->healthHaver()->OnPreDeath.Remove<&RuntimeGameActorEffectData::HandleActorPreDeath>(effectData);
    SetPace(actor, 1, 1);
    spkSpriteAnimator* animator = actor->spriteAnimator();
    if (animator && actor->aiAnimator() && animator->currentClip && !animator->Playing())
        actor->aiAnimator()->PlayUntilFinished(animator->currentClip->name, false, "", -1, true);
}

void GameActorFreezeEffect::Thaw(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    actor->FreezeAmount = 0;
    HealthHaver* health = actor->healthHaver();
    float damage = (1 - actor->GetResistanceForEffectType(resistanceType)) * health->GetMaxHealth();
    health->ApplyDamage(std::max(0.0f, damage * UnfreezeDamagePercent), {}, "Freezer Burn", CoreDamageTypes::Ice,
                        DamageCategory::DamageOverTime, true);
    DestroyCrystals(effectData, health->IsAlive());
    if (AppliesTint) actor->DeregisterOverrideColor(effectIdentifier);
    if (actor->behaviorSpeculator()) actor->behaviorSpeculator()->SetEnabled(true);
    if (ShouldVanishOnDeath(actor)) actor->StealthDeath = false;
    actor->IsFrozen = false;
}
