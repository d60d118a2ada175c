/*
 * Heals the holder by a set amount, with a sound and an optional visual effect; healing on death
 * goes straight to DoEffect without asking CanBeUsed.
 */
#include "items/passive/RationItem.h"

#include "actors/HealthHaver.h"
#include "engine/audio/Audio.h"
#include "items/Barter.h"
#include "player/PlayerController.h"

CLASS(RationItem, PlayerItem, healingAmount, healVFX);

bool RationItem::CanBeUsed(PlayerController* user) { return Barter::IsHealingOfUse(*user); }

void RationItem::DoEffect(PlayerController* user) {
    user->healthHaver()->ApplyHealing(healingAmount);
    Audio::Post("Play_OBJ_med_kit_01", gameObject());
    if (healVFX) user->PlayEffectOnActor(healVFX, {});
}
