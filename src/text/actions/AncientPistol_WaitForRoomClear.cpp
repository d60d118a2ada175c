#include "text/actions/AncientPistol_WaitForRoomClear.h"

CLASS(AncientPistol_WaitForRoomClear, ScriptAction, MoreRooms, NoMoreRooms);

void AncientPistol_WaitForRoomClear::OnEnter() { NotBuiltYet(); }
void AncientPistol_WaitForRoomClear::OnUpdate() { NotBuiltYet(); }
