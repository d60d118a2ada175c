/*
 * Names RemoteMineItem and its two fields to CLASS, under PlayerItem.
 */
#include "items/RemoteMineItem.h"

CLASS(RemoteMineItem, PlayerItem, objectToSpawn, detonatorSprite);
