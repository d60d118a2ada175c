/*
 * Shows the active item in a box, with its count, its recharge bar and a card behind it for each
 * further item. UpdateItem leads the work: it fits the number of cards, sets the count and passes
 * the item on to UpdateItemSprite, which may start a flip and then draws the picture. The item
 * shown so far stays in m_shownItem until the end of that call, so that the steps before can
 * compare the two. EachFrame separately hides and fades the whole when the map or other parts of
 * the HUD require it.
 */
#include "ui/GameUIItemController.h"

#include "engine/gfx/Display.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "items/active/EstusFlaskItem.h"
#include "items/active/PlayerItem.h"
#include "items/active/RatPackItem.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudCardFade.h"
#include "ui/HudPicture.h"
#include "ui/HudRow.h"
#include "ui/Minimap.h"

CLASS(GameUIItemController, Component, ItemBoxSprite, ItemBoxFillSprite, ItemBoxFGSprite, itemSprite,
      ExtraItemCardPrefab, ItemCountLabel, temporarilyPreventVisible, IsRightAligned);

void GameUIItemController::WhenEnabled() {
    constexpr float kWide = 1.7f, kHeight = 810;
    float aspect = static_cast<float>(Display::Width()) / static_cast<float>(Display::Height());
    // Wide screens get a width that fits a height of 810: 1920 by 1080 gives about 1.78 and so
    // 1440. Narrower ones keep the width they have.
    if (aspect > kWide) GetComponent<qvPanel>()->SetWidth(kHeight * aspect);
}

void GameUIItemController::Initialize() {
    // The panel doubles as the mark that this has run. A second run would take the box's shifted
    // place for the one without cards.
    if (m_panel) return;
    m_panel = GetComponent<qvPanel>();
    m_boxPlace = ItemBoxSprite->RelativePosition();
    HudPicture::Prepare(itemSprite);
}

void GameUIItemController::EachFrame() {
    if (!m_panel) return;
    // Checked each frame, because something else may have switched the renderers on again. It
    // comes before the test for loading, so it also holds while a level loads.
    if (temporarilyPreventVisible && itemSprite->renderer()->IsEnabled()) ToggleRenderers(false);
    if (!GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel()) return;
    const PlayerController* player = LeadingPlayer();
    bool isHidden = Minimap::IsOpen() && player && !player->activeItems.empty();
    m_panel->SetIsVisible(!isHidden);
    HudCardFade::StepAside(*m_panel, *ItemBoxSprite);
    // The picture is no control of the panel, so it is switched and faded here to match it.
    // m_isDimmed is included, or the next frame would undo DimItemSprite.
    itemSprite->gameObject()->SetActive(!isHidden && !m_isDimmed);
    HudPicture::Fade(itemSprite, m_panel->Opacity());
}

// --- Showing and hiding ---

void GameUIItemController::ToggleRenderers(bool value) {
    if (!m_panel) return;
    HudPicture::SetVisible(itemSprite, value);
    for (qvControl* part : std::initializer_list<qvControl*>{ItemBoxSprite, ItemBoxFillSprite, ItemBoxFGSprite})
        if (part) part->SetIsVisible(value);
    for (qvControl* card : AdditionalItemBoxSprites) card->SetIsVisible(value);
    // The label is hidden here but not shown, since whether there is a count to show is for
    // ShowCount to decide.
    if (ItemCountLabel && !value) ItemCountLabel->SetIsVisible(false);
}

void GameUIItemController::TriggerUIDisabled() {
    if (GameUIRoot::Instance()->ForceHideItemPanel()) ToggleRenderers(false);
}

void GameUIItemController::DimItemSprite() {
    if (!m_shownItem) return;
    m_isDimmed = true;
    itemSprite->gameObject()->SetActive(false);
}
void GameUIItemController::UndimItemSprite() {
    // The mark is cleared even without an item, so that the next one doesn't start out dimmed.
    m_isDimmed = false;
    if (m_shownItem) itemSprite->gameObject()->SetActive(true);
}

void GameUIItemController::UpdateScale() {
    constexpr Vector2 kFill(3, 26);
    constexpr Vector3 kFillPlace(123, 3);
    HudRow::FitSize(ItemBoxSprite);
    HudRow::FitSize(ItemBoxFGSprite);
    ItemBoxFillSprite->SetSize(kFill * HudRow::Pixel());
    // While a flip runs it moves the box, so the bar and the foreground don't follow it; their
    // sizes are still kept right.
    if (m_flip.IsRunning()) return;
    ItemBoxFGSprite->SetRelativePosition(ItemBoxSprite->RelativePosition());
    ItemBoxFillSprite->SetRelativePosition(ItemBoxSprite->RelativePosition() + kFillPlace);
}

// --- The item ---

void GameUIItemController::UpdateItem(PlayerItem* current, const std::vector<Ref<PlayerItem>>& items) {
    Initialize();
    if (GameUIRoot::Instance()->ForceHideItemPanel() || temporarilyPreventVisible) {
        // Returns without touching m_shownItem, so an item changed while hidden still counts as
        // new afterwards.
        ToggleRenderers(false);
        return;
    }
    const bool isFolded = GameUIRoot::Instance()->GunventoryFolded;
    // An empty list is kept out because its size minus 1 would wrap around to a huge number of
    // cards.
    if (!items.empty() && isFolded) RebuildExtraItemCards(items.size() - 1);
    if (current) {
        if (isFolded && (!ItemBoxSprite->IsVisible() || !itemSprite->renderer()->IsEnabled())) ToggleRenderers(true);
        ShowCount(current);
        // ShiftTo needs the old m_shownItem, so this must come before the assignment at the end.
        if (current->sprite()) UpdateItemSprite(current, ShiftTo(current, items));
    } else {
        ToggleRenderers(false);
    }
    m_shownItem = current;
}

void GameUIItemController::RebuildExtraItemCards(size_t count) {
    if (AdditionalItemBoxSprites.size() == count) return;
    // The cards are built anew rather than added one by one, because they form a chain in which
    // each is the child of the one before it, the first that of the box.
    DropExtraItemCards();
    qvControl* parent = ItemBoxSprite;
    while (AdditionalItemBoxSprites.size() < count) {
        qvControl* card = parent->AddPrefab(ExtraItemCardPrefab);
        HudRow::PutBehind(card, !IsRightAligned);
        AdditionalItemBoxSprites.push_back(card);
        parent = card;
    }
    // The place of a left-aligned box depends on the number of cards, so it is computed again from
    // the place without them.
    if (!IsRightAligned) PlaceBox(m_boxPlace);
}

Vector3 GameUIItemController::BoxPlace() {
    Initialize();
    return m_boxPlace;
}

// Further cards at its left stay on the screen.
void GameUIItemController::PlaceBox(Vector3 place) {
    Initialize();
    // Kept without the shift for the cards, so that repeated calls don't add up. With two cards a
    // left-aligned box then stands two card steps further right.
    m_boxPlace = place;
    const float count = IsRightAligned ? 0 : static_cast<float>(AdditionalItemBoxSprites.size());
    ItemBoxSprite->SetRelativePosition(place + Vector3(HudCardFlip::kStep * HudRow::Pixel() * count, 0));
    UpdateScale();
}

void GameUIItemController::DropExtraItemCards() {
    // The other cards hang below the first one and go with it.
    if (!AdditionalItemBoxSprites.empty()) AdditionalItemBoxSprites[0]->gameObject()->Destroy();
    AdditionalItemBoxSprites.clear();
}

void GameUIItemController::ShowCount(PlayerItem* item) {
    std::optional<int> count;
    // A stack of 3 shows "3", a single use shows nothing. The flask and the pack are asked only if
    // this doesn't apply, and their count may be 0, which is shown.
    if (item->numberOfUses > 1 &&
        ((item->canStack && item->consumable) || (item->UsesNumberOfUsesBeforeCooldown && !item->IsOnCooldown())))
        count = item->numberOfUses;
    else if (const auto* flask = As<EstusFlaskItem>(item))
        count = flask->RemainingDrinks();
    else if (const auto* pack = As<RatPackItem>(item); pack && !item->IsOnCooldown())
        count = pack->ContainedBullets();
    ItemCountLabel->SetIsVisible(count.has_value());
    if (count) ItemCountLabel->SetText(IntToStringSansGarbage::GetStringForInt(*count));
}

void GameUIItemController::UpdateItemSprite(PlayerItem* item, int itemShift) {
    if (item != m_shownItem) DoItemCardFlip(item, itemShift);
    ShowCooldown(*item);
    // The flip still needs the old picture at this stage. The recharge bar above is updated all
    // the same.
    if (m_flip.KeepsPicture()) return;
    // Must come before the offset is computed, which uses this scale. The place is then snapped to
    // steps of three GUI pixels.
    itemSprite->SetScale(Vector3::One() * GameUIUtility::GetCurrentSPK_QVScale(m_panel->GetManager()));
    HudPicture::Show(itemSprite, item->sprite()->Collection(), item->sprite()->spriteId());
    Vector3 place = ItemBoxSprite->GetCenter() + GetOffsetVectorForItem(item, m_flip.IsRunning());
    itemSprite->transform()->SetPosition(Quantize(place, 3 * ItemBoxSprite->PixelsToUnits()));

    GameManager* manager = GameManager::Instance();
    // The right box belongs to the second player in local co-op only; otherwise the first player
    // is asked whether the item can be used.
    bool isOfSecond = IsRightAligned && GameManager::IsLocalCoop();
    PlayerController* user = isOfSecond ? manager->SecondaryPlayer() : manager->PrimaryPlayer();
    bool isReady = !item->IsOnCooldown() && item->CanBeUsed(user);
    // An item that can't be used now is covered with black at 0.8, and its outline turns grey.
    itemSprite->renderer()->values.SetColor("_OverrideColor", {0, 0, 0, isReady ? 0 : 0.8f});
    if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(itemSprite))
        outline->SetColor("_OverrideColor", isReady ? Color::White() : Color(0.4f, 0.4f, 0.4f));
}

void GameUIItemController::ShowCooldown(const PlayerItem& item) {
    bool isShown = !item.PreventCooldownBar && !m_flip.IsRunning() && (item.IsActive() || item.IsOnCooldown());
    ItemBoxSprite->SetSpriteName(isShown ? "weapon_box_02_cd" : "weapon_box_02");
    ItemBoxFillSprite->SetIsVisible(isShown);
    ItemBoxFGSprite->SetIsVisible(isShown);
    // The bar fills as the percentage falls: 0.25 leaves it three quarters full. An active item is
    // measured by its active time instead of its cooldown.
    ItemBoxFillSprite->SetFillAmount(1 - (item.IsActive() ? item.ActivePercentage() : item.CooldownPercentage()));
}

Vector3 GameUIItemController::GetOffsetVectorForItem(PlayerItem* newItem, bool isFlippingGun) const {
    Vector3 offset = HudPicture::ToMiddle(newItem->sprite(), newItem->sprite()->spriteId(), itemSprite->scale());
    return isFlippingGun ? offset + Vector3(m_flip.PictureShift(), 0) : offset;
}

// --- Cards that flip ---

// The way through the items, of which the last one comes before the first. With two of them it always leads back.
int GameUIItemController::ShiftTo(PlayerItem* item, const std::vector<Ref<PlayerItem>>& items) const {
    if (item == m_shownItem) return 0;
    auto indexOf = [&](const PlayerItem* sought) {
        return static_cast<int>(std::ranges::find(items, sought) - items.begin());
    };
    // An item that isn't in the list gets the index count. Of four items, 3 to 0 gives 1, 0 to 3
    // gives -1 and 1 to 3 gives 2.
    const int count = static_cast<int>(items.size()), from = indexOf(m_shownItem), to = indexOf(item);
    if (from == count || count == 2) return -1;
    if (to == 0 && from == count - 1) return 1;
    if (to == count - 1 && from == 0) return -1;
    return to - from;
}

void GameUIItemController::DoItemCardFlip(PlayerItem* newItem, int change) {
    // Without cards or a previous item there is nothing to flip. While one flip waits, a further
    // change is shown without a flip of its own.
    if (!AdditionalItemBoxSprites.empty() && m_shownItem && !m_isFlipQueued)
        StartRoutine(FlipItemCard(newItem, change));
}

Routine GameUIItemController::FlipItemCard(Ref<PlayerItem> newItem, int change) {
    constexpr float kLift = 9, kTilt = 20;
    constexpr size_t kManyCards = 20;
    // Set only for the time of waiting, so that another flip may queue up once this one runs.
    m_isFlipQueued = m_flip.IsRunning();
    while (m_flip.IsRunning()) co_await NextFrame();
    m_isFlipQueued = false;
    // The item may have gone while this waited.
    if (!newItem || !newItem->sprite()) co_return;

    const bool toFront = HudCardFlip::IsToFront(change);
    // A card coming to the front carries the new item's picture, one going to the back carries
    // what the box shows.
    spkBaseSprite* picture = toFront ? newItem->sprite() : itemSprite.Get();
    const size_t behind = AdditionalItemBoxSprites.size();
    // The duration grows in whole steps: up to 39 cards take the normal time, 40 take twice as
    // long. The lower bound of 1 keeps it from being 0 with fewer than 20.
    co_await m_flip.Run(
        {.front = ItemBoxSprite,
         .pictures = {{.collection = picture->Collection(),
                       .spriteId = picture->spriteId(),
                       .offset = HudPicture::ToMiddle(picture, picture->spriteId(), itemSprite->scale()),
                       .scale = itemSprite->scale()}},
         .countBehind = behind,
         .side = IsRightAligned ? 1.0f : -1.0f,
         .lift = kLift,
         .tilt = kTilt,
         .duration = HudCardFlip::kDuration * static_cast<float>(std::max<size_t>(1, behind / kManyCards)),
         .toFront = toFront});
}
