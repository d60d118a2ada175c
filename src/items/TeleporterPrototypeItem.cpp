/*
 * Registers the teleporter item with its chances, effect prefab and cooldown modifier.
 */
#include "items/TeleporterPrototypeItem.h"

CLASS(TeleporterPrototypeItem, PlayerItem, ChanceToGoToNextFloor, ChanceToGoToEyeballRoom, ChanceToGoToSpecialRoom,
      ChanceToGoToBossFoyer, ChanceToGoToSecretFloor, TelefragVFXPrefab, LastCooldownModifier);
