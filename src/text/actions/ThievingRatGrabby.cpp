#include "text/actions/ThievingRatGrabby.h"

CLASS(ThievingRatGrabby, ScriptAction, TargetObject, NotePrefab);

void ThievingRatGrabby::OnEnter() { NotBuiltYet(); }
void ThievingRatGrabby::OnUpdate() { NotBuiltYet(); }
