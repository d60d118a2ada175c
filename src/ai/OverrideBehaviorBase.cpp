/*
 * Registers the common base of override behaviours, which has no fields.
 */
#include "ai/OverrideBehaviorBase.h"

CLASS(OverrideBehaviorBase, BehaviorBase);
