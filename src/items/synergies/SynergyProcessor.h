#pragma once
#include "engine/Core.h"

class Gun;
class PassiveItem;
class PlayerController;

// The base of components that sit beside a gun or a passive item, and do something for the player who has it while a
// synergy is active.
class SynergyProcessor : public Component {
public:
    // Overriding methods call this one.
    void WhenCreated() override;

protected:
    // Null unless a player has it.
    PlayerController* Owner() const;

    Ref<Gun> m_gun;
    Ref<PassiveItem> m_item;  // null beside a gun
};
