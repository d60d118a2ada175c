#include "ai/IAttackBehaviorGroup.h"
