/*
 * Registers SecretRoomManager as a Component, naming none of its fields, neither the public
 * references nor the private open flag.
 */
#include "world/SecretRoomManager.h"

CLASS(SecretRoomManager, Component);

void SecretRoomManager::SetIsOpen(bool isOpen) { NotBuiltYet(); }
void SecretRoomManager::OpenDoor() { NotBuiltYet(); }
void SecretRoomManager::HandleDoorBrokenOpen(SecretRoomDoorBeer* doorBroken) { NotBuiltYet(); }
void SecretRoomManager::DoSeal() { NotBuiltYet(); }
void SecretRoomManager::DoUnseal() { NotBuiltYet(); }
