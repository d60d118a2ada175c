/*
 * Swaps a sprite id for the partner in its first matching pair; later duplicates have no effect.
 */
#include "combat/modifiers/GunWeaponPanelSpriteOverride.h"

CLASS(GunWeaponPanelSpriteOverride, Component, spritePairs);

int GunWeaponPanelSpriteOverride::GetMatch(int input) const {
    auto pair = std::ranges::find(spritePairs, input, &IntVector2::x);
    return pair == spritePairs.end() ? input : pair->y;
}
