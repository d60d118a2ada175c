#pragma once
#include "items/MapIcon.h"
#include "items/PickupObject.h"

struct CollisionData;

// A thing for a quest or a puzzle: whoever walks into it carries it, until it is used.
class CarriedPickup : public PickupObject {
public:
    CarriedPickup() { RespawnsIfPitfall = true; }  // a way may need it
    void WhenStarted() override;
    void WhenDestroyed() override;
    bool PickedUp() const { return m_pickedUp; }
    bool IsBeingDestroyed = false;  // while it falls into a pit
    // Its carrier has put it down: it can be taken again.
    void DropLogic();

protected:
    virtual std::string PickupSound() const { return "Play_OBJ_item_pickup_01"; }
    // None by default.
    virtual GameObject* MapIconPrefab() const { return nullptr; }
    // With an outline and the icon.
    virtual void Appear();
    void ShowMapIcon();
    void HideMapIcon() { m_mapIcon.Hide(); }
    // Out of the world, into the player's things.
    void Vanish();
    void Carry(PlayerController* player);

    bool m_pickedUp = false;

private:
    void HandleTouch(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* contact);

    MapIcon m_mapIcon;
};

// One without a use of its own.
class SimplePuzzleItem : public CarriedPickup {
public:
    void Pickup(PlayerController* player) override;

protected:
    void Appear() override {}
};
