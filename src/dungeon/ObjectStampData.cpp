/*
 * Registers the object stamp with one own field, its object.
 */
#include "dungeon/ObjectStampData.h"

CLASS(ObjectStampData, StampDataBase, objectReference);
