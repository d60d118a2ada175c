/*
 * Hooks into the holder's shot and beam events and passes them to the subclass; a beam's own
 * projectile, if there is one, is changed before the beam.
 */
#include "items/passive/ShotChangingItem.h"

#include "combat/beams/BeamController.h"
#include "player/PlayerController.h"

CLASS(ShotChangingItem, PassiveItem);

void ShotChangingItem::EnableEffect(PlayerController* player) {
    Subscribe<&ShotChangingItem::PostProcessProjectile>(player->PostProcessProjectile);
    Subscribe<&ShotChangingItem::PostProcessBeam>(player->PostProcessBeam);
}

void ShotChangingItem::PostProcessBeam(BeamController* beam) {
    if (!beam) return;
    if (beam->projectile()) ChangeProjectile(beam->projectile());
    ChangeBeam(beam);
}
