#pragma once
#include "engine/fsm/ScriptAction.h"

class GenericLootTable;

ENUM(SpawnViveviVezuriGunMode, SpecifyPickup = 0, LootTable = 1);

// Hands out the gun of the shooting gallery and begins the game.
class SpawnViveviVezuriGun : public ScriptAction {
public:
    using Mode = SpawnViveviVezuriGunMode;

    Mode mode = Mode::SpecifyPickup;
    ScriptInt pickupId = -1;
    ScriptInt numberOfBouncesAllowed = 3;
    ScriptInt numberOfShotsAllowed = 3;
    Ref<GenericLootTable> lootTable;

    void OnEnter() override;
};
