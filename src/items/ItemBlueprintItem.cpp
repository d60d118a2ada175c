/*
 * Gives CLASS the item's base and its one field.
 */
#include "items/ItemBlueprintItem.h"

CLASS(ItemBlueprintItem, PassiveItem, HologramIconSpriteName);
