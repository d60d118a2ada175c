#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

// Shows other pictures of a gun on the HUD.
class GunWeaponPanelSpriteOverride : public Component {
public:
    std::vector<IntVector2> spritePairs;  // x is the id of the sprite, y that of the one to show

    // The id itself when it has no other.
    int GetMatch(int input) const;
};
