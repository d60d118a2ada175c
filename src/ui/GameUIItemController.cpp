#include "ui/GameUIItemController.h"

#include "engine/gfx/Display.h"
#include "engine/gfx/Renderer.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "items/EstusFlaskItem.h"
#include "items/PlayerItem.h"
#include "items/RatPackItem.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudPicture.h"
#include "ui/HudRow.h"
#include "ui/IntToStringSansGarbage.h"
#include "ui/Minimap.h"

CLASS(GameUIItemController, Component, ItemBoxSprite, ItemBoxFillSprite, ItemBoxFGSprite, itemSprite,
      ExtraItemCardPrefab, ItemCountLabel, temporarilyPreventVisible, IsRightAligned);

void GameUIItemController::WhenEnabled() {
    constexpr float kWide = 1.7f, kHeight = 810;
    float aspect = static_cast<float>(Display::Width()) / static_cast<float>(Display::Height());
    if (aspect > kWide) GetComponent<qvPanel>()->SetWidth(kHeight * aspect);
}

void GameUIItemController::Initialize() {
    if (m_panel) return;
    m_panel = GetComponent<qvPanel>();
    HudPicture::Prepare(itemSprite);
}

void GameUIItemController::EachFrame() {
    if (!m_panel) return;
    if (temporarilyPreventVisible && itemSprite->renderer()->IsEnabled()) ToggleRenderers(false);
    if (!GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel()) return;
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    bool isHidden =
        Minimap::HasInstance() && Minimap::Instance()->IsFullscreen() && player && !player->activeItems.empty();
    m_panel->SetIsVisible(!isHidden);
    itemSprite->gameObject()->SetActive(!isHidden);
}

// --- Showing and hiding ---

void GameUIItemController::ShowPicture(bool isShown) {
    itemSprite->renderer()->SetEnabled(isShown);
    SpriteOutlineManager::ToggleOutlineRenderers(itemSprite, isShown);
}

void GameUIItemController::ToggleRenderers(bool value) {
    if (!m_panel) return;
    ShowPicture(value);
    for (qvControl* part : std::initializer_list<qvControl*>{ItemBoxSprite, ItemBoxFillSprite, ItemBoxFGSprite})
        if (part) part->SetIsVisible(value);
    for (qvControl* card : AdditionalItemBoxSprites) card->SetIsVisible(value);
    if (ItemCountLabel && !value) ItemCountLabel->SetIsVisible(false);
}

void GameUIItemController::TriggerUIDisabled() {
    if (GameUIRoot::Instance()->ForceHideItemPanel()) ToggleRenderers(false);
}

void GameUIItemController::DimItemSprite() {
    if (m_shownItem) itemSprite->gameObject()->SetActive(false);
}
void GameUIItemController::UndimItemSprite() {
    if (m_shownItem) itemSprite->gameObject()->SetActive(true);
}

void GameUIItemController::UpdateScale() {
    constexpr Vector2 kFill(3, 26);
    constexpr Vector3 kFillPlace(123, 3);
    HudRow::FitSize(ItemBoxSprite);
    HudRow::FitSize(ItemBoxFGSprite);
    ItemBoxFillSprite->SetSize(kFill * HudRow::Pixel());
    ItemBoxFGSprite->SetRelativePosition(ItemBoxSprite->RelativePosition());
    ItemBoxFillSprite->SetRelativePosition(ItemBoxSprite->RelativePosition() + kFillPlace);
}

// --- The item ---

void GameUIItemController::UpdateItem(PlayerItem* current, const std::vector<Ref<PlayerItem>>& items) {
    Initialize();
    if (GameUIRoot::Instance()->ForceHideItemPanel() || temporarilyPreventVisible) {
        ToggleRenderers(false);
        return;
    }
    if (!items.empty() && GameUIRoot::Instance()->GunventoryFolded) RebuildExtraItemCards(items.size() - 1);
    if (current) {
        if (!ItemBoxSprite->IsVisible() || !itemSprite->renderer()->IsEnabled()) ToggleRenderers(true);
        ShowCount(current);
        if (current->sprite()) UpdateItemSprite(current);
    } else {
        ToggleRenderers(false);
    }
    m_shownItem = current;
}

void GameUIItemController::RebuildExtraItemCards(size_t count) {
    if (AdditionalItemBoxSprites.size() == count) return;
    if (!AdditionalItemBoxSprites.empty()) AdditionalItemBoxSprites[0]->gameObject()->Destroy();
    AdditionalItemBoxSprites.clear();
    qvControl* parent = ItemBoxSprite;
    while (AdditionalItemBoxSprites.size() < count) {
        qvControl* card = parent->AddPrefab(ExtraItemCardPrefab);
        HudRow::PutBehind(card, !IsRightAligned);
        AdditionalItemBoxSprites.push_back(card);
        parent = card;
    }
}

void GameUIItemController::ShowCount(PlayerItem* item) {
    std::optional<int> count;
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

void GameUIItemController::UpdateItemSprite(PlayerItem* item) {
    itemSprite->SetScale(Vector3::One() * GameUIUtility::GetCurrentSPK_QVScale(m_panel->GetManager()));
    HudPicture::Show(itemSprite, item->sprite(), item->sprite()->spriteId());
    Vector3 place = ItemBoxSprite->GetCenter() + GetOffsetVectorForItem(item, false);
    itemSprite->transform()->SetPosition(Quantize(place, 3 * ItemBoxSprite->PixelsToUnits()));
    ShowCooldown(*item);

    GameManager* manager = GameManager::Instance();
    bool isOfSecond = IsRightAligned && manager->CurrentGameType() == GameManager::GameType::COOP_2_PLAYER;
    PlayerController* user = isOfSecond ? manager->SecondaryPlayer() : manager->PrimaryPlayer();
    bool isReady = !item->IsOnCooldown() && item->CanBeUsed(user);
    itemSprite->renderer()->values.SetColor("_OverrideColor", {0, 0, 0, isReady ? 0 : 0.8f});
    if (Material* outline = SpriteOutlineManager::GetOutlineMaterial(itemSprite))
        outline->SetColor("_OverrideColor", isReady ? Color::White() : Color(0.4f, 0.4f, 0.4f));
}

void GameUIItemController::ShowCooldown(const PlayerItem& item) {
    bool isShown = !item.PreventCooldownBar && (item.IsActive() || item.IsOnCooldown());
    ItemBoxSprite->SetSpriteName(isShown ? "weapon_box_02_cd" : "weapon_box_02");
    ItemBoxFillSprite->SetIsVisible(isShown);
    ItemBoxFGSprite->SetIsVisible(isShown);
    ItemBoxFillSprite->SetFillAmount(1 - (item.IsActive() ? item.ActivePercentage() : item.CooldownPercentage()));
}

Vector3 GameUIItemController::GetOffsetVectorForItem(PlayerItem* newItem, bool isFlippingGun) const {
    return HudPicture::ToMiddle(newItem->sprite(), newItem->sprite()->spriteId(), itemSprite->scale());
}

void GameUIItemController::DoItemCardFlip(PlayerItem* newItem, int change) { NotBuiltYet(); }
