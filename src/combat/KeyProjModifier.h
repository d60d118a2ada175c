#pragma once
#include "engine/Core.h"

// Marks projectiles that open the locks of doors and chests.
class KeyProjModifier : public Component {
public:
};
