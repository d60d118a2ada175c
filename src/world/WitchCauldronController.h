#pragma once
#include "engine/Core.h"

class GenericLootTable;
class PlayerController;
class spkSprite;

// Cooks the player's gun into another one.
class WitchCauldronController : public Component {
public:
    Ref<spkSprite> cauldronSprite;
    Ref<GenericLootTable> lootTableToUse;  // by default all guns
    float baseChanceOfImprovingItem = 0.5f;
    float CurseToGive = 2;
    std::vector<std::string> cauldronIns;  // the bubbles' clips, three for each kind
    std::vector<std::string> cauldronIdles;
    std::vector<std::string> cauldronOuts;

    // False when the gun can't be taken.
    bool TossPlayerEquippedGun(PlayerController* player);
    bool IsGunInPot() const { return m_isGunInPot; }

private:
    bool m_isGunInPot = false;
};
