#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class PickupObject;
class TalkDoerLite;

// The pit of a shop that buys what is dropped into it.
class SellCellController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    float SellValueModifier = 0.1f;  // of the price
    Ref<TalkDoerLite> SellPitDweller;
    Ref<GameObject> SellExplosionVFX;
    Ref<spkBaseSprite> CellTopSprite;
    std::string ExplodedSellSpriteName;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void AttemptSellItem(PickupObject* targetItem);
    Routine HandleSellPitOpening();
};
