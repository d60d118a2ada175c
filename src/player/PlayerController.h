#pragma once
#include "actors/GameActor.h"

class PlayerController : public GameActor {
public:
    Gun* CurrentGun() const override;
    Transform* GunPivot() const override;
    bool SpriteFlipped() const override;
    Vector3 SpriteDimensions() const override;
};
