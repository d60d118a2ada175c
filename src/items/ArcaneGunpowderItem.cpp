/*
 * Makes the active item known through CLASS, with no fields listed.
 */
#include "items/ArcaneGunpowderItem.h"

CLASS(ArcaneGunpowderItem, PlayerItem);
