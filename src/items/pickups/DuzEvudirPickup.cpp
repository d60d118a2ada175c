#include "items/pickups/DuzEvudirPickup.h"

#include "engine/audio/Audio.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"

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

void DuzEvudirPickup::EachFrame() {
    TurnInStep();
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
    if (IsRatKey) carried.SetRedudizaruzIvuKeys(carried.RedudizaruzIvuKeys() + 1);
    Audio::Post("Play_OBJ_key_pickup_01", gameObject());
    gameObject()->Destroy();
}
