#pragma once
#include "items/IPlayerInteractable.h"
#include "items/MapIcon.h"
#include "items/PickupObject.h"

class Gun;
class PassiveItem;
class PlayerItem;

// What a dead player had, there to be taken back.
class PileOfDarkSoulsPickup : public PickupObject, public IPlayerInteractable {
public:
    // While one hands its contents back, without the usual effects.
    static inline bool IsPileOfDarkSoulsPickup = false;

    Ref<GameObject> pickupVFX;
    Ref<GameObject> minimapIcon;

    std::vector<Ref<PlayerItem>> activeItems;
    std::vector<Ref<PassiveItem>> passiveItems;
    std::vector<Ref<Gun>> guns;
    std::vector<Ref<PickupObject>> additionalItems;
    int TargetPlayerID = -1;  // who may take it
    int containedCurrency = 0;

    void Pickup(PlayerController* player) override;
    // Wakes what it holds, or puts it to sleep.
    void ToggleItems(bool val);
    void GetRidOfMinimapIcon() { m_mapIcon.Hide(); }

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void GiveItemsBack(PlayerController* player);
    void ShowOutline(Color color);

    bool m_pickedUp = false;
    MapIcon m_mapIcon;
};
