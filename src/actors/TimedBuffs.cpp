/*
 * Runs effects on a target for a limited time: health changes in ticks, a delayed explosion,
 * gathering pieces and a change of speed. What hits carries the buff as a template, whose
 * AddSelfToTarget looks at the buffs already on the target, then prolongs one or adds a new
 * component and calls Initialize to copy the settings. From there a routine counts elapsed up to a
 * limit and cleans up at the end. The buffs that need health share the handling of settings and
 * effect through TimedBuff.
 */
#include "actors/AIActor.h"
#include "actors/AppliedEffectBase.h"
#include "actors/BuffVFXAnimator.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/effects/PersistentVFXBehaviour.h"
#include "world/explosions/Exploder.h"

// What lasts for a time on somebody with health, with an effect to see it by.
class TimedBuff : public AppliedEffectBase {
public:
    Ref<GameObject> vfx;

    // Has to come before Initialize, since TakeSettings turns down a buff that has no hh.
    void WhenCreated() override { hh = GetComponent<HealthHaver>(); }

protected:
    bool IsTargetAlive() const { return hh && hh->IsAlive(); }

    // False when it is of another class; then this buff ends.
    template <class T>
    bool TakeSettings(AppliedEffectBase* source) {
        if (hh && Is<T>(source)) {
            // Copies the fields that CLASS names. Flags such as wasDuplicate and shouldBurst
            // aren't among them, so AddSelfToTarget can set them before Initialize without losing
            // them.
            ClassInfoOf<T>.CopyFields(this, source);
            return true;
        }
        GameObject::Destroy(this);
        return false;
    }

    void ShowVFX() {
        instantiatedVFX = SpawnVFXOnTarget(vfx);
        auto* animator = instantiatedVFX ? instantiatedVFX->GetComponent<BuffVFXAnimator>() : nullptr;
        if (animator) animator->Initialize(GetComponent<GameActor>());
    }

    BuffVFXAnimator* PersistentVFX() const {
        auto* animator = instantiatedVFX ? instantiatedVFX->GetComponent<BuffVFXAnimator>() : nullptr;
        // An effect whose animator lacks persistsOnDeath counts as none here, and its buff has to
        // remove it in another way.
        return animator && animator->persistsOnDeath ? animator : nullptr;
    }
    // Lets fall what persists. Whether it does.
    bool DropPersistentVFX() const {
        if (!PersistentVFX()) return false;
        if (auto* animator = instantiatedVFX->GetComponent<spkSpriteAnimator>()) animator->Stop();
        PersistentVFXBehaviour::BecomeDebris(instantiatedVFX->GetComponent<spkBaseSprite>(), {}, 0.5f);
        return true;
    }

    float elapsed = 0;
    Ref<GameObject> instantiatedVFX;
    Ref<HealthHaver> hh;
};
CLASS(TimedBuff, AppliedEffectBase, vfx);

ENUM(HealthModificationBuffHealthModificationType, BLEED = 0, POISON = 1, REGEN = 2, UNIQUE = 3);

// Heals or hurts in ticks, more or less from one to the next. A second hit of the type makes it last longer.
class HealthModificationBuff : public TimedBuff {
public:
    using HealthModificationType = HealthModificationBuffHealthModificationType;

    HealthModificationType type = HealthModificationType::BLEED;
    bool supportsMultipleInstances = false;  // a second hit adds one more instead
    // Must be above zero, because elapsed moves on by this alone and would otherwise never reach
    // lifetime.
    float tickPeriod = 0;
    float lifetime = 0;
    float healthChangeAtStart = 0;  // a tick; negative hurts
    float healthChangeAtEnd = 0;
    float maxLifetime = 0;       // from any moment on
    float ChanceToApplyVFX = 1;  // of further instances

    void AddSelfToTarget(GameObject* target) override {
        if (!target->GetComponent<HealthHaver>()) return;
        bool isDuplicate = false;
        for (auto* running : target->GetComponents<HealthModificationBuff>()) {
            // Types don't touch each other: a poison leaves a running bleed as it is and starts
            // beside it.
            if (running->type != type) continue;
            if (!supportsMultipleInstances) return running->ExtendLength(lifetime);
            isDuplicate = true;
        }
        auto* buff = target->AddComponent<HealthModificationBuff>();
        buff->wasDuplicate = isDuplicate;
        buff->Initialize(this);
    }

    void Initialize(AppliedEffectBase* source) override {
        if (!TakeSettings<HealthModificationBuff>(source)) return;
        // The first of its type always shows the effect; with a chance of 0.25, about one in four
        // of the further ones does.
        if (!wasDuplicate || Random::Value() <= ChanceToApplyVFX) ShowVFX();
        Routines::Start(nullptr, this, Tick());
    }

    // The cap is measured from now. With lifetime 5, elapsed 4 and maxLifetime 5, a hit that
    // brings 5 gives min(10, 9) = 9, so five seconds remain.
    void ExtendLength(float time) { lifetime = std::min(lifetime + time, elapsed + maxLifetime); }

private:
    // Goes on until its next tick when the target is gone, to drop the effect.
    Routine Tick() {
        // The component may be gone when a wait ends, so this is asked before it is destroyed at
        // the end.
        Ref<HealthModificationBuff> self = this;
        while (elapsed < lifetime && IsTargetAlive()) {
            // Raised before the amount is worked out, so the first tick comes at once but is
            // already one step along. From -2 to -6 with a lifetime of 4 and a period of 1, the
            // ticks hurt by 3, 4, 5 and 6.
            elapsed += tickPeriod;
            // A longer lifetime makes the share smaller and moves the amount back towards its
            // start: from -2 to -6, at elapsed 3, it is -5 with lifetime 4 but -3.5 with 8.
            float amount = Mathf::Lerp(healthChangeAtStart, healthChangeAtEnd, elapsed / lifetime);
            if (amount < 0)
                hh->ApplyDamage(-amount, {}, gameObject()->Name(), CoreDamageTypes::None,
                                DamageCategory::DamageOverTime);
            else
                hh->ApplyHealing(amount);
            co_await Seconds(tickPeriod);
        }
        if (instantiatedVFX && !DropPersistentVFX()) instantiatedVFX->Destroy();
        if (self) GameObject::Destroy(this);
    }

    bool wasDuplicate = false;
};
CLASS(HealthModificationBuff, TimedBuff, type, supportsMultipleInstances, tickPeriod, lifetime, healthChangeAtStart,
      healthChangeAtEnd, maxLifetime, ChanceToApplyVFX);

// Explodes shortly after the last hit. All hits but the first only add the explosion's damage.
class DelayedExplosiveBuff : public TimedBuff {
public:
    bool additionalInstancesRefreshDelay = true;
    float delayBeforeBurst = 0.25f;
    Ref<ExplosionData> explosionData;

    void AddSelfToTarget(GameObject* target) override {
        if (!target->GetComponent<HealthHaver>()) return;
        auto running = target->GetComponents<DelayedExplosiveBuff>();
        // With the list emptied, this hit counts as a first one: the others keep their countdowns,
        // and it brings an explosion of its own.
        if (!additionalInstancesRefreshDelay) running.clear();
        // All countdowns begin again and so end together. With a delay of 0.25, hits at 0 and 0.2
        // s both burst at about 0.45 s.
        for (auto* buff : running) buff->ExtendLength();
        auto* buff = target->AddComponent<DelayedExplosiveBuff>();
        buff->IsSecondaryBuff = !running.empty();
        buff->Initialize(this);
    }

    void Initialize(AppliedEffectBase* source) override {
        if (!TakeSettings<DelayedExplosiveBuff>(source)) return;
        ShowVFX();
        StartRoutine(CountDown());
    }

    void ExtendLength() { elapsed = 0; }

private:
    Routine CountDown() {
        for (; elapsed < delayBeforeBurst && IsTargetAlive(); co_await NextFrame()) elapsed += OrvikTime::DeltaTime();
        // The death of the target cuts the countdown short but doesn't prevent the burst; only the
        // loss of its HealthHaver does.
        if (hh) Burst();
        // Unlike in the other buffs, an effect that persists doesn't become debris here: it plays
        // out and then removes itself.
        if (PersistentVFX()) {
            instantiatedVFX->GetComponent<spkBaseSprite>()->OverrideMaterialMode =
                spkBaseSprite::SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_COMPLEX;
            instantiatedVFX->GetComponent<spkSpriteAnimator>()->PlayAndDestroyObject();
        } else if (instantiatedVFX) {
            instantiatedVFX->Destroy();
        }
        GameObject::Destroy(this);
    }

    void Burst() {
        // Three hits that refresh the delay make one explosion and two plain blows of the same
        // damage, so the surroundings are hit only once.
        if (IsSecondaryBuff)
            hh->ApplyDamage(explosionData->damage, {}, "");
        else if (const AIActor* enemy = GetComponent<AIActor>())
            Exploder::Explode(enemy->CenterPosition(), explosionData, {}, nullptr, true);
    }

    bool IsSecondaryBuff = false;
};
CLASS(DelayedExplosiveBuff, TimedBuff, additionalInstancesRefreshDelay, delayBeforeBurst, explosionData);

ENUM(TetrisBuffTetrisType, BLOCK = 0, L = 1, L_REVERSED = 2, S = 3, S_REVERSED = 4, T = 5, LINE = 6);

// Pieces gather in an enemy until a line comes, which makes all of them burst.
class TetrisBuff : public TimedBuff {
public:
    using TetrisType = TetrisBuffTetrisType;

    TetrisType type = TetrisType::BLOCK;
    Ref<ExplosionData> tetrisExplosion;
    float lifetime = 0;
    float maxLifetime = 0;

    void AddSelfToTarget(GameObject* target) override {
        if (!target->GetComponent<HealthHaver>()) return;
        bool isLine = type == TetrisType::LINE;
        // Pieces already there are only flagged, and each bursts in its own routine. A line on
        // three pieces deals 4 times 6, so 24, besides its explosion.
        if (isLine)
            for (auto* piece : target->GetComponents<TetrisBuff>()) piece->shouldBurst = true;
        auto* piece = target->AddComponent<TetrisBuff>();
        piece->shouldBurst = isLine;
        piece->Initialize(this);
    }

    void Initialize(AppliedEffectBase* source) override {
        if (!TakeSettings<TetrisBuff>(source)) return;
        ShowVFX();
        StartRoutine(WaitForLine());
    }

    void ExtendLength(float time) { lifetime = std::min(lifetime + time, elapsed + maxLifetime); }

private:
    Routine WaitForLine() {
        for (; elapsed < lifetime && !shouldBurst && IsTargetAlive(); co_await NextFrame())
            elapsed += OrvikTime::DeltaTime();
        // A line has skipped the loop, so it waits a frame here, just as the flagged pieces wake
        // from NextFrame before they see shouldBurst.
        if (elapsed == 0) co_await NextFrame();
        if (shouldBurst) Burst();
        // The effect ends in one of three ways: one that persists becomes debris, another with an
        // animator is told to drop, and one without an animator is destroyed.
        auto* animator = instantiatedVFX ? instantiatedVFX->GetComponent<BuffVFXAnimator>() : nullptr;
        if (animator && !DropPersistentVFX())
            animator->ForceDrop();
        else if (instantiatedVFX && !animator)
            instantiatedVFX->Destroy();
        GameObject::Destroy(this);
    }

    void Burst() {
        const AIActor* enemy = GetComponent<AIActor>();
        if (enemy && type == TetrisType::LINE) Exploder::Explode(enemy->CenterPosition(), tetrisExplosion, {});
        // Asked after the explosion and anew for each piece, so that a piece which finds the
        // target dead adds no damage.
        if (IsTargetAlive())
            hh->ApplyDamage(ExplosionDamagePerTetromino, {}, gameObject()->Name(), CoreDamageTypes::None,
                            DamageCategory::DamageOverTime);
        shouldBurst = false;
    }

    bool shouldBurst = false;
    static constexpr float ExplosionDamagePerTetromino = 6;
};
CLASS(TetrisBuff, TimedBuff, type, tetrisExplosion, lifetime, maxLifetime);

// Makes a body faster or slower for a time.
class SpeedModificationBuff : public AppliedEffectBase {
public:
    float maximumSpeedModifier = 1;  // of its speed
    float lifespan = 0;
    float maxLifespan = 0;  // from any moment on

    void AddSelfToTarget(GameObject* target) override {
        if (!target->GetComponent<SpeculativeRigidbody>()) return;
        // One buff for each body, so factors never multiply. A further hit lends only its
        // lifespan; its own maximumSpeedModifier is ignored.
        if (auto* running = target->GetComponent<SpeedModificationBuff>()) return running->ExtendLength(lifespan);
        target->AddComponent<SpeedModificationBuff>()->Initialize(this);
    }

    void Initialize(AppliedEffectBase* source) override {
        if (!Is<SpeedModificationBuff>(source)) return GameObject::Destroy(this);
        ClassInfoOf<SpeedModificationBuff>.CopyFields(this, source);
        // AddSelfToTarget has made sure that there is a body.
        GetComponent<SpeculativeRigidbody>()->OnPreMovement.Add<&SpeedModificationBuff::ModifyVelocity>(this);
        StartRoutine(CountDown());
    }

    void ExtendLength(float time) { lifespan = std::min(lifespan + time, elapsed + maxLifespan); }

private:
    // Scales whatever Velocity holds just before a move. At 0.5, a value that nobody has set anew
    // since the last move would shrink to a quarter.
    void ModifyVelocity(SpeculativeRigidbody* body) { body->Velocity = body->Velocity * maximumSpeedModifier; }

    Routine CountDown() {
        for (; elapsed < lifespan; co_await NextFrame()) elapsed += OrvikTime::DeltaTime();
        GameObject::Destroy(this);
    }

    float elapsed = 0;
};
CLASS(SpeedModificationBuff, AppliedEffectBase, maximumSpeedModifier, lifespan, maxLifespan);
