/*
 * Holds a flask's settings apart from the count of drinks left, which others can only read.
 */
#pragma once
#include "items/PlayerItem.h"

// A flask that every floor fills again.
class EstusFlaskItem : public PlayerItem {
public:
    int numDrinksPerFloor = 2;
    float healingAmount = 1;
    float drinkDuration = 1;
    std::string HasDrinkSprite;
    std::string NoDrinkSprite;
    Ref<GameObject> healVFX;

    int RemainingDrinks() const { return m_remainingDrinksThisFloor; }

private:
    // Starts at 0, not at numDrinksPerFloor, so a new flask reports no drinks until this is set.
    int m_remainingDrinksThisFloor = 0;
};
