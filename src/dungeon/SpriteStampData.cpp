/*
 * Names spriteReference as the field that SpriteStampData adds to StampDataBase.
 */
#include "dungeon/SpriteStampData.h"

CLASS(SpriteStampData, StampDataBase, spriteReference);
