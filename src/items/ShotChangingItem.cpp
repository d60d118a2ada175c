/*
 * Hooks an item into its holder's shots: Pickup subscribes to the player's projectile and beam
 * events, and DisableEffect takes both subscriptions back. What is changed is left to
 * ChangeProjectile and ChangeBeam.
 */
#include "items/ShotChangingItem.h"

#include "combat/BeamController.h"
#include "player/PlayerController.h"

CLASS(ShotChangingItem, PassiveItem);

void ShotChangingItem::Pickup(PlayerController* player) {
    // Without this a repeated call would subscribe twice, and each shot would be changed twice.
    if (m_pickedUp) return;
    PassiveItem::Pickup(player);
    player->PostProcessProjectile.Add<&ShotChangingItem::PostProcessProjectile>(this);
    player->PostProcessBeam.Add<&ShotChangingItem::PostProcessBeam>(this);
}

void ShotChangingItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) {
        disablingPlayer->PostProcessProjectile.Remove<&ShotChangingItem::PostProcessProjectile>(this);
        disablingPlayer->PostProcessBeam.Remove<&ShotChangingItem::PostProcessBeam>(this);
    }
    PassiveItem::DisableEffect(disablingPlayer);
}

void ShotChangingItem::PostProcessBeam(BeamController* beam) {
    if (!beam) return;
    // A beam that carries a projectile gets both changes, the projectile's first.
    if (beam->projectile()) ChangeProjectile(beam->projectile());
    ChangeBeam(beam);
}
