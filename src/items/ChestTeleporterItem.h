#pragma once
#include "items/PlayerItem.h"

// Sends chests on to the next floor.
class ChestTeleporterItem : public PlayerItem {
public:
    Ref<GameObject> TeleportVFX;
    float ChanceToBossFoyerAndUpgrade = 0.5f;
};
