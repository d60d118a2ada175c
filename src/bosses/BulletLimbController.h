#pragma once
#include "core/OrvikBehaviour.h"

// A limb made of bullets, one at each point below its object.
class BulletLimbController : public OrvikBehaviour {
public:
    std::string LimitPrefix;  // of the points' names
    bool OverrideHeightOffGround = false;
    float HeightOffGround = 0;
    std::string OverrideLimbName;  // of the bullets in the bank
    std::string OverrideFinalLimbName;
    bool CollideWithOthers = true;
    bool DisableTileMapCollisions = false;
    bool RotateToMatchTransforms = false;
    bool WarpBullets = false;

    bool HideBullets = false;

    // A sign that the limb is about to strike.
    void SetDoingTell(bool value);
    void DestroyProjectiles();

    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;
};
