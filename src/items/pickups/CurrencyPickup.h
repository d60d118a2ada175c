#pragma once
#include "items/PickupObject.h"

struct CollisionData;

// A coin, of the run's money or of that which outlasts it.
class CurrencyPickup : public PickupObject {
public:
    int currencyValue = 1;
    std::string overrideBloopSpriteName;
    bool IsMetaCurrency = false;

    bool PreventPickup = false;  // while it flies from a hand

    void Pickup(PlayerController* player) override;
    bool HasBeenPickedUp() const { return m_hasBeenPickedUp; }
    // It can no longer be taken.
    void ForceSetPickedUp() { m_hasBeenPickedUp = true; }
    // Throws it straight up and catches it.
    Routine InitialBounce();

    void WhenStarted() override;
    void EachFrame() override;

private:
    void HandleTouch(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* contact);
    void HandleLanding(DebrisObject* debris);
    void Take(PlayerController* player);
    void CollectMetaCurrency(PlayerController* player);
    void CollectMoney(PlayerController* player);
    void WatchMetaCurrency();
    bool IsInsideObstacle() const;

    bool m_hasBeenPickedUp = false;
};
