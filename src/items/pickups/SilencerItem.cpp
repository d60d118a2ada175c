/*
 * Adds one blank to whoever touches the item, and sets off a blank's effect when it is used as an
 * active item. Both trigger events of its body lead to HandleTouch, which looks for a taker and
 * calls Pickup. Pickup raises the player's count of blanks, while DoEffect passes the settings to
 * a SilencerInstance.
 */
#include "items/pickups/SilencerItem.h"

#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/active/SilencerInstance.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "world/debris/DebrisObject.h"

CLASS(SilencerItem, PlayerItem, silencerRadius, silencerSpeed, additionalTimeAtMaxRadius, distortionIntensity,
      distortionRadius, pushForce, pushRadius, knockbackForce, knockbackRadius, silencerVFXPrefab);

void SilencerItem::WhenStarted() {
    if (SpeculativeRigidbody* body = specRigidbody()) {
        body->OnEnterTrigger.Add<&SilencerItem::HandleTouch>(this);
        body->OnTriggerCollision.Add<&SilencerItem::HandleTouch>(this);
    }
    PlayerItem::WhenStarted();
}

void SilencerItem::HandleTouch(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    PlayerController* player = m_pickedUp ? nullptr : FindTaker(other);
    // In local coop a ghost leaves the blank lying for the other player. Outside local coop a
    // ghost does pick it up.
    const bool isForPartner = player && player->IsGhost && GameManager::IsLocalCoop();  // who can use it
    if (player && !isForPartner) Pickup(player);
}

void SilencerItem::Pickup(PlayerController* player) {
    constexpr int kTimesItIsNew = 2;
    if (m_pickedUp) return;
    // Set before the rest, so that the second trigger event can't count the same blank again.
    m_pickedUp = true;
    // The tutorial only gets its event. Elsewhere the encounter is handled while its count is 0, 1
    // or 2, and no longer from 3 on.
    if (GameManager::Instance()->InTutorial)
        GameManager::BroadcastRoomTalkDoerFsmEvent("playerAcquiredPlayerItem");
    else if (encounterTrackable() &&
             GameStatsManager::Instance()->QueryEncounterable(encounterTrackable()) <= kTimesItIsNew)
        HandleEncounterable(player);
    std::erase(RoomHandler::unassignedInteractableObjects, InterfaceRef<IPlayerInteractable>(this));
    GetRidOfMinimapIcon();
    Audio::Post("Play_OBJ_item_pickup_01", gameObject());
    ShowPickupEffect();
    player->SetBlanks(player->Blanks() + 1);
    if (debris() || ForceAsExtant) gameObject()->Destroy();
    m_pickedUpThisRun = true;
    TellPeer(player);
}

void SilencerItem::DoEffect(PlayerController* user) {
    Audio::Post("Play_OBJ_silenceblank_use_01", gameObject());
    Audio::Post("Stop_ENM_attack_cancel_01", gameObject());
    // The blank runs on an object of its own, so it doesn't depend on the item staying in the
    // world.
    GameObject::Create("silencer")
        ->AddComponent<SilencerInstance>()
        ->TriggerSilencer(user->CenterPosition(), silencerSpeed, silencerRadius, silencerVFXPrefab, distortionIntensity,
                          distortionRadius, pushForce, pushRadius, knockbackForce, knockbackRadius,
                          additionalTimeAtMaxRadius, user);
}
