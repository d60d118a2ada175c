/*
 * Names the flask's six fields for CLASS; the private count of remaining drinks isn't among them.
 */
#include "items/EstusFlaskItem.h"

CLASS(EstusFlaskItem, PlayerItem, numDrinksPerFloor, healingAmount, drinkDuration, HasDrinkSprite, NoDrinkSprite,
      healVFX);
