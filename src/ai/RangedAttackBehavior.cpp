/*
 * Hands the class and its base to the CLASS macro, with no fields listed.
 */
#include "ai/RangedAttackBehavior.h"

CLASS(RangedAttackBehavior, BasicAttackBehavior);
