/*
 * Burns an actor by adding flame particles, flame objects and swirling embers to the damage over
 * time of the base class. Applying the effect stores callbacks in the runtime data and hooks the
 * actor's death; ticks then emit particles over the hitbox, and death, falling, vanishing or
 * removal leads to DestroyFlames. That call only detaches the flame objects and raises destroyVfx,
 * which MoveFlame reads when a flame's clip ends. The emission timers belong to the effect, so
 * with several burning actors, the burst goes to whichever tips a timer over.
 */
#include "actors/GameActorFireEffect.h"

#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "actors/RuntimeGameActorEffectData.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/math/Rect.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/SpawnManager.h"
#include "world/effects/GlobalSparksDoer.h"

CLASS(GameActorFireEffect, GameActorHealthEffect, FlameVfx, flameNumPerSquareUnit, flameBuffer, flameFpsVariation,
      flameMoveChance, IsGreenFire);

// Gives null for a missing actor or one without a rigidbody, so callers must test the result
// before they emit anything.
static const PixelCollider* HitboxOf(const GameActor* actor) {
    return actor && actor->specRigidbody() ? actor->specRigidbody()->HitboxPixelCollider() : nullptr;
}

static void EmitEmbers(const PixelCollider& hitbox, int count) {
    GlobalSparksDoer::DoRandomParticleBurst(count, hitbox.UnitBottomLeft(), hitbox.UnitTopRight(), {1, 1, 0}, 120,
                                            0.75f, {}, {}, {}, GlobalSparksDoer::SparksType::EMBERS_SWIRLING);
}
static bool HasEmbers() {
    return GameManager::Options()->m_shaderQuality == GameOptions::GenericHighMedLowOption::HIGH;
}

// The whole number that the timer has reached; it keeps the rest.
static int TakeWhole(float& timer) {
    // Nothing comes out until the timer has passed 1; a timer of 2.5 then gives 2 and keeps 0.5
    // for later frames.
    if (timer <= 1) return 0;
    int whole = Mathf::FloorToInt(timer);
    timer -= static_cast<float>(whole);
    return whole;
}

void GameActorFireEffect::OnEffectApplied(GameActor* actor, RuntimeGameActorEffectData* effectData, float) {
    // The callbacks live in effectData and hold it by plain pointer, so it does not keep itself
    // alive. OnEffectRemoved must unhook the same pair from OnPreDeath.
    effectData->OnActorPreDeath = [effectData](Vector2) { DestroyFlames(effectData); };
    actor->healthHaver()->OnPreDeath.Add<&RuntimeGameActorEffectData::HandleActorPreDeath>(effectData);
    // Without flame templates OnFlameAnimationCompleted stays unset, and DestroyFlames takes that
    // as the sign that it has nothing to do.
    if (FlameVfx.empty()) return;
    effectData->OnFlameAnimationCompleted = [this, effectData](spkSpriteAnimator* animator,
                                                               spkSpriteAnimationClip* clip) {
        MoveFlame(effectData, animator, clip);
    };
}

void GameActorFireEffect::MoveFlame(RuntimeGameActorEffectData* effectData, spkSpriteAnimator* flame,
                                    spkSpriteAnimationClip* clip) const {
    const PixelCollider* hitbox = HitboxOf(effectData->actor);
    // A flame ends here, between two runs of its clip, once the effect has let it go or there is
    // no hitbox left to place it on.
    if (effectData->destroyVfx || !hitbox) {
        flame->AnimationCompleted.Remove<&RuntimeGameActorEffectData::HandleFlameAnimationCompleted>(effectData);
        flame->gameObject()->Destroy();
        return;
    }
    if (Random::Value() < flameMoveChance) {
        // Half the hitbox less the buffer: on a hitbox 1 unit wide with a buffer of 1/16, a flame
        // lands at most 0.4375 from the centre.
        Vector2 reach = hitbox->UnitDimensions() * 0.5f - flameBuffer;
        flame->transform()->SetPosition(hitbox->UnitCenter() +
                                        Vector2(Random::Range(-reach.x, reach.x), Random::Range(-reach.y, reach.y)));
    }
    // A new speed for each run keeps the flames out of step; with a variation of 0.5, a clip of 12
    // frames a second plays at 6 to 18.
    flame->Play(clip, 0, clip->fps * Random::Range(1 - flameFpsVariation, 1 + flameFpsVariation));
}

void GameActorFireEffect::EffectTick(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    GameActorHealthEffect::EffectTick(actor, effectData);
    if (const PixelCollider* hitbox = HitboxOf(effectData->actor)) {
        if (HasEmbers()) {
            m_emberCounter += 30 * OrvikTime::DeltaTime();
            if (int count = TakeWhole(m_emberCounter)) EmitEmbers(*hitbox, count);
        }
        EmitFlames(actor, *hitbox);
    }
    // UpdateEffects passes elapsed to IsFinished right after this tick, so the large value counts
    // there in the same step.
    if (actor->IsGone) effectData->elapsed = 10000;
    if ((actor->IsFalling() || actor->IsGone) && !effectData->vfxObjects.empty()) DestroyFlames(effectData);
}

void GameActorFireEffect::EmitFlames(const GameActor* actor, const PixelCollider& hitbox) {
    constexpr float kMaxArea = 30;
    float area = std::min(kMaxArea, hitbox.UnitWidth() * hitbox.UnitHeight());
    // The rate follows the area: 10 flames per square unit over 2 square units give 10 particles a
    // second, and the cap of 30 square units holds it to 150. At 60 frames a second the latter
    // adds 2.5 a frame.
    m_particleTimer += Mathf::Round(static_cast<float>(flameNumPerSquareUnit) * 0.5f * area) * OrvikTime::DeltaTime();
    int count = TakeWhole(m_particleTimer);
    if (count == 0) return;
    Vector2 min = hitbox.UnitBottomLeft(), max = hitbox.UnitTopRight();
    const PixelCollider* ground = actor->specRigidbody()->GroundPixelCollider();
    // A ground collider set by hand may reach beyond the hitbox, so the burning area grows to
    // cover both.
    if (ground && ground->ColliderGenerationMode == PixelCollider::PixelColliderGeneration::Manual) {
        min = Vector2::Min(min, ground->UnitBottomLeft());
        max = Vector2::Max(max, ground->UnitTopRight());
    }
    Vector2 size = max - min;
    // Particles start a little inside the edges: an area of 2 by 4 is inset by 0.15 at the sides
    // and, capped, by 0.25 above and below. The top then comes down by another 0.1.
    Vector2 inset(std::min(size.x * 0.075f, 0.25f), std::min(size.y * 0.075f, 0.25f));
    GlobalSparksDoer::DoRandomParticleBurst(
        count, min + inset, max - inset - Vector2(0, std::min(size.y * 0.05f, 0.1f)), {}, 0, 0, {}, {}, {},
        IsGreenFire ? GlobalSparksDoer::SparksType::STRAIGHT_UP_GREEN_FIRE
                    : GlobalSparksDoer::SparksType::STRAIGHT_UP_FIRE);
}

void GameActorFireEffect::OnEffectRemoved(GameActor* actor, RuntimeGameActorEffectData* effectData) {
    actor->healthHaver()->OnPreDeath.Remove<&RuntimeGameActorEffectData::HandleActorPreDeath>(effectData);
    DestroyFlames(effectData);
}

// The result is not entered in the actor's list of effects, so UpdateEffects does not tick it and
// the caller has to keep it.
Ref<RuntimeGameActorEffectData> GameActorFireEffect::ApplyFlamesToTarget(GameActor* actor, GameActorFireEffect*) {
    Ref<RuntimeGameActorEffectData> effectData = New<RuntimeGameActorEffectData>();
    effectData->actor = actor;
    return effectData;
}

void GameActorFireEffect::DestroyFlames(RuntimeGameActorEffectData* effectData) {
    if (!effectData->OnFlameAnimationCompleted) return;  // it has none
    const GameActor* actor = effectData->actor;
    // Flames move to the common VFX parent so that they can outlast the actor, but those on a
    // frozen actor stay attached to it.
    for (auto& [flame, angle] : effectData->vfxObjects)
        if (flame && !(actor && actor->IsFrozen)) flame->transform()->SetParent(SpawnManager::Instance()->VFX);
    effectData->vfxObjects.clear();
    // The flames are not destroyed at once: each may finish its clip, and MoveFlame destroys it on
    // seeing this flag.
    effectData->destroyVfx = true;
    const PixelCollider* hitbox = HitboxOf(actor);
    // The burst of embers is for an actor that has died, so a fire that merely runs out ends
    // without it.
    if (!HasEmbers() || !hitbox || !actor->healthHaver() || actor->healthHaver()->GetCurrentHealth() > 0) return;
    EmitEmbers(*hitbox, std::max(1, static_cast<int>(hitbox->UnitWidth() * hitbox->UnitHeight() * 75)));
}
