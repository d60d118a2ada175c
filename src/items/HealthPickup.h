/*
 * Declares a pickup with separate amounts of health and armour, so one object can carry both. It
 * is a PickupObject that also answers the range and interaction calls of IPlayerInteractable.
 */
#pragma once
#include "items/IPlayerInteractable.h"
#include "items/PickupObject.h"

class RoomHandler;

// Hearts or armour.
class HealthPickup : public PickupObject, public IPlayerInteractable {
public:
    std::string pickupName;
    float healAmount = 1;  // 0.5 is half a heart
    // Counted in whole pieces, unlike healAmount.
    int armorAmount = 0;
    Ref<GameObject> healVFX;
    Ref<GameObject> armorVFX;
    Ref<GameObject> minimapIcon;

    // Returns a copy, so callers can't change pickupName through it.
    std::string DisplayName() const override { return pickupName; }
    void Pickup(PlayerController* player) override;
    void GetRidOfMinimapIcon();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;
};
