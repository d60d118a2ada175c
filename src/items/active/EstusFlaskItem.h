/*
 * Declares the flask with its settings, its count of drinks and the steps of drinking, refilling
 * and letting go of the holder.
 */
#pragma once
#include "items/active/PlayerItem.h"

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
    bool CanBeUsed(PlayerController* user) override;
    void Pickup(PlayerController* player) override;
    void WhenDestroyed() override;

protected:
    void DoEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override;

private:
    static FreeRoutine Drink(Ref<EstusFlaskItem> flask, Ref<PlayerController> user);
    void ResetFlaskForFloor(PlayerController* player);
    void ShowDrinks();
    void LeaveOwner();

    // Whoever's floor event the flask listens to; null when it listens to nobody, which makes a
    // second LeaveOwner harmless.
    Ref<PlayerController> m_owner;
    // Starts at 0, so the flask is empty until Pickup or a new floor fills it.
    int m_remainingDrinksThisFloor = 0;
};
