/*
 * Lists spritePairs, its one field, for the CLASS macro and holds the body of GetMatch.
 */
#include "combat/GunWeaponPanelSpriteOverride.h"

CLASS(GunWeaponPanelSpriteOverride, Component, spritePairs);

int GunWeaponPanelSpriteOverride::GetMatch(int input) const { return NotBuiltYet(); }
