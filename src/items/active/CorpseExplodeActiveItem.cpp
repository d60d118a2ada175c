/*
 * Explodes the corpses in the user's room and, with the right synergies, fires a bullet from the
 * place of each or leaves a shield there. DoEffect records in m_foundCorpse whether there were
 * any, and AfterCooldownApplied reads that to keep or clear the cooldown. Apart from this, Pickup
 * raises a PassiveItem flag for the owner, and dropping or destruction lowers it again.
 */
#include "items/active/CorpseExplodeActiveItem.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/DamageSource.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/PassiveItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "view/camera/CameraController.h"
#include "world/explosions/Exploder.h"

CLASS(CorpseExplodeActiveItem, PlayerItem, ScreenShake, CorpseExplosionData, ShieldForCrisisStoneSynergy);

void CorpseExplodeActiveItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    PlayerItem::Pickup(player);
    PassiveItem::IncrementFlag(player, ClassInfoOf<CorpseExplodeActiveItem>);
    m_isCounted = true;
}

void CorpseExplodeActiveItem::StopCounting(PlayerController* owner) {
    // The exchange clears the mark as it reads it, so a drop followed by destruction lowers the
    // flag once, and an item that was not picked up lowers nothing.
    if (std::exchange(m_isCounted, false)) PassiveItem::DecrementFlag(owner, ClassInfoOf<CorpseExplodeActiveItem>);
}

void CorpseExplodeActiveItem::OnPreDrop(PlayerController* user) {
    PlayerItem::OnPreDrop(user);
    StopCounting(user);
}

void CorpseExplodeActiveItem::WhenDestroyed() {
    if (LastOwner) StopCounting(LastOwner);
    PlayerItem::WhenDestroyed();
}

void CorpseExplodeActiveItem::DoEffect(PlayerController* user) {
    Audio::Post("Play_OBJ_dead_again_01", gameObject());
    m_foundCorpse = false;
    // The loop runs over a copy, because destroying corpses may change the shared list meanwhile.
    for (GameObject* corpse : std::vector(StaticReferenceManager::AllCorpses)) {
        const auto* picture = corpse ? corpse->GetComponent<spkBaseSprite>() : nullptr;
        if (!picture || GetAbsoluteRoom(corpse->transform()->Position()) != user->CurrentRoom()) continue;
        m_foundCorpse = true;
        ExplodeCorpse(user, picture->WorldCenter());
        corpse->Destroy();
    }
    // One shake for the whole use, however many corpses went up.
    if (m_foundCorpse) PlayerScreen(*user).Shake(ScreenShake, user->CenterPosition());
}

// Without a corpse it stays ready.
void CorpseExplodeActiveItem::AfterCooldownApplied(PlayerController* user) {
    PlayerItem::AfterCooldownApplied(user);
    if (!m_foundCorpse) ClearCooldowns();
}

void CorpseExplodeActiveItem::ExplodeCorpse(PlayerController* user, Vector2 place) {
    Exploder::Explode(place, CorpseExplosionData, {}, nullptr, true);
    if (user->HasActiveBonusSynergy(CustomSynergyType::CORPSE_EXPLOSHOOT)) {
        float distance = 0;
        // The enemy nearest to the corpse is taken, not the one nearest to the user. Without one
        // no shot is fired.
        const AIActor* enemy = user->CurrentRoom()->GetNearestEnemy(place, distance, true, false);
        if (enemy) FireBullet(place, enemy->CenterPosition() - place);
    }
    if (user->HasActiveBonusSynergy(CustomSynergyType::CRISIS_ROCK))
        GameObject::Instantiate(ShieldForCrisisStoneSynergy, place);
}

void CorpseExplodeActiveItem::FireBullet(Vector2 shootPoint, Vector2 direction) {
    GameObject* bullet = bulletBank()->CreateProjectileFromBank(shootPoint, ToAngle(direction), "default");
    auto* projectile = bullet ? bullet->GetComponent<Projectile>() : nullptr;
    if (!projectile || !LastOwner) return;
    // Set here so that the bullet strikes enemies and spares players, whatever the bank gave it.
    projectile->collidesWithPlayer = false;
    projectile->collidesWithEnemies = true;
    projectile->SetOwnerSafe(LastOwner, DamageSource(LastOwner.Get()).Name());
    projectile->SetNewShooter(LastOwner->specRigidbody());
    // Now that it is the player's shot, what blocks enemy bullets must not stop it.
    projectile->specRigidbody()->AddCollisionLayerIgnoreOverride(
        CollisionMask::LayerToMask(CollisionLayer::EnemyBulletBlocker));
}
