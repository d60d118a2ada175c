/*
 * Keeps the docks, the rows of passive items, and carries out what can be done with the selected
 * one. Each entry pairs an item with a sprite made for the dock, which shows the item's picture
 * under a panel. The selection is only the number of a dock and a place in it, so SelectedDockItem
 * looks the entry up each time. Selecting outlines an entry and marks its synergy partners in both
 * docks and among guns and active items; DeselectDockItem takes the marks off the docks and must
 * run before the selection changes.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Random.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "input/OrvikInput.h"
#include "items/Barter.h"
#include "items/active/PlayerItem.h"
#include "items/passive/YellowChamberItem.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "items/synergies/SynergyDatabase.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/JournalEntry.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudPicture.h"
#include "ui/HudRow.h"
#include "ui/Minimap.h"
#include "ui/MinimapUIController.h"
#include "ui/menus/PauseMenuController.h"
#include "view/Pixelator.h"

// --- What it holds ---

void MinimapUIController::AddPassiveItemToDock(PassiveItem* item, PlayerController* itemOwner) {
    if (!item || !itemOwner || !item->sprite()) return;
    if (const EncounterTrackable* known = item->encounterTrackable(); known && known->SuppressInInventory) return;
    auto isHeld = [item](const Dock& dock) {
        return std::ranges::find(dock, Ref(item), &DockItem::item) != dock.end();
    };
    // An item stands in the docks at most once, so adding it again does nothing. The second dock
    // counts only in coop.
    if (isHeld(dockItems) || (GameManager::IsLocalCoop() && isHeld(secondaryDockItems))) return;
    if (!GameManager::IsLocalCoop() && !itemOwner->IsPrimaryPlayer()) return;
    const bool isFirst = itemOwner->IsPrimaryPlayer();
    qvPanel* parent = !GameManager::IsLocalCoop() ? DockPanel : isFirst ? CoopDockPanelLeft : CoopDockPanelRight;
    spkSprite* sprite = AddSPKSpriteToPanel(item->sprite(), parent);
    PostprocessPassiveDockSprite(item, sprite);
    (isFirst ? dockItems : secondaryDockItems).push_back({sprite, item});
}

spkSprite* MinimapUIController::AddSPKSpriteToPanel(spkBaseSprite* sourceSprite, qvPanel* parent) {
    GameObject* object = GameObject::Create("spk item sprite", parent->transform());
    auto* sprite = spkBaseSprite::AddComponent<spkSprite>(object, sourceSprite->Collection(), sourceSprite->spriteId());
    const Vector3 size = sourceSprite->GetUntrimmedBounds().Size();
    const Vector2 shown = GameUIUtility::SPKtoQV(size);
    // Turns the size in the world into the size in the GUI, for each axis: a sprite 2 wide that
    // should be shown 30 wide gets 15. UpdateDockItemSpriteScales later replaces this with one
    // scale for all entries.
    sprite->SetScale({shown.x / size.x, shown.y / size.y, size.z});
    sprite->ignoresTiltworldDepth = true;
    object->SetLayer(Layers::SecondaryGUI);
    HudPicture::PutOverCard(sprite);
    object->transform()->SetLocalPosition({});
    return sprite;
}

// Its eye may blink.
void MinimapUIController::PostprocessPassiveDockSprite(PassiveItem* item, spkSprite* itemSprite) {
    if (!As<YellowChamberItem>(item)) return;
    auto* animator = itemSprite->GetComponent<spkSpriteAnimator>();
    if (!animator) animator = itemSprite->gameObject()->AddComponent<spkSpriteAnimator>();
    // BlinkYellowChambers plays its clips through this animator, so it takes the library of the
    // item's own one. When the item has no animator, the library stays as it is.
    if (item->spriteAnimator()) animator->library = item->spriteAnimator()->library;
}

void MinimapUIController::RemovePassiveItemFromDock(PassiveItem* item) {
    for (Dock* dock : {&dockItems, &secondaryDockItems}) {
        const auto found = std::ranges::find(*dock, Ref(item), &DockItem::item);
        if (found == dock->end()) continue;
        // The sprite is an object of its own under the panel, so it is destroyed along with the
        // entry.
        if (found->sprite) found->sprite->gameObject()->Destroy();
        dock->erase(found);
    }
}

void MinimapUIController::ClearAllPassiveItemFormDock() {
    for (const DockItem& entry : dockItems)
        if (entry.sprite) entry.sprite->gameObject()->Destroy();
    dockItems.clear();
}

// --- Its layout ---

void MinimapUIController::UpdateDockItemSpriteScales() {
    const Vector3 scale = Vector3::One() * GameUIUtility::GetCurrentSPK_QVScale(m_manager);
    for (const Dock* dock : {&dockItems, &secondaryDockItems})
        for (const DockItem& entry : *dock) {
            if (!entry.sprite) continue;
            entry.sprite->SetScale(scale);
            // Outlines are sprites of their own and would keep the old size when the GUI's scale
            // changes.
            for (spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(entry.sprite))
                if (outline) outline->SetScale(scale);
        }
}

void MinimapUIController::ArrangeDocks() {
    // The scale comes first, because ArrangeDockItems takes the width of the row from the sprites'
    // bounds.
    UpdateDockItemSpriteScales();
    if (!GameManager::IsLocalCoop()) return ArrangeDockItems(dockItems, DockSprite, DockPlace::Single);
    ArrangeDockItems(dockItems, CoopDockPanelLeft->gameObject()->GetComponentInChildren<qvSprite>(), DockPlace::Left);
    ArrangeDockItems(secondaryDockItems, CoopDockPanelRight->gameObject()->GetComponentInChildren<qvSprite>(),
                     DockPlace::Right);
}

// The card is as wide as the items, in the game's pixels, and they stand in its middle. When they are too many, they
// move together.
void MinimapUIController::ArrangeDockItems(const Dock& dock, qvSprite* dockSprite, DockPlace place) {
    constexpr float kSpacing = 20, kLongest = 270, kLongestOfTwo = 132;
    const float tile = Pixelator::HasInstance() ? Pixelator::Instance()->CurrentTileScale : 3;
    // The size of one of the game's pixels in world units. Bounds divided by it are in game
    // pixels, like the card's width.
    const float unit = DockPanel->PixelsToUnits() * tile;
    const float longest = place == DockPlace::Single ? kLongest : kLongestOfTwo;
    auto widthOf = [](const DockItem& entry) { return entry.sprite ? entry.sprite->GetBounds().Size().x : 0; };
    // One tile of margin, then each item with one tile after it: at tile 3, two items 14 wide ask
    // for 3 + 17 + 17 = 37, before the limit and the rounding. An entry without a sprite adds only
    // its margin.
    float wanted = tile;
    for (const DockItem& entry : dock) wanted += widthOf(entry) / unit + tile;
    const float width = Quantize(std::min(wanted, longest), 3.0f);
    dockSprite->SetSize({width, tile * kSpacing / 3});

    Vector3 corner = dockSprite->RelativePosition();
    if (place == DockPlace::Right) corner.x = (kLongestOfTwo - width) * 3;
    if (place == DockPlace::Left)
        corner.x = dockSprite->Parent()->Width() - kLongestOfTwo - 2 * (kLongestOfTwo - width);
    if (place != DockPlace::Single) dockSprite->SetRelativePosition(corner);
    // The corners are read below, so the new size and place must be laid out first.
    dockSprite->PerformLayout();

    constexpr float kGap = 2;
    const bool areTooMany = wanted >= longest;
    // Starts one gap below zero because the loop adds a gap after each item, and none belongs
    // after the last. Two items 14 wide take 30; on a card of 36 that leaves 3 on each side, and
    // their centres come to 10 and 26.
    float row = -kGap * unit;
    for (const DockItem& entry : dock) row += widthOf(entry) + kGap * unit;
    float left = (unit * width - row) / 2;
    const Vector3 start = dockSprite->GetCorners()[2];
    const float first = place == DockPlace::Right ? 0 : unit * tile * kSpacing / 6;
    for (size_t i = 0; i < dock.size(); ++i) {
        if (!dock[i].sprite) continue;
        // A crowded dock shares the longest width evenly, whatever the width of each item: in a
        // single dock, 30 items stand 9 apart, the first at 10 when tile is 3. Wider items then
        // overlap.
        const float step = unit * longest / static_cast<float>(dock.size());
        const float x = areTooMany ? first + step * static_cast<float>(i) : left + widthOf(dock[i]) / 2;
        left += widthOf(dock[i]) + kGap * unit;
        dock[i].sprite->PlaceAtPositionByAnchor(start, spkBaseSprite::Anchor::LowerCenter);
        Transform* transform = dock[i].sprite->transform();
        // The anchor puts the middle of the sprite's lower edge on the corner, so x is the way
        // from there to the item's centre. The second term lifts the row off the card's lower
        // edge.
        transform->SetLocalPosition(transform->LocalPosition() + Vector3(x, 2 * tile * unit, 0));
    }
}

// --- Eyes that blink while the map is open ---

void MinimapUIController::BlinkYellowChambers(const Dock& dock, bool isOpening) {
    // On opening, an eye moves one time in ten: 2.5% get the look and 7.5% the blink, after 2.5 to
    // 10 seconds. Closing stops the clips, and HandleDelayedAnimation drops those still waiting.
    constexpr float kChance = 0.1f, kChanceOfLook = 0.25f, kShortest = 2.5f, kLongest = 10;
    for (const DockItem& entry : dock) {
        auto* animator = entry.sprite && As<YellowChamberItem>(entry.item)
                             ? entry.sprite->GetComponent<spkSpriteAnimator>()
                             : nullptr;
        if (!animator) continue;
        if (!isOpening) {
            animator->Stop();
        } else if (Random::Value() < kChance) {
            const float delay = Random::Range(kShortest, kLongest);
            const char* clip = Random::Value() < kChanceOfLook ? "yellow_chamber_eye" : "yellow_chamber_blink";
            StartRoutine(HandleDelayedAnimation(animator, clip, delay));
        } else if (&dock == &dockItems) {
            animator->StopAndResetFrameToDefault();
        }
    }
}

Routine MinimapUIController::HandleDelayedAnimation(Ref<spkSpriteAnimator> targetAnimator, std::string animationName,
                                                    float delayTime) {
    for (float elapsed = 0; elapsed < delayTime; co_await NextFrame()) {
        elapsed += OrvikTime::DeltaTime();
        // The wait ends with the map. The animator is checked afterwards because it may have gone
        // in the meantime, together with its entry.
        if (!m_active) co_return;
    }
    if (targetAnimator) targetAnimator->Play(animationName);
}

// --- The selected item ---

MinimapUIController::DockItem* MinimapUIController::SelectedDockItem() {
    Dock& dock = SelectedDockItems();
    const int index = m_selectedDockItemIndex;
    // Null for -1, for an index past the end and for an entry whose item is gone. The pointer
    // leads into the vector, so adding or removing an entry can make it stale.
    return index >= 0 && index < std::ssize(dock) && dock[index].item ? &dock[index] : nullptr;
}

void MinimapUIController::SelectDockItem(int i, int targetPlayerID) {
    if (m_selectedDockItemIndex == i && m_targetDockIndex == targetPlayerID) return;
    // Runs before the new indices are set, since it finds the outline to remove through the old
    // ones. Selecting the same entry again stops above and keeps its marks.
    DeselectDockItem();
    m_targetDockIndex = targetPlayerID;
    m_selectedDockItemIndex = i;
    const DockItem* selected = SelectedDockItem();
    if (!selected) return;
    HudPicture::Outline(selected->sprite, Color::White());
    PlayerController* owner = selected->item->Owner();
    const bool canDrop = owner && Barter::MayDrop(*selected->item, *owner);
    const Color32 color = canDrop ? Color::White() : Color(0.5f, 0.5f, 0.5f);
    DropItemButton->SetIsEnabled(canDrop);
    DropItemButtonForeign->SetIsEnabled(canDrop);
    InfoItemButton->SetIsVisible(EntryOfSelectedItem());
    ShowItemActions("map_info", "map_drop");
    for (qvControl* part : std::initializer_list<qvControl*>{DropItemSprite, DropItemLabel, DropItemSpriteForeign,
                                                             DropItemLabelForeign}) {
        part->SetColor(color);
        part->SetDisabledColor(color);  // as they are with their button
    }
    UpdateSynergyHighlights(selected->item->PickupObjectId);
}

// What the buttons do, or what presses them on the pad.
void MinimapUIController::ShowItemActions(const std::string& info, const std::string& drop) {
    constexpr float kScale = 3;
    static constexpr Vector2 kCenter(28, 30);
    const auto show = [](qvSprite* sprite, const std::string& name) {
        sprite->SetSpriteName(name);
        // A name without a picture leaves the old size. A picture of 10 by 10 becomes 30 by 30 and
        // goes to 13, 15, so icons of different sizes share one centre.
        if (const qvAtlasItemInfo* picture = sprite->SpriteInfo()) sprite->SetSize(picture->sizeInPixels * kScale);
        sprite->SetRelativePosition(kCenter - sprite->Size() / 2);
    };
    show(InfoItemButton->Find<qvSprite>("Sprite"), info);
    for (qvSprite* sprite : {DropItemSprite.Get(), DropItemSpriteForeign.Get()}) show(sprite, drop);
}

void MinimapUIController::DeselectDockItem() {
    // Works without a selection too, as when the map opens; then it only clears marks.
    // m_targetDockIndex stays, and InfoSelectedItem relies on that.
    ClearSynergyHighlights();
    if (const DockItem* selected = SelectedDockItem()) SpriteOutlineManager::RemoveOutlineFromSprite(selected->sprite);
    m_selectedDockItemIndex = -1;
}

void MinimapUIController::DropSelectedItem() {
    const DockItem* selected = SelectedDockItem();
    PlayerController* owner = selected ? selected->item->Owner() : nullptr;
    if (!owner || !Barter::MayDrop(*selected->item, *owner)) return;
    ClearSynergyHighlights();
    // The marks are cleared before this call, and the entry isn't touched after it, since taking
    // the item out of the dock makes the pointer stale.
    owner->DropPassiveItem(selected->item);
    m_selectedDockItemIndex = -1;
}

// Null when the book doesn't have it.
EncounterTrackable* MinimapUIController::EntryOfSelectedItem() {
    const DockItem* selected = SelectedDockItem();
    EncounterTrackable* known = selected ? selected->item->encounterTrackable() : nullptr;
    return known && known->journalData() && !known->journalData()->SuppressInDezavazoviv ? known : nullptr;
}

void MinimapUIController::InfoSelectedItem() {
    // Looked up before the map is closed, because Deactivate clears the selection.
    EncounterTrackable* known = EntryOfSelectedItem();
    if (!known || !GamePause::MayBegin()) return;
    Minimap::Instance()->ToggleMinimap(false, false);
    GameManager::Instance()->LastPausingPlayerID = std::max(m_targetDockIndex, 0);  // whose things the book shows
    GameManager::Instance()->Pause();
    GameUIRoot::Instance()->PauseMenuPanel->GetComponent<PauseMenuController>()->DoShowBestiaryToTarget(known);
}

void MinimapUIController::DropCurrentGun() {
    PlayerController* player = OrvikInput::PlayerAtScreen();
    Gun* gun = player->CurrentGun();
    if (gun && Barter::MayDrop(*gun, *player))
        player->ForceDropGun(gun);
    else
        Barter::RefuseDrop(*player);
}

void MinimapUIController::DropCurrentProp() {
    PlayerController* player = OrvikInput::PlayerAtScreen();
    PlayerItem* item = player->activeItems.empty() ? nullptr : player->CurrentItem();
    if (item && Barter::MayDrop(*item, *player))
        player->DropActiveItem(item, 4, false);
    else
        Barter::RefuseDrop(*player);
}

// --- Synergies ---

void MinimapUIController::UpdateSynergyHighlights(int selectedID) {
    DockSprite->GetRootContainer()->BringToFront();
    const AdvancedSynergyDatabase* table = GameManager::Instance()->SynergyManager;
    if (!table) return;
    const std::vector<Ref<PlayerController>>& players = GameManager::Instance()->AllPlayers();
    // Only synergies now active for a player count, and a number past the end of the table is
    // skipped.
    for (size_t i = 0; i < players.size(); ++i)
        for (int number : players[i]->ActiveExtraSynergies)
            if (number < std::ssize(table->synergies) && table->synergies[number]->ContainsPickup(selectedID))
                HighlightSynergy(*table->synergies[number], selectedID, *players[i], static_cast<int>(i));
}

void MinimapUIController::HighlightSynergy(const AdvancedSynergyEntry& synergy, int selectedID,
                                           const PlayerController& player, int playerIndex) {
    auto belongs = [&](const PickupObject* object) {
        // The selected item's id is left out, so its white outline isn't painted over with blue.
        return object && object->PickupObjectId != selectedID && synergy.ContainsPickup(object->PickupObjectId);
    };
    for (const Dock* dock : {&dockItems, &secondaryDockItems})
        for (const DockItem& entry : *dock) {
            if (!entry.sprite || !belongs(entry.item)) continue;
            HudPicture::Outline(entry.sprite, SynergyDatabase::SynergyBlue);
            CreateArrow(entry.sprite, entry.sprite->transform()->Parent()->GetComponent<qvControl>());
        }
    // Those that are spread out begin with the one in use.
    const std::vector<Ref<Gun>>& guns = player.inventory->AllGuns();
    const int gunCount = static_cast<int>(guns.size());
    // Places count from the gun in hand: of 5 guns with number 3 in hand, gun 4 is at place 1 and
    // gun 1 at (1 - 3 + 5) % 5 = 3. If the gun in hand isn't in the list, firstGun equals gunCount
    // and the places follow the list.
    const int firstGun = static_cast<int>(std::ranges::find(guns, Ref(player.CurrentGun())) - guns.begin());
    for (int i = 0; i < gunCount; ++i)
        if (belongs(guns[i]))
            HighlightUnfolded(
                GameUIRoot::Instance()->GetSpriteForUnfoldedGun(playerIndex, (i - firstGun + gunCount) % gunCount));
    const int itemCount = static_cast<int>(player.activeItems.size()), firstItem = player.CurrentSelectedItemIndex();
    for (int i = 0; i < itemCount; ++i)
        if (belongs(player.activeItems[i]))
            HighlightUnfolded(
                GameUIRoot::Instance()->GetSpriteForUnfoldedItem(playerIndex, (i - firstItem + itemCount) % itemCount));
}

void MinimapUIController::HighlightUnfolded(spkBaseSprite* sprite) {
    if (!sprite) return;
    HudPicture::Outline(sprite, SynergyDatabase::SynergyBlue);
    // The control is sought two levels up here, while for a sprite in the dock it is the parent
    // itself.
    CreateArrow(sprite, sprite->transform()->Parent()->Parent()->GetComponent<qvControl>());
}

void MinimapUIController::CreateArrow(spkBaseSprite* targetSprite, qvControl* targetParent) {
    constexpr float kScale = 4;
    if (!targetParent) return;
    auto* arrow = targetParent->AddControl<qvSprite>();
    arrow->SetAtlas(DispenserIcon->Atlas());
    arrow->SetSpriteName("synergy_dezavazoviv_arrow_001");
    if (const qvAtlasItemInfo* picture = arrow->SpriteInfo()) arrow->SetSize(picture->sizeInPixels * kScale);
    const float pixel = targetParent->PixelsToUnits();
    const Vector2 center = targetSprite->WorldCenter();
    // Above the sprite: one that is 48 pixels high has its arrow placed 24 + 32 = 56 pixels over
    // its centre.
    arrow->transform()->SetPosition(
        {center.x - 8 * pixel, center.y + targetSprite->GetBounds().extents.y + 32 * pixel, 0});
    arrow->BringToFront();
    arrow->Invalidate();
    extantSynergyArrows.push_back(arrow);
}

// Also takes the white outline off the selected entry but leaves the selection itself, which
// DeselectDockItem ends. An arrow may already be gone, along with the control that held it.
void MinimapUIController::ClearSynergyHighlights() {
    for (const qvSprite* arrow : extantSynergyArrows)
        if (arrow) arrow->gameObject()->Destroy();
    extantSynergyArrows.clear();
    for (const Dock* dock : {&dockItems, &secondaryDockItems})
        for (const DockItem& entry : *dock)
            if (entry.sprite) SpriteOutlineManager::RemoveOutlineFromSprite(entry.sprite);
}
