// Guns that change with their ammunition.
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/PickupObjectDatabase.h"

namespace {
// --- The less there is ---

// At most so much, 0 to 1, for the other gun.
struct AmmoThresholdTransformation {
    float AmmoPercentage = 0;
    int TargetGunID = 0;
    bool HasSynergyChange = false;
    CustomSynergyType RequiredSynergy{};
    float SynergyAmmoPercentage = 0;

    // Asks whether any player has the synergy, not just the holder of the gun. The count that the
    // call fills in isn't used.
    float GetAmmoPercentage() const {
        int count = 0;
        bool isChanged = HasSynergyChange && PlayerController::AnyoneHasActiveBonusSynergy(RequiredSynergy, count);
        return isChanged ? SynergyAmmoPercentage : AmmoPercentage;
    }
};
RECORD(AmmoThresholdTransformation, AmmoPercentage, TargetGunID, HasSynergyChange, RequiredSynergy,
       SynergyAmmoPercentage);

// Turns the gun into the one whose threshold fits its remaining ammunition most closely. The
// choice is made again after each shot and each change of ammunition, by the same handler.
class TransformingGunModifier : public Component {
public:
    bool TransformsOnAmmoThresholds = false;
    std::vector<AmmoThresholdTransformation> AmmoThresholdTransformations;

    void WhenStarted() override {
        m_gun = GetComponent<Gun>();
        // Without this flag nothing is subscribed, so the thresholds have no effect.
        if (!TransformsOnAmmoThresholds) return;
        m_gun->OnPostFired.Add<&TransformingGunModifier::HandlePostFired>(this);
        m_gun->OnAmmoChanged.Add<&TransformingGunModifier::HandlePostFired>(this);
        StartRoutine(TakeFirstForm());
    }

private:
    Routine TakeFirstForm() {
        // The form to begin with is chosen one frame after the start. A gun that no player holds
        // by then keeps its form until one of the two events comes.
        co_await NextFrame();
        if (auto* player = As<PlayerController>(m_gun->CurrentOwner())) HandlePostFired(player, m_gun);
    }

    void HandlePostFired(PlayerController*, Gun* gun) {
        if (!gun->IsEnabled()) return;
        float share = static_cast<float>(gun->CurrentAmmo()) / static_cast<float>(GetMaxAmmoSansInfinity(*gun));
        const AmmoThresholdTransformation* chosen = nullptr;
        // Takes the lowest threshold that is not below the share: with 0.25, 0.5 and 1, a share of
        // 0.4 fits 0.5 and 1 and gets 0.5. Of equal thresholds the first wins, and a share above
        // them all leaves the gun as it is.
        for (const AmmoThresholdTransformation& entry : AmmoThresholdTransformations)
            if (entry.GetAmmoPercentage() >= share &&
                (!chosen || entry.GetAmmoPercentage() < chosen->GetAmmoPercentage()))
                chosen = &entry;
        auto* target = chosen ? As<Gun>(PickupObjectDatabase::GetById(chosen->TargetGunID)) : nullptr;
        // The clip of its shots tells which form it has.
        if (target && target->shootAnimation != m_gun->shootAnimation) m_gun->TransformToTargetGun(target);
    }

    // The amount that counts as full. Without a player and stats it is the bare maxAmmo, otherwise
    // that times the player's capacity multiplier, so 100 at 1.5 gives 150. A gun that shoots for
    // funds is measured by its clip instead.
    static int GetMaxAmmoSansInfinity(const Gun& gun) {
        const auto* player = As<PlayerController>(gun.CurrentOwner());
        if (!player || !player->stats) return gun.maxAmmo;
        if (gun.RequiresFundsToShoot) return gun.ClipShotsRemaining();
        float factor = player->stats->GetStatValue(PlayerStats::StatType::AmmoCapacityMultiplier);
        return Mathf::RoundToInt(factor * static_cast<float>(gun.maxAmmo));
    }

    Ref<Gun> m_gun;
};
CLASS(TransformingGunModifier, Component, TransformsOnAmmoThresholds, AmmoThresholdTransformations);

// --- The more its reload button was pressed while it was filled ---

struct RechargeGunProjectileTier {
    // The counter must exceed this: 3 needs a counter of 4, which is the press that began the
    // reload and three more. A negative number switches the tier off.
    int RequiredStacks = 0;
    Ref<Projectile> ReplacementProjectile;
};
RECORD(RechargeGunProjectileTier, RequiredStacks, ReplacementProjectile);

// Counts the presses of the reload button during a reload, then lets the count choose the
// projectile and raise its damage. Firing doesn't use the count up; it stays until the next reload
// begins it anew at 1.
class RechargeGunModifier : public Component {
public:
    // What each press adds to the damage: much at first, then little.
    float MaxDamageMultiplierPerStack = 0.1f;
    float MinDamageMultiplierPerStack = 0.05f;
    // Limits the whole factor, including the 1 it starts from.
    float MultiplierCap = 4;
    int StackFalloffPoint = 5;
    std::vector<RechargeGunProjectileTier> Projectiles;

    void WhenStarted() override {
        m_gun = GetComponent<Gun>();
        m_gun->OnPreFireProjectileModifier.Add<&RechargeGunModifier::HandleReplaceProjectile>(this);
        m_gun->PostProcessProjectile.Add<&RechargeGunModifier::PostProcessProjectile>(this);
        m_gun->OnReloadPressed.Add<&RechargeGunModifier::HandleReloadPressed>(this);
    }
    // Can only clear the flag, never set it. Without this the flag would outlast the reload, and
    // the first press of the next one would add to the old count.
    void EachFrame() override { m_wasReloading &= m_gun->IsReloading(); }

private:
    void HandleReloadPressed(PlayerController*, Gun* gun, bool) {
        // The former value tells a press that began the reload from one during it. The flag has to
        // be updated before the return below, so that a press outside a reload clears it as well.
        bool wasReloading = std::exchange(m_wasReloading, gun->IsReloading());
        if (!gun->IsReloading()) return;
        m_counter = wasReloading ? m_counter + 1 : 1;
        Audio::Post("Play_WPN_RechargeGun_Recharge_01", gameObject());
    }

    Projectile* HandleReplaceProjectile(Gun*, Projectile* sourceProjectile, ProjectileModule*) {
        const RechargeGunProjectileTier* best = nullptr;
        // The highest tier below the counter wins, and of equal ones the last. If none fits, the
        // gun's own projectile is kept.
        for (const RechargeGunProjectileTier& tier : Projectiles)
            if (tier.RequiredStacks >= 0 && tier.RequiredStacks < m_counter &&
                (!best || tier.RequiredStacks >= best->RequiredStacks))
                best = &tier;
        return best ? best->ReplacementProjectile.Get() : sourceProjectile;
    }

    void PostProcessProjectile(Projectile* shot) {
        auto strong = static_cast<float>(std::min(StackFalloffPoint, m_counter));
        auto weak = static_cast<float>(std::max(0, m_counter - StackFalloffPoint));
        // With the defaults a counter of 8 gives 1 + 0.1 * 5 + 0.05 * 3 = 1.65. The counter is
        // never below 1, so even a gun that was not pumped gets 1.1, and the cap of 4 is reached
        // at 55.
        float factor = 1 + MaxDamageMultiplierPerStack * strong + MinDamageMultiplierPerStack * weak;
        shot->baseData.damage *= std::min(MultiplierCap, factor);
    }

    Ref<Gun> m_gun;
    int m_counter = 1;
    bool m_wasReloading = false;
};
CLASS(RechargeGunModifier, Component, MaxDamageMultiplierPerStack, MinDamageMultiplierPerStack, MultiplierCap,
      StackFalloffPoint, Projectiles);
}  // namespace
