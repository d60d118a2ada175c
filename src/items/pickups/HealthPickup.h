#pragma once
#include "items/MapIcon.h"
#include "items/PickupObject.h"
#include "items/UsualInteractable.h"

struct CollisionData;

// Hearts or armour. Players take what they can use by walking into it, and push the rest aside.
class HealthPickup : public PickupObject, public UsualInteractable {
public:
    std::string pickupName;
    float healAmount = 1;  // 0.5 is half a heart
    int armorAmount = 0;
    Ref<GameObject> healVFX;
    Ref<GameObject> armorVFX;
    Ref<GameObject> minimapIcon;

    std::string DisplayName() const override { return pickupName; }
    void Pickup(PlayerController* player) override;
    void GetRidOfMinimapIcon() { m_mapIcon.Hide(); }
    // The floor's main shop; null when there is none.
    static RoomHandler* FindShop();

    // Hearts that nobody needs can be kept for later, on floors with a dispenser.
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    bool IsInReach() const override;
    float OutlineDistance() const override { return 0.1f; }
    bool IsPureArmor() const { return armorAmount >= 1 && healAmount <= 0; }
    void TriggerWasEntered(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* contact);
    void OnTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* contact);
    void PrePickupLogic(PlayerController* player);
    void BecomeCoins(const PlayerController* player);
    void Restore(PlayerController* player);
    void PlayEffect(PlayerController* player, bool wasHurt);
    void ToggleLabel(bool enabledValue);

    bool m_pickedUp = false;
    bool m_placedInWorld = false;  // with the floor
    MapIcon m_mapIcon;
};
