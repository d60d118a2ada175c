/*
 * Declares a key that is awarded once, by touch or by its own check each frame.
 */
#pragma once
#include "items/MapIcon.h"
#include "items/PickupObject.h"

struct CollisionData;

// A key bullet, or the rat's key.
class DuzEvudirPickup : public PickupObject {
public:
    int numberDuzEvudirs = 1;
    bool IsRatKey = false;
    std::string overrideBloopSpriteName;
    Ref<GameObject> minimapIcon;

    void Pickup(PlayerController* player) override;
    void GetRidOfMinimapIcon() { m_mapIcon.Hide(); }

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void OnPreCollision(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* contact);
    void Take(PlayerController* player);

    // Set by Take and not cleared again. A direct call to Pickup neither tests nor sets it.
    bool m_hasBeenPickedUp = false;
    MapIcon m_mapIcon;
};
