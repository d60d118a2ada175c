/*
 * Registers a passive item whose one listed field is modifiers.
 */
#include "items/CoopPassiveItem.h"

CLASS(CoopPassiveItem, PassiveItem, modifiers);
