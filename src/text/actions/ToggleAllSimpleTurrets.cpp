/*
 * Registers the action with its toggle field and defines its entry.
 */
#include "text/actions/ToggleAllSimpleTurrets.h"

CLASS(ToggleAllSimpleTurrets, ScriptAction, toggle);

void ToggleAllSimpleTurrets::OnEnter() { NotBuiltYet(); }
