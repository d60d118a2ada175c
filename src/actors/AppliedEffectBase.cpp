#include "actors/AppliedEffectBase.h"

CLASS(AppliedEffectBase, Component);
