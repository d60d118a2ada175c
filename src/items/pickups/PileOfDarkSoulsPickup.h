#pragma once
#include "items/MapIcon.h"
#include "items/PickupObject.h"
#include "items/UsualInteractable.h"

class DebrisObject;
class Gun;
class PassiveItem;
class PlayerItem;

// What a dead player had, there to be taken back.
class PileOfDarkSoulsPickup : public PickupObject, public UsualInteractable {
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

    // For the player with this index.
    static PileOfDarkSoulsPickup* LeaveAt(Vector2 place, int playerIndex, int currency = 0);
    static std::vector<PileOfDarkSoulsPickup*> All();
    // It lies inside from now on.
    void Swallow(DebrisObject* item);
    bool Holds(const PickupObject* item) const;

    void Pickup(PlayerController* player) override;
    // Wakes what it holds, or puts it to sleep.
    void ToggleItems(bool val);
    void GetRidOfMinimapIcon() { m_mapIcon.Hide(); }

    float GetDistanceToPoint(Vector2 point) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    bool Invites(PlayerController* player) const override;
    float OutlineDistance() const override { return 0.1f; }
    bool HasBlackOutline() const override { return true; }
    void GiveItemsBack(PlayerController* player);

    bool m_pickedUp = false;
    MapIcon m_mapIcon;
};
