#pragma once
#include "text/actions/OrvikFsmStateAction.h"

class SherpaDetectItem;

// Names the next thing that the guide may take from the player.
class PrepareTakeSherpaPickup : public OrvikFsmStateAction {
public:
    std::string OnOutOfItems;
    int CurrentPickupTargetIndex = -1;

    // The guide waits for money, so that floors hold more of it.
    static bool IsOnSherpaMoneyStep();

    void OnEnter() override;

private:
    void OfferNext();

    Ref<SherpaDetectItem> m_parentAction;
};
