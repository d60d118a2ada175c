#pragma once
#include "core/OrvikBehaviour.h"

class ExplosionData;
class StickyGrenadeBuff;

// The same grenade where it missed and stuck to a wall.
class StickyGrenadePersistentDebris : public OrvikBehaviour {
public:
    Ref<ExplosionData> explosionData;

    void InitializeSelf(StickyGrenadeBuff* source);
};
