/*
 * Names duration and modifiers as the item's fields for CLASS.
 */
#include "items/ActiveBasicStatItem.h"

CLASS(ActiveBasicStatItem, PlayerItem, duration, modifiers);
