// Items that change how their holder's shots fly and hit, one thing each, and that no other code names.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "combat/beams/BasicBeamController.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/PierceProjModifier.h"
#include "combat/shots/HelixProjectile.h"
#include "combat/shots/InputGuidedProjectile.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileMotionModule.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/FireRate.h"
#include "items/passive/ScalingProjectileModifier.h"
#include "items/passive/ShotChangingItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"

namespace {
// Jammed enemies are hurt more.
class SilverBulletsPassiveItem : public ShotChangingItem {
public:
    float BlackPhantomDamageMultiplier = 2;
    bool TintBullets = false;
    Color TintColor{0.5f, 0.5f, 0.5f, 1};
    int TintPriority = 1;
    Ref<GameObject> SynergyPowerVFX;

    void EnableEffect(PlayerController* player) override {
        ShotChangingItem::EnableEffect(player);
        Subscribe<&SilverBulletsPassiveItem::HandleKilledEnemy>(player->OnKilledEnemyContext);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        // The player's list holds the same object as m_synergyStat, so it can be found by
        // comparing Refs. Without a gain so far there is nothing to erase or recalculate.
        if (disablingPlayer && m_synergyStat) {
            std::erase(disablingPlayer->ownerlessStatModifiers, m_synergyStat);
            disablingPlayer->stats->RecalculateStats(disablingPlayer);
        }
        // Forgotten, so that the next holder starts from 1 again.
        m_synergyStat = nullptr;
        ShotChangingItem::DisableEffect(disablingPlayer);
    }

    void MidGameSerialize(std::vector<Value>& data) override {
        ShotChangingItem::MidGameSerialize(data);
        // 1 stands for no strength gained, and MidGameDeserialize adds nothing for it.
        data.emplace_back(static_cast<double>(m_synergyStat ? m_synergyStat->amount : 1));
    }
    void MidGameDeserialize(const std::vector<Value>& data) override {
        ShotChangingItem::MidGameDeserialize(data);
        const float strength = data.empty() || data[0].IsNone() ? 1 : static_cast<float>(data[0].AsFloat());
        // Adds only what is still missing, so restoring twice does not count twice: a saved 1.05
        // with 1.02 present gives a gain of 0.05 - 0.02 = 0.03.
        if (m_owner && strength > 1)
            Strengthen(m_owner, strength - 1 - (m_synergyStat ? m_synergyStat->amount - 1 : 0));
    }

private:
    void ChangeProjectile(Projectile* projectile) override {
        projectile->BlackPhantomDamageMultiplier *= BlackPhantomDamageMultiplier;
        // Multiplies on top of the item's own factor: 2 * 1.5 makes 3 with the default.
        if (m_owner->HasActiveBonusSynergy(CustomSynergyType::DEMONHUNTER))
            projectile->BlackPhantomDamageMultiplier *= 1.5f;
        if (TintBullets) projectile->AdjustPlayerProjectileTint(TintColor, TintPriority);
    }
    void ChangeBeam(BeamController* beam) override {
        beam->AdjustPlayerBeamTint({TintColor.r, TintColor.g, TintColor.b, TintColor.a / 2}, TintPriority);
    }

    // Their curse turns into strength.
    void HandleKilledEnemy(PlayerController* player, HealthHaver* killedEnemy) {
        // Gains are added, not compounded: 40 such kills bring the multiplier from 1 to 1.1.
        constexpr float kGain = 0.0025f;
        const AIActor* enemy = killedEnemy ? killedEnemy->aiActor() : nullptr;
        if (!enemy || !enemy->IsBlackPhantom() ||
            !player->HasActiveBonusSynergy(CustomSynergyType::BLESSED_CURSED_BULLETS))
            return;
        Strengthen(player, kGain);
        if (SynergyPowerVFX) player->PlayEffectOnActor(SynergyPowerVFX, {0, -0.5f, 0});
    }

    void Strengthen(PlayerController* player, float gain) {
        // Made at the first gain with a neutral 1 and put into the player's list once. Later gains
        // change that same object in place and need just the recalculation.
        if (!m_synergyStat) {
            m_synergyStat =
                StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE, 1);
            // MidGameSerialize stores its amount already; saved with the player as well, it would
            // count twice after loading.
            m_synergyStat->ignoredForSaveData = true;  // it is the item's
            player->ownerlessStatModifiers.push_back(m_synergyStat);
        }
        m_synergyStat->amount += gain;
        player->stats->RecalculateStats(player);
    }

    Ref<StatModifier> m_synergyStat;
};
CLASS(SilverBulletsPassiveItem, ShotChangingItem, BlackPhantomDamageMultiplier, TintBullets, TintColor, TintPriority,
      SynergyPowerVFX);

// Shots turn towards enemies.
class HomingBulletsPassiveItem : public PassiveItem {
public:
    float ActivationChance = 1;
    float homingRadius = 5;
    float homingAngularVelocity = 360;
    bool SynergyIncreasesDamageIfNotActive = false;
    CustomSynergyType SynergyRequired{};
    float SynergyDamageMultiplier = 1.5f;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&HomingBulletsPassiveItem::PostProcessProjectile>(player->PostProcessProjectile);
        Subscribe<&HomingBulletsPassiveItem::PostProcessBeamChanceTick>(player->PostProcessBeamChanceTick);
    }

private:
    void PostProcessProjectile(Projectile* projectile, float effectChanceScalar) {
        // The synergy pays off either way: a shot that passes the roll homes twice as strongly,
        // and one that fails gets more damage and size instead.
        bool hasSynergy = SynergyIncreasesDamageIfNotActive && m_owner->HasActiveBonusSynergy(SynergyRequired);
        // The scalar shrinks or raises the chance for this shot: a chance of 0.2 with a scalar of
        // 0.5 leaves 0.1.
        if (Random::Value() <= ActivationChance * effectChanceScalar) {
            HomingModifier* homing = HomingModifier::Of(projectile);
            float factor = hasSynergy ? 2 : 1;
            // Added to what is there, so several sources of homing build up on one projectile.
            homing->HomingRadius += factor * homingRadius;
            homing->AngularVelocity += factor * homingAngularVelocity;
        } else if (hasSynergy) {
            projectile->baseData.damage *= SynergyDamageMultiplier;
            projectile->RuntimeUpdateScale(SynergyDamageMultiplier);
        }
    }

    // For beams the roll comes with the tick, and the synergy plays no part: a failed roll changes
    // nothing.
    void PostProcessBeamChanceTick(BeamController* beam) {
        if (Random::Value() > ActivationChance) return;
        beam->ChanceBasedHomingRadius += homingRadius;
        beam->ChanceBasedHomingAngularVelocity += homingAngularVelocity;
    }
};
CLASS(HomingBulletsPassiveItem, PassiveItem, ActivationChance, homingRadius, homingAngularVelocity,
      SynergyIncreasesDamageIfNotActive, SynergyRequired, SynergyDamageMultiplier);

// Shots are thick and strong for a while, and then spent.
class StoutBulletsItem : public ShotChangingItem {
public:
    // Does not end the flight. It is the distance over which a shot stays strong, and range beyond
    // it is turned into damage at the start.
    float RangeCap = 7;
    float MaxDamageIncrease = 1.75f;
    float MinDamageIncrease = 1.125f;
    float ScaleIncrease = 1.5f;
    float DescaleAmount = 0.5f;
    float DamageCutOnDescale = 2;

private:
    void ChangeProjectile(Projectile* projectile) override {
        constexpr float kExtraRangeOfStrongest = 15;
        // With the defaults, a range of 7 or less gives a factor of 1.125. A range of 14.5 has 7.5
        // to spare, half of 15, and gives 1.4375; a range of 22 reaches 1.75.
        float extra = std::max(0.0f, projectile->baseData.range - RangeCap);
        projectile->AdditionalScaleMultiplier *= ScaleIncrease;
        projectile->baseData.damage *=
            Mathf::Lerp(MinDamageIncrease, MaxDamageIncrease, extra / kExtraRangeOfStrongest);
        projectile->OnPostUpdate.Add<&StoutBulletsItem::HandleFlight>(this);
    }

    // Called after each update of the projectile, but acts only once, as soon as it has flown
    // farther than RangeCap.
    void HandleFlight(Projectile* projectile) {
        if (projectile->GetElapsedDistance() <= RangeCap) return;
        projectile->RuntimeUpdateScale(DescaleAmount);
        projectile->baseData.damage /= DamageCutOnDescale;
        // Without this, size and damage would be cut again with each further update.
        projectile->OnPostUpdate.Remove<&StoutBulletsItem::HandleFlight>(this);
    }
};
CLASS(StoutBulletsItem, ShotChangingItem, RangeCap, MaxDamageIncrease, MinDamageIncrease, ScaleIncrease, DescaleAmount,
      DamageCutOnDescale);

// Shots grow as they fly.
class SnowballBulletsItem : public PassiveItem {
public:
    float PercentScaleGainPerUnit = 10;
    float PercentDamageGainPerUnit = 2.5f;
    float DamageMultiplierCap = 2.5f;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&SnowballBulletsItem::PostProcessProjectile>(player->PostProcessProjectile);
        Subscribe<&SnowballBulletsItem::PostProcessBeamChanceTick>(player->PostProcessBeamChanceTick);
    }

private:
    void PostProcessProjectile(Projectile* projectile, float) {
        auto* growth = projectile->gameObject()->AddComponent<ScalingProjectileModifier>();
        // The share of the growth in size that goes into damage: 2.5 / 10 = 0.25 with the
        // defaults. PercentScaleGainPerUnit must not be 0.
        growth->ScaleToDamageRatio = PercentDamageGainPerUnit / PercentScaleGainPerUnit;
        growth->IsSynergyContingent = false;
        growth->MaximumDamageMultiplier = DamageMultiplierCap;
        growth->PercentGainPerUnit = PercentScaleGainPerUnit;
        if (!m_owner->HasActiveBonusSynergy(CustomSynergyType::SNOWBREAKERS)) return;
        // From 10 to 15 percent a unit with the default. ScaleToDamageRatio was worked out before
        // and stays as it is, so it now applies to the faster growth.
        growth->PercentGainPerUnit *= 1.5f;
        growth->ScaleMultiplier = 2;
    }

    // A beam is sized as a whole by its length instead of growing in flight.
    void PostProcessBeamChanceTick(BeamController* beam) {
        auto* basic = As<BasicBeamController>(beam);
        const auto* player = basic ? As<PlayerController>(basic->Owner.Get()) : nullptr;
        // At 10 percent and a length of 5, the scale is the player's own plus 0.5. It is set
        // afresh, not added to, so repeated ticks do not pile up and a shorter beam gets thinner
        // again.
        if (player)
            basic->SetProjectileScale(player->BulletScaleModifier() +
                                      basic->ApproximateDistance() * PercentScaleGainPerUnit / 100);
    }
};
CLASS(SnowballBulletsItem, PassiveItem, PercentScaleGainPerUnit, PercentDamageGainPerUnit, DamageMultiplierCap);

// Shots follow where their holder aims.
class GuidedBulletsPassiveItem : public PassiveItem {
public:
    float trackingSpeed = 45;  // degrees a second
    float trackingTime = 6;    // seconds
    // Read from 0 to 1 over trackingTime; its value is a factor on trackingSpeed.
    AnimationCurve trackingCurve;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&GuidedBulletsPassiveItem::PostProcessProjectile>(player->PostProcessProjectile);
    }

private:
    void PostProcessProjectile(Projectile* projectile, float) {
        projectile->PreMoveModifiers.Add<&GuidedBulletsPassiveItem::PreMoveProjectileModifier>(this);
    }

    void PreMoveProjectileModifier(Projectile* projectile) {
        const auto* shooter = As<PlayerController>(projectile->Owner());
        // Shots still in flight go straight on once the item has no holder or their tracking time
        // is over. The time check also keeps a trackingTime of 0 from reaching the division below.
        if (!m_owner || !shooter || projectile->ElapsedTime >= trackingTime) return;
        const Vector2 wanted =
            InputGuidedProjectile::WantedDirection(*shooter, projectile->specRigidbody()->UnitCenter());
        float current = ToAngle(projectile->Direction);
        // After 3 of 6 seconds the curve is read at 0.5; a value of 0.8 there makes 0.8 * 45 = 36
        // degrees a second.
        float rate = trackingCurve.Evaluate(projectile->ElapsedTime / trackingTime) * trackingSpeed;
        // Turns the short way round and stops at the wanted angle, so the shot does not swing past
        // it. At 36 degrees a second, a frame of 0.02 seconds allows 0.72 degrees.
        float angle = Mathf::MoveTowardsAngle(current, ToAngle(wanted), rate * OrvikTime::DeltaTime());
        // The turn actually made, with its sign and across the wrap: from 359 to 1 it is 2, not
        // -358.
        Turn(projectile, angle, Mathf::DeltaAngle(current, angle));
    }

    // Takes both the new angle and the turn that led to it: the sprite is set to the angle, while
    // the direction and the right vectors are turned by the difference.
    static void Turn(Projectile* projectile, float angle, float difference) {
        projectile->Direction = Rotate(projectile->Direction, difference).Normalized();
        // A helix and a motion module keep a right vector of their own, which would go on pointing
        // the old way if only Direction changed.
        if (auto* helix = As<HelixProjectile>(projectile)) helix->AdjustRightVector(difference);
        if (projectile->OverrideMotionModule) projectile->OverrideMotionModule->AdjustRightVector(difference);
        if (projectile->shouldRotate) projectile->transform()->SetEulerAngles({0, 0, angle});
    }
};
CLASS(GuidedBulletsPassiveItem, PassiveItem, trackingSpeed, trackingTime, trackingCurve);

// Shots go on from enemy to enemy.
class ModifyProjectileOnEnemyImpact : public PassiveItem {
public:
    bool ApplyRandomBounceOffEnemy = true;
    // The fixed chance, used without NormalizeAcrossFireRate or when the source gun is unknown.
    float ChanceToSeekEnemyOnBounce = 0.5f;
    bool NormalizeAcrossFireRate = false;
    float ActivationsPerSecond = 1;
    float MinActivationChance = 0.05f;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&ModifyProjectileOnEnemyImpact::PostProcessProjectile>(player->PostProcessProjectile);
    }

private:
    void PostProcessProjectile(Projectile* projectile, float) {
        projectile->OnHitEnemy.Add<&ModifyProjectileOnEnemyImpact::HandleProjectileHitEnemy>(this);
    }

    void HandleProjectileHitEnemy(Projectile* projectile, SpeculativeRigidbody* hitRigidbody, bool) {
        if (!ApplyRandomBounceOffEnemy) return;
        auto* piercer = projectile->GetComponent<PierceProjModifier>();
        if (!piercer) piercer = projectile->gameObject()->AddComponent<PierceProjModifier>();
        piercer->penetratesBreakables = true;
        // Each hit grants one more penetration to make up for the one it uses, so that the
        // projectile can fly on.
        ++piercer->penetration;
        // Homing gets weaker with each hit, so that it pulls less against the new direction: 360
        // becomes 270, then 202.5.
        if (auto* homing = projectile->GetComponent<HomingModifier>()) homing->AngularVelocity *= 0.75f;
        // The random direction stands unless the roll below succeeds and another enemy is found.
        Vector2 direction = Random::InsideUnitCircle();
        const Gun* gun = projectile->PossibleSourceGun;
        // With NormalizeAcrossFireRate the chance is worked out from how many pellets the gun
        // fires in a second, so guns of different speed are not all given the same one.
        float chance =
            NormalizeAcrossFireRate && gun
                ? FireRate::ChancePerShot(ActivationsPerSecond, FireRate::PelletsPerSecond(*gun), MinActivationChance)
                : ChanceToSeekEnemyOnBounce;
        if (Random::Value() < chance)
            if (const AIActor* next = FindNext(hitRigidbody))
                direction = next->CenterPosition() - Vector2(projectile->transform()->Position());
        projectile->SendInDirection(direction, false);
    }

    // Finds the nearest other enemy in the room of the one that was hit, or null when the body hit
    // is no enemy, has no room or has no fitting neighbour.
    static const AIActor* FindNext(const SpeculativeRigidbody* hitRigidbody) {
        const AIActor* hit = hitRigidbody ? hitRigidbody->aiActor() : nullptr;
        if (!hit || !hit->parentRoom) return nullptr;
        const AIActor* nearest = nullptr;
        float nearestDistance = 0;
        for (const AIActor* enemy : hit->parentRoom->ActiveEnemies()) {
            // Leaving out the enemy just hit keeps the projectile from being sent straight back at
            // it. The others must be engaged, vulnerable and fit as a target of allies.
            if (!enemy || enemy == hit || !enemy->HasBeenEngaged() || !enemy->healthHaver() ||
                !enemy->healthHaver()->IsVulnerable() || !IsTargetOfAllies(*enemy))
                continue;
            // Measured from the body that was hit, not from the projectile.
            float distance = Vector2::Distance(enemy->CenterPosition(), hitRigidbody->UnitCenter());
            // nearestDistance means something only once nearest is set, so the first fitting enemy
            // is taken at any distance. On a tie the earlier one stays.
            if (nearest && distance >= nearestDistance) continue;
            nearest = enemy;
            nearestDistance = distance;
        }
        return nearest;
    }
};
CLASS(ModifyProjectileOnEnemyImpact, PassiveItem, ApplyRandomBounceOffEnemy, ChanceToSeekEnemyOnBounce,
      NormalizeAcrossFireRate, ActivationsPerSecond, MinActivationChance);
}  // namespace
