/*
 * Registers BecomeHostile and its two script fields; entering calls NotBuiltYet.
 */
#include "text/actions/BecomeHostile.h"

CLASS(BecomeHostile, ScriptAction, enemyGuid, alternativeTarget);

void BecomeHostile::OnEnter() { NotBuiltYet(); }
