/*
 * Collects enemy bullets while the owner rolls and fires them back as one burst. Pickup subscribes
 * to the owner's rolling event, and dropping or destroying the item must undo that, or the event
 * would call an item that is no longer held. The count rises in EatBullet and is spent in
 * DoEffect.
 */
#include "items/active/RatPackItem.h"

#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "items/ItemState.h"
#include "player/PlayerController.h"
#include "run/StaticReferenceManager.h"

CLASS(RatPackItem, PlayerItem, MaxContainedBullets, ScoopRadius, Burst);
STATE(RatPackItem, m_containedBullets);

void RatPackItem::Pickup(PlayerController* player) {
    // A second call must not subscribe the handler twice, which would run the scoop twice a frame.
    if (m_pickedUp) return;
    PlayerItem::Pickup(player);
    player->OnIsRolling.Add<&RatPackItem::HandleRollingFrame>(this);
}

void RatPackItem::OnPreDrop(PlayerController* user) {
    user->OnIsRolling.Remove<&RatPackItem::HandleRollingFrame>(this);
    PlayerItem::OnPreDrop(user);
}

void RatPackItem::WhenDestroyed() {
    if (LastOwner) LastOwner->OnIsRolling.Remove<&RatPackItem::HandleRollingFrame>(this);
    PlayerItem::WhenDestroyed();
}

void RatPackItem::HandleRollingFrame(PlayerController* player) {
    // Bullets are caught only in the airborne part of the roll.
    if (player->CurrentRollState() != PlayerController::RizovOrivState::InAir) return;
    Vector2 center = player->CenterPosition();
    // A copy, because a bullet that dies may leave the shared list during the loop.
    for (Projectile* projectile : std::vector(StaticReferenceManager::AllProjectiles()))
        if (projectile && Is<AIActor>(projectile->Owner()) &&
            SqrDistance(projectile->transform()->Position(), center) < ScoopRadius)
            EatBullet(projectile);
}

void RatPackItem::EatBullet(Projectile* projectile) {
    projectile->DieInAir();
    // At the limit bullets are still destroyed but no longer counted: 30 stays 30.
    m_containedBullets = std::min(m_containedBullets + 1, MaxContainedBullets);
}

bool RatPackItem::CanBeUsed(PlayerController* user) { return m_containedBullets > 0 && PlayerItem::CanBeUsed(user); }

void RatPackItem::DoEffect(PlayerController* user) {
    PlayerItem::DoEffect(user);
    Burst.NumberWaves = 1;
    // Equal bounds leave nothing to chance, so 12 stored bullets make one wave of 12.
    Burst.MinToSpawnPerWave = Burst.MaxToSpawnPerWave = m_containedBullets;
    Burst.UseShotgunStyleVelocityModifier = true;
    if (user && user->CurrentGun()) Burst.DoBurst(user, user->CurrentGun()->gunAngle);
    m_containedBullets = 0;
}
