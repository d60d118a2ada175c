#pragma once
#include "engine/Core.h"
#include "ui/HudCardFlip.h"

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
    bool HasItem() const { return static_cast<bool>(m_shownItem); }
    void UpdateScale();
    Vector3 BoxPlace();
    void PlaceBox(Vector3 place);
    void ToggleRenderers(bool value);
    void TriggerUIDisabled();
    void DimItemSprite();
    void UndimItemSprite();
    // From a point to where the item's sprite must stand to be centred on it.
    Vector3 GetOffsetVectorForItem(PlayerItem* newItem, bool isFlippingGun) const;
    // A change of 1 or more brings the card from the back. One flip may wait for another.
    void DoItemCardFlip(PlayerItem* newItem, int change);
    void DropExtraItemCards();

    void WhenEnabled() override;
    void EachFrame() override;

private:
    void Initialize();
    void RebuildExtraItemCards(size_t count);
    int ShiftTo(PlayerItem* item, const std::vector<Ref<PlayerItem>>& items) const;
    Routine FlipItemCard(Ref<PlayerItem> newItem, int change);
    void ShowCount(PlayerItem* item);
    void UpdateItemSprite(PlayerItem* item, int itemShift);
    void ShowCooldown(const PlayerItem& item);

    Ref<qvPanel> m_panel;
    Ref<PlayerItem> m_shownItem;
    Vector3 m_boxPlace;  // without cards behind it
    HudCardFlip m_flip;
    bool m_isFlipQueued = false;
    bool m_isDimmed = false;
};
