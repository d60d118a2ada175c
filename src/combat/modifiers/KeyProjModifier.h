#pragma once
#include "engine/Core.h"

// Marks projectiles that open the locks of doors and chests.
class KeyProjModifier : public Component {
public:
};

// Marks a key bullet: the door or chest that it hits opens.
class DuzEvudir : public Component {
public:
};
