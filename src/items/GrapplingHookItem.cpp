/*
 * Names GrapplingHookItem for CLASS as a PlayerItem without fields of its own.
 */
#include "items/GrapplingHookItem.h"

CLASS(GrapplingHookItem, PlayerItem);
