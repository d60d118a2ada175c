#include "ai/BehaviorSpeculator.h"

CLASS(BehaviorSpeculator, OrvikBehaviour);
