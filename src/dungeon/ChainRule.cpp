/*
 * Hands the four fields of ChainRule to RECORD by name.
 */
#include "dungeon/ChainRule.h"

RECORD(ChainRule, form, target, weight, mandatory);
