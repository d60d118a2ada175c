#pragma once
#include "core/OrvikBehaviour.h"

class ExplosionData;
class GunTrigger;
class StickyGrenadeBuff;

// The same grenade where it missed and stuck to a wall.
class StickyGrenadePersistentDebris : public OrvikBehaviour {
public:
    Ref<ExplosionData> explosionData;

    void InitializeSelf(StickyGrenadeBuff* source);
    void DoEffect();

    void WhenDestroyed() override;

private:
    Ref<GunTrigger> m_trigger;
};
