/*
 * Registers a player item with its teleport effect and its chance.
 */
#include "items/ChestTeleporterItem.h"

CLASS(ChestTeleporterItem, PlayerItem, TeleportVFX, ChanceToBossFoyerAndUpgrade);
