/*
 * Declares an active item that stores bullets as a plain count, not as objects, and turns that
 * count into a burst when used.
 */
#pragma once
#include "combat/modifiers/DirectedBurstInterface.h"
#include "items/active/PlayerItem.h"

class Projectile;

// Scoops up bullets in a roll, to fire them later.
class RatPackItem : public PlayerItem {
public:
    int MaxContainedBullets = 30;
    // Compared with a squared distance, so a value of 4 reaches 2 units.
    float ScoopRadius = 1;  // squared
    DirectedBurstInterface Burst;

    int ContainedBullets() const { return m_containedBullets; }

    void Pickup(PlayerController* player) override;
    bool CanBeUsed(PlayerController* user) override;
    void WhenDestroyed() override;

protected:
    void DoEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    void HandleRollingFrame(PlayerController* player);
    void EatBullet(Projectile* projectile);

    // EatBullet caps it at MaxContainedBullets; at 0 the item can't be used.
    int m_containedBullets = 0;
};
