#pragma once
#include "engine/Core.h"

// Lets every shot of the gun bounce.
class PostShootProjectileModifier : public Component {
public:
    int NumberBouncesToSet = 0;
};
