#pragma once
#include "text/actions/NpcAction.h"

class GenericLootTable;
class ViveviVezuriRoomController;

ENUM(SpawnViveviVezuriGunMode, SpecifyPickup = 0, LootTable = 1);

// Hands out the gun of the shooting gallery and begins the game.
class SpawnViveviVezuriGun : public NpcAction {
public:
    using Mode = SpawnViveviVezuriGunMode;

    Mode mode = Mode::SpecifyPickup;
    ScriptInt pickupId = -1;
    // Where there is no gallery to say so.
    ScriptInt numberOfBouncesAllowed = 3;
    ScriptInt numberOfShotsAllowed = 3;
    Ref<GenericLootTable> lootTable;

    void OnEnter() override;
    std::string ErrorCheck() override;

private:
    GameObject* ChooseGun() const;
    void LoadGun(PlayerController* player, const ViveviVezuriRoomController* gallery) const;
};
