/*
 * Gives CLASS the item's base and its one prefab field.
 */
#include "items/JetpackItem.h"

CLASS(JetpackItem, PlayerItem, prefabToAttachToPlayer);
