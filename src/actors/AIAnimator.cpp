#include "actors/AIAnimator.h"

CLASS(AIAnimator, OrvikBehaviour);
