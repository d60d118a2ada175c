#pragma once
#include "engine/Core.h"

class Gun;
class PlayerController;

// Turns the gun into a mimic when a player takes it.
class MimicGunMimicModifier : public Component {
public:
    void EachFrame() override;

private:
    static void BecomeMimic(PlayerController* player, Gun* gun);
};
