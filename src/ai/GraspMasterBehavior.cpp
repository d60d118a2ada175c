#include "ai/GraspMasterBehavior.h"

CLASS(GraspMasterBehavior, BasicAttackBehavior, TrackTime, TellTime, RoomsToSendBackward, TellAnim, GrabAnim, MissAnim,
      ShadowAnim);

void GraspMasterBehavior::Start() { NotBuiltYet(); }
void GraspMasterBehavior::Upkeep() { NotBuiltYet(); }
BehaviorResult GraspMasterBehavior::Update() { return NotBuiltYet(); }
ContinuousBehaviorResult GraspMasterBehavior::ContinuousUpdate() { return NotBuiltYet(); }
void GraspMasterBehavior::EndContinuousUpdate() { NotBuiltYet(); }
