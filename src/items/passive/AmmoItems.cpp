// Items about ammunition, clips and reloads, which no other code names.
#include "combat/guns/Gun.h"
#include "combat/modifiers/ExplosiveModifier.h"
#include "combat/modifiers/HomingModifier.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/ILevelLoadedListener.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyNumbers.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

namespace {
// What misses may come back.
class ReturnAmmoOnMissedShotItem : public PassiveItem, public ILevelLoadedListener {
public:
    float ChanceToRegainAmmoOnMiss = 0.25f;
    // Takes the place of ChanceToRegainAmmoOnMiss while ZOMBIE_AMMO is active; the two are not
    // added.
    float SynergyChance = 0.5f;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&ReturnAmmoOnMissedShotItem::PostProcessProjectile>(player->PostProcessProjectile);
    }
    // A projectile that outlasts the level finds no count afterwards, and its end is ignored.
    void OrvikOnLevelWasLoaded() override { m_slicesFired.clear(); }

private:
    void PostProcessProjectile(Projectile* projectile, float) {
        if (projectile->PlayerProjectileSourceGameTimeslice == -1) return;
        // Projectiles with the same time slice share one count, so a shot of 5 pellets brings it
        // to 5.
        ++m_slicesFired[projectile->PlayerProjectileSourceGameTimeslice];
        projectile->OnDestruction.Add<&ReturnAmmoOnMissedShotItem::HandleProjectileDestruction>(this);
    }

    // One that hits stays in the count, so that its shot never comes back.
    void HandleProjectileDestruction(Projectile* projectile) {
        float slice = projectile->PlayerProjectileSourceGameTimeslice;
        Gun* gun = projectile->PossibleSourceGun;
        auto count = m_slicesFired.find(slice);
        // Leaving here keeps the count as it is. If one of 5 pellets hits, the four misses bring
        // it down to 1 and never to 0. The holder is checked because the handler sits on the
        // projectile, which can still be flying when the item is given up.
        if (count == m_slicesFired.end() || !m_owner || !gun || gun->InfiniteAmmo() || projectile->HasImpactedEnemy)
            return;
        // Only the last miss gets past this, so a shot of 5 pellets rolls once for one round, not
        // five times.
        if (--count->second > 0) return;
        m_slicesFired.erase(count);
        bool hasSynergy = m_owner->HasActiveBonusSynergy(CustomSynergyType::ZOMBIE_AMMO);
        if (Random::Value() < (hasSynergy ? SynergyChance : ChanceToRegainAmmoOnMiss)) gun->GainAmmo(1);
    }

    std::map<float, int> m_slicesFired;  // projectiles of each shot, by its time
};
CLASS(ReturnAmmoOnMissedShotItem, PassiveItem, ChanceToRegainAmmoOnMiss, SynergyChance);

// The first and the last shot of a clip hit harder.
class ClipBulletModifierItem : public PassiveItem {
public:
    float ActivationChance = 1;
    bool FirstShotBoost = false;
    float FirstShotMultiplier = 2;
    bool LastShotBoost = false;
    float LastShotMultiplier = 2;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&ClipBulletModifierItem::PostProcessProjectile>(player->PostProcessProjectile);
    }

private:
    void PostProcessProjectile(Projectile* projectile, float) {
        const Gun* gun = m_owner->CurrentGun();
        // One roll for each projectile decides about both boosts together.
        if (Random::Value() >= ActivationChance || !gun) return;
        // In a clip of 6 the index runs from 0 to 5: the first boost applies at 0, the last at 5,
        // as 6 == 5 + 1. In a clip of 1 the same shot is both, and with both boosts on the default
        // factors give 2 * 2 = 4 times the damage.
        if (FirstShotBoost && gun->LastShotIndex == 0) projectile->baseData.damage *= FirstShotMultiplier;
        if (LastShotBoost && gun->ClipCapacity() == gun->LastShotIndex + 1)
            projectile->baseData.damage *= LastShotMultiplier;
    }
};
CLASS(ClipBulletModifierItem, PassiveItem, ActivationChance, FirstShotBoost, FirstShotMultiplier, LastShotBoost,
      LastShotMultiplier);

// Reloading fires all around.
class FireOnReloadItem : public PassiveItem {
public:
    float ActivationChance = 1;
    float InternalCooldown = 1;  // seconds of real time
    bool TriggersRadialBulletBurst = false;
    RadialBurstInterface RadialBurstSettings;
    bool IsHipHolster = false;

    void WhenCreated() override {
        // Tied to the item's creation, not to its pickup: the burst settings are the item's own,
        // and the handler checks for a holder itself.
        if (IsHipHolster)
            RadialBurstSettings.CustomPostProcessProjectile.Add<&FireOnReloadItem::HandleHipHolsterProcessing>(this);
    }
    void EnableEffect(PlayerController* player) override {
        Subscribe<&FireOnReloadItem::DoEffect>(player->OnReloadedGun);
    }

private:
    void DoEffect(PlayerController* player, Gun* gun) {
        // Unscaled time goes on at the same pace in slow motion, so the cooldown does not stretch.
        float now = Time::UnscaledTime();
        if (now - m_lastUsedTime < InternalCooldown || !gun || gun->HasFiredHolsterShot) return;
        // The gun's mark and the cooldown are spent before the chance is rolled, so a failed roll
        // uses up this reload too. A marked gun is passed over from then on; nothing in this class
        // takes the mark off.
        gun->HasFiredHolsterShot = true;
        m_lastUsedTime = now;
        if (Random::Value() < ActivationChance && TriggersRadialBulletBurst) RadialBurstSettings.DoBurst(player);
    }

    void HandleHipHolsterProcessing(Projectile* projectile) {
        if (!m_owner) return;
        // Both synergies can be active together, and one projectile then gets both effects.
        if (m_owner->HasActiveBonusSynergy(CustomSynergyType::DOUBLE_HOLSTER)) AddHoming(projectile);
        if (m_owner->HasActiveBonusSynergy(CustomSynergyType::EXPLOSIVE_HOLSTER)) AddExplosion(projectile);
    }

    static void AddHoming(Projectile* projectile) {
        constexpr float kRadius = 20, kAngularVelocity = 1080;
        HomingModifier* homing = HomingModifier::Of(projectile);
        // Added to the present values instead of replacing them, so homing from another source is
        // kept and strengthened.
        homing->HomingRadius += kRadius;
        homing->AngularVelocity += kAngularVelocity;
    }

    static void AddExplosion(Projectile* projectile) {
        // A projectile that explodes already keeps its own explosion.
        if (projectile->GetComponent<ExplosiveModifier>()) return;
        auto data = New<ExplosionData>();
        // Works on a copy, because the default data is shared: setting damageToPlayer to 0 there
        // would change other small explosions as well.
        data->CopyFrom(GameManager::Instance()->Dungeon()->sharedSettingsPrefab->DefaultSmallExplosionData);
        data->damageToPlayer = 0;
        data->useDefaultExplosion = false;
        projectile->gameObject()->AddComponent<ExplosiveModifier>()->explosionData = data;
    }

    // Far enough back that the first reload is not held up: at time 0 the difference is already
    // 1000 seconds.
    float m_lastUsedTime = -1000;
};
CLASS(FireOnReloadItem, PassiveItem, ActivationChance, InternalCooldown, TriggersRadialBulletBurst, RadialBurstSettings,
      IsHipHolster);

// Rolling loads the gun.
class MoveAmmoToClipItem : public PassiveItem {
public:
    int BulletsToMove = 1;
    bool TriggerOnRoll = false;
    float ActivationChance = 1;
    std::vector<NumericSynergyMultiplier> moveMultipliers;

    void EnableEffect(PlayerController* player) override {
        // TriggerOnRoll is read only here, so a change while the item is held takes effect when
        // the effect is next enabled.
        if (TriggerOnRoll) Subscribe<&MoveAmmoToClipItem::HandleRollStarted>(player->OnRollStarted);
    }

private:
    void HandleRollStarted(PlayerController* player, Vector2) { DoEffect(player); }

    void DoEffect(PlayerController* player) {
        if (Random::Value() < ActivationChance && player->CurrentGun())
            player->CurrentGun()->MoveBulletsIntoClip(GetBulletsToMove(player));
    }

    int GetBulletsToMove(const PlayerController* player) const {
        // Kept as a float and rounded once at the end: 1 bullet with factors 1.5 and 2 gives 3,
        // whereas rounding after the first factor would give 4.
        auto count = static_cast<float>(BulletsToMove);
        for (const NumericSynergyMultiplier& multiplier : moveMultipliers)
            if (player->HasActiveBonusSynergy(multiplier.RequiredSynergy)) count *= multiplier.SynergyMultiplier;
        return Mathf::RoundToInt(count);
    }
};
CLASS(MoveAmmoToClipItem, PassiveItem, BulletsToMove, TriggerOnRoll, ActivationChance, moveMultipliers);
}  // namespace
