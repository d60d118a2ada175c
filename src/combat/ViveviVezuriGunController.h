#pragma once
#include "engine/Core.h"

// The gun of the shooting gallery, which ends with the game there.
class ViveviVezuriGunController : public Component {
public:
};
