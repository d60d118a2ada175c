// Items that wait for something to happen to their holder, and that no other code names.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/RadialBurstInterface.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/PassiveItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/SpawnManager.h"

// Chooses which setting OnKillEnemyItem reads: chanceOfActivating for the first,
// numEnemiesBeforeActivation for the second. The other one is then ignored.
ENUM(OnKillEnemyItemActivationStyle, RANDOM_CHANCE = 0, EVERY_X_ENEMIES = 1);

namespace {
// Wounds are answered with ammunition, armour or pain for everybody else.
class OnDamagedPassiveItem : public PassiveItem {
public:
    // The rewards are independent: each that is set above 0 or switched on is given for the same
    // wound.
    int ArmorToGive = 0;
    int FlatAmmoToGive = 0;
    float PercentAmmoToGive = 0;
    bool DoesEffectOnArmorLoss = false;
    bool DoesDamageToEnemiesInRoom = false;
    float DamageToEnemiesInRoom = 25;
    bool HasSynergy = false;
    CustomSynergyType RequiredSynergy{};
    bool SynergyAugmentsNextShot = false;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&OnDamagedPassiveItem::PlayerTookDamage>(player->healthHaver()->OnDamaged);
    }

private:
    // The event brings no player, so the holder is taken from m_owner.
    void PlayerTookDamage(float resultValue, float maxValue, CoreDamageTypes, DamageCategory, Vector2) {
        // A hit that leaves health at its maximum, such as 3 of 3, is passed over unless
        // DoesEffectOnArmorLoss is set.
        if (resultValue >= maxValue && !DoesEffectOnArmorLoss) return;
        if (Gun* gun = m_owner->CurrentGun()) {
            if (FlatAmmoToGive > 0) gun->GainAmmo(FlatAmmoToGive);
            // A fraction of the gun's maximum, rounded up and added to any flat amount: 0.05 of
            // 150 is 7.5 and gives 8.
            if (PercentAmmoToGive > 0) gun->GainAmmo(Mathf::CeilToInt(PercentAmmoToGive * gun->AdjustedMaxAmmo()));
        }
        HealthHaver* health = m_owner->healthHaver();
        if (ArmorToGive > 0) health->SetArmor(health->Armor() + ArmorToGive);
        if (DoesDamageToEnemiesInRoom) HurtEnemies();
        if (HasSynergy && SynergyAugmentsNextShot && m_owner->HasActiveBonusSynergy(RequiredSynergy)) AugmentNextShot();
    }

    void HurtEnemies() {
        constexpr float kReach = 100;
        if (!m_owner->CurrentRoom()) return;
        m_owner->CurrentRoom()->ApplyActionToNearbyEnemies(
            m_owner->CenterPosition(), kReach, [this](AIActor* enemy, float) {
                if (enemy->healthHaver()) enemy->healthHaver()->ApplyDamage(DamageToEnemiesInRoom, {}, "");
            });
    }

    void AugmentNextShot() {
        Gun* gun = m_owner->CurrentGun();
        // Only the gun in hand at the moment of the wound is marked, and only if it can fire
        // critical shots at all.
        if (gun && gun->CanCriticalFire) gun->ForceNextShotCritical = true;
    }
};
CLASS(OnDamagedPassiveItem, PassiveItem, ArmorToGive, FlatAmmoToGive, PercentAmmoToGive, DoesEffectOnArmorLoss,
      DoesDamageToEnemiesInRoom, DamageToEnemiesInRoom, HasSynergy, RequiredSynergy, SynergyAugmentsNextShot);

// Some kills, or every so many, give ammunition or health.
class OnKillEnemyItem : public PassiveItem {
public:
    using ActivationStyle = OnKillEnemyItemActivationStyle;

    ActivationStyle activationStyle = ActivationStyle::RANDOM_CHANCE;
    float chanceOfActivating = 1;
    int numEnemiesBeforeActivation = 3;
    // A whole number, so 1 means one hundredth of the gun's maximum; DoEffect multiplies by 0.01.
    int ammoToGain = 1;  // in per cent
    float healthToGain = 0;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&OnKillEnemyItem::OnKilledEnemy>(player->OnKilledEnemy);
    }

private:
    bool IsDue() const {
        if (activationStyle == ActivationStyle::RANDOM_CHANCE) return Random::Value() < chanceOfActivating;
        // The current kill is already counted, so with 3 the effect comes on kills 3, 6 and 9. The
        // test for more than 0 comes first because a remainder by 0 is undefined.
        return numEnemiesBeforeActivation > 0 && m_activations % numEnemiesBeforeActivation == 0;
    }

    void OnKilledEnemy(PlayerController* player) {
        // Counted under either style, and before IsDue, which reads the new number.
        ++m_activations;
        if (IsDue()) DoEffect(player);
    }

    void DoEffect(PlayerController* player) {
        Gun* gun = player->CurrentGun();
        if (ammoToGain > 0 && gun)
            gun->GainAmmo(std::max(1, static_cast<int>(ammoToGain * 0.01f * gun->AdjustedMaxAmmo())));
        if (healthToGain > 0) player->healthHaver()->ApplyHealing(healthToGain);
    }

    int m_activations = 0;  // kills, also those before it was dropped
};
CLASS(OnKillEnemyItem, PassiveItem, activationStyle, chanceOfActivating, numEnemiesBeforeActivation, ammoToGain,
      healthToGain);

// Active items do something more.
class OnPlayerItemUsedItem : public PassiveItem {
public:
    float ActivationChance = 1;
    bool TriggersBlank = false;
    bool TriggersRadialBulletBurst = false;
    RadialBurstInterface RadialBurstSettings;
    float InternalCooldown = 10;  // seconds of real time

    void EnableEffect(PlayerController* player) override {
        Subscribe<&OnPlayerItemUsedItem::DoEffect>(player->OnUsedPlayerItem);
    }

private:
    void DoEffect(PlayerController* usingPlayer, PlayerItem*) {
        float now = Time::UnscaledTime();
        // Uses that come too early are ignored and don't prolong the wait. After one at 100
        // seconds, the next that counts comes at 110 or later.
        if (now - m_lastUsedTime < InternalCooldown) return;
        // Stamped before the roll, so an unlucky roll uses up the cooldown as well.
        m_lastUsedTime = now;
        if (Random::Value() >= ActivationChance) return;
        if (TriggersBlank) usingPlayer->ForceBlank();
        if (TriggersRadialBulletBurst) RadialBurstSettings.DoBurst(usingPlayer);
    }

    // Far enough in the past that the first use isn't held back: at 5 seconds the difference is
    // 1005, well over the default 10.
    float m_lastUsedTime = -1000;
};
CLASS(OnPlayerItemUsedItem, PassiveItem, ActivationChance, TriggersBlank, TriggersRadialBulletBurst,
      RadialBurstSettings, InternalCooldown);

// Shopping heals.
class OnPurchasePassiveItem : public PassiveItem {
public:
    float ActivationChance = 0.5f;
    bool DoesHeal = true;
    float HealingAmount = 0.5f;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&OnPurchasePassiveItem::OnItemPurchased>(player->OnItemPurchased);
    }

private:
    void OnItemPurchased(PlayerController* player, ShopItemController*) {
        // One roll for each purchase, whatever the price. With the defaults, about every second
        // one heals half a heart.
        if (Random::Value() < ActivationChance && DoesHeal) player->healthHaver()->ApplyHealing(HealingAmount);
    }
};
CLASS(OnPurchasePassiveItem, PassiveItem, ActivationChance, DoesHeal, HealingAmount);

// Fighting heals, slowly.
class RegenerationPassiveItem : public PassiveItem {
public:
    // Damage to be dealt for each heal, counted only while the holder is hurt.
    float RequiredDamage = 1000;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&RegenerationPassiveItem::PlayerDealtDamage>(player->OnDealtDamage);
    }

private:
    void PlayerDealtDamage(PlayerController* player, float damage) {
        constexpr float kHealing = 0.5f;
        if (player->healthHaver()->GetCurrentHealthPercentage() >= 1) {
            // At full health the progress is thrown away, so healing can't be saved up before a
            // wound.
            m_damageDealtCounter = 0;
            return;
        }
        m_damageDealtCounter += damage;
        if (m_damageDealtCounter < RequiredDamage) return;
        player->healthHaver()->ApplyHealing(kHealing);
        // What goes beyond the threshold is lost: 900 and then 250 make 1150, which heals once and
        // starts again from 0, not 150. One huge hit also heals only once.
        m_damageDealtCounter = 0;
    }

    float m_damageDealtCounter = 0;
};
CLASS(RegenerationPassiveItem, PassiveItem, RequiredDamage);

// What heals its holder sometimes heals more.
class HealingReceivedModificationItem : public PassiveItem {
public:
    float ChanceToImproveHealing = 0.5f;
    float HealingImprovedBy = 0.5f;
    Ref<GameObject> OnImprovedHealingVFX;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&HealingReceivedModificationItem::ModifyIncomingHealing>(player->healthHaver()->ModifyHealing);
    }

private:
    void ModifyIncomingHealing(HealthHaver* health, HealthHaver::ModifyHealingEventArgs& args) {
        if (Random::Value() >= ChanceToImproveHealing) return;
        if (OnImprovedHealingVFX) health->gameActor()->PlayEffectOnActor(OnImprovedHealingVFX, {});
        // A fixed amount on top, not a factor, written into the event's arguments for the healing
        // under way. With the default, a heal of 0.5 becomes 1 and one of 2 becomes 2.5.
        args.ModifiedHealing += HealingImprovedBy;
    }
};
CLASS(HealingReceivedModificationItem, PassiveItem, ChanceToImproveHealing, HealingImprovedBy, OnImprovedHealingVFX);

// Wounds let shots loose.
class SpawnProjectileOnDamagedItem : public PassiveItem {
public:
    // One roll decides for the whole volley; the number of shots is drawn afterwards.
    float chanceToSpawn = 1;
    int minNumToSpawn = 1;
    int maxNumToSpawn = 1;
    Ref<Projectile> projectileToSpawn;
    bool CanBeModifiedBySynergy = false;
    CustomSynergyType SynergyToCheck{};
    Ref<Projectile> synergyProjectile;
    bool randomAngle = true;  // or they spread evenly

    void EnableEffect(PlayerController* player) override {
        Subscribe<&SpawnProjectileOnDamagedItem::PlayerWasDamaged>(player->OnReceivedDamage);
    }

private:
    void PlayerWasDamaged(PlayerController* player) {
        if (Random::Value() >= chanceToSpawn) return;
        // The upper end of a whole-number range is left out, hence the 1 added: 1 and 3 give 1, 2
        // or 3 shots, and 1 and 1 give exactly 1.
        int count = Random::Range(minNumToSpawn, maxNumToSpawn + 1);
        // Also guards the division by count below.
        if (count < 1) return;
        float spacing = 360.0f / static_cast<float>(count);
        // Turns the even pattern by a random part of one gap. With 4 shots the gap is 90, and a
        // base of 20 gives 20, 110, 200 and 290 degrees.
        float baseAngle = Random::Range(0.0f, spacing);
        bool usesSynergy = CanBeModifiedBySynergy && player->HasActiveBonusSynergy(SynergyToCheck);
        // The synergy's shot replaces the usual one for the whole volley, so it must be set
        // wherever CanBeModifiedBySynergy is on.
        const Ref<Projectile>& original = usesSynergy ? synergyProjectile : projectileToSpawn;
        for (int i = 0; i < count; ++i) {
            // Random angles are drawn for each shot on its own, in whole degrees from 0 to 359, so
            // two may coincide.
            float angle = randomAngle ? static_cast<float>(Random::Range(0, 360)) : baseAngle + i * spacing;
            auto* projectile =
                SpawnManager::SpawnProjectile(original->gameObject(), player->specRigidbody()->UnitCenter(),
                                              Quaternion::Euler(0, 0, angle), true)
                    ->GetComponent<Projectile>();
            // The shots start inside the holder's own body, so the holder is named as owner and
            // shooter as soon as each one exists.
            projectile->SetOwner(player);
            projectile->SetShooter(player->specRigidbody());
        }
    }
};
CLASS(SpawnProjectileOnDamagedItem, PassiveItem, chanceToSpawn, minNumToSpawn, maxNumToSpawn, projectileToSpawn,
      CanBeModifiedBySynergy, SynergyToCheck, synergyProjectile, randomAngle);
}  // namespace
// The count runs on through a drop, so kills towards the next reward aren't lost.
STATE(OnKillEnemyItem, m_activations);
STATE(RegenerationPassiveItem, m_damageDealtCounter);
