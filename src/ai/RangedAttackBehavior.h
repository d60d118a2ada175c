/*
 * An attack that adds nothing to its base but a type of its own.
 */
#pragma once
#include "ai/BasicAttackBehavior.h"

class RangedAttackBehavior : public BasicAttackBehavior {};
