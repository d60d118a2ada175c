/*
 * Spreads a player's guns and items out as cards and folds them back. Unfolding and refolding
 * first flip GunventoryFolded and then start a routine per player, which reads its direction from
 * that flag. An unfolding routine builds the cards and moves them out; a folding one moves them
 * back and destroys them. A routine that finds the flag changed stops, so the latest call wins.
 * The cards are kept at index 0 for the primary player and 1 for the other, without the swap of
 * the gun slots.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Over.h"
#include "engine/math/Mathf.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"
#include "render/spkClippedSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIRoot.h"

// The guns and items that a player carries lie behind his cards, or stand spread out above them.

static constexpr size_t kMostGuns = 8;

void GameUIRoot::UnfoldGunventory(bool doItems) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // Eight guns still unfold, nine don't. The flag then stays folded, so a later RefoldGunventory
    // has nothing to do.
    if (!GunventoryFolded || player->inventory->AllGuns().size() > kMostGuns) return;
    GunventoryFolded = false;
    StartRoutine(HandlePauseInventoryFolding(player, true, doItems));
    if (GameManager::IsLocalCoop())
        StartRoutine(HandlePauseInventoryFolding(GameManager::Instance()->SecondaryPlayer(), true, true));
}

void GameUIRoot::RefoldGunventory() {
    if (GunventoryFolded) return;
    GunventoryFolded = true;
    for (PlayerController* player : PlayersHere()) StartRoutine(HandlePauseInventoryFolding(player, true, true));
}

Routine GameUIRoot::HandlePauseInventoryFolding(Ref<PlayerController> player, bool doGuns, bool doItems, float time,
                                                int side) {
    constexpr float kFoldTime = 0.2f, kUnfoldTime = 0.4f;
    const bool isFolding = GunventoryFolded;
    // A ghost gets no cards, but folding still runs for him, so cards that were out before he
    // became one are put away.
    if (!player || (player->IsGhost && !isFolding)) co_return;
    const int id = player->IsPrimaryPlayer() ? 0 : 1;
    GameUIAmmoController& guns = *GetAmmoControllerForPlayerID(GameManager::IsLocalCoop() ? id : 0);
    GameUIItemController& items = *GetItemControllerForPlayerID(GameManager::IsLocalCoop() ? id : 0);
    if (time <= 0) time = isFolding ? kFoldTime : kUnfoldTime;
    if (doGuns) {
        // The box gives way to its cards while they are out, and is back as soon as folding
        // starts, unless something else holds it hidden.
        guns.GunBoxSprite->SetIsVisible(isFolding && !guns.temporarilyPreventVisible);
        isFolding ? guns.UndimGunSprite() : guns.DimGunSprite();
        if (!isFolding) UnfoldGuns(player, guns, side, doItems);
    }
    if (doItems) {
        items.ItemBoxSprite->SetIsVisible(isFolding && !items.temporarilyPreventVisible);
        isFolding ? items.UndimItemSprite() : items.DimItemSprite();
        if (!isFolding) UnfoldItems(player, items);
    }
    co_await Over(time, InvariantTime, [&](float part) {
        if (GunventoryFolded != isFolding) return false;
        if (doGuns) m_unfoldedGuns[id].Spread(guns.GunBoxSprite, part, side, isFolding);
        if (doItems) m_unfoldedItems[id].Spread(items.ItemBoxSprite, part, 0, isFolding);
        return true;
    });
    // Cards that have been spread stay until a later fold. A fold that was cut short must not
    // destroy anything either, because the unfolding that replaced it has already built new cards
    // in the same place.
    if (!isFolding || !GunventoryFolded) co_return;  // or another one has taken over
    if (doGuns) m_unfoldedGuns[id].Destroy();
    if (doItems) m_unfoldedItems[id].Destroy();
}

// From the one in his hands on, as they follow in the inventory.
void GameUIRoot::UnfoldGuns(PlayerController* player, GameUIAmmoController& display, int side, bool withItems) {
    UnfoldedCards& unfolded = m_unfoldedGuns[player->IsPrimaryPlayer() ? 0 : 1];
    // Cards of a fold that is still under way would otherwise stay beside the new ones.
    unfolded.Destroy();
    display.DropExtraGunCards();
    const std::vector<Ref<Gun>>& guns = player->inventory->AllGuns();
    // With four guns and index 2 in hand the order is 2, 3, 0, 1. If the current gun isn't in the
    // list, held equals the size and the remainder starts the order at 0.
    const size_t held = std::find(guns.begin(), guns.end(), player->CurrentGun()) - guns.begin();
    for (size_t i = 0; i < guns.size(); ++i) {
        Gun* gun = guns[(held + i) % guns.size()];
        // Empty guns are marked as spent just when the guns unfold without the items.
        const bool isSpent = !withItems && gun->CurrentAmmo() == 0;
        unfolded.cards.push_back(UnfoldedCards::Make(display.GunBoxSprite, gun, gun->DefaultSpriteID(),
                                                     display.GetOffsetVectorForGun(gun, false),
                                                     &m_fades[player->IsPrimaryPlayer() ? 0 : 1], isSpent));
        if (player->IsQuickEquipGun(gun)) unfolded.cards.back().Mark(display.GunQuickSwitchIcon->SpriteName());
    }
    unfolded.PlaceAbove(display.GunBoxSprite, side);
}

void GameUIRoot::UnfoldItems(PlayerController* player, GameUIItemController& display) {
    UnfoldedCards& unfolded = m_unfoldedItems[player->IsPrimaryPlayer() ? 0 : 1];
    unfolded.Destroy();
    display.DropExtraItemCards();
    const std::vector<Ref<PlayerItem>>& items = player->activeItems;
    // The same wrap as for the guns: three items with index 1 shown give 1, 2, 0.
    const size_t shown = std::find(items.begin(), items.end(), player->CurrentItem()) - items.begin();
    for (size_t i = 0; i < items.size(); ++i) {
        PlayerItem* item = items[(shown + i) % items.size()];
        unfolded.cards.push_back(UnfoldedCards::Make(display.ItemBoxSprite, item, item->sprite()->spriteId(),
                                                     display.GetOffsetVectorForItem(item, false)));
    }
    unfolded.PlaceAbove(display.ItemBoxSprite, 0);
}

static spkClippedSprite* PictureOf(const UnfoldedCards& unfolded, int index) {
    // The size is signed here, so that -1 compares as a negative number and gives null.
    return index >= 0 && index < std::ssize(unfolded.cards) ? unfolded.cards[index].picture.Get() : nullptr;
}

// The index counts from the gun that was in hand when the cards were built, not from the start of
// the inventory.
spkClippedSprite* GameUIRoot::GetSpriteForUnfoldedGun(int playerID, int gunIndex) {
    return PictureOf(m_unfoldedGuns[playerID == 0 ? 0 : 1], gunIndex);
}
spkClippedSprite* GameUIRoot::GetSpriteForUnfoldedItem(int playerID, int itemIndex) {
    return PictureOf(m_unfoldedItems[playerID == 0 ? 0 : 1], itemIndex);
}
