#pragma once
#include "items/PlayerItem.h"

// Sends the player to some room of the floor, or farther.
class TeleporterPrototypeItem : public PlayerItem {
public:
    float ChanceToGoToNextFloor = 0.01f;
    float ChanceToGoToEyeballRoom = 0.01f;
    float ChanceToGoToSpecialRoom = 0.1f;
    float ChanceToGoToBossFoyer = 0.01f;
    float ChanceToGoToSecretFloor = 0.01f;
    Ref<GameObject> TelefragVFXPrefab;
    float LastCooldownModifier = 1;
};
