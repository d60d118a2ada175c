/*
 * Switches a pickup between lying in the world and being carried, with m_pickedUp as the state. A
 * touch leads to Pickup, which in SimplePuzzleItem sets the flag, hides the object with Vanish and
 * hands it over with Carry. The object is hidden and not destroyed, so DropLogic can bring the
 * same one back by undoing those steps.
 */
#include "items/pickups/CarriedPickup.h"

#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/debris/DebrisObject.h"

CLASS(CarriedPickup, PickupObject);
CLASS(SimplePuzzleItem, CarriedPickup);

void CarriedPickup::WhenStarted() {
    if (specRigidbody()) specRigidbody()->OnTriggerCollision.Add<&CarriedPickup::HandleTouch>(this);
    if (!m_pickedUp) Appear();
}

void CarriedPickup::Appear() {
    SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black(), 0.1f);
    ShowMapIcon();
}

void CarriedPickup::WhenDestroyed() {
    HideMapIcon();
    PickupObject::WhenDestroyed();
}

void CarriedPickup::ShowMapIcon() {
    constexpr float kLowestPositionOnMap = -300;
    // The limit is inclusive: at y = -300 the icon is shown, at y = -301 it is not.
    if (!m_pickedUp && transform()->Position().y >= kLowestPositionOnMap)
        m_mapIcon.Show(MapIconPrefab(), transform()->Position());
}

void CarriedPickup::HandleTouch(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    PlayerController* player = m_pickedUp || IsBeingDestroyed ? nullptr : FindTaker(other);
    if (!player) return;
    Pickup(player);
    Audio::Post(PickupSound(), gameObject());
}

void CarriedPickup::Vanish() {
    if (specRigidbody()) specRigidbody()->SetEnabled(false);
    if (renderer()) renderer()->SetEnabled(false);
}

void CarriedPickup::Carry(PlayerController* player) {
    if (debris()) GameObject::Destroy(debris());
    player->AcquirePuzzleItem(this);
}

void CarriedPickup::DropLogic() {
    // Cleared before Appear, because ShowMapIcon shows nothing while the flag is set.
    m_pickedUp = false;
    renderer()->SetEnabled(true);
    Appear();
    SpeculativeRigidbody* body = specRigidbody();
    if (!body) return;
    body->SetEnabled(true);
    body->Reinitialize();
    // Nobody takes it before having stepped off it.
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) body->RegisterGhostCollisionException(player->specRigidbody());
}

void SimplePuzzleItem::Pickup(PlayerController* player) {
    // The exchange yields the old value, so a second call on a carried item leaves before handing
    // it over again.
    if (std::exchange(m_pickedUp, true)) return;
    Vanish();
    Carry(player);
}
