/*
 * Names the fields of one named value for the RECORD macro.
 */
#include "dungeon/PrototypePlacedObjectFieldData.h"

RECORD(PrototypePlacedObjectFieldData, fieldType, fieldName, floatValue, boolValue);
