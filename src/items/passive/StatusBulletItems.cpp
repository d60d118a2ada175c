// Items that give their holder's shots ailments for those they hit. Only content names them.
#include "actors/AIActor.h"
#include "actors/DamageTypeModifier.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/GameActorHealthEffect.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/BounceProjModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/OrvikResources.h"
#include "world/SpawnManager.h"
#include "world/effects/ParticleKiller.h"

// A factor on the chance of a shot while the holder has RequiredSynergy active. ChanceFor
// multiplies in every active entry, so they compound: 2 and 1.5 together turn a chance of 0.1 into
// 0.3. The default of 1 changes nothing.
struct BulletStatusEffectItemSynergy {
    CustomSynergyType RequiredSynergy{};
    float ChanceMultiplier = 1;
};
RECORD(BulletStatusEffectItemSynergy, RequiredSynergy, ChanceMultiplier);

namespace {
// The base of both: what they share with each other.
class StatusBulletItem : public PassiveItem {
public:
    // Shots, beams and beam ticks need separate hooks: a shot gets its ailments as one package,
    // while a beam rolls again on its ticks. An override has to call this version too, or none of
    // the Change and Affect methods would be reached.
    void EnableEffect(PlayerController* player) override {
        Subscribe<&StatusBulletItem::PostProcessProjectile>(player->PostProcessProjectile);
        Subscribe<&StatusBulletItem::PostProcessBeam>(player->PostProcessBeam);
        Subscribe<&StatusBulletItem::PostProcessBeamTick>(player->PostProcessBeamTick);
    }

protected:
    // The subclass makes its own roll in here. The scalar comes with the event, and both
    // subclasses hand it to Scaled.
    virtual void ChangeProjectile(Projectile* projectile, float effectChanceScalar) = 0;
    virtual void ChangeBeam(BeamController* beam) {}
    // Stated per second, so that content needn't know how often a beam ticks; PostProcessBeamTick
    // turns it into the chance of one tick.
    virtual float BeamChancePerSecond() const = 0;
    // Runs only after the roll for the tick has succeeded, so an implementation decides which
    // ailment to apply, not whether to.
    virtual void AffectActor(GameActor* target) = 0;

    // Only what doesn't always happen depends on the gun's pace.
    static float Scaled(float chance, float scalar) { return chance < 1 ? chance * scalar : chance; }

    // Replaces the whole list of targets instead of adding to it, so the guid of the last call is
    // the only one left.
    static void LetTransmogrify(Projectile* projectile, const std::string& guid) {
        projectile->CanTransmogrify = true;
        projectile->ChanceToTransmogrify = 1;
        projectile->TransmogrifyTargetGuids = {guid};
    }
    // The cast gives null for an actor that isn't an AIActor, so a player who is hit stays as he
    // is.
    static void Transmogrify(GameActor* target, const std::string& guid) {
        if (auto* enemy = As<AIActor>(target))
            enemy->Transmogrify(EnemyDatabase::GetOrLoadByGuid(guid),
                                OrvikResources::Load("Global VFX/VFX_Item_Spawn_Poof"));
    }

private:
    void PostProcessProjectile(Projectile* projectile, float effectChanceScalar) {
        ChangeProjectile(projectile, effectChanceScalar);
    }
    void PostProcessBeam(BeamController* beam) {
        if (beam) ChangeBeam(beam);
    }
    // A body without an actor is passed over before any number is drawn. The chance per second and
    // tickRate together give the chance for this tick.
    void PostProcessBeamTick(BeamController*, SpeculativeRigidbody* hitRigidbody, float tickRate) {
        GameActor* target = hitRigidbody->gameActor();
        if (target && Random::Value() < OrvikMathCollege::SliceProbability(BeamChancePerSecond(), tickRate))
            AffectActor(target);
    }
};
CLASS(StatusBulletItem, PassiveItem);

// All its ailments at once, by chance.
class BulletStatusEffectItem : public StatusBulletItem {
public:
    using Synergy = BulletStatusEffectItemSynergy;

    // One roll against this decides over the whole package, not over single ailments. Below 1 it
    // is scaled by the event's scalar; from 1 on it is taken as it is.
    float chanceOfActivating = 1;
    // Used for beam ticks alone. The synergies in ChanceFor don't touch it.
    float chanceFromBeamPerSecond = 1;
    bool TintBullets = false;
    bool TintBeams = false;
    Color TintColor{0, 1, 0, 1};
    int TintPriority = 5;
    Ref<GameObject> ParticlesToAdd;
    bool AddsDamageType = false;
    CoreDamageTypes DamageTypesToAdd = CoreDamageTypes::None;
    bool AppliesSpeedModifier = false;
    Ref<GameActorSpeedEffect> SpeedModifierEffect;
    bool AppliesDamageOverTime = false;
    Ref<GameActorHealthEffect> HealthModifierEffect;
    bool AppliesCharm = false;
    Ref<GameActorCharmEffect> CharmModifierEffect;
    bool AppliesFreeze = false;
    Ref<GameActorFreezeEffect> FreezeModifierEffect;
    // Needs AppliesFreeze as well. It matters for shots only: a beam applies FreezeModifierEffect
    // with the amount it already has.
    bool FreezeScalesWithDamage = false;
    float FreezeAmountPerDamage = 1;
    bool AppliesFire = false;
    Ref<GameActorFireEffect> FireModifierEffect;
    // Protects the holder rather than changing his shots, and lasts from EnableEffect to
    // DisableEffect.
    bool ConfersElectricityImmunity = false;
    bool AppliesTransmog = false;
    std::string TransmogTargetGuid;
    std::vector<Synergy> Synergies;

    void EnableEffect(PlayerController* player) override {
        if (ConfersElectricityImmunity) {
            // A multiplier of 0 cancels electric damage. The modifier is kept in a member because
            // DisableEffect has to find this very object in the holder's list again.
            m_electricityImmunity = New<DamageTypeModifier>();
            m_electricityImmunity->damageType = CoreDamageTypes::Electric;
            m_electricityImmunity->damageMultiplier = 0;
            player->healthHaver()->damageTypeModifiers.push_back(m_electricityImmunity);
        }
        StatusBulletItem::EnableEffect(player);
    }
    // Takes out only the modifier that this item added, so electric modifiers from other sources
    // stay in the list. Without a player there is no list to clean, but the reference is still
    // dropped.
    void DisableEffect(PlayerController* disablingPlayer) override {
        if (disablingPlayer && m_electricityImmunity)
            std::erase(disablingPlayer->healthHaver()->damageTypeModifiers, m_electricityImmunity);
        m_electricityImmunity = nullptr;
        StatusBulletItem::DisableEffect(disablingPlayer);
    }

private:
    float BeamChancePerSecond() const override { return chanceFromBeamPerSecond; }

    // The order counts. The base chance is scaled first, for example 0.5 with a scalar of 0.2 to
    // 0.1; then a synergy may raise it to 1; the factors come last and so act on the raised value
    // too. A forced 1 with a ChanceMultiplier of 0.5 ends as 0.5.
    float ChanceFor(float effectChanceScalar) const {
        float chance = Scaled(chanceOfActivating, effectChanceScalar);
        // The holder may have no gun in hand; then the synergies for the first and last shot of a
        // clip are left out.
        const Gun* gun = m_owner->CurrentGun();
        if (gun && (AppliesFreeze || AppliesFire || AppliesDamageOverTime)) {
            // The index counts from 0, so in a clip of 6 the last shot has index 5. In a clip of 1
            // the same shot is both first and last.
            bool isFirst = gun->LastShotIndex == 0, isLast = gun->ClipCapacity() == gun->LastShotIndex + 1;
            if ((isFirst && m_owner->HasActiveBonusSynergy(CustomSynergyType::ALPHA_STATUS)) ||
                (isLast && m_owner->HasActiveBonusSynergy(CustomSynergyType::OMEGA_STATUS)))
                chance = 1;
        }
        if (AppliesCharm && m_owner->HasActiveBonusSynergy(CustomSynergyType::UNBELIEVABLY_CHARMING)) chance = 1;
        // May lift the result above 1, which does no harm, as it is only compared with a random
        // number.
        if (AppliesTransmog && m_owner->HasActiveBonusSynergy(CustomSynergyType::BE_A_CHICKEN)) chance *= 1.5f;
        for (const Synergy& synergy : Synergies)
            if (m_owner->HasActiveBonusSynergy(synergy.RequiredSynergy)) chance *= synergy.ChanceMultiplier;
        return chance;
    }

    void ChangeProjectile(Projectile* projectile, float effectChanceScalar) override {
        // The roll guards everything below, so a shot gets all the chosen changes or none, tint
        // and particles included.
        if (Random::Value() >= ChanceFor(effectChanceScalar)) return;
        // Joined with the types the shot already has, which would be lost in a plain assignment.
        if (AddsDamageType) projectile->damageTypes = projectile->damageTypes | DamageTypesToAdd;
        if (ParticlesToAdd) AddParticles(projectile);
        // Has to come before the effect is added below, so that the shot carries the amount for
        // its own damage: 8 damage at 0.5 per damage freezes by 4.
        if (FreezeScalesWithDamage && AppliesFreeze)
            FreezeModifierEffect->FreezeAmount = projectile->ModifiedDamage() * FreezeAmountPerDamage;
        std::vector<Ref<GameActorEffect>>& effects = projectile->statusEffectsToApply;
        if (AppliesSpeedModifier) effects.emplace_back(SpeedModifierEffect);
        if (AppliesDamageOverTime) effects.emplace_back(HealthModifierEffect);
        if (AppliesFreeze) effects.emplace_back(FreezeModifierEffect);
        if (AppliesCharm) effects.emplace_back(CharmModifierEffect);
        if (AppliesFire) effects.emplace_back(FireModifierEffect);
        // LetTransmogrify would overwrite the targets of a shot that can already transmogrify, so
        // such a shot keeps what it has.
        if (AppliesTransmog && !projectile->CanTransmogrify) LetTransmogrify(projectile, TransmogTargetGuid);
        if (TintBullets) projectile->AdjustPlayerProjectileTint(TintColor, TintPriority);
    }

    void AddParticles(Projectile* projectile) const {
        constexpr Vector3 kPlace(0, 0, 0.5f);
        // Spawning can yield nothing; the shot then goes on without particles.
        GameObject* particles = SpawnManager::SpawnVFX(ParticlesToAdd, true);
        if (!particles) return;
        // The parent comes first because the position set next is local to it; this way the
        // particles fly along with the shot.
        particles->transform()->SetParent(projectile->transform());
        particles->transform()->SetLocalPosition(kPlace);
        if (auto* killer = particles->GetComponent<ParticleKiller>()) killer->ForceInit();
    }

    // Not subject to a chance: with TintBeams on, a beam is tinted even if none of its ticks
    // brings an ailment. Half the alpha makes it fainter than a shot, 0.5 instead of 1 with the
    // default colour.
    void ChangeBeam(BeamController* beam) override {
        if (TintBeams)
            beam->AdjustPlayerBeamTint({TintColor.r, TintColor.g, TintColor.b, TintColor.a / 2}, TintPriority);
    }

    // The beam's counterpart to ChangeProjectile, acting on the target directly. Damage types and
    // particles belong to shots and have no part here.
    void AffectActor(GameActor* target) override {
        if (AppliesSpeedModifier) target->ApplyEffect(SpeedModifierEffect);
        if (AppliesDamageOverTime) target->ApplyEffect(HealthModifierEffect);
        if (AppliesFreeze) target->ApplyEffect(FreezeModifierEffect);
        if (AppliesCharm) target->ApplyEffect(CharmModifierEffect);
        if (AppliesFire) target->ApplyEffect(FireModifierEffect);
        if (AppliesTransmog) Transmogrify(target, TransmogTargetGuid);
    }

    Ref<DamageTypeModifier> m_electricityImmunity;
};
CLASS(BulletStatusEffectItem, StatusBulletItem, chanceOfActivating, chanceFromBeamPerSecond, TintBullets, TintBeams,
      TintColor, TintPriority, ParticlesToAdd, AddsDamageType, DamageTypesToAdd, AppliesSpeedModifier,
      SpeedModifierEffect, AppliesDamageOverTime, HealthModifierEffect, AppliesCharm, CharmModifierEffect,
      AppliesFreeze, FreezeModifierEffect, FreezeScalesWithDamage, FreezeAmountPerDamage, AppliesFire,
      FireModifierEffect, ConfersElectricityImmunity, AppliesTransmog, TransmogTargetGuid, Synergies);

// Each shot is different: its size, speed, bounces, and one of six ailments.
class ChaosBulletsItem : public StatusBulletItem {
public:
    // Rolled again after each success, up to kMostAdditions times. At 0.5, half of the shots get
    // at least one bounce and a quarter at least two.
    float ChanceToAddBounce = 0;
    float ChanceToAddPierce = 0;
    float ChanceToFat = 0.1f;
    // The range for the factor of a fat shot; it multiplies the scale the shot already has.
    float MinFatScale = 1.25f;
    float MaxFatScale = 1.75f;
    bool UsesVelocityModificationCurve = false;
    // Read at a random place, not over time: the value found there multiplies the shot's speed
    // once.
    AnimationCurve VelocityModificationCurve;
    // Covers the ailment and its tint only. Speed, bounces, piercing and size have their own
    // rolls, which the event's scalar doesn't change.
    float ChanceOfActivatingStatusEffect = 1;
    float ChanceOfStatusEffectFromBeamPerSecond = 1;
    // The six weights are relative and needn't add up to 1: weights of 1 and 3 alone mean a
    // quarter and three quarters. An ailment of weight 0 is not chosen. One with a weight needs
    // its effect set too, since a missing effect is taken for a transmogrification.
    float SpeedModifierWeight = 0;
    Ref<GameActorSpeedEffect> SpeedModifierEffect;
    Color SpeedTintColor;
    float PoisonModifierWeight = 0;
    Ref<GameActorHealthEffect> HealthModifierEffect;
    Color PoisonTintColor;
    float FreezeModifierWeight = 0;
    Ref<GameActorFreezeEffect> FreezeModifierEffect;
    Color FreezeTintColor;
    bool FreezeScalesWithDamage = false;
    float FreezeAmountPerDamage = 1;
    float CharmModifierWeight = 0;
    Ref<GameActorCharmEffect> CharmModifierEffect;
    Color CharmTintColor;
    float BurnModifierWeight = 0;
    Ref<GameActorFireEffect> FireModifierEffect;
    Color FireTintColor;
    float TransmogrifyModifierWeight = 0;
    std::string TransmogTargetGuid;
    Color TransmogrifyTintColor;
    bool TintBullets = false;
    int TintPriority = 6;

private:
    // Ends the loops for bounces and piercing even if their chance is 1.
    static constexpr int kMostAdditions = 10;

    // A short-lived view of one choice. The effect is a plain pointer; the item's own Ref keeps
    // the object.
    struct Ailment {
        float weight = 0;
        GameActorEffect* effect = nullptr;  // none for a change into something else
        Color tint = Color::White();
    };

    // Without any, a white one of no weight.
    Ailment ChooseAilment() const {
        const Ailment ailments[] = {{SpeedModifierWeight, SpeedModifierEffect, SpeedTintColor},
                                    {PoisonModifierWeight, HealthModifierEffect, PoisonTintColor},
                                    {FreezeModifierWeight, FreezeModifierEffect, FreezeTintColor},
                                    {CharmModifierWeight, CharmModifierEffect, CharmTintColor},
                                    {BurnModifierWeight, FireModifierEffect, FireTintColor},
                                    {TransmogrifyModifierWeight, nullptr, TransmogrifyTintColor}};
        float sum = 0;
        for (const Ailment& ailment : ailments) sum += ailment.weight;
        // A point on a line on which the weights lie end to end. With weights 1, 0 and 3 and a
        // draw of 0.5 the choice is 2: not below 1, so 1 remains; not below 0; below 3, so the
        // third is taken.
        float choice = sum * Random::Value();
        for (const Ailment& ailment : ailments) {
            // Strictly less, so that a weight of 0 can't win even when the choice is exactly 0.
            if (choice < ailment.weight) return ailment;
            choice -= ailment.weight;
        }
        return {};
    }

    // The changes to flight and size come before the roll for the ailment, because a failed roll
    // returns and would skip them.
    void ChangeProjectile(Projectile* projectile, float effectChanceScalar) override {
        if (UsesVelocityModificationCurve)
            projectile->baseData.speed *= VelocityModificationCurve.Evaluate(Random::Value());
        for (int i = 0; i < kMostAdditions && Random::Value() < ChanceToAddBounce; ++i) AddBounce(projectile);
        for (int i = 0; i < kMostAdditions && Random::Value() < ChanceToAddPierce; ++i) AddPierce(projectile);
        if (Random::Value() < ChanceToFat)
            projectile->AdditionalScaleMultiplier *= Random::Range(MinFatScale, MaxFatScale);
        if (Random::Value() >= Scaled(ChanceOfActivatingStatusEffect, effectChanceScalar)) return;
        Ailment ailment = ChooseAilment();
        // Three outcomes: an effect to carry, a transmogrification if only a weight is there, or
        // nothing if all weights are 0.
        if (ailment.effect)
            AddEffect(projectile, ailment.effect);
        else if (ailment.weight > 0)
            LetTransmogrify(projectile, TransmogTargetGuid);
        if (TintBullets) projectile->AdjustPlayerProjectileTint(ailment.tint, TintPriority);
    }

    void AddEffect(Projectile* projectile, GameActorEffect* effect) {
        // Comparing the pointers tells whether freeze was the ailment chosen; the others keep
        // their strength.
        if (FreezeScalesWithDamage && effect == FreezeModifierEffect)
            FreezeModifierEffect->FreezeAmount = projectile->ModifiedDamage() * FreezeAmountPerDamage;
        projectile->statusEffectsToApply.emplace_back(effect);
    }

    // A shot that already bounces keeps its component and gains one bounce. A new component is set
    // to 1 outright, so its default count doesn't matter.
    static void AddBounce(Projectile* projectile) {
        if (auto* bouncer = projectile->GetComponent<BounceProjModifier>())
            ++bouncer->numberOfBounces;
        else
            projectile->gameObject()->AddComponent<BounceProjModifier>()->numberOfBounces = 1;
    }

    // Each success adds 2, so three of them give a plain shot 6. Only a component added here is
    // told to pierce breakables; an existing one keeps its own setting.
    static void AddPierce(Projectile* projectile) {
        constexpr int kPenetration = 2;
        if (auto* piercer = projectile->GetComponent<PierceProjModifier>()) {
            piercer->penetration += kPenetration;
            return;
        }
        auto* piercer = projectile->gameObject()->AddComponent<PierceProjModifier>();
        piercer->penetration = kPenetration;
        piercer->penetratesBreakables = true;
    }

    float BeamChancePerSecond() const override { return ChanceOfStatusEffectFromBeamPerSecond; }

    // Chooses anew for each successful tick, so one beam can bring several different ailments to
    // the same target.
    void AffectActor(GameActor* target) override {
        Ailment ailment = ChooseAilment();
        if (ailment.effect)
            target->ApplyEffect(ailment.effect);
        else if (ailment.weight > 0)
            Transmogrify(target, TransmogTargetGuid);
    }
};
CLASS(ChaosBulletsItem, StatusBulletItem, ChanceToAddBounce, ChanceToAddPierce, ChanceToFat, MinFatScale, MaxFatScale,
      UsesVelocityModificationCurve, VelocityModificationCurve, ChanceOfActivatingStatusEffect,
      ChanceOfStatusEffectFromBeamPerSecond, SpeedModifierWeight, SpeedModifierEffect, SpeedTintColor,
      PoisonModifierWeight, HealthModifierEffect, PoisonTintColor, FreezeModifierWeight, FreezeModifierEffect,
      FreezeTintColor, FreezeScalesWithDamage, FreezeAmountPerDamage, CharmModifierWeight, CharmModifierEffect,
      CharmTintColor, BurnModifierWeight, FireModifierEffect, FireTintColor, TransmogrifyModifierWeight,
      TransmogTargetGuid, TransmogrifyTintColor, TintBullets, TintPriority);
}  // namespace
