/*
 * Slows an actor as a build-up grows and, past the full mark, stops him and closes him in crystals
 * until it has run down. Applications add to the amount, and EffectTick drains it, encases the
 * actor and sets his pace and tint. From there one of two ways leads out: OnEffectRemoved releases
 * him, or his death shatters him. Derived classes supply the amount, the flag and the crystals
 * through hooks, so the state lies on the actor and in his effect data, not in this object.
 */
#include "actors/GameActorEncasingEffect.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "ai/BehaviorSpeculator.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"

CLASS(GameActorEncasingEffect, GameActorEffect, crystalNum, crystalRot, crystalVariation, debrisMinForce,
      debrisMaxForce, debrisAngleVariance, vfxExplosion);

static bool IsBoss(const GameActor* actor) { return actor->healthHaver() && actor->healthHaver()->IsBoss(); }
static const PixelCollider* HitboxOf(const GameActor* actor) {
    return actor->specRigidbody() ? actor->specRigidbody()->HitboxPixelCollider() : nullptr;
}

bool GameActorEncasingEffect::ShouldVanishOnDeath(GameActor* actor) {
    const AIActor* enemy = As<AIActor>(actor);
    // Bosses and signature enemies keep their bodies, so Shatter stops short of destroying them.
    return !IsBoss(actor) && !(enemy && enemy->IsSignatureEnemy);
}

void GameActorEncasingEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData,
                                              float partialAmount) {
    // The handler keeps plain pointers to the effect, the actor and his data, so all three must
    // last until OnEffectRemoved takes it off again.
    effectData->OnActorPreDeath = [this, actor, effectData](Vector2) { Shatter(actor, effectData); };
    actor->healthHaver()->OnPreDeath.Add<&RuntimeGameActorEffectData::HandleActorPreDeath>(effectData);
    Add(actor, partialAmount);
}

void GameActorEncasingEffect::Add(GameActor* actor, float partialAmount) {
    AmountOn(actor) += AmountOfApplication() * partialAmount;
    // The limit holds after each addition, however many there are.
    if (IsBoss(actor)) AmountOn(actor) = std::min(AmountOn(actor), MaxAmountOnBoss());
}

void GameActorEncasingEffect::OnDarkSoulsAccumulate(GameActor* actor, RuntimeGameActorEffectData*, float partialAmount,
                                                    Projectile*) {
    // More of it cannot lengthen an encasement that has begun.
    if (!IsEncased(actor)) Add(actor, partialAmount);
}

bool GameActorEncasingEffect::IsFinished(GameActor* actor, RuntimeGameActorEffectData*, float) const {
    // The end depends on the build-up alone; duration and resistance are not asked.
    return AmountOn(actor) <= 0;
}

// 0 when the actor stands still, 1 when nothing hinders it.
float GameActorEncasingEffect::Mobility(GameActor* actor) const {
    // A quarter of the full amount leaves 0.75, and anything above full is held at 0.
    return Mathf::Clamp01((kFull - AmountOn(actor)) / kFull);
}

void GameActorEncasingEffect::SetPace(GameActor* actor, float animation, float) const {
    // Only the animation speed is set here; the second value, the time scale, goes unused in this
    // version.
    if (actor->aiAnimator()) actor->aiAnimator()->SetFpsScale(animation);
}

void GameActorEncasingEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    // A reference to the actor's own field, so what Encase writes to it shows here too.
    float& amount = AmountOn(actor);
    if (amount > 0) {
        amount = std::max(0.0f, amount - OrvikTime::DeltaTime() * actor->FreezeDispelFactor);
        if (IsEncased(actor)) {
            // Nothing is undone here: IsFinished now holds, and OnEffectRemoved does the release.
            if (amount == 0) return;
            if (actor->IsFalling()) {
                // Empties the list of crystals as well, so the call finds nothing to do in the
                // later frames of the fall.
                DestroyCrystals(effectData, false);
                if (actor->aiAnimator()) actor->aiAnimator()->SetFpsScale(1);
            }
        } else if (amount > kFull && actor->healthHaver()->IsAlive()) {
            Encase(actor, effectData);
        }
    }
    if (actor->healthHaver()->IsDead()) return;
    // Mobility would rise again as the amount runs down, so an encased actor is held at 0 until
    // the release.
    float timeScale = IsEncased(actor) ? 0 : Mobility(actor);
    // A falling actor keeps his animation at full speed, while the time scale stays as it is.
    SetPace(actor, actor->IsFalling() ? 1 : timeScale, timeScale);
    // Registered anew in each frame, since the tint's strength and the flashes follow the amount.
    if (AppliesTint) actor->RegisterOverrideColor(TintOn(actor), effectIdentifier);
}

// The end flashes white and then black.
Color GameActorEncasingEffect::TintOn(GameActor* actor) const {
    // With a dispel factor of 20, white begins below an amount of 4 and black below 2.
    float secondsLeft = AmountOn(actor) / actor->FreezeDispelFactor;
    Color tint = secondsLeft < 0.1f ? Color::Black() : secondsLeft < 0.2f ? Color::White() : TintColor;
    // A boss is measured against his own limit: with a limit of 70, an amount of 35 gives half the
    // tint's alpha. RegisterOverrideColor then limits that alpha further.
    float full = IsBoss(actor) ? MaxAmountOnBoss() : kFull;
    tint.a *= IsEncased(actor) ? 1 : Mathf::Clamp01(AmountOn(actor) / full);
    return tint;
}

void GameActorEncasingEffect::Encase(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    // Drops whatever went beyond full, so the encasement lasts equally long however large the last
    // application was.
    AmountOn(actor) = kFull;
    if (!Crystals().empty()) CreateCrystals(actor, effectData);
    if (BehaviorSpeculator* speculator = actor->behaviorSpeculator()) {
        // One that cannot be interrupted is only switched off. Release switches it on again in
        // both cases.
        if (speculator->IsInterruptable())
            speculator->InterruptAndDisable();
        else
            speculator->SetEnabled(false);
    }
    if (AIActor* enemy = As<AIActor>(actor)) {
        // The path and the velocity of the last behaviour would otherwise outlast the behaviour
        // itself.
        enemy->ClearPath();
        enemy->BehaviorOverridesVelocity = false;
    }
    IsEncased(actor) = true;
}

void GameActorEncasingEffect::Shatter(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    if (!IsEncased(actor)) return;
    // Must come before the actor is destroyed, because the crystals are his children until
    // LaunchCrystal moves them elsewhere.
    DestroyCrystals(effectData, !actor->IsFalling());
    ShowShattering(actor);
    AmountOn(actor) = 0;
    if (!ShouldVanishOnDeath(actor)) return;
    if (AIActor* enemy = As<AIActor>(actor)) enemy->ForceDeath({}, false, true);
    actor->gameObject()->Destroy();
}

void GameActorEncasingEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    // An actor who was only slowed has no crystals to lose and no behaviour to wake.
    if (IsEncased(actor)) Release(actor, effectData);
    // Has to name the same effect data as OnEffectApplied did, or the handler would stay behind.
    actor->healthHaver()->OnPreDeath.Remove<&RuntimeGameActorEffectData::HandleActorPreDeath>(effectData);
    SetPace(actor, 1, 1);
    spkSpriteAnimator* animator = actor->spriteAnimator();
    // A clip that is no longer playing is started again by name, so the actor does not stay on its
    // last picture.
    if (animator && actor->aiAnimator() && animator->currentClip && !animator->Playing())
        actor->aiAnimator()->PlayUntilFinished(animator->currentClip->name, false, "", -1, true);
}

void GameActorEncasingEffect::Release(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    AmountOn(actor) = 0;
    // Runs while the amount is already 0 but the encased flag is still set.
    HandleRelease(actor);
    DestroyCrystals(effectData, actor->healthHaver()->IsAlive());
    if (AppliesTint) actor->DeregisterOverrideColor(effectIdentifier);
    if (actor->behaviorSpeculator()) actor->behaviorSpeculator()->SetEnabled(true);
    IsEncased(actor) = false;
}

// --- Crystals ---

void GameActorEncasingEffect::CreateCrystals(GameActor* actor, RuntimeGameActorEffectData* effectData) const {
    const PixelCollider* hitbox = HitboxOf(actor);
    Vector2 size = hitbox ? hitbox->UnitDimensions() : Vector2();
    Vector2 center = hitbox ? hitbox->UnitCenter() : actor->CenterPosition();
    // Grows with the area of the hitbox and never falls below crystalNum. With a crystalNum of 4,
    // a hitbox of 2 by 2 gives 4 * 1.5 = 6 crystals, and one of 1 by 1 gives 3, which is raised to
    // 4.
    int count = std::max(crystalNum, static_cast<int>((size.x * size.y / 4 + 0.5f) * static_cast<float>(crystalNum)));
    if (!hitbox) count = crystalNum;
    for (int i = 0; i < count; ++i) {
        // Needs at least one prefab, which Encase checks before it calls.
        GameObject* prefab = Crystals()[Random::Range(0, static_cast<int>(Crystals().size()))];
        Vector2 offset(Random::Range(-crystalVariation.x, crystalVariation.x),
                       Random::Range(-crystalVariation.y, crystalVariation.y));
        // The angle snaps to one of crystalRot directions, which must not be 0. With 4 of them the
        // step is 90, and an angle of 100 becomes 90.
        float step = 360 / static_cast<float>(crystalRot);
        float angle = Mathf::Round(ToAngle(offset) / step) * step;
        GameObject* crystal = SpawnManager::SpawnVFX(prefab, center + offset, Quaternion::Euler(0, 0, angle), true);
        crystal->transform()->SetParent(actor->transform());
        if (spkBaseSprite* sprite = crystal->GetComponent<spkBaseSprite>()) {
            actor->sprite()->AttachRenderer(sprite);
            sprite->HeightOffGround = 0.1f;
        }
        if (hitbox) {
            // With a hitbox, the random place and turn from above give way to an even ring. Six
            // crystals stand 60 degrees apart, each between 15 and 85 percent of the way from the
            // centre to an ellipse as wide and high as the hitbox.
            float turn = 360 / static_cast<float>(count) * static_cast<float>(i);
            Vector2 direction = OrvikMathCollege::DegreesToVector(turn);
            Vector2 rim(direction.x * size.x / 2, direction.y * size.y / 2);
            crystal->transform()->SetPositionAndRotation(center + rim * (1 - Random::Range(0.15f, 0.85f)),
                                                         Quaternion::Euler(0, 0, turn));
        }
        // Keeps the snapped angle, not the turn on the ring; LaunchCrystal later throws the
        // crystal that way.
        effectData->vfxObjects.push_back({crystal, angle});
    }
}

void GameActorEncasingEffect::DestroyCrystals(RuntimeGameActorEffectData* effectData, bool playVfxExplosion) {
    // Taken out of the data first, so a release after a shattering finds no crystals to launch a
    // second time.
    auto crystals = std::exchange(effectData->vfxObjects, {});
    // Crystals that are already gone would break the average and the launch below.
    std::erase_if(crystals, [](const auto& crystal) { return !crystal.First; });
    // Also keeps the average from dividing by zero.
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

void GameActorEncasingEffect::LaunchCrystal(GameActor* actor, GameObject* crystal, float angle) const {
    // Off the actor, so that the crystal can outlast him.
    crystal->transform()->SetParent(SpawnManager::Instance()->VFX);
    DebrisObject* debris = crystal->GetComponent<DebrisObject>();
    // Crystals without debris of their own get it now. The values below replace those of the
    // prefab either way.
    if (!debris) debris = crystal->AddComponent<DebrisObject>();
    if (spkBaseSprite* sprite = debris->sprite()) {
        if (actor && actor->sprite()) actor->sprite()->AttachRenderer(sprite);
        sprite->SetIsPerpendicular(true);
    }
    debris->DontSetLayer = true;
    SetLayerRecursively(crystal, Layers::FG_Critical);
    debris->angularVelocity = Random::Value() > 0.5f ? 125 : -125;
    debris->angularVelocityVariance = 60;
    debris->decayOnBounce = 0.5f;
    debris->bounceCount = 1;
    debris->canRotate = true;
    auto isSameLetter = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    // A crystal with "tilt" in its name, in capitals or not, flies 45 degrees further round than
    // its angle says.
    bool isTilted = !std::ranges::search(crystal->Name(), std::string_view("tilt"), isSameLetter).empty();
    Vector2 force = OrvikMathCollege::DegreesToVector(angle + Random::Range(-debrisAngleVariance, debrisAngleVariance) +
                                                      (isTilted ? 45 : 0)) *
                    static_cast<float>(Random::Range(debrisMinForce, debrisMaxForce));
    const PixelCollider* hitbox = actor ? HitboxOf(actor) : nullptr;
    // The height above the bottom of the hitbox, or 0.75 when there is none to measure from.
    float height = hitbox ? crystal->transform()->Position().y - hitbox->UnitBottom() : 0.75f;
    if (MinorBreakable* breakable = crystal->GetComponent<MinorBreakable>()) breakable->SetEnabled(true);
    // The upward part of the force becomes height and the downward part stays on the ground: (3,
    // 2) turns into (3, 0, 2), and (3, -2) into (3, -2, 0).
    debris->Trigger({force.x, std::min(force.y, 0.0f), std::max(force.y, 0.0f)}, height);
}
