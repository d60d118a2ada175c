/*
 * Takes down the state of a gun as plain numbers and writes such numbers onto the gun in a
 * player's hand. Of and CopyOf both go through StatesOf, which lists the modules' states in the
 * order of the volley, and match them by that place alone. Both sides must therefore hold the same
 * modules in the same order.
 */
#include "combat/guns/ToldGun.h"

#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "core/OrvikTime.h"
#include "engine/core/Limits.h"
#include "player/PlayerController.h"

// Of clamps its counts and charge times to the same bounds that the limits below name, so what it
// tells keeps within them.
constexpr int kMostShots = 100000000;
constexpr float kLongestCharge = 100000;
RECORD(ToldModule, isReady, needsReload, shotsFired, shotsOfBurst, chargeTime);
LIMITS(ToldModule, AT_MOST(shotsFired, kMostShots), AT_MOST(shotsOfBurst, kMostShots),
       AT_MOST(chargeTime, kLongestCharge));
RECORD(ToldGun, frameTime, isSecond, ammo, recharge, modules);
LIMITS(ToldGun, AT_MOST(frameTime, 1), AT_MOST(ammo, kMostShots), AT_MOST(recharge, kMostShots), AT_MOST(modules, 200));

// Of all modules, in their order.
static std::vector<ModuleShootData*> StatesOf(const Gun& gun) {
    std::vector<ModuleShootData*> states;
    const std::vector<Ref<ProjectileModule>> modules =
        gun.Volley() ? gun.Volley()->projectiles : std::vector{gun.singleModule};
    for (const Ref<ProjectileModule>& module : modules) {
        const Ref<ModuleShootData>* state = gun.RuntimeModuleData().Find(module);
        // A module without a state still takes its place as null, or all later ones would slide
        // onto the wrong module.
        states.push_back(state ? state->Get() : nullptr);
    }
    return states;
}

ToldGun ToldGun::Of(const Gun& gun) {
    const auto* player = As<PlayerController>(gun.CurrentOwner());
    ToldGun told{.frameTime = OrvikTime::DeltaTime(),
                 .isSecond = player && player->CurrentSecondaryGun() == &gun,
                 .ammo = std::clamp(gun.ammo, 0, kMostShots),
                 .recharge = std::max(gun.RemainingActiveCooldownAmount(), 0.0f)};
    for (const ModuleShootData* state : StatesOf(gun)) {
        // Added before the null check, so that a module without a state is told with its defaults
        // and the places still agree.
        ToldModule& module = told.modules.emplace_back();
        if (!state) continue;
        module = {.isReady = !state->onCooldown,
                  .needsReload = state->needsReload,
                  .shotsFired = std::clamp(state->numberShotsFired, 0, kMostShots),
                  .shotsOfBurst = std::clamp(state->numberShotsFiredThisBurst, 0, kMostShots),
                  .chargeTime = std::clamp(state->chargeTime, 0.0f, kLongestCharge)};
    }
    return told;
}

// Changes the player's gun in place and returns it, or null if that hand is empty. The isSecond
// flag picks the hand.
Gun* ToldGun::CopyOf(const PlayerController& player) const {
    Gun* gun = isSecond ? player.CurrentSecondaryGun() : player.CurrentGun();
    if (!gun) return nullptr;
    // A running reload ends first; the told ammo and clip counts are written after it and so have
    // the last word.
    if (gun->IsReloading()) gun->ForceImmediateReload();
    gun->SetRemainingActiveCooldownAmount(recharge);
    gun->ammo = ammo;
    const std::vector<ModuleShootData*> states = StatesOf(*gun);
    // Where the two lists differ in length, only the places that both have are written.
    for (size_t i = 0; i < std::min(states.size(), modules.size()); ++i) {
        ModuleShootData* state = states[i];
        if (!state) continue;
        state->onCooldown = !modules[i].isReady;
        // chargeFired isn't told, so it is derived: a module that is ready again loses the mark,
        // while one on cooldown keeps what it had. This needs onCooldown to be set just before.
        state->chargeFired &= state->onCooldown;
        state->needsReload = modules[i].needsReload;
        state->numberShotsFired = modules[i].shotsFired;
        state->numberShotsFiredThisBurst = modules[i].shotsOfBurst;
        state->chargeTime = modules[i].chargeTime;
    }
    return gun;
}
