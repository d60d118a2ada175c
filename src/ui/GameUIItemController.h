#pragma once
#include "engine/Core.h"

class PlayerItem;
class qvControl;
class qvLabel;
class qvPanel;
class qvSprite;
class spkClippedSprite;

// The box of a player's active item, with the cards of further items behind it.
class GameUIItemController : public Component {
public:
    Ref<qvSprite> ItemBoxSprite;
    Ref<qvSprite> ItemBoxFillSprite;  // how far it has recharged
    Ref<qvSprite> ItemBoxFGSprite;
    Ref<spkClippedSprite> itemSprite;
    Ref<GameObject> ExtraItemCardPrefab;
    std::vector<Ref<qvControl>> AdditionalItemBoxSprites;
    Ref<qvLabel> ItemCountLabel;
    bool temporarilyPreventVisible = false;
    bool IsRightAligned = false;

    // Null when there is none.
    void UpdateItem(PlayerItem* current, const std::vector<Ref<PlayerItem>>& items);
    void UpdateScale();
    void ToggleRenderers(bool value);
    void TriggerUIDisabled();
    void DimItemSprite();
    void UndimItemSprite();
    // From a point to where the item's sprite must stand to be centred on it.
    Vector3 GetOffsetVectorForItem(PlayerItem* newItem, bool isFlippingGun) const;
    void DoItemCardFlip(PlayerItem* newItem, int change);

    void WhenEnabled() override;
    void EachFrame() override;

private:
    void Initialize();
    void RebuildExtraItemCards(size_t count);
    void ShowPicture(bool isShown);
    void ShowCount(PlayerItem* item);
    void UpdateItemSprite(PlayerItem* item);
    void ShowCooldown(const PlayerItem& item);

    Ref<qvPanel> m_panel;
    Ref<PlayerItem> m_shownItem;
};
