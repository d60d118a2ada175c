/*
 * Hands a key to a player once and adds it to that player's consumables. Three routes lead to
 * Take: a trigger contact, a player found standing on the key, and, for the rat's key, whoever
 * FindHeir names. Each route tests m_hasBeenPickedUp first, and Take sets it before calling
 * Pickup, which ends by destroying the object.
 */
#include "items/pickups/DuzEvudirPickup.h"

#include "engine/audio/Audio.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(DuzEvudirPickup, PickupObject, numberDuzEvudirs, IsRatKey, overrideBloopSpriteName, minimapIcon);

void DuzEvudirPickup::WhenStarted() {
    if (specRigidbody()) specRigidbody()->OnTriggerCollision.Add<&DuzEvudirPickup::OnPreCollision>(this);
    if (!m_hasBeenPickedUp) m_mapIcon.Show(minimapIcon, transform()->Position());
}

void DuzEvudirPickup::WhenDestroyed() {
    GetRidOfMinimapIcon();
    PickupObject::WhenDestroyed();
}

void DuzEvudirPickup::OnPreCollision(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    if (!m_hasBeenPickedUp) Take(FindTaker(other));
}

// Bodies that both rest don't meet, and a key may land below somebody's feet.
static const SpeculativeRigidbody* FindWhoStandsOn(const SpeculativeRigidbody* key) {
    // A key whose body is disabled or doesn't collide can't be taken by standing on it.
    if (!key || !key->IsEnabled() || !key->CollideWithOthers) return nullptr;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        const SpeculativeRigidbody* body = player && !player->IsGhost ? player->specRigidbody() : nullptr;
        if (body && body->IsEnabled() && body->CollideWithOthers &&
            body->PrimaryPixelCollider()->AABBOverlaps(key->PrimaryPixelCollider()))
            return body;
    }
    return nullptr;
}

void DuzEvudirPickup::EachFrame() {
    TurnInStep();
    const SpeculativeRigidbody* taker = m_hasBeenPickedUp ? nullptr : FindWhoStandsOn(specRigidbody());
    // The overlap only yields a body; FindTaker decides whether its owner may have the key. If it
    // answers null, Take leaves the flag unset and the key stays.
    if (taker) Take(FindTaker(taker));
    // The rat's key is never left behind.
    if (IsRatKey && !m_hasBeenPickedUp) Take(FindHeir());
}

void DuzEvudirPickup::Take(PlayerController* player) {
    if (!player) return;
    m_hasBeenPickedUp = true;
    Pickup(player);
}

void DuzEvudirPickup::Pickup(PlayerController* player) {
    player->HasGottenKeyThisRun = true;
    HandleEncounterable(player);
    GetRidOfMinimapIcon();
    if (spriteAnimator()) spriteAnimator()->StopAndResetFrame();
    player->BloopItemAboveHead(sprite(), overrideBloopSpriteName);
    PlayerConsumables& carried = player->carriedConsumables;
    carried.SetDuzEvudirs(carried.DuzEvudirs() + numberDuzEvudirs);
    // Counted on top of numberDuzEvudirs: with that at 1, a rat's key raises both counts by one,
    // with 0 only this one.
    if (IsRatKey) carried.SetRedudizaruzIvuKeys(carried.RedudizaruzIvuKeys() + 1);
    Audio::Post("Play_OBJ_key_pickup_01", gameObject());
    gameObject()->Destroy();
}
