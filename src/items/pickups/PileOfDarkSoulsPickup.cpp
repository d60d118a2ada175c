/*
 * Keeps a player's money and items at one spot until the player with the matching index takes them
 * back. LeaveAt makes the pile and puts it among the unassigned interactables, where All finds it
 * again. Interact tests the owner and calls Pickup, which wakes the contents, returns the money,
 * hands over the items and destroys the pile. m_pickedUp is shared by these steps, so that the
 * contents are handed over only once.
 */
#include "items/pickups/PileOfDarkSoulsPickup.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/Meanwhile.h"
#include "core/Vector2Extensions.h"
#include "core/shown/Notices.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/active/PlayerItem.h"
#include "items/passive/ExtraLifeItem.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/OrvikResources.h"
#include "world/debris/DebrisObject.h"

CLASS(PileOfDarkSoulsPickup, PickupObject, pickupVFX, minimapIcon);

// Sets only the owner's index and the money. The item lists are left for the caller to fill.
PileOfDarkSoulsPickup* PileOfDarkSoulsPickup::LeaveAt(Vector2 place, int playerIndex, int currency) {
    auto* pile = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/PileOfSouls"), place)
                     ->GetComponent<PileOfDarkSoulsPickup>();
    pile->TargetPlayerID = playerIndex;
    pile->containedCurrency = currency;
    RoomHandler::unassignedInteractableObjects.push_back(pile);
    return pile;
}

// The list holds interactables of other kinds as well, so the cast picks out the piles.
std::vector<PileOfDarkSoulsPickup*> PileOfDarkSoulsPickup::All() {
    std::vector<PileOfDarkSoulsPickup*> piles;
    for (IPlayerInteractable* thing : RoomHandler::unassignedInteractableObjects)
        if (auto* pile = dynamic_cast<PileOfDarkSoulsPickup*>(thing)) piles.push_back(pile);
    return piles;
}

// Takes passive items only: the debris must carry a PassiveItem, as the component that is found is
// used at once.
void PileOfDarkSoulsPickup::Swallow(DebrisObject* item) {
    passiveItems.push_back(item->GetComponent<PassiveItem>());
    item->SetEnabled(false);
    passiveItems.back()->gameObject()->SetActive(false);
    passiveItems.back()->GetRidOfMinimapIcon();
}

// Compares by identity and looks through passiveItems alone, so a gun or an active item in the
// pile gives false.
bool PileOfDarkSoulsPickup::Holds(const PickupObject* item) const {
    return std::ranges::any_of(passiveItems, [item](const PassiveItem* each) { return each == item; });
}

void PileOfDarkSoulsPickup::WhenStarted() {
    if (!m_pickedUp) m_mapIcon.Show(minimapIcon, transform()->Position());
    ShowOutline(Color::Black());
}

void PileOfDarkSoulsPickup::WhenDestroyed() {
    GetRidOfMinimapIcon();
    // Interact has done this already for a pile that was taken. Here it also covers a pile that is
    // destroyed without that.
    CeaseToLieAbout();
    PickupObject::WhenDestroyed();
}

void PileOfDarkSoulsPickup::ToggleItems(bool val) {
    auto toggle = [val](const auto& items) {
        for (PickupObject* item : items)
            if (item) item->gameObject()->SetActive(val);
    };
    toggle(guns);
    toggle(activeItems);
    toggle(passiveItems);
    toggle(additionalItems);
    // The icons go whether the items wake or sleep. additionalItems are left out here.
    auto hide = [](const auto& items) {
        for (const auto& item : items)
            if (item) item->GetRidOfMinimapIcon();
    };
    hide(guns);
    hide(activeItems);
    hide(passiveItems);
}

// --- Taking it back ---

void PileOfDarkSoulsPickup::GiveItemsBack(PlayerController* player) {
    auto give = [player](const auto& items) {
        // Walks over a copy, so that a Pickup that changes the list can't upset the loop.
        for (PickupObject* item : std::vector<Ref<PickupObject>>(items.begin(), items.end())) {
            if (!item) continue;
            const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
            item->Pickup(player);
        }
    };
    // Passive items have a loop of their own because one of them may be announced. With two extra
    // lives of the DARK_SOULS mode, the first that has an encounterTrackable gets the notice and
    // the second stays silent.
    bool hasNotified = false;
    for (const Ref<PassiveItem>& item : passiveItems) {
        if (!item) continue;
        const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
        item->Pickup(player);
        const auto* life = As<ExtraLifeItem>(item);
        if (hasNotified || !life || life->extraLifeMode != ExtraLifeItem::ExtraLifeMode::DARK_SOULS ||
            !life->encounterTrackable())
            continue;
        hasNotified = true;
        if (Notices* notices = Notices::Instance()) notices->DoNotification(life->encounterTrackable());
    }
    give(activeItems);
    give(guns);
    give(additionalItems);
}

void PileOfDarkSoulsPickup::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    ToggleItems(true);
    player->HandleDarkSoulsHollowTransition(false);
    m_pickedUp = true;
    HealthHaver& health = *player->healthHaver();
    health.SetCursedMaximum(std::numeric_limits<float>::max());
    // Read before the items come back and forced again after them, so that an item that changes
    // health on pickup leaves it as it was.
    float healthBefore = health.GetCurrentHealth();
    PlayerConsumables& purse = player->carriedConsumables;
    // The exchange empties the pile in the same step, so its money can't be paid out twice.
    purse.SetCurrency(purse.Currency() + std::exchange(containedCurrency, 0));

    {
        const Meanwhile isPile(IsPileOfDarkSoulsPickup, true);
        GiveItemsBack(player);
        player->ChangeGun(1);
    }
    health.ForceSetCurrentHealth(healthBefore);
    gameObject()->Destroy();
}

// --- Only its owner can ---

float PileOfDarkSoulsPickup::GetDistanceToPoint(Vector2 point) {
    // It wins over other things as near.
    return sprite() ? Vector2::Distance(point, sprite()->WorldCenter()) / 2 : kOutOfReach;
}

bool PileOfDarkSoulsPickup::Invites(PlayerController* player) const {
    return player->PlayerIDX == TargetPlayerID && LiesAbout();
}

void PileOfDarkSoulsPickup::OnExitRange(PlayerController* interactor) {
    if (interactor->PlayerIDX == TargetPlayerID && !m_pickedUp) ShowOutline(Color::Black());
}

void PileOfDarkSoulsPickup::Interact(PlayerController* interactor) {
    // Pickup doesn't ask who the taker is, so the owner has to be tested here.
    if (interactor->PlayerIDX != TargetPlayerID) return;
    CeaseToLieAbout();
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    Pickup(interactor);
}
