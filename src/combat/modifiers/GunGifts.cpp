/*
 * Reads one bool of a gun's component through a member pointer, so a new flag needs no lookup of
 * its own.
 */
#include "combat/modifiers/GunGifts.h"

#include "combat/guns/Gun.h"

CLASS(GunGifts, Component, KeepsHolderDry, OpensLocks, IsHeardWhileCharging, SlashReflectChance, ReloadPrompt);

bool GunGifts::Has(const Gun* gun, bool GunGifts::* gift) {
    const auto* gifts = gun ? gun->GetComponent<GunGifts>() : nullptr;
    return gifts && gifts->*gift;
}
