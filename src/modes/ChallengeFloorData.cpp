/*
 * Names the fields of ChallengeFloorData for the RECORD macro.
 */
#include "modes/ChallengeFloorData.h"

RECORD(ChallengeFloorData, floorID, minChallenges, maxChallenges);
