#include "actors/HitEffectHandler.h"

CLASS(HitEffectHandler, OrvikBehaviour);
