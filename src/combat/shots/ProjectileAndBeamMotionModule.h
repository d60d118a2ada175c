#pragma once
#include "combat/shots/ProjectileMotionModule.h"

class BeamController;
struct BasicBeamControllerBeamBone;

// A path that bends beams as well.
class ProjectileAndBeamMotionModule : public ProjectileMotionModule {
public:
    virtual Vector2 GetBoneOffset(const BasicBeamControllerBeamBone& bone, BeamController* sourceBeam,
                                  bool inverted) = 0;
};
