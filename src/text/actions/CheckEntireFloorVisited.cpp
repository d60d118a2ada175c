#include "text/actions/CheckEntireFloorVisited.h"

CLASS(CheckEntireFloorVisited, ScriptAction, HasVisited, HasNotVisited, IncludeSecretRooms, IncludeWarpRooms,
      OnlyIncludeStandardRooms);

void CheckEntireFloorVisited::OnEnter() { NotBuiltYet(); }
