#include "text/actions/CheckRoomVisited.h"

CLASS(CheckRoomVisited, ScriptAction, HasVisited, HasNotVisited);

void CheckRoomVisited::OnEnter() { NotBuiltYet(); }
