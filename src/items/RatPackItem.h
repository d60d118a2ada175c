#pragma once
#include "combat/DirectedBurstInterface.h"
#include "items/PlayerItem.h"

// Scoops up bullets in a roll, to fire them later.
class RatPackItem : public PlayerItem {
public:
    int MaxContainedBullets = 30;
    float ScoopRadius = 1;
    DirectedBurstInterface Burst;

    int ContainedBullets() const { return m_containedBullets; }

private:
    int m_containedBullets = 0;
};
