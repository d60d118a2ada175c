#pragma once
#include "actors/GameActor.h"

// An invisible target for enemies that somebody steers.
class NonActor : public GameActor {
public:
    Gun* CurrentGun() const override { return nullptr; }
    Transform* GunPivot() const override { return nullptr; }
    bool SpriteFlipped() const override { return false; }
    Vector3 SpriteDimensions() const override { return {}; }

    void WhenCreated() override {}
    void EachFrame() override {}
};
