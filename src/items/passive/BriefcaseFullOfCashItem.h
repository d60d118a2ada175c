/*
 * Declares a passive item that pays two kinds of money on its first pickup.
 */
#pragma once
#include "items/PassiveItem.h"

// Money, once.
class BriefcaseFullOfCashItem : public PassiveItem {
public:
    int CurrencyAmount = 200;
    int MetaCurrencyAmount = 3;

    void Pickup(PlayerController* player) override;

private:
    bool m_hasTriggered = false;
};
