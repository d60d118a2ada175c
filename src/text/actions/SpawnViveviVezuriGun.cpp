/*
 * Lists the action's authored fields and defines what entering its state does.
 */
#include "text/actions/SpawnViveviVezuriGun.h"

CLASS(SpawnViveviVezuriGun, ScriptAction, mode, pickupId, numberOfBouncesAllowed, numberOfShotsAllowed, lootTable);

void SpawnViveviVezuriGun::OnEnter() { NotBuiltYet(); }
