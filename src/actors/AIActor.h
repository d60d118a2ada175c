#pragma once
#include "actors/GameActor.h"

class AIActor : public GameActor {
public:
    float LocalDeltaTime() const;

    Gun* CurrentGun() const override;
    Transform* GunPivot() const override;
    bool SpriteFlipped() const override;
    Vector3 SpriteDimensions() const override;
};
