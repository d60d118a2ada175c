/*
 * Registers the class under its base and lists no fields.
 */
#include "actors/ActiveKnockbackData.h"

CLASS(ActiveKnockbackData, Object);
