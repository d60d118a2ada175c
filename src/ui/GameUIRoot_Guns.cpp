/*
 * Shows a player's current gun on the HUD: its name, its ammo display and the place where the name
 * stands. UpdateGunData sets the text, passes the inventory on, restarts the name's timer after a
 * shift, then counts it down and places the label. In local coop the gun side is swapped, with the
 * primary player at index 1 and the other at 0. Gun names and item names share their timers and
 * cut each other short there.
 */
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/UseItemAndShareBtn.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIRoot.h"
#include "ui/HudRow.h"
#include "ui/LevelNameUIManager.h"

// In local coop ID 1 gets controller 0 and other IDs get controller 1, so two must exist.
// Otherwise ID 1 gets the second controller, or the first if there is just one.
GameUIAmmoController* GameUIRoot::GetAmmoControllerForPlayerID(int playerID) {
    if (GameManager::IsLocalCoop()) return ammoControllers[playerID == 1 ? 0 : 1];
    return ammoControllers[playerID == 0 || ammoControllers.size() < 2 ? 0 : 1];
}

GameUIItemController* GameUIRoot::GetItemControllerForPlayerID(int playerID) {
    // A negative ID becomes a huge size_t, so one comparison turns away -1 as well as an ID past
    // the end.
    auto index = static_cast<size_t>(playerID);
    return index < itemControllers.size() ? itemControllers[index].Get() : nullptr;
}

void GameUIRoot::SetAmmoCountColor(Color targetcolor, PlayerController* sourcePlayer) {
    ammoControllers[GameManager::IsLocalCoop() && sourcePlayer->IsPrimaryPlayer() ? 1 : 0]->SetAmmoCountLabelColor(
        targetcolor);
}

void GameUIRoot::SetForceHideGunPanel(bool value) {
    m_forceHideGunPanel = value;
    for (GameUIAmmoController* guns : ammoControllers)
        if (value) guns->TriggerUIDisabled();
}

void GameUIRoot::SetForceHideItemPanel(bool value) {
    m_forceHideItemPanel = value;
    for (GameUIItemController* items : itemControllers)
        if (value) items->TriggerUIDisabled();
}

void GameUIRoot::UpdateGunData(GunInventory* inventory, int inventoryShift, PlayerController* sourcePlayer) {
    if (sourcePlayer->healthHaver()->IsDead()) return;
    const size_t slot = GameManager::IsLocalCoop() && sourcePlayer->IsPrimaryPlayer() ? 1 : 0;
    const Gun* gun = inventory->CurrentGun();
    const EncounterTrackable* known = gun ? gun->encounterTrackable() : nullptr;
    gunNameLabels[slot]->SetText(known ? known->GetModifiedDisplayName() : gun ? gun->gunName : "");
    ammoControllers[slot]->UpdateUIGun(inventory, inventoryShift);
    if (inventoryShift != 0) TemporarilyShowGunName(sourcePlayer->IsPrimaryPlayer());
    CheckReloadNeeded(sourcePlayer);
    UpdateGunNameLabelVisible(sourcePlayer, slot);
    PlaceGunName(slot);
}

// --- The names of guns ---

void GameUIRoot::TemporarilyShowGunName(bool primaryPlayer) {
    constexpr float kTime = 3;
    if (LevelState() == GameManagerLevelOverrideState::END_TIMES) return;
    const size_t slot = GameManager::IsLocalCoop() && primaryPlayer ? 1 : 0;
    m_gunNameTimers[slot] = kTime;
    // In local coop the primary player has gun slot 1 but item slot 0, so 1 - slot ends the item
    // name of the same player.
    if (GameManager::IsLocalCoop()) m_itemNameTimers[1 - slot] = 0;
    if (m_hasRoomForFingers) m_gunNameTimers[1 - slot] = 0;  // both have one place
}

void GameUIRoot::ClearGunName(bool primaryPlayer) {
    const size_t slot = GameManager::IsLocalCoop() && primaryPlayer ? 1 : 0;
    m_gunNameTimers[slot] = 0;
    gunNameLabels[slot]->SetIsVisible(false);
}

// It fades out in the last second.
void GameUIRoot::UpdateGunNameLabelVisible(PlayerController* player, size_t slot) {
    if (m_IsShowSelectGunPanel) {
        // This zeroes the timer too, so an old name doesn't come back when the panel closes.
        ClearGunName(player->IsPrimaryPlayer());
        return;
    }
    // With fingers it stands where the floor has its title, and waits for that.
    const bool mustWait = AimDevice::UsesFingers() && levelNameUI && levelNameUI->IsShown();
    float& timer = m_gunNameTimers[slot];
    // The timer stands still while the name waits, so no showing time is lost to the title.
    if (!mustWait) timer = std::max(0.0f, timer - m_deltaTime);
    gunNameLabels[slot]->SetIsVisible(timer > 0 && !mustWait && IsCoreUIVisible());
    if (timer > 0) gunNameLabels[slot]->SetOpacity(std::min(timer, 1.0f));
}

// The button that uses the item may lie beside the gun.
static void KeepOffItemButton(qvLabel& name) {
    constexpr float kGap = 9;
    const UseItemAndShareBtn* buttons = UseItemAndShareBtn::Instance();
    const std::optional<Rect> button = buttons ? buttons->PlaceOfItem() : std::nullopt;
    if (!button) return;
    const Vector2 screen = name.GetManager()->GetScreenSize(), place = name.GetAbsolutePosition();
    // The button comes in fractions of the screen, measured from the bottom, and the label is
    // measured from the top. On a screen 1000 high, y 0.1 and height 0.2 put the top edge at (1 -
    // 0.1 - 0.2) * 1000 = 700.
    const Rect taken(button->x * screen.x, (1 - button->y - button->height) * screen.y, button->width * screen.x,
                     button->height * screen.y);
    if (taken.Overlaps(Rect(place, name.size))) name.SetRelativePosition({taken.x - name.Width() - kGap, place.y});
}

void GameUIRoot::PlaceGunName(size_t slot) {
    qvLabel* label = gunNameLabels[slot];
    const float pixel = label->PixelsToUnits();
    // Below the gun there are the second player's things, or buttons for fingers.
    if ((GameManager::IsLocalCoop() || AimDevice::UsesFingers()) && !m_isChoosingGun) {
        // With m_hasRoomForFingers both names share one place: beside the second item box if it
        // holds an item, else beside gun box 0.
        const bool isBehindItem = m_hasRoomForFingers && itemControllers[1]->HasItem();
        const size_t outer = m_hasRoomForFingers ? 0 : slot;  // beside the other's cards, not over them
        qvSprite& card = isBehindItem ? *itemControllers[1]->ItemBoxSprite : *ammoControllers[outer]->GunBoxSprite;
        HudRow::PutNameBeside(card, *label);
        return KeepOffItemButton(*label);
    }
    constexpr float kBelowChoice = -280;  // where the guns are spread out
    const GameUIAmmoController& guns = *ammoControllers[slot];
    const Vector2 size = guns.GunBoxSprite->size;
    // Half the box plus a margin: a box of 60 by 40 gives 40 to the right and 25 down. Local coop
    // drops the sideways part.
    Vector2 shift(GameManager::IsLocalCoop() ? 0 : size.x / 2 + 10, -(size.y / 2 + 5));
    if (m_isChoosingGun)
        shift = {size.x / 2, kBelowChoice};
    else if (guns.IsLeftAligned)
        shift = {size.x + 4, 0};
    Vector3 place = guns.GunBoxSprite->transform()->Position() + Vector3(shift * pixel);
    place.z = label->transform()->Position().z;
    label->transform()->SetPosition(place);
}
