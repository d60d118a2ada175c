// Items that change one number each, and that no other code names.
#include "combat/beams/BeamController.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/shots/Projectile.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Mathf.h"
#include "items/EnemyHandicap.h"
#include "items/active/PlayerItem.h"
#include "items/passive/ShotChangingItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "world/debris/DebrisObject.h"

ENUM(ScalingStatBoostItemScalingModeTarget, CURRENCY = 0, CURSE = 1);

namespace {
// The richer or the more cursed its holder, the harder the shots hit.
class ScalingStatBoostItem : public ShotChangingItem {
public:
    using ScalingModeTarget = ScalingStatBoostItemScalingModeTarget;

    // Any value other than Damage leaves the damage alone, while tints and curse sparks still
    // apply.
    PlayerStatsStatType TargetStat = PlayerStatsStatType::Damage;
    float MinScaling = 1;
    float MaxScaling = 2;
    // The way from here to ScalingTargetMax is mapped to 0 to 1, bent by the curve and mapped
    // again to MinScaling to MaxScaling. With a straight curve 250 of 500 coins gives 0.5 and so
    // 1.5 times the damage.
    float ScalingTargetMin = 0;
    float ScalingTargetMax = 500;
    bool TintBullets = false;
    bool TintBeams = false;
    Color TintColor = Color::Yellow();
    int TintPriority = 2;
    AnimationCurve ScalingCurve;  // from 0 to 1, over the way from least to most
    ScalingModeTarget ScalingTarget = ScalingModeTarget::CURRENCY;

private:
    // Read anew for each shot, so money spent counts from the very next one.
    float Amount() const {
        if (ScalingTarget == ScalingModeTarget::CURSE) return m_owner->stats->GetStatValue(PlayerStatsStatType::Curse);
        return static_cast<float>(m_owner->carriedConsumables.Currency());
    }

    void ChangeProjectile(Projectile* projectile) override {
        float part = Mathf::InverseLerp(ScalingTargetMin, ScalingTargetMax, Amount());
        if (TargetStat == PlayerStatsStatType::Damage)
            projectile->baseData.damage *= Mathf::Lerp(MinScaling, MaxScaling, ScalingCurve.Evaluate(part));
        if (TintBullets) projectile->AdjustPlayerProjectileTint(TintColor, TintPriority);
        if (ScalingTarget == ScalingModeTarget::CURSE) projectile->CurseSparks = true;
    }

    // Deals with the tint alone: the damage comes from ChangeProjectile, which ShotChangingItem
    // calls for the projectile inside the beam. The tint gets half the alpha, such as 0.5 instead
    // of 1.
    void ChangeBeam(BeamController* beam) override {
        if (TintBeams)
            beam->AdjustPlayerBeamTint({TintColor.r, TintColor.g, TintColor.b, TintColor.a / 2}, TintPriority);
    }
};
CLASS(ScalingStatBoostItem, ShotChangingItem, TargetStat, MinScaling, MaxScaling, ScalingTargetMin, ScalingTargetMax,
      TintBullets, TintBeams, TintColor, TintPriority, ScalingCurve, ScalingTarget);

// Some kinds of guns hit harder.
class GunClassPassiveItem : public ShotChangingItem {
public:
    // Matched to damageModifiers by position; entries without a partner in the other list are
    // ignored.
    std::vector<GunClass> classesToModify;
    std::vector<float> damageModifiers;  // one for each class

private:
    void ChangeProjectile(Projectile* projectile) override {
        // Goes by the gun in hand when the shot is processed, not by a gun stored with the shot.
        const Gun* gun = m_owner->CurrentGun();
        if (!gun) return;
        // Doesn't stop at the first match, so a class listed twice with 1.5 and 2 gets 3 times the
        // damage.
        for (size_t i = 0; i < std::min(classesToModify.size(), damageModifiers.size()); ++i)
            if (classesToModify[i] == gun->gunClass) projectile->baseData.damage *= damageModifiers[i];
    }
};
CLASS(GunClassPassiveItem, ShotChangingItem, classesToModify, damageModifiers);

// Every shot has a little of what the other guns could do.
class OurPowersCombinedItem : public PassiveItem {
public:
    float PercentOfOtherGunsDamage = 0.02f;  // as a fraction

    void EnableEffect(PlayerController* player) override {
        Subscribe<&OurPowersCombinedItem::PostProcessProjectile>(player->PostProcessProjectile);
        Subscribe<&OurPowersCombinedItem::PostProcessBeam>(player->PostProcessBeam);
    }

private:
    // The first one that it fires, or null.
    static const Projectile* ShotOf(const Gun& gun) {
        const ProjectileModule* module = gun.DefaultModule();
        if (!module) return nullptr;
        // An empty list or a null first entry falls through to the charged shots.
        if (!module->projectiles.empty() && module->projectiles[0]) return module->projectiles[0];
        for (const auto& charge : module->chargeProjectiles)
            if (charge->Projectile) return charge->Projectile;
        return nullptr;
    }
    // Adds up a share of one shot from each gun except the current one, so others with 10 and 25
    // damage give 0.02 * 35 = 0.7. A gun without a shot adds nothing.
    float GetDamageContribution() const {
        float sum = 0;
        for (const Gun* gun : m_owner->inventory->AllGuns())
            if (const Projectile* shot = gun == m_owner->CurrentGun() ? nullptr : ShotOf(*gun))
                sum += shot->baseData.damage * PercentOfOtherGunsDamage;
        return sum;
    }

    void PostProcessProjectile(Projectile* projectile, float) {
        projectile->baseData.damage += GetDamageContribution();
    }
    // A beam takes the bonus in its own DamageModifier; its projectile isn't touched here, unlike
    // with ShotChangingItem.
    void PostProcessBeam(BeamController* beam) { beam->DamageModifier += GetDamageContribution(); }
};
CLASS(OurPowersCombinedItem, PassiveItem, PercentOfOtherGunsDamage);

// Enemies' bullets are slower.
class EnemyBulletSpeedItem : public PassiveItem {
public:
    float percentageSpeedReduction = 0.25f;

    void EnableEffect(PlayerController*) override {
        // A reduction of 0.25 leaves a factor of 0.75. The clamp holds it between 0 and 1, so a
        // reduction above 1 gives 0 and a negative one can't speed bullets up.
        EnemyHandicap::SlowBullets(this, Mathf::Clamp01(1 - percentageSpeedReduction));
    }
    void DisableEffect(PlayerController* holder) override {
        EnemyHandicap::LetBulletsGo(this);
        PassiveItem::DisableEffect(holder);
    }
};
CLASS(EnemyBulletSpeedItem, PassiveItem, percentageSpeedReduction);

// Enemies have less health.
class EnfeeblingStrain : public PassiveItem {
public:
    float percentageHealthReduction = 0.1f;

    void EnableEffect(PlayerController*) override {
        // A reduction of 0.1 leaves a factor of 0.9, held between 0 and 1 by the clamp. The item
        // itself is the key under which DisableEffect takes it back.
        EnemyHandicap::Weaken(this, Mathf::Clamp01(1 - percentageHealthReduction));
    }
    void DisableEffect(PlayerController* holder) override {
        EnemyHandicap::LetGrowStrong(this);
        PassiveItem::DisableEffect(holder);
    }
};
CLASS(EnfeeblingStrain, PassiveItem, percentageHealthReduction);

// Active items recharge even while they are active.
class ActiveItemCooldownItem : public PassiveItem {
public:
    void Pickup(PlayerController* player) override {
        // Without this guard a second call would hold the permission again, while DisableEffect
        // lets it go once.
        if (m_pickedUp) return;
        PlayerItem::AllowDamageCooldownOnActive.Hold(this);
        PassiveItem::Pickup(player);
    }
    void DisableEffect(PlayerController* disablingPlayer) override {
        // The permission belongs to PlayerItem as a whole, not to one item, so it must be let go
        // under the same pointer that Pickup used.
        PlayerItem::AllowDamageCooldownOnActive.LetGo(this);
        PassiveItem::DisableEffect(disablingPlayer);
    }
};
CLASS(ActiveItemCooldownItem, PassiveItem);
}  // namespace
