/*
 * Names RatPackItem and its public fields to CLASS, without the bullet count.
 */
#include "items/RatPackItem.h"

CLASS(RatPackItem, PlayerItem, MaxContainedBullets, ScoopRadius, Burst);
