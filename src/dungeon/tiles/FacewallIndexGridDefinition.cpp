/*
 * Names the fields of a wall stretch for its record, in the order of the header; a new field must
 * be added here to belong to it.
 */
#include "dungeon/tiles/FacewallIndexGridDefinition.h"

RECORD(FacewallIndexGridDefinition, grid, minWidth, maxWidth, hasIntermediaries, minIntermediaryBuffer,
       maxIntermediaryBuffer, minIntermediaryLength, maxIntermediaryLength, topsMatchBottoms, middleSectionSequential,
       canExistInCorners, canBePlacedInExits, canAcceptWallDecoration, canAcceptFloorDecoration,
       forcedStampMatchingStyle, chanceToPlaceIfPossible, perTileFailureRate);
