#include "ai/TargetBehaviorBase.h"

CLASS(TargetBehaviorBase, BehaviorBase);
