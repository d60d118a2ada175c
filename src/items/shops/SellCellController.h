#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "state/IRemembers.h"

class CellData;
class PickupObject;
class TalkDoerLite;

// The pit of a shop that buys what is dropped into it. In the catacombs it opens for good once it has had enough, with
// a mastery token among it: a way down.
class SellCellController : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public IRemembers {
public:
    float SellValueModifier = 0.1f;  // of the price
    Ref<TalkDoerLite> SellPitDweller;
    Ref<GameObject> SellExplosionVFX;
    Ref<spkBaseSprite> CellTopSprite;
    std::string ExplodedSellSpriteName;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void AttemptSellItem(PickupObject* targetItem);
    // The partner has sold something to the pit of his peer.
    static void CountForPartner(bool isMasteryToken);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDisabled() override;
    void GoOnAsRemembered() override;

private:
    bool CanSell(const PickupObject* item) const;
    Routine HandleSoldItem(Ref<PickupObject> targetItem);
    void Pay(PickupObject* item);
    void Count(bool isMasteryToken);
    Routine HandleSellPitOpening();
    void Open();
    void SilenceDweller();
    std::vector<CellData*> Cells() const;
    void HandleFlightCollider();

    bool m_isExploded = false;  // or about to
    int m_thingsSold = 0;
    int m_masteryRoundsSold = 0;
    bool m_currentlySellingAnItem = false;
    float m_timeHovering = 0;
};
