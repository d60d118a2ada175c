/*
 * Registers the two fields of the portrait offset as a record.
 */
#include "player/PerCharacterCoopPositionData.h"

RECORD(PerCharacterCoopPositionData, flipCoopCultist, percentOffset);
