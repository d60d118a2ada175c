/*
 * Counts a gun's ammunition, its clip, the special rounds that items load into it, and its
 * recharge by damage. The clip isn't stored as a number of rounds left: it follows from the
 * default module's clip size, the shots fired and the total, so a change to one shows in the
 * others. Guns that need funds take their counts from the player's currency instead. A shot's cost
 * passes through DecrementAmmoCost, which also uses up the special rounds.
 */
#include "combat/guns/ActiveAmmunitionData.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileModuleChargeProjectile.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "core/Rules.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/DataCenterComponent.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"

// Small enough that two such amounts can be added in an int without overflow, which GainAmmo
// relies on.
constexpr int kMaxAmmo = 100000000;

// --- Ammunition ---

bool Gun::InfiniteAmmo() const {
    if (LocalInfiniteAmmo) return true;
    const PlayerController* player = OwningPlayer();
    bool isEndless = player && player->InfiniteAmmo.Value();
    if (player) Rules::EndlessAmmo(isEndless);
    return isEndless;
}

int Gun::CurrentAmmo() const { return RequiresFundsToShoot && OwningPlayer() ? ClipShotsRemaining() : ammo; }

int Gun::AdjustedMaxAmmo() const {
    // Stands for no limit. Code that calculates with the capacity has to ask InfiniteAmmo first,
    // as HandleAmmoDrain does.
    if (InfiniteAmmo()) return std::numeric_limits<int>::max();
    const PlayerController* player = OwningPlayer();
    // The capacity stat applies to players alone; other owners have the plain maxAmmo. For a
    // player, 100 with a multiplier of 1.25 gives 125.
    if (!player) return maxAmmo;
    if (RequiresFundsToShoot) return ClipShotsRemaining();
    return Mathf::RoundToInt(static_cast<float>(maxAmmo) * OwnerStat(PlayerStatsStatType::AmmoCapacityMultiplier));
}

void Gun::GainAmmo(int amt) {
    if (!CanGainAmmo || InfiniteAmmo()) return;
    // A gun about to be thrown is taken back into use once it has something to fire.
    if (amt > 0) UnprepGunForThrow();
    amt = std::min(amt, kMaxAmmo);  // a clip without end holds as many as there are numbers
    Rules::AmmoFound(amt);
    // Both parts are limited before they are added. With 80 rounds, a maximum of 100 and 50 found,
    // the sum of 130 is cut to 100. A maximum below 1 sets no limit here, and a negative amount
    // can't lead below 0.
    ammo = std::min(ammo, kMaxAmmo) + amt;
    if (AdjustedMaxAmmo() >= 1) ammo = std::min(AdjustedMaxAmmo(), ammo);
    ammo = Mathf::Clamp(ammo, 0, kMaxAmmo);
    if (ClipCapacity() == std::numeric_limits<int>::max()) MoveBulletsIntoClip(amt);  // which nobody has to reload
    OnAmmoChanged(OwningPlayer(), this);
}

void Gun::GainAmmo(Gun* g) { GainAmmo(g->ammo); }

void Gun::LoseAmmo(int amt) {
    if (InfiniteAmmo()) return;
    // Taking more than there is leaves 0. ClipShotsRemaining relies on the total never being
    // negative.
    ammo = std::max(0, ammo - amt);
    if (ClipShotsRemaining() > ammo) SetClipShotsRemaining(ammo);
    OnAmmoChanged(OwningPlayer(), this);
}

void Gun::DecrementAmmoCost(ProjectileModule* module) {
    // A shot from the first module of the final volley is paid for as one of the default module.
    if (modifiedFinalVolley && modifiedFinalVolley->projectiles[0] == module) module = DefaultModule();
    int cost = module->ammoCost;
    if (module->shootStyle == ShootStyle::Charged) {
        // The level reached by the charge time may set its own price; without one the module's
        // cost stands. The charge time must therefore still be in the module's state when this
        // runs.
        const auto* level = module->GetChargeProjectile(StateOf(module)->chargeTime);
        if (level && level->UsesAmmo()) cost = level->AmmoCost;
    }
    PlayerController* player = OwningPlayer();
    // The flag is set by the first payment, so further modules firing in the same shot don't
    // charge the player again until it is cleared.
    if (RequiresFundsToShoot && player && !std::exchange(m_hasDecrementedFunds, true))
        player->carriedConsumables.SetCurrency(player->carriedConsumables.Currency() - CurrencyCostPerShot);
    Rules::AmmoForShot(cost);
    // The default module uses up at least one special round even at a cost of 0, while other
    // modules use exactly their cost.
    if (!InfiniteAmmo()) ammo = std::max(0, ammo - cost);
    // What an item has loaded is used up by guns that never run dry, too.
    DecrementCustomAmmunitions(module == DefaultModule() ? std::max(cost, 1) : cost);
}

// --- Clip ---

int Gun::ClipShotsRemaining() const {
    const PlayerController* player = OwningPlayer();
    // Whole shots only: 23 coins at 5 a shot are 4 shots.
    if (RequiresFundsToShoot && player) return player->carriedConsumables.Currency() / CurrencyCostPerShot;
    const ProjectileModule* module = DefaultModule();
    int clip = module->GetModNumberOfShotsInClip(m_owner);
    // A module without a clip fires straight from the total.
    if (clip < 1) return ammo;
    ModuleShootData* state = StateOf(module);
    int remaining = state ? clip - state->numberShotsFired : clip;
    // Asking also corrects the state. With a clip of 10, 2 shots fired and 5 rounds in total, 8
    // can't be left, so the shots fired become 5 and the result is 5.
    if (state && ammo < remaining) state->numberShotsFired = clip - ammo;
    // If a clip of 10 shrinks to 6 after 8 shots, the difference is -2 and the result is 0.
    return std::clamp(remaining, 0, ammo);  // a clip may have shrunk
}

void Gun::SetClipShotsRemaining(int value) {
    // Stored as shots fired: 4 left in a clip of 10 are 6 fired. Without a state for the module
    // nothing is stored.
    if (ModuleShootData* state = StateOf(DefaultModule()))
        state->numberShotsFired = DefaultModule()->GetModNumberOfShotsInClip(m_owner) - value;
}

int Gun::ClipCapacity() const {
    int clip = DefaultModule()->GetModNumberOfShotsInClip(m_owner);
    return clip < 1 ? AdjustedMaxAmmo() : clip;
}

bool Gun::IsLoaded(const ProjectileModule* module) const {
    ModuleShootData* state = StateOf(module);
    if (const PlayerController* player = RequiresFundsToShoot ? OwningPlayer() : nullptr) {
        // Such a gun has no clip to refill, so asking clears the shots fired and the wish to
        // reload. Currency alone decides.
        if (state) state->numberShotsFired = 0, state->needsReload = false;
        return player->carriedConsumables.Currency() > 0;
    }
    return !module->ignoredForReloadPurposes && !(state && state->needsReload);
}

bool Gun::IsLoaded() const {
    bool isLoaded = false;
    // The loop doesn't stop at the first loaded module, so IsLoaded also resets the states of the
    // remaining ones for guns that need funds.
    for (const ProjectileModule* module : Modules()) isLoaded |= IsLoaded(module);
    return isLoaded;
}
bool Gun::IsEmpty() const { return !IsLoaded(); }

// --- Ammunition that items load ---

void Gun::RegisterNewCustomAmmunition(ActiveAmmunitionData* ammodata) {
    // Entering the same ammunition twice would apply it twice to a projectile and use it up twice
    // as fast.
    if (ammodata && ammodata->ShotsRemaining > 0 &&
        std::count(m_customAmmunitions.begin(), m_customAmmunitions.end(), ammodata) == 0)
        m_customAmmunitions.emplace_back(ammodata);
}

void Gun::ApplyCustomAmmunitionsToProjectile(Projectile* projectile) {
    // Applied in the order of loading, so a later kind works on what an earlier one made of the
    // projectile.
    for (ActiveAmmunitionData* loaded : m_customAmmunitions) loaded->HandleAmmunition(projectile, this);
}

void Gun::DecrementCustomAmmunitions(int cost) {
    // The test itself subtracts the cost and then drops what is used up. A kind with 2 left and a
    // cost of 3 goes to -1 and is removed.
    std::erase_if(m_customAmmunitions,
                  [cost](const Ref<ActiveAmmunitionData>& loaded) { return (loaded->ShotsRemaining -= cost) <= 0; });
}

// --- The recharge by damage ---

void Gun::TriggerActiveCooldown() { SetRemainingActiveCooldownAmount(ActiveItemStyleRechargeAmount); }

void Gun::SetRemainingActiveCooldownAmount(float value) {
    const auto* player = As<PlayerController>(m_owner.Get());
    // The sound belongs to the moment when the rest falls from above 0 to 0, so setting 0 again is
    // silent. It is played for the local player only.
    if (value <= 0 && m_remainingActiveCooldownAmount > 0 && player && !player->IsRemotePlayer())
        Audio::Post("Play_UI_cooldown_ready_01", m_owner->gameObject());
    m_remainingActiveCooldownAmount = value;
}

float Gun::CurrentActiveItemChargeAmount() const {
    // With a full amount of 500 and 125 still to go, the charge is 0.75.
    return Mathf::Clamp01(1 - m_remainingActiveCooldownAmount / ActiveItemStyleRechargeAmount);
}

void Gun::ApplyActiveCooldownDamage(PlayerController* owner, float damageDone) {
    // Damage done while this gun is in hand doesn't recharge it, unless the item setting allows
    // that.
    if (owner->CurrentGun() == this && !PlayerItem::AllowDamageCooldownOnActive.Value()) return;
    if (Ref<GameLevelDefinition> floor = GameManager::Instance()->GetLastLoadedLevelDefinition())
        damageDone /= floor->enemyHealthMultiplier;
    // Listeners change the amount after that weighing, and their result replaces it.
    if (!ModifyActiveCooldownDamage.IsEmpty()) damageDone = ModifyActiveCooldownDamage(damageDone);
    // Stops at 0 and goes through the setter, which plays the ready sound.
    SetRemainingActiveCooldownAmount(std::max(0.0f, m_remainingActiveCooldownAmount - damageDone));
}
