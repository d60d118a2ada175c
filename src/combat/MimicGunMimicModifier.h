#pragma once
#include "engine/Core.h"

// Turns the gun into a mimic when a player takes it.
class MimicGunMimicModifier : public Component {
public:
};
