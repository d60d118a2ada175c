/*
 * Does what items share while they lie in the world: outline, minimap icon, wiggling, the rat's
 * interest and the step from a player's interaction to Pickup(). AppearInWorld() sets up the
 * outline and the icon, and LeaveWorld() takes them away again along with the item's place in its
 * room. FindRoom() works out that room from the item's position each time, so LeaveWorld() has to
 * run while the item still lies where it was registered.
 */
#include "items/HeldItem.h"

#include "core/Vector3Extensions.h"
#include "core/shown/BossBars.h"
#include "core/shown/Notices.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/ItemState.h"
#include "items/SquishyBounceWiggler.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/SharedPickups.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"

CLASS(HeldItem, PickupObject, minimapIcon);
STATE(HeldItem, m_pickedUpThisRun, HasBeenStatProcessed);

namespace {
// Items below this aren't on the floor: they are only kept there.
constexpr float kLowestPositionOnMap = -300;
}  // namespace

void HeldItem::AppearInWorld() {
    if (sprite()) ShowOutline(Color::Black());
    RegisterMinimapIcon();
}

void HeldItem::LeaveWorld() {
    CeaseToLieAbout();
    // No room is looked up while the dungeon is being generated, so the item isn't deregistered
    // from one then.
    RoomHandler* room = Dungeon::IsGenerating ? nullptr : FindRoom();
    if (room && room->IsRegistered(this)) room->DeregisterInteractable(this);
    OnSharedPickup();
    GetRidOfMinimapIcon();
    m_isBeingEyedByRat = false;
    HideOutline();
}

void HeldItem::ShowPickupEffect() { LootEngine::DoPickupSparkles(sprite()); }

void HeldItem::NotifyAgain(const PlayerController* player) {
    EncounterTrackable* encounter = encounterTrackable();
    Notices* notices = Notices::Instance();
    // Nothing is shown for the remote player or while boss bars are up. SuppressNextNotification
    // is only read here, not reset.
    if (!encounter || !encounter->m_doNotificationOnEncounter || player->IsRemotePlayer() ||
        EncounterTrackable::SuppressNextNotification || !notices || BossBars::AreShown())
        return;
    notices->DoNotification(encounter, true);
}

static const PlayerEvent<int> s_addItem({3969865487, 2521235092}, &PlayerController::RemotePlayerAddItem);

void HeldItem::TellPeer(const PlayerController* player, bool isGiven) {
    if (isGiven) s_addItem.Tell(player, PickupObjectId);
    SharedPickups::TellTaken(this);
}

void HeldItem::WaitInWorld(int framesBetweenRatChecks) {
    HandlePickupCurseParticles();
    // With framesBetweenRatChecks at 10, the rat is considered in frames 10, 20, 30 and so on. The
    // number must not be 0, as it divides the frame count.
    if (m_isBeingEyedByRat || Time::FrameCount() % framesBetweenRatChecks != 0 || !sprite()) return;
    if (ShouldBeTakenByRat(sprite()->WorldCenter()))
        GameManager::Instance()->Dungeon()->StartRoutine(this, HandleRatTheft());
}

RoomHandler* HeldItem::FindRoom() const {
    // Null without a game manager, a dungeon or its data, so callers must check the result.
    Dungeon* dungeon = GameManager::HasInstance() ? GameManager::Instance()->Dungeon() : nullptr;
    if (!dungeon || !dungeon->data) return nullptr;
    return dungeon->GetRoomFromPosition(IntXY(transform()->Position()));
}

void HeldItem::ShowOutline(Color color) {
    // The base's method is named in full, as a plain call would come back to this one.
    if (HasOutline()) UsualInteractable::ShowOutline(color);
}

void HeldItem::RegisterMinimapIcon() {
    // An item at y = -500 is merely stored and gets no icon; one at exactly -300 still does.
    if (m_pickedUp || transform()->Position().y < kLowestPositionOnMap) return;
    // The default icon stays in the field, so it is loaded once for this item.
    if (!minimapIcon) minimapIcon = OrvikResources::Load("Global Prefabs/Minimap_Item_Icon");
    m_mapIcon.Show(minimapIcon, transform()->Position());
}

void HeldItem::Wiggle(bool isHeld) const {
    if (auto* wiggler = GetComponent<SquishyBounceWiggler>()) wiggler->SetWiggleHold(isHeld);
}

void HeldItem::OnEnteredRange(PlayerController* interactor) {
    UsualInteractable::OnEnteredRange(interactor);
    if (Invites(interactor)) Wiggle(true);
}

void HeldItem::OnExitRange(PlayerController* interactor) {
    UsualInteractable::OnExitRange(interactor);
    // Once the item is picked up, leaving its range no longer touches the wiggle.
    if (!m_pickedUp) Wiggle(false);
}

void HeldItem::Interact(PlayerController* interactor) {
    // One of the rainbow's gifts for each player is enough.
    if (GameStatsManager::HasInstance() && GameStatsManager::Instance()->IsRainbowRun()) {
        bool isInEntrance = interactor->CurrentRoom() == GameManager::Instance()->Dungeon()->data->Entrance;
        // If both players interact in the entrance in frame 500, the first gets his item and the
        // second is turned away; in frame 501 he could take one. Elsewhere the frame is noted too,
        // but nobody is refused.
        if (isInEntrance && s_lastRainbowPickupFrame == Time::FrameCount()) return;
        s_lastRainbowPickupFrame = Time::FrameCount();
    }
    HideOutline();
    Pickup(interactor);
}

// The id may change here: the old one goes in, and whatever Share() returns takes its place.
void HeldItem::Share(PlayerController*) { NetCustomObjectId = SharedPickups::Share(PickupObjectId, NetCustomObjectId); }
